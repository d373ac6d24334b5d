#pragma once

#include <atomic>
#include <initializer_list>
#include <optional>
#include <string>
#include <unordered_map>
#include <variant>
#include <vector>

// For writing signatures: "(" JAVA_TEXT JAVA_MAP "I)V"
#define JAVA_TEXT "Ljava/lang/String;"
#define JAVA_MAP "Ljava/util/HashMap;"

namespace pelora {

using TextMap = std::unordered_map<std::string, std::string>;

// A static method of a bridge class.
struct JavaMethod {
  const char* name;
  const char* signature;
  const char* logName = nullptr;  // what JavaBridge::log() calls it
};

// One argument, of the type that the method's signature has at its place. It only refers to texts,
// lists and maps, so it lives no longer than the call.
struct JavaArgument {
  JavaArgument(bool flag) : value(flag) {}
  JavaArgument(int number) : value(number) {}
  JavaArgument(double number) : value(number) {}
  JavaArgument(const char* text) : value(text) {}  // null stays null
  JavaArgument(const std::string& text) : value(&text) {}
  JavaArgument(const std::vector<std::string>& texts) : value(&texts) {}  // String[]
  JavaArgument(const TextMap& map) : value(&map) {}

  std::variant<bool, int, double, const char*, const std::string*, const std::vector<std::string>*,
               const TextMap*>
      value;
};

// A service's class on the Java side. It is found once, on a thread that knows the app's classes,
// and can then be called from any thread; for a single call java_call.h will do. Keep one for the
// life of the process:
//
//   constinit JavaBridge bridge("com/maker/PayNative", "PayLog");
//   constexpr JavaMethod openMarket{"openMarket", "(" JAVA_TEXT ")Z", "jmethodID_openMarket"};
//   if (bridge.connect()) bridge.log({&openMarket});
//   bridge.call<bool>(openMarket, {package});
class JavaBridge {
 public:
  constexpr JavaBridge(const char* className, const char* logTag) : className_(className), logTag_(logTag) {}

  // Finds the class under either of its names. False without Java and in a build without it.
  bool connect();
  bool isConnected() const { return class_ != nullptr; }
  bool has(const JavaMethod& method) const;

  // Lines of the form "<name> = %p", which tell at the start what a build lacks.
  void logClass(const char* logName) const;
  void log(std::initializer_list<const JavaMethod*> methods) const;

  // Result is void, bool, int, std::string or std::optional<TextMap>. Before connect(), and when
  // the method is missing, throws or returns null, it is false, 0, "" or nothing.
  template <class Result = void>
  Result call(const JavaMethod& method, std::initializer_list<JavaArgument> arguments = {}) const;

 private:
  const char* className_;
  const char* logTag_;
  std::atomic<void*> class_{nullptr};  // a global reference
};

}  // namespace pelora
