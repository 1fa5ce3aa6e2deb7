/*
 * Fills the envelope and the model from one JSON reply, sets the game clock by it, and works out
 * the signature such a reply should carry. Reading keeps the list of members as they stood in the
 * text, and signing goes through that list instead of the parsed fields, so a member that no field
 * knows is signed too. Reading therefore has to come before any signature check.
 */
#include "ResponseTop.h"
#include "ApiClient.h"
#include "Signature.h"
#include "engine/json/JsonText.h"
#include "foundation/Utility.h"
#include "storage/Revision.h"
#include <algorithm>

namespace Orrery::Network {

bool ResponseEnvelope::Read(std::string reply, std::string_view modelKey, const std::function<Engine::JsonPlace()>& makeModel) {
  text = std::move(reply);
  auto& record = Engine::RecordOf<ResponseEnvelope>();
  auto read = Engine::ReadJsonMembers(text, [&](std::string_view key) {
    if (key == modelKey) return makeModel();
    auto field = record.Find(key);
    return field ? Engine::JsonPlace{&field->type(), field->In(this)} : Engine::JsonPlace{};
  });
  if (!read) return false;
  members = std::move(*read);
  Common::Utility::SetUnixTime(ts, rts);  // whatever else the reply says
  return true;
}

void ResponseEnvelope::Describe(Engine::Json& reply) {
  auto& revision = OvoSystem::Resource::Revision::Instance();
  reply.Set("ts", Common::Utility::GetUnixTime())
    .Set("rts", Common::Utility::GetUnixTime({.useRealTime = true}))
    .Set("pid", ApiClient::Instance().UserId());
  reply.Set("rev", revision.Resource()).Set("masterRev", revision.Master());
}

// Alphabetical without regard to case; otherwise as they came.
static bool Before(const Engine::JsonMember* a, const Engine::JsonMember* b) {
  auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
  auto [x, y] = std::ranges::mismatch(a->key, b->key, {}, lower, lower);
  // Reached when one key ran out: the shorter goes first, so "rev" stands before "revision". Keys
  // that differ in case at most are ordered by their address in `members`, which keeps the order
  // of arrival although the sort itself is not stable.
  if (x == a->key.end() || y == b->key.end()) return x != a->key.end() || y != b->key.end() ? x == a->key.end() : a < b;
  return lower(*x) < lower(*y);
}

std::optional<std::string> ResponseEnvelope::SignatureOf(std::string_view apiName, std::string_view sigKey) const {
  std::vector<const Engine::JsonMember*> sorted;
  for (auto& member : members)
    if (member.key != "sig") sorted.push_back(&member);
  std::ranges::sort(sorted, Before);

  auto hmac = NetworkUtil::GetHMACSHA1(sigKey);
  NetworkUtil::Signer signer(hmac);
  signer.Add(apiName);
  // Members rev 3 and pid 7 under the name x are signed as x?pid=7&rev=3, and all of it is escaped
  // by the signer.
  char between = '?';
  for (auto member : sorted) {
    signer.Add({&between, 1});
    between = '&';
    signer.Add(member->key);
    signer.Add("=");
    auto value = member->text;
    // One null member leaves the whole reply without a signature, so IsSigned answers false.
    if (value == "null") return {};  // has no text to sign
    if (value == "true" || value == "false") signer.Add(value == "true" ? "1" : "0");
    else if (value.find_first_not_of("+-.0123456789eE") == value.npos && value.find_first_of(".eE") != value.npos)
      signer.Add(Engine::JsonText::GeneralNumber(Engine::Json::ParseAny(value)->Number()));
    else if (member->standsAsWritten) signer.Add(value);
    else Engine::RewriteJson(value, [&](std::string_view piece) { signer.Add(piece); });
  }
  return signer.Finish();
}

bool ResponseEnvelope::IsSigned(std::string_view apiName, std::string_view sigKey) const {
  auto expected = SignatureOf(apiName, sigKey);
  return expected && Engine::EqualSecrets(Engine::AsBytes(*expected), Engine::AsBytes(sig));
}

}
