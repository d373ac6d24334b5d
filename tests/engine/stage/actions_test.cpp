/*
 * Runs actions on nodes frame by frame and checks when they step, where they end and what
 * callbacks may do to them. An action given to run() takes its first step in the next frame; time
 * left over by a step passes on to what follows it in a sequence or a repeat. The fixture gathers
 * notes with the frame in which they were written, so tests can compare exact order and timing.
 * Later tests stop, remove, pause or restart nodes from within their own actions, which the
 * running step must survive.
 */
#include "engine/stage/actions.h"

#include <cmath>

#include "tests/engine/stage/stage_fixture.h"

namespace engine {
namespace {

class ActionsTest : public StageTest {
 protected:
  Held<Node> node = addNode();
};

TEST_F(ActionsTest, AnInstantStepIsFoundAtOnceAndRunsInTheNextFrame) {
  node->run(call([&] {
              note("called");
              EXPECT_EQ(node->runningActions(), 1);  // until its last callback has returned
            }),
            7);
  EXPECT_NE(node->actionByTag(7), nullptr);
  EXPECT_EQ(notes, "");
  frames(1);
  EXPECT_EQ(notes, "called");
  EXPECT_EQ(node->actionByTag(7), nullptr);
}

TEST_F(ActionsTest, AMoveTakesItsFirstStepInTheNextFrameAndEndsExactly) {
  node->run(moveBy(0.1f, {90, 0}));
  frames(1);
  // 0.1 s is 6 frames, so the first step covers 90 / 6 = 15.
  EXPECT_NEAR(node->x(), 15, 0.001);
  frames(4);
  EXPECT_EQ(node->runningActions(), 1);
  frames(1);
  EXPECT_EQ(node->x(), 90);
  EXPECT_EQ(node->runningActions(), 0);
}

// However long the frames are, a move and a timer of one length end in the same frame, the move
// first.
TEST_F(ActionsTest, MovesEndTogetherWithTimersOfTheirLength) {
  struct Case {
    float length, frame, scale;
    int lastFrame;
  };
  // 0.66 s is 39.6 frames, so it ends in the 40th. At 60.2 frames a second, 6 frames fall just
  // short of 0.1 s and must still be enough. The last row needs 1201 frames because the first
  // counts as only 1/60 s: after 1200, about 599.5 s have passed.
  for (const Case& c : {Case{0.66f, kFrame, 1, 40}, Case{0.1f, kFrame, 1, 6}, Case{0.1f, 1 / 60.2f, 1, 6},
                        Case{0.1f, 1 / 59.8f, 1, 6}, Case{0.1f, kFrame, 2, 3}, Case{300, kFrame, 1, 18000},
                        Case{600, 0.5f, 1, 1201}}) {
    SCOPED_TRACE(c.length);
    frame = 0;
    notes.clear();
    stage.setTimeScale(c.scale);
    node->scheduleOnce("unlock", c.length, [&] { note("timer " + std::to_string(frame)); });
    node->run(sequence({moveBy(c.length, {90, 0}), call([&] { note("move " + std::to_string(frame)); })}));
    frames(c.lastFrame + 2, c.frame);
    const std::string last = std::to_string(c.lastFrame);
    EXPECT_EQ(notes, "move " + last + ", timer " + last);
  }
}

TEST_F(ActionsTest, AStartInASlowFrameCountsOneFrameAtMost) {
  node->run(moveBy(0.1f, {60, 0}));
  frames(1, 2);
  // The frame lasts 2 s but counts as 1/60 s, a sixth of the move, so the node is at 10 instead of
  // at the end.
  EXPECT_NEAR(node->x(), 10, 0.001);
}

TEST_F(ActionsTest, RelativeMovesAndTurnsAddUp) {
  node->run(moveBy(0.2f, {-230, 0}));
  node->run(moveBy(0.2f, {-170, 0}));
  node->run(rotateBy(0.2f, 30));
  node->run(rotateBy(0.1f, 15));
  frames(12);
  // Both moves run at once and each adds its own part: -230 - 170 = -400. If each wrote a position
  // from its own start, one would be lost.
  EXPECT_NEAR(node->x(), -400, 0.001);
  EXPECT_NEAR(node->rotation(), 45, 0.001);
}

TEST_F(ActionsTest, AShakeAMoveAndAJumpFromOutsideGiveTheirSum) {
  node->run(repeatForEver(sequence({moveBy(0.1f, {0, 3}), moveBy(0.1f, {0, -3})})));
  node->run(moveBy(0.1f, {0, 90}));
  frames(3);
  node->setY(node->y() + 10);
  frames(3);
  // The shake is at its top after 6 frames: 3 + 90 + 10 from outside = 103. Six frames later it is
  // back down, leaving 100.
  EXPECT_NEAR(node->y(), 103, 0.001);
  frames(6);
  EXPECT_NEAR(node->y(), 100, 0.001);
}

TEST_F(ActionsTest, OfTwoOnOnePropertyTheLaterOneWinsWhileItRuns) {
  node->run(scaleTo(0.2f, 3));
  node->run(scaleTo(0.1f, 0));
  frames(6);
  // Both write in this frame, and the one started later writes last. Once it has ended, the longer
  // one shows again and reaches 3.
  EXPECT_EQ(node->scale(), 0);
  frames(6);
  EXPECT_EQ(node->scale(), 3);
}

TEST_F(ActionsTest, StepsReadTheNodeWhenTheyBegin) {
  node->run(sequence({wait(0.1f), scaleBy(0.1f, 2)}));
  frames(6);
  node->setScale(5);
  frames(6);
  // The scaling takes its start value after the wait, so it doubles the 5 set meanwhile, not the
  // scale at the time of run().
  EXPECT_EQ(node->scale(), 10);
}

TEST_F(ActionsTest, EveryKindEndsExactly) {
  struct Case {
    const char* name;
    std::function<Action*()> make;
    std::function<float(const Node&)> read;
    // The values expected after 6 of the 12 frames and after the end. Each run starts at (10, 20),
    // scale (1, 2), rotation 10 and opacity 200.
    float half, end;
  };
  const auto x = [](const Node& n) { return n.x(); };
  const auto y = [](const Node& n) { return n.y(); };
  const auto scale = [](const Node& n) { return n.scaleY(); };
  const auto turn = [](const Node& n) { return n.rotation(); };
  const auto opacity = [](const Node& n) { return static_cast<float>(n.opacity()); };
  const auto visible = [](const Node& n) { return n.isVisible() ? 1.0f : 0.0f; };
  // The move below the easings: x goes from 10 to 100, so an eased share s puts it at 10 + 90 * s.
  const auto sweep = [] { return moveBy(0.2f, {90, 0}); };
  const Case cases[] = {
      {"move to",
       [] {
         return moveTo(0.2f, {110, 20});
       },
       x, 60, 110},
      {"scale to", [] { return scaleTo(0.2f, 2, 4); }, scale, 3, 4},
      {"scale by", [] { return scaleBy(0.2f, 2, 4); }, scale, 5, 8},
      {"rotate to", [] { return rotateTo(0.2f, 370); }, turn, 190, 370},
      {"fade to", [] { return fadeTo(0.2f, 100); }, opacity, 150, 100},
      {"fade in", [] { return fadeIn(0.2f); }, opacity, 228, 255},
      {"fade out", [] { return fadeOut(0.2f); }, opacity, 100, 0},
      {"Bezier",
       [] {
         // The end point comes first, then the two control points. Halfway, x is (10 + 3 * 10 + 3
         // * 30 + 110) / 8 = 30.
         return bezierTo(0.2f, {{110, 0}, {10, 0}, {30, 0}});
       },
       x, 30, 110},
      {"spline",
       [] {
         return splineTo(0.2f, {{10, 0}, {40, 50}, {110, 0}});
       },
       x, 40, 110},
      {"spline, bent",
       [] {
         // Halfway lies between the second and third points, and the outer two bend the curve
         // there: (-20 + 9 * 40 + 9 * 0 - 90) / 16 = 15.625.
         return splineTo(0.2f, {{0, 20}, {0, 40}, {0, 0}, {0, 90}});
       },
       y, 15.625f, 90},
      {"jump by",
       [] {
         // Halfway is the top of the single jump: 20 to start with, half of the 40, and the height
         // of 100 make 140.
         return jumpBy(0.2f, {0, 40}, 100, 1);
       },
       y, 140, 60},
      {"jump to",
       [] {
         // With three jumps, halfway is the top of the second one: y is midway between 20 and 40,
         // plus 100.
         return jumpTo(0.2f, {0, 40}, 100, 3);
       },
       y, 130, 40},
      {"blink", [] { return blink(0.2f, 4); }, visible, 0, 1},
      {"length 0",
       [] {
         return moveTo(0, {110, 0});
       },
       x, 110, 110},
      {"negative length",
       [] {
         // A negative length behaves like 0: the node is at its goal from the first step on.
         return moveTo(-3, {110, 0});
       },
       x, 110, 110},
      {"ease in", [&] { return ease::in(sweep(), 2); }, x, 10 + 90 * 0.25f, 100},
      {"ease out", [&] { return ease::out(sweep(), 2); }, x, 10 + 90 * 0.70711f, 100},
      {"sine in", [&] { return ease::sineIn(sweep()); }, x, 10 + 90 * 0.29289f, 100},
      {"sine in-out", [&] { return ease::sineInOut(sweep()); }, x, 55, 100},
      {"back in", [&] { return ease::backIn(sweep()); }, x, 10 - 90 * 0.0875f, 100},
      {"back out", [&] { return ease::backOut(sweep()); }, x, 10 + 90 * 1.0875f, 100},
      {"reverse of an ease", [&] { return ease::out(sweep(), 2)->reverse(); }, x, 10 - 90 * 0.25f, -80},
      {"reverse of a group",
       [&] {
         // The order is reversed too: the move back comes first and is half done after 6 frames,
         // at 10 - 45 = -35. With the wait first, x would still be 10.
         return sequence({wait(0.1f), sweep()})->reverse();
       },
       x, -35, -80},
  };
  for (const Case& c : cases) {
    // A copy must behave like the action it was made from, so each case runs both ways.
    for (const bool copied : {false, true}) {
      SCOPED_TRACE(c.name);
      node = addNode();
      node->setPosition(10, 20);
      node->setScale(1, 2);
      node->setRotation(10);
      node->setOpacity(200);
      Action* action = c.make();
      node->run(copied ? action->copy() : action);
      frames(6);
      EXPECT_NEAR(c.read(*node), c.half, 0.01);
      // Six frames would do; the others show that nothing moves on after the end.
      frames(12);
      EXPECT_FLOAT_EQ(c.read(*node), c.end);
    }
  }
}

TEST_F(ActionsTest, WhatHasNoReverseSaysSo) {
  EXPECT_EQ(moveTo(1, {1, 1})->reverse(), nullptr);
  // One member without a reverse is enough for the whole group to have none; an ease likewise
  // depends on the action inside it.
  EXPECT_EQ(sequence({moveBy(1, {1, 1}), removeSelf()})->reverse(), nullptr);
  EXPECT_EQ(ease::out(moveTo(1, {1, 1}), 2)->reverse(), nullptr);
  EXPECT_EQ(repeat(fadeIn(1), 2)->reverse(), nullptr);
}

// A node that is also a receiver; the tween has to find that interface on its target, and a plain
// node without it is left alone.
struct Receiver : Node, TweenReceiver {
  void onTween(float value, const std::string& key) override {
    last = value;
    lastKey = key;
  }
  float last = -1;
  std::string lastKey;
};

TEST_F(ActionsTest, ATweenHandsItsValuesToTheNode) {
  auto* receiver = createWith<Receiver>();
  scene->addChild(receiver);
  receiver->run(tween(0.2f, "height", 10, 30));
  frames(6);
  EXPECT_NEAR(receiver->last, 20, 0.001);
  frames(6);
  EXPECT_EQ(receiver->last, 30);
  EXPECT_EQ(receiver->lastKey, "height");
  node->run(tween(0.2f, "height", 10, 30));  // a node that receives nothing
  frames(2);
}

TEST_F(ActionsTest, ASequencePassesTimeOn) {
  const auto tell = [&](const char* what) {
    return call([this, what] { note(what + std::to_string(frame)); });
  };
  // 5 steps of 0.02 s end where one of 0.1 s does, and several pass in one slow frame.
  node->run(sequence({wait(0.02f), wait(0.02f), wait(0.02f), wait(0.02f), wait(0.02f), tell("fifth ")}));
  // The group lasts as long as its longest member, while each member keeps its own time: "first"
  // comes in frame 1 although the wait beside it goes on.
  node->run(together({wait(0.05f), sequence({wait(0.1f), tell("longest ")}), tell("first ")}));
  frames(7);
  // Without handing on what is left of a frame, each 0.02 s wait would take two frames, and
  // "fifth" would come in frame 10.
  EXPECT_EQ(notes, "first 1, fifth 6, longest 6");
  notes.clear();
  node->run(sequence({wait(0.1f), tell("a "), wait(0.1f), tell("b "), wait(1)}));
  frames(1);
  // 0.3 s covers the rest of the first wait and all of the second, so both calls come in frame 9,
  // while the wait of 1 s is still running.
  frames(1, 0.3f);
  EXPECT_EQ(notes, "a 9, b 9");
}

// What turns by a fixed angle a frame must get as many steps as its length has frames, also when
// it stands behind another action.
TEST_F(ActionsTest, EveryStepIsAFrame) {
  struct Counting : TimedAction {
    explicit Counting(int* steps) : steps(steps) { init(0.5f); }
    void update(float share) override {
      ++*steps;
      // The first step already has a frame behind it; an update with 0 would be one step too many.
      EXPECT_GT(share, 0);
    }
    int* steps;
  };
  for (const bool behind : {false, true}) {
    int steps = 0;
    auto* counting = new Counting(&steps);
    counting->autorelease();
    node->run(behind ? sequence({wait(0.1f), counting}) : counting);
    // 0.1 s of waiting adds 6 frames to the 30 of the counting action.
    frames(behind ? 36 : 30);
    EXPECT_EQ(steps, 30);
    EXPECT_EQ(node->runningActions(), 0);
  }
}

TEST_F(ActionsTest, RepeatsCarryTheirTime) {
  int calls = 0;
  node->run(repeatForEver(sequence({wait(0.01f), call([&] { ++calls; })})));
  frames(60);
  // One second holds 100 rounds of 0.01 s but only 60 frames, so some frames must run two rounds.
  EXPECT_EQ(calls, 100);
  frames(1, 0.5f);  // of what is owed, only what fits a normal frame
  EXPECT_EQ(calls, 102);

  node->stopAllActions();
  calls = 0;
  node->run(repeat(call([&] { ++calls; }), 5));  // a round without length comes once a frame
  frames(3);
  EXPECT_EQ(calls, 3);
  frames(10);
  EXPECT_EQ(calls, 5);
  EXPECT_EQ(node->runningActions(), 0);
}

TEST_F(ActionsTest, NoRoundFollowsARemoval) {
  int calls = 0;
  node->run(repeatForEver(sequence({wait(0.01f), call([&] {
                                      // More rounds may be due in this frame, and none of them may
                                      // run once the node has left.
                                      if (++calls == 3) node->removeFromParent();
                                    })})));
  frames(20);
  EXPECT_EQ(calls, 3);
  EXPECT_EQ(node->parent(), nullptr);
}

// Off stage or paused, a node's actions rest at once, not only from the next frame on.
TEST_F(ActionsTest, WhatIsTakenOffOrPausedInItsOwnActionRestsThere) {
  const struct {
    const char* name;
    std::function<void()> stop, goOn;
  } cases[] = {
      {"taken off", [&] { node->removeFromParent(false); }, [&] { scene->addChild(node.get()); }},
      {"paused", [&] { node->pause(); }, [&] { node->resume(); }},
      {"only moved",
       [&] {
         node->removeFromParent(false);
         scene->addChild(node.get());
       },
       [] {}},
  };
  for (const auto& [name, stop, goOn] : cases) {
    SCOPED_TRACE(name);
    // A node taken off and put back within one callback is on stage when the callback returns, so
    // its actions go on without a rest.
    const bool rests = std::string(name) != "only moved";
    node->run(sequence({call(stop), call([&] { note("next"); }), call([&] { note("last"); })}));
    frames(3);
    EXPECT_EQ(notes, rests ? "" : "next, last");
    goOn();
    frames(1);
    // The steps left over are not lost: all of them run in the first frame after going on.
    EXPECT_EQ(std::exchange(notes, {}), "next, last");
    EXPECT_EQ(node->runningActions(), 0);

    // Three rounds of 0.005 s fit in one frame. The stop at the end of the first must hold back
    // the other two, although their time has come.
    node->run(repeat(sequence({wait(0.005f), call([&] { note("round"); }), call(stop)}), 3));
    frames(2);
    EXPECT_EQ(notes, rests ? "round" : "round, round, round");
    // Drops the resting rounds before the node goes on, so that they don't write into the next
    // case.
    node->stopAllActions();
    goOn();
    notes.clear();
  }
}

TEST_F(ActionsTest, InstantStepsBehindARemovalStillRun) {
  // Only the instant steps directly behind the removal run, in the same frame; the wait ends the
  // run, and "too late" is never reached.
  node->run(sequence({wait(0.1f), removeSelf(), callWithNode([&](Node* on) {
                        note("call " + std::to_string(frame));
                        EXPECT_EQ(on, node.get());
                        EXPECT_EQ(on->parent(), nullptr);
                      }),
                      hide(), wait(0.1f), call([&] { note("too late"); })}));
  frames(20);
  EXPECT_EQ(notes, "call 6");
  EXPECT_FALSE(node->isVisible());

  Held<Node> other = addNode();
  other->run(sequence({wait(0.1f), removeSelf(), call([&] { note("never"); })}));
  frames(3);
  // Removed from outside before its own removal step came, so the step behind that is dropped with
  // the rest.
  other->removeFromParent();
  frames(10);
  EXPECT_EQ(notes, "call 6");
}

TEST_F(ActionsTest, AStoppedActionIsGoneInsideTheCallback) {
  node->run(repeatForEver(wait(0.1f)), 12345);
  // Two actions share one tag, and stopActionByTag() has to stop both.
  node->run(repeatForEver(wait(0.1f)), 12345);
  node->run(sequence({wait(0.05f), call([&] {
                        node->stopActionByTag(12345);
                        EXPECT_EQ(node->actionByTag(12345), nullptr);
                        EXPECT_EQ(node->runningActions(), 1);  // this one
                        node->run(moveBy(0.1f, {90, 0}), 12345);
                        // Stops the move by 90 started just above and the running sequence itself.
                        // Only the move by 30, started afterwards, survives, so x ends at 30.
                        node->stopAllActions();
                        node->run(moveBy(0.1f, {30, 0}), 12345);
                      }),
                      call([&] { note("never"); })}));
  frames(10);
  EXPECT_EQ(node->x(), 30);
  EXPECT_EQ(notes, "");
}

TEST_F(ActionsTest, ACallbackMayRunItsOwnActionAnew) {
  Held<Action> loop;
  // The lambda refers to the variable and does not hold the action, which would otherwise keep
  // itself alive for ever.
  loop = sequence({wait(0.05f), call([&] {
                     note(std::to_string(frame));
                     node->run(loop.get());
                   })});
  node->run(loop.get());
  frames(10);
  // Each run starts over from the wait, 3 frames long, although it was asked for inside the
  // action's own last step.
  EXPECT_EQ(notes, "3, 6, 9");
  node->stopAction(loop.get());
  frames(10);
  EXPECT_EQ(notes, "3, 6, 9");
}

TEST_F(ActionsTest, CapturedObjectsLiveUntilTheCallReturnsAndNoLonger) {
  struct Guard : Counted {
    explicit Guard(ActionsTest* test) : test(test) {}
    ~Guard() override { test->note("released"); }
    ActionsTest* test;
  };
  {
    auto guard = Held<Guard>::adopt(new Guard(this));
    // The closure has the last hold on the guard once the block ends. Stopping the actions lets go
    // of the sequence, yet the guard is still used two lines further on.
    node->run(sequence({call([this, guard] {
                          node->stopAllActions();
                          node->removeFromParent();
                          guard->test->note("still here");
                        }),
                        wait(5)}));
  }
  frames(1);
  EXPECT_EQ(notes, "still here, released");
}

// An action whose stop() matters, like a shake that puts its node back.
struct Shaking : TimedAction {
  explicit Shaking(ActionsTest* test) : test(test) { init(1); }
  void startWithTarget(Node* target) override {
    // The base class comes first, because target() is used right after it.
    TimedAction::startWithTarget(target);
    start = target->position();
  }
  void update(float) override { target()->setPosition(start + Vec2{3, 3}); }
  void stop() override {
    target()->setPosition(start);
    TimedAction::stop();
  }
  ActionsTest* test;
  Vec2 start;
};

TEST_F(ActionsTest, StopIsCalledOnceAndOnlyAfterAStart) {
  node->setPosition(50, 50);
  auto shaking = Held<Shaking>::adopt(new Shaking(this));
  node->run(shaking.get());
  node->stopAllActions();  // never started: must not put the node anywhere
  EXPECT_EQ(node->x(), 50);
  // Wrapped in a sequence, the action must still get its stop() when the whole is stopped; only
  // that brings x from 53 back to 50.
  node->run(sequence({shaking.get()}));
  frames(3);
  EXPECT_EQ(node->x(), 53);
  node->stopAllActions();
  EXPECT_EQ(node->x(), 50);
}

TEST_F(ActionsTest, ManyNodesStopEachOther) {
  std::vector<Held<Node>> nodes;
  // The vector holds the nodes, so those taken out of the scene can be used again by the others.
  for (int i = 0; i < 50; ++i) nodes.emplace_back(addNode());
  for (size_t i = 0; i < nodes.size(); ++i) {
    nodes[i]->run(repeatForEver(call([&, i] {
      // The factors spread the calls over different nodes: node 0 stops 3, removes 5, starts a
      // wait on 1 and adds 2. Nothing is expected at the end but that all 50 frames pass while the
      // running lists keep changing.
      nodes[(i * 7 + 3) % nodes.size()]->stopAllActions();
      nodes[(i * 11 + 5) % nodes.size()]->removeFromParent();
      nodes[(i * 13 + 1) % nodes.size()]->run(wait(0.01f));
      scene->addChild(nodes[(i * 17 + 2) % nodes.size()].get());
    })));
  }
  frames(50);
  nodes.clear();
  scene->removeAllChildren();
}

}  // namespace
}  // namespace engine
