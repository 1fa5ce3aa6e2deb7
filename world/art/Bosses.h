#pragma once
// What the idols have to quiet in the raid: loudspeakers that have grown over everybody's heads, and shout.
#include "Canvas.h"

namespace World::Art {

inline constexpr int SpeakerCount = 6;
Canvas PaintSpeaker(int number, bool isCalm = false);          // from 1; 420 × 420
Canvas PaintSpeakerOnSand(int number);         // small and calm; 300 × 470, so that it stands before the words of a story
Canvas PaintSpeakerFace(int number);

}
