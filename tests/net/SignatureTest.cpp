// The expected signatures come from vectors.sh beside this file.
#include "foundation/Utility.h"
#include "net/Params.h"
#include "net/Signature.h"
#include "net/messages/Home.h"
#include "net/ResponseTop.h"
#include <gtest/gtest.h>

using namespace Orrery::Network;

namespace {

// userId is left out, so the first form below carries no pid; the second case copies this set and
// fills it in.
const CommonParameters common{.version = "1.2.3",
  .os = "android",
  .build = "12 b",
  .device = "Pocket+ \"7\"",
  .platform = "PX/7",
  .osVersion = "14",
  .rev = 7,
  .masterRev = 8,
  .ts = 1700000000};

// Keeps the order and the repeated keys of FormFields, so comparing the text also catches a
// parameter that has moved.
std::string Form(const DefaultParam& set) {
  std::string text;
  for (auto& [key, value] : set.FormFields()) text += key + "=" + value + "\n";
  return text;
}

}

TEST(Params, AreSignedAsTheServerExpects) {
  // A list gives one "ids[]" line per element and a dictionary keeps its insertion order. An empty
  // list gives no line, but an empty optional still gives "none=".
  DefaultParam set{StringParam("text", "春の歌&改行"), ListParam("ids", std::vector<int64_t>{30, -1}),
    ListParam("unused", std::vector<std::string>{}), DictParam("stock", Engine::OrderedMap<int32_t, int64_t>{{5, 2}, {4, 1}}),
    StringParam("none", std::optional<int64_t>{}), StringParam("rate", 0.1f), StringParam("shared", true),
    StringParam("escaped", "!*'()~/", true)};
  // The common fields follow the set's own, and sig comes last, already percent-encoded: %2B and
  // %3D are the + and = of Base64.
  AddCommonParameters(set, "gacha/lottery", common, "base-key");
  EXPECT_EQ(Form(set),
    "text=春の歌&改行\nids[]=30\nids[]=-1\nstock[5]=2\nstock[4]=1\nnone=\nrate=0.1\nshared=True\nescaped=!*'()~/\n"
    "ver=1.2.3\nrev=7\nmasterRev=8\nts=1700000000\nos=android\nblt=12 b\ndevice=Pocket+ \"7\"\nplatform=PX/7\nosversion=14\n"
    "sig=GnsxT%2Bja6rBZHzHAakLwg1kORsA%3D\n");

  DefaultParam none;
  auto player = common;
  player.userId = 123;
  AddCommonParameters(none, "home", player, "base-key&0a1b-uuid");
  // The nine fields from ver to osversion take the indexes 0 to 8, which puts pid at 9.
  EXPECT_EQ(none.FormFields()[9], FormField("pid", "123"));
  EXPECT_EQ(none.FormFields().back(), FormField("sig", "14aUaOQcehBq396OM5TBHoEfuTY%3D"));
}

TEST(Params, AreReplacedInPlaceAndQueriedInAlphabeticalOrder) {
  DefaultParam set{StringParam("b", 1), StringParam("C", "x y", true), ListParam("empty", std::vector<int>{}), StringParam("b", 2)};
  // With "b" there twice, an update replaces the first one and leaves the second; a key not yet
  // there, like "a", is added.
  set.UpdateParam(StringParam("b", 3));
  set.UpdateParam(StringParam("a", "x y"));
  // The query sorts without regard to case, drops the empty list and escapes just the value
  // flagged for it. The text to be signed sorts by bytes, so "C" precedes "a", keeps "[]" and
  // escapes nothing.
  EXPECT_EQ(set.Param(), "a=x y&b=3&b=2&C=x%20y&");
  EXPECT_EQ(set.Signature(), "C=x y&a=x y&b=3&b=2&empty=[]");
  set.RemoveParam("b");
  set.RemoveParam("unknown");
  set.Merge(DefaultParam{DictParam("map", Engine::OrderedMap<int, int>{})});
  EXPECT_EQ(set.Signature(), "C=x y&a=x y&b=2&empty=[]&map={}");
}

