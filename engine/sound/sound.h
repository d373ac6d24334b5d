#pragma once

#include <string>

// Music and sound effects. Files are read through files(), so packed ones play too.
//
// Nothing here can go wrong for a caller: without a sound device, with a missing file or an
// unknown id the calls do nothing, and playEffect() gives kNoSound. Engine thread only.
namespace engine::sound {

constexpr int kNoSound = -1;

// There is one piece of music at a time; a new one takes the place of the old one.
void playMusic(const std::string& file, bool loop);
void stopMusic();   // keeps the data, so that the same piece starts again without reading
void pauseMusic();  // until resumeMusic(), or until a piece starts
void resumeMusic();
void setMusicVolume(float volume);  // 0 to 1; what lies above counts as 1
bool isMusicPlaying();              // a paused one is not

// Reads and decodes an effect, so that its first play does not take time.
void preloadEffect(const std::string& file);
// Gives the id of this play, 1 or above. Pitch 2 is twice as fast and an octave higher (0.5 to 2);
// pan runs from -1, left, to 1, right; gain counts like a volume.
int playEffect(const std::string& file, bool loop = false, float pitch = 1, float pan = 0, float gain = 1);
void stopEffect(int id);
void stopAllEffects();
void setEffectsVolume(float volume);  // also of those that play
bool isEffectPlaying(int id);

// While it is held, all music and effects rest, also those that start meanwhile; then they go on. Apart from
// that, a paused piece stays paused.
void setHeld(bool held);

// Stops everything and gives the sound device back. The next call opens it again.
void close();

}  // namespace engine::sound
