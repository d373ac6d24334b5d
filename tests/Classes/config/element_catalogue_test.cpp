/*
 * Checks the functions that translate between the readable names of game elements and their type
 * codes, give scores, and draw elements by chance. A type is a family and two numbers, such as
 * fruit_06_05 for crossLine_Orange. The draws use std::rand(), whose state the tests share, so
 * those that depend on its sequence seed it first. Unknown input is answered with an empty text, a
 * 0 or, for animals, a random picture, and LogLines catches the messages that some of these cases
 * log.
 */
#include "Classes/config/element_catalogue.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <map>
#include <set>

#include "engine/base/log.h"

namespace {

using std::string;
using testing::ElementsAre;

// Collects the log text while it lives. The sink holds the address of this object, so it must not
// be copied or moved, and two of them at a time would get in each other's way. Create it right
// before the calls whose lines are to be checked.
class LogLines {
 public:
  LogLines() {
    engine::setLogSink([this](const engine::LogLine& line) { texts.push_back(line.text); });
  }
  // Without this, a later log line would write into a destroyed object.
  ~LogLines() { engine::setLogSink({}); }
  std::vector<string> texts;
};

// honeyComb and honey, or iceCube and ice, begin alike, so a rule for the short word must not
// catch the long one. Endings decide too: juice2 is an obstacle, while juiceGreen and juice10 are
// fruits numbered 2 and 10. An ending that means nothing, as in lollyX, gives the plain element.
TEST(ElementCatalogueTest, NamesBecomeTypesByTheFirstRuleThatFits) {
  const std::pair<string, string> cases[] = {{"specialEffect", "fruit_10_01"},
                                             {"rainbowFruit", "fruit_11_01"},
                                             {"cherry", "fruit_01_01"},
                                             {"carrot", "fruit_06_01"},
                                             {"hLineRed", "fruit_01_02"},
                                             {"crossLine_Orange", "fruit_06_05"},
                                             {"boom3", "fruit_03_04"},
                                             {"vLine12", "fruit_12_03"},
                                             {"potions", "obstacle_12_00"},
                                             {"potionsBlue", "obstacle_12_03"},
                                             {"potions2", "obstacle_12_02"},
                                             {"pineApple", "obstacle_16_00"},
                                             {"pineApple3", "obstacle_16_03"},
                                             {"juiceGreen", "fruit_02_01"},
                                             {"juice", "obstacle_17_01"},
                                             {"juice2", "obstacle_17_02"},
                                             {"juice10", "fruit_10_01"},
                                             {"corn", "obstacle_13_01"},
                                             {"cornCob", "obstacle_13_02"},
                                             {"coconutJuice", "obstacle_06_02"},
                                             {"honeyComb", "obstacle_02_01"},
                                             {"honey", "surfacecollect_01_01"},
                                             {"mutBlock4", "obstacle_01_04"},
                                             {"flowers", "obstacle_25_01"},
                                             {"ice2", "surface_01_02"},
                                             {"mud1", "surface_02_01"},
                                             {"iceCube", "top_02_01"},
                                             {"iceCube3", "top_02_03"},
                                             {"net", "top_01_01"},
                                             {"giftBox5", "top_05_05"},
                                             {"lolly", "hide_01_01"},
                                             {"lollyRainbow", "hide_01_04"},
                                             {"lollyX", "hide_01_01"}};
  for (const auto& [name, type] : cases) EXPECT_EQ(getFruitTypeByName(name), type) << name;

  const LogLines log;
  // Upper and lower case count, and honey and cherry take no number.
  for (const char* name : {"", "honey2", "Cherry", "cherry1"})
    EXPECT_EQ(getFruitTypeByName(name), "") << name;
  EXPECT_EQ(log.texts[2], "getFruitTypeByName  error ..............     str_name = Cherry ");
}

TEST(ElementCatalogueTest, WordsWithoutANumberGiveAnyOfSix) {
  std::set<string> ice, boom;
  // With six equally likely results, the chance that 500 draws miss one is about 6 * (5/6)^500,
  // far below one in 10^30.
  for (int i = 0; i < 500; ++i) {
    ice.insert(getFruitTypeByName("ice"));
    boom.insert(getFruitTypeByName("boom"));
  }
  EXPECT_THAT(ice, ElementsAre("surface_01_01", "surface_01_02", "surface_01_03", "surface_01_04",
                               "surface_01_05", "surface_01_06"));
  EXPECT_EQ(boom.size(), 6u);
  EXPECT_EQ(*boom.rbegin(), "fruit_06_04");
}

TEST(ElementCatalogueTest, TypesBecomeNamesThatLeadBack) {
  const std::pair<string, string> cases[] = {{"fruit_01_01", "cherry"},
                                             {"fruit_06_05", "crossLine_Orange"},
                                             {"fruit_10_01", "specialEffect"},
                                             {"obstacle_03_02", "marshmallow2"},
                                             {"obstacle_04_01", "milk1"},
                                             {"obstacle_06_02", "coconutJuice"},
                                             {"obstacle_13_02", "cornCob"},
                                             {"obstacle_11_01", "brick"},
                                             {"obstacle_12_00", "potions0"},
                                             {"obstacle_17_03", "juice3"},
                                             {"obstacle_19_01", "dragonFruit1"},
                                             {"obstacle_24_01", "butterfly"},
                                             {"surface_02_03", "mud3"},
                                             {"surfacecollect_01_01", "honey"},
                                             {"top_03_01", "cover"},
                                             {"top_01_02", "net2"},
                                             {"top_02_03", "iceCube3"}};
  for (const auto& [type, name] : cases) {
    EXPECT_EQ(getNameByFruitType(type), name) << type;
    EXPECT_EQ(getFruitTypeByName(name), type) << name;
  }
  EXPECT_EQ(getNameByFruitType("obstacle_16_03"), "3");  // a kind without a word

  // Incomplete codes, numbers without a name, and hide_01_01: lolly leads to it, but it doesn't
  // lead back.
  for (const char* type :
       {"", "_", "fruit", "fruit_01", "fruit_07_01", "fruit_07_02", "fruit_11_02", "obstacle_26_01",
        "obstacle_00_01", "surface_03_01", "surfacecollect_02_01", "top_06_01", "hide_01_01"})
    EXPECT_EQ(getNameByFruitType(type), "") << type;

  const LogLines log;
  // This type has a score but no name. The log is caught from just above, so lines from the loop
  // before don't count.
  EXPECT_EQ(getNameByFruitType("fruit_00_08"), "");
  EXPECT_THAT(log.texts, ElementsAre("error ----  weaken  effect "));
}

TEST(ElementCatalogueTest, Scores) {
  // The last number matters for some kinds: obstacle_13 gives 200, 50 and 0 for 01, 02 and 03.
  const std::pair<const char*, int> cases[] = {{"fruit_03_01", 100},
                                               {"fruit_00_08", 500},
                                               {"obstacle_01_05", 50},
                                               {"obstacle_05_01", 0},
                                               {"obstacle_06_02", 200},
                                               {"obstacle_06_03", 0},
                                               {"obstacle_10_01", 800},
                                               {"obstacle_13_01", 200},
                                               {"obstacle_13_02", 50},
                                               {"obstacle_13_03", 0},
                                               {"obstacle_14_01", 500},
                                               {"obstacle_19_02", 0},
                                               {"obstacle_22_01", 800},
                                               {"obstacle_22_02", 0},
                                               {"surface_01_03", 50},
                                               {"surface_02_01", 150},
                                               {"surfacecollect_01_01", 150},
                                               {"surfacecollect_02_03", 100},
                                               {"top_03_01", 150},
                                               {"top_04_01", 0},
                                               {"", 0}};
  for (const auto& [type, score] : cases) EXPECT_EQ(getScoreByType(type), score) << type;

  // The scores follow no simple average: 1 with 1 gives 200 and 3 with 3 gives 400, but 1 with 3
  // gives 400, not 300. The pairs listed with 0, 2, 11 or -1 give 0.
  const struct {
    int one, other, score;
  } swaps[] = {{1, 1, 200}, {1, 4, 250}, {1, 3, 400}, {1, 5, 500}, {4, 4, 300},
               {4, 3, 350}, {4, 5, 550}, {3, 3, 400}, {3, 5, 600}, {5, 5, 800},
               {0, 5, 0},   {2, 2, 0},   {2, 1, 0},   {11, 1, 0},  {-1, 1, 0}};
  for (const auto& swap : swaps) {
    EXPECT_EQ(getScoreByEffect(swap.one, swap.other), swap.score) << swap.one << ' ' << swap.other;
    EXPECT_EQ(getScoreByEffect(swap.other, swap.one), swap.score) << swap.other << ' ' << swap.one;
  }
  EXPECT_FLOAT_EQ(getEffectScale(2), 0.2f);
  EXPECT_FLOAT_EQ(getEffectScale(5), 2);
  EXPECT_FLOAT_EQ(getEffectScale(6), 0);
}

// How often each result comes, in percent.
template <class Draw>
std::map<string, int> share(Draw draw) {
  // A fixed seed repeats the same counts on every run with the same C library, so the limits below
  // don't fail now and then.
  std::srand(7);
  std::map<string, int> percents;
  for (int i = 0; i < 8000; ++i) ++percents[draw()];
  // 80 draws make a percent, and the 40 rounds to the nearest: 2030 draws give 25, 2050 give 26. A
  // rare result stays in the map, if only with 0, so an unexpected one is still noticed.
  for (auto& [result, percent] : percents) percent = (percent + 40) / 80;
  return percents;
}

TEST(ElementCatalogueTest, DrawsByChance) {
  using testing::AllOf;
  using testing::Ge;
  using testing::Le;
  using testing::Pair;
  // Two percent are 160 draws, while the standard deviation for an even chance is about 45, the
  // root of 8000 / 4.
  const auto about = [](int percent) { return AllOf(Ge(percent - 2), Le(percent + 2)); };

  EXPECT_THAT(share([] {
                return getCreateObjectByProb({"pear", "net"}, {0.2f, 0.3f});
              }),
              ElementsAre(Pair("", about(50)), Pair("net", about(30)), Pair("pear", about(20))));
  // A fruit falls in place of a potion; with a single one nothing does.
  EXPECT_THAT(share([] {
                // The potion's 0.5 is shared out by weight, 0.1 to 0.4: cherry gets 0.1 + 0.1 and
                // pear 0.4 + 0.4.
                return getCreateObjectByProb({"potions", "cherry", "pear"}, {0.5f, 0.1f, 0.4f});
              }),
              ElementsAre(Pair("cherry", about(20)), Pair("pear", about(80))));
  EXPECT_THAT(share([] {
                return getCreateObjectByProb({"cherry", "potions"}, {0.5f, 0.5f});
              }),
              ElementsAre(Pair("", about(50)), Pair("cherry", about(50))));
  // Only the first name that is no fruit makes room.
  EXPECT_THAT(share([] {
                // Without the potions 0.8 is left: cherry gets 0.2 / 0.8 and pear 0.6 / 0.8. The
                // fruit gives the first number and vLine the 03.
                return getEffectNameByProbs({"potions", "cherry", "pear"}, {0.2f, 0.2f, 0.6f}, "vLine");
              }),
              ElementsAre(Pair("fruit_01_03", about(25)), Pair("fruit_02_03", about(75))));
  EXPECT_THAT(share([] {
                // net makes room and leaves a sum of 1. milk keeps its half of that, and drawing
                // it gives an empty result.
                return getEffectNameByProbs({"net", "milk", "pear"}, {0.2f, 0.5f, 0.5f}, "boom");
              }),
              ElementsAre(Pair("", about(50)), Pair("fruit_02_04", about(50))));

  // No result even at chance 1: a single name isn't enough.
  EXPECT_EQ(getCreateObjectByProb({"pear"}, {1}), "");
  EXPECT_EQ(getCreateObjectByProb({"pear", "net"}, {0, 0}), "");
  EXPECT_EQ(getEffectNameByProbs({"pear", "cherry"}, {0, 0}, "boom"), "");
  // Fewer chances than names, and below that an effect word that doesn't exist.
  EXPECT_EQ(getEffectNameByProbs({"pear", "cherry"}, {1}, "boom"), "");
  EXPECT_EQ(getEffectNameByProbs({"pear", "cherry"}, {1, 0}, "bang"), "");
}

// The order of all draws decides what a level looks like, so each call takes its number first.
TEST(ElementCatalogueTest, TakesOneNumberEvenWithoutAResult) {
  std::srand(3);
  // Two numbers are thrown away, one for each of the two calls below. If those took more or fewer
  // than two together, the next number would not be the third.
  std::rand();
  std::rand();
  const int third = std::rand();
  std::srand(3);
  getCreateObjectByProb({}, {});
  getEffectNameByProbs({}, {}, "boom");
  EXPECT_EQ(std::rand(), third);
}

TEST(ElementCatalogueTest, AnimalsThatWantAnElement) {
  EXPECT_EQ(getAnimalNameByName("pear"), "images/game/animal_elephant.png");
  EXPECT_EQ(getAnimalNameByName("boomRed"), "images/game/animal_hippo.png");
  EXPECT_EQ(getAnimalNameByName("coconutJuice"), "images/game/animal_monkey_coconut.png");
  EXPECT_EQ(getAnimalNameByName("chestnut"), "images/game/animal_squirrelbeer.png");
  const LogLines log;
  // An unknown name gets a random animal, so the test can just rule out a path with the animal
  // left blank.
  EXPECT_THAT(getAnimalNameByName("honeyComb"), testing::Not(testing::HasSubstr("animal_.png")));
  EXPECT_THAT(log.texts, ElementsAre("getAnimalNameByName  error    random now!    str_name =honeyComb"));
}

}  // namespace
