/*
 * Holds the definitions that match the DECLARE_RECORD lines at the end of Scenario.h.
 */
#include "Scenario.h"

DEFINE_MESSAGE(ResScenarioMain)
DEFINE_MESSAGE(ResScenarioRelease)
DEFINE_MESSAGE(ResScenarioResult)
DEFINE_MESSAGE(ResScenarioShared)
DEFINE_MESSAGE(ResScenarioInterrupt)
DEFINE_MESSAGE(ResScenarioResume)
DEFINE_MESSAGE(ResScoutBoard)
DEFINE_MESSAGE(ResScoutBoardNextStep)
