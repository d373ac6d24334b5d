#pragma once

#include <string>
#include <string_view>
#include <vector>

// A type name taken apart. "fruit_03_01" is the category "fruit", the kind "03" (of a fruit: its colour)
// and the variant "01" (of a fruit: its effect; of most other things: the hits that are left).
// A part that the name does not have reads as "".
class TileType {
 public:
  TileType() = default;
  explicit TileType(std::string_view name);

  const std::string& name() const { return name_; }  // all parts, joined by "_"
  const std::vector<std::string>& parts() const { return parts_; }
  const std::string& category() const { return part(0); }
  const std::string& kind() const { return part(1); }
  const std::string& variant() const { return part(2); }
  int kindNumber() const;
  int variantNumber() const;

  // The same with one part replaced. A part that is missing is not added.
  TileType withKind(std::string_view kind) const { return withPart(1, kind); }
  TileType withVariant(std::string_view variant) const { return withPart(2, variant); }

  bool isFruit() const { return category() == std::string_view("fruit"); }
  bool isSameKind(const TileType& other) const {
    return kind() == other.kind() && category() == other.category();
  }

  // The layer of the board on which things of this type live.
  std::string layerName() const { return std::string(layerNameOf(name_)); }
  static std::string_view layerNameOf(std::string_view typeName);  // may point into the name

 private:
  const std::string& part(size_t index) const { return index < parts_.size() ? parts_[index] : kNoPart; }
  TileType withPart(size_t index, std::string_view text) const;

  static inline const std::string kNoPart;
  std::vector<std::string> parts_;
  std::string name_;
};
