#include "engine/widgets/ui_file.h"

#include <tinyxml2.h>

#include <algorithm>
#include <optional>

#include "engine/base/log.h"
#include "engine/draw/particles.h"
#include "engine/files/file_source.h"
#include "engine/widgets/action_number.h"
#include "engine/widgets/attributes.h"
#include "engine/widgets/button.h"
#include "engine/widgets/check_box.h"
#include "engine/widgets/image.h"
#include "engine/widgets/list_view.h"
#include "engine/widgets/loading_bar.h"
#include "engine/widgets/text.h"
#include "engine/widgets/text_field.h"
#include "engine/widgets/window_panel.h"

namespace engine {
namespace {

using tinyxml2::XMLElement;

// The pictures of an element: "pictures" names several, "picture" one.
std::string picture(const Attributes& a, size_t index) {
  const std::vector<std::string> all = a.words("pictures");
  if (index < all.size()) return all[index];
  return index == 0 ? a.text("picture") : "";
}

bool isNine(const Attributes& a) { return a.flag("nine", false); }

// The middle of a nine-slice picture: "x y w h", or the middle third for nine="1".
Rect nineMiddle(const Attributes& a) { return a.words("nine").size() == 4 ? a.rect("nine") : Rect{}; }

float fontSize(const Attributes& a) { return std::clamp(a.number("fontsize", 20), 1.0f, 400.0f); }

Node* makeNode(const Attributes& a) {
  Node* node = Node::create();
  node->setSize(a.size("size"));
  return node;
}

void furnishPanel(Panel& panel, const Attributes& a) {
  if (a.has("ground")) panel.setGroundColor(a.color("ground", {}));
  if (isNine(a)) panel.setGroundNineSlice(nineMiddle(a));
  panel.setGroundPicture(picture(a, 0));
  if (a.has("clip")) panel.setClips(a.flag("clip", false));
}

Node* makePanel(const Attributes& a) {
  Panel* panel = Panel::create(a.size("size"));
  furnishPanel(*panel, a);
  return panel;
}

Node* makeImage(const Attributes& a) {
  Image* image = Image::create();
  if (isNine(a)) image->setNineSlice(nineMiddle(a));
  image->load(picture(a, 0));
  if (a.has("size")) image->setSize(a.size("size"));
  return image;
}

Node* makeButton(const Attributes& a) {
  Button* button = Button::create();
  if (isNine(a)) button->setNineSlice(nineMiddle(a));
  button->load(Button::State::normal, picture(a, 0));
  button->load(Button::State::pressed, picture(a, 1));
  button->load(Button::State::notBright, picture(a, 2));
  if (a.has("size")) button->stretch(a.size("size"));
  button->setZoom(a.number("zoom", button->zoom()));
  return button;
}

Node* makeCheckBox(const Attributes& a) {
  CheckBox* box = CheckBox::create(picture(a, 0), picture(a, 1));
  if (a.has("size")) box->setSize(a.size("size"));
  box->setTicked(a.flag("ticked", false));
  return box;
}

Node* makeText(const Attributes& a) {
  Text* text = Text::create(a.text("text"), a.text("font"), fontSize(a));
  text->setTextColor(a.color("color", {}));
  if (a.has("outline")) {
    text->setOutline(a.color("outline", {}), std::clamp(a.integer("outlinewidth", 2), 0, 20));
  }
  if (a.has("box")) text->setBox(a.size("box"));
  if (a.has("align")) {
    Align horizontal = Align::start, vertical = Align::start;
    for (const std::string& word : a.words("align")) {
      if (word == "center") horizontal = Align::center;
      if (word == "right") horizontal = Align::end;
      if (word == "middle") vertical = Align::center;
      if (word == "bottom") vertical = Align::end;
    }
    text->setAlignment(horizontal, vertical);
  }
  return text;
}

Node* makeDigits(const Attributes& a) {
  const std::string first = a.text("first", "0");
  const int glyphs = std::clamp(a.integer("glyphs", 0), 0, 256);
  return DigitText::create(a.text("text"),
                           {picture(a, 0), a.size("cell"), first.empty() ? '0' : first[0], glyphs});
}

Node* makeFontText(const Attributes& a) { return FontText::create(a.text("text"), a.text("font")); }

Node* makeBar(const Attributes& a) {
  LoadingBar* bar = LoadingBar::create(picture(a, 0));
  if (a.has("size")) bar->setSize(a.size("size"));
  bar->setPercent(a.number("percent", 100));
  return bar;
}

void furnishView(ScrollView& view, const Attributes& a) {
  furnishPanel(view, a);
  if (a.text("direction") == "horizontal") view.setDirection(ScrollView::Direction::horizontal);
  if (a.text("direction") == "both") view.setDirection(ScrollView::Direction::both);
  view.setSize(a.size("size"));
  view.setBounces(a.flag("bounce", false));
}

Node* makeList(const Attributes& a) {
  ListView* list = ListView::create();
  furnishView(*list, a);
  list->setGap(a.number("gap", 0));
  return list;
}

Node* makeScroll(const Attributes& a) {
  ScrollView* view = ScrollView::create();
  furnishView(*view, a);
  if (a.has("inner")) view->setInnerSize(a.size("inner"));
  return view;
}

Node* makeField(const Attributes& a) {
  TextField* field = TextField::create(a.text("placeholder"), a.text("font"), fontSize(a));
  field->setSize(a.size("size"));
  field->setTextColor(a.color("color", {}));
  field->setPlaceholderColor(a.color("placeholdercolor", field->placeholderColor()));
  field->setLimit(a.integer("limit", 0));
  field->setText(a.text("text"));
  return field;
}

Node* makeParticles(const Attributes& a) { return Particles::createFromFile(a.text("file")); }

struct Kind {
  std::string_view name;
  Node* (*make)(const Attributes&);
  std::string_view attributes;  // besides those of every element
};
constexpr Kind kKinds[] = {
    {"node", makeNode, "size"},
    {"panel", makePanel, "size ground picture nine clip"},
    {"image", makeImage, "picture nine size"},
    {"button", makeButton, "picture pictures nine size zoom"},
    {"check", makeCheckBox, "picture pictures size ticked"},
    {"text", makeText, "text font fontsize outline outlinewidth box align"},
    {"digits", makeDigits, "text picture cell first glyphs"},
    {"fonttext", makeFontText, "text font"},
    {"bar", makeBar, "picture size percent"},
    {"list", makeList, "size ground picture nine clip direction bounce gap"},
    {"scroll", makeScroll, "size ground picture nine clip direction bounce inner"},
    {"field", makeField, "size text placeholder placeholdercolor font fontsize limit"},
    {"particles", makeParticles, "file"},
};
constexpr std::string_view kCommonAttributes =
    "name tag pos anchor scale rot z visible alpha cascade color hold action custom "
    "touch through enabled bright mark";

bool hasWord(std::string_view words, std::string_view word) {
  for (size_t at = words.find(word); at != std::string_view::npos; at = words.find(word, at + 1)) {
    const size_t end = at + word.size();
    if ((at == 0 || words[at - 1] == ' ') && (end == words.size() || words[end] == ' ')) return true;
  }
  return false;
}

// The attributes that every element may have.
void furnish(Node& node, const Attributes& a) {
  node.setName(a.text("name"));
  node.setTag(a.integer("tag", Node::kNoTag));
  node.setPosition(a.pair("pos", {}));
  node.setAnchor(a.pair("anchor", node.anchor()));
  const Vec2 scale = a.pair("scale", {1, 1});
  node.setScale(scale.x, scale.y);
  node.setRotation(a.number("rot", 0));
  node.setZ(a.integer("z", 0));
  node.setVisible(a.flag("visible", true));
  node.setOpacity(std::clamp(a.integer("alpha", 255), 0, 255));
  node.setCascadesOpacity(a.flag("cascade", false));
  if (a.has("action")) ActionNumber::lend(node, a.integer("action", 0), a.text("custom"));

  auto* widget = dynamic_cast<Widget*>(&node);
  const bool ownColor = dynamic_cast<Text*>(widget) || dynamic_cast<TextField*>(widget);
  if (!ownColor) node.setColor(a.color("color", {}));
  if (!widget) return;
  widget->setTouchEnabled(a.flag("touch", widget->isTouchEnabled()));
  widget->setLetsThrough(a.flag("through", false));
  if (!a.flag("enabled", true)) widget->setEnabled(false);
  widget->setBright(a.flag("bright", widget->isBright()));
  widget->setSoundMark(a.integer("mark", 0));
}

void markHold(Node& node, const Attributes& a) {
  const auto hold = Held<WindowHold>::adopt(new WindowHold);
  hold->share = {0.5f, 0.5f};
  for (const std::string& word : a.words("hold")) {
    if (word == "top") hold->share.y = 1;
    if (word == "right") hold->share.x = 1;
    if (word == "none") return;
  }
  node.addComponent(hold.get());
}

// Elements are at most as deep as the XML reader allows.
void readChildren(const XMLElement& element, Node& parent, std::string_view file) {
  for (const XMLElement* child = element.FirstChildElement(); child; child = child->NextSiblingElement()) {
    const std::string_view name = child->Name();
    if (name == "timeline") continue;
    const Attributes attributes(*child, file);
    const auto kind =
        std::find_if(std::begin(kKinds), std::end(kKinds), [name](const Kind& k) { return k.name == name; });
    if (kind == std::end(kKinds)) {
      attributes.complain("element");
      continue;
    }
    for (auto* attribute = child->FirstAttribute(); attribute; attribute = attribute->Next()) {
      if (!hasWord(kind->attributes, attribute->Name()) && !hasWord(kCommonAttributes, attribute->Name())) {
        attributes.complain(attribute->Name());
      }
    }
    Node* node = kind->make(attributes);
    if (!node) continue;
    furnish(*node, attributes);
    if (dynamic_cast<WindowPanel*>(&parent)) markHold(*node, attributes);
    readChildren(*child, *node, file);
    if (auto* list = dynamic_cast<ListView*>(&parent)) {
      list->append(node);
    } else if (auto* view = dynamic_cast<ScrollView*>(&parent)) {
      view->inner()->addChild(node);
    } else {
      parent.addChild(node);
    }
  }
}

Panel* readRoot(const XMLElement& element, std::string_view file) {
  const Attributes a(element, file);
  Panel* root = a.text("fit") == "window" ? WindowPanel::create() : Panel::create(a.size("size"));
  root->setAnchor({0, 0});
  root->setName(a.text("name"));
  root->setTouchEnabled(a.flag("touch", false));
  root->setCascadesOpacity(a.flag("cascade", false));
  if (a.has("action")) ActionNumber::lend(*root, a.integer("action", 0), a.text("custom"));
  readChildren(element, *root, file);
  return root;
}

constexpr std::pair<std::string_view, TrackKind> kTrackKinds[] = {
    {"position", TrackKind::position}, {"scale", TrackKind::scale},     {"rotation", TrackKind::rotation},
    {"alpha", TrackKind::alpha},       {"visible", TrackKind::visible}, {"anchor", TrackKind::anchor},
    {"picture", TrackKind::picture},
};

TimelineData readTimeline(const XMLElement& element, std::string_view file) {
  const Attributes a(element, file);
  TimelineData timeline;
  timeline.framesPerSecond = std::clamp(a.number("fps", 60), 1.0f, 1000.0f);
  timeline.end = std::max(a.number("end", 0), 0.0f);

  for (auto* child = element.FirstChildElement("section"); child;
       child = child->NextSiblingElement("section")) {
    const Attributes section(*child, file);
    const float from = std::clamp(section.number("from", 0), 0.0f, timeline.end);
    const float to = std::clamp(section.number("to", timeline.end), from, timeline.end);
    timeline.sections.push_back({section.text("name"), from, to});
  }

  for (auto* child = element.FirstChildElement("track"); child; child = child->NextSiblingElement("track")) {
    const Attributes track(*child, file);
    const std::string name = track.text("kind");
    const auto kind = std::find_if(std::begin(kTrackKinds), std::end(kTrackKinds),
                                   [&](const auto& k) { return k.first == name; });
    if (kind == std::end(kTrackKinds)) {
      track.complain("kind");
      continue;
    }
    Track read{track.integer("action", 0), kind->second, {}};
    for (auto* k = child->FirstChildElement("key"); k; k = k->NextSiblingElement("key")) {
      const Attributes key(*k, file);
      const bool isPicture = kind->second == TrackKind::picture;
      read.keys.push_back({key.number("frame", 0), isPicture ? Vec2{} : key.pair("v", {}),
                           isPicture ? key.text("v") : std::string()});
    }
    std::stable_sort(read.keys.begin(), read.keys.end(),
                     [](const TrackKey& one, const TrackKey& other) { return one.frame < other.frame; });
    if (read.keys.empty()) {
      track.complain("track without keys");
    } else {
      timeline.tracks.push_back(std::move(read));
    }
  }
  return timeline;
}

}  // namespace

UiScene loadUiScene(const std::string& file) {
  const std::optional<std::string> bytes = files().read(file);
  if (!bytes) return {};
  tinyxml2::XMLDocument document;
  const XMLElement* ui = nullptr;
  if (document.Parse(bytes->data(), bytes->size()) == tinyxml2::XML_SUCCESS) ui = document.RootElement();
  if (!ui || std::string_view(ui->Name()) != "ui") {
    log(LogLevel::warning, "ui",
        file + ": no UI file" + (document.Error() ? std::string(": ") + document.ErrorStr() : ""));
    return {};
  }
  const XMLElement* timeline = ui->FirstChildElement("timeline");
  return {readRoot(*ui, file), Timeline::create(timeline ? readTimeline(*timeline, file) : TimelineData{})};
}

Panel* loadUiPanel(const std::string& file) { return loadUiScene(file).root.get(); }

Panel* loadUi(const std::string& name) { return loadUiPanel(name + ".csb"); }

}  // namespace engine
