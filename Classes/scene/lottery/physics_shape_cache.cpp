/*
 * Turns property lists into body definitions and makes physics bodies from them on demand. A file
 * passes from addShapesWithFile() through readBody() and readFixture(), and its definitions are
 * then held by two maps at once: one finds them by name, the other remembers which file brought
 * them. Building a body goes the other way: look up the definition, make a shape for each circle
 * or polygon, then copy the flags and masks over. A file has to be loaded before its names can be
 * found, and definitions are shared, so one serves many bodies.
 */
#include "Classes/scene/lottery/physics_shape_cache.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/files/property_list.h"
#include "engine/stage/node.h"

using namespace engine;

namespace {

using BodyDef = PhysicsShapeCache::BodyDef;
using FixtureData = PhysicsShapeCache::FixtureData;

Vec2 pointOf(const Value& text) { return parsePoint(text.asText()); }

bool readFixture(const ValueMap& keys, float scale, FixtureData& fixture) {
  // The order is that of the fields of Material: density, restitution, friction.
  fixture.material = {valueAt(keys, "density").asFloat(), valueAt(keys, "restitution").asFloat(),
                      valueAt(keys, "friction").asFloat()};
  fixture.tag = valueAt(keys, "tag").asInt();
  fixture.group = valueAt(keys, "group").asInt();
  fixture.categoryMask = valueAt(keys, "category_mask").asInt();
  fixture.collisionMask = valueAt(keys, "collision_mask").asInt();
  fixture.contactTestMask = valueAt(keys, "contact_test_mask").asInt();

  const std::string type = valueAt(keys, "fixture_type").asText();
  if (type == "CIRCLE") {
    const ValueMap& circle = valueAt(keys, "circle").asMap();
    fixture.type = FixtureData::Type::circle;
    // Lengths are scaled here, while reading, so that building a body needs no scale: a radius of
    // 30 at scale 2 is kept as 15.
    fixture.radius = valueAt(circle, "radius").asFloat() / scale;
    fixture.centre = pointOf(valueAt(circle, "position")) / scale;
    return true;
  }
  // A missing type ends here too, and the false travels up through readBody() to fail the whole
  // file.
  if (type != "POLYGON") return false;
  for (const Value& corners : valueAt(keys, "polygons").asList()) {
    // One fixture may hold several polygons; each becomes a shape of its own in
    // createBodyWithName().
    PhysicsShapeCache::Polygon& polygon = fixture.polygons.emplace_back();
    for (const Value& corner : corners.asList()) polygon.push_back(pointOf(corner) / scale);
  }
  return true;
}

bool readBody(const ValueMap& keys, float scale, BodyDef& body) {
  // The anchor is not divided by the scale, unlike the points of the fixtures.
  body.anchorPoint = pointOf(valueAt(keys, "anchorpoint"));
  body.isDynamic = valueAt(keys, "is_dynamic").asBool();
  body.affectedByGravity = valueAt(keys, "affected_by_gravity").asBool();
  body.allowsRotation = valueAt(keys, "allows_rotation").asBool();
  body.linearDamping = valueAt(keys, "linear_damping").asFloat();
  body.angularDamping = valueAt(keys, "angular_damping").asFloat();
  body.velocityLimit = valueAt(keys, "velocity_limit").asFloat();
  body.angularVelocityLimit = valueAt(keys, "angular_velocity_limit").asFloat();
  for (const Value& fixture : valueAt(keys, "fixtures").asList())
    if (!readFixture(fixture.asMap(), scale, body.fixtures.emplace_back())) return false;
  return true;
}

}  // namespace

