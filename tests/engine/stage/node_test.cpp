/*
 * Checks where the points of a node land, how opacity passes down, how children are ordered, found
 * and drawn, and what happens when nodes come and go while others enter, leave or run callbacks.
 * The first tests need no stage; the others build trees under the fixture's scene, step frames and
 * compare the collected notes with the expected order. A removed branch first leaves as a whole,
 * then is cleaned up, and is destroyed after the running callback has ended. Nodes from create()
 * are let go at the end of a frame, so tests without frames drain them by hand.
 */
#include "engine/stage/node.h"

#include <thread>

#include "engine/base/post.h"
#include "tests/engine/draw/null_painter.h"
#include "tests/engine/stage/stage_fixture.h"

namespace engine {
namespace {

// The tolerance makes room for expected values written to one decimal, such as 568.7 for 568.72.
void expectNear(Vec2 a, Vec2 b) {
  EXPECT_NEAR(a.x, b.x, 0.06);
  EXPECT_NEAR(a.y, b.y, 0.06);
}

TEST(NodePlace, PointsLandWhereTheyShould) {
  struct Case {
    const char* name;
    Vec2 anchor;
    bool ignoresAnchor;
    float scaleX, scaleY, rotation;
    Vec2 own, inParent;
  };
  for (const Case& c : {
           // With a size of 40 by 20, a centred anchor shifts the corner by (20, 10) from (100,
           // 200) to (80, 190). A layer is placed without that shift but still scales about its
           // middle, (120, 210): 120 - 2 * 20 = 80 and 210 - 2 * 10 = 190. Y points up, so a
           // clockwise quarter turns (10, 0) into (0, -10). Mirrored, the point is first (-20, 0)
           // and then (0, 20), so scaling has to come before turning.
           Case{"corner", {0, 0}, false, 1, 1, 0, {0, 0}, {100, 200}},
           Case{"centred", {0.5f, 0.5f}, false, 1, 1, 0, {0, 0}, {80, 190}},
           Case{"layer", {0.5f, 0.5f}, true, 2, 2, 0, {0, 0}, {80, 190}},
           Case{"layer's middle stays", {0.5f, 0.5f}, true, 2, 2, 45, {20, 10}, {120, 210}},
           Case{"clockwise", {0, 0}, false, 1, 1, 90, {10, 0}, {100, 190}},
           Case{"mirrored, then turned", {0, 0}, false, -2, 1, 90, {10, 0}, {100, 220}},
       }) {
    SCOPED_TRACE(c.name);
    Node node;
    node.setSize({40, 20});
    node.setPosition(100, 200);
    node.setAnchor(c.anchor);
    node.setIgnoresAnchorForPosition(c.ignoresAnchor);
    node.setScale(c.scaleX, c.scaleY);
    node.setRotation(c.rotation);
    expectNear(node.worldPoint(c.own), c.inParent);
    expectNear(node.ownPoint(c.inParent), c.own);
  }
}

TEST(NodePlace, ALayerInAScaledNodeShowsItsCentre) {
  Node outer, layer;
  outer.setPosition(5, 114.5f);
  outer.setScale(7.0f / 9);
  layer.setSize({640, 1136});
  layer.setAnchor({0.5f, 0.5f});
  layer.setIgnoresAnchorForPosition(true);
  layer.setPosition(85, 16);
  layer.setScale(9.0f / 7);
  outer.addChild(&layer);
  // The layer's middle is (85 + 320, 16 + 568) = (405, 584) inside outer, which gives 405 * 7 / 9
  // + 5 = 320 and 584 * 7 / 9 + 114.5 = 568.72 in the world. The two scales cancel out.
  expectNear(layer.worldPointFromAnchor({0, 0}), {320, 568.7f});
  expectNear(layer.ownPointFromAnchor({320, 568.7f}), {0, 0});
  expectNear(layer.worldScale(), {1, 1});
  // Locals are destroyed in reverse order, so the layer would go while outer still held it.
  outer.removeAllChildren();
}

TEST(NodePlace, ASizeSetLaterMovesTheChildren) {
  const Held<Node> parent = Node::create(), child = Node::create();
  parent->setAnchor({0.5f, 0});
  parent->setPosition(280, 0);
  parent->addChild(child.get());
  child->setPosition(348, 0);
  // The new width moves the parent's left edge to 280 - 640 / 2 = -40, and the child with it to
  // 348 - 40 = 308.
  parent->setSize({640, 0});
  expectNear(child->worldPoint({0, 0}), {308, 0});
  drainAutoreleased();
}

TEST(NodePlace, AScaleOfZeroIsNeverHit) {
  Node node;
  node.setSize({100, 100});
  node.setScale(0);
  // The whole node is squeezed into the very point asked for, and a scale of zero has no inverse.
  // The answer must still lie outside the size, or a node that shows nothing would count as hit.
  EXPECT_FALSE((Rect{0, 0, 100, 100}.contains(node.ownPoint({0, 0}))));
}

TEST(NodeLooks, OpacityCascadesOnlyWhereItIsAsked) {
  const Held<Node> parent = Node::create(), child = Node::create();
  parent->addChild(child.get());
  parent->setOpacity(128);
  EXPECT_EQ(child->shownOpacity(), 255);
  parent->setCascadesOpacity(true);
  EXPECT_EQ(child->shownOpacity(), 128);
  child->setOpacity(300);
  EXPECT_EQ(child->opacity(), 255);
  parent->setVisible(false);
  // Hiding the parent leaves the child's own flag alone; the question that includes the parents
  // gives the other answer.
  EXPECT_TRUE(child->isVisible());
  EXPECT_FALSE(child->isVisibleWithParents());
  drainAutoreleased();
}

class NodeTest : public StageTest {
 protected:
  TellingNode* telling(const std::string& name) {
    return TellingNode::create([this](const std::string& what) { note(what); }, name);
  }
  std::string namesOf(const Node& parent) {
    std::string names;
    for (const Held<Node>& child : parent.children()) names += child->name();
    return names;
  }
};

TEST_F(NodeTest, ChildrenAreOrderedByZThenByAdding) {
  Node* parent = addNode();
  parent->addChild(Node::create(), 1, "d");
  parent->addChild(Node::create(), 0, "b");
  parent->addChild(Node::create(), -5, "a");
  parent->addChild(Node::create(), 0, "c");
  EXPECT_EQ(namesOf(*parent), "abcd");
  parent->childByName("b")->setZ(1);  // was added after d
  EXPECT_EQ(namesOf(*parent), "acdb");
  const Held<Node> d = parent->childByName("d");
  // No z is given, so d keeps its z of 1 and comes after b, which has the same z. If z fell back
  // to 0, the order would be acdb.
  parent->addChild(d.get());  // taken off and added again is last
  EXPECT_EQ(namesOf(*parent), "acbd");
  // Among children of equal z the drawing order decides, and this number is higher than the one d
  // got when it was added.
  parent->childByName("b")->setDrawingOrder(100020);
  EXPECT_EQ(namesOf(*parent), "acdb");
}

TEST_F(NodeTest, SearchesFindTheFirstInDrawingOrder) {
  Node* parent = addNode();
  Node* upper = Node::create();
  Node* lower = Node::create();
  parent->addChild(Node::create(), -1);  // without a tag, which is not 0
  parent->addChild(upper, 2, 0);
  parent->addChild(lower, 1, 0);
  // Both nodes carry the tag 0. The lower one is found although it was added later, because its z
  // of 1 comes before 2.
  EXPECT_EQ(parent->childByTag(0), lower);
  EXPECT_EQ(parent->childByTag(5), nullptr);
  EXPECT_EQ(parent->childByName(""), nullptr);
  upper->setName("page");
  Node* button = Node::create();
  upper->addChild(button, 0, "button");
  // The search by name looks at direct children, while findByName() goes down the tree. An empty
  // name matches nothing, even though there are nodes without a name.
  EXPECT_EQ(parent->childByName("button"), nullptr);
  EXPECT_EQ(parent->findByName("button"), button);
  EXPECT_EQ(parent->findByName(""), nullptr);
  EXPECT_EQ(parent->childByPath("page/button"), button);
  EXPECT_EQ(parent->childByPath("page/none/button"), nullptr);
}

TEST_F(NodeTest, ANodeCannotHoldItselfOrItsParents) {
  Node* parent = addNode();
  Node* child = Node::create();
  parent->addChild(child);
  // The first two of these calls would close a cycle and the third has nothing to add. All must
  // change nothing, so the parent stays under the scene with its one child.
  child->addChild(parent);
  parent->addChild(parent);
  parent->addChild(nullptr);
  EXPECT_EQ(parent->parent(), scene.get());
  EXPECT_EQ(parent->childCount(), 1);
}

TEST_F(NodeTest, RemovedInItsOwnTimerItLivesToTheEndOfIt) {
  TellingNode* node = telling("node");
  node->addChild(telling("child"));
  scene->addChild(node);
  node->setExitCallback([this] { note("exit callback"); });
  node->scheduleOnce("go", 0, [this, node] {
    notes.clear();
    node->removeFromParent();
    // The second call finds no parent and must tell nothing again. The scene was the node's owner,
    // so something else has to keep the node alive until the timer returns, as the lines below
    // still use it.
    node->removeFromParent();
    note("rest of the timer");
    EXPECT_EQ(node->parent(), nullptr);
  });
  frames(2);
  EXPECT_EQ(notes,
            "node leaves, exit callback, child leaves, node clean-up, child clean-up, rest of the timer, "
            "node destroyed, child destroyed");
}

TEST_F(NodeTest, AnExitCallbackAddsASuccessorUnderTheSameTag) {
  scene->addChild(telling("old"), 0, 5);
  Node* old = scene->childByTag(5);
  old->setExitCallback([this, old] {
    // While it leaves, the old node still has its parent and its stage, but searches already pass
    // it over. The tag is therefore free for the successor, which enters before the old node is
    // cleaned up.
    EXPECT_EQ(old->parent(), scene.get());
    EXPECT_TRUE(old->isOnStage());
    EXPECT_EQ(scene->childByTag(5), nullptr);
    scene->addChild(telling("new"), 0, 5);
  });
  notes.clear();
  old->removeFromParent();
  EXPECT_EQ(notes, "old leaves, new enters, old clean-up");
  EXPECT_EQ(scene->childCount(), 1);
  EXPECT_EQ(scene->childByTag(5)->name(), "new");
}

TEST_F(NodeTest, AnExitCallbackMayReplaceOrEmptyItself) {
  const Held<Node> node = addNode();
  const std::string captured(100, 'x');
  // The callback replaces itself while it runs and then reads what it captured. The node has to
  // keep the running function alive until it returns; the string is long so that its text lies in
  // memory that would be freed with the function.
  node->setExitCallback([this, node = node.get(), captured] {
    node->setExitCallback([this] { note("second"); });
    note("first " + std::to_string(captured.size()));
  });
  for (int i = 0; i < 3; ++i) {
    node->removeFromParent();
    scene->addChild(node.get());
  }
  EXPECT_EQ(notes, "first 100, second, second");
}

// The ways in which a node can come back while it is still being taken away.
TEST_F(NodeTest, ALeavingNodeIsAddedElsewhere) {
  const Held<Node> first = addNode(), second = addNode();
  const struct {
    const char* name;
    std::function<void(Node*)> whileLeaving;
    Node* parent;
  } cases[] = {
      {"to another parent", [&](Node* node) { second->addChild(node); }, second.get()},
      {"back to the same", [&](Node* node) { first->addChild(node); }, first.get()},
      {"and taken away again",
       [&](Node* node) {
         second->addChild(node);
         node->removeFromParent();
       },
       nullptr},
      {"to one that is off stage now",
       [&](Node* node) {
         second->addChild(node);
         second->removeFromParent();
       },
       second.get()},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    if (!second->parent()) scene->addChild(second.get());
    notes.clear();
    Node* node = telling("node");
    first->addChild(node);
    node->setExitCallback([&c, node] {
      // One case takes the node away again from within, which would call this callback over and
      // over if it were still set.
      node->setExitCallback(nullptr);
      c.whileLeaving(node);
    });
    node->removeFromParent();
    // The outer removal goes on after the callback and must not undo what that did: a node that
    // was given a new parent keeps it, and is on stage just when that parent is.
    EXPECT_EQ(node->parent(), c.parent);
    EXPECT_EQ(node->isOnStage(), c.parent && c.parent->isOnStage());
    EXPECT_EQ(notes.starts_with("node enters, node leaves, "), true) << notes;
    if (c.parent) {
      EXPECT_EQ(c.parent->childCount(), 1);
      c.parent->removeAllChildren();
    }
  }
}

TEST_F(NodeTest, EnteringNodesAddAndRemoveOthers) {
  TellingNode* parent = telling("parent");
  TellingNode* a = telling("a");
  parent->addChild(a);
  parent->addChild(telling("b"), 0, "b");
  // Runs in the middle of the parent's walk over its children. The node b is removed before its
  // turn, so it is cleaned up without having entered or left. The two new nodes enter once each,
  // even the one that sorts before a.
  a->entering = [=, this] {
    parent->removeChildByName("b");
    parent->addChild(telling("c"));
    parent->addChild(telling("behind"), -1);
  };
  scene->addChild(parent);
  EXPECT_EQ(notes, "parent enters, a enters, b clean-up, c enters, behind enters");
}

TEST_F(NodeTest, ANodeThatRemovesItselfOnEnteringNeverEnters) {
  const Held<TellingNode> early = telling("early");
  // Node::onEnter() still follows this removal and must not put the node on stage or start its
  // action. Nothing is told about leaving, because the node had not finished entering.
  early->entering = [&] { early->removeFromParent(); };
  early->run(call([this] { note("never"); }));
  scene->addChild(early.get());
  frames(3);
  EXPECT_FALSE(early->isOnStage());
  EXPECT_EQ(notes, "early enters, early clean-up");
}

TEST_F(NodeTest, WhatIsAddedToALeavingParentDoesNotEnter) {
  const Held<Node> parent = addNode(), inner = Node::create();
  parent->addChild(inner.get());
  // Both nodes are added while the branch is on its way out, one directly and one a level deeper.
  // Neither may enter before the branch is back on the scene.
  parent->setExitCallback([&] {
    parent->addChild(telling("new"));
    inner->addChild(telling("deep"));
  });
  parent->removeFromParent(false);
  EXPECT_EQ(notes, "");
  // The callback refers to locals of this test, while the parent goes back to a scene that
  // outlives them.
  parent->setExitCallback(nullptr);
  scene->addChild(parent.get());
  EXPECT_EQ(notes, "deep enters, new enters");
}

TEST_F(NodeTest, LeavingChildrenAddSiblingsWhichStay) {
  Node* parent = addNode();
  for (const char* name : {"a", "b", "c"}) {
    parent->addChild(Node::create(), 0, name);
    // When a leaves, it adds a' and removes c, whose own callback adds c' and no longer finds a c
    // to remove. Then b leaves and adds b'. So c leaves once, and the new siblings survive the
    // removal of all children.
    parent->childByName(name)->setExitCallback([=] {
      parent->addChild(Node::create(), 0, std::string(name) + "'");
      parent->removeChildByName("c");
    });
  }
  parent->removeAllChildren();
  EXPECT_EQ(namesOf(*parent), "a'c'b'");
}

TEST_F(NodeTest, ACallbackRemovesItsParentAndAllOthers) {
  for (const bool byAction : {false, true}) {
    const Held<Node> parent = addNode();
    for (int i = 0; i < 5; ++i) {
      Node* child = telling("child");
      parent->addChild(child);
      // Whichever child comes first removes all five and the parent. Its own callback must still
      // run to the end with a living child, while the other children's callbacks and the rest of
      // its own sequence are dropped.
      const auto removeAll = [&, child] {
        parent->removeAllChildren();
        parent->removeFromParent();
        child->setPosition(1, 1);
        note("done");
      };
      if (byAction) {
        child->run(sequence({call(removeAll), call([&] { note("never"); })}));
      } else {
        child->scheduleOnce("go", 0, removeAll);
      }
    }
    notes.clear();
    frames(3);
    EXPECT_EQ(notes.find("never"), std::string::npos);
    // Finding the same place from both ends means that no second child got its turn.
    EXPECT_EQ(notes.find("done"), notes.rfind("done"));
    EXPECT_EQ(parent->childCount(), 0);
  }
}

TEST_F(NodeTest, WithoutCleanUpActionsAndTimersGoOnUnderTheNextParent) {
  const Held<Node> branch = addNode();
  Node* leaf = Node::create();
  branch->addChild(leaf);
  leaf->run(moveBy(0.2f, {60, 0}));
  leaf->scheduleOnce("key", 0.2f, [&] { note(std::to_string(frame)); });
  frames(6);
  branch->removeFromParent(false);
  frames(100);
  // The move takes 12 frames, and 6 of them have passed, so x is 30. The 100 frames off stage do
  // not count, and the timer fires in frame 6 + 100 + 6 = 112.
  EXPECT_NEAR(leaf->x(), 30, 0.001);
  scene->addChild(branch.get());
  frames(6);
  EXPECT_EQ(leaf->x(), 60);
  EXPECT_EQ(notes, "112");
  leaf->scheduleOnce("key", 0.2f, [&] { note("never"); });
  // This removal does clean up, and it reaches down to the leaf, so the new timer is gone when the
  // branch returns.
  branch->removeFromParent();
  scene->addChild(branch.get());
  frames(20);
  EXPECT_EQ(notes, "112");
}

TEST_F(NodeTest, GoingFromParentToParentTakesNoTime) {
  const Held<Node> one = addNode(), other = addNode(), piece = Node::create();
  one->addChild(piece.get());
  piece->run(sequence({moveBy(0.1f, {60, 0}), call([&] { note("action " + std::to_string(frame)); })}));
  piece->scheduleOnce("key", 0.1f, [&] { note("timer " + std::to_string(frame)); });
  for (int i = 0; i < 8; ++i) {
    post([&] {
      Node* next = piece->parent() == one.get() ? other.get() : one.get();
      // Removal without clean-up keeps the action and the timer. A frame lost or counted twice by
      // a change of parent would move both notes away from frame 6, which is 0.1 seconds.
      piece->removeFromParent(false);
      next->addChild(piece.get());
    });
    frames(1);
  }
  EXPECT_EQ(notes, "action 6, timer 6");
}

TEST_F(NodeTest, WhatStartsInInitWaitsForTheStage) {
  const Held<Node> node = Node::create();
  node->run(fadeOut(0.1f));
  frames(200);
  EXPECT_EQ(node->opacity(), 255);
  scene->addChild(node.get());
  EXPECT_EQ(node->opacity(), 255);
  frames(1);
  // One of six frames has passed: 255 * 5 / 6 = 212.5, shown as 213. The frames before the node
  // was added count for nothing.
  EXPECT_EQ(node->opacity(), 213);
}

TEST_F(NodeTest, ANodeThatNobodyAddsIsGoneWithTheFrame) {
  TellingNode* node = telling("node");
  // Neither the action nor the timers may keep the node alive or run while it is off stage.
  node->run(repeatForEver(call([this] { note("never"); })));
  node->scheduleOnce("key", 0, [this] { note("never"); });
  node->scheduleUpdate();
  frames(1);
  EXPECT_EQ(notes, "node destroyed");
  frames(60);
  EXPECT_EQ(notes, "node destroyed");
}

TEST_F(NodeTest, APauseOutlastsEnteringAndOnlyResumeLiftsIt) {
  const Held<Node> node = addNode();
  node->run(moveBy(0.1f, {60, 0}));
  node->pause();
  // Set after the pause, this timer has to wait just like the move that was already running.
  node->scheduleOnce("key", 0.1f, [this] { note("timer"); });
  frames(10);
  node->removeFromParent(false);
  scene->addChild(node.get());
  frames(10);
  EXPECT_EQ(node->x(), 0);
  node->resume();
  frames(6);
  EXPECT_EQ(node->x(), 60);
  EXPECT_EQ(notes, "timer");
}

TEST_F(NodeTest, AHeldChildOutlivesItsParentCleanedUp) {
  const Held<TellingNode> page = telling("page");
  {
    // Unlike create(), this leaves no reference that waits for the end of the frame, so the parent
    // is destroyed at the closing brace.
    auto parent = Held<Node>::adopt(new Node);
    parent->addChild(page.get());
    page->run(moveBy(0.1f, {60, 0}));
  }
  EXPECT_EQ(page->parent(), nullptr);
  EXPECT_EQ(page->runningActions(), 0);
  // The page was not on stage, so it is cleaned up without being told to leave.
  EXPECT_EQ(notes, "page clean-up");
  scene->addChild(page.get());
  EXPECT_TRUE(page->isOnStage());
}

TEST_F(NodeTest, ADestructorMayTidyUp) {
  struct Tidy : Node {
    ~Tidy() override {
      // The last reference is already gone here. None of these calls may lead to the node being
      // destroyed a second time.
      removeAllChildren();
      removeFromParent();
      unscheduleAll();
    }
  };
  const Held<Node> child = Node::create();
  auto tidy = Held<Node>::adopt(new Tidy);
  tidy->addChild(child.get());
  tidy = nullptr;
  EXPECT_EQ(child->parent(), nullptr);
}

TEST_F(NodeTest, TreesAreBuiltAndDestroyedOnOtherThreads) {
  std::thread([] {
    const auto parent = Held<Node>::adopt(new Node);
    const auto child = Held<Node>::adopt(new Node);
    parent->addChild(child.get(), 3, "child");
    // The temporary handle is gone after this statement, and the parent's own hold keeps the child
    // alive.
    parent->addChild(Held<Node>::adopt(new Node).get());
  }).join();
}

TEST_F(NodeTest, EntersTellsOnceEachTime) {
  const Held<Node> node = Node::create();
  // The node must already count as on stage when its callback is told.
  node->setEnterCallback([&] { note(node->isOnStage() ? "entered" : "too early"); });
  for (int i = 0; i < 2; ++i) {
    scene->addChild(node.get());
    node->removeFromParent();
  }
  EXPECT_EQ(notes, "entered, entered");
}

TEST_F(NodeTest, DrawingOrder) {
  struct Drawn : Node {
    void draw(Painter&, const Transform& toWorld, float opacity) override {
      *told += name() + " ";
      place = toWorld.apply({0, 0});
      shown = opacity;
    }
    void visit(Painter& painter, const Transform& parentToWorld, float parentOpacity) override {
      // A map draws the nodes under it with a global z after its others, in rising order; any
      // other node goes by the usual order of the tree.
      isMap ? visitRaisingGlobalZ(painter, parentToWorld, parentOpacity)
            : Node::visit(painter, parentToWorld, parentOpacity);
    }
    std::string* told = nullptr;
    Vec2 place;
    float shown = 0;
    bool isMap = false;
  };
  std::string told;
  const auto add = [&](Node* parent, int z, const char* name) {
    auto* node = createWith<Drawn>();
    node->told = &told;
    parent->addChild(node, z, name);
    return node;
  };
  Drawn* map = add(scene.get(), 0, "map");
  map->isMap = true;
  map->setPosition(100, 0);
  Drawn* layer = add(map, 0, "layer");
  Drawn* koala = add(layer, -1, "koala");
  koala->setPosition(20, 5);
  koala->setGlobalZ(100);
  add(koala, 0, "ear");
  add(layer, 0, "leaf")->setGlobalZ(1);
  add(layer, -1, "behind");
  add(map, 1, "upper");
  add(map, 2, "hidden")->setVisible(false);
  add(scene.get(), 1, "dialog");
  layer->setOpacity(51);
  layer->setCascadesOpacity(true);
  NullPainter painter;
  scene->visit(painter, {}, 1);
  // Children with a negative z are drawn before their parent. Leaf (1) and koala (100, with its
  // ear) are held back until upper is done, but still come before dialog, which lies outside the
  // map.
  EXPECT_EQ(told, "map behind layer upper leaf koala ear dialog ");
  EXPECT_EQ(koala->place, (Vec2{120, 5}));
  // Raised nodes keep the place and opacity of their branch: x is 100 + 20, and the layer's 51 /
  // 255 = 0.2 cascades.
  EXPECT_FLOAT_EQ(koala->shown, 0.2f);
  told.clear();
  map->isMap = false;  // outside of a map the global z means nothing
  scene->visit(painter, {}, 1);
  EXPECT_EQ(told, "map koala ear behind layer leaf upper dialog ");
}

}  // namespace
}  // namespace engine
