#pragma once

namespace Engine {

// A crash says where it happened, by the names of the functions, before the process ends as it would have. Only functions
// that the program exports have names.
void TellCrashes();

}
