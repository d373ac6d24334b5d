// stories [FEATURE...] [--gtest_filter=...]: a feature is a folder in tests/Classes/scene/; without one, all.
//
// Runs each test in a process of its own. A run of the game is a copy of that process, so no test may
// have left threads or singletons in it.

#include <fcntl.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <span>

#include "tests/story/child_process.h"

namespace {

class FailurePrinter : public testing::EmptyTestEventListener {
  void OnTestPartResult(const testing::TestPartResult& result) override {
    if (!result.failed()) return;
    std::printf("%s:%d: %s\n", result.file_name() ? result.file_name() : "", result.line_number(),
                result.message());
    std::fflush(stdout);
  }
};

bool belongsTo(const testing::TestInfo& test, std::span<char*> features) {
  const auto holdsIt = [file = std::string_view(test.file())](const std::string& feature) {
    return file.find("tests/Classes/scene/" + feature + "/") != file.npos;
  };
  return features.empty() || std::ranges::any_of(features, holdsIt);
}

// GoogleTest applies its filter only when it runs or lists the tests.
std::vector<std::string> chosenTests(std::span<char*> features) {
  const int output = ::dup(STDOUT_FILENO);
  const int nowhere = ::open("/dev/null", O_WRONLY);
  ::dup2(nowhere, STDOUT_FILENO);
  GTEST_FLAG_SET(list_tests, true);
  std::ignore = RUN_ALL_TESTS();
  GTEST_FLAG_SET(list_tests, false);
  ::dup2(output, STDOUT_FILENO);
  ::close(output);
  ::close(nowhere);

  std::vector<std::string> names;
  const testing::UnitTest& all = *testing::UnitTest::GetInstance();
  for (int s = 0; s < all.total_test_suite_count(); ++s) {
    const testing::TestSuite& suite = *all.GetTestSuite(s);
    for (int t = 0; t < suite.total_test_count(); ++t) {
      const testing::TestInfo& test = *suite.GetTestInfo(t);
      if (test.should_run() && belongsTo(test, features))
        names.push_back(std::string(suite.name()) + "." + test.name());
    }
  }
  return names;
}

}  // namespace

int main(int argc, char** argv) {
  testing::InitGoogleMock(&argc, argv);
  if (GTEST_FLAG_GET(list_tests)) return RUN_ALL_TESTS();
  testing::TestEventListeners& listeners = testing::UnitTest::GetInstance()->listeners();
  delete listeners.Release(listeners.default_result_printer());
  listeners.Append(new FailurePrinter);

  int passed = 0, failed = 0;
  for (const std::string& name : chosenTests({argv + 1, argv + argc})) {
    const auto start = std::chrono::steady_clock::now();
    const std::string ending = runInChild([&name] {
      GTEST_FLAG_SET(filter, name);
      std::ignore = RUN_ALL_TESTS();
    });
    const std::chrono::duration<double> took = std::chrono::steady_clock::now() - start;
    std::printf("%-8s %s (%.1f s)\n", ending.empty() ? "ok" : "FAILED", name.c_str(), took.count());
    ++(ending.empty() ? passed : failed);
  }
  std::printf("%d passed, %d failed\n", passed, failed);
  return failed == 0 && passed > 0 ? EXIT_SUCCESS : EXIT_FAILURE;
}
