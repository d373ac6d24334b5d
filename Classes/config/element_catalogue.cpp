/*
 * Translates between the element names of tables and the type names of boards, scores elements and
 * draws them by chance. The tables at the top tie numbers to words and serve both directions, so a
 * changed entry affects both. getFruitTypeByName() takes the kind from the start of a name and
 * mostly lets getIndexOfEle() read the variant or colour from the rest; getNameByFruitType()
 * splits a type name and looks the words up again. The draws add up chances until one covers a
 * random share. Nothing is stored between calls, but random shares can make equal input give
 * different results.
 */
#include "Classes/config/element_catalogue.h"

#include <algorithm>
#include <cstdlib>
#include <numeric>
#include <span>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text_format.h"
#include "framework/common_util.h"
#include "framework/csv_parser.h"

namespace {

using std::string;
using std::string_view;

// The number of a name is the kind or variant in type names. Some kinds have no name.
struct Numbered {
  int number;
  string_view name;
};
using Names = std::span<const Numbered>;

constexpr Numbered fruit_name[] = {{1, "cherry"}, {2, "pear"},  {3, "blueberry"},
                                   {4, "banana"}, {5, "grape"}, {6, "carrot"}};
// These numbers match those of fruit_name, because a fruit with an effect carries its colour as
// its kind: "cherry" and "hLineRed" both have kind 1.
constexpr Numbered color_name[] = {{1, "Red"},    {2, "Green"},  {3, "Blue"},
                                   {4, "Yellow"}, {5, "Purple"}, {6, "Orange"}};
// Starts at 2, since variant 1 is the plain fruit.
constexpr Numbered fruit_effect[] = {{2, "hLine"}, {3, "vLine"}, {4, "boom"}, {5, "crossLine"}};
constexpr Numbered obstacle_name[] = {
    {1, "mutBlock"},     {2, "honeyComb"},  {3, "marshmallow"}, {4, "milk"},       {5, "tree"},
    {6, "coconut"},      {7, "jelly"},      {8, "gopher"},      {9, "cantaloupe"}, {10, "fruitPie"},
    {11, "brick"},       {12, "potions"},   {13, "corn"},       {14, "chestnut"},  {17, "juice"},
    {19, "dragonFruit"}, {24, "butterfly"}, {25, "flowers"}};
constexpr Numbered surface_name[] = {{1, "ice"}, {2, "mud"}};
constexpr Numbered surfacecollect_name[] = {{1, "honey"}};
constexpr Numbered top_name[] = {{1, "net"}, {2, "iceCube"}, {3, "cover"}, {4, "jam"}, {5, "giftBox"}};
constexpr string_view hide_name = "lolly";
constexpr Numbered hide_effect[] = {{1, "Line"}, {2, "Boom"}, {3, "Rainbow"}};  // one less than the variant

// By the number of the fruit; the obstacles begin after 7.
constexpr Numbered animal_name[] = {
    {1, "hedgehog"}, {2, "elephant"},     {3, "deer"},   {4, "monkey"}, {5, "rabbit"},          {6, "dog"},
    {7, "cat"},      {8, "hippo"},        {10, "sheep"}, {11, "cow"},   {13, "monkey_coconut"}, {19, "eagle"},
    {20, "pig"},     {21, "squirrelbeer"}};

// 0 when it is not there.
int numberOf(string_view name, Names names) {
  const auto found = std::ranges::find(names, name, &Numbered::name);
  return found == names.end() ? 0 : found->number;
}

// Of the first name with which the text begins.
int numberOfStart(string_view text, Names names) {
  // The order of the table decides if one name is the start of another, so the longer one would
  // have to come first.
  const auto begins = [text](const Numbered& entry) { return text.starts_with(entry.name); };
  const auto found = std::ranges::find_if(names, begins);
  return found == names.end() ? 0 : found->number;
}

// The result points into the constant tables and stays valid; a number without an entry gives an
// empty text.
string_view at(Names names, int number) {
  const auto found = std::ranges::find(names, number, &Numbered::number);
  return found == names.end() ? "" : found->name;
}

string without(const string& text, string_view word) { return CSVParser::replaceAllChar(text, word, ""); }

bool startsWithDigit(const string& text) { return !text.empty() && text[0] >= '0' && text[0] <= '9'; }

string typeName(string_view category, int kind, int variant) {
  // The two digits matter: getNameByFruitType() compares variants with texts such as "02", and
  // getScoreByType() looks for starts such as "obstacle_06_01".
  return engine::fillText("%s_%02d_%02d", {category, kind, variant});
}

// "net" is variant 1, and what follows in "net3" or "potionsRed" names another one.
string typeOf(string_view category, const string& name, Names names) {
  const int kind = numberOfStart(name, names);
  if (kind == 0) return "";
  const string_view word = at(names, kind);
  // "milk" gives obstacle_04_01 and "net3" gives top_01_03. The plain word is tested first,
  // because getIndexOfEle() would turn the empty rest into a random number.
  return typeName(category, kind, name == word ? 1 : getIndexOfEle(without(name, word)));
}

// The first name whose share of the line from 0 to 1 holds the draw.
string_view nameAt(double draw, const std::vector<string>& names, const std::vector<float>& chances) {
  float sum = 0;
  for (size_t i = 0; i < names.size() && i < chances.size(); ++i) {
    if (sum <= draw && draw < sum + chances[i]) return names[i];
    sum += chances[i];
  }
  return "";
}

void scaleToOne(std::vector<float>& chances) {
  const float sum = std::accumulate(chances.begin(), chances.end(), 0.0f);
  // A sum of 0, also that of an empty list, can't be scaled and would divide by zero.
  if (sum == 0 || sum == 1) return;
  for (float& chance : chances) chance *= 1 / sum;
}

}  // namespace

