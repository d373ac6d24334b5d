#pragma once

#include <array>
#include <string>

#include "engine/draw/painter.h"
#include "engine/draw/shader.h"
#include "engine/draw/texture.h"
#include "engine/stage/node.h"

namespace engine {

// A picture on the stage. Changing it keeps the place and takes the new picture's size.
class Sprite : public Node {
 public:
  static Sprite* create();                         // empty: may have a size and run actions
  static Sprite* create(const std::string& file);  // null when there is no such picture
  static Sprite* create(const std::string& file, const Rect& part);
  static Sprite* create(Texture* texture);
  static Sprite* create(Texture* texture, const Rect& part);
  static Sprite* createWithFrame(const std::string& frameName);

  bool init() override;
  bool initWithFile(const std::string& file);

  // All give false and change nothing when there is no such picture.
  bool setPicture(const std::string& file);
  bool setFrame(const std::string& frameName);
  void setPicture(Texture* texture);
  void setPicture(Texture* texture, const Rect& part);

  Texture* texture() const { return texture_.get(); }
  Rect part() const { return part_; }  // in pixels from the picture's upper left corner
  void setPart(const Rect& part);
  bool mirroredX() const { return mirrorX_; }
  bool mirroredY() const { return mirrorY_; }
  void setMirroredX(bool mirrored) { mirrorX_ = mirrored; }
  void setMirroredY(bool mirrored) { mirrorY_ = mirrored; }
  void setBlend(bool additive) { additive_ = additive; }
  Shader* shader() const { return shader_.get(); }
  void setShader(Shader* shader) { shader_ = shader; }  // null: the plain look

  // The picture's corners in the node's own space: upper left, lower left, upper right, lower
  // right. Setting them bends the picture, not the node's box; a new picture or size resets them.
  using Corners = std::array<Vec2, 4>;
  Corners corners() const;
  void setCorners(const Corners& corners);

  void setSize(Size size) override;
  void draw(Painter& painter, const Transform& toWorld, float opacity) override;
  // Only what lies between two shares of the width, counted from the left.
  void drawSlice(Painter& painter, const Transform& toWorld, float opacity, float from, float to) const;

 protected:
  // The shown part as shares of the picture, from its upper left corner. It is taken when the
  // part is set, so it still fits after the picture was replaced by one of another size.
  const Rect& shares() const { return shares_; }
  Blend blend() const { return additive_ ? Blend::additive : Blend::normal; }

 private:
  Held<Texture> texture_;
  Held<Shader> shader_;
  Rect part_;
  Rect shares_{0, 0, 1, 1};
  Corners corners_{};
  bool bent_ = false;
  bool mirrorX_ = false;
  bool mirrorY_ = false;
  bool additive_ = false;
};

}  // namespace engine
