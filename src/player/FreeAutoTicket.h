#pragma once
// The free auto ticket has a limit of its own: whoever would pass it is told, and gets none.
#include "RewardData.h"

namespace ReceiveRewardUseCase {

enum class MessageType { Received = 1, Purchased = 2 };
bool CheckReceiveFreeAutoTicket(const RewardData& reward, MessageType messageType);       // whether the reward may be taken

}