bool isConfigFruitName(string_view name) { return numberOf(name, fruit_name) > 0; }

// The whole name must match, so "hLine" gives 2 but "hLineRed" gives -1.
int isEffectName(string_view name) {
  const int variant = numberOf(name, fruit_effect);
  return variant > 0 ? variant : -1;
}

int getIndexOfEle(string text) {
  // getNameByFruitType() writes "hLine_Red" with an underscore; dropping it lets such names be
  // read back like "hLineRed".
  std::erase(text, '_');
  if (startsWithDigit(text)) return std::atoi(text.c_str());
  if (const int color = numberOf(text, color_name)) return color;
  if (text == "Juice") return 2;
  // The factor stays just under 6, so that even a share of 1 gives 6 and not 7.
  return static_cast<int>(engine::randShare() * 5.9999 + 1);
}

// Unlike getIndexOfEle(), this never draws: a bare "lolly" has no effect and gives 0, which
// becomes variant 1 in its type name.
int getIndexOfHideEffect(string text) {
  std::erase(text, '_');
  return startsWithDigit(text) ? std::atoi(text.c_str()) : numberOf(text, hide_effect);
}

// The order of the rules decides: "juiceRed" is a fruit, "juice2" an obstacle, "iceCube" no ice, and
// "coconutJuice" the second variant of a coconut.
string getFruitTypeByName(const string& name) {
  if (name == special_ele) return special_ele_typ;
  // Has to come before the obstacle rule, which would make the bare word variant 1 instead of the
  // group of all potions.
  if (name == "potions") return special_postions_typ;
  // The obstacle rule would see "corn" here and draw a random variant for the rest, "Cob".
  if (name == "cornCob") return "obstacle_13_02";
  if (name == "rainbowFruit") return "fruit_11_01";

  constexpr string_view pineApple = "pineApple";
  // The digits are read from behind the length of the word: "pineApple3" gives obstacle_16_03, and
  // the bare word gives variant 0.
  if (name.find(pineApple) != string::npos)
    return typeName("obstacle", 16, std::atoi(name.c_str() + pineApple.size()));

  // The length tells the two apart: "juice2" has six letters and goes on to the obstacles, while
  // "juiceRed" has eight and gives fruit_01_01.
  if (name.starts_with("juice") && name.size() >= 7)
    return typeName("fruit", getIndexOfEle(without(name, "juice")), 1);
  if (const int fruit = numberOf(name, fruit_name)) return typeName("fruit", fruit, 1);
  // The colour becomes the kind and the effect the variant: "boomGreen" gives fruit_02_04. An
  // effect without a colour gets a random one.
  if (const int effect = numberOfStart(name, fruit_effect))
    return typeName("fruit", getIndexOfEle(without(name, at(fruit_effect, effect))), effect);

  if (string type = typeOf("obstacle", name, obstacle_name); !type.empty()) return type;

  // A bare "ice" or "mud" has a random variant.
  if (name.find("iceCube") == string::npos) {
    if (const int surface = numberOfStart(name, surface_name))
      return typeName("surface", surface, getIndexOfEle(without(name, at(surface_name, surface))));
  }
  if (const int collected = numberOf(name, surfacecollect_name))
    return typeName("surfacecollect", collected, 1);
  // "iceCube" arrives here only because the surface rule, which would match its "ice", skips it.
  if (string type = typeOf("top", name, top_name); !type.empty()) return type;
  // The variant is one more than the effect: "lollyBoom" gives hide_01_03.
  if (name.starts_with(hide_name))
    return typeName("hide", 1, getIndexOfHideEffect(without(name, hide_name)) + 1);

  engine::log(engine::fillText("getFruitTypeByName  error ..............     str_name = %s ", {name}));
  return "";
}

