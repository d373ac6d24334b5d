/*
 * Checks the records of the side line: lives and chests, level scores, and the ranking board. A
 * change of lives is announced through the message dispatcher as posted work, so a small listener
 * runs that work before it reports its count. The board test depends on two shared objects, the
 * player in the logic and the level map table, and must put the table back at the end.
 */
#include "net/replies/side_line_replies.h"

#include "Classes/config/config_fu_xian.h"
#include "engine/base/post.h"
#include "framework/main_handler.h"
#include "framework/message_dispatcher.h"
#include "tests/logic/fresh_logic.h"
#include "tests/net/replies/payload.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Hears that the lives changed.
class LifeCounter : public MessageDelegator {
 public:
  LifeCounter() { MessageDispatcher::getInstance()->addDelegator(this); }
  // The dispatcher was given the address of this object, so it has to be taken out before the
  // object goes away.
  ~LifeCounter() override { MessageDispatcher::getInstance()->removeDelegator(this); }
  void msgHandler(Message* message) override {
    // Just the exact message counts: the right number, code 1, extra 0 and no object.
    news += message->what == 100123 && message->code == 1 && message->extra == 0 && !message->obj;
  }
  int count() {
    // Without running the posted work first, the count would miss changes made just before.
    engine::runPosted();
    return news;
  }

 private:
  int news = 0;
};

