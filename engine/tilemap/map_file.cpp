/*
 * Turns a TMX map into a MapFile. A Reader parses the file, takes the map's size first, then walks
 * the tile sets, the layers and the object groups, filling map_ as it goes. That order counts: a
 * layer looks for its set among those already read, and objects need the map's height to turn
 * their y round. Trouble with the size, a set or a layer is logged through fail() and leaves the
 * caller with nothing, while missing attributes of objects just count as 0.
 */
#include "engine/tilemap/map_file.h"

#include <tinyxml2.h>

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <filesystem>
#include <string_view>
#include <utility>

#include "engine/base/log.h"
#include "engine/files/file_source.h"

namespace engine {
namespace {

using tinyxml2::XMLElement;

// Attribute() gives null for what is absent, and a string must not be built from null. Callers
// therefore can't tell a missing attribute from an empty one.
std::string textAt(const XMLElement& element, const char* attribute) {
  const char* text = element.Attribute(attribute);
  return text ? text : "";
}

// Visits direct children only, in the order of the file.
template <class Function>
void forEach(const XMLElement& parent, const char* kind, Function function) {
  for (auto* child = parent.FirstChildElement(kind); child; child = child->NextSiblingElement(kind))
    function(*child);
}

// An owner without a "properties" child gets an empty map. When a name comes twice, the later
// value replaces the earlier one.
ValueMap readProperties(const XMLElement& owner) {
  ValueMap properties;
  if (const auto* list = owner.FirstChildElement("properties"))
    forEach(*list, "property", [&](const XMLElement& property) {
      const std::string type = textAt(property, "type");
      Value& value = properties[textAt(property, "name")];
      // A type that is none of these three, or no type at all, ends as text.
      if (type == "int")
        value = property.IntAttribute("value");
      else if (type == "float")
        value = property.DoubleAttribute("value");
      else if (type == "bool")
        value = property.BoolAttribute("value");
      else if (property.Attribute("value"))
        value = textAt(property, "value");
      else
        value = property.GetText();  // texts of several lines stand inside
    });
  return properties;
}

Size readTileSize(const XMLElement& element) {
  return {element.FloatAttribute("tilewidth"), element.FloatAttribute("tileheight")};
}

// What the tile data adds to the ids when a tile is turned or mirrored; our maps have no use for it.
constexpr uint32_t kIdBits = 0x0FFFFFFF;

// False unless there are exactly as many numbers as tiles.
bool readCsv(std::string_view text, int64_t count, std::vector<int>& ids) {
  const char* at = text.data();
  const char* end = at + text.size();
  const auto skip = [&](std::string_view what) {
    while (at != end && what.find(*at) != std::string_view::npos) ++at;
  };
  // A comma is skipped only after a number, so text that begins with one is refused. Later on, a
  // run of commas and white space counts as one separator, which lets rows end in ",\n".
  for (skip(" \t\r\n"); at != end; skip(", \t\r\n")) {
    uint32_t id = 0;
    // Read as unsigned because the bits above the id can exceed an int. A minus sign, a word or a
    // number beyond 32 bits gives an error and ends the reading.
    const auto [next, error] = std::from_chars(at, end, id);
    // Checked before the number is added, so ids never grows beyond count however long the text
    // is.
    if (error != std::errc() || static_cast<int64_t>(ids.size()) == count) return false;
    // 2147483653 is 0x80000005 and becomes tile 5.
    ids.push_back(static_cast<int>(id & kIdBits));
    at = next;
  }
  // The loop has caught too many numbers; this catches too few.
  return static_cast<int64_t>(ids.size()) == count;
}

// Good for one read(), which moves the collected map out.
class Reader {
 public:
  explicit Reader(std::string file) : file_(std::move(file)) {}

  std::optional<MapFile> read() {
    // Owns all elements reached from root, so it has to live until the last of them is read.
    tinyxml2::XMLDocument document;
    const XMLElement* root = open(file_, document, "map");
    if (!root) return {};
    map_.columns = root->IntAttribute("width");
    map_.rows = root->IntAttribute("height");
    map_.tileSize = readTileSize(*root);
    // Comes before everything else because later steps multiply by the rows and the tile size.
    if (map_.columns <= 0 || map_.rows <= 0 || map_.tileSize.width < 1 || map_.tileSize.height < 1)
      return fail("has no size");
    map_.properties = readProperties(*root);

    bool whole = true;
    // Once something has failed, the && keeps further sets and layers from being read, so the log
    // names the first trouble only.
    forEach(*root, "tileset", [&](const XMLElement& set) { whole = whole && readTileSet(set); });
    forEach(*root, "layer", [&](const XMLElement& layer) { whole = whole && readLayer(layer); });
    forEach(*root, "objectgroup", [&](const XMLElement& group) { readGroup(group); });
    if (!whole) return {};
    // A member is not moved by a plain return; without std::move the whole map would be copied.
    return std::move(map_);
  }

