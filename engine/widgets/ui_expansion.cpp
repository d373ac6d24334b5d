/*
 * Writes the short forms of a UI file out into plain elements by walking the parsed tree
 * recursively. readExpandedUi reads the text, and WrittenOut returns the tree it already made in
 * this frame if the text is the same. Otherwise a copy of the Expansion that knows the kit walks
 * the file. Styles and pieces are defined as the walk meets them, so a definition has to come
 * before its use. Pieces are pointers into parsed trees, which must stay alive and unchanged until
 * the walk ends.
 */
#include "engine/widgets/ui_expansion.h"

#include <algorithm>
#include <cctype>
#include <memory>

#include "engine/base/counted.h"
#include "engine/files/file_source.h"
#include "engine/widgets/attributes.h"

namespace engine {
namespace {

using Values = decltype(UiElement::attributes);
using Elements = std::vector<UiElement>;

// What every UI file may use without including it.
constexpr const char* kKitFiles[] = {"ui/kit/styles.xml", "ui/kit/pieces.xml"};
constexpr int kMostCopies = 500;

// A file's text, and what was made of it.
struct Read {
  // The exact text behind the root. The tree is reused only while the file still reads the same.
  std::string xml;
  std::shared_ptr<const UiElement> root;
};

// Every screen needs the kit, so a shared file is parsed again only when it has changed.
std::shared_ptr<const UiElement> readShared(const std::string& file) {
  static auto* known = new std::map<std::string, Read>;
  std::optional<std::string> xml = files().read(file);
  if (!xml) return nullptr;
  Read& parsed = (*known)[file];
  if (!parsed.root || parsed.xml != *xml) {
    std::optional<UiElement> root = parseUi(*xml, file, "ui");
    // A broken file leaves a null root, so the next read parses it and logs the error again.
    // Whoever still holds the old tree keeps it alive.
    parsed = {std::move(*xml), root ? std::make_shared<UiElement>(std::move(*root)) : nullptr};
  }
  return parsed.root;
}

// Puts in the values of $name and ${name}. Any other "$" stays.
std::string fillIn(const std::string& text, const Values& values) {
  std::string filled;
  for (size_t at = 0; at < text.size();) {
    if (text[at] == '$') {
      // When the "$" comes last, this reads the null that ends every std::string. That is neither
      // a brace nor a letter, so the scan stops there.
      const bool braced = text[at + 1] == '{';
      const size_t begin = at + 1 + braced;
      size_t end = begin;
      while (std::isalpha(static_cast<unsigned char>(text[end]))) ++end;
      // With i = 3, "row$i" gives "row3" and "${i}px" gives "3px", but "$ipx" looks for a value
      // named "ipx". An inserted value is not searched for further "$".
      const auto value = values.find(std::string_view(text).substr(begin, end - begin));
      if (value != values.end() && (!braced || text[end] == '}')) {
        filled += value->second;
        at = end + braced;
        continue;
      }
    }
    filled += text[at++];
  }
  return filled;
}

std::optional<std::string> take(UiElement& element, const char* attribute) {
  auto taken = element.attributes.extract(attribute);
  return taken ? std::optional(std::move(taken.mapped())) : std::nullopt;
}

// Any text but "" and "0" holds, even "false" or a "$name" that had no value.
bool holds(const std::string& condition) { return !condition.empty() && condition != "0"; }

// Where elements are written out.
struct Scope {
  Values values;
  // The pieces and included files that are being written out. Within a piece its own name means the
  // plain element, so that a piece can add to one, and nothing contains itself.
  std::vector<std::string> within;

  bool isWithin(const std::string& name) const { return std::ranges::find(within, name) != within.end(); }
};

// A copy shares the parsed trees through opened_, so its piece pointers stay valid, and what it
// defines does not reach the original.
class Expansion {
 public:
  Expansion() {
    for (const char* file : kKitFiles) {
      // Run for its definitions only; elements that a kit file writes out are dropped.
      if (const UiElement* kit = open(file)) expandChildren(*kit, {});
    }
  }

  Elements expandChildren(const UiElement& parent, const Scope& scope) {
    Elements all;
    for (const UiElement& child : parent.children) {
      if (child.kind == "style" || child.kind == "piece") {
        define(child);
      } else {
        std::ranges::move(expand(child, scope), std::back_inserter(all));
      }
    }
    return all;
  }

 private:
  const UiElement* open(const std::string& file) { return opened_.emplace_back(readShared(file)).get(); }

  void define(const UiElement& definition) {
    const std::string* name = definition.find("name");
    if (!name) return definition.complain("no name");
    if (definition.kind == "piece") {
      pieces_[*name] = &definition;
      return;
    }
    UiElement style = definition;
    // Otherwise every element without a name of its own would get the name of its style.
    take(style, "name");
    // A style may build on earlier ones. They are merged in now, so redefining one later does not
    // change this style.
    applyStyles(style);
    styles_[*name] = std::make_shared<const Values>(std::move(style.attributes));
  }

  // The element's own attributes win, then the last style.
  void applyStyles(UiElement& element) const {
    const std::vector<std::string> names = Attributes(element).words("style");
    take(element, "style");
    // insert keeps what is already there, hence the backward walk: with style="a b" and a color in
    // both, b's color goes in first and a's is ignored.
    for (auto name = names.rbegin(); name != names.rend(); ++name) {
      if (const auto style = styles_.find(*name); style != styles_.end()) {
        element.attributes.insert(style->second->begin(), style->second->end());
      } else {
        element.complain("no style " + *name);
      }
    }
  }

