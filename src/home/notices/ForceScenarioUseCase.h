#pragma once
// An episode that the server offers on the way home: played at once, after a question, or announced with a way to the list.
#include "home/HomeModel.h"

namespace ForceScenarioUseCase {
// Ends when the offer is over. What was played, declined or put off is not offered again.
Task<> PlayScenarioAndWaitFinishAsync(ovo::Home::ForceScenarioInfoModel info);
}
