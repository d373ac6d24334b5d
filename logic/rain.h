#pragma once

class Logic;

// Rain falls on the tree drop by drop, while the server counts it at once. With the server's number that
// count is over; the rain itself, with its lightning, goes on.
void stopCountingRain(Logic& logic);
