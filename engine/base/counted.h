#pragma once

#include <atomic>
#include <new>
#include <string>
#include <utility>

namespace engine {

// Base of everything that is shared by counting: nodes, actions, tiles, records, replies.
//
// A new object has count 1 and belongs to its maker. retain() adds a holder, release() takes
// one away and deletes the object when none is left. Both may be called on any thread.
//
// Counted objects may also live by value (members, elements of vectors): a copy is an object
// of its own with count 1, an assignment leaves both counts alone, and plain delete works
// whatever the count is.
class Counted {
 public:
  Counted() noexcept = default;
  Counted(const Counted&) noexcept {}
  Counted& operator=(const Counted&) noexcept { return *this; }
  virtual ~Counted() = default;

  void retain() const noexcept { count_.fetch_add(1, std::memory_order_relaxed); }
  void release() const noexcept;

  // Gives up one reference at the end of the running frame. Engine thread only.
  void autorelease() const;

  int referenceCount() const noexcept { return count_.load(std::memory_order_relaxed); }

 private:
  mutable std::atomic<int> count_{1};
};

// Step 9 of each frame: takes the references that autorelease() promised to take, also those
// promised meanwhile.
void drainAutoreleased();

// Holds one reference for as long as it lives. Lists and maps of counted objects are lists and
// maps of Held, so they hold what they contain, also when copied.
template <class T>
class Held {
 public:
  Held() noexcept = default;
  Held(std::nullptr_t) noexcept {}
  Held(T* object) noexcept : object_(object) {
    if (object_) object_->retain();
  }
  Held(const Held& other) noexcept : Held(other.object_) {}
  template <class U>
  Held(const Held<U>& other) noexcept : Held(other.get()) {}
  Held(Held&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
  Held& operator=(Held other) noexcept {
    std::swap(object_, other.object_);
    return *this;
  }
  ~Held() {
    if (object_) object_->release();
  }

  // Takes over the reference that the maker of a new object has: Held<T>::adopt(new T).
  static Held adopt(T* object) noexcept {
    Held held;
    held.object_ = object;
    return held;
  }

  T* get() const noexcept { return object_; }
  T* operator->() const noexcept { return object_; }
  T& operator*() const noexcept { return *object_; }
  explicit operator bool() const noexcept { return object_ != nullptr; }
  friend bool operator==(const Held& a, const Held& b) noexcept { return a.object_ == b.object_; }
  friend bool operator==(const Held& a, const T* b) noexcept { return a.object_ == b; }

 private:
  T* object_ = nullptr;
};

// A value for places that take counted objects only, such as a node's user object.
template <class T>
struct CountedValue : Counted {
  static CountedValue* create(T value) {
    auto* object = new CountedValue;
    object->value = std::move(value);
    object->autorelease();
    return object;
  }
  T value{};
};
using CountedInteger = CountedValue<int>;
using CountedText = CountedValue<std::string>;

// What every static create function does: allocates without throwing, runs init with the given
// arguments and hands back an object that lives until the end of the frame unless somebody
// takes hold of it; null when there is no memory or init fails.
template <class T, class... Arguments>
T* createWith(Arguments&&... arguments) {
  T* object = new (std::nothrow) T;
  if (!object) return nullptr;
  if (!object->init(std::forward<Arguments>(arguments)...)) {
    delete object;
    return nullptr;
  }
  object->autorelease();
  return object;
}

}  // namespace engine