// The path alone decides whether a file is loaded: a second call with another scale changes
// nothing and keeps the lengths of the first.
bool PhysicsShapeCache::addShapesWithFile(const std::string& path, float scale) {
  if (byFile_.contains(path)) return true;
  const ValueMap file = readPropertyList(path);
  if (file.empty()) return false;
  // A file without metadata has format 0 and is refused like one of another format, before any
  // name is entered.
  if (valueAt(valueAt(file, "metadata").asMap(), "format").asInt() != 1) {
    logAssertion("Classes/scene/PhysicsShapeCache", "addShapesWithFile", 50);
    return false;
  }
  std::vector<std::shared_ptr<BodyDef>> bodies;
  for (const auto& [name, keys] : valueAt(file, "bodies").asMap()) {
    const auto& body = bodies.emplace_back(std::make_shared<BodyDef>());
    // emplace() leaves a taken name alone. The new body is still read and listed under its file,
    // but cannot be found by that name.
    byName_.emplace(name, body);
    if (!readBody(keys.asMap(), scale, *body)) return false;
  }
  // Entered only after each body was read, so a file that failed is not taken for loaded.
  byFile_[path] = std::move(bodies);
  return true;
}

void PhysicsShapeCache::removeShapesWithFile(const std::string& path) {
  // The extracted entry keeps the definitions alive while their names are looked for. Comparing
  // pointers, not names, spares a body of the same name that came from another file. Pointers got
  // from getBodyDef() for this file must not be used afterwards.
  const auto file = byFile_.extract(path);
  if (!file) return;
  std::erase_if(byName_,
                [&file](const auto& named) { return std::ranges::count(file.mapped(), named.second); });
}

void PhysicsShapeCache::removeAllShapes() {
  byName_.clear();
  byFile_.clear();
}

const BodyDef* PhysicsShapeCache::getBodyDef(const std::string& name) const {
  auto found = byName_.find(name);
  // The exact name goes first, so a body may have a dot in its name. Only the last ending is cut:
  // "a.b.png" looks for "a.b". Without a dot, rfind() gives npos and the same name is sought again
  // in vain.
  if (found == byName_.end()) found = byName_.find(name.substr(0, name.rfind('.')));
  return found == byName_.end() ? nullptr : found->second.get();
}

Body* PhysicsShapeCache::createBodyWithName(const std::string& name) const {
  const BodyDef* definition = getBodyDef(name);
  if (!definition) {
    log("WARNING: PhysicsBody with name \"" + name + "\", not found!");
    return nullptr;
  }
  std::vector<Shape> shapes;
  for (const FixtureData& fixture : definition->fixtures) {
    const auto add = [&](Shape shape) { setShapeProperties(shapes.emplace_back(std::move(shape)), fixture); };
    if (fixture.type == FixtureData::Type::circle)
      add(Shape::circle(fixture.radius, fixture.material, fixture.centre));
    // A circle has no polygons, so this loop adds nothing to it.
    for (const Polygon& polygon : fixture.polygons) add(Shape::polygon(polygon, fixture.material));
  }
  Body* body = Body::create(std::move(shapes));
  setBodyProperties(*body, *definition);
  return body;
}

bool PhysicsShapeCache::setBodyOnSprite(const std::string& name, Node* sprite) const {
  Body* body = createBodyWithName(name);
  if (!body) return false;
  body->attachTo(*sprite);
  // The definition cannot be null here, since createBodyWithName() has just found it by the same
  // name.
  sprite->setAnchor(getBodyDef(name)->anchorPoint);
  return true;
}

void PhysicsShapeCache::setBodyProperties(Body& body, const BodyDef& definition) {
  body.falls = definition.affectedByGravity;
  body.dynamic = definition.isDynamic;
  body.turns = definition.allowsRotation;
  body.linearDamping = definition.linearDamping;
  body.angularDamping = definition.angularDamping;
  body.velocityLimit = definition.velocityLimit;
  body.angularVelocityLimit = definition.angularVelocityLimit;
}

void PhysicsShapeCache::setShapeProperties(Shape& shape, const FixtureData& fixture) {
  shape.group = fixture.group;
  // Masks are read as signed numbers; the cast keeps their bits, so -1 becomes a mask with all 32
  // bits set.
  shape.category = static_cast<uint32_t>(fixture.categoryMask);
  shape.collisionMask = static_cast<uint32_t>(fixture.collisionMask);
  shape.contactTestMask = static_cast<uint32_t>(fixture.contactTestMask);
  shape.tag = fixture.tag;
}
