#pragma once
// What lies over each other on the present screen, though it wants to be read or touched: texts with letters that can't be seen, texts
// upon texts, buttons under something else. A line for each; none when all is in order. What is behind a popup doesn't count.
#include <string>
#include <vector>

namespace Engine {

std::vector<std::string> FindCovered();

}
