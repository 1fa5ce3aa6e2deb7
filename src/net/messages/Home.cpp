/*
 * Applies DEFINE_MESSAGE to the nine responses of Home.h, one line for each.
 */
#include "Home.h"

DEFINE_MESSAGE(ResHome)
DEFINE_MESSAGE(ResHomeInformation)
DEFINE_MESSAGE(ResHomeCustom)
DEFINE_MESSAGE(ResHomeCustomResult)
DEFINE_MESSAGE(ResMail)
DEFINE_MESSAGE(ResMailRead)
DEFINE_MESSAGE(ResLibraryMain)
DEFINE_MESSAGE(ResImage)
DEFINE_MESSAGE(ResOnDemandDownloadInfo)
