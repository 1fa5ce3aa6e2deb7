#pragma once
// What all of the server's own pages look like.
#include <string>
#include <string_view>

namespace Server {
std::string Html(std::string_view title, std::string_view body);
}
