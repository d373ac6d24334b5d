/*
 * Checks which picture EvtLayer takes for a player's head and how it puts it on the screen. A file
 * with the player's name in the writable heads folder comes before the built-in picture chosen by
 * number. The tests place such files with download and views with addView, then look at paths,
 * sizes and the clipping node that takes over the place of a view. A shown head changes its
 * picture when the logic announces that the file has arrived.
 */
#include "Classes/scene/common/evt_layer.h"
#include "engine/draw/clipping_node.h"
#include "engine/draw/sprite.h"
#include "engine/files/file_source.h"
#include "logic/logic.h"
#include "tests/story/story.h"

namespace {

std::string writable(const std::string& name) { return engine::files().writableFolder() + name; }

// 150 x 120, unlike any built-in head
void download(const std::string& name) {
  engine::createFolder(writable("heads"));
  ASSERT_TRUE(engine::writeFile(writable(name), *engine::files().read("ui/zksc/TB_ZUANSHI_3.png")));
}

engine::Image* addView(Player& player, engine::Vec2 place, float scale) {
  engine::Image* view = engine::Image::create();
  view->setPosition(place);
  view->setScale(scale);
  player.scene()->addChild(view, 3, "head");
  return view;
}

TEST(Avatars, ADownloadedPictureWinsButOnlyFromItsFolder) {
  play([](Player&) {
    download("heads/77");
    download("secret");
    int fromFile = -1;
    EXPECT_EQ(EvtLayer::getHeadImg("77", 13, fromFile), writable("heads/77"));
    EXPECT_EQ(fromFile, 1);
    // Names that lead out of the folder are refused even if the file exists, as ../heads/77 does.
    // The built-in pictures repeat after eleven: 13 % 11 + 1 gives tx_03.
    for (const char* name : {"", "78", "../secret", "../heads/77", ".", ".."}) {
      EXPECT_EQ(EvtLayer::getHeadImg(name, 13, fromFile), "ui/touxiang/tx_03.png") << name;
      EXPECT_EQ(fromFile, 0);
    }

    const engine::Sprite* sprite = EvtLayer::genHeadSprite("77", 0, 70);
    // The 150 x 120 picture is fitted to 70 on both sides, so the two axes are scaled differently.
    EXPECT_FLOAT_EQ(sprite->box().width, 70);
    EXPECT_FLOAT_EQ(sprite->box().height, 70);
    EXPECT_EQ(sprite->childCount(), 0);
  });
}

TEST(Avatars, ABuiltInOneIsCopiedToDiskForOthers) {
  play([](Player& player) {
    engine::removeFolder(writable("heads"));
    // A plain file takes the name of the folder, so the copy has nowhere to go until it is removed
    // below.
    engine::writeFile(writable("heads"), "in the way");
    int fromFile = -1;
    EXPECT_EQ(EvtLayer::getHeadImgWritePath("77", 10, fromFile), "");
    EXPECT_TRUE(player.hasLogged("write::inhead to outer error. tx_11.png"));

    engine::removeFile(writable("heads"));
    EXPECT_EQ(EvtLayer::getHeadImgWritePath("77", 10, fromFile), writable("heads/tx_11.png"));
    EXPECT_EQ(fromFile, 0);
    EXPECT_EQ(engine::readFile(writable("heads/tx_11.png")), engine::files().read("ui/touxiang/tx_11.png"));
  });
}

TEST(Avatars, ClippingPutsTheViewIntoACircleInItsPlace) {
  play([](Player& player) {
    engine::Image* view = addView(player, {100, 200}, 0.5f);
    EvtLayer::setHeadImageView(view, "", 0, 80, true);
    auto* clip = dynamic_cast<engine::ClippingNode*>(player.scene()->childByName("clip"));
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->childByName("image"), view);
    EXPECT_EQ(clip->z(), 3);
    // The view is centred on (100, 200) and 80 wide, so its corner is at 100 - 40 and 200 - 40,
    // whatever its scale was before.
    EXPECT_EQ(view->worldBox(), (engine::Rect{60, 160, 80, 80}));
    EXPECT_FLOAT_EQ(clip->stencil()->box().width, 40);

    Logic::setIsAli();
    // The second call must not add a second child.
    for (int i = 0; i < 2; ++i) EvtLayer::setHeadImageView(view, "", 0, 66, false);
    ASSERT_EQ(view->childCount(), 1);
    EXPECT_EQ(view->children()[0]->position(), (engine::Vec2{107, 25}));
    EXPECT_EQ(view->children()[0]->scale(), 0.5f);
  });
}

TEST(Avatars, AShownHeadKeepsItsSizeAndTakesThePictureWhenItArrives) {
  play([](Player& player) {
    std::vector<engine::Image*> views;
    for (unsigned i = 0; i < 11; ++i) {
      views.push_back(addView(player, {110 + 140.f * (i % 4), 800 - 140.f * (i / 4)}, 1.5f));
      // The view is used for someone else first, as in a recycled row. The second call has to
      // replace that head, hence 11 clips and not 22.
      EvtLayer::showHead(views[i], "someone before", 0, 80);
      EvtLayer::showHead(views[i], std::to_string(i), i, 80);
    }
    player.frame();
    player.picture("avatars");
    EXPECT_EQ(player.all("clip").size(), 11u);
    EXPECT_EQ(player.all("head").size(), 11u);

    // The view goes with its clip, so views[2] must not be read from here on.
    views[2]->parent()->removeFromParent();  // it must not hear of its picture any more
    player.expectLog("heads/3");
    engine::createFolder(writable("heads"));
    engine::writeFile(writable("heads/3"), "<html>not found</html>");
    for (const char* name : {"0", "1", "2"}) download(std::string("heads/") + name);
    // Head 1 is on disk but not announced, and head 3 is announced but no picture, so both keep
    // the built-in one.
    for (const char* name : {"0", "2", "3"}) Logic::getInstance()->notify_head_ok(name);
    player.frame(2);
    EXPECT_EQ(views[0]->file(), writable("heads/0"));
    EXPECT_FLOAT_EQ(views[0]->worldBox().width, 120);
    EXPECT_EQ(views[1]->file(), "ui/touxiang/tx_02.png");
    EXPECT_EQ(views[3]->file(), "ui/touxiang/tx_04.png");
  });
}

}  // namespace
