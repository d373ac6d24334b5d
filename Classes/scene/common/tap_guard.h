#pragma once

// Keeps a double tap from opening two dialogs or paying twice. All buttons that ask share one guard: a tap
// that passes shuts it for a second.
bool passesTapGuard();
