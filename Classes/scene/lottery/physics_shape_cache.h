#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/physics/body.h"
#include "framework/singleton.h"

// The outlines of bodies, read from property lists and kept by name. A key that a file lacks reads as 0.
// Engine thread only.
class PhysicsShapeCache : public CSingleton<PhysicsShapeCache> {
 public:
  using Polygon = std::vector<engine::Vec2>;

  struct FixtureData {
    enum class Type { polygon, circle };
    Type type = Type::polygon;
    engine::Material material;
    int tag = 0;
    int group = 0;
    int categoryMask = 0;
    int collisionMask = 0;
    int contactTestMask = 0;
    engine::Vec2 centre;  // and radius: of a circle
    float radius = 0;
    std::vector<Polygon> polygons;
  };

  struct BodyDef {
    engine::Vec2 anchorPoint;
    std::vector<FixtureData> fixtures;
    bool isDynamic = false;
    bool affectedByGravity = false;
    bool allowsRotation = false;
    float linearDamping = 0;
    float angularDamping = 0;
    float velocityLimit = 0;
    float angularVelocityLimit = 0;
  };

  // True also for a file that is loaded already. Lengths are divided by the scale. A name that is taken
  // keeps its body. What was read before an unknown type of fixture stays until removeAllShapes().
  bool addShapesWithFile(const std::string& path, float scale = 1);
  void removeShapesWithFile(const std::string& path);
  void removeAllShapes();

  const BodyDef* getBodyDef(const std::string& name) const;  // "frame.png" also finds "frame"; or null
  engine::Body* createBodyWithName(const std::string& name) const;
  bool setBodyOnSprite(const std::string& name, engine::Node* sprite) const;  // and its anchor

  static void setBodyProperties(engine::Body& body, const BodyDef& definition);
  static void setShapeProperties(engine::Shape& shape, const FixtureData& fixture);

 private:
  std::map<std::string, std::shared_ptr<BodyDef>> byName_;
  std::map<std::string, std::vector<std::shared_ptr<BodyDef>>> byFile_;
};
