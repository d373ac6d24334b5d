/*
 * Drives BaseDialog through a small dialog of its own, Question, and checks opening, delay,
 * closing and the banner that open dialogs share. Two more tests cover how long an EvtLayer hears
 * events and what a lookup of a missing node does. Question records its confirmations and the
 * events it heard, so the tests can compare what happened before, during and after closing.
 */
#include "Classes/scene/common/base_dialog.h"

#include "framework/names/events.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "tests/story/phone.h"
#include "tests/story/prepared_save.h"
#include "tests/story/story.h"

namespace {

using testing::ElementsAre;

// One button in the middle, which confirms and closes.
class Question : public BaseDialog {
 public:
  static Question* create(float delay = 0) { return engine::createWith<Question>(delay); }
  bool init(float delay) {
    setDelay(delay);
    if (!BaseDialog::init()) return false;
    auto* yes = engine::Panel::create({200, 100});
    yes->setPosition(windowCentre());
    content()->addChild(yes, 0, "yes");
    Ui(content()).onClick("yes", [this] {
      ++*confirmed;
      closeLayer();
    });
    return true;
  }
  void initEvt() override {
    onEvent(Event::treeFruitChanged, [this](int value) { heard->push_back(value); });
  }
  using BaseDialog::backdrop;
  using BaseDialog::content;

  // Shared with the test, which reads the count after the dialog has been destroyed.
  const std::shared_ptr<int> confirmed = std::make_shared<int>();
  const std::shared_ptr<std::vector<int>> heard = std::make_shared<std::vector<int>>();
};

TEST(BaseDialog, ADoubleTapConfirmsOnceAndLateAnswersFindItClosed) {
  play([](Player& player) {
    Question* dialog = player.open(Question::create());
    const auto confirmed = dialog->confirmed;
    std::vector<bool> closings;
    dialog->setCloseFunc([&](bool accepted) { closings.push_back(accepted); });
    int answers = 0;
    // The wrapper lets an answer through only while the dialog is open. 1 arrives in time, 10
    // during the closing and 100 after it, so the sum stays 1 and not 111.
    const auto answer = dialog->whileOpen([&](int count) { answers += count; });
    answer(1);

    player.tap("yes");
    player.tapAt(windowCentre());
    answer(10);
    player.waitUntilGone<Question>(0.3f);
    answer(100);
    EXPECT_EQ(*confirmed, 1);
    EXPECT_EQ(answers, 1);
    EXPECT_THAT(closings, ElementsAre(false));
  });
}

TEST(BaseDialog, ADelayedOneOpensLateOrNotAtAllOnceClosed) {
  play([](Player& player) {
    Question* opens = Question::create(0.5f);
    Question* closed = Question::create(0.1f);
    EvtLayer::addToScene(opens, 1, 0);
    EvtLayer::addToScene(closed, 1, 0);
    // Closed before its 0.1 seconds are over, so at 0.25 seconds it must still be at scale 0. The
    // other one waits until 0.5 and is fully open at 0.85.
    closed->closeLayer();
    player.wait(0.25f);
    EXPECT_EQ(closed->content()->scale(), 0);
    EXPECT_EQ(opens->content()->scale(), 0);
    EXPECT_EQ(opens->backdrop()->opacity(), 0);
    player.wait(0.6f);
    EXPECT_EQ(opens->content()->scale(), 1);
    EXPECT_EQ(opens->backdrop()->opacity(), 178);
  });
}

TEST(BaseDialog, TheBannerGoesWithTheLastOne) {
  play([](Player& player) {
    Question* first = player.open(Question::create());
    Question* second = player.open(Question::create());
    EXPECT_EQ(BaseDialog::dialogCounts, 2);
    EXPECT_FALSE(phone::calls("openAd").empty());
    // One dialog is left, so the count is 1 and the banner stays. It closes when the first one
    // goes too and the count falls to 0.
    second->removeFromParent();
    EXPECT_FALSE(player.hasLogged("banner -----------  close"));
    first->removeFromParent();
    player.frame(2);
    EXPECT_FALSE(phone::calls("closeAd").empty());
    EXPECT_EQ(BaseDialog::dialogCounts, 0);
  });
}

TEST(EvtLayer, HearsEventsFromInitToCleanUpAlsoWhileCovered) {
  play([](Player& player) {
    // Held keeps the dialog alive after its removal, so that -3 could reach it if it were still
    // listening. -1 comes before it is opened, which shows that creating it is enough to hear
    // events.
    const engine::Held<Question> dialog = Question::create();
    const auto raise = [](int value) { Logic::getInstance()->dispatchEvent(Event::treeFruitChanged, value); };
    raise(-1);
    player.open(dialog.get());
    SceneManager::getInstance()->pushScene(createMeadow(), kSceneLevel);
    player.frame(2);
    raise(-2);
    dialog->removeFromParent();
    raise(-3);
    std::erase_if(*dialog->heard, [](int value) { return value >= 0; });  // the game's own
    EXPECT_THAT(*dialog->heard, ElementsAre(-1, -2));
  });
}

TEST(Ui, AMissingNodeIsLoggedWithItsFileAndDoesNoHarm) {
  play([](Player& player) {
    player.expectLog("ui/mrzs.csb");
    const Ui ui = Ui::load("ui/mrzs", player.scene());
    ui.setText("nothing", "x");
    // The node exists but is no button, and the call still returns something that can be used.
    // tryFind is the lookup that answers with null.
    ui.button("msg_1")->setEnabled(false);
    EXPECT_TRUE(player.hasLogged("ui/mrzs.csb has no node \"nothing\""));
    EXPECT_TRUE(player.hasLogged("\"msg_1\" is of another kind"));
    EXPECT_EQ(ui.tryFind("nothing"), nullptr);
  });
}

}  // namespace
