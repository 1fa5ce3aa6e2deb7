#pragma once
// The base of all messages of the game server. One header for each topic; a reply is declared as
//
//   struct ResMail : BaseResponse {
//     RESPONSE(ResMail, BaseResponse, "mail")
//     FIELD(list, std::vector<MailNetworkModel>);
//     RECORD_END
//   };
//
// and named again below it by DECLARE_RECORD and in the source file by DEFINE_MESSAGE, so that its description is
// compiled only there; shared records likewise. Records that may be absent are optional; lists only where an absent
// one means more than an empty one.
#include "engine/core/Handle.h"
#include "engine/json/Json.h"

namespace Orrery::Network {

using Engine::NoBase;

struct Error {
  RECORD(Error, NoBase)
  FIELD(errorCode, int64_t) = 0;
  FIELD(errorMessage, std::string);
  FIELD(toScene, std::string);    // a "sceneto" jump command
  FIELD(toWebView, std::string);
  FIELD(toUrl, std::string);      // for the external browser
  RECORD_END

  Error() = default;
  Error(int64_t code, std::string message) : errorCode(code), errorMessage(std::move(message)) {}
};

// General errors that the request client handles itself.
enum class ErrorCode : int32_t { VersionUp = 304, Maintenance = 305, InvalidAccount = 306, ForceReLogin = 308 };

// Ends a call whose failure has been reported.
struct CompleteException : Engine::QuietEnd {
  const char* what() const noexcept override { return "the request has failed and said so"; }
};

// An error that belongs to the model; replies name its members either way.
struct NormalError : Error {
  RECORD(NormalError, Error)
  FIELD_ALIAS(errorCode, "normalErrorCode")
  FIELD_ALIAS(errorMessage, "normalErrorMessage")
  RECORD_END
};

struct BaseResponse {
  RECORD(BaseResponse, NoBase)
  FIELD(normalError, std::optional<NormalError>);
  RECORD_END
};

// What a room is polled for until it lets everybody move on.
template<class T>
concept IMultiPlayResponse = requires(const T& response) {
  { response.canMoveNextAction } -> std::convertible_to<bool>;
};

}

namespace NetworkModel {

using Engine::NoBase;
using Engine::OrderedMap;
using Orrery::Network::BaseResponse;

std::string ReplyKey(std::string_view className);

struct Message {
  std::string_view apiName;
  std::string replyKey;
  const Engine::TypeInfo& (*type)();
};
// Every reply of the server by its path; none for an unknown one.
const Message* FindMessage(std::string_view apiName);
const std::vector<Message>& Messages();
bool Register(Message message);

}

#define RESPONSE(Type, Base, path)                                                                                                         \
  static constexpr std::string_view ApiName = path;                                                                                        \
  RECORD(Type, Base)
// The description of the record is compiled in one source file, the one with DEFINE_RECORD.
#define DECLARE_RECORD(Type) extern template const ::Engine::TypeInfo& ::Engine::TypeOf<::NetworkModel::Type>();
#define DEFINE_RECORD(Type) template const ::Engine::TypeInfo& ::Engine::TypeOf<::NetworkModel::Type>();
#define DEFINE_MESSAGE(Type)                                                                                                               \
  DEFINE_RECORD(Type)                                                                                                                      \
  static const bool registered##Type =                                                                                                     \
    ::NetworkModel::Register({::NetworkModel::Type::ApiName, ::NetworkModel::ReplyKey(#Type), &::Engine::TypeOf<::NetworkModel::Type>});
