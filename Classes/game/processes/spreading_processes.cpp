/*
 * Lets one hazard shoot at a neighbouring piece and change it. Both processes run the same spread,
 * and a Hazard record tells it who shoots, what can be hit, what to play and what the target
 * becomes. It lists the possible shots, draws one, locks the board and leaves the replacement and
 * the unlock to a callback at the end of the animation.
 */
#include "Classes/game/processes/spreading_processes.h"

#include "Classes/audio/audio.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/coala.h"
#include "Classes/game/pieces/covers.h"
#include "Classes/game/pieces/creatures.h"
#include "Classes/game/pieces/obstacles.h"
#include "Classes/game/pieces/tile_classes.h"
#include "Classes/game/processes/placing.h"
#include "Classes/game/processes/topmost.h"
#include "Classes/game/random_index.h"
#include "Classes/game/skeletons.h"

namespace {

// The animations of each Hazard are in this same order, because one index reads both arrays.
constexpr Cell kDirections[] = {kLeft, kUp, kRight, kDown};
constexpr int kShotZ = 10;

struct Hazard {
  bool (*isShooter)(const GameTile*);
  bool (*isTarget)(const GameTile*);
  const char* skeleton;
  const char* paintLayer;
  const char* animations[std::size(kDirections)];
  const char* result;
};

// The base fruit test must come first, since the cast after it is unchecked.
bool takesMud(const GameTile* tile) {
  return GameManage::isBaseFruit(tile) && static_cast<const GameObject*>(tile)->canTouch();
}

// A small monster can be covered but a large one can't. For other pieces the list names what jam
// leaves alone, so a new class of piece takes jam unless it is added here.
bool takesJam(const GameTile* tile) {
  if (const auto* monster = dynamic_cast<const NiGuai*>(tile)) return !monster->isLarge();
  return !isAnyOf<GameTop, Pinpan, Bricks, GuojiangPing, Coala, CoalaEnd>(tile);
}

// Zidan is a bullet; zuo, shang, you and xia are left, up, right and down.
constexpr Hazard kMud{
    .isShooter = isAnyOf<NiGuai>,
    .isTarget = takesMud,
    .skeleton = "spine/tsys/niguai1",
    .paintLayer = "object",
    .animations = {"niguai_zidanzuo", "niguai_shang", "niguai_zidanyou", "niguai_xia"},
    .result = "obstacle_08_01",
};
constexpr Hazard kJam{
    .isShooter = isAnyOf<GuojiangPing, Guojiang>,
    .isTarget = takesJam,
    .skeleton = "spine/tsys/guojiang1",
    .paintLayer = "top",
    .animations = {"guojiang_zidanzuo", "guojiang_shang", "guojiang_zidanyou", "guojiang_xia"},
    .result = "top_04_01",
};

struct Shot {
  Cell from;
  Cell to;
  const char* animation;
};

std::vector<Shot> possibleShots(const GameManage& board, const Hazard& hazard) {
  std::vector<Shot> shots;
  for (const engine::Held<GameTile>& shooter : allTopmost<GameTile>(board)) {
    if (!hazard.isShooter(shooter.get())) continue;
    const Cell from = shooter->getPos();
    for (size_t direction = 0; direction < std::size(kDirections); ++direction) {
      const Cell to = from + kDirections[direction];
      // Only the uppermost tile is looked at, so a cover shields what is under it. A fruit between
      // two shooters is listed twice and is hit twice as often.
      const GameTile* target = board.getElemFromTop(to);
      if (target && hazard.isTarget(target) && board.isLinkable(to, from))
        shots.push_back({from, to, hazard.animations[direction]});
    }
  }
  return shots;
}

// True while the shot is shown. One that can't be shown hits at once.
bool spread(GameManage* board, const Hazard& hazard) {
  const std::vector<Shot> shots = possibleShots(*board, hazard);
  if (shots.empty()) return false;
  // Paired with the unlock in hit, so each way out below has to lead to hit exactly once.
  board->lock();
  audio_gopher_add();
  const Shot& shot = shots[randomIndexByShare(shots.size())];
  // Captures copies, because the list of shots is gone by the time the animation ends.
  const auto hit = [board, to = shot.to, result = hazard.result] {
    replaceTile(*board, to, result);
    board->unlock();
  };

  engine::Node* layer = board->getPaintLayer(hazard.paintLayer);
  engine::Skeleton* skeleton = createSkeleton(hazard.skeleton, board->middleOf(shot.from));
  if (!layer || !skeleton->hasAnimation(shot.animation)) {
    hit();
    return false;
  }
  layer->addChild(skeleton, kShotZ);
  playOnce(skeleton, shot.animation, hit);
  return true;
}

}  // namespace

bool NiguaiProcess::isEnable() const { return anyTopmost<NiGuai>(*board); }
// A set flag ends the turn before any shot is listed or drawn.
bool NiguaiProcess::handle() { return !board->getJamCrashed() && spread(board, kMud); }

bool GuojiangProcess::isEnable() const {
  return anyTopmost<Guojiang>(*board) || anyTopmost<GuojiangPing>(*board);
}
bool GuojiangProcess::handle() { return !board->getGuojCrashed() && spread(board, kJam); }
