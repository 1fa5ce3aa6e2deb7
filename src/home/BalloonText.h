#pragma once
#include <string>

// A line that is too long for one row goes on after a pause in what she says.
std::string WithPause(std::string_view message);
