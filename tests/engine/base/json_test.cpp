/*
 * Feeds parseJson a table of texts and compares whether it returns 0, which counts as read, with
 * the flag beside each text.
 */
#include "engine/base/json.h"

#include <gtest/gtest.h>
#include <rapidjson/document.h>

namespace engine {
namespace {

TEST(Json, RefusesWhatWouldEndTheProcessAndNothingElse) {
  const std::pair<std::string, bool> cases[] = {
      {R"({"x":0.00000000001e-2147483639})", false},
      {R"([1E+99999999999])", false},
      {std::string(300'000, '['), false},
      {R"([1.5e-300, 2e0000000003, true, 12345678901])", true},
      {R"({"a\"1e-2147483639":"1e-2147483639"})", true},
  };
  for (const auto& [text, isRead] : cases) {
    rapidjson::Document document;
    // Only the first 50 characters are printed, since one case is 300,000 brackets long.
    EXPECT_EQ(parseJson(text, document) == 0, isRead) << text.substr(0, 50);
  }
}

}  // namespace
}  // namespace engine
