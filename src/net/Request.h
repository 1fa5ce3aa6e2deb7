#pragma once
// One call of the game server.
//
//   auto request = ApiClient::Instance().MakeRequest<ResHome>({.subRev = 3});      // the fields of ResHome::Takes
//   request->DoRetry = true;
//   auto [isError, home] = co_await request->ConnectAsync();
//   if (isError) co_return;                     // the player has been told
//
// A request that has been sent finishes, with its dialogs, also when whoever sent it is gone. A reply that is empty,
// broken off, unreadable or not signed by the server counts as a failed connection. A deed (net/messages/Message.h) is sent
// again, as the same one, until its answer comes; a refusal then leaves the player where she is.
#include "ApiLocalTest.h"
#include "Params.h"
#include "engine/net/Http.h"
#include "engine/scene/ui/EventList.h"
#include "foundation/Basics.h"
#include "foundation/text/MessageID.h"
#include "ResponseTop.h"

namespace Orrery::Network {

// What the player notices while a request is under way.
struct ConnectOptions {
  bool isShowConnectingIcon = true, isInputBlock = true;
};

// What was sent last by a request that IsKept; none when its answer has come, or another one was sent.
std::optional<DefaultParam> UnheardParam(std::string_view apiName);

class RequestBase : public std::enable_shared_from_this<RequestBase> {
public:
  virtual ~RequestBase() = default;
  RequestBase(const RequestBase&) = delete;

  // A failed connection tells the player and tries again, without limit. An error then leads to the title.
  bool DoRetry = false;
  // The player must not miss the answer: when the game ends before it has come, ApiClient::MakeUnheardRequest asks for it again.
  bool IsKept = false;
  void Keep() const;                             // the same from now on, before it is sent
  EventList<const Error&> OnError;               // errors that somebody must tell the player
  // Tells them instead of the usual notice; without a handler nobody does.
  void OnRefusal(std::function<void(const Error&)> tell = {}) {
    OnError.Remove(DefaultError);
    if (tell) OnError.Add(std::move(tell));
  }
  static constexpr int defaultErrorKey = 0;
  static constexpr const void* DefaultError = &defaultErrorKey;
  void ShowError(const Error& error);            // what DefaultError does
  EventList<> OnGotoDownload;                    // the player is taken to the download scene

  void SetBinaryFile(std::string fieldName, std::string fileName, Bytes contents) {
    file = HttpFile{std::move(fieldName), std::move(fileName), std::move(contents)};
  }

protected:
  RequestBase(std::string url, DefaultParam param, std::string signatureKey, bool isDeed);
  // Until there is a reply to work with; throws CompleteException when the player has been told that there is none.
  Task<> SendAsync(ConnectOptions options);
  // An answer that was never asked for; false when the player has been told that it is none.
  Task<bool> TakeAsync(ResponseEnvelope* envelope, ConnectOptions options);
  void onConnectError(MessageID problem = MessageID::ConnectionErrorCommonMessage);

  // The reply, as the one who knows its type reads it.
  virtual ResponseEnvelope* Parse(std::string text) = 0;       // none: unreadable
  virtual const NormalError* ModelError() const = 0;
  virtual bool IsValid(std::string_view sigKey) const = 0;
  virtual void Prepare() {}                                    // before each sending
  virtual Task<bool> RetryAsync();                             // the connection failed: whether to send again

  DefaultParam param;
  std::string signatureKey;

private:
  Task<bool> CheckAsync(ResponseEnvelope& envelope);           // false: it is not the server's
  Task<> CheckRevisionAsync(const ResponseEnvelope& envelope);
  void HandleGeneralError(const Error& error);
  std::string url;
  bool isDeed;
  int failures = 0;
  std::optional<HttpFile> file;
};

template<class T> struct Answer {
  bool isError = true;
  std::optional<T> model;
};

template<class T> class Request : public RequestBase {
public:
  Request(std::string url, DefaultParam param, std::string signatureKey)
    : RequestBase(std::move(url), std::move(param), std::move(signatureKey), T::IsDeed) {}
  EventList<const std::optional<T>&> OnSuccess;

  // A model is there unless the server sent none.
  Task<Answer<T>> ConnectAsync(ConnectOptions options = {}) {
    TaskSource<Answer<T>> answer;
    Forget(Run(Self(), options, answer));
    return Wait(answer);
  }
  // Once there is an answer: the server has carried it out, or refused it for good.
  bool IsSettled() const { return reply && !reply->error && IsValid(signatureKey); }
  // The older form: tells OnSuccess.
  void OldConnect(ConnectOptions options = {}) {
    auto tell = [](std::shared_ptr<Request> self, Task<Answer<T>> task) -> Task<> {
      auto answer = co_await task;
      if (!answer.isError) self->OnSuccess.Invoke(answer.model);
    };
    Forget(tell(Self(), ConnectAsync(options)));
  }

  // For development: the answer stands in a file, and goes the way of the server's. None when there is no such file.
  Task<std::optional<T>> GetDebugResponseAsync(ConnectOptions options = {}) {
    auto [model, top] = ApiLocalTest<T>::GetDebugResponse("ApiTest/" + std::string(T::ApiName));
    reply = std::move(top);
    if (model && !co_await TakeAsync(reply.get(), options)) model.reset();
    co_return std::move(model);
  }

protected:
  virtual Task<std::optional<T>> PollAsync(ConnectOptions options) {
    co_await SendAsync(options);
    co_return std::move(reply->Model);
  }
  ResponseEnvelope* Parse(std::string text) override { return (reply = ResponseTop<T>::Parse(std::move(text))).get(); }
  const NormalError* ModelError() const override {
    return reply->Model && reply->Model->normalError ? &*reply->Model->normalError : nullptr;
  }
  bool IsValid(std::string_view sigKey) const override { return reply->IsValidResponse(sigKey); }

private:
  std::shared_ptr<Request> Self() { return std::static_pointer_cast<Request>(shared_from_this()); }
  static Task<> Run(std::shared_ptr<Request> self, ConnectOptions options, TaskSource<Answer<T>> answer) {
    try {
      answer.Set({false, co_await self->PollAsync(options)});
    } catch (const CompleteException&) { answer.Set({}); } catch (...) {
      answer.Fail(std::current_exception());
    }
  }
  static Task<Answer<T>> Wait(TaskSource<Answer<T>> answer) { co_return co_await answer; }
  std::unique_ptr<ResponseTop<T>> reply;
};

}
