/*
 * Empties SDL's event queue and turns each event into a call on the input, the text input, the
 * stage or the application. Mouse and finger positions both become shares of the window first and
 * then go through designPoint(), so they reach the input in the same units. The background state
 * is kept here, which lets several kinds of event report the same change. While an object lives it
 * also serves as the text input's keyboard switch, and its destructor takes that away.
 */
#include "engine/app/window_events.h"

#include <SDL.h>

#include <algorithm>

#include "engine/app/application.h"
#include "engine/app/overlay.h"
#include "engine/input/text_input.h"
#include "engine/input/touch.h"
#include "engine/sound/sound.h"
#include "engine/stage/stage.h"

namespace engine {
namespace {

constexpr int kMouseFinger = 0;

// A message takes the fingers that go down on it; one that was down before still ends its touch.
void touch(TouchPhase phase, int finger, Vec2 point) {
  // Only the start of a touch is held back; moves and ends go on to the input even while a message
  // is up.
  if (phase == TouchPhase::began && Overlay::get().hasMessage()) return Overlay::get().tapMessage();
  Input::get().touch(phase, finger, point);
}

void pasteFirstLine() {
  char* const copied = SDL_GetClipboardText();
  const std::string text = copied;
  // SDL hands over a buffer that the caller must free, hence the copy first.
  SDL_free(copied);
  // Without a line break find_first_of() gives npos, and substr() then takes the whole text.
  TextInput::get().insertText(text.substr(0, text.find_first_of("\r\n")));
}

}  // namespace

WindowEvents::WindowEvents(Screen& screen, Application& application)
    : screen_(screen), application_(application) {
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // a click that wakes the window is a tap, too
  TextInput::get().setKeyboard([](bool open) { open ? SDL_StartTextInput() : SDL_StopTextInput(); });
  // SDL may have text input switched on from the start, so it is stopped here unless a field is
  // already waiting for text.
  if (!TextInput::get().attached()) SDL_StopTextInput();
}

WindowEvents::~WindowEvents() { TextInput::get().setKeyboard(nullptr); }

bool WindowEvents::handle() {
  SDL_Event event;
  while (open_ && SDL_PollEvent(&event)) handle(event);
  return open_;
}

void WindowEvents::handle(const SDL_Event& event) {
  Input& input = Input::get();
  switch (event.type) {
    case SDL_QUIT:
      // Ends the loop in handle() as well: events still in the queue are not looked at any more.
      open_ = false;
      break;

    case SDL_WINDOWEVENT:
      switch (event.window.event) {
        case SDL_WINDOWEVENT_MINIMIZED:
          setBackground(true);
          break;
        case SDL_WINDOWEVENT_RESTORED:
          setBackground(false);
          break;
        default:
          break;
      }
      break;
    case SDL_APP_DIDENTERBACKGROUND:
      setBackground(true);
      break;
    case SDL_APP_DIDENTERFOREGROUND:
      setBackground(false);
      break;

    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      // SDL also makes mouse events out of touches. Those are dropped, since the finger events
      // below bring the same touch.
      if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) break;
      // Goes on only when the state changes: a second press, or a release without a press, would
      // break the pairs of began and ended.
      if (mouseDown_ == (event.type == SDL_MOUSEBUTTONDOWN)) break;
      mouseDown_ = !mouseDown_;
      touch(mouseDown_ ? TouchPhase::began : TouchPhase::ended, kMouseFinger,
            mousePoint(event.button.x, event.button.y));
      break;
    case SDL_MOUSEMOTION:
      // Moves count only while the button is down, as a finger has no position before it touches.
      if (event.motion.which == SDL_TOUCH_MOUSEID || !mouseDown_) break;
      touch(TouchPhase::moved, kMouseFinger, mousePoint(event.motion.x, event.motion.y));
      break;
    case SDL_MOUSEWHEEL:
      input.wheel(event.wheel.preciseY);
      break;

    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      const Vec2 point = designPoint({event.tfinger.x, event.tfinger.y});
      const int finger = fingerOf(event.tfinger.fingerId);
      touch(event.type == SDL_FINGERDOWN ? TouchPhase::began
            : event.type == SDL_FINGERUP ? TouchPhase::ended
                                         : TouchPhase::moved,
            finger, point);
      // Freed only after the end was passed on under this number. Finger 1 has place 0.
      if (event.type == SDL_FINGERUP) fingers_[static_cast<size_t>(finger - kMouseFinger - 1)] = -1;
      break;
    }

