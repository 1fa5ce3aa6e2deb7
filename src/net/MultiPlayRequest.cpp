/*
 * Paces and signs the polls of a room. Start completes the parameters and starts the clock, Stop
 * freezes the time the poll took, and WaitForSlotAsync holds the next poll back for what that time
 * leaves of a second.
 */
#include "MultiPlayRequest.h"
#include "foundation/Utility.h"

namespace Orrery::Network {

void PollPace::Start(DefaultParam& param) {
  param.AddParam(StringParam("ver", common.version, true));
  param.AddParam(StringParam("rev", common.rev));
  param.AddParam(StringParam("os", common.os));
  param.AddParam(StringParam("blt", common.build, true));
  param.AddParam(StringParam("device", common.device, true));
  param.AddParam(StringParam("platform", common.platform, true));
  param.AddParam(StringParam("osversion", common.osVersion, true));
  if (common.userId != -1) param.AddParam(StringParam("pid", common.userId));
  param.AddParam(StringParam("ts", Common::Utility::GetUnixTime()));
  // Comes last, since it signs all that was added before, the fresh time included.
  param.AddParam(StringParam("sig", NetworkUtil::MakeSignature(hmac, apiName + "?" + param.Signature())));
  started = Time::Seconds();
  isRunning = true;
}

void PollPace::Stop() {
  // Several paths stop the same poll; only the first call sets the duration.
  if (std::exchange(isRunning, false)) duration = Time::Seconds() - started;
}

float PollPace::ResponseTime() const { return static_cast<float>(isRunning ? Time::Seconds() - started : duration); }

// A poll starts at most once a second, counted from the start of the last one.
Task<> PollPace::WaitForSlotAsync() {
  auto token = source.Token();
  token.ThrowIfCanceled();
  // A poll that took 0.3 s leaves 0.7 s to wait; one of 1.4 s leaves nothing.
  double rest = 1 - std::min(1.0, static_cast<double>(ResponseTime()));
  if (rest >= 0.001) co_await Delay(rest, token);
}

}
