#pragma once
// Gives the lower folders what lives know: songs as rewards, the trials of the settings, the way back out of a live. Once, at start.
void ConnectLives();
