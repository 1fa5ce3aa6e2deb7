#pragma once
// Asks a room's question again and again, at most once a second, until the server says that everybody may move on.
//
//   auto waiting = ApiClient::Instance().MakeMultiPlayRequest<ResCoopLiveWait>(10);
//   waiting->WaitAction.Add([this](const ResCoopLiveWait& reply) { ShowMembers(reply); });
//   auto [isError, reply] = co_await waiting->ConnectAsync({.isShowConnectingIcon = false, .isInputBlock = false});
#include "Request.h"
#include "Signature.h"

namespace Orrery::Network {

// Timing and signing, the same for every question.
class PollPace {
public:
  PollPace(std::string_view apiName, std::string_view signatureKey, CommonParameters common, int maxRetryCount)
    : apiName(apiName), hmac(NetworkUtil::GetHMACSHA1(signatureKey)), common(std::move(common)), maxRetryCount(maxRetryCount) {}
  void Start(DefaultParam& param);               // adds what is common, a fresh time, and the signature
  void Stop();
  float ResponseTime() const;                    // seconds of the last or present poll
  Task<> WaitForSlotAsync();
  bool MayRetry() { return retryCount < maxRetryCount && ++retryCount; }

  std::string apiName;
  Engine::Hmac hmac;
  CommonParameters common;
  int maxRetryCount, retryCount = 0;             // failures in a row that nobody hears of
  double started = 0, duration = 0;
  bool isRunning = false;
  CancelSource source;
};

template<class T> class MultiPlayRequest : public Request<T> {
public:
  MultiPlayRequest(std::string url, typename T::Takes asked, std::string signatureKey, const CommonParameters& common, int maxRetryCount)
    : Request<T>(std::move(url), {}, signatureKey), Asked(std::move(asked)), pace(T::ApiName, signatureKey, common, maxRetryCount) {
    this->OnRefusal([this](const Error&) { pace.Stop(); });
  }

  typename T::Takes Asked;                       // as the next poll says it
  EventList<> ReconnectPreProcess;               // before every poll but the first
  EventList<const T&> WaitAction;                // every answer that does not let the room move on

  float GetResponseTime() const { return pace.ResponseTime(); }
  void MakeInfinityRetriable() { pace.maxRetryCount = std::numeric_limits<int>::max(); }
  // Ends when no poll is under way. Whoever awaits the polling is cancelled.
  Task<> StopAsync() {
    pace.source.Cancel();
    auto wait = [](
                  std::shared_ptr<RequestBase> self, PollPace* pace) -> Task<> { co_await WaitUntil([pace] { return !pace->isRunning; }); };
    return wait(this->shared_from_this(), &pace);
  }

protected:
  Task<std::optional<T>> PollAsync(ConnectOptions options) override {
    for (bool first = true;; first = false) {
      if (!first) {
        co_await pace.WaitForSlotAsync();
        ReconnectPreProcess.Invoke();
      }
      std::optional<T> answer;
      {
        struct Stopped {
          PollPace& pace;
          ~Stopped() { pace.Stop(); }
        } stopped{pace};
        answer = co_await Request<T>::PollAsync(options);
      }
      pace.source.Token().ThrowIfCanceled();
      pace.retryCount = 0;
      if (answer && answer->canMoveNextAction) co_return answer;
      if (answer) WaitAction.Invoke(*answer);
    }
  }
  void Prepare() override { pace.Start(this->param = ParamsOf(Asked)); }
  Task<bool> RetryAsync() override {
    pace.Stop();
    if (!pace.MayRetry()) co_return false;
    co_await pace.WaitForSlotAsync();
    ReconnectPreProcess.Invoke();
    co_return true;
  }

private:
  PollPace pace;
};

}
