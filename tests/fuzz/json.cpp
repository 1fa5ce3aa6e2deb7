// Replies, options, charts: texts from the server and from the disk.
#include "Fuzz.h"
#include "engine/json/Json.h"
#include "storage/SaveManager.h"

void Try(ByteView data) {
  auto text = AsText(data);
  try {
    if (auto any = Json::ParseAny(text)) Json::ParseAny(Json::Stringify(*any));
    Json::Parse<DeleteTargetJsonModel>(text);
  } catch (const JsonError&) {}
}
std::vector<Bytes> Seeds() {
  return {CopyBytes(AsBytes(R"({"ExpirableDatas":[{"Key":"a\u00e9","ExpirationTime":12},{}],"x":[1.5e3,true,null]})"))};
}
