// The title's part in the asset update: its label, and what it tells the log and the statistics.
#include <algorithm>

#include "Classes/scene/entry/fm_scene.h"
#include "Classes/scene/update/asset_check.h"
#include "engine/base/log.h"
#include "engine/widgets/menu.h"
#include "logic/funnel_steps.h"
#include "logic/logic.h"

namespace {

using Kind = engine::UpdateEvent::Kind;

// Outlives the scene: a title that is built later hands AssetCheck the same count, and only a last
// failure in assetsEventListener() puts it back to 0.
int s_assetsFailCount = 0;
// Also kept across titles, so that "start" goes to the statistics once in a run of the app,
// however often the check is begun.
bool s_updateStartReported = false;

constexpr std::pair<Kind, const char*> kReports[] = {
    {Kind::manifestNotFetched, "ERROR_DOWNLOAD_MANIFEST"},
    {Kind::manifestUnreadable, "ERROR_PARSE_MANIFEST"},
    {Kind::upToDate, "alreadyup"},
    {Kind::assetFailed, "ERROR_UPDATING"},
    {Kind::finished, "successed"},
};

void report(const char* what) { Logic::getInstance()->up_click("update", what); }

engine::Text* createLabel() {
  auto* label = engine::Text::create(EvtLayer::getzhstr("assets_jcbb"), "黑体", 25);
  label->setName("assets_label");
  label->setOutline({31, 80, 12, 255}, 3);
  label->setPosition(centringOffset() + engine::Vec2{320, 60});
  return label;
}

}  // namespace

bool FmScene::initAssets() {
  Logic::getInstance()->eventTest(FunnelStep::updateStart, FunnelValue::none);
  m_assetsLabel = createLabel();
  addChild(m_assetsLabel, 1);

  // Needs m_assetsLabel, which is why the label is made before the check that calls this.
  const auto showProgress = [this](float percent) {
    m_assetsLabel->setText(getzhstr("assets_gxpz") + AssetCheck::percentText(percent));
    // std::exchange gives back the old value: false on the first progress, which reports, and true
    // on later ones, which don't.
    if (!std::exchange(s_updateStartReported, true)) report("start");
  };
  // The callbacks hold a bare pointer to this scene, which owns the check through m_assetsCheck.
  // Calling initAssets() again replaces the earlier check.
  m_assetsCheck = std::make_unique<AssetCheck>(
      "", s_assetsFailCount,
      AssetCheck::Listener{.ended = [this] { onAssetsLoadEnd(); },
                           .progressed = showProgress,
                           .heard = std::bind_front(&FmScene::assetsEventListener, this)});
  // Nothing is left to wait for when the check doesn't start, so the end is handled here. A caller
  // that gets false must not call loading() itself, for it has already run.
  if (!m_assetsCheck->start()) {
    onAssetsLoadEnd();
    return false;
  }
  report("check");
  return true;
}

void FmScene::assetsEventListener(const engine::UpdateEvent& event, bool isLast) {
  engine::log(engine::fillText("assetsEventListener{eventCode:%d,eventName:%s,eventMsg:%s}",
                               {event.kind, event.name(), event.message}));
  if (event.kind == Kind::manifestUnreadable) engine::log("Fail to download manifest file, update skipped.");
  if (event.kind == Kind::upToDate) engine::log("Update aleady up to date. " + event.message);

  // Kinds without an entry report nothing. Kind::failed is kept out of the table because it counts
  // only when isLast is set.
  for (const auto& [kind, label] : kReports)
    if (kind == event.kind) report(label);
  if (event.kind == Kind::failed && isLast) {
    s_assetsFailCount = 0;  // a later title tries twice again
    report("failed");
  }
}

void FmScene::onAssetsLoadEnd() {
  Logic::getInstance()->eventTest(FunnelStep::updateEnd, FunnelValue::none);
  m_assetsLabel->setVisible(false);
  loading();
}

void FmScene::addAssetsMenu() {
  engine::Menu* menu = engine::Menu::create();
  const auto add = [menu](const char* text, std::function<void()> choice) {
    // The handler runs after add() has returned, so it keeps copies of menu and choice. It hides
    // the menu after the choice, which therefore has to leave the menu in existence.
    auto* item = engine::MenuItem::createWithText(text, "", 32, [menu, choice](engine::MenuItem*) {
      choice();
      menu->setVisible(false);
    });
    menu->addChild(item, 0, text);
  };
  add("update Assets", [this] { initAssets(); });
  add("No update", [this] { loading(); });
  menu->stack(30);
  menu->setPosition(300, 300);
  addChild(menu, 1);
}