 private:
  // Returns nullopt so that read() can log and leave in one statement; the other callers ignore
  // it. The line starts with the map's name even when the trouble lies in a tile set's file.
  std::nullopt_t fail(const std::string& what) {
    log(LogLevel::error, "tilemap", file_ + ": " + what);
    return std::nullopt;
  }

  // The element returned belongs to the document, which is why the caller provides that. The text
  // may go at the end, since tinyxml2 parses a copy of its own.
  const XMLElement* open(const std::string& file, tinyxml2::XMLDocument& document, const char* kind) {
    const auto text = files().read(file);
    if (!text || document.Parse(text->data(), text->size()) != tinyxml2::XML_SUCCESS) {
      fail(text ? "broken file " + file : "no such file " + file);
      return nullptr;
    }
    const XMLElement* root = document.FirstChildElement(kind);
    if (!root) fail(file + " holds no " + kind);
    return root;
  }

  // The first id stands in the map even when the set has its own file, as each map may number a
  // shared set differently. The picture is looked for beside the file that describes the set: for
  // "maps/a/" and "../sets/b.tsx" that is "maps/sets/".
  bool readTileSet(const XMLElement& inMap) {
    const int firstId = inMap.IntAttribute("firstgid");
    const std::string source = textAt(inMap, "source");
    if (source.empty()) return addTileSet(inMap, firstId, folderOf(file_));
    tinyxml2::XMLDocument document;
    // Maps in other folders share the tile sets with "../", which packages do not resolve.
    const std::string path =
        std::filesystem::path(folderOf(file_) + source).lexically_normal().generic_string();
    const XMLElement* set = open(path, document, "tileset");
    return set && addTileSet(*set, firstId, folderOf(path));
  }

  bool addTileSet(const XMLElement& element, int firstId, const std::string& folder) {
    auto set = std::make_shared<TileSet>();
    set->name = textAt(element, "name");
    set->firstId = firstId;
    set->tileSize = readTileSize(element);
    set->count = element.IntAttribute("tilecount");
    set->columns = element.IntAttribute("columns");
    set->margin = element.IntAttribute("margin");
    set->spacing = element.IntAttribute("spacing");
    if (const auto* image = element.FirstChildElement("image"))
      set->picture = folder + textAt(*image, "source");
    // Id 0 means no tile, so a set can't start there, and rectOf() divides by columns. A missing
    // picture is let through.
    if (firstId < 1 || set->count < 1 || set->columns < 1 || set->tileSize.width < 1 ||
        set->tileSize.height < 1) {
      fail("tile set " + set->name + " is incomplete");
      return false;
    }
    forEach(element, "tile", [&](const XMLElement& tile) {
      // Ids count from 0 inside a set. With firstId 101, tile 4 is stored under 105. A tile
      // without an id gets -1 and is passed over.
      const int id = tile.IntAttribute("id", -1);
      if (id >= 0 && id < set->count && tile.FirstChildElement("properties"))
        map_.tileProperties[firstId + id] = readProperties(tile);
    });
    // Moved last, because the loop above still asks set for its count.
    map_.tileSets.push_back(std::move(set));
    return true;
  }

  bool readLayer(const XMLElement& element) {
    // The reference holds only as long as no other layer is added to map_.layers.
    LayerData& layer = map_.layers.emplace_back();
    layer.name = textAt(element, "name");
    layer.columns = element.IntAttribute("width", map_.columns);
    layer.rows = element.IntAttribute("height", map_.rows);
    layer.tileSize = map_.tileSize;
    layer.visible = element.BoolAttribute("visible", true);
    // Rounded, not cut: 0.5 gives 127.5 + 0.5 = 128. Values outside 0 to 1 are clamped first.
    layer.opacity =
        static_cast<int>(std::clamp(element.FloatAttribute("opacity", 1), 0.0f, 1.0f) * 255 + 0.5f);
    layer.properties = readProperties(element);

    const auto* data = element.FirstChildElement("data");
    const char* text = data ? data->GetText() : nullptr;
    // The product is taken in 64 bits, so that large sizes don't overflow before they are compared
    // with the numbers found.
    if (!text || textAt(*data, "encoding") != "csv" || layer.columns < 1 || layer.rows < 1 ||
        !readCsv(text, int64_t{layer.columns} * layer.rows, layer.ids)) {
      fail("layer " + layer.name + " has no readable tile data");
      return false;
    }
    // Needs the properties and ids read above.
    layer.tileSet = tileSetOf(layer);
    return true;
  }

