// ledger_story [FIRST LAST | LIFE]: plays the random lives of these seeds, or the one that is written out,
// such as "reply lost: harvest; harvest". What fails is shortened and printed.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <chrono>

#include "tests/ledger/trial.h"

namespace {

// Prints the messages of failed checks and nothing else. In faultOf's child process they become
// the report that is returned as the fault, and the flush gets them there even if the process ends
// abruptly.
class FailurePrinter : public testing::EmptyTestEventListener {
  void OnTestPartResult(const testing::TestPartResult& result) override {
    if (!result.failed()) return;
    std::printf("%s\n", result.message());
    std::fflush(stdout);
  }
};

bool isGood(const std::string& name, const Life& life) {
  const auto start = std::chrono::steady_clock::now();
  const std::string fault = faultOf(life);
  const std::chrono::duration<double> took = std::chrono::steady_clock::now() - start;
  std::printf("%s %s (%.1f s)\n", fault.empty() ? "ok    " : "FAILED", name.c_str(), took.count());
  if (fault.empty()) return true;
  std::printf("  %s\n", textOf(life).c_str());
  // This plays the life again and again. The fault printed below is that of the short life, which
  // may differ from the first.
  const Life shorter = shortened(life);
  std::printf("in short:\n  %s\n%s\n", textOf(shorter).c_str(), faultOf(shorter).c_str());
  return false;
}

}  // namespace

int main(int argc, char** argv) {
  std::setvbuf(stdout, nullptr, _IOLBF, 0);
  testing::InitGoogleMock(&argc, argv);
  testing::TestEventListeners& listeners = testing::UnitTest::GetInstance()->listeners();
  // Release hands the default printer back to the caller, who has to delete it; Append gives the
  // new one to gtest to own.
  delete listeners.Release(listeners.default_result_printer());
  listeners.Append(new FailurePrinter);

  // A single argument is read as a life even if it is a number, so seed 5 alone is asked for as "5
  // 5".
  if (argc == 2) return isGood("the life", lifeOf(argv[1])) ? EXIT_SUCCESS : EXIT_FAILURE;
  const unsigned first = argc > 1 ? std::stoul(argv[1]) : 1, last = argc > 2 ? std::stoul(argv[2]) : 12;
  int failed = 0;
  for (unsigned seed = first; seed <= last; ++seed)
    failed += !isGood("life " + std::to_string(seed), randomLife(seed));
  std::printf("%d of %u lives failed\n", failed, last - first + 1);
  return failed == 0 ? EXIT_SUCCESS : EXIT_FAILURE;
}
