#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/counted.h"
#include "engine/base/geometry.h"
#include "engine/draw/texture.h"

// What skeletons are made of. It is read once, never changes, and serves any number of nodes,
// which keep it alive.
namespace engine {

// The place of a bone, or of a picture on a bone, in what holds it.
struct BonePose {
  Vec2 position;
  float rotation = 0;  // degrees, counter-clockwise, unlike a node's
  Vec2 scale{1, 1};

  Transform transform() const;
  friend bool operator==(const BonePose&, const BonePose&) = default;
};

// Named parts of one picture. The file's first line names the picture, which lies beside it; then
// `name x y w h` a line, in pixels from the upper left corner.
struct SkeletonAtlas : Counted {
  struct Part {
    Size size;
    Rect shares;  // of the picture's width and height
  };

  // Null, and a line in the log, when the file or its picture cannot be read.
  static SkeletonAtlas* load(const std::string& file);
  int find(const std::string& name) const;  // -1 when there is none

  Held<Texture> texture;
  std::vector<Part> parts;
  std::map<std::string, int> names;
};

// Bones, slots, skins and animations, from a JSON file:
//
//   {"size": [200, 300],
//    "bones": [{"name": "root"}, {"name": "head", "parent": "root", "y": 120}],
//    "slots": [{"name": "face", "bone": "head", "picture": "face", "alpha": 1}],
//    "skins": {"red": {"face": {"picture": "face_red", "x": 0, "y": 10}}},
//    "animations": {"stand": {"time": 1,
//      "bones": {"head": {"move": [[0, 0, 120]], "turn": [[0, 0], [0.5, 8], [1, 0]], "scale": [[0, 1, 1]]}},
//      "slots": {"face": {"picture": [[0, "face"], [0.5, ""]], "alpha": [[0, 1]]}},
//      "events": [[0.5, "step", 1, 0.5, "left"]]}}}
//
// Bones and skins have "x", "y", "rot", "sx" and "sy". Parents stand before their children. Slots
// are drawn in their order. Keys hold absolute values, as in the setup pose, and run linearly from
// one to the next. What is missing has its plain default; a time is that of the last key. The skin
// "default" is worn when no other is chosen, and by slots that a skin does not mention.
struct SkeletonData : Counted {
  static constexpr int kNone = -1;
  static constexpr int kHidden = -2;  // an animation shows no picture

  struct Bone {
    std::string name;
    int parent = kNone;
    BonePose pose;
  };
  struct Slot {
    std::string name;
    int bone = kNone;
    int part = kNone;  // of the atlas
    float alpha = 1;
  };
  // How a skin dresses a slot: in place of the slot's own picture (none: that one), and where on
  // the bone.
  struct Dress {
    int part = kNone;
    Transform place;
  };
  using Skin = std::vector<Dress>;  // one for each slot

  struct Key {
    float second;
    float x;  // the only value of a turn or alpha; of a picture the number of its part
    float y;
  };
  enum class Kind : uint8_t { move, turn, scale, picture, alpha };
  struct Channel {
    Kind kind;
    int target;  // a bone, or a slot for the last two kinds
    std::vector<Key> keys;
  };
  struct Event {
    float second = 0;
    std::string name;
    int integer = 0;
    float real = 0;
    std::string text;
  };
  struct Animation {
    std::string name;
    float duration = 0;
    std::vector<Channel> channels;
    std::vector<Event> events;
  };

  // Null, and a line in the log, when the file cannot be read. Bones, slots and pictures that it
  // names but does not have are left out.
  static SkeletonData* load(const std::string& file, SkeletonAtlas* atlas);
  // -1 when there is none.
  int findBone(const std::string& name) const;
  int findSlot(const std::string& name) const;
  int findAnimation(const std::string& name) const;

  std::string file;
  Held<SkeletonAtlas> atlas;
  Size size;
  std::vector<Bone> bones;
  std::vector<Slot> slots;
  std::map<std::string, Skin> skins;  // always with "default"
  std::vector<Animation> animations;
};

}  // namespace engine
