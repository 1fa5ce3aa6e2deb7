#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

namespace Engine {

// Where somebody who reads Japanese aloud might pause: 駅前の|パン屋さんの|列に|います。 The bytes at which each part begins, in
// order. Costs some microseconds for each line of text. Main thread.
std::vector<uint32_t> FindPauses(std::string_view text);

}
