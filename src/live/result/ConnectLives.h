#pragma once
// Tells the stage where a live that was given up leads back to. At start, once.
void ConnectLives();
