// What a request says: formed by the client, read by the server.
#include "net/messages/CardBattle.h"
#include "net/messages/Gacha.h"
#include "net/messages/LiveResult.h"
#include "net/messages/Mission.h"
#include "net/messages/PrizeShop.h"
#include "net/messages/Replay.h"
#include "tests/support/AtServer.h"

using namespace NetworkModel;
using Orrery::Network::ListParam, Orrery::Network::StringParam;
using RequestFields = AtServer;

// One field for each form a value can take on its way. `none`, `maybe`, `maybeIds` and
// `numberOrNothing` are never set by the test, to show how emptiness is sent.
struct Everything {
  RECORD(Everything, Engine::NoBase)
  FIELD(text, std::string);
  FIELD(number, int32_t) = 0;
  FIELD(isSet, bool) = false;
  FIELD(place, float) = 0;
  FIELD(ids, std::vector<int64_t>);
  FIELD(none, std::vector<int64_t>);
  FIELD(maybe, std::optional<int64_t>);
  FIELD(maybeIds, std::optional<std::vector<int64_t>>);
  FIELD(joined, JoinedNumbers);
  FIELD(numberOrNothing, NumberOrNothing);
  FIELD(stock, Base64Document<UserStockCardRequestParameter>);
  RECORD_END
};

TEST_F(RequestFields, ArriveAsTheyWereSaid) {
  // The text has characters that mean something in a form, and 35.5 is exact as a float, so its
  // digits come out the same.
  Everything said{.text = "花 & 月+1%", .number = -3, .isSet = true, .place = 35.5f, .ids = {7, 8}, .joined = {1, 22}};
  said.stock = UserStockCardRequestParameter(Engine::OrderedMap<int64_t, int64_t>{{105, 2}});
  auto sent = Orrery::Network::ParamsOf(said);
  // Names are sorted, not in the order of the fields. An empty list is sent as [] and
  // numberOrNothing as an empty text, but the two optional fields are left out altogether. `ids`
  // becomes a list of quoted numbers, `joined` plain ones with commas.
  EXPECT_EQ(sent.Signature(),
    "ids=[\"7\",\"8\"]&isSet=True&joined=1,22&none=[]&number=-3&numberOrNothing=&place=35.5&"
    "stock=eyJ1c2VyU3RvY2tDYXJkTGlzdCI6W3siY2FyZElkIjoxMDUsInVzZU51bSI6Mn1dfQ==&text=花 & 月+1%");
  Server::Request request;
  for (auto& [name, value] : sent.FormFields()) request.fields.push_back({name, value});
  Everything heard;
  // An empty text means that every field could be read; otherwise it isn't empty.
  EXPECT_EQ(Server::ReadFields(request, Engine::RecordOf<Everything>(), &heard), "");
  // As JSON both records are compared whole, so a field that is added later is covered too.
  EXPECT_EQ(Engine::Json::Stringify(heard), Engine::Json::Stringify(said));
}

// With the texts of their reasons.
TEST_F(RequestFields, RefusalsSayWhyAndLeadOn) {
  // No live was started in this test, so there is no play 5 to end.
  auto reply = Engine::Json::Parse(Post("live/result", Orrery::Network::ParamsOf(ReqLiveResult{.play = 5})).body);
  auto& error = reply["liveResult"]["normalError"];
  EXPECT_EQ(Engine::Json::Stringify(error["toScene"]), R"("Home")");
  // An empty text would be 2 characters long here and null 4, so more than 10 means that there are
  // words.
  EXPECT_GT(Engine::Json::Stringify(error["errorMessage"]).size(), 10);
  EXPECT_TRUE(Server::Refusal(TextIsTooLong, 20).message.starts_with("20"));
}

// The player is told; nothing has happened.
TEST_F(RequestFields, ThatCannotBeAreRefused) {
  // Each entry is a proper number, 0; what is too much is how many there are.
  std::vector<int64_t> many(10'001);
  struct Case {
    std::string_view path;
    Orrery::Network::IParamElement field;
  };
  // The first entry has to name Case, since the type of the list is deduced from it; the others
  // are converted. Among them are a list where one number belongs and the reverse,
  // 99999999999999999999, which is beyond 64 bits, and 1 << 32, which would turn into 0 if it were
  // cut to 32 bits.
  for (auto& [path, field] :
    {Case{"dormitory/main", StringParam("userDormitoryId", "x")}, {"dormitory/main", StringParam("userDormitoryId", "")},
      {"dormitory/main", StringParam("userDormitoryId", "1,2")}, {"dormitory/main", StringParam("userDormitoryId", "99999999999999999999")},
      {"dormitory/main", StringParam("userDormitoryId", std::numeric_limits<int64_t>::max())},
      {"dormitory/main", ListParam("userDormitoryId", std::vector{1})}, {"gacha/lottery", StringParam("gacha", int64_t{1} << 32)},
      {"card/sell", ListParam("useUserCardId", std::vector{"1", "one"})}, {"card/sell", ListParam("useUserCardId", many)},
      {"card/sell", StringParam("useUserCardId", 1)}, {"card/sell", StringParam("useUserStockCardInfo", "花")},
      {"card/sell", StringParam("useUserStockCardInfo", R"({"userStockCardList":[{"cardId":{}}]})")},
      {"ornament/sell", StringParam("targets", "1,x")}, {"ornament/update", StringParam("updated", "[1")},
      {"replay/upload", StringParam("isFavorite", 1)}, {"setup/resource/result", StringParam("downloadType", 9)},
      {"dormitory/rename", StringParam("name", std::string(1'000'001, 'x'))}}) {
    // Cut short, because the longest value has 1'000'001 characters.
    SCOPED_TRACE(field.Param().substr(0, 100));
    // Post takes loose fields; the typed requests that Ask takes couldn't hold most of these
    // values.
    auto reply = Engine::Json::Parse(Post(path, {field}).body);
    // Gives the key under which this path's reply lies. Each path above must be a known operation,
    // as the result is used unchecked.
    auto& operation = *Server::FindOperation(path);
    EXPECT_EQ(reply[operation.replyKey]["normalError"]["errorCode"].Integer(), 1000) << Engine::Json::Stringify(reply);
  }
}
