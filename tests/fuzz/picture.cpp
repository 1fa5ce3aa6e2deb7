// PNG and JPEG.
#include "Fuzz.h"
#include "engine/draw/Picture.h"

// The result is dropped; only coming back counts.
void Try(ByteView data) { DecodePicture(data); }
std::vector<Bytes> Seeds() { return {EncodePng(Picture(3, 2)), EncodePng(Picture(2, 2, 1))}; }