TEST(FxInfoGet, TellsWhenTheServerNamedTheLives) {
  LifeCounter counter;
  FxInfoGet rsp;
  EXPECT_TRUE(readBody(
      rsp, R"({"sharelife":1,"videolife":2,"diamondlife":3,"diamondbuy":"5#10#20","giftget":"1#0"})"));
  // Three kinds of lives came but no "life", so nothing is announced, although the flag is set.
  EXPECT_EQ(counter.count(), 0);
  EXPECT_TRUE(rsp.info.getFlag());
  EXPECT_EQ(rsp.info.getVideoLife(), 2);
  EXPECT_THAT(rsp.info.diamondPrices, ElementsAre(5, 10, 20));
  EXPECT_THAT(rsp.info.chests, ElementsAre(1, 0));
  // A life of 0 still counts as named. An empty giftget clears the chests, while the absent
  // diamondbuy leaves the prices.
  EXPECT_TRUE(readBody(rsp, R"({"life":0,"giftget":""})"));
  EXPECT_EQ(counter.count(), 1);
  EXPECT_THAT(rsp.info.chests, IsEmpty());
  EXPECT_THAT(rsp.info.diamondPrices, ElementsAre(5, 10, 20));
  rsp.info.setLife(4);
  EXPECT_EQ(counter.count(), 2);
  EXPECT_EQ(rsp.info.getLife(), 4);
}

TEST(FxBaseInfo, LaterLivesCostTheLastPrice) {
  FxBaseInfo info;
  info.setDiamondLife(1);
  EXPECT_EQ(info.getDiamondPrice(), -1);
  info.diamondPrices = {5, 10, 20};
  // The count picks the price from 1 on: 1 costs 5, 3 costs 20, and 7 stays at the last price.
  // Zero and below give -1.
  for (const auto& [bought, price] : {std::pair{1, 5}, {3, 20}, {7, 20}, {0, -1}, {-3, -1}}) {
    info.setDiamondLife(bought);
    EXPECT_EQ(info.getDiamondPrice(), price) << bought;
  }
}

TEST(FxBaseInfo, ChestsAreMarkedOneByOne) {
  FxBaseInfo info;
  // Chests are numbered from 1. Marking the third grows the list to 0, 0, 1, and chest 0 is
  // ignored.
  info.giftGet(3);
  info.giftGet(0);
  EXPECT_THAT(info.chests, ElementsAre(0, 0, 1));
  info.giftGet(1);
  EXPECT_THAT(info.chests, ElementsAre(1, 0, 1));
  // The answer is true for chests already marked; numbers outside the list give false.
  for (const auto& [chest, collected] : {std::pair{1, true}, {2, false}, {3, true}, {4, false}, {0, false}})
    EXPECT_EQ(info.giftCanGet(chest), collected) << chest;
}

TEST(FxLvData, KeepsTheFirstEntryOfALevel) {
  FxLvData data;
  EXPECT_TRUE(readBody(
      data,
      R"({"result":0,"data":[{"lv":4,"score":9,"submited":1},{"lv":2,"score":7},{"lv":4,"score":10}]})"));
  // Levels are written in rising order. The second entry for level 4, with score 10, loses to the
  // first with 9.
  const std::string text =
      R"({"result":0,"data":[{"lv":2,"score":7,"submited":0},{"lv":4,"score":9,"submited":1}]})";
  EXPECT_EQ(textOf(data), text);
  FxLvData local;
  EXPECT_TRUE(local.parselocal(text));
  EXPECT_EQ(textOf(local), text);
  // A result other than 0 is accepted and keeps the levels read earlier, but a body without a
  // result is refused.
  EXPECT_TRUE(readBody(data, R"({"result":3})"));
  EXPECT_EQ(data.levels.size(), 2u);
  EXPECT_FALSE(readBody(data, R"({"data":[{"lv":5,"score":9}]})"));
  EXPECT_FALSE(local.parselocal(text.substr(0, 30)));

  FxLvSubmitRsp submitted;
  EXPECT_TRUE(readBody(submitted, R"({"result":0,"lv":4})"));
  EXPECT_EQ(submitted.lv, 4);
  EXPECT_FALSE(readBody(submitted, R"({"lv":4})"));
}

TEST(FxRank, SavesAllButItsResult) {
  FxRank board;
  // The time is the largest unsigned 64-bit value, so passing it through a signed or floating type
  // would show.
  EXPECT_TRUE(readBody(board, R"({"result":5,"type":1,"time":18446744073709551615,"lv":3,"data":[
      {"userid":"a","name":"n","head":"h","rank":1,"star":2,"toplv":3,"score":4}]})"));
  EXPECT_EQ(board.result, 5);
  const std::string text = R"({"lv":3,"type":1,"time":18446744073709551615,"data":[)"
                           R"({"userid":"a","name":"n","head":"h","rank":1,"star":2,"toplv":3,"score":4}]})";
  EXPECT_EQ(textOf(board), text);
  FxRank local;
  EXPECT_TRUE(local.parselocal(text));
  EXPECT_EQ(textOf(local), text);

  FxRank empty;
  // So short a reply passes without being taken: result stays 0, and encode then refuses and
  // leaves the text untouched.
  EXPECT_TRUE(readBody(empty, R"({"result":5,"data":[{"userid":"a"}]})"));
  EXPECT_EQ(empty.result, 0);
  std::string untouched = "x";
  EXPECT_FALSE(empty.encode(untouched));
  EXPECT_EQ(untouched, "x");
}

TEST(FxRank, SortsWithThePlayersOwnProgress) {
  FreshLogic logic;
  logic->player.setId("me");
  // Ten level maps cap the progress, so 12 is shown as 10.
  ConfigFuXian::getInstance()->setLvMaps(std::vector<std::vector<int>>(10));
  FxRank board;
  board.hySort();
  EXPECT_FALSE(board.getMyRank());
  readBody(
      board,
      R"({"lv":0,"data":[{"userid":"a","toplv":5},{"userid":"me","toplv":1},{"userid":"b","toplv":20}]})");
  // Places count from 0 behind b with 20. At 10 the player stands before a with 5, at 4 behind.
  // The toplv of 1 from the server is replaced.
  for (const auto& [progress, shown, place] : {std::array{12, 10, 1}, {4, 4, 2}}) {
    logic->player.setFxtoplv(progress);
    board.hySort();
    EXPECT_EQ(board.getMyRank(), board.entries[static_cast<size_t>(place)]);
    EXPECT_EQ(board.getMyRank()->getTopLv(), shown);
  }
  renew<ConfigFuXian>();
}

}  // namespace
