/*
 * Registers the four lesson replies, so that FindMessage can look them up by path.
 */
#include "Lesson.h"

DEFINE_MESSAGE(ResLessonLevel)
DEFINE_MESSAGE(ResLessonSparkle)
DEFINE_MESSAGE(ResLessonEvolution)
DEFINE_MESSAGE(ResLessonPotential)
