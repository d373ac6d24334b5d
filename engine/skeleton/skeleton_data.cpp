/*
 * Reads a texture atlas from text and a skeleton from JSON into the tables that skeletons play
 * from. Names turn into indices here, so bones are read before slots, and both before the skins
 * and animations that refer to them. Missing values take defaults and an unknown picture only
 * brings a warning, but a bone without its named parent or a slot without its bone fails the whole
 * load. Both loaders give null on failure, else an autoreleased object that the caller must retain
 * to keep.
 */
#include "engine/skeleton/skeleton_data.h"

#include <rapidjson/document.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <sstream>

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/files/file_source.h"

namespace engine {
namespace {

using Json = rapidjson::Value;

void warn(const std::string& text) { log(LogLevel::warning, "skeleton", text); }

// Of two entries with one name the first is found.
template <class List>
int indexOf(const List& list, const std::string& name) {
  const auto found =
      std::find_if(list.begin(), list.end(), [&](const auto& entry) { return entry.name == name; });
  return found == list.end() ? SkeletonData::kNone : static_cast<int>(found - list.begin());
}

// Reading with defaults: a missing member, or one of another kind, is the default.
const Json& member(const Json& object, const char* name) {
  // Outlives the call, so lookups can be nested: a missing object gives null, and its members in
  // turn give null and then the default.
  static const Json none;
  if (!object.IsObject()) return none;
  const auto found = object.FindMember(name);
  return found == object.MemberEnd() ? none : found->value;
}

float number(const Json& value, float otherwise) {
  return value.IsNumber() ? static_cast<float>(value.GetDouble()) : otherwise;
}

std::string text(const Json& value) {
  return value.IsString() ? std::string(value.GetString(), value.GetStringLength()) : std::string();
}

const Json& at(const Json& list, rapidjson::SizeType index) {
  static const Json none;
  return list.IsArray() && index < list.Size() ? list[index] : none;
}

template <class Function>
void forEachEntry(const Json& list, Function function) {
  if (list.IsArray())
    for (const Json& entry : list.GetArray()) function(entry);
}

template <class Function>
void forEachMember(const Json& object, Function function) {
  if (object.IsObject())
    for (const auto& entry : object.GetObject()) function(text(entry.name), entry.value);
}

BonePose readPose(const Json& json) {
  return {{number(member(json, "x"), 0), number(member(json, "y"), 0)},
          number(member(json, "rot"), 0),
          {number(member(json, "sx"), 1), number(member(json, "sy"), 1)}};
}

class Reader {
 public:
  explicit Reader(SkeletonData& data) : data_(data) {}

  bool read(const Json& root) {
    const Json& size = member(root, "size");
    data_.size = {number(at(size, 0), 0), number(at(size, 1), 0)};
    bool whole = true;
    forEachEntry(member(root, "bones"), [&](const Json& bone) { whole = whole && readBone(bone); });
    forEachEntry(member(root, "slots"), [&](const Json& slot) { whole = whole && readSlot(slot); });
    if (!whole) return false;
    const Json& skins = member(root, "skins");
    // The default skin has an entry for each slot even if the file has no such skin: draw()
    // indexes it by slot, and other skins start as copies of it. So it is read first, wherever it
    // stands in the file.
    data_.skins["default"].resize(data_.slots.size());
    readSkin("default", member(skins, "default"));
    forEachMember(skins, [&](const std::string& name, const Json& skin) {
      if (name != "default") readSkin(name, skin);
    });
    forEachMember(member(root, "animations"),
                  [&](const std::string& name, const Json& animation) { readAnimation(name, animation); });
    return true;
  }

 private:
  bool readBone(const Json& json) {
    SkeletonData::Bone bone{text(member(json, "name")), SkeletonData::kNone, readPose(json)};
    const std::string parent = text(member(json, "parent"));
    if (!parent.empty()) {
      // Finds only bones read so far, so a parent's index is lower than its child's and no bone is
      // its own ancestor. Skeleton::draw() needs that order to place the bones in one run.
      bone.parent = data_.findBone(parent);
      if (bone.parent < 0) {
        warn(data_.file + ": bone " + bone.name + " stands before its parent " + parent);
        return false;
      }
    }
    data_.bones.push_back(std::move(bone));
    return true;
  }

