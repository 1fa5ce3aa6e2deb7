#pragma once

// Gives the lower folders the player, and the caches what is forgotten on the way to the title. Once, at start.
void ConnectPlayer();
