#include "Classes/config/config_tool.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "framework/names/events.h"
#include "framework/names/items.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "tests/story/prepared_save.h"
#include "tests/story/story.h"

namespace {

using engine::Vec2;
using testing::ElementsAre;

std::string holderOf(int id) { return "item" + std::to_string(id); }
Vec2 designPlaceOf(Player& player, int id) {
  return player.node(holderOf(id))->position() - centringOffset() - Vec2{0, 100};
}

// Where a node stands when it is removed.
Vec2 lastPlaceOf(Player& player, const engine::Held<engine::Node>& node) {
  player.waitUntil("it has flown", [&] { return !node->parent(); });
  return node->position();
}

TEST(RewardPopup, ShowsEveryItemOfTheTable) {
  play([](Player& player) {
    std::vector<int> all{Item::energyFlight};
    for (const auto& [id, row] : ConfigTool::getInstance()->records()) all.push_back(id);
    // In helpings of every size, so that all layouts come up.
    for (size_t first = 0, size = 1; first < all.size();
         first += size, size = std::min<size_t>(size + 1, 8)) {
      const std::vector<int> ids(all.begin() + first, all.begin() + std::min(first + size, all.size()));
      std::vector<int> counts;
      for (const int id : ids) counts.push_back(id == Item::diamond ? 250 : id % 7 + 1);
      CommonRewardLayer::create(ids, counts, 0);
      player.wait(1.95f);
      for (const int id : ids) EXPECT_TRUE(player.sees(holderOf(id))) << id;
      player.picture("rewards_from_item_" + std::to_string(ids[0]));
      EXPECT_EQ(BaseDialog::dialogCounts, 0);
      player.waitUntilGone<CommonRewardLayer>(3.5f);
    }
  });
}

TEST(RewardPopup, LaysOutWhatCanBeShown) {
  play([](Player& player) {
    EXPECT_FALSE(CommonRewardLayer::create({}, {1}, 0));
    EXPECT_FALSE(CommonRewardLayer::create({4}, {}, 0));
    const struct {
      std::vector<int> ids, counts;
      int kind;
      std::map<int, Vec2> places;
    } cases[] = {
        {{5, 102, 7}, {1, 2, 3}, 0, {{102, {320, 540}}, {5, {220, 680}}, {7, {420, 680}}}},
        {{5, 102, 7}, {1, 2, 3}, 2, {{5, {320, 630}}, {102, {220, 500}}, {7, {420, 500}}}},
        {{5, 7}, {1, 1}, 1, {{5, {250, 550}}, {7, {460, 550}}}},
        {{9999, 5, 7, 0}, {1, 0, 1, 0}, 0, {{7, {390, 600}}, {0, {510, 530}}}},
        {{4, 5, 102}, {1}, 0, {{4, {320, 550}}}},
        {{1, 2, 3, 4, 5, 6, 7, 8, 9}, {0, 0, 0, 0, 0, 0, 0, 1, 1}, 0, {{8, {200, 510}}, {9, {200, 510}}}},
    };
    for (const auto& reward : cases) {
      CommonRewardLayer* popup = CommonRewardLayer::create(reward.ids, reward.counts, reward.kind);
      std::map<int, Vec2> places;
      for (const int id : reward.ids)
        if (player.sees(holderOf(id))) places[id] = designPlaceOf(player, id);
      EXPECT_EQ(places, reward.places);
      popup->removeFromParent();
    }

    const Ui popup(CommonRewardLayer::create({14, 15, 24, 102}, {1, 2, 3, 4}, 0));
    EXPECT_FALSE(popup.tryFind("item14/count"));
    EXPECT_EQ(popup.text("item15/count")->text(), "/2");
    EXPECT_EQ(popup.text("item102/count")->text(), "/4");
    EXPECT_TRUE(popup.tryFind("item24/limit"));
  });
}

TEST(RewardPopup, ATapSendsEachItemToItsPlaceAndGivesTheScreenBack) {
  play([](Player& player) {
    auto* below = engine::Panel::create({200, 100});
    below->setPosition(windowCentre());
    player.scene()->addChild(below, 1, "below");
    int taps = 0;
    Ui(player.scene()).onClick("below", [&] { ++taps; });

    // 123 and 124 are counts like any other.
    CommonRewardLayer* popup = CommonRewardLayer::create({4, 102, 103, 201, 301}, {123, 1250, 124, 1, 5}, 0);
    std::vector<bool> closings;
    popup->setCloseFunc([&](bool accepted) { closings.push_back(accepted); });
    std::map<int, engine::Held<engine::Node>> holders;
    for (const int id : {4, 103, 201, 301}) holders[id] = player.node(holderOf(id));
    player.wait(1.5f);
    for (int i = 0; i < 2; ++i) player.tapAt(windowCentre());
    EXPECT_EQ(player.all("diamond").size(), 13u);
    const engine::Held<engine::Node> diamond = player.node("diamond");
    player.wait(0.45f);
    EXPECT_THAT(closings, ElementsAre());
    EXPECT_EQ(taps, 0);
    player.wait(0.45f);
    player.picture("rewards_flying");
    EXPECT_THAT(closings, ElementsAre(true));
    player.tapAt(windowCentre());
    EXPECT_EQ(taps, 1);
    EXPECT_TRUE(player.sees("bag"));

    const float more = windowSize().height - 1136;
    EXPECT_EQ(lastPlaceOf(player, holders[4]), (Vec2{90, 250}));
    EXPECT_EQ(lastPlaceOf(player, holders[103]), (Vec2{500, 1110 + more}));
    EXPECT_EQ(lastPlaceOf(player, holders[201]), (Vec2{255, 60}));
    EXPECT_EQ(lastPlaceOf(player, holders[301]), (Vec2{80, 1110 + more}));
    EXPECT_EQ(lastPlaceOf(player, diamond), (Vec2{40, 1110 + more}));
    player.waitUntilGone<CommonRewardLayer>(1);
    EXPECT_THAT(closings, ElementsAre(true));
  });
}

TEST(RewardPopup, ShowsLongAmountsWhole) {
  play([](Player& player) {
    CommonRewardLayer::create({Item::diamond, Item::hammer}, {1250, 1250}, 0);
    player.wait(1.5f);
    player.tapAt(windowCentre());
    float leftmost = 0;
    for (; player.showing<CommonRewardLayer>(); player.frame())
      for (const engine::Node* amount : player.all("amount"))
        leftmost = std::min(leftmost, amount->worldBox().x);
    EXPECT_GE(leftmost, 0);
  });
}

TEST(RewardPopup, InALevelBoostersFlyToTheirSlots) {
  play([](Player&) {
    SceneManager::getInstance()->pushScene(createMeadow(), kSceneLevel);
    for (const auto& [id, x] :
         std::map<int, float>{{4, 150}, {9, 150}, {6, 250}, {27, 350}, {5, 450}, {8, 550}})
      EXPECT_EQ(CommonRewardLayer::getVecById(id), (Vec2{x, 50})) << id;
    EXPECT_EQ(CommonRewardLayer::getVecById(Item::energyDrink), (Vec2{90, 250}));
  });
}

struct Screen : EvtLayer {};

TEST(RewardFlights, EachRouteEndsInItsPlaceAndTellsOfItOnTime) {
  play([](Player& player) {
    EvtLayer* screen = player.open(engine::createWith<Screen>());
    std::vector<int> arrived;
    screen->addEvtListener(Event::rewardArrived, 0, "", [&](int, int, int kind, const std::string&) {
      arrived.push_back(kind);
      return 0;
    });
    constexpr float kDelay = 0.5f;
    constexpr Vec2 kPoint{111, 222};
    const struct {
      int id, mode;
      bool noBag;
      int kind;
      float seconds;
      Vec2 end;
      std::string amount;
      bool bag;
    } cases[] = {
        {102, 2, false, 102, 1.3f, {40, 1110}, "", false},
        {103, 1, false, 103, 1.3f, {500, 1110}, "", false},
        {29, 12, false, 0, 1.3f, {32, 1052}, "", false},
        {-1, 1, false, -1, 1.3f, {95, 1110}, "", false},
        {4, 2, false, 4, 1.9f, {90, 250}, "/7", true},
        {4, 2, true, 4, 1.9f, {90, 250}, "/7", false},
        {-1, 2, false, -1, 1.9f, {95, 1110}, "/7", false},
        {202, 1, false, 202, 1.9f, {400, 60}, "/7", true},
        {4, 10, false, 4, 0.45f, kPoint, "", false},
        {102, 12, false, 102, 1.9f, {40, 1110}, "/7", false},
        {0, 19, false, 0, 2.5f, {32, 1052}, "/7", false},
        {4, 11, false, 4, 2.5f, {0, 0}, "/7", false},
    };
    for (const auto& flight : cases) {
      SCOPED_TRACE(testing::Message() << flight.id << " in mode " << flight.mode);
      arrived.clear();
      screen->get_anim(flight.id, 7, {320, 600}, flight.mode, kDelay, 0, flight.noBag, 0, kPoint);
      const Ui ui(screen);
      const engine::Held<engine::Node> icon = ui.find("flyer");
      EXPECT_FALSE(icon->isVisible());
      EXPECT_EQ(ui.tryFind("amount") ? ui.text("amount")->text() : "", flight.amount);
      EXPECT_EQ(ui.tryFind("bag") != nullptr, flight.bag);
      player.wait(flight.seconds - 0.04f);
      EXPECT_THAT(arrived, ElementsAre());
      player.wait(0.08f);
      EXPECT_THAT(arrived, ElementsAre(flight.kind));
      EXPECT_EQ(lastPlaceOf(player, icon), flight.end);
      player.waitUntil(
          "nothing is left", [screen] { return screen->childCount() == 0; }, 1);
    }

    screen->get_anim(9999, 1, {}, 2);
    EXPECT_EQ(screen->childCount(), 0);
  });
}

TEST(RewardFlights, TheCurveSwingsOutButStaysOnTheScreen) {
  play([](Player& player) {
    EvtLayer* screen = player.open(engine::createWith<Screen>());
    screen->get_anim(Item::hammer, 1, {60, 600}, 2, 0, 0, false, 1);
    const engine::Held<engine::Node> icon = Ui(screen).find("flyer");
    float leftmost = 640, highest = 0;
    for (; icon->parent(); player.frame()) {
      leftmost = std::min(leftmost, icon->x());
      highest = std::max(highest, icon->y());
    }
    EXPECT_GT(leftmost, 0);
    EXPECT_LT(leftmost, 25);
    EXPECT_GT(highest, 700);
  });
}

}  // namespace
