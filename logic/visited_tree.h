#pragma once

class FruitInfo;
class Logic;
class SkinInfo;

// What is known of a friend's tree, from a reply or from an earlier visit, becomes that of the visited one
// (Logic::hyPlayer's). Each tells the screens in a later frame.
void setVisitedSkins(Logic& logic, const SkinInfo& skins);
void setVisitedFruit(Logic& logic, const FruitInfo& fruit);
