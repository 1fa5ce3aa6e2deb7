#pragma once
// The base of all messages of the game server. One header for each topic; what a request takes stands before its reply:
//
//   struct ReqDormitoryRename {
//     RECORD(ReqDormitoryRename, NoBase)
//     FIELD(userDormitoryId, int64_t) = 0;
//     FIELD(name, std::string);
//     RECORD_END
//   };
//   struct ResDormitoryRename : BaseResponse {
//     RESPONSE(ResDormitoryRename, BaseResponse, "dormitory/rename")
//     using Takes = ReqDormitoryRename;                // without it the request takes nothing, or what the base takes
//     RECORD_END
//   };
//
// DEFINE_MESSAGE names the reply once more in the source file beside it. DECLARE_RECORD below a record, of messages and of what they
// share, only saves building time: its description is then compiled in that source alone. Records that may be absent are optional; lists only where an absent
// one means more than an empty one.
//
// Fields of a request: numbers, texts, lists of them, and what stands under "one field" below. A bool is sent as "True"
// or "False": what goes as 1 or 0 is an int32_t. An optional without a value, or with an empty list, is left out.
#include "engine/core/Handle.h"
#include "engine/json/Json.h"

namespace Orrery::Network {

using Engine::NoBase;

struct Error {
  RECORD(Error, NoBase)
  FIELD(errorCode, int64_t) = 0;
  FIELD(errorMessage, std::string);
  FIELD(toScene, std::string);  // a "sceneto" jump command
  FIELD(toWebView, std::string);
  FIELD(toUrl, std::string);  // for the external browser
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

struct NoParameters {
  RECORD(NoParameters, NoBase)
  RECORD_END
};

struct BaseResponse {
  using Takes = NoParameters;
  static constexpr bool IsDeed = false;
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
using Orrery::Network::NoParameters;

// ---- several values in one field of a request

// Numbers, joined by commas.
struct JoinedNumbers : std::vector<int64_t> {
  using vector::vector;
  JoinedNumbers(std::vector<int64_t> numbers = {}) : vector(std::move(numbers)) {}
  static bool FromText(JoinedNumbers& numbers, std::string_view text);
  std::string ToText() const;
};

// A number that is sent also when there is none, as an empty text.
struct NumberOrNothing : std::optional<int64_t> {
  using optional::optional;
  NumberOrNothing(std::optional<int64_t> number = {}) : optional(number) {}
  static bool FromText(NumberOrNothing& number, std::string_view text);
  std::string ToText() const { return *this ? std::to_string(**this) : std::string(); }
};

// The JSON of a record or list, and the same in Base64. Both are read either way.
bool ReadDocument(std::string_view text, const Engine::TypeInfo& type, void* value);
std::string ToBase64(std::string_view json);
template<class T> struct Document : T {
  Document() = default;
  Document(T value) : T(std::move(value)) {}
  static bool FromText(Document& document, std::string_view text) {
    return ReadDocument(text, Engine::TypeOf<T>(), static_cast<T*>(&document));
  }
  std::string ToText() const { return Engine::Json::Stringify(static_cast<const T&>(*this), {.unicodeEscapes = true}); }
};
template<class T> struct Base64Document : Document<T> {
  using Document<T>::Document;
  std::string ToText() const { return ToBase64(Document<T>::ToText()); }
};

// ---- all replies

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
// Of what costs, brings or changes something. The player must not miss the answer: it is asked for until it comes.
#define DEED(Type, Base, path)                                                                                                             \
  static constexpr bool IsDeed = true;                                                                                                     \
  RESPONSE(Type, Base, path)
// The description of the record is compiled in one source file, the one with DEFINE_RECORD.
#define DECLARE_RECORD(Type) extern template const ::Engine::TypeInfo& ::Engine::TypeOf<::NetworkModel::Type>();
#define DEFINE_RECORD(Type) template const ::Engine::TypeInfo& ::Engine::TypeOf<::NetworkModel::Type>();
#define DEFINE_MESSAGE(Type)                                                                                                               \
  DEFINE_RECORD(Type)                                                                                                                      \
  static const bool registered##Type =                                                                                                     \
    ::NetworkModel::Register({::NetworkModel::Type::ApiName, ::NetworkModel::ReplyKey(#Type), &::Engine::TypeOf<::NetworkModel::Type>});
