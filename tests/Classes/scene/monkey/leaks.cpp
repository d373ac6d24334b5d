#include "tests/Classes/scene/monkey/leaks.h"

extern "C" [[gnu::weak]] int __lsan_do_recoverable_leak_check();

// Java keeps its own memory where the sanitizer doesn't look.
extern "C" [[gnu::used, gnu::visibility("default")]] const char* __lsan_default_suppressions() {
  return "leak:libjvm.so\nleak:libjava.so\nleak:libjimage.so\nleak:libzip.so\nleak:libnio.so\n";
}

bool hasLeaked() { return __lsan_do_recoverable_leak_check && __lsan_do_recoverable_leak_check() != 0; }