TEST(Signature, IsTheSameInOnePieceAndInMany) {
  // One repeat is 7 bytes, 3 for the character and 4 for the rest, so the pieces of 7 below never
  // cut a character.
  std::string text;
  while (text.size() < 100000) text += "歌(1)*";
  auto hmac = NetworkUtil::GetHMACSHA1("k");
  auto whole = NetworkUtil::MakeSignature("k", text);
  EXPECT_EQ(NetworkUtil::MakeSignature(hmac, text), whole);
  // The same hmac has already signed once above, so signing must leave nothing behind in it.
  NetworkUtil::Signer signer(hmac);
  for (size_t i = 0; i < text.size(); i += 7) signer.Add(std::string_view(text).substr(i, 7));
  EXPECT_EQ(signer.Finish(), whole);
  EXPECT_EQ(NetworkUtil::EscapeRfc3986("a-._~!*'()/ 歌"), "a-._~%21%2A%27%28%29%2F%20%E6%AD%8C");
}

TEST(Signature, DeciphersAccountTexts) {
  auto key = "abcdefghijklmnopqrstuvwx";
  // The key has 24 bytes, the vector 8 and the text two blocks of 8. The broken texts are too
  // short for a block, not hexadecimal, or one digit short.
  EXPECT_EQ(NetworkUtil::DecryptByTripleDES(key, "0102030405060708", "e9cc98d8b98dfbb7ec19510659efe82a"), "f3a1-uuid-0001");
  for (auto text : {"e95e", "xyz", "e9514feea4dfb32baf9deab765c3690"})
    EXPECT_ANY_THROW(NetworkUtil::DecryptByTripleDES(key, "0102030405060708", text)) << text;
  EXPECT_ANY_THROW(NetworkUtil::DecryptByTripleDES("short", "0102030405060708", "e9514feea4dfb32b"));
}

TEST(Reply, IsCheckedAgainstItsSignature) {
  using Top = ResponseTop<NetworkModel::ResHome>;
  std::string start = R"( {"sig":"GFxjo8EZPnacFA4CoU9tQiya1Nk%3D", "ts":1700000000, "rts":1700000001, "pid":123, "flag":true, "off":false,
    "label":"a\/b", "ratio":0.30000000000000004, "Count":3,)";
  std::string model = R"("home" : { "name" : "\u6b4c/\"♪\"\n", "rate":0.30000000000000004, "large":1e16, "list":[ ], "none":null,
    "open":true, "half":2.50, "whole":1.0e2 } })";
  auto top = Top::Parse(start + model);
  ASSERT_TRUE(top);
  EXPECT_TRUE(top->Model);
  EXPECT_EQ(top->ts, 1700000000);
  EXPECT_FALSE(top->rev);
  EXPECT_TRUE(top->IsValidResponse("base-key&0a1b-uuid"));
  EXPECT_FALSE(top->IsValidResponse("base-key"));
  // A member the client does not know still counts towards the signature, even when it is null.
  EXPECT_FALSE(Top::Parse(start + R"("extra":1,)" + model)->IsValidResponse("base-key&0a1b-uuid"));
  EXPECT_FALSE(Top::Parse(start + R"("extra":null,)" + model)->IsValidResponse("base-key&0a1b-uuid"));
  EXPECT_FALSE(Top::Parse(R"({"ts":1})")->IsValidResponse("base-key"));
}

TEST(Reply, KeepsErrorsApart) {
  using Top = ResponseTop<NetworkModel::ResHome>;
  auto top = Top::Parse(R"({"ts":1600000000,"rts":1600000500,"error":{"errorCode":305,"errorMessage":"休憩中","toWebView":"x"}})");
  ASSERT_TRUE(top && top->error);
  // Parsing a reply also sets the process-wide clocks: rts - ts = 1600000500 - 1600000000 = 500.
  EXPECT_EQ(Orrery::Common::Utility::GetUnixTime({.useRealTime = true}) - Orrery::Common::Utility::GetUnixTime(), 500);
  EXPECT_EQ(top->error->errorCode, 305);
  EXPECT_FALSE(top->Model);
  top = Top::Parse(R"({"home":{"normalError":{"normalErrorCode":7,"normalErrorMessage":"満員","errorMessage":"満員です"}}})");
  ASSERT_TRUE(top && top->Model && top->Model->normalError);
  EXPECT_EQ(top->Model->normalError->errorCode, 7);
  EXPECT_EQ(top->Model->normalError->errorMessage, "満員です");
  // Empty or cut-off text gives no result, whereas complete JSON of the wrong shape, or with a
  // number too large for its member, throws.
  EXPECT_FALSE(Top::Parse(""));
  EXPECT_FALSE(Top::Parse(R"({"ts":1,"home":{)"));
  EXPECT_THROW(Top::Parse("[]"), Engine::JsonError);
  EXPECT_THROW(Top::Parse(R"({"home":{"subRev":99999999999}})"), Engine::JsonError);
}
