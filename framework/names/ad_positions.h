#pragma once

// The places at which ads show, by their names in the ad configuration.
namespace AdPosition {

// Rewarded videos. "mfzs" (mian fei zuan shi, free diamonds) in the name is what makes one; a video that
// was watched raises Event::videoWatched with the name, unless its line names another event.
inline constexpr char homeVideo[] = "home_mfzs";         // diamonds on the main screen: diamondVideoWatched
inline constexpr char shopVideo[] = "shop_mfzs";         // diamonds in the shop
inline constexpr char turntableVideo[] = "rotary_mfzs";  // a free spin
inline constexpr char signInVideo[] = "sign_mfzs";       // a missed day: signInVideoWatched
inline constexpr char addEnergyVideo[] = "add_energy_mfzs";
inline constexpr char addFruitVideo[] = "add_fruit_mfzs";             // also after the tree's upgrade
inline constexpr char startBoosterVideo[] = "dj_mfzs";                // a booster before a level
inline constexpr char outOfMovesVideo[] = "level_fail_mfzs";          // three more moves
inline constexpr char levelLostVideo[] = "game_fail_mfzs";            // a gift box
inline constexpr char levelWonVideo[] = "level_win_mfzs";             // a gift box
inline constexpr char juiceLifeVideo[] = "activity_mfzs";             // juiceLifeVideoWatched
inline constexpr char juiceOutOfMovesVideo[] = "activity_fail_mfzs";  // three more moves in the juice event
inline constexpr char juiceDoubleVideo[] = "double_mfzs";             // doubles a run's reward
inline constexpr char activityLifeVideo[] =
    "juice_fail_mfzs";  // in the server's activity: activityLifeVideoWatched
inline constexpr char sideLineLifeVideo[] = "add_vice_mfzs";

// Full-screen ads
inline constexpr char splash[] = "splash";       // at the start
inline constexpr char wakeUp[] = "game_awaken";  // on coming back to the game
inline constexpr char exitGame[] = "exit_game";
inline constexpr char chooseLevel[] = "choose_level";
inline constexpr char pause[] = "pause";
inline constexpr char levelWon[] = "level_win";
inline constexpr char levelLost[] = "level_fail";
inline constexpr char juiceLevelWon[] = "activity_win";
inline constexpr char juiceLevelLost[] = "activity_fail";
inline constexpr char sideLevelWon[] = "extra_win";
inline constexpr char sideLevelLost[] = "extra_fail";
inline constexpr char turntable[] = "rotary";
inline constexpr char signIn[] = "sign_game";

// Ads within a screen
inline constexpr char banner[] = "banner";
inline constexpr char levelReadyNative[] = "load_msg";  // over the dialog before a level
inline constexpr char miniVideo[] = "mini_video";

}  // namespace AdPosition