  bool readSlot(const Json& json) {
    SkeletonData::Slot slot{text(member(json, "name")), data_.findBone(text(member(json, "bone"))),
                            partOf(text(member(json, "picture"))), number(member(json, "alpha"), 1)};
    // draw() uses the bone as an index without a check, so a slot must have one. An unknown
    // picture only leaves the slot empty.
    if (slot.bone < 0) {
      warn(data_.file + ": slot " + slot.name + " has no bone");
      return false;
    }
    data_.slots.push_back(std::move(slot));
    return true;
  }

  int partOf(const std::string& picture) {
    if (picture.empty()) return SkeletonData::kNone;
    const int part = data_.atlas->find(picture);
    if (part < 0) warn(data_.file + ": no picture " + picture);
    return part;
  }

  void readSkin(const std::string& name, const Json& json) {
    SkeletonData::Skin skin = data_.skins["default"];
    // A skin needs to name only the slots in which it differs from the default. A dress without a
    // known picture leaves the slot its own one but still moves it, as draw() uses the place
    // either way.
    forEachMember(json, [&](const std::string& slot, const Json& dress) {
      if (const int index = known(data_.findSlot(slot), slot); index >= 0)
        skin[static_cast<size_t>(index)] = {partOf(text(member(dress, "picture"))),
                                            readPose(dress).transform()};
    });
    data_.skins[name] = std::move(skin);
  }

  int known(int index, const std::string& name) {
    if (index < 0) warn(data_.file + ": unknown name " + name);
    return index;
  }

  void readAnimation(const std::string& name, const Json& json) {
    using Kind = SkeletonData::Kind;
    // lastKey() raises the duration as keys are read, so nothing may be left of the animation
    // before.
    animation_ = {};
    animation_.name = name;
    forEachMember(member(json, "bones"), [&](const std::string& bone, const Json& channels) {
      const int index = known(data_.findBone(bone), bone);
      readChannel(Kind::move, index, member(channels, "move"), 0);
      readChannel(Kind::turn, index, member(channels, "turn"), 0);
      readChannel(Kind::scale, index, member(channels, "scale"), 1);
    });
    forEachMember(member(json, "slots"), [&](const std::string& slot, const Json& channels) {
      const int index = known(data_.findSlot(slot), slot);
      readChannel(Kind::picture, index, member(channels, "picture"), 0);
      readChannel(Kind::alpha, index, member(channels, "alpha"), 1);
    });
    forEachEntry(member(json, "events"), [&](const Json& event) {
      const Json& integer = at(event, 2);
      animation_.events.push_back({number(at(event, 0), 0), text(at(event, 1)),
                                   integer.IsInt() ? integer.GetInt() : 0, number(at(event, 3), 0),
                                   text(at(event, 4))});
    });
    // Stable, so events of one second are reported in the order of the file.
    std::stable_sort(animation_.events.begin(), animation_.events.end(), isBefore);
    if (!animation_.events.empty()) lastKey(animation_.events.back().second);
    // The file's time wins over the last key, even when shorter. With the last key at 1.2, no time
    // gives 1.2 and a time of 1 gives 1; a negative one gives 0.
    animation_.duration = std::max(number(member(json, "time"), animation_.duration), 0.0f);
    data_.animations.push_back(std::move(animation_));
  }

  void readChannel(SkeletonData::Kind kind, int target, const Json& json, float otherwise) {
    SkeletonData::Channel channel{kind, target, {}};
    forEachEntry(json, [&](const Json& key) {
      const float x = kind == SkeletonData::Kind::picture ? static_cast<float>(shownPart(text(at(key, 1))))
                                                          : number(at(key, 1), otherwise);
      channel.keys.push_back({number(at(key, 0), 0), x, number(at(key, 2), otherwise)});
    });
    // valueAt() reads the first key and show() uses the target as an index, so neither may be
    // missing. A channel dropped here does not lengthen the animation either.
    if (target < 0 || channel.keys.empty()) return;
    // Two keys at one second keep their order and make a jump: the value runs to the first and
    // goes on from the second.
    std::stable_sort(channel.keys.begin(), channel.keys.end(), isBefore);
    lastKey(channel.keys.back().second);
    animation_.channels.push_back(std::move(channel));
  }

