/*
 * Turns game events into paths of sound files and sends them down one of two routes. Music, screen
 * and tree sounds go straight to the QM_PLAY functions, while board, level and voice sounds go
 * through AudioExtManager, which may refuse a play that follows too closely on others of the same
 * file. Events that carry a number find their name in a table, and hit tiles are matched by the
 * text of their type. The effect functions hand back the id that comes up from below, or kNoSound
 * when no name was found. No state is kept here: the switches live in players.cpp and the timing
 * in the throttles.
 */
#include "Classes/audio/audio.h"

#include <span>
#include <string_view>

#include "Classes/audio/audio_ext.h"
#include "Classes/audio/players.h"
#include "engine/sound/sound.h"
#include "framework/launch_switches.h"

// Sounds are named here without their folder and without ".ogg".
namespace {

using engine::sound::kNoSound;

void playMusic(const std::string& name) { QM_PLAY_BGMUSIC("music/" + name + ".ogg", true); }
// Nothing limits these plays: two calls in one frame both reach the engine if effects are on.
int playOnce(const std::string& name) { return QM_PLAY_EFFECT("music/" + name + ".ogg", false); }
int playLooped(const std::string& name) { return QM_PLAY_EFFECT("music/" + name + ".ogg", true); }

// The full path is the key of the throttle, so events that name the same file hold each other
// back. audio_status_change and the last row of kElementSounds, for example, share the throttle of
// "StatusChange".
int playThrottled(const std::string& name) {
  return AudioExtManager::getInstance()->playEffect("music/game/" + name + ".ogg", false);
}
// The suffix makes another path: "Combo3" becomes "Combo3_en" in English, with a file and a
// throttle of its own.
int playInOwnLanguage(const std::string& name) {
  return playThrottled(LaunchSwitches::isEn() ? name + "_en" : name);
}
// In English this returns before the throttle is asked, so no play is counted.
int playUnlessEnglish(const std::string& name) {
  return LaunchSwitches::isEn() ? kNoSound : playThrottled(name);
}

struct NumberedSound {
  int number;
  const char* name;
};

// A linear search in which the first row with the number wins; a number without a row is silent,
// not an error. In kEffectSounds 25 gives "Eliminate_Special_colorline", but 52 has no row, so the
// digits of a pair must come in the order that the table uses.
int playNumber(std::span<const NumberedSound> sounds, int number) {
  for (const NumberedSound& sound : sounds)
    if (sound.number == number) return playThrottled(sound.name);
  return kNoSound;
}

// clang-format off
constexpr NumberedSound kEffectSounds[] = {
    {1, "Eliminate_Special_line"},
    {2, "Eliminate_Special_line"},
    {3, "Eliminate_Special_bomb"},
    {4, "Eliminate_Special_cross"},
    {5, "Eliminate_Special_color"},
    {11, "Eliminate_Special_lineline"},
    {12, "Eliminate_Special_lineline"},
    {13, "Eliminate_Special_linebomb"},
    {14, "Eliminate_Special_linecross"},
    {15, "Eliminate_Special_bombbomb"},
    {25, "Eliminate_Special_colorline"},
    {33, "Eliminate_Special_bombcross"},
    {34, "Eliminate_Special_bombcross"},
    {35, "Eliminate_Special_colorline"},
    {44, "Eliminate_Special_lineline"},
    {45, "Eliminate_Special_colorline"},
    {55, "Eliminate_Special_colorcolor"},
};
constexpr NumberedSound kCreationSounds[] = {
    {1, "Create_Special_line"},
    {2, "Create_Special_cube"},
    {3, "Create_Special_bomb"},
    {4, "Create_Special_cross"},
    {5, "Create_Special_color"},
};
constexpr NumberedSound kToolSounds[] = {
    {4, "Prop_Hammer"},
    {5, "Prop_Realign"},
    {6, "Prop_CrossBomb"},
    {7, "Prop_Magicwand"},
    {8, "AddStep"},
};
// State 1 has no row, so audio_guest_state(1) gives kNoSound.
constexpr NumberedSound kGuestSounds[] = {
    {0, "Guest_Entrance"},
    {2, "Guest_FinishOrder"},
};
constexpr NumberedSound kBossVoices[] = {
    {1, "Boss_Ready"},
    {2, "Boss_Attack"},
    {3, "Boss_Hurt"},
    {4, "Boss_Vertigo"},
    {5, "Boss_FallDown"},
};
// The numbers have a gap: 5 is missing, so voice_customer(5) is silent.
constexpr NumberedSound kCustomerVoices[] = {
    {0, "Guest_FO_bear"},
    {1, "Guest_FO_rabbit"},
    {2, "Guest_FO_leopard"},
    {3, "Guest_FO_monkey"},
    {4, "Guest_FO_dog"},
    {6, "Guest_FO_penguin"},
    {7, "Hippo_Clean"},
    {8, "Squirrel_Chop"},
};
// The tutorial's voices, by step.
constexpr NumberedSound kGuidesOfKind1[] = {
    {1, "Voice_Guide1"},
    {4, "Voice_Guide2"},
    {6, "Voice_Guide3"},
    {13, "Voice_Guide4"},
    {25, "Voice_Guide5"},
};
// The numbers in the file names do not follow the steps here: step 1 speaks "Voice_Guide7" and
// step 2 "Voice_Guide6".
constexpr NumberedSound kGuidesOfKind2[] = {
    {1, "Voice_Guide7"},
    {2, "Voice_Guide6"},
    {3, "Voice_Guide8"},
    {4, "Voice_Guide10"},
    {5, "Voice_Guide9"},
};
// clang-format on

bool is(std::string_view type, std::string_view text) { return type == text; }
// The three tests share one signature so that a row of kElementSounds can point to whichever it
// needs.
bool beginsWith(std::string_view type, std::string_view text) { return type.starts_with(text); }
bool contains(std::string_view type, std::string_view text) { return type.find(text) != type.npos; }

// One rule for a tile type: when test(type, text) holds, the search ends with this row, even if
// its name is null. A null name is therefore a way to keep a type from reaching a broader row
// further down.
struct ElementSound {
  bool (*test)(std::string_view type, std::string_view text);
  const char* text;
  const char* name;  // null: silent
};

// The first row that fits a type name counts.
constexpr ElementSound kElementSounds[] = {
    {is, "surface_01_01", "Eliminate_ice"},
    {is, "surface_02_01", "Eliminate_mut"},
    {is, "obstacle_01_01", "Eliminate_mutblock"},
    {is, "obstacle_03_01", "Eliminate_marshmallow"},
    {is, "surfacecollect_01_01", "Eliminate_water"},
    {is, "surfacecollect_01", "HoneyCombDropHoney"},
    {beginsWith, "surfacecollect_02", "Eliminate_grass"},
    {is, "obstacle_02_01", "Eliminate_drip"},
    {is, "obstacle_04_01", "Eliminate_milk"},
    {is, "top_01_01", "Eliminate_net"},
    {is, "obstacle_06_01", "Eliminate_coconut"},
    {is, "obstacle_06_02", "Eliminate_coconutJuice"},
    {is, "obstacle_08_01", "Eliminate_gopher"},
    {is, "top_04_01", "Eliminate_gopher"},
    {is, "obstacle_09_00", "Eliminate_melon"},
    {contains, "obstacle_12", "Eliminate_potion"},
    {is, "obstacle_13_02", "Eliminate_cornCob"},
    {is, "obstacle_19_02", "Eliminate_Special_bomb"},
    {is, "top_02_01", "Eliminate_iceCube"},
    {contains, "obstacle_05", nullptr},
    {contains, "obstacle_06", nullptr},
    {contains, "obstacle_13", nullptr},
    {contains, "obstacle_16", nullptr},
    {contains, "obstacle_19", nullptr},
    {contains, "obstacle", "StatusChange"},
};

}  // namespace