  Elements expand(const UiElement& written, const Scope& scope) {
    UiElement element{written.kind, written.attributes, {}, written.place, {}};
    for (auto& [name, value] : element.attributes) value = fillIn(value, scope.values);
    // Conditions come after the values are filled in, so if="$i" works. A missing "if" counts as
    // "1", while an empty one drops the element. For a repeat they are asked once, before the
    // first round.
    if (!holds(take(element, "if").value_or("1")) || holds(take(element, "unless").value_or(""))) return {};
    if (element.kind == "repeat") return repeat(element, written, scope);
    if (element.kind == "include") return include(std::move(element), scope);
    applyStyles(element);
    // The children are written out in the scope around the use, so they don't see the parameters
    // of a piece.
    element.children = expandChildren(written, scope);
    const auto piece = pieces_.find(element.kind);
    if (piece != pieces_.end() && !scope.isWithin(element.kind)) {
      return usePiece(*piece->second, std::move(element), scope);
    }
    Elements one;
    one.push_back(std::move(element));
    return one;
  }

  // The scope is a copy, so the counter and "v" end with the repeat.
  Elements repeat(const UiElement& element, const UiElement& written, Scope scope) {
    const Attributes a(element);
    a.allowOnly("count values first step columns as");
    const std::vector<std::string> values = a.words("values");
    // Without a count there is one round for each value. A negative count gives none. With more
    // rounds than values, "v" keeps the last value.
    const int count = std::min(a.integer("count", static_cast<int>(values.size())), kMostCopies);
    const int columns = a.integer("columns", 0);
    const int64_t first = a.integer("first", 1);
    const Vec2 step = a.pair("step", {});
    Elements all;
    for (int i = 0; i < count; ++i) {
      scope.values[a.text("as", "i")] = std::to_string(first + i);
      if (static_cast<size_t>(i) < values.size()) scope.values["v"] = values[static_cast<size_t>(i)];
      // With columns = 3 and step = "10 5", round 7 lands in column 1 and row 2, a shift of (10,
      // 10). Without columns both are 7, which gives a diagonal: (70, 35). Shifts of nested
      // repeats add up.
      const int column = columns > 0 ? i % columns : i;
      const int row = columns > 0 ? i / columns : i;
      for (UiElement& copy : expandChildren(written, scope)) {
        copy.shift += Vec2{step.x * static_cast<float>(column), step.y * static_cast<float>(row)};
        all.push_back(std::move(copy));
      }
    }
    return all;
  }

  Elements include(UiElement element, const Scope& outer) {
    const std::string file = take(element, "file").value_or("");
    const UiElement* root = outer.isWithin(file) ? nullptr : open(file);
    if (!root) {
      element.complain("can't include " + file);
      return {};
    }
    // An included file sees only the attributes of its include element, not the values around it.
    Scope scope{std::move(element.attributes), outer.within};
    scope.within.push_back(file);
    return expandChildren(*root, scope);
  }

  Elements usePiece(const UiElement& piece, UiElement use, const Scope& outer) {
    Scope scope{piece.attributes, outer.within};
    scope.within.push_back(use.kind);
    scope.values.erase("name");
    // The piece's attributes are its parameters and their defaults. A piece with w="10" that is
    // used with w="30" writes 30 for $w; taking w out keeps it off the last element.
    for (auto& [name, value] : scope.values) value = take(use, name.c_str()).value_or(value);

    Elements all = expandChildren(piece, scope);
    if (all.empty()) return all;
    // What is no parameter goes to the piece's last element, and so do the children.
    UiElement& main = all.back();
    // merge moves only what the use doesn't set itself, so the use wins over the piece.
    use.attributes.merge(main.attributes);
    main.attributes = std::move(use.attributes);
    main.place = std::move(use.place);
    std::ranges::move(use.children, std::back_inserter(main.children));
    return all;
  }

  std::map<std::string, std::shared_ptr<const Values>> styles_;
  std::map<std::string, const UiElement*> pieces_;
  std::vector<std::shared_ptr<const UiElement>> opened_;  // holds the pieces of other files
};

// What was written out since the frame began. A list asks for the same file once for each of its rows.
class WrittenOut : public Counted {
 public:
  static WrittenOut& inThisFrame() {
    if (!current_) {
      current_ = new WrittenOut;
      // Left to the autorelease pool. Once that lets go, the destructor clears current_, and the
      // next call starts afresh with the kit read again.
      current_->autorelease();
    }
    return *current_;
  }
  ~WrittenOut() override { current_ = nullptr; }

  std::shared_ptr<const UiElement> of(const std::string& file, std::string xml) {
    Read& known = files_[file];
    if (known.root && known.xml == xml) return known.root;
    std::optional<UiElement> root = parseUi(xml, file, "ui");
    if (!root) return nullptr;
    // Each file works on its own copy of the kit's state, so its styles and pieces don't leak into
    // the next file.
    root->children = Expansion(withKit_).expandChildren(*root, {});
    known = {std::move(xml), std::make_shared<const UiElement>(std::move(*root))};
    return known.root;
  }

 private:
  static inline WrittenOut* current_ = nullptr;
  const Expansion withKit_;
  std::map<std::string, Read> files_;
};

}  // namespace

std::shared_ptr<const UiElement> readExpandedUi(const std::string& file) {
  std::optional<std::string> xml = files().read(file);
  return xml ? WrittenOut::inThisFrame().of(file, std::move(*xml)) : nullptr;
}

}  // namespace engine
