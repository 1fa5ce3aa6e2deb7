/*
 * Holds the definitions that match the DECLARE_RECORD lines of Sync.h.
 */
#include "Sync.h"

DEFINE_MESSAGE(ResSyncOther)
DEFINE_MESSAGE(ResSyncOption)
DEFINE_MESSAGE(ResSyncCard)
DEFINE_MESSAGE(ResSyncScenario)
DEFINE_MESSAGE(ResSyncMusic)
DEFINE_MESSAGE(ResSyncEvent)
