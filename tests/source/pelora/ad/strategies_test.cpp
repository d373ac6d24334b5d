/*
 * Plays the platform's part against an ad engine and checks in which order ads are loaded, opened,
 * closed and discarded. A test configures a strategy, which already starts a first session,
 * answers the loads with loads(), fails() or an onLoad hook, and moves the clock in seconds with
 * pass(). Then asked() is compared with the expected calls; reading it also empties it, so a bare
 * asked() drops what came before. The Banner fixture adds a second position and a time limit for
 * the one on screen.
 */
#include <future>
#include <set>

#include "source/pelora/core/random.h"
#include "tests/source/pelora/ad/ad_engine.h"
#include "tests/source/pelora/core/log_lines.h"

namespace {

using namespace pelora::ad;
using testing::AnyOf;
using testing::ElementsAre;

// log stands before ads, so it is built first and destroyed last and outlives the engine whose
// lines it holds.
class Strategy : public testing::Test {
 protected:
  // A fixed seed makes the random draws the same in each run.
  Strategy() { pelora::seedRandom(1); }

  // All mediation events so far, as "load loaded ".
  std::string events() const {
    // The length counts from the underscore while the text starts one after it, so the word comes
    // with its following space: "x_load y" gives "load ".
    std::string all;
    for (const auto& line : log.all()) {
      if (line.text.starts_with(" onStrategyTj ---"))
        all += line.text.substr(line.text.rfind('_') + 1,
                                line.text.find(' ', line.text.rfind('_')) - line.text.rfind('_'));
    }
    return all;
  }
  std::string readySid() {
    const auto ad = ads.getReadyCaches(ads.getADPosition("p"));
    return ad ? ad->placement->sid : "none";
  }
  // Set this before configure(), which starts loading at once. The answer comes inside the load
  // call, so a session has run to its end when the call that started it returns.
  void failEveryLoad() {
    ads.onLoad = [](ADCache& ad) { ad.setStatusLoadFail(); };
  }

