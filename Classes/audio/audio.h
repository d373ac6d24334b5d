#pragma once

#include <string>

// Every sound of the game, by the event that makes it: nobody else names a sound file. Engine thread only.
//
// An effect gives the id of its play: 0 while effects are switched off, and -1 when there is no sound for
// the argument, the throttle refused it or the engine could not play it.

// --- The player's settings. Both are on at first.
// 0 and less is off. Switching it on starts a piece: 1 that of the map, 2 a level's, any other the boss's.
void audio_bg_enable(int mode);
void audio_sound_enable(bool on);

void audio_stop_bg();
void audio_stop(int id);

// --- Music, in a loop
void audio_play_bg_title();
void audio_play_bg_map();
void audio_play_bg_game();
void audio_play_boss_game();
void audio_play_reward_game();

// --- Screens and the tree
int audio_touch(int close);  // a button; not 0: one that closes something
int audio_enegy(int kind);   // energy: 1 is got, all else is spent
int audio_coin();
int audio_diamond();
int audio_tool();
int audio_star(int number);
int audio_photo();  // silent
int audio_cloud();
int audio_thunder();
int audio_rain();  // this one and the next go on until audio_stop
int audio_treeshake();
int audio_treegrab();
int audio_treelvup();
int audio_treegrouth();

// All that follows is throttled (audio_ext.h).

// --- The board
int audio_drop();
int audio_switch_fail();
int audio_hint();
int audio_combo(int count);
int audio_eliminate(int count);                    // 0 to 8: how far a cascade has come
int audio_eliminate_ele(const std::string& type);  // a tile of that type is hit
int audio_eliminate_effect(int code);              // one digit: a special piece goes off; two: a pair does
int audio_create_effect(int kind);                 // a special piece is made; the number of its Shape
int audio_status_change();
int audio_tree_fruit();
int audio_gopher_add();
int audio_pinwheel();
int audio_hsq();  // huanseqi: the colour changer
int audio_ladybug_change();
int audio_pinapple_bomb();

// --- A level and its modes
int audio_gamewin();
int audio_gamefail();
int audio_stepless();      // few moves are left
int audio_step_special();  // a move that was left over becomes a special piece
int audio_use_tool(int tool);
int audio_boss_state(int state);  // silent
int audio_guest_state(int state);
int audio_hippo(int kind);
int audio_fruit_to_juice();

// --- Voices
int voice_complete();
int voice_welcome();  // the English edition lacks this one and the next three
int voice_stepless();
int voice_addstep();
int voice_retry();
int voice_boss(int state);
int voice_customer(int animal);
int audio_ftue(int kind, int step, int part);  // the tutorial; only the first part of a step speaks
