#pragma once

#include <gtest/gtest.h>
#include <pthread.h>

// While this lives, the system refuses to start a thread: there is no room for its stack.
class NoThreads {
 public:
  NoThreads() {
    constexpr size_t kTooLarge = size_t{1} << 60;
    pthread_getattr_default_np(&usual_);
    pthread_attr_t attributes;
    pthread_getattr_default_np(&attributes);
    pthread_attr_setstacksize(&attributes, kTooLarge);
    EXPECT_EQ(pthread_setattr_default_np(&attributes), 0);
    pthread_attr_destroy(&attributes);
  }
  ~NoThreads() {
    pthread_setattr_default_np(&usual_);
    pthread_attr_destroy(&usual_);
  }
  NoThreads(const NoThreads&) = delete;
  NoThreads& operator=(const NoThreads&) = delete;

 private:
  pthread_attr_t usual_;
};
