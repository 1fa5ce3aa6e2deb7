#pragma once
// What all of the server's own pages look like.
#include <string>
#include <string_view>

namespace Server {

class Call;
std::string Html(std::string_view title, std::string_view body);
// Whether the player's own game opened the page, or the one at `path` whose links have led here. What the page itself has `added` is
// not signed.
bool IsFromPlayer(Call& call, std::string_view added, std::string_view path = {});
// With which links and forms of such a page say so again.
std::string SignedFields(const Call& call, std::string_view added);

}
