#pragma once

#include <memory>

#include "Classes/scene/common/evt_layer.h"

class AssetCheck;
namespace engine {
class Scene;
struct UpdateEvent;
}  // namespace engine

// The title (feng mian): the first screen of every launch, and the one to which the game returns when it must
// log in again. It brings the assets up to date, starts the central logic, preloads, and settles who logs in;
// LoadDataScene then takes over. README.md has the whole way.
class FmScene : public EvtLayer {
 public:
  // To be run as kSceneTitle. After a long time in the background everything starts and loads anew.
  static engine::Scene* createScene(bool fromResume);
  static FmScene* create() { return engine::createWith<FmScene>(); }
  FmScene();
  ~FmScene() override;
  bool init() override;
  void onEnter() override;
  void onExit() override;

  // --- The steps, in their order
  bool initAssets();  // whether an update runs; loading() follows either way
  void loading();
  // Logs in by itself where the player has no choice, else offers the buttons. A negative autoFail begins
  // as a guest.
  void login(bool forceButtons, int autoFail);
  void logining(int social);  // a mode of LoadDataScene, as is the next one's
  void splash(int mode);

  void stopLogin();          // back from logining() to the buttons
  static void logInAgain();  // back to login() from the loading page over the title, or from the way there
  static void onNotifyNoOpt(engine::Node* node);  // lets it pulse

  static inline bool firstIntoFm = true;  // the work that is done once is still to do

 private:
  // The moments at which the buttons come up.
  enum class Offer { first, afterStop, underLoadingPage };

  void initUI();
  void addPictures();
  void finishLoading();
  void bindButtons();
  void showButtons(Offer offer);
  void hideButtons();
  void showProgress(bool visible);
  void playLoginAnimation(int social);
  void endLoginAnimation(int social);
  engine::Node* buttonsParent() const { return ui_.find("btn_wxdl")->parent(); }

  // fm_scene_assets.cpp
  void addAssetsMenu();
  void assetsEventListener(const engine::UpdateEvent& event, bool isLast);
  void onAssetsLoadEnd();

  Ui ui_;
  int m_loginLayout = -1;  // the build's kind of social login; -1: it offers none
  int m_loginKind = -1;    // of the last tapped button; -1: the guest's, or none
  int m_loginStage = 1;    // above 1, the animation plays before the loading page
  bool m_isLogining = false;
  engine::Text* m_assetsLabel = nullptr;
  std::unique_ptr<AssetCheck> m_assetsCheck;
};
