/*
 * Checks what readMapFile() makes of a tile map in TMX form. Two tests read a prepared board and
 * look at its layers, tile sets, properties and objects. The third writes small maps into a
 * temporary folder, one fault in each, and expects no map at all rather than half of one.
 */
#include "engine/tilemap/map_file.h"

#include <gtest/gtest.h>

#include "engine/files/file_source.h"

namespace engine {
namespace {

// The file source is shared by the whole process, so the destructor takes it away again together
// with the folder. Files are looked up in the temporary folder as well as among the fixtures.
class MapFileTest : public testing::Test {
 protected:
  MapFileTest() { setFileSource(looseFiles(folder_, {"tests/fixtures/tilemap/"})); }
  ~MapFileTest() override {
    removeFolder(folder_);
    setFileSource(nullptr);
  }

  std::string folder_ = testing::TempDir() + "map_file_test/";
};

TEST_F(MapFileTest, ReadsLayersWithTheirTileSetsAndProperties) {
  const auto map = readMapFile("board.tmx");
  ASSERT_TRUE(map);
  ASSERT_EQ(map->layers.size(), 3u);

  const LayerData& surface = map->layers[0];
  EXPECT_EQ(surface.name, "surface");
  EXPECT_FALSE(surface.visible);
  EXPECT_EQ(surface.opacity, 128);
  EXPECT_EQ(valueAt(surface.properties, "priority").asInt(), 2);
  EXPECT_EQ(surface.tileSet, nullptr);  // empty, and names none

  const LayerData* object = map->layer("object");
  ASSERT_TRUE(object && object->tileSet);
  EXPECT_EQ(object->opacity, 255);
  EXPECT_EQ(object->tileSet->name, "elements");  // that of its first tile
  // Ids lie row by row from the top. The board has 4 columns and 7 rows, so index 1 is column 1 of
  // the top row and 27 is the last cell, 6 * 4 + 3.
  EXPECT_EQ(object->ids[1], 2);
  // TMX marks a flipped or turned tile in the top bits of its id, which have to be cleared to get
  // the 3.
  EXPECT_EQ(object->ids[27], 3);  // a turned tile is the tile
  // Ids of this set start at 1, so 5 has index 4. In a sheet three tiles wide that is column 1,
  // row 1.
  EXPECT_EQ(object->tileSet->rectOf(5), (Rect{90, 90, 90, 90}));
  EXPECT_EQ(object->tileSet->picture, "elements.png");

  ASSERT_TRUE(map->layer("top")->tileSet);
  EXPECT_EQ(map->layer("top")->tileSet->firstId, 7);  // named by the layer
  EXPECT_EQ(map->layer("mark"), nullptr);

  // An id without a list gives null, so the pointer is checked before it is used.
  ASSERT_TRUE(map->propertiesOf(2));
  EXPECT_EQ(valueAt(*map->propertiesOf(2), "type").asText(), "fruit_01_02");
  EXPECT_EQ(valueAt(*map->propertiesOf(7), "type").asText(), "top_01_01");
  ASSERT_TRUE(map->propertiesOf(3));  // an empty list is a list
  EXPECT_TRUE(map->propertiesOf(3)->empty());
  EXPECT_EQ(map->propertiesOf(4), nullptr);
  EXPECT_EQ(map->propertiesOf(0), nullptr);
}

TEST_F(MapFileTest, ObjectsStandOnTheirLowerLeftCorner) {
  const auto map = readMapFile("board.tmx");
  ASSERT_TRUE(map);
  ASSERT_EQ(map->groups.size(), 2u);
  const ObjectGroup* ground = map->group("ground");
  EXPECT_EQ(valueAt(ground->properties, "priority").asInt(), 1);
  ASSERT_EQ(ground->objects.size(), 3u);

  const ValueMap& area = ground->objects[0];
  EXPECT_EQ(valueAt(area, "x").asFloat(), 90);
  // TMX counts y down from the top and places a rectangle by its upper left corner. On a map 630
  // high, a lower edge at 360 and a height of 180 put the upper edge 90 below the top.
  EXPECT_EQ(valueAt(area, "y").asFloat(), 360);
  EXPECT_EQ(valueAt(area, "height").asFloat(), 180);
  EXPECT_EQ(valueAt(area, "type").asText(), "spawn");
  EXPECT_EQ(valueAt(area, "fallNum").asInt(), 4);
  EXPECT_FALSE(area.contains("gid"));
  EXPECT_FALSE(area.contains("polylinePoints"));

  const ValueMap& tile = ground->objects[1];
  // TMX places a tile object by its lower left corner already, so its height must not be taken off
  // again.
  EXPECT_EQ(valueAt(tile, "y").asFloat(), 450);
  EXPECT_EQ(valueAt(tile, "gid").asInt(), 7);
  EXPECT_TRUE(tile.contains("type"));

  const ValueMap& line = ground->objects[2];
  EXPECT_EQ(valueAt(line, "y").asFloat(), 495);
  const ValueList& points = valueAt(line, "polylinePoints").asList();
  ASSERT_EQ(points.size(), 3u);
  EXPECT_EQ(valueAt(points[2].asMap(), "x").asFloat(), 90);
  EXPECT_EQ(valueAt(points[2].asMap(), "y").asFloat(), -180);
}

TEST_F(MapFileTest, ABrokenMapGivesNothing) {
  const auto map = [](const std::string& data, const std::string& set = "") {
    return R"(<map width="2" height="1" tilewidth="90" tileheight="90">)" + set +
           R"(<layer name="a" width="2" height="1">)" + data + "</layer></map>";
  };
  const std::string good = R"(<data encoding="csv">0,0</data>)";
  createFolder(folder_);
  ASSERT_TRUE(writeFile(folder_ + "map.tmx", map(good)));
  // Shows that the frame around the data is sound, so each refusal below is due to the one thing
  // changed.
  EXPECT_TRUE(readMapFile("map.tmx"));

  EXPECT_FALSE(readMapFile("missing.tmx"));
  // In order: cut off, a wrong root, no sizes, no data, an id too few, an id too many, no number,
  // a negative id, another encoding, a tile set that is not there, and one with no columns, in
  // which no tile could be placed.
  for (
      const std::string& text :
      {std::string("<map"), std::string("<ui/>"), std::string("<map/>"), map(""),
       map(R"(<data encoding="csv">0</data>)"), map(R"(<data encoding="csv">0,0,0</data>)"),
       map(R"(<data encoding="csv">0,x</data>)"), map(R"(<data encoding="csv">-1,0</data>)"),
       map(R"(<data encoding="base64">AAAAAAAAAAA=</data>)"),
       map(good, R"(<tileset firstgid="1" source="missing.tsx"/>)"),
       map(good,
           R"(<tileset firstgid="1" name="a" tilewidth="90" tileheight="90" tilecount="4" columns="0"/>)")}) {
    // The name stays the same, so each text is seen only because the file is read anew.
    ASSERT_TRUE(writeFile(folder_ + "map.tmx", text));
    EXPECT_FALSE(readMapFile("map.tmx")) << text;
  }
}

}  // namespace
}  // namespace engine