  // A name that fits no set gives null; the first tile is asked only when no name is given. A
  // layer gets one set, and TileLayer::setId() refuses ids from others.
  std::shared_ptr<const TileSet> tileSetOf(const LayerData& layer) const {
    const std::string named = valueAt(layer.properties, "tileset").asText();
    const auto first = std::find_if(layer.ids.begin(), layer.ids.end(), [](int id) { return id != 0; });
    for (const auto& set : map_.tileSets)
      if (!named.empty() ? set->name == named : first != layer.ids.end() && set->contains(*first)) return set;
    return nullptr;
  }

  void readGroup(const XMLElement& element) {
    ObjectGroup& group = map_.groups.emplace_back();
    group.name = textAt(element, "name");
    group.properties = readProperties(element);
    forEach(element, "object",
            [&](const XMLElement& object) { group.objects.push_back(readObject(object)); });
  }

  ValueMap readObject(const XMLElement& element) const {
    ValueMap object = readProperties(element);
    // An own property called "type" wins over the attribute, whereas the position and size below
    // overwrite properties of the same name.
    object.try_emplace("type", textAt(element, "type"));
    const float height = element.FloatAttribute("height");
    const auto* line = element.FirstChildElement("polyline");
    // The file counts down from the top. It names the upper left corner of a plain object, but the
    // lower left one of an object that shows a tile.
    float y = static_cast<float>(map_.rows) * map_.tileSize.height - element.FloatAttribute("y");
    // With 10 rows of height 32, a plain object at y 64 and 32 high gets 320 - 64 - 32 = 224. One
    // with a gid stays at 256, and so does a line, whose points count from there.
    if (const uint32_t id = element.UnsignedAttribute("gid"))
      object["gid"] = static_cast<int>(id & kIdBits);
    else if (!line)
      y -= height;
    object["x"] = element.FloatAttribute("x");
    object["y"] = y;
    object["width"] = element.FloatAttribute("width");
    object["height"] = height;
    if (line) object["polylinePoints"] = readPoints(textAt(*line, "points"));
    return object;
  }

  // "0,0 90,0 90,-90"
  static ValueList readPoints(const std::string& text) {
    ValueList points;
    // For the last point end is npos: substr() then takes the rest, and the next search finds
    // nothing, which ends the loop. Several spaces in a row do no harm, and a piece without a
    // comma is dropped.
    for (size_t start = text.find_first_not_of(' '); start != std::string::npos;) {
      const size_t end = text.find(' ', start);
      const std::string point = text.substr(start, end - start);
      const size_t comma = point.find(',');
      if (comma != std::string::npos)
        points.emplace_back(ValueMap{{"x", Value(point.substr(0, comma)).asFloat()},
                                     {"y", Value(point.substr(comma + 1)).asFloat()}});
      start = text.find_first_not_of(' ', end);
    }
    return points;
  }

  std::string file_;
  MapFile map_;
};

// Gives a pointer to const for a const list. It points into the list, so it is good only until
// that changes.
template <class List>
auto* firstNamed(List& list, const std::string& name) {
  const auto found =
      std::find_if(list.begin(), list.end(), [&](const auto& entry) { return entry.name == name; });
  return found == list.end() ? nullptr : &*found;
}

}  // namespace

// The id must be one that contains() accepts; it isn't checked here. With firstId 1, 8 columns,
// tiles of 16, margin 1 and spacing 2, id 11 has index 10, so column 2 and row 1: x is 1 + 2 * 18
// = 37 and y is 1 + 18 = 19.
Rect TileSet::rectOf(int id) const {
  const int index = id - firstId;
  const auto place = [this](int number, float length) {
    return static_cast<float>(margin) + static_cast<float>(number) * (length + static_cast<float>(spacing));
  };
  return {place(index % columns, tileSize.width), place(index / columns, tileSize.height), tileSize.width,
          tileSize.height};
}

const ValueMap* MapFile::propertiesOf(int id) const {
  const auto found = tileProperties.find(id);
  return found == tileProperties.end() ? nullptr : &found->second;
}

const LayerData* MapFile::layer(const std::string& name) const { return firstNamed(layers, name); }
const ObjectGroup* MapFile::group(const std::string& name) const { return firstNamed(groups, name); }

std::optional<MapFile> readMapFile(const std::string& file) { return Reader(file).read(); }

}  // namespace engine
