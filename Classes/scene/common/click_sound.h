#pragma once

#include "Classes/audio/audio.h"
#include "engine/widgets/widget.h"

// From now on every click on a widget sounds, as its mark says.
inline void installClickSound() {
  engine::Widget::setCommonClick([](engine::Widget*, int mark) { audio_touch(mark); });
}
