#pragma once

// Whether memory that the game took is out of reach by now; the report goes to the error output. Only a build
// with sanitizers can tell, and only with ASAN_OPTIONS=detect_leaks=1, since Java's start turns that off.
bool hasLeaked();