void audio_play_bg_title() { playMusic("BGM_Title"); }
void audio_play_bg_map() { playMusic("BGM_Map"); }
void audio_play_bg_game() { playMusic("BGM_InGame"); }
void audio_play_boss_game() { playMusic("BGM_BOSS"); }
void audio_play_reward_game() { playMusic("BGM_RewardMode"); }

// Any value but 0 counts as closing.
int audio_touch(int close) { return playOnce(close ? "Close" : "Touch"); }
int audio_enegy(int kind) { return playOnce(kind == 1 ? "Get_Energy" : "Use_Energy"); }
int audio_coin() { return playOnce("Get_Coin"); }
int audio_diamond() { return playOnce("Get_Diamond"); }
int audio_tool() { return playOnce("Get_Prop"); }
// Every number other than 2 and 3 falls back to "Star_1".
int audio_star(int number) { return playOnce(number == 2 ? "Star_2" : number == 3 ? "Star_3" : "Star_1"); }
int audio_photo() { return kNoSound; }
int audio_cloud() { return playOnce("CloudShow"); }
int audio_thunder() { return playOnce("thunder"); }
// A looped play bypasses the throttle, so the stop methods of AudioExtManager do not know it. The
// caller has to keep the id for audio_stop.
int audio_rain() { return playLooped("Rain"); }
int audio_treeshake() { return playLooped("HappyTree_Shake"); }
int audio_treegrab() { return playOnce("HappyTree_Collection"); }
int audio_treelvup() { return playOnce("HappyTree_Levelup"); }
int audio_treegrouth() { return playOnce("HappyTree_Grouth"); }

