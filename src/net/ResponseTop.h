#pragma once
// A whole reply: the envelope that all operations share, and the model of this one.
#include "net/messages/Message.h"
#include "net/messages/TickerInfo.h"

namespace NetworkModel {

struct Tutorial {
  RECORD(Tutorial, NoBase)
  FIELD(tutorialFlg, bool) = false;  // the player is in the tutorial
  FIELD(tutorialId, int64_t) = 0;
  RECORD_END
};

struct ForcePopupInfoNetworkModel {
  RECORD(ForcePopupInfoNetworkModel, NoBase)
  FIELD(id, int32_t) = 0;
  FIELD(title, std::string);
  FIELD(description, std::string);
  FIELD(imgPath, std::string);
  FIELD(sceneName, std::string);
  FIELD(url, std::string);
  FIELD(urlParam, std::string);
  FIELD(label, std::string);
  RECORD_END
};

}

namespace Orrery::Network {

struct ResponseEnvelope {
  RECORD(ResponseEnvelope, NoBase)
  FIELD(error, std::optional<Error>);
  FIELD(ts, int64_t) = 0;
  FIELD(rts, int64_t) = 0;
  FIELD(pid, int64_t) = 0;
  FIELD(rev, std::optional<int64_t>);
  FIELD(masterRev, std::optional<int64_t>);
  FIELD(sig, std::string);
  FIELD(tutorial, std::optional<NetworkModel::Tutorial>);
  FIELD(tickerInfoList, std::vector<TickerInfo>);
  FIELD(forcePopupList, std::optional<std::vector<NetworkModel::ForcePopupInfoNetworkModel>>);     // none: what is known stays
  RECORD_END

protected:
  // False when the text cannot be read. `model` is filled when the reply has `modelKey`; the answer says whether.
  bool Read(std::string reply, std::string_view modelKey, const std::function<Engine::JsonPlace()>& makeModel);
  static void Describe(Engine::Json& reply);      // clock, player and revisions as this device knows them
  // "sig" as the other members ask for it; none when they cannot be signed.
  std::optional<std::string> SignatureOf(std::string_view apiName, std::string_view sigKey) const;
  bool IsSigned(std::string_view apiName, std::string_view sigKey) const;

private:
  std::string text;
  std::vector<Engine::JsonMember> members;  // of the text
};

template<class T> class ResponseTop : public ResponseEnvelope {
public:
  std::optional<T> Model;  // none when the reply has no such key

  // None when the text cannot be read; JsonError when a value does not fit its field.
  static std::unique_ptr<ResponseTop> Parse(std::string text) {
    auto top = std::make_unique<ResponseTop>();
    auto makeModel = [&] { return Engine::JsonPlace{&Engine::TypeOf<T>(), &top->Model.emplace()}; };
    if (!top->Read(std::move(text), NetworkModel::ReplyKey(T::recordName), makeModel)) top.reset();
    return top;
  }
  // Replies of the title screen come before any key is known.
  bool IsValidResponse(std::string_view sigKey) const { return T::ApiName == "title/top" || IsSigned(T::ApiName, sigKey); }

  // For tests: a whole, signed reply around a model made on the device.
  void EditorOnlySetResponseTop(T model, std::string_view sigKey) {
    Engine::Json reply;
    Describe(reply);
    reply.Set(NetworkModel::ReplyKey(T::recordName), *Engine::Json::ParseAny(Engine::Json::Stringify(model, {.withoutNulls = true})));
    Read(Engine::Json::Stringify(reply), {}, [] { return Engine::JsonPlace{}; });
    sig = SignatureOf(T::ApiName, sigKey).value();
    Model = std::move(model);
  }
};

}
