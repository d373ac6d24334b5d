// The configurations, which are the app's own with this server's addresses added, and the reports.

#include <tinyxml2.h>

#include "host/server/sdk/routes.h"
#include "host/server/sdk/wire.h"

namespace host::sdk {
namespace {

using tinyxml2::XMLDocument;
using tinyxml2::XMLElement;

// Both paths are written into the promotion configuration and also served from the table below, so
// a change here moves both sides together.
constexpr const char* kShowPath = "/promotion/show";
constexpr const char* kClickPath = "/promotion/click";

// The element belongs to the document, which must outlive it. Text that doesn't parse, or has no
// root, gives status 500, since the app's file is at fault and not the request.
XMLElement& rootOf(XMLDocument& document, const std::string& text) {
  if (document.Parse(text.c_str()) != tinyxml2::XML_SUCCESS || !document.RootElement()) throw Status{500};
  return *document.RootElement();
}

// A missing child is appended empty, so callers can set a value whether or not the app's file has
// the element.
XMLElement& childOf(XMLElement& parent, const char* name) {
  XMLElement* child = parent.FirstChildElement(name);
  return child ? *child : *parent.InsertNewChildElement(name);
}

std::string print(const XMLDocument& document) {
  tinyxml2::XMLPrinter printer;
  document.Print(&printer);
  return printer.CStr();
}

// It names no "apiResp": the SDK would keep that beyond this run, and so beyond this port.
std::string channelConfiguration(Call& call) {
  // A text that could not be decrypted arrives empty, so it has no "pid" either and gets this
  // result code in a normal answer.
  if (!pairs(call.text).contains("pid")) return "<response><resultCode>1</resultCode></response>";
  XMLDocument document;
  XMLElement& response = rootOf(document, call.file("MMChnl.xml"));
  childOf(response, "resultCode").SetText(0);
  childOf(response, "adconfigUrl").SetText((call.address + SdkServer::adConfigPath).c_str());
  return print(document);
}

// The SDK applies no configuration without "md5".
std::string adConfiguration(Call& call) {
  // Malformed JSON throws here, which serve() also turns into status 400.
  if (!json::parse(call.text).contains("appid")) throw Status{400};
  const std::string text = call.file("ConfigAD.json");
  // The ordered kind keeps the members as the file has them, where plain json would sort them by
  // name.
  auto configuration = nlohmann::ordered_json::parse(text);
  if (configuration.contains("md5")) return text;
  // The sum is of the file's text as it was read, before this member is added.
  configuration["md5"] = md5(text);
  return configuration.dump();
}

// The posters stay the app's own, which has them in the words of each edition.
std::string promotionConfiguration(Call& call) {
  if (!pairs(call.text).contains("pid")) throw Status{400};
  XMLDocument document;
  XMLElement& root = rootOf(document, call.file("XYXConfig.xml"));
  for (XMLElement* ad = childOf(root, "adlist").FirstChildElement(); ad; ad = ad->NextSiblingElement()) {
    for (const char* file : {"icon", "plist"}) {
      // An "icon" of "promotion/a.png" becomes this server's address and "/promotion/a.png", which
      // promotionFile answers. The new text is complete before SetAttribute replaces the one that
      // name points to.
      if (const char* name = ad->Attribute(file)) ad->SetAttribute(file, (call.address + "/" + name).c_str());
    }
  }
  XMLElement& extras = childOf(root, "extraparam");
  childOf(extras, "adShow").SetText((call.address + kShowPath).c_str());
  childOf(extras, "adClick").SetText((call.address + kClickPath).c_str());
  return print(document);
}

std::string promotionFile(Call& call) {
  const std::string name = call.path.substr(std::string_view("/promotion/").size());
  constexpr const char* kAllowed = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_-.";
  // Without a slash or a leading dot, a name can't lead out of the promotion folder. The path
  // "/promotion/" alone leaves an empty name and gets 404 too.
  if (name.empty() || name[0] == '.' || name.find_first_not_of(kAllowed) != name.npos) throw Status{404};
  return call.file("promotion/" + name);
}

std::string adEvents(Call& call) {
  // Parsing without exceptions turns malformed text into a discarded value, which contains
  // nothing, so the answer is errCode 400 under HTTP status 200.
  const json report = json::parse(call.text, nullptr, false);
  const bool hasEvents = report.contains("events") && report["events"].is_array();
  return toText({{"errCode", hasEvents ? "200" : "400"}});
}

std::string noted(Call&) { return "ok"; }
std::string noUpdate(Call&) { return R"({"response":{}})"; }
std::string clock(Call& call) { return std::to_string(call.now); }

// The first match wins, so "/promotion/" must stay below the exact paths in that folder, or they
// would be looked up as files.
constexpr Route kRoutes[] = {
    {"GET", "/MmChnl/v18", Form::encryptedValue, channelConfiguration},
    {"GET", "/updateMminfo", Form::value, noted},
    {"POST", SdkServer::adConfigPath, Form::value, adConfiguration},
    {"GET", "/admsg/postpoint/v1", Form::value, noted},
    {"POST", "/v4/pushads", Form::body, adEvents},
    {"GET", SdkServer::promotionPath, Form::value, promotionConfiguration},
    {"GET", kShowPath, Form::query, noted},
    {"GET", kClickPath, Form::query, noted},
    {"GET", "/promotion/", Form::query, promotionFile},
    {"GET", "/upac/v1", Form::query, noUpdate},
    {"GET", "/getTime", Form::query, clock},
};

}  // namespace

std::span<const Route> configurationRoutes() { return kRoutes; }

}  // namespace host::sdk
