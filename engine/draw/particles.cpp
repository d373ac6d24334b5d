/*
 * Runs a source of particles from a value map. init() turns the map into middle values with
 * spreads, and bear() draws one particle from them, with its rates of change worked out so that it
 * reaches its end values when its life is over. While the node is on the stage a timer calls
 * advance() each frame, which moves the living, removes the old, bears what is due and may then
 * take the node off its parent. draw() only reads the list that advance() leaves behind.
 */
#include "engine/draw/particles.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

#include "engine/base/random.h"
#include "engine/files/file_source.h"
#include "engine/files/property_list.h"
#include "engine/stage/stage.h"

namespace engine {
namespace {

constexpr float kRadians = std::numbers::pi_v<float> / 180;
// After all other updates of a frame, so that a source has been moved before it emits.
constexpr int kUpdatePriority = std::numeric_limits<int>::max();

}  // namespace

Particles* Particles::create(const ValueMap& description) { return createWith<Particles>(description); }

Particles* Particles::createFromFile(const std::string& file) {
  ValueMap description = readPropertyList(file);
  const std::string picture = valueAt(description, "textureFileName").asText();
  // The picture's name counts from the folder of the list, so it gets that folder before init()
  // loads it.
  if (!picture.empty()) description["textureFileName"] = folderOf(file) + picture;
  return create(description);
}

float Particles::Spread::draw() const { return value + range * randomSigned(); }

Particles::Spread Particles::spreadOf(const ValueMap& map, const std::string& key, float otherwise) {
  // The twin with "Var" is read even when the key itself is missing, and then spreads the
  // fallback.
  return {map.contains(key) ? valueAt(map, key).asFloat() : otherwise, valueAt(map, key + "Var").asFloat()};
}

Particles::Tint Particles::tintOf(const ValueMap& map, const std::string& key, const Tint& otherwise) {
  // The four numbers of a colour have the shape of a rectangle: x, y, width and height stand for
  // r, g, b and a.
  const Rect numbers = parseRect(valueAt(map, key).asText());
  return map.contains(key) ? Tint{numbers.x, numbers.y, numbers.width, numbers.height} : otherwise;
}

Particles::Tint Particles::drawTint(const Tint& middle, const Tint& range) {
  const auto draw = [](float value, float spread) {
    return std::clamp(Spread{value, spread}.draw(), 0.0f, 255.0f);
  };
  return {draw(middle.r, range.r), draw(middle.g, range.g), draw(middle.b, range.b), draw(middle.a, range.a)};
}

bool Particles::init(const ValueMap& description) {
  if (!Node::init()) return false;
  const std::string picture = valueAt(description, "textureFileName").asText();
  // The order matters from here on: the size falls back to the width of this texture, and endSize
  // and endColor fall back to the size and colour read before them.
  if (!picture.empty()) texture_ = TextureCache::get().load(picture);
  max_ = static_cast<size_t>(std::max(valueAt(description, "max").asInt(), 0));
  rate_ = std::max(valueAt(description, "rate").asFloat(), 0.0f);
  left_ = valueAt(description, "duration").asFloat();
  life_ = spreadOf(description, "life", 1);
  angle_ = spreadOf(description, "angle", 0);
  speed_ = spreadOf(description, "speed", 0);
  startSize_ = spreadOf(description, "size", texture_ ? texture_->size().width : 0);
  // Falls back to the middle of the start size, not to what a particle drew, so with a spread in
  // size alone each one still moves towards that middle.
  endSize_ = spreadOf(description, "endSize", startSize_.value);
  spin_ = spreadOf(description, "spin", 0);
  color_ = tintOf(description, "color", {});
  colorVar_ = tintOf(description, "colorVar", {0, 0, 0, 0});
  endColor_ = tintOf(description, "endColor", color_);
  endColorVar_ = tintOf(description, "endColorVar", {0, 0, 0, 0});
  posVar_ = parsePoint(valueAt(description, "posVar").asText());
  gravity_ = parsePoint(valueAt(description, "gravity").asText());
  additive_ = valueAt(description, "additive").asBool();
  free_ = valueAt(description, "free").asBool();
  return true;
}

// Neither a pause of the node nor its clean-up touches the particles, so their update does not
// hang on the node but on its list of particles.
void Particles::onEnter() {
  Node::onEnter();
  if (!isOnStage()) return;  // a child that entered has taken it off again
  Stage::get().timers.setUpdate(&living_, kUpdatePriority, [this](float seconds) {
    // removeFromParent() in advance() may give up the last reference from outside; this one keeps
    // the object whole until the call is done.
    const Held<Particles> alive(this);
    advance(seconds);
  });
}

void Particles::onExit() {
  Stage::get().timers.cancelUpdate(&living_);
  Node::onExit();
}

Particles::~Particles() {
  // The timer's function holds a bare pointer to this object, so it must not outlive it.
  if (isOnStage()) Stage::get().timers.cancelUpdate(&living_);
}

void Particles::bear() {
  Particle born;
  born.position = {posVar_.x * randomSigned(), posVar_.y * randomSigned()};
  // The rates below divide by the life, so it must stay above 0.
  born.life = std::max(life_.draw(), 0.001f);
  const float angle = angle_.draw() * kRadians;
  born.speed = Vec2{std::cos(angle), std::sin(angle)} * speed_.draw();
  if (free_) {
    const Transform place = toWorld();
    const Vec2 origin = place.apply({0, 0});
    // A speed is a direction: taking off the moved origin leaves turn and scale but not the place
    // of the source. Gravity is not turned like this, so for free particles it acts along the axes
    // of the world.
    born.speed = place.apply(born.speed) - origin;
    born.position = place.apply(born.position);
  }
  born.size = std::max(startSize_.draw(), 0.0f);
  // From 10 to 30 in a life of 2 seconds is 10 a second.
  born.sizeSpeed = (std::max(endSize_.draw(), 0.0f) - born.size) / born.life;
  born.spin = spin_.draw();
  born.tint = drawTint(color_, colorVar_);
  const Tint end = drawTint(endColor_, endColorVar_);
  born.tintSpeed = {(end.r - born.tint.r) / born.life, (end.g - born.tint.g) / born.life,
                    (end.b - born.tint.b) / born.life, (end.a - born.tint.a) / born.life};
  living_.push_back(born);
}

void Particles::advance(float seconds) {
  for (Particle& particle : living_) {
    particle.age += seconds;
    particle.speed += gravity_ * seconds;
    particle.position += particle.speed * seconds;
    particle.size += particle.sizeSpeed * seconds;
    particle.turn += particle.spin * seconds;
    particle.tint.r += particle.tintSpeed.r * seconds;
    particle.tint.g += particle.tintSpeed.g * seconds;
    particle.tint.b += particle.tintSpeed.b * seconds;
    particle.tint.a += particle.tintSpeed.a * seconds;
  }
  // Before the births, so that the places of the dead are free again in the same frame. The
  // newborn are not moved until the next one.
  std::erase_if(living_, [](const Particle& particle) { return particle.age >= particle.life; });

  if (left_ != 0) {
    // With 0.02 seconds left, a frame of 0.05 counts as 0.02 only. left_ then becomes exactly 0,
    // which isFinished() compares with.
    const float working = left_ < 0 ? seconds : std::min(seconds, left_);
    // At a rate of 30, a frame of 0.05 seconds owes 1.5: one is born and 0.5 stays for the next
    // frame. The cap keeps the loop below short after a long frame.
    owed_ = std::min(owed_ + working * rate_, static_cast<float>(max_) + 1);
    if (left_ > 0) left_ -= working;
    for (; owed_ >= 1; --owed_) {
      // When the source is full, the particle is dropped but still counts as paid, so no burst
      // follows once there is room.
      if (living_.size() < max_) bear();
    }
  }
  // Last, as the node may be off the stage after this.
  if (removeWhenFinished_ && isFinished()) removeFromParent();
}

void Particles::draw(Painter& painter, const Transform& toWorld, float opacity) {
  if (!texture_) return;
  const Transform place = free_ ? Transform{} : toWorld;
  // Free particles have their place in the world already, but their size is in the node's units.
  // The root of the area's growth gives one factor for both axes: 2 when width and height double.
  const float scale = free_ ? std::sqrt(std::abs(toWorld.a * toWorld.d - toWorld.b * toWorld.c)) : 1;
  // Casting a float that does not fit into uint8_t is undefined, so it is clamped first.
  const auto channel = [](float value) { return static_cast<uint8_t>(std::clamp(value, 0.0f, 255.0f)); };
  for (const Particle& particle : living_) {
    const float half = std::max(particle.size, 0.0f) / 2 * scale;
    // The minus makes a positive spin turn clockwise, as y points up.
    const float turn = -particle.turn * kRadians;
    const Vec2 right = Vec2{std::cos(turn), std::sin(turn)} * half;
    const Vec2 up{-right.y, right.x};
    const Tint& tint = particle.tint;
    const Color color{channel(tint.r), channel(tint.g), channel(tint.b), channel(tint.a * opacity)};
    painter.quad(texture_.get(),
                 {Vertex{place.apply(particle.position - right - up), {0, 1}, color},
                  {place.apply(particle.position + right - up), {1, 1}, color},
                  {place.apply(particle.position - right + up), {0, 0}, color},
                  {place.apply(particle.position + right + up), {1, 0}, color}},
                 additive_ ? Blend::additive : Blend::normal);
  }
}

}  // namespace engine
