#pragma once
#include <functional>
#include <string_view>

namespace Engine {

// Tells each place where a phrase of a Japanese text begins, in 16-bit units: 歌を|うたうね。 Lines read best when they break there.
// `torn` is what is better kept together, and yet better parted than any word: 懐中|電灯.
void FindPhrases(std::u16string_view text, const std::function<void(size_t place, bool torn)>& found);

}