  int shownPart(const std::string& picture) {
    // With kNone, a slot that is empty in the setup pose would count as unchanged in draw(), and
    // the skin would dress it although the key hides it.
    const int part = partOf(picture);
    return part < 0 ? SkeletonData::kHidden : part;
  }

  void lastKey(float second) { animation_.duration = std::max(animation_.duration, second); }

  static constexpr auto isBefore = [](const auto& a, const auto& b) { return a.second < b.second; };

  SkeletonData& data_;
  SkeletonData::Animation animation_;
};

}  // namespace

Transform BonePose::transform() const {
  // Scales, then turns, then moves. A rotation of 90 with a scale of (2, 1) takes (1, 0) to about
  // (0, 2) before the move.
  float cosine = 1, sine = 0;
  if (rotation != 0) {
    const float radians = rotation * std::numbers::pi_v<float> / 180;
    cosine = std::cos(radians);
    sine = std::sin(radians);
  }
  return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, position.x, position.y};
}

SkeletonAtlas* SkeletonAtlas::load(const std::string& file) {
  const auto bytes = files().read(file);
  if (!bytes) {
    warn("no such atlas: " + file);
    return nullptr;
  }
  std::istringstream lines(*bytes);
  std::string picture;
  // The whole first line, as the name may hold spaces; the trimming also takes the carriage return
  // of a Windows line end.
  std::getline(lines, picture);
  while (!picture.empty() && std::isspace(static_cast<unsigned char>(picture.back()))) picture.pop_back();

  auto atlas = Held<SkeletonAtlas>::adopt(new SkeletonAtlas);
  atlas->texture = TextureCache::get().load(folderOf(file) + picture);
  if (!atlas->texture) {
    warn(file + ": no such picture: " + picture);
    return nullptr;
  }
  const Size whole = atlas->texture->size();
  std::string name;
  // Stops at the first entry that does not parse and keeps the parts before it. A second part of
  // the same name takes over the name, while the first keeps its index. An x of 64 in a texture
  // 256 wide becomes a share of 0.25.
  for (Rect r; lines >> name >> r.x >> r.y >> r.width >> r.height;) {
    atlas->names[name] = static_cast<int>(atlas->parts.size());
    atlas->parts.push_back(
        {{r.width, r.height},
         {r.x / whole.width, r.y / whole.height, r.width / whole.width, r.height / whole.height}});
  }
  // This reference is the one autorelease() gives up later; the Held gives up its own on return.
  atlas->retain();
  atlas->autorelease();
  return atlas.get();
}

int SkeletonAtlas::find(const std::string& name) const {
  const auto found = names.find(name);
  return found == names.end() ? -1 : found->second;
}

SkeletonData* SkeletonData::load(const std::string& file, SkeletonAtlas* atlas) {
  if (!atlas) return nullptr;
  const auto bytes = files().read(file);
  rapidjson::Document json;
  if (!bytes || parseJson(*bytes, json) != 0 || !json.IsObject()) {
    warn((bytes ? "broken skeleton: " : "no such skeleton: ") + file);
    return nullptr;
  }
  auto data = Held<SkeletonData>::adopt(new SkeletonData);
  // Both are set before reading: the Reader names the file in its warnings and looks up pictures
  // in the atlas.
  data->file = file;
  data->atlas = atlas;
  if (!Reader(*data).read(json)) return nullptr;
  data->retain();
  data->autorelease();
  return data.get();
}

int SkeletonData::findBone(const std::string& name) const { return indexOf(bones, name); }
int SkeletonData::findSlot(const std::string& name) const { return indexOf(slots, name); }
int SkeletonData::findAnimation(const std::string& name) const { return indexOf(animations, name); }

}  // namespace engine
