#pragma once

#include <string>
#include <string_view>
#include <vector>

// The elements of a board have two names. Level tables and modes use element names: plain words,
// some followed by a colour, a number or an effect ("cherry", "hLineRed", "milk2"). Boards use type
// names, made of a category, a kind and a variant ("fruit_01_01"). Here they are translated, scored
// and drawn by chance. No match is always an empty text.

// In orders and targets these types stand for a group of elements.
inline constexpr char special_ele[] = "specialEffect";  // any fruit with an effect
inline constexpr char special_ele_typ[] = "fruit_10_01";
inline constexpr char special_postions_typ[] = "obstacle_12_00";  // any potion
inline constexpr char special_ladybug_name[] = "fruit_00_08";     // a ladybug of any colour
// Their pictures, where they are not in the tile set
inline constexpr char special_postions_name[] = "images/specialPostions.png";
inline constexpr char special_pineApple_name[] = "images/obstacle_16_00.png";

bool isConfigFruitName(std::string_view name);  // one of the six plain fruits
int isEffectName(std::string_view name);        // the variant of fruits with that effect, 2 to 5; or -1

// The number that follows the word in an element name: as digits, or as a colour (1 to 6). Anything
// else, also nothing, is a random colour.
int getIndexOfEle(std::string text);
int getIndexOfHideEffect(std::string text);  // 1 to 3 for the effects of hidden items, else 0

std::string getFruitTypeByName(const std::string& name);
std::string getNameByFruitType(const std::string& type);

int getScoreByType(std::string_view type);
// What a shape or a swapped piece makes: 1 a line, 2 a square, 3 a blast, 4 a cross, 5 the rainbow.
int getScoreByEffect(int one, int other);  // two special pieces swapped, in either order
float getEffectScale(int effect);          // for the score of a shape

std::string getEffectName(std::string_view fruit, std::string_view effect);  // "pear", "boom": its type name

// Both draw a name by its chance, and never from a single one. Chances that sum to less than 1 may
// give nothing, but for special fruits they are scaled to the sum.
std::string getCreateObjectByProb(const std::vector<std::string>& names, const std::vector<float>& chances);
// A fruit with an effect, as its type name; the colour goes by the chances of the plain fruits.
std::string getEffectNameByProbs(std::vector<std::string> names, std::vector<float> chances,
                                 std::string_view effect);

std::string getAnimalNameByName(const std::string& name);  // the picture of the animal that wants it