string getNameByFruitType(const string& type) {
  if (type == special_ele_typ) return special_ele;
  if (type == "fruit_11_01") return "rainbowFruit";
  std::vector<string> parts;
  CommonUtil::split(type, "_", parts);
  // The kind and the variant are read from the second and third part, so both must be there.
  if (parts.size() < 3) return "";
  const string& category = parts[0];
  const int kind = std::atoi(parts[1].c_str());
  const string& variant = parts[2];
  // Starting at the end for a variant of one letter or none gives an empty text and keeps substr
  // within its range.
  const string stage = variant.substr(variant.size() > 1 ? 1 : variant.size(), 1);  // "3" of "03"

  if (category == "fruit") {
    if (variant == "01") return string(at(fruit_name, kind));
    const string_view effect = at(fruit_effect, std::atoi(variant.c_str()));
    if (effect.empty()) engine::log("error ----  weaken  effect ");
    const string_view color = at(color_name, kind);
    return effect.empty() || color.empty() ? "" : string(effect) + '_' + string(color);
  }
  // The last entry sets the upper limit, so the table must keep its highest number at the end.
  if (category == "obstacle" && kind >= 1 && kind <= std::end(obstacle_name)[-1].number) {
    const string name(at(obstacle_name, kind));
    // Turns back what getFruitTypeByName() does with "coconutJuice" and, below, "cornCob"; a
    // number behind the word would lose these names.
    if (name == "coconut" && variant == "02") return name + "Juice";
    if (name == "corn" && variant == "02") return name + "Cob";
    return name == "brick" || name == "butterfly" || name == "flowers" ? name : name + stage;
  }
  if (category == "surface" && !at(surface_name, kind).empty()) return string(at(surface_name, kind)) + stage;
  if (category == "surfacecollect") return string(at(surfacecollect_name, kind));
  if (category == "top") {
    const string name(at(top_name, kind));
    // Only these two carry their variant in the name; the other top elements come back as the bare
    // word, whatever their variant.
    return name == "net" || name == "iceCube" ? name + stage : name;
  }
  return "";
}

int getScoreByType(string_view type) {
  // For fruits the kind and effect don't count, only whether "08" occurs: fruit_00_08 gives 500,
  // fruit_01_02 gives 100.
  if (type.starts_with("fruit")) return type.find("08") != string_view::npos ? 500 : 100;

  struct Score {
    string_view start;
    int score;
    bool isWhole = false;  // the start is the whole name
  };
  static constexpr Score scores[] = {{"obstacle_01", 50},
                                     {"obstacle_02", 50},
                                     {"obstacle_03", 150},
                                     {"obstacle_04", 100},
                                     {"obstacle_06_01", 50},
                                     {"obstacle_06_02", 200},
                                     {"obstacle_07", 50},
                                     {"obstacle_08", 200},
                                     {"obstacle_09", 200},
                                     {"obstacle_10", 800},
                                     {"obstacle_11", 300},
                                     {"obstacle_12", 200},
                                     {"obstacle_13_01", 200, true},
                                     {"obstacle_13_02", 50, true},
                                     {"obstacle_14", 500},
                                     {"obstacle_16", 100},
                                     {"obstacle_17", 150},
                                     {"obstacle_19_01", 150, true},
                                     {"obstacle_22_01", 800, true},
                                     {"obstacle_24_01", 100, true},
                                     {"surface_01", 50},
                                     {"surface_02", 150},
                                     {"surfacecollect_01", 150},
                                     {"surfacecollect_02", 100},
                                     {"top_01", 50},
                                     {"top_02", 150},
                                     {"top_03", 150}};
  for (const Score& entry : scores) {
    // "obstacle_03_02" scores 150 by its start, while "obstacle_19_02" scores 0, since the entry
    // for 19 wants the whole name.
    if (entry.isWhole ? type == entry.start : type.starts_with(entry.start)) return entry.score;
  }
  return 0;
}

