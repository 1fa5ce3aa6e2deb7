/*
 * Holds the definitions for the three responses that Questionnaire.h declares.
 */
#include "Questionnaire.h"

DEFINE_MESSAGE(ResQuestionnaire)
DEFINE_MESSAGE(ResQuestionnaireAnswer)
DEFINE_MESSAGE(ResGeolocationResult)
