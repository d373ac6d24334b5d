/*
 * Checks the capsule machine, which trades juice for a drawn prize, and the cache that gives its
 * capsules their physical shapes. A test fetches the activity, sets the juice, opens the machine
 * and may rig the weights so that the outcome is known. One turn then runs in a fixed order: the
 * juice is paid, the capsules roll and are blown about, one hops out, and the reward is shown. The
 * cache tests write small body files and read back the shapes built from them.
 */
#include <fstream>

#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/lottery/action_twist.h"
#include "Classes/scene/lottery/nnd_layer.h"
#include "Classes/scene/lottery/physics_shape_cache.h"
#include "engine/files/file_source.h"
#include "framework/names/items.h"
#include "logic/logic.h"
#include "tests/host/server/test_server.h"
#include "tests/story/story.h"

namespace {

int juice() { return logic().actionInfo.getJuice(); }

// The juice is set only after the answer of the server has had time to arrive, since that answer
// could replace it. The machine returned belongs to the open dialog and must not be used after the
// dialog closes.
NndLayer& openMachine(Player& player, int juice) {
  logic().nt_getActivity();
  player.wait(0.5f);
  logic().actionInfo.setJuice(juice);
  player.open(ActionTwist::create());
  return *player.showing<NndLayer>();
}

// Gives one slot the whole weight and the rest none, so the draw is certain: onlySlot(2) is 0, 0,
// 100 and then zeros. The slot must be below kCapsules, as the index is not checked.
std::vector<int> onlySlot(int slot) {
  std::vector<int> weights(NndLayer::kCapsules);
  weights[slot] = 100;
  return weights;
}

// Counts the capsules whose position lies less than 160 from the middle of the globe. Those that
// have left it or rest elsewhere are not counted.
int capsulesInGlobe(Player& player) {
  const engine::Vec2 centre = player.node("cirlpanel")->position();
  return static_cast<int>(std::ranges::count_if(player.all("capsule"), [centre](engine::Node* capsule) {
    return capsule->position().distanceTo(centre) < 160;
  }));
}

TEST(CapsuleMachine, EachSideTakesItsJuiceOnceAndBringsTheDrawnPrize) {
  play([](Player& player) {
    NndLayer& machine = openMachine(player, 100);
    machine.setProbabilityV(onlySlot(2), NndType::left);   // a hammer
    machine.setProbabilityV(onlySlot(9), NndType::right);  // three shuffles
    EXPECT_EQ(player.text("pic_2/num"), "60");
    player.picture("capsules");
    // The order of the turns matters, because the juice carries over: the left side takes 20 from
    // 100, the right side 60 from the remaining 80.
    const struct {
      const char* button;
      int item, count, juiceLeft;
    } turns[] = {{"btnleft", Item::hammer, 1, 80}, {"btnright", Item::shuffle, 3, 20}};
    for (const auto& turn : turns) {
      const std::string name = std::string("capsules_") + turn.button;
      const int before = logic().gettoolnum(turn.item);
      player.tap(turn.button);
      player.waitUntil("the juice is paid", [&turn] { return juice() == turn.juiceLeft; });
      logic().setTouch(true);  // as after a slow answer
      // Taps a machine button in the middle of the show, with touches switched on again. A second
      // payment would show in the juice compared at the end of the turn. The close button must be
      // hidden as well.
      player.tapAt(Player::middleOf(player.node("btnleft")));
      EXPECT_FALSE(player.sees("btnz_guanbi"));
      player.wait(2);
      player.picture(name + "_roll");
      player.wait(1.5f);
      // Watches 180 frames and keeps the greatest height, since a single frame could catch the
      // capsules on their way down. Only capsules with an enabled body count, because the others
      // are not moved by the physics.
      float highest = 0;
      for (int frame = 0; frame < 180; ++frame) {
        player.frame();
        for (engine::Node* capsule : player.all("capsule"))
          if (engine::Body::of(*capsule)->enabled) highest = std::max(highest, capsule->y());
      }
      EXPECT_GT(highest, 760);
      EXPECT_EQ(capsulesInGlobe(player), 10);
      player.picture(name + "_blow");
      player.waitUntil("a capsule hops out", [&player] { return player.sees("paopaop"); });
      player.picture(name + "_out");
      player.wait(0.9f);
      player.picture(name + "_burst");
      player.waitFor<CommonRewardLayer>();
      player.waitUntilGone<CommonRewardLayer>();
      EXPECT_EQ(logic().gettoolnum(turn.item), before + turn.count);
      EXPECT_EQ(player.text("frame1_0/num"), std::to_string(turn.juiceLeft));
      // The globe must be empty again after each turn, so the next one starts with no capsules
      // left over.
      EXPECT_EQ(capsulesInGlobe(player), 0);
    }
    player.tap("btnz_guanbi");
    player.waitUntilGone<ActionTwist>();
  });
}

TEST(CapsuleMachine, APrizeIsKeptWhenTheGameEndsDuringTheShow) {
  Story story;
  story.play([&story](Player& player) {
    openMachine(player, 100).setProbabilityV(onlySlot(2), NndType::left);  // a hammer
    story.remember("hammers", std::to_string(logic().gettoolnum(Item::hammer)));
    player.tap("btnleft");
    // The game is ended right after the payment, before the show is over. The prize found at the
    // next start must therefore have been recorded with the payment and not by the reward dialog.
    player.waitUntil("the juice is paid", [] { return juice() == 80; });
    player.kill();
  });
  story.play([&story](Player&) {
    EXPECT_EQ(logic().gettoolnum(Item::hammer), std::stoi(story.recall("hammers")) + 1);
  });
}

TEST(CapsuleMachine, TakesNothingWithTooLittleJuiceOrWithoutAnAnswer) {
  play([](Player& player) {
    // 59 is one less than the right side costs but enough for the left side, which takes 20.
    openMachine(player, 59);
    player.tap("btnright");
    player.waitForTip("activity_nnn");
    player.wait(3);
    // Without an answer nothing may be taken and no capsules may appear. Once the server is back,
    // the same button works and 59 - 20 = 39 is left.
    player.server().cause(host::TestServer::Trouble::unreachable);
    player.tap("btnleft");
    player.wait(12);
    EXPECT_EQ(juice(), 59);
    EXPECT_EQ(capsulesInGlobe(player), 0);
    player.server().mend();
    player.tap("btnleft");
    player.waitUntil("the juice is paid", [] { return juice() == 39; });
  });
}

TEST(CapsuleMachine, DrawsByTheWeightsOrKeepsItsSlot) {
  play([](Player& player) {
    NndLayer& machine = openMachine(player, 0);
    // Nine weights, eleven weights and ten zeros are all unusable. The draw must then keep the
    // slot it had, here 3.
    for (const auto& weights : {std::vector(9, 10), std::vector(11, 10), std::vector(10, 0)}) {
      machine.createGoodsIndexByPb(weights);
      EXPECT_EQ(machine.goodsIndex, 3);
    }
    std::map<int, int> wins;
    for (int i = 0; i < 400; ++i) {
      machine.createGoodsIndexByPb({0, 1, 0, 0, 0, 0, 0, 0, 0, 3});
      ++wins[machine.goodsIndex];
    }
    // Slot 1 has one of four parts of the weight, so about 100 of 400 draws are expected. The
    // margin of 35 is some four standard deviations, which makes a chance failure very rare. The
    // sum of 400 shows that slots without weight are never drawn.
    EXPECT_NEAR(wins[1], 100, 35);
    EXPECT_EQ(wins[1] + wins[9], 400);
  });
}

// Describes one body named ball with a single circle. The type and the format can be changed to
// produce files that the cache has to refuse.
std::string writeBodyFile(const std::string& name, int radius, const std::string& type = "CIRCLE",
                          int format = 1) {
  const std::string path = engine::files().writableFolder() + name;
  // The stream is a temporary, so the file is closed at the end of this statement and is complete
  // before its path is returned.
  std::ofstream(path) << "<plist><dict><key>metadata</key><dict><key>format</key><integer>" << format
                      << "</integer></dict><key>bodies</key><dict><key>ball</key><dict>"
                         "<key>anchorpoint</key><string>{0.5,1}</string><key>fixtures</key><array><dict>"
                         "<key>tag</key><integer>7</integer><key>fixture_type</key><string>"
                      << type << "</string><key>circle</key><dict><key>radius</key><real>" << radius
                      << "</real><key>position</key><string>{4,6}</string></dict></dict></array></dict></"
                         "dict></dict></plist>";
  return path;
}

TEST(PhysicsShapeCache, ScalesLengthsAndAFileUnlistsOnlyItsOwnBodies) {
  play([](Player& player) {
    PhysicsShapeCache& cache = *PhysicsShapeCache::getInstance();
    const std::string first = writeBodyFile("first.plist", 8), second = writeBodyFile("second.plist", 50);
    // Both files describe a body with the same name. Removing the second must leave the shape of
    // the first, which the radius tells apart: 8 / 2 = 4, not 50.
    ASSERT_TRUE(cache.addShapesWithFile(first, 2) && cache.addShapesWithFile(second));
    cache.removeShapesWithFile(second);
    engine::Node* node = engine::Node::create();
    // The body is listed as ball, so the ending of the picture's name must not matter.
    ASSERT_TRUE(cache.setBodyOnSprite("ball.png", node));
    const engine::Shape& shape = engine::Body::of(*node)->shapes().at(0);
    EXPECT_EQ(shape.radius, 4);
    // The position {4,6} is divided by the scale of 2 like the radius, while the tag and the
    // anchor are taken over unchanged.
    EXPECT_EQ(shape.points.at(0), (engine::Vec2{2, 3}));
    EXPECT_EQ(shape.tag, 7);
    EXPECT_EQ(node->anchor(), (engine::Vec2{0.5f, 1}));
    cache.removeShapesWithFile(first);
    EXPECT_EQ(cache.createBodyWithName("ball"), nullptr);

    // The refused files below write to the log, so this has to be announced before they are
    // loaded.
    player.expectLog("addShapesWithFile");
    EXPECT_FALSE(cache.addShapesWithFile(writeBodyFile("newer.plist", 8, "CIRCLE", 2)));
    EXPECT_FALSE(cache.addShapesWithFile(writeBodyFile("star.plist", 8, "STAR")));
  });
}

}  // namespace
