/*
 * Draws one Look over the widget's whole box and sizes that box from the loaded picture.
 */
#include "engine/widgets/image.h"

namespace engine {

Image* Image::create(const std::string& file) {
  Image* image = createWith<Image>();
  if (image) image->load(file);
  return image;
}

bool Image::load(const std::string& file) {
  // Read before the load, since afterwards even a first picture would count as already there.
  const bool keepsSize = look_.isNineSlice() && !look_.isEmpty();
  if (!look_.load(file)) return false;
  if (!keepsSize) setSize(look_.pictureSize());
  return true;
}

void Image::draw(Painter& painter, const Transform& toWorld, float opacity) {
  look_.draw(painter, toWorld, opacity, {0, 0, size().width, size().height}, color());
}

void Image::copyFrom(const Widget& other) {
  Widget::copyFrom(other);
  look_ = static_cast<const Image&>(other).look_;
}

}  // namespace engine
