/*
 * Holds the definitions that match the DECLARE_RECORD lines of Replay.h.
 */
#include "Replay.h"

DEFINE_MESSAGE(ResReplayList)
DEFINE_MESSAGE(ResReplayDownload)
DEFINE_MESSAGE(ResReplayFavorite)
DEFINE_MESSAGE(ResReplayUpload)
