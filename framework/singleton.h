#pragma once

// Gives a class its one instance, made on first use by whichever thread asks first. It is never
// destroyed: other threads may still read it while the process ends. The class derives from this
// with itself as the argument; tests may still make instances of their own.
template <class T>
class CSingleton {
 public:
  static T* getInstance() {
    static T& instance = *new T;
    return &instance;
  }
};
