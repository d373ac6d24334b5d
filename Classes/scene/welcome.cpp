/*
 * Builds a small scene from a layout file: a tree whose fruit drops when a button is clicked, a
 * butterfly that circles for ever and a koala that cheers. Layout nodes named "piece" get their
 * picture from one sheet, and their tag chooses both the picture and the harvest row that counts
 * them. The scene keeps no state of its own: the counts live in the text of the rows, and a fruit
 * is busy as long as actions run on it.
 */
#include "Classes/scene/welcome.h"

#include <cstdlib>

#include "Classes/ext/skeleton_animation_ex.h"
#include "engine/draw/sprite.h"
#include "engine/sound/sound.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "engine/widgets/text.h"
#include "engine/widgets/ui_file.h"

namespace {

using engine::Node;
namespace ease = engine::ease;

// Hangs the board's picture with the number in the node's tag into it.
void showPiece(Node& node) {
  // Tag 25 is column 25 % 12 = 1 and row 25 / 12 = 2, so its picture starts at (90, 180).
  constexpr int columns = 12;
  constexpr int side = 90;
  const engine::Rect part{static_cast<float>(node.tag() % columns * side),
                          static_cast<float>(node.tag() / columns * side), side, side};
  node.addChild(engine::Sprite::create("TileMap/elem.png", part));
}

// Searches the whole tree of nodes but does not go below a piece. The picture is added to the
// piece, not to the parent, so the list being walked stays unchanged.
void showPieces(const Node& parent) {
  for (const engine::Held<Node>& child : parent.children()) {
    if (child->name() == "piece") {
      showPiece(*child);
    } else {
      showPieces(*child);
    }
  }
}

void addOne(const Node* row) {
  auto* count = row ? dynamic_cast<engine::Text*>(row->childByName("count")) : nullptr;
  // Text that is not a number counts as 0, so an empty count becomes 1.
  if (count) count->setText(std::to_string(std::atoi(count->text().c_str()) + 1));
}

// The fruit drops, hops, goes to its row of the harvest and grows again on its branch.
void drop(Node& fruit, int number, Node* row) {
  constexpr float pitches[] = {1, 9 / 8.f, 5 / 4.f, 3 / 2.f, 5 / 3.f};
  // The pitches repeat after five fruits: number 5 sounds like number 0. The branch and size are
  // read before the first action, so the fruit must be at rest when it is dropped.
  const float pitch = pitches[number % 5];
  const engine::Vec2 branch = fruit.position();
  const float size = fruit.scale();
  fruit.run(engine::sequence({
      engine::wait(0.09f * static_cast<float>(number)),
      ease::in(engine::moveTo(0.45f, {branch.x, 24.f + 12 * static_cast<float>(number % 3)}), 2),
      engine::call([pitch] { engine::sound::playEffect("welcome/plop.wav", false, pitch); }),
      engine::jumpBy(0.3f, {}, 36, 1),
      ease::sineInOut(engine::moveTo(0.4f, {branch.x / 2, -170})),
      engine::callWithNode([branch, row](Node* node) {
        // At the bottom the fruit is counted, put back on its branch and shrunk to nothing, so
        // that the last step can let it grow to its old size.
        addOne(row);
        node->setPosition(branch);
        node->setScale(0);
      }),
      ease::backOut(engine::scaleTo(0.5f, size)),
  }));
}

void shake(Node& tree, const Node* harvest) {
  engine::sound::playEffect("welcome/rustle.wav");
  tree.run(engine::sequence({engine::rotateTo(0.08f, 2), engine::rotateTo(0.14f, -2),
                             engine::rotateTo(0.12f, 1), engine::rotateTo(0.1f, 0)}));
  int number = 0;
  for (const engine::Held<Node>& fruit : tree.children()) {
    // A fruit still in motion is skipped, or its place in the air would be taken for its branch.
    // The number rises only for fruits that do drop, so their delays of 0.09 seconds leave no
    // gaps.
    if (fruit->name() != "piece" || fruit->runningActions() > 0) continue;
    drop(*fruit, number++, harvest ? harvest->findByTag(fruit->tag()) : nullptr);
  }
}

// Around the tree and back, for ever.
void fly(Node& butterfly) {
  showPiece(butterfly);
  const float size = butterfly.scale();
  butterfly.run(engine::repeatForEver(
      engine::sequence({engine::scaleTo(0.12f, size / 4, size), engine::scaleTo(0.12f, size)})));
  std::vector<engine::Action*> way;
  // The steps add up to zero both ways, 170 + 230 + 20 - 250 - 170 and 50 - 60 - 230 + 90 + 150,
  // so each round of 8 seconds ends where it began. A change to one step must be balanced in
  // another, or the butterfly drifts away.
  for (const engine::Vec2 step : {engine::Vec2{170, 50}, {230, -60}, {20, -230}, {-250, 90}, {-170, 150}}) {
    way.push_back(ease::sineInOut(engine::moveBy(1.6f, step)));
  }
  butterfly.run(engine::repeatForEver(engine::sequence(std::move(way))));
}

}  // namespace

engine::Scene* createWelcomeScene() {
  engine::Scene* scene = engine::Scene::create();
  engine::Panel* ui = engine::loadUi("welcome/orchard");
  // Without the layout the scene stays empty.
  if (!ui) return scene;
  scene->addChild(ui);
  showPieces(*ui);
  if (Node* butterfly = ui->childByName("butterfly")) fly(*butterfly);

  engine::Skeleton* koala =
      SkeletonAnimationEx::getInstance()->create("welcome/koala.json", "welcome/koala.atlas", 1);
  koala->play(0, "sit", true);
  if (Node* place = ui->childByName("koala")) place->addChild(koala);

  Node* tree = ui->childByName("tree");
  auto* button = dynamic_cast<engine::Widget*>(ui->childByName("shake"));
  if (tree && button) {
    // The harvest may be null; the fruit then drops without being counted.
    button->setClickHandler([tree, koala, harvest = ui->childByName("harvest")](engine::Widget*) {
      koala->play(1, "cheer", false);
      shake(*tree, harvest);
    });
  }
  return scene;
}
