#pragma once
// Connects the stage with what comes after it: its result goes to the server, and the answer to the result screen.

// At start, once.
void ConnectLives();