    case SDL_KEYDOWN:
    case SDL_KEYUP: {
      const bool pressed = event.type == SDL_KEYDOWN;
      const SDL_Keycode key = event.key.keysym.sym;
      // Held keys repeat: back is reported once for a press, while backspace below goes on
      // deleting.
      if ((key == SDLK_ESCAPE || key == SDLK_AC_BACK) && !event.key.repeat) input.key(kKeyBack, pressed);
      if (!pressed || !TextInput::get().attached()) break;
      if (key == SDLK_BACKSPACE) TextInput::get().deleteBackward();
      // SDL sends no text event for Return, so the line break is inserted here.
      if (key == SDLK_RETURN || key == SDLK_KP_ENTER) TextInput::get().insertText("\n");
      if (key == SDLK_v && (event.key.keysym.mod & KMOD_CTRL)) pasteFirstLine();
      break;
    }
    case SDL_TEXTINPUT:
      TextInput::get().insertText(event.text.text);
      break;

    default:
      break;
  }
}

void WindowEvents::setBackground(bool background) {
  // Minimising and entering the background may both be reported for one change; only the first has
  // an effect, so the application's calls come in turns.
  if (background == background_) return;
  background_ = background;
  sound::setHeld(background);
  if (background) {
    // Open touches are cancelled before the application hears of the background and the stage
    // pauses, so none is left hanging over the break.
    Input::get().cancelTouches();
    application_.enteredBackground();
    Stage::get().pause();
  } else {
    // The drawing context must be there again before the stage and the application go on.
    if (screen_.isContextLost()) screen_.renewContext();
    Stage::get().resume();
    application_.willEnterForeground();
  }
}

// Fingers are counted from 1, in the lowest free place.
int WindowEvents::fingerOf(int64_t id) {
  // A known id keeps its place, otherwise a free one is reused, and the list grows only when there
  // is none. With ids 70 and 80 as fingers 1 and 2, lifting 70 lets a new id 90 become 1 while 80
  // stays 2.
  auto place = std::find(fingers_.begin(), fingers_.end(), id);
  if (place == fingers_.end()) place = std::find(fingers_.begin(), fingers_.end(), -1);
  if (place == fingers_.end()) place = fingers_.insert(place, id);
  *place = id;
  return static_cast<int>(place - fingers_.begin()) + kMouseFinger + 1;
}

// The mouse counts in points of the desktop, of which each may be several pixels.
Vec2 WindowEvents::mousePoint(int x, int y) const {
  int width = 1, height = 1;
  // Position and window size are in the same desktop points, so the quotient is right at any pixel
  // density.
  SDL_GetWindowSize(screen_.window(), &width, &height);
  return designPoint({static_cast<float>(x) / static_cast<float>(width),
                      static_cast<float>(y) / static_cast<float>(height)});
}

Vec2 WindowEvents::designPoint(Vec2 share) const {
  const Size pixels = screen_.sizeInPixels(), frame = Stage::get().frameSize();
  const Rect area = screen_.stageArea();
  // Takes off the border beside the stage area, then scales to the frame. With 1000 pixels, an
  // area from 100 of width 800 and a frame of 400, share 0.5 gives (500 - 100) * 400 / 800 = 200,
  // the middle. Points on the border fall outside the frame.
  return Stage::get().designPoint({(share.x * pixels.width - area.x) * frame.width / area.width,
                                   (share.y * pixels.height - area.y) * frame.height / area.height});
}

}  // namespace engine