int audio_drop() { return playThrottled("Drop"); }
int audio_switch_fail() { return playThrottled("SwitchFailed"); }
int audio_hint() { return playThrottled("Hint"); }
// The count goes into the name unchecked, so each value needs a file: 3 asks for
// "music/game/Combo3.ogg", or "Combo3_en.ogg" in English.
int audio_combo(int count) { return playInOwnLanguage("Combo" + std::to_string(count)); }
// Each count has its own file and so its own throttle: a quick run of 1, 2, 3 is not refused for
// its speed, but the same count twice in a row may be.
int audio_eliminate(int count) { return playThrottled("Eliminate_" + std::to_string(count)); }
int audio_eliminate_effect(int code) { return playNumber(kEffectSounds, code); }
int audio_create_effect(int kind) { return playNumber(kCreationSounds, kind); }
int audio_status_change() { return playThrottled("StatusChange"); }
int audio_tree_fruit() { return playThrottled("TreeDropFruit"); }
int audio_gopher_add() { return playThrottled("Gopher_Add"); }
int audio_pinwheel() { return playThrottled("Eliminate_pinwheel"); }
int audio_hsq() { return playThrottled("ColorChangerTransform"); }
int audio_ladybug_change() { return playThrottled("LadybugChange"); }
int audio_pinapple_bomb() { return playThrottled("PineAppleDisappear"); }

// Row order decides, so exact names must stay above the broad ones. "obstacle_13_02" meets its own
// row and plays "Eliminate_cornCob"; "obstacle_13_01" gets as far as the null row for
// "obstacle_13" and is silent; "obstacle_07_01" falls through to "obstacle" and plays
// "StatusChange". A type that fits no row, such as "surface_03_01", gives kNoSound.
int audio_eliminate_ele(const std::string& type) {
  for (const ElementSound& sound : kElementSounds)
    if (sound.test(type, sound.text)) return sound.name ? playThrottled(sound.name) : kNoSound;
  return kNoSound;
}

int audio_gamewin() { return playThrottled("LevelComplete"); }
int audio_gamefail() { return playThrottled("LevelFailed"); }
int audio_stepless() { return playThrottled("Alarm_5StepLess"); }
int audio_step_special() { return playThrottled("StepToSpecial"); }
int audio_use_tool(int tool) { return playNumber(kToolSounds, tool); }
int audio_boss_state(int) { return kNoSound; }
int audio_guest_state(int state) { return playNumber(kGuestSounds, state); }
int audio_fruit_to_juice() { return playThrottled("Eliminate_juice"); }

// 1 and 2 have sounds of their own; any other kind plays "Hippo_Washes".
int audio_hippo(int kind) {
  return playThrottled(kind == 1 ? "Hippo_Tap" : kind == 2 ? "Hippo_Brush" : "Hippo_Washes");
}

int voice_complete() { return playInOwnLanguage("Voice_LevelComplete"); }
int voice_welcome() { return playUnlessEnglish("Voice_Welcome"); }
int voice_stepless() { return playUnlessEnglish("Voice_StepLess"); }
int voice_addstep() { return playUnlessEnglish("Voice_AddStep"); }
int voice_retry() { return playUnlessEnglish("Voice_Retry"); }
// The boss is heard through this function, since audio_boss_state gives kNoSound for every state.
// The same files play in every language.
int voice_boss(int state) { return playNumber(kBossVoices, state); }
int voice_customer(int animal) { return playNumber(kCustomerVoices, animal); }

// The part is tested first, so later parts of a step stay silent whatever the kind. Steps without
// a row are silent too: for kind 1, step 4 speaks "Voice_Guide2" while steps 2 and 3 say nothing.
int audio_ftue(int kind, int step, int part) {
  if (part != 1) return kNoSound;
  if (kind == 1) return playNumber(kGuidesOfKind1, step);
  if (kind == 2) return playNumber(kGuidesOfKind2, step);
  return kNoSound;
}
