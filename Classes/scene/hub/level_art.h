#pragma once

// Lets go of the pictures and skeletons that only levels need, so that they take no memory on the map.
void freeLevelArt();
