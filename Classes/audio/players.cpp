/*
 * Holds the player's two switches and stands between the game's sounds and the engine. A request
 * made while its switch is off is dropped, not kept for later.
 */
#include "Classes/audio/players.h"

#include "Classes/audio/audio.h"
#include "engine/sound/sound.h"

namespace {

bool s_BgMusicEnable = true;
bool s_SoundEnabled = true;
// To the engine, everything from 1 on is the full volume.
constexpr float s_BgMusicVolume = 5;
constexpr float s_SoundVolume = 5;

void playMusicOfMode(int mode) {
  switch (mode) {
    case 1:
      return audio_play_bg_map();
    case 2:
      return audio_play_bg_game();
    default:
      return audio_play_boss_game();
  }
}

}  // namespace

void QM_PLAY_BGMUSIC(const std::string& path, bool loop) {
  if (s_BgMusicEnable) engine::sound::playMusic(path, loop);
}

// 0 means switched off, which differs from the kNoSound of a refused play.
int QM_PLAY_EFFECT(const std::string& path, bool loop) {
  return s_SoundEnabled ? engine::sound::playEffect(path, loop) : 0;
}

void audio_bg_enable(int mode) {
  const bool wasOn = s_BgMusicEnable;
  s_BgMusicEnable = mode > 0;
  if (wasOn && !s_BgMusicEnable) engine::sound::stopMusic();
  // The switch must be set before this, because the piece comes back through QM_PLAY_BGMUSIC,
  // which tests it. If music was on already, the mode changes nothing: the current piece plays on.
  if (!wasOn && s_BgMusicEnable) playMusicOfMode(mode);
  engine::sound::setMusicVolume(s_BgMusicEnable ? s_BgMusicVolume : 0);
}

void audio_sound_enable(bool on) {
  // Plays that are under way, loops included, end here; switching on again does not bring them
  // back.
  if (s_SoundEnabled && !on) engine::sound::stopAllEffects();
  s_SoundEnabled = on;
  engine::sound::setEffectsVolume(on ? s_SoundVolume : 0);
}

void audio_stop_bg() { engine::sound::stopMusic(); }

void audio_stop(int id) { engine::sound::stopEffect(id); }
