#pragma once

#include <functional>
#include <string>

namespace pelora {

// The dialog for notice pages. Engine thread.
class WebDialog {
 public:
  static WebDialog* getInstance();

  // Fetches the page that belongs to the text, then reports whether that worked.
  virtual void preload(const std::string& text, const std::function<void(bool)>& callback);
  virtual void show() {}

 protected:
  ~WebDialog() = default;

 private:
  std::function<void(bool)> callback_;
};

// The phone's app has no such dialog: nothing is fetched or shown, and nobody is called back.
class WebDialogAndroid final : public WebDialog {};

}  // namespace pelora
