/*
 * Builds a tree of nodes and a timeline from an expanded UI file. readRoot makes the root panel
 * and readChildren goes down from there: the kKinds table picks the maker for an element, furnish
 * sets what all kinds share, and the node gets its own children before it joins its parent.
 * Mistakes such as unknown elements, pictures and text keys are logged, and reading goes on
 * without them. Timeline elements make no nodes; the first one directly below the root is read by
 * readTimeline.
 */
#include "engine/widgets/ui_file.h"

#include <algorithm>

#include "engine/draw/particles.h"
#include "engine/stage/actions.h"
#include "engine/widgets/action_number.h"
#include "engine/widgets/attributes.h"
#include "engine/widgets/button.h"
#include "engine/widgets/check_box.h"
#include "engine/widgets/image.h"
#include "engine/widgets/list_view.h"
#include "engine/widgets/loading_bar.h"
#include "engine/widgets/text.h"
#include "engine/widgets/text_field.h"
#include "engine/widgets/ui_expansion.h"
#include "engine/widgets/window_panel.h"

namespace engine {
namespace {

// Shared by all loads and empty until setUiTexts is called; until then every key counts as
// missing. Texts are looked up while a file is read, so a new function doesn't change trees that
// are already built.
std::function<std::string(const std::string&)> lookUpText;

// An attribute that players read: "@key" is looked up, "@@" stands for a first "@".
std::string wording(const Attributes& a, const char* name) {
  // "@play" shows what the key "play" gives, or "play" itself, with an error in the log, when
  // there is no text. "@@home" shows "@home" without a lookup.
  const std::string written = a.text(name);
  if (!written.starts_with('@')) return written;
  const std::string key = written.substr(1);
  if (key.starts_with('@')) return key;
  const std::string text = lookUpText ? lookUpText(key) : "";
  if (text.empty()) a.complain("text key " + key);
  return text.empty() ? key : text;
}

// The pictures of an element: "pictures" names several, "picture" the first.
std::string picture(const Attributes& a, size_t index) {
  // With pictures="a.png b.png" and picture="c.png", index 0 gives c.png, index 1 b.png and index
  // 2 an empty name. An empty name is no error here, as later pictures are optional.
  const std::vector<std::string> all = a.words("pictures");
  std::string file = index < all.size() ? all[index] : "";
  if (index == 0 && a.has("picture")) file = a.text("picture");
  // Loading the texture is also the test of whether the picture exists. One that fails is logged
  // and becomes an empty name, so the makers never pass on a name that didn't load.
  if (file.empty() || TextureCache::get().load(file)) return file;
  a.complain("picture " + file);
  return "";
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
  // Set only when written, so that the panel otherwise keeps its own color. The same goes for
  // "clip" below.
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
  // Without a size the image keeps the one it has after loading.
  if (a.has("size")) image->setSize(a.size("size"));
  return image;
}

Node* makeButton(const Attributes& a) {
  Button* button = Button::create();
  if (isNine(a)) button->setNineSlice(nineMiddle(a));
  // The order in "pictures" is normal, pressed, not bright. A lone "picture" fills only the normal
  // state, and the other two get empty names.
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
  Text* text = Text::create(wording(a, "text"), a.text("font"), fontSize(a));
  text->setTextColor(a.color("color", {}));
  // An empty outline counts as none, so a style's outline can be switched off with outline="". The
  // shadow works the same way.
  if (!a.text("outline").empty()) {
    text->setOutline(a.color("outline", {}), std::clamp(a.integer("outlinewidth", 2), 0, 20));
  }
  if (!a.text("shadow").empty()) text->setShadow(a.color("shadow", {}), a.pair("shadowoffset", {0, -2}));
  text->setMayCut(a.flag("cut", false));
  if (a.has("width")) text->setWidest(a.number("width", 0));
  if (a.has("box")) text->setBox(a.size("box"));
  // The words may come in any order, one for each direction: "right middle" gives end and center.
  // "left" and "top" need no case because both directions begin at start. Without the attribute
  // the text's own alignment is left alone.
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
  // The default covers a missing attribute only. first="" arrives here as an empty string and is
  // turned into '0' below; of a longer text the first byte counts.
  const std::string first = a.text("first", "0");
  const int glyphs = std::clamp(a.integer("glyphs", 0), 0, 256);
  return DigitText::create(a.text("text"),
                           {picture(a, 0), a.size("cell"), first.empty() ? '0' : first[0], glyphs});
}

Node* makeFontText(const Attributes& a) { return FontText::create(wording(a, "text"), a.text("font")); }

Node* makeBar(const Attributes& a) {
  LoadingBar* bar = LoadingBar::create(picture(a, 0));
  if (isNine(a)) bar->setNineSlice(nineMiddle(a));
  if (a.has("size")) bar->setSize(a.size("size"));
  bar->setPercent(a.number("percent", 100));
  return bar;
}

void furnishView(ScrollView& view, const Attributes& a) {
  furnishPanel(view, a);
  // Any other word leaves the direction that the view was created with.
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
  TextField* field = TextField::create(wording(a, "placeholder"), a.text("font"), fontSize(a));
  field->setSize(a.size("size"));
  field->setTextColor(a.color("color", {}));
  // The field's own color is the default, so leaving the attribute out changes nothing.
  field->setPlaceholderColor(a.color("placeholdercolor", field->placeholderColor()));
  field->setLimit(a.integer("limit", 0));
  field->setText(wording(a, "text"));
  return field;
}

Node* makeParticles(const Attributes& a) { return Particles::createFromFile(a.text("file")); }

// To add a kind, write a maker and a row in the table. Every attribute that the maker reads must
// be listed in its row or among the common ones, since readChildren checks elements against these
// two lists.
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
    {"text", makeText, "text font fontsize outline outlinewidth shadow shadowoffset box width cut align"},
    {"digits", makeDigits, "text picture cell first glyphs"},
    {"fonttext", makeFontText, "text font"},
    {"bar", makeBar, "picture nine size percent"},
    {"list", makeList, "size ground picture nine clip direction bounce gap"},
    {"scroll", makeScroll, "size ground picture nine clip direction bounce inner"},
    {"field", makeField, "size text placeholder placeholdercolor font fontsize limit"},
    {"particles", makeParticles, "file"},
};
// furnish reads these, except "hold", which is for markHold. The last five have an effect on
// widgets only.
constexpr std::string_view kCommonAttributes =
    "name tag pos anchor scale within rot z visible alpha cascade color hold idle action custom "
    "touch through enabled bright mark";

// The largest scale at which the size still fits: 200 x 100 in a room of 100 x 100 gives min(0.5,
// 1) = 0.5. Small things grow too: 50 x 50 in 100 x 200 gives 2. A side of zero on either gives 1,
// so nothing is divided by zero.
float scaleWithin(Size size, Size room) {
  if (size.width <= 0 || size.height <= 0 || room.width <= 0 || room.height <= 0) return 1;
  return std::min(room.width / size.width, room.height / size.height);
}

// One round of what idle="…" names; null for an unknown name. Each ends where it began.
Action* idleRound(const std::string& name) {
  // The two halves must cancel out, or the node would drift a little with each round. For "pulse"
  // that means 1.06 and 1 / 1.06, whose product is 1, and not 1.06 and 0.94.
  const auto thereAndBack = [](TimedAction* there, TimedAction* back) {
    return sequence({ease::sineInOut(there), ease::sineInOut(back)});
  };
  if (name == "spin") return rotateBy(24, 360);
  if (name == "bob") return thereAndBack(moveBy(1.2f, {0, 8}), moveBy(1.2f, {0, -8}));
  if (name == "sway") return thereAndBack(rotateBy(1.1f, 6), rotateBy(1.1f, -6));
  if (name == "pulse") return thereAndBack(scaleBy(0.7f, 1.06f), scaleBy(0.7f, 1 / 1.06f));
  return nullptr;
}

void startIdling(Node& node, const Attributes& a) {
  Action* round = idleRound(a.text("idle"));
  if (!round) return a.complain("idle " + a.text("idle"));
  node.run(repeatForEver(round));
}

// The attributes that every element may have.
void furnish(Node& node, const Attributes& a, Vec2 shift) {
  // The shift comes from a repeat and is added to the written position, so all copies in a row can
  // share one "pos".
  node.setPosition(a.pair("pos", {}) + shift);
  node.setName(a.text("name"));
  node.setTag(a.integer("tag", Node::kNoTag));
  node.setAnchor(a.pair("anchor", node.anchor()));
  // Needs the size that the maker has set. The two factors multiply: scale="2 2" on a node that
  // "within" halves ends at 1.
  const Vec2 scale = a.pair("scale", {1, 1}) * scaleWithin(node.size(), a.size("within"));
  node.setScale(scale.x, scale.y);
  node.setRotation(a.number("rot", 0));
  node.setZ(a.integer("z", 0));
  node.setVisible(a.flag("visible", true));
  node.setOpacity(std::clamp(a.integer("alpha", 255), 0, 255));
  node.setCascadesOpacity(a.flag("cascade", false));
  if (a.has("action")) ActionNumber::lend(node, a.integer("action", 0), a.text("custom"));
  // Comes after position, scale and rotation are set, because the idle rounds change them relative
  // to where they stand.
  if (a.has("idle")) startIdling(node, a);

  auto* widget = dynamic_cast<Widget*>(&node);
  // For these two the makers have already used "color" as the color of the text, so it must not
  // tint the node as well. For a node that is no widget the pointer is null and both casts give
  // null.
  const bool ownColor = dynamic_cast<Text*>(widget) || dynamic_cast<TextField*>(widget);
  if (!ownColor) node.setColor(a.color("color", {}));
  if (!widget) return;
  widget->setTouchEnabled(a.flag("touch", widget->isTouchEnabled()));
  widget->setLetsThrough(a.flag("through", false));
  // setEnabled sets the brightness too, so "bright" has to come after it. That way enabled="0"
  // bright="1" gives a widget that is disabled but looks bright.
  if (!a.flag("enabled", true)) widget->setEnabled(false);
  widget->setBright(a.flag("bright", widget->isBright()));
  widget->setSoundMark(a.integer("mark", 0));
}

void markHold(Node& node, const Attributes& a) {
  // The Held takes over the reference from new, so the early return for "none" frees the
  // component. hold="top right" gives a share of (1, 1); without either word it stays in the
  // middle at (0.5, 0.5).
  const auto hold = Held<WindowHold>::adopt(new WindowHold);
  hold->share = {0.5f, 0.5f};
  for (const std::string& word : a.words("hold")) {
    if (word == "top") hold->share.y = 1;
    if (word == "right") hold->share.x = 1;
    if (word == "none") return;
  }
  node.addComponent(hold.get());
}

// `room` is the size of which the children's shares are taken.
void readChildren(const UiElement& element, Node& parent, Size room) {
  for (const UiElement& child : element.children) {
    const std::string_view name = child.kind;
    if (name == "timeline") continue;
    const Attributes attributes(child, room);
    const auto kind =
        std::find_if(std::begin(kKinds), std::end(kKinds), [name](const Kind& k) { return k.name == name; });
    if (kind == std::end(kKinds)) {
      attributes.complain("element");
      continue;
    }
    attributes.allowOnly(std::string(kind->attributes) + " " + std::string(kCommonAttributes));
    Node* node = kind->make(attributes);
    if (!node) continue;
    furnish(*node, attributes, child.shift);
    // Only direct children of the window panel get a hold; deeper nodes belong to their parents.
    if (dynamic_cast<WindowPanel*>(&parent)) markHold(*node, attributes);
    // The children's shares are taken of "inner" where it is given, as for a scroll view whose
    // content is larger than itself, and otherwise of the node's own size.
    readChildren(child, *node, attributes.size("inner", node->size()));
    // A ListView is a ScrollView as well, so it must be asked for first, or its rows would skip
    // append.
    if (auto* list = dynamic_cast<ListView*>(&parent)) {
      list->append(node);
    } else if (auto* view = dynamic_cast<ScrollView*>(&parent)) {
      view->inner()->addChild(node);
    } else {
      parent.addChild(node);
    }
  }
}

// The root doesn't go through furnish: only the attributes read here count, and things like "pos"
// or "scale" have no effect on it.
Panel* readRoot(const UiElement& element) {
  const Attributes a(element);
  const bool fillsWindow = a.text("fit") == "window";
  Panel* root = fillsWindow ? WindowPanel::create() : Panel::create(a.size("size"));
  // Widgets start with their anchor in the middle. With this one the root's position is its lower
  // left corner.
  root->setAnchor({0, 0});
  root->setName(a.text("name"));
  root->setTouchEnabled(a.flag("touch", false));
  root->setCascadesOpacity(a.flag("cascade", false));
  if (a.has("action")) ActionNumber::lend(*root, a.integer("action", 0), a.text("custom"));
  // In a window panel, shares are taken of the fixed design size and not of the size the panel has
  // at the moment.
  readChildren(element, *root, fillsWindow ? WindowPanel::kDesign : root->size());
  return root;
}

constexpr std::pair<std::string_view, TrackKind> kTrackKinds[] = {
    {"position", TrackKind::position}, {"scale", TrackKind::scale},     {"rotation", TrackKind::rotation},
    {"alpha", TrackKind::alpha},       {"visible", TrackKind::visible}, {"anchor", TrackKind::anchor},
    {"picture", TrackKind::picture},
};

TimelineData readTimeline(const UiElement& element) {
  const Attributes a(element);
  TimelineData timeline;
  // Kept at 1 or more, so that a zero or negative rate never reaches the timeline.
  timeline.framesPerSecond = std::clamp(a.number("fps", 60), 1.0f, 1000.0f);
  timeline.end = std::max(a.number("end", 0), 0.0f);

  for (const UiElement& child : element.children) {
    if (child.kind != "section") continue;
    const Attributes section(child);
    // "from" is limited first because clamp needs its lower bound to be no higher than its upper
    // one. With end = 60, from = 80 and to = 30 both become 60, an empty section. A section
    // without either covers the whole timeline.
    const float from = std::clamp(section.number("from", 0), 0.0f, timeline.end);
    const float to = std::clamp(section.number("to", timeline.end), from, timeline.end);
    timeline.sections.push_back({section.text("name"), from, to});
  }

  for (const UiElement& child : element.children) {
    if (child.kind != "track") continue;
    const Attributes track(child);
    const std::string name = track.text("kind");
    const auto kind = std::find_if(std::begin(kTrackKinds), std::end(kTrackKinds),
                                   [&](const auto& k) { return k.first == name; });
    if (kind == std::end(kTrackKinds)) {
      track.complain("kind");
      continue;
    }
    Track read{track.integer("action", 0), kind->second, {}};
    // Every child counts as a key, whatever its element is called. A picture key holds a file name
    // and a zero pair; the other kinds hold a pair and an empty name.
    for (const UiElement& written : child.children) {
      const Attributes key(written);
      const bool isPicture = kind->second == TrackKind::picture;
      read.keys.push_back({key.number("frame", 0), isPicture ? Vec2{} : key.pair("v", {}),
                           isPicture ? key.text("v") : std::string()});
    }
    // Keys may be written in any order. The sort is stable, so keys on the same frame stay in the
    // order of the file.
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
  const std::shared_ptr<const UiElement> expanded = readExpandedUi(file);
  if (!expanded) return {};
  const UiElement& ui = *expanded;
  // Only direct children of the root are searched, and only the first timeline counts. The
  // expanded tree may serve other loads of this frame, so it is only read here.
  const auto timeline = std::ranges::find(ui.children, "timeline", &UiElement::kind);
  return {readRoot(ui),
          Timeline::create(timeline == ui.children.end() ? TimelineData{} : readTimeline(*timeline))};
}

void setUiTexts(std::function<std::string(const std::string&)> lookUp) { lookUpText = std::move(lookUp); }

// The scene's own references end with this statement, and the timeline goes with them. The panel
// lasts until its automatic release, so the caller has to attach or hold it before that.
Panel* loadUiPanel(const std::string& file) { return loadUiScene(file).root.get(); }

Panel* loadUi(const std::string& name) { return loadUiPanel(name + ".csb"); }

}  // namespace engine
