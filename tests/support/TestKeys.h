/*
 * Fills the build settings with a local server address and made-up keys, for tests whose code
 * reads them.
 */
#pragma once
#include "foundation/BuildSettings.h"

// Keys that belong to nobody.
inline void UseTestKeys() {
  Orrery::BuildSettings::Use({.serverUrl = "http://local/",
    .signingKey = "x",
    .accountKey = "0123456789abcdefghijklmn",
    .fileKey = "abcdefghijklmnop",
    .fileKey2 = "0123456789ABCDEF",
    .fileKey2Mask = "101112131415161718191a1b1c1d1e1f",
    .fileNameKey = "nameKeyNameKey16"});
}
