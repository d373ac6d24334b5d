#pragma once

#include <string>
#include <unordered_map>

namespace pelora::share {

// These numbers cross to Java as they are; any other value may come or go too.
enum class SharePlatform { weChat = 1, facebook = 3 };
enum class ShareType { standard = 0 };

// What is shared, or with what somebody is invited. A named getter adds its key, empty, when it
// is missing, so that the key then goes to Java too.
class ShareInfo {
 public:
  using Params = std::unordered_map<std::string, std::string>;

  void platForm(SharePlatform platform);
  void shareType(ShareType type);
  void title(const std::string& value) { params_["title"] = value; }
  void site(const std::string& value) { params_["site"] = value; }
  void siteUrl(const std::string& value) { params_["siteUrl"] = value; }
  void text(const std::string& value) { params_["text"] = value; }
  void imagePath(const std::string& value) { params_["imagePath"] = value; }
  void imageUrl(const std::string& value) { params_["imageUrl"] = value; }
  void thumbImage(const std::string& value) { params_["thumbImage"] = value; }
  void url(const std::string& value) { params_["url"] = value; }
  void shareTo(const std::string& value) { params_["shareTo"] = value; }
  void action(const std::string& value) { params_["action"] = value; }
  void messageExt(const std::string& value) { params_["messageExt"] = value; }
  void tagName(const std::string& value) { params_["tagName"] = value; }

  SharePlatform getSharePlatform();
  ShareType getShareType();
  std::string getTitle() { return params_["title"]; }
  std::string getSite() { return params_["site"]; }
  std::string getSiteUrl() { return params_["siteUrl"]; }
  std::string getText() { return params_["text"]; }
  std::string getImagePath() { return params_["imagePath"]; }
  std::string getImageUrl() { return params_["imageUrl"]; }
  std::string getThumbImage() { return params_["thumbImage"]; }
  std::string getUrl() { return params_["url"]; }
  std::string getShareTo() { return params_["shareTo"]; }
  std::string getAction() { return params_["action"]; }
  std::string getMessageExt() { return params_["messageExt"]; }
  std::string getTagName() { return params_["tagName"]; }

  void setValue(const std::string& key, const std::string& value);  // a key that is there keeps its value
  std::string getValue(const std::string& key) const;               // adds nothing
  Params getParams() const { return params_; }

 private:
  Params params_{{"shareTo", "1"}, {"platform", "1"}, {"shareType", "0"}};
};

}  // namespace pelora::share