int getScoreByEffect(int one, int other) {
  // The codes are the indexes, so row and column 0 only fill up, and 2 has no score with any
  // partner. The halves mirror each other, 3 with 4 giving 350 both ways, so a change must be made
  // in both.
  static constexpr int scores[6][6] = {{},
                                       {0, 200, 0, 400, 250, 500},
                                       {},
                                       {0, 400, 0, 400, 350, 600},
                                       {0, 250, 0, 350, 300, 550},
                                       {0, 500, 0, 600, 550, 800}};
  const auto isEffect = [](int code) { return code >= 1 && code <= 5; };
  return isEffect(one) && isEffect(other) ? scores[one][other] : 0;
}

float getEffectScale(int effect) {
  static constexpr float scales[] = {0, 0.1f, 0.2f, 0.4f, 1, 2};
  return effect >= 1 && effect <= 5 ? scales[effect] : 0;
}

string getEffectName(string_view fruit, string_view effect) {
  const int kind = numberOf(fruit, fruit_name);
  const int variant = isEffectName(effect);
  // "pear" and "boom" give fruit_02_04. Anything but a plain fruit with a bare effect word gives
  // an empty text.
  return kind > 0 && variant > 0 ? typeName("fruit", kind, variant) : "";
}

string getCreateObjectByProb(const std::vector<string>& names, const std::vector<float>& chances) {
  const double draw = engine::randShare();  // also when there is nothing to choose from
  if (names.size() < 2) return "";
  const string_view chosen = nameAt(draw, names, chances);
  if (chosen != "potions") return string(chosen);

  // A fruit falls in place of a potion.
  std::vector<string> fruits;
  std::vector<float> fruitChances;
  for (size_t i = 0; i < names.size() && i < chances.size(); ++i) {
    // Name and chance are copied together, so the two new lists stay in step.
    if (!isConfigFruitName(names[i])) continue;
    fruits.push_back(names[i]);
    fruitChances.push_back(chances[i]);
  }
  scaleToOne(fruitChances);
  // Draws a second share. With cherry 0.3, pear 0.1 and potions 0.6, a first draw of 0.7 hits the
  // potions; the fruits are scaled to 0.75 and 0.25, and a second draw of 0.8 gives pear. The new
  // list holds only plain fruits, so this can't repeat. With fewer than two fruits the result is
  // empty.
  return getCreateObjectByProb(fruits, fruitChances);
}

string getEffectNameByProbs(std::vector<string> names, std::vector<float> chances, string_view effect) {
  // Taken before the checks, so a call uses one share even if it gives nothing.
  const double draw = engine::randShare();
  // The second check makes sure that each place in names also exists in chances, which the erasing
  // below relies on.
  if (names.size() < 2 || chances.size() < names.size()) return "";
  for (size_t i = 0; i < names.size(); ++i) {
    if (isConfigFruitName(names[i])) continue;
    // Both lists lose the same place, so names and chances still belong together.
    names.erase(names.begin() + static_cast<std::ptrdiff_t>(i));
    chances.erase(chances.begin() + static_cast<std::ptrdiff_t>(i));
    break;  // only the first one
  }
  scaleToOne(chances);
  // With cherry 0.4, pear 0.4 and potions 0.2, the fruits are scaled to 0.5 each, and a draw of
  // 0.6 with "boom" gives fruit_02_04. If another name that is no plain fruit is drawn, the result
  // is empty.
  return getEffectName(nameAt(draw, names, chances), effect);
}

string getAnimalNameByName(const string& name) {
  int place = numberOf(name, fruit_name);
  if (place == 0 && numberOfStart(name, fruit_effect) > 0) place = 8;  // the hippo
  if (place == 0) {
    const int obstacle = numberOfStart(name, obstacle_name);
    // "coconut" is 6 and gives place 13, the monkey with the coconut. "honeyComb" gives 9, which
    // has no animal, so it gets a random one below.
    if (obstacle >= 1 && obstacle <= 14) place = 7 + obstacle;
  }
  string_view animal = at(animal_name, place);
  if (animal.empty()) {
    engine::log(engine::fillText("getAnimalNameByName  error    random now!    str_name =%s", {name}));
    // Gives 1 to 8, places that all have an animal, so the path is never left without a name.
    animal = at(animal_name, static_cast<int>(engine::randShare() * 7.9999) + 1);
  }
  return "images/game/animal_" + string(animal) + ".png";
}
