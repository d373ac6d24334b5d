/*
 * Forks, runs a function in the child and turns the child's exit code or ending signal, all that
 * this code brings back from it, into a text for the parent.
 */
#include "tests/story/child_process.h"

#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstring>

namespace {

constexpr int kTestFailed = 3;  // the sanitizers end a process with 1

}  // namespace

std::string runInChild(const std::function<void()>& function) {
  // Output still buffered at the fork would be copied with the process and could be written twice.
  std::fflush(nullptr);
  const pid_t child = ::fork();
  if (child < 0) return std::string("did not start: ") + std::strerror(errno);
  if (child == 0) {
    ::prctl(PR_SET_PDEATHSIG, SIGKILL);
    function();
    leaveChild();
  }
  int status = 0;
  while (::waitpid(child, &status, 0) < 0 && errno == EINTR) continue;
  if (WIFSIGNALED(status)) return std::string("was ended by a signal: ") + ::strsignal(WTERMSIG(status));
  if (WEXITSTATUS(status) == 0) return "";
  return WEXITSTATUS(status) == kTestFailed ? "failed" : "crashed";
}

void leaveChild() {
  std::fflush(nullptr);
  const testing::UnitTest& tests = *testing::UnitTest::GetInstance();
  // Outside a running test there is no current test to ask, so the result of the whole run counts.
  const bool failed = tests.current_test_info() ? testing::Test::HasFailure() : tests.Failed();
  std::_Exit(failed ? kTestFailed : 0);
}