  LogLines log;
  AdEngine ads;
};

// Not in order of value: by the second number a (30) comes before b (20) and c (10), the order in
// which the waterfall tests expect the loads.
const std::vector<Unit> kThree = {{"c", 10}, {"a", 30}, {"b", 20}};

TEST_F(Strategy, EachFailureLoadsTheNextBestAndTheLastEndsTheSession) {
  ads.configure("video_waterfall", kThree);
  EXPECT_EQ(ads.loadAD("p"), LoadResult::sessionRuns);
  ads.fails("a");
  ads.fails("b");
  // Two failures are no event yet, since c is still to come; "loadfail" follows with the last one.
  EXPECT_EQ(events(), "load ");
  ads.fails("c");
  EXPECT_EQ(ads.asked(), "load a, load b, load c, end");
  EXPECT_EQ(events(), "load loadfail ");
}

TEST_F(Strategy, SuccessesFillItUpAndAnOpeningRefillsFromTheTop) {
  ads.configure("video_waterfall", kThree);
  // Passes before the first answer, so the logged duration has to cover the wait.
  engine::advanceTestClock(1500);
  ads.loads("a");
  ads.loads("b");
  EXPECT_EQ(ads.asked(), "load a, load b, end");
  EXPECT_EQ(events(), "load loaded ");
  EXPECT_TRUE(log.has("duration = 1500"));
  // Two ready ads are enough here: the session ended without asking for c.
  EXPECT_EQ(ads.loadAD("p"), LoadResult::enough);
  EXPECT_EQ(ads.loadAD("unknown"), LoadResult::noStrategy);

  // A locked ad stays loaded but is passed over, so b (20) stands in for a (30) until the lock is
  // gone.
  ads.last("a")->setLockStatus(1);
  EXPECT_EQ(readySid(), "b");
  ads.last("a")->setLockStatus(0);
  ads.openAD("p");
  EXPECT_EQ(ads.asked(), "open a, load a");
}

TEST_F(Strategy, OneLoadTimesOutEachSecondAndMayStillArrive) {
  ads.configure("video_waterfall", kThree, "", R"("video": [0, 0, 0, 2, 3, 2])");
  // Nothing is answered: after two seconds b gets its turn, after the third c, and the fourth ends
  // the session.
  ads.pass(2);
  EXPECT_EQ(ads.asked(), "load a, load b");
  ads.pass(1);
  EXPECT_EQ(ads.asked(), "load c");
  // Moving on does not cancel a load. b may still succeed after the session's end and is then
  // ready like any other.
  EXPECT_EQ(ads.last("b")->getStatus(), AdStatus::loading);
  ads.pass(1);
  EXPECT_EQ(ads.asked(), "end");
  ads.fails("a");  // counts once, not as late and as failed: "c" is still on its way
  EXPECT_EQ(events(), "load loadtimeout loadtimeout ");
  ads.loads("b");
  EXPECT_EQ(readySid(), "b");
  EXPECT_EQ(events(), "load loadtimeout loadtimeout loaded ");
}

TEST_F(Strategy, SixFailuresRestAPlacementForHalfAnHour) {
  failEveryLoad();
  ads.configure("video_waterfall", {{"a", 2}, {"d", 1, 0, "Dorvan"}});
  // Counts from 2 because configure() ran the first session; after the loop a has failed six
  // times.
  for (int session = 2; session <= 6; ++session) ads.loadAllAD();
  ads.asked();
  // a now rests, while d, the "Dorvan" one, has failed as often and is still asked for.
  ads.loadAllAD();
  EXPECT_EQ(ads.asked(), "load d, end");
  // 1770 seconds are short of the half hour; the next 30 make it 1800, and a is loaded again.
  ads.pass(1770);
  EXPECT_EQ(ads.last("a")->placement->failNum, 6);
  ads.pass(30);
  ads.asked();
  ads.loadAllAD();
  EXPECT_EQ(ads.asked(), "load a, load d, end");
}

TEST_F(Strategy, WithNothingLeftASessionIsAnError) {
  failEveryLoad();
  ads.configure("video_waterfall", {{"a"}});
  for (int session = 2; session <= 6; ++session) EXPECT_GT(ads.loadAD("p"), 0);
  // The sole placement rests after six failures, so the seventh session finds nothing to load.
  EXPECT_EQ(ads.loadAD("p"), LoadResult::nothingLeft);
  EXPECT_TRUE(log.has("err = -4"));
}

TEST_F(Strategy, TheFloorLoadsBesideTheOthersAndIsShownLast) {
  ads.configure("video_waterfall", kThree, R"("floor": 1)");
  // c, the cheapest, is the floor and is asked for together with a, before a has failed.
  EXPECT_EQ(ads.asked(), "load a, load c");
  ads.loads("c");
  EXPECT_EQ(readySid(), "c");
  ads.fails("a");
  ads.loads("b");
  EXPECT_EQ(readySid(), "b");
  // The failure of a brought b, whose success ended the session; this new one asks for a again.
  ads.loadAllAD();
  EXPECT_EQ(ads.asked(), "load b, end, load a");

  // With equal prices either may be chosen, but a single load goes out although a floor is set.
  ads.configure("video_waterfall", {{"x", 5}, {"y", 5}}, R"("floor": 1)");
  EXPECT_THAT(ads.asked(), AnyOf("load x", "load y"));
}

TEST_F(Strategy, ParallelTypesStartSeveralLoadsAndHoldUpNoSession) {
  const std::vector<Unit> units = {{"a", 9, 2}, {"b", 9, 1}, {"c", 5, 1}, {"d", 4, 1}};
  const std::pair<const char*, long> cases[] = {
      {R"("load_type": 1, "load_counts": 4)", 4}, {R"("load_type": 2)", 2}, {R"("load_type": 3)", 3}};
  for (const auto& [settings, atOnce] : cases) {
    ads.configure("video_waterfall", units, settings);
    // Entries are separated by commas, so commas plus one is the number of loads; an "end" among
    // them would be counted too.
    EXPECT_EQ(std::ranges::count(ads.asked(), ',') + 1, atOnce) << settings;
    // The first loads are unanswered, yet another session starts, where a waterfall would report
    // that one runs.
    EXPECT_GT(ads.loadAD("p"), 0);
    ads.asked();
  }
}

TEST_F(Strategy, AParallelOneStartsAnewWhenAllHaveFailedAndLoadsOnlyWhatPaysMore) {
  ads.configure("video_waterfall", kThree, R"("load_type": 1, "load_counts": 2)");
  ads.fails("a");
  EXPECT_EQ(ads.asked(), "load a, load b, end");
  // Both have failed now, which starts a new session by itself. Its "end" comes with the loads and
  // waits for no answer.
  ads.fails("b");
  EXPECT_EQ(ads.asked(), "load a, load b, end");
  ads.loads("b");
  // b is ready at 20, so a (30) is worth loading but c (10) is not.
  ads.loadAllAD();
  EXPECT_EQ(ads.asked(), "load a");
}

TEST_F(Strategy, RatesFollowTheirPlacementsAndDecideTheDraws) {
  // Rates belong to units by position: a has 0, "gone" 70, b 1000 and c none. Dropping "gone" must
  // drop its 70 too, or b would get 70 and c 1000.
  const std::vector<Unit> units = {{"a", 9}, {"gone", 0, 0, "missing"}, {"b", 1}, {"c"}};
  ads.onLoad = [](ADCache& ad) { ad.setStatusLoadSuccess(); };
  ads.configure("video_rate", units, R"("rates": [0, 70, 1000], "floor": 1)", R"("preload": 3)");
  EXPECT_EQ(ads.asked(), "load b, load a, load c, end");
  std::multiset<std::string> drawn;
  for (int i = 0; i < 100; ++i) drawn.insert(readySid());
  EXPECT_GE(drawn.count("b"), 97u);
  EXPECT_EQ(drawn.count("c"), 0u);

  // a and c are loaded as well, but do not stand in for the locked b.
  ads.last("b")->setLockStatus(1);
  EXPECT_EQ(readySid(), "none");
}

TEST_F(Strategy, OldAdsAreDiscardedAndReplacedButNotWhileOnScreen) {
  ads.configure("video_waterfall", {{"a", 2}, {"b", 1}});
  ads.loads("a");
  ads.loads("b");
  ads.pass(1790);
  // From here on refills succeed at once and need no answer from the test.
  ads.onLoad = [](ADCache& ad) { ad.setStatusLoadSuccess(); };
  int result = -1;
  ads.openAD("p", {}, [&](ADCache*, int code) { result = code; });
  const int id = ads.opened->getId();
  ads.setAutoCheckFlag(true);
  ads.asked();
  // 1790 and 70 seconds make b 1860 seconds old, so it goes. The opened a is just as old but
  // stays, as its opening has not reported a result yet.
  ads.pass(70);
  EXPECT_EQ(ads.asked(), "discard b, load a");
  ASSERT_TRUE(ads.getADCacheByID(id));
  ads.getADCacheByID(id)->openResult(0);
  EXPECT_EQ(result, 0);
  ads.pass(1900);
  EXPECT_FALSE(ads.getADCacheByID(id));
}

TEST_F(Strategy, TheTimerTriesFailedAdsAgainOnlyInTheForeground) {
  failEveryLoad();
  ads.configure("video_waterfall", {{"a"}}, "", R"("reLoadInterval": 20)");
  ads.asked();
  ads.setAutoCheckFlag(true);
  ads.setActiveStatus(0);
  // Longer than the interval of 20, but time in the background does not count: 19 seconds after
  // the return are still too few.
  ads.pass(25);
  ads.setActiveStatus(1);
  ads.pass(19);
  EXPECT_EQ(ads.asked(), "");
  ads.pass(1);
  EXPECT_EQ(ads.asked(), "load a");
}

TEST_F(Strategy, JavaMayAnswerFromAnotherThreadBeforeItsCallReturns) {
  // get() blocks the loading thread until the other one has answered. An engine that held a lock
  // over the call and needed it for the answer would hang here.
  ads.onLoad = [](ADCache& ad) { std::async(std::launch::async, [&] { ad.setStatusLoadSuccess(); }).get(); };
  ads.configure("video_waterfall", kThree);
  EXPECT_EQ(ads.asked(), "load a, load b, end");
}

TEST_F(Strategy, AnIconIsReplacedInItsPlace) {
  ads.onLoad = [](ADCache& ad) { ad.setStatusLoadSuccess(); };
  ads.configure("minivideo_waterfall", {{"a"}}, "", R"("icon": [10])");
  ads.setAutoCheckFlag(true);
  ads.openAD("p", {.width = 3, .height = 4, .x = 1, .y = 2});
  const auto first = ads.opened;
  first->setStatusOpened();
  EXPECT_FALSE(ads.isAdOpened());
  ads.asked();
  ads.pass(9);
  EXPECT_EQ(ads.asked(), "");
  ads.pass(1);
  EXPECT_EQ(ads.asked(), "close a");
  // The replacement waits for this report; asking for the close is not enough. It takes over the
  // position and size given to openAD().
  first->setStatusClosed();
  EXPECT_NE(ads.opened, first);
  std::vector<int> place;
  for (const char* key : {"x", "y", "width", "height"}) place.push_back(ads.opened->getParamsValue(key, 0));
  EXPECT_THAT(place, ElementsAre(1, 2, 3, 4));
}

// Position "banner" draws on a and b, "inline" on m. The limit of 30 is the number of seconds
// after which a shown banner is replaced.
class Banner : public Strategy {
 protected:
  Banner() {
    ads.configure(adConfigText(
        {{"a", 2}, {"b", 1}, {"m"}},
        R"({"name": "banner_waterfall", "sids": ["a", "b"]}, {"name": "msg_waterfall", "sids": ["m"]})",
        adPosition("banner", "banner", "banner_waterfall") + "," +
            adPosition("inline", "msg", "msg_waterfall"),
        R"("limit": {"banner": [30]})"));
    ads.loads("m");
    ads.setAutoCheckFlag(true);
  }
  void show() {
    ads.loads("a");
    ads.loads("b");
    ads.openAD("banner");
    ads.opened->setStatusOpened();
    // Opening a asked for a new one; with this answer both a and b are ready behind the banner on
    // screen.
    ads.loads("a");
    ads.asked();
  }
};

TEST_F(Banner, EveryPlacementKeepsOneAndNoneTimesOut) {
  // Both banner loads go out at once and a minute without answers adds no call.
  ads.pass(60);
  EXPECT_EQ(ads.asked(), "load a, load b, load m, end");
  EXPECT_EQ(ads.loadAD("banner"), LoadResult::enough);
}

TEST_F(Banner, IsReplacedWhenItsTimeIsUpUntilItIsClosed) {
  show();
  ads.pass(29);
  EXPECT_EQ(ads.asked(), "");
  ads.pass(1);
  EXPECT_EQ(ads.asked(), "close a, open a, load a");
  ads.closeAD("banner");
  // Closing ends the replacing too: after two more limits there is a close but no opening.
  ads.pass(60);
  EXPECT_EQ(ads.asked(), "close a");
}

TEST_F(Banner, OneThatWasNotReadyComesWithTheTimer) {
  // Nothing is ready yet, but the wish is kept and the timer fulfils it with b, while a is still
  // unanswered.
  ads.openAD("banner");
  ads.loads("b");
  ads.asked();
  ads.pass(30);
  EXPECT_EQ(ads.asked(), "open b, load b");
}

TEST_F(Banner, OneThatFailsToOpenGivesWayToTheNext) {
  show();
  ads.opened->openResult(OpenResult::failed);
  // b takes over, not the a that show() had refilled.
  EXPECT_EQ(ads.asked(), "load b, open b, close a");
  EXPECT_EQ(ads.opened->getOpenType(), "banner");
  // A failed opening adds to the same count as failed loads.
  EXPECT_EQ(ads.last("a")->placement->failNum, 1);
}

TEST_F(Banner, HidesWhileAnAdInADialogShows) {
  show();
  ads.openAD("inline");
  const auto message = ads.opened;
  ads.asked();
  message->setStatusOpened();
  EXPECT_EQ(ads.asked(), "close a");
  message->setStatusClosed();
  EXPECT_EQ(ads.asked(), "open a, load a");

  // Once the banner is closed by request, the end of a message must not bring it back.
  ads.closeAD("banner");
  ads.loads("m");
  ads.openAD("inline");
  ads.asked();
  ads.opened->setStatusClosed();
  EXPECT_EQ(ads.asked(), "");
}

}  // namespace
