/*
 * Names a dress's icon file by its id, padded to four digits.
 */
#include "LiveDressMaster.h"
#include "foundation/text/Format.h"

std::string LiveDressMaster::GetImageFileName() const { return Format("dress_icon_{0:D4}.png.enc", DressId); }
