#pragma once
// The small jointed idols of the stage: each has a skeleton with her heads and hair, and dresses that fit any of them.
#include "world/art/Album.h"

namespace World::Stage {

// skeleton_II: bones, hair and a head for each mood. spine_II, for those who play in a band, takes less room.
Art::Painting MakePuppet(const Idol& idol, bool inBand = false);
// skeleton_att_DDDD_SS: everything from the neck down, on the same bones. The name is that of its files.
Art::Painting MakeDress(const std::string& name, const Art::Look& wearer, int dress);

// The numbers stand in the table of instruments.
enum class Instrument { Guitar = 1, Keyboard = 3, Drums = 4, Microphone = 5 };
inline constexpr Instrument instruments[]{Instrument::Guitar, Instrument::Keyboard, Instrument::Drums, Instrument::Microphone};
// spine_att_inst_T_0: what she has in her hands.
Art::Painting MakeWornInstrument(Instrument type);
// spine_inst_T_0: what stands before her.
Art::Painting MakeStandingInstrument(Instrument type);

}
