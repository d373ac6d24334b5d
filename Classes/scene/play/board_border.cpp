#include "Classes/scene/play/board_border.h"

#include "Classes/game/game_manage.h"
#include "Classes/scene/common/ui.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/pictures.h"

using namespace engine;

namespace {

constexpr char kName[] = "chessBorder";
constexpr char kTrayName[] = "chessTray";
constexpr int kRafts[] = {15, 16};  // they move, and would leave their frame behind

// Each cell draws the frame at its four corners. A piece stands at its offset from the cell's middle, plus so
// many halves of its picture's width and height.
struct Placing {
  Vec2 offset;
  float rotation = 0;
  Vec2 halfWidths{};
  Vec2 halfHeights{};
  bool mirrored = false;
};

struct Corner {
  Cell step;
  Placing outer, inner, upright, level;
};

constexpr Corner kCorners[] = {
    {.step = {-1, 1},
     .outer = {{-18.8f, 18.8f}},
     .inner = {{-33.9f, 15.85f}, 270, {-1, 0}},
     .upright = {{-34, 17.5f}, 0, {-1, 0}},
     .level = {{-35, 18.85f}, 90, {}, {1, 1}}},
    {.step = {-1, -1},
     .outer = {{-18.8f, -18.9f}, -90},
     .inner = {{-33.9f, -16.15f}, 0, {-1, 0}},
     .upright = {{-34, -17.5f}, 0, {-1, 0}},
     .level = {{-35, -36.5f}, 270, {}, {1, 0}}},
    {.step = {1, 1},
     .outer = {{19.25f, 18.7f}, 90},
     .inner = {{34.6f, 15.8f}, 180, {1, 0}},
     .upright = {{39.1f, 17.5f}, 0, {-1, 0}, {}, true},
     .level = {{35, 36.35f}, 90, {}, {-1, 0}}},
    {.step = {1, -1},
     .outer = {{19.25f, -18.8f}, 180},
     .inner = {{34.6f, -16.1f}, 90, {1, 0}},
     .upright = {{39.1f, -17.5f}, 0, {-1, 0}, {}, true},
     .level = {{35, -19}, 270, {}, {-1, -1}}},
};

void addPiece(Node& border, const char* file, const Placing& placing, Vec2 middle, int tag) {
  Sprite* piece = addPicture(border, file, {}, 10, tag);
  const Vec2 half = middleOf(*piece);
  piece->setPosition(middle + placing.offset + placing.halfWidths * half.x + placing.halfHeights * half.y);
  piece->setRotation(placing.rotation);
  piece->setMirroredX(placing.mirrored);
}

// Each of its pictures is larger than a cell. All of one kind lie at one depth, and so merge into one shape.
void addTrayUnder(Node& tray, Vec2 middle) {
  for (int z = 0; const char* file : {"ui/gq/tray_edge.png", "ui/gq/tray_side.png", "ui/gq/tray_top.png"})
    addPicture(tray, file, middle, z++);
}

}  // namespace

Vec2 getChessPosition(GameManage& board) {
  const auto [columns, rows] = board.getLayerSize();
  const float width = board.scale() * static_cast<float>(columns) * board.getTileSize().width;
  const float height = board.scale() * static_cast<float>(rows) * board.getTileSize().height;
  const Vec2 position{(windowSize().width - width) / 2, (fromTop(655) - height) / 2 + 102};
  board.getBackLayer()->setPosition(-position);
  return position;
}

void initBorder(GameManage& board, Vec2 origin) {
  board.removeChildByName(kName);
  board.removeChildByName(kTrayName);
  const TileLayer* ground = board.getLayer("conveyor");
  if (!ground) return;
  const auto isOpen = [&](Cell cell) {
    const int id = board.checkPosEft(cell) ? board.getGidAt(ground, cell) : 0;
    return id == 0 || std::ranges::count(kRafts, id) > 0;
  };

  Layer* border = Layer::create();
  Node* tray = Node::create();
  const auto [columns, rows] = board.getLayerSize();
  for (int x = 0; x < columns; ++x) {
    for (int row = 0; row < rows; ++row) {
      const Cell cell = board.tilePos2iPos({x, row});
      if (isOpen(cell)) continue;
      const auto add = [&](const char* file, const Placing& placing) {
        addPiece(*border, file, placing, BaseGameLayer::convertTileToLayerPos(cell, board),
                 10000 * x + 1000 * row + 1);
      };
      const size_t piecesBefore = border->children().size();
      for (const Corner& corner : kCorners) {
        const bool beside = isOpen(cell + Cell{corner.step.x, 0});
        const bool beyond = isOpen(cell + Cell{0, corner.step.y});
        if (!isOpen(cell + corner.step)) {
          if (beside) add("ui/gq/tile_border3.png", corner.inner);
        } else if (beside && beyond) {
          add("ui/gq/tile_border2.png", corner.outer);
        } else if (beside || beyond) {
          add("ui/gq/tile_border1.png", beside ? corner.upright : corner.level);
        }
      }
      if (border->children().size() > piecesBefore) addTrayUnder(*tray, board.middleOf(cell));
    }
  }

  // The pieces stand where they are to be in the play layer. A layer scales about the middle of the window;
  // from this position, that undoes the board's own place and scale.
  const Vec2 beyondSeven{static_cast<float>(columns - 7), static_cast<float>(rows - 7)};
  border->setPosition(origin - screenMargin() - Vec2{5, 74} + beyondSeven * 45);
  border->setScale(1 / board.scale());
  board.addChild(border, ground->z() - 2, kName);
  board.addChild(tray, ground->z() - 3, kTrayName);
}
