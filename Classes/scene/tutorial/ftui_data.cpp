/*
 * Turns the XML element of a tutorial step into the numbers and strings that its overlay needs.
 * FTUIData::init() walks the children: a TouchMap goes to readCells(), any other child becomes a
 * widget through readWidget(). There a position first gets its notch variant from measureOf(), and
 * is then fitted to the window by fitX() or fitY(). The window is measured during this, so another
 * window size needs a new init().
 */
#include "Classes/scene/tutorial/ftui_data.h"

#include <tinyxml2.h>

#include "Classes/scene/common/ui.h"
#include "logic/logic.h"

using tinyxml2::XMLElement;

namespace {

std::string textOf(const XMLElement& element, const char* attribute) {
  const char* text = element.Attribute(attribute);
  return text ? text : "";
}

// On a phone with a notch, "b_x" stands for "x", and so on.
float measureOf(const XMLElement& element, const std::string& attribute) {
  // With x=40 and b_x=60 this gives 60 under a notch and 40 elsewhere; without b_x it is 40 on
  // both.
  const int plain = element.IntAttribute(attribute.c_str());
  const bool hasNotch = Logic::getInstance()->getBangHeight() > 0;
  return static_cast<float>(hasNotch ? element.IntAttribute(("b_" + attribute).c_str(), plain) : plain);
}

// Flag 1 measures x from the right edge. From 30 on, x is ignored and the flag picks a slot: flag
// 32 with a margin of 50 gives 2 * 120 + 164 = 404.
float fitX(float x, int flag) {
  constexpr int kFirstBooster = 30;
  const float margin = centringOffset().x;
  if (flag == 0) return x + margin;
  if (flag == 1) return windowSize().width - x;
  if (flag >= kFirstBooster) return static_cast<float>(flag - kFirstBooster) * (100 + 2 * margin / 5) + 164;
  return x;
}

// Flag 3 spreads the excess in proportion to y: 568 with an excess of 100 becomes 618.
float fitY(float y, int flag) {
  const float excess = 2 * centringOffset().y;
  if (flag == 1) return y + excess;
  if (flag == 2) return y + excess / 2;
  if (flag == 3) return y + y / 1136 * excess;
  return y;
}

FTWidgetData readWidget(const XMLElement& element) {
  return {.ftname = element.Name(),
          .x = fitX(measureOf(element, "x"), element.IntAttribute("posx_flag")),
          .y = fitY(measureOf(element, "y"), element.IntAttribute("posy_flag")),
          .w = measureOf(element, "w"),
          .h = measureOf(element, "h"),
          .r = measureOf(element, "r"),
          .ix = static_cast<float>(element.IntAttribute("ix")),
          .iy = static_cast<float>(element.IntAttribute("iy")),
          .rotate = element.FloatAttribute("rotate"),
          .scale9 = element.IntAttribute("scale9"),
          .longClicked = element.IntAttribute("longClicked"),
          .touchEnable = element.IntAttribute("touchEnable"),
          .text = textOf(element, Logic::isEn() ? "text2" : "text"),
          .fileName = textOf(element, "file"),
          .onClick = textOf(element, "onClick"),
          .actionName = textOf(element, "action")};
}

// A cell without a column or a row has that of the cell before it.
void readCells(const XMLElement& map, std::vector<FTUIData::Cell>& cells) {
  engine::Vec2 cell;
  for (const XMLElement* element = map.FirstChildElement(); element;
       element = element->NextSiblingElement()) {
    // ix=3 iy=4 followed by a lone iy=5 gives column 3, row 5. touchEnable is not carried on: left
    // out, it is 0.
    cell = {element->FloatAttribute("ix", cell.x), element->FloatAttribute("iy", cell.y)};
    cells.push_back({element->IntAttribute("touchEnable"), cell});
  }
}

}  // namespace

void FTUIData::init(const XMLElement* element) {
  *this = {};
  if (!element || element->NoChildren()) return;
  // The Query calls leave a field alone when its attribute is missing, so the header's defaults
  // hold, such as -1 for delay2.
  element->QueryIntAttribute("id", &id);
  element->QueryIntAttribute("alph", &alph);
  element->QueryIntAttribute("touchFlag", &touchFlag);
  element->QueryFloatAttribute("delay", &delay);
  element->QueryFloatAttribute("delay2", &delay2);
  for (const XMLElement* child = element->FirstChildElement(); child; child = child->NextSiblingElement()) {
    if (std::string_view(child->Name()) == "TouchMap") {
      readCells(*child, touchMap);
    } else {
      widgets.push_back(readWidget(*child));
    }
  }
}
