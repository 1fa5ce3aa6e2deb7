/*
 * Reads JSON text into records and loose values, writes it out again and compares the two. Three
 * outcomes are kept apart: values that can be converted are, sound text whose values do not fit
 * throws a JsonError that names the place, and broken text gives an empty result from the typed
 * Parse but an error from the untyped one. The records at the top supply fields of many kinds for
 * this. The later tests work on the text itself, where rewriting piece by piece must agree with
 * parsing and writing.
 */
#include "engine/json/Json.h"
#include <gtest/gtest.h>
#include <random>

using namespace Engine;

namespace {

// Each value is a bit of its own, so names can be combined: "Calm, Bright" reads as 1 + 2 = 3. A
// number without a name, such as 64, is kept too.
ENUMERATION(Mood, int32_t, Calm = 1, Bright = 2, Loud = 4)

struct Singer {
  RECORD(Singer, NoBase)
  FIELD(name, std::string);
  FIELD(level, int32_t) = 1;
  RECORD_END
};

struct Everything : Singer {
  RECORD(Everything, Singer)
  FIELD(small, int8_t) = 0;
  // Not 0, so that a field left alone can be told from one set by null: "Count" with a capital is
  // another key and leaves 7, while null gives 0.
  FIELD(count, int32_t) = 7;
  FIELD(large, int64_t) = 0;
  FIELD(place, uint64_t) = 0;
  FIELD(rate, double) = 0;
  FIELD(ratio, float) = 0;
  FIELD(open, bool) = false;
  FIELD(mood, Mood) = Mood::Calm;
  FIELD(maybe, std::optional<int64_t>);
  FIELD(ids, std::vector<int64_t>);
  // Tells a missing list from an empty one: null stays null and [] stays []. A plain list such as
  // ids turns null into [].
  FIELD(bonus, std::optional<std::vector<int32_t>>);
  FIELD(friends, std::vector<Singer>);
  FIELD(partner, std::optional<Singer>);
  FIELD(byId, OrderedMap<int32_t, OrderedMap<std::string, Singer>>);
  FIELD(marks, std::set<int32_t>);
  FIELD(anything, Json);
  // A second key for the same field. The field's own name wins wherever it stands: with level 5
  // and grade 9 the result is 5 in either order.
  FIELD_ALIAS(level, "grade")
  RECORD_END
};

}

TEST(JsonRecords, ConvertWhatFits) {
  struct Case {
    const char* text;
    const char* field;
    const char* expected;
  };
  // Halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4. The texts must all be sound
  // JSON, since the result of Parse is used without asking whether there is one.
  for (auto& c : std::initializer_list<Case>{{R"({"count":2.5})", "count", "2"}, {R"({"count":3.5})", "count", "4"},
         {R"({"count":-2.5})", "count", "-2"}, {R"({"count":" 12 "})", "count", "12"}, {R"({"count":true})", "count", "1"},
         {R"({"count":null})", "count", "0"}, {R"({"Count":3})", "count", "7"}, {R"({"large":99999999999999999999})", "large", "0"},
         {R"({"large":-9223372036854775808})", "large", "-9223372036854775808"},
         {R"({"place":"18446744073709551615"})", "place", "18446744073709551615"}, {R"({"rate":3})", "rate", "3"},
         {R"({"rate":"0.25"})", "rate", "0.25"}, {R"({"rate":1e16})", "rate", "1E+16"}, {R"({"rate":0.1})", "rate", "0.1"},
         {R"({"rate":0.30000000000000004})", "rate", "0.30000000000000004"}, {R"({"rate":0.00001})", "rate", "1E-05"},
         {R"({"ratio":0.1})", "ratio", "0.1"}, {R"({"open":1})", "open", "true"}, {R"({"open":"tRue"})", "open", "true"},
         {R"({"open":null})", "open", "false"}, {R"({"name":1.50})", "name", R"("1.5")"}, {R"({"name":false})", "name", R"("False")"},
         {R"({"name":null})", "name", R"("")"}, {R"({"mood":"Loud"})", "mood", "4"}, {R"({"mood":"Calm, Bright"})", "mood", "3"},
         {R"({"mood":64})", "mood", "64"}, {R"({"maybe":null})", "maybe", "null"}, {R"({"maybe":0})", "maybe", "0"},
         {R"({"bonus":[]})", "bonus", "[]"}, {R"({"bonus":null})", "bonus", "null"}, {R"({})", "bonus", "null"},
         {R"({"ids":null})", "ids", "[]"}, {R"({"partner":[1,2]})", "partner", R"({"name":"","level":1})"},
         {R"({"byId":{"12":{"b":{"level":3},"a":null}}})", "byId", R"({"12":{"b":{"name":"","level":3},"a":{"name":"","level":1}}})"},
         {R"({"byId":5})", "byId", "{}"}, {R"({"marks":[3,1,3]})", "marks", "[1,3]"},
         {R"({"anything":{"z":[1,null,"x"],"a":2.0}})", "anything", R"({"z":[1,null,"x"],"a":2})"},
         {R"({"level":5,"grade":9})", "level", "5"}, {R"({"grade":9,"level":5})", "level", "5"}, {R"({"grade":9})", "level", "9"},
         {R"({"unknown":{"count":[1,{"x":"]"}]},"c\u006funt":5})", "count", "5"}}) {
    auto written = Json::Stringify(*Json::Parse<Everything>(c.text)) + ",";
    auto entry = std::string("\"") + c.field + "\":" + c.expected;
    // The sign after the value is part of the search, or an expected 1 would also be found in 12.
    EXPECT_TRUE(written.contains(entry + ",") || written.contains(entry + "}")) << c.text << " gives " << written;
  }
}

TEST(JsonRecords, SayWhatDoesNotFit) {
  struct Case {
    const char* text;
    const char* start;
  };
  // Each message begins with the path to the value, through keys and list positions, as in
  // friends[1].level. 2147483648 is one more than an int32_t holds, and 1e3 is too large for an
  // int8_t.
  for (auto& c : std::initializer_list<Case>{{R"({"count":2147483648})", "count: 2147483648 does not fit"}, {R"({"small":1e3})", "small: "},
         {R"({"count":"12x"})", "count: "}, {R"({"count":""})", "count: "}, {R"({"count":[1]})", "count: a list"},
         {R"({"name":{}})", "name: an object"}, {R"({"ids":{"a":1}})", "ids: an object"}, {R"({"ids":3})", "ids: "},
         {R"({"open":"yes"})", "open: "}, {R"({"mood":"Angry"})", "mood: "}, {R"({"place":-1})", "place: "},
         {R"({"byId":{"x":{}}})", "byId.x: "}, {R"({"friends":[{},{"level":"high"}]})", "friends[1].level: \"high\" does not fit"},
         {R"([1])", "the top level"}}) {
    try {
      Json::Parse<Everything>(c.text);
      // Reached only if nothing was thrown.
      ADD_FAILURE() << c.text;
    } catch (const JsonError& error) { EXPECT_TRUE(std::string_view(error.what()).starts_with(c.start)) << error.what(); }
  }
}

TEST(JsonRecords, BrokenTextReadsAsNone) {
  std::string whole = R"({"name":"歌\n","friends":[{"level":2},{"name":"x"}],"byId":{"1":{"a":{}}},"count":1,"other":[{}]})";
  EXPECT_TRUE(Json::Parse<Everything>(whole));
  // Cuts the text after each byte, also within the three bytes of 歌. The closing brace is missing
  // from every part, so none of them is complete.
  for (size_t length = 0; length < whole.size(); ++length) {
    auto part = whole.substr(0, length);
    EXPECT_FALSE(Json::Parse<Everything>(part)) << part;
    EXPECT_THROW(Json::Parse(part), JsonError) << part;
  }
  for (auto text : {"{\"a\" 1}", "{\"a\":1,}", "{\"a\":tru}", "{1:2}", "{} {}", "{\"a\":\"\xff\"}", "{\"a\":[1 2]}"})
    EXPECT_THROW(Json::Parse(text), JsonError) << text;
  // Nesting this deep has to end in an error and not in an exhausted stack.
  EXPECT_THROW(Json::Parse(std::string(100000, '[')), JsonError);
}

TEST(JsonRecords, SurviveDamagedText) {
  std::string whole =
    R"({"name":"歌\u6b4c\n","friends":[{"level":2},{"name":"x"}],"byId":{"1":{"a":{}}},"count":-1,"rate":1.5e3,"other":[{},null]})";
  // A fixed seed damages the text in the same way on each run, so a failure can be repeated.
  std::mt19937 random(1);
  for (int i = 0; i < 5000; ++i) {
    auto text = whole;
    // Counts down to 0 inclusive, which makes one to three changes. The literal has 14 characters;
    // the fifteenth choice is its closing zero byte.
    for (int changes = random() % 3; changes >= 0; --changes) text[random() % text.size()] = R"({}[]",:\ 0-.eu)"[random() % 15];
    try {
      Json::Parse<Everything>(text);
      auto any = Json::ParseAny(text);
      std::string rewritten;
      if (any) RewriteJson(text, [&](std::string_view piece) { rewritten += piece; });
      // A JsonError is a fair answer to damaged text, but whatever can be read must come out the
      // same by both ways of writing.
      if (any) EXPECT_EQ(rewritten, Json::Stringify(*any)) << text;
    } catch (const JsonError&) {}
  }
}

TEST(JsonText, KeepsOrderAndEscapes) {
  std::string text = " { \"b\" : \"\\u6b4c/\\/\\\"\\\\\\n\\ud83c\\udfb5\" , \"a\" : [ 1 , 2.50 , -0 , true , null , { } , 1e2 ] } ";
  std::string compact = "{\"b\":\"歌//\\\"\\\\\\n🎵\",\"a\":[1,2.5,0,true,null,{},100]}";
  EXPECT_EQ(Json::Stringify(Json::Parse(text)), compact);
  // The note lies beyond 16 bits and needs two escapes, a surrogate pair; reading joins the two
  // into one character again.
  EXPECT_EQ(Json::Stringify(Json::Parse(text)["b"], {.unicodeEscapes = true}), R"("\u6b4c//\"\\\n\ud83c\udfb5")");
  for (auto& source : {text, compact}) {
    std::string rewritten;
    RewriteJson(source, [&](std::string_view piece) { rewritten += piece; });
    EXPECT_EQ(rewritten, compact);
  }
  // Half a surrogate pair is no character and becomes the replacement character, while the text
  // after it is kept.
  EXPECT_EQ(Json::Stringify(Json::Parse(R"({"a":"\ud800x"})")), "{\"a\":\"\uFFFDx\"}");
  EXPECT_EQ(Json::Stringify(Json(Json::Map{{"a", nullptr}, {"b", 1}}), {.withoutNulls = true}), R"({"b":1})");
}

// Whatever somebody has typed can be read again; bytes that are no text are marked as such.
TEST(JsonText, CarriesEveryText) {
  std::string all = "歌🎵\x7f";
  // Adds all 32 control characters, the zero byte included. The text serves as key and as value,
  // since both have to survive.
  for (char c = 0; c < 32; ++c) all += c;
  for (bool escapes : {false, true}) {
    EXPECT_EQ(Json::ParseAny(Json::Stringify(Json(Json::Map{{all, all}}), {.unicodeEscapes = escapes})), Json(Json::Map{{all, all}}));
    // A byte that never occurs in UTF-8, a character cut short, an encoded surrogate and a longer
    // character cut short. The first six bytes are あ and one mark of three bytes each; what comes
    // after is not compared.
    for (auto stray : {"\xff", "\xe3\x81", "\xed\xa0\x80", "\xf0\x9f\x8e"})
      EXPECT_EQ(Json::ParseAny(Json::Stringify("あ" + std::string(stray) + "い", {.unicodeEscapes = escapes})).value().Text().substr(0, 6),
        "あ\uFFFD");
  }
}

TEST(JsonText, FindsKeysThroughObjectsOnly) {
  auto text = R"({"a":{"b":{"c":1}},"list":[{"inside":1}]})";
  EXPECT_TRUE(Json::HasKey("c", text));
  // Lists are not searched, and broken text has no keys rather than being an error.
  EXPECT_FALSE(Json::HasKey("inside", text));
  EXPECT_FALSE(Json::HasKey("a", "{"));
  // The list is cut out of text that is not JSON as a whole. Inner brackets do not end it.
  EXPECT_EQ(Json::GetRootArrayString("x = [[1],[2]];"), "[[1],[2]]");
  EXPECT_THROW(Json::GetRootArrayString("] ["), JsonError);
}

TEST(JsonText, HandsOutTheMembersOfAnObject) {
  std::string text = R"({"ts": 12 ,"home":{"level":3, "name":"x"} , "sig":"ab"})";
  int64_t ts = 0;
  Singer home;
  // The callback names the type and the target for each key. An empty place leaves the member
  // unread, but its text is handed out all the same, as with "sig".
  auto members = ReadJsonMembers(text, [&](std::string_view key) {
    if (key == "ts") return JsonPlace{&TypeOf<int64_t>(), &ts};
    return key == "home" ? JsonPlace{&TypeOf<Singer>(), &home} : JsonPlace{};
  });
  ASSERT_TRUE(members);
  ASSERT_EQ(members->size(), 3u);
  EXPECT_EQ((*members)[0].text, "12");
  // Blanks around a value are dropped, those within it are kept.
  EXPECT_EQ((*members)[1].text, R"({"level":3, "name":"x"})");
  EXPECT_EQ((*members)[2].text, "\"ab\"");
  EXPECT_EQ(ts, 12);
  EXPECT_EQ(home.level, 3);
}

TEST(JsonText, KnowsWhatStandsAsWritten) {
  struct Case {
    const char* value;
    bool stands;
  };
  // A value stands as written if rewriting would not change a byte. Blanks, needless escapes, -0
  // and 1.50 spoil that, but the same signs inside a string do not. 18 digits pass, 22 do not.
  for (auto& c : std::initializer_list<Case>{{R"({"level":12,"name":"歌 1.50e3 "})", true}, {"[]", true},
         {R"({"other":[true,null,{"a":-7}],"level":0})", true}, {"123456789012345678", true}, {R"({"level": 1})", false},
         {R"({"level":1 })", false}, {R"({"other":[1 ,2]})", false}, {R"({"name":"\u0041"})", false}, {R"({"na\u006de":"x"})", false},
         {R"({"level":-0})", false}, {R"({"other":-0})", false}, {R"({"other":1.50})", false}, {R"({"level":1e1})", false},
         {"1234567890123456789012", false}}) {
    auto text = std::string(R"({"first":1,"model":)") + c.value + R"(,"last":[]})";
    // The answer must not depend on whether the value is read into a record or passed over.
    for (bool reads : {false, true}) {
      Singer singer;
      auto members = ReadJsonMembers(
        text, [&](std::string_view key) { return reads && key == "model" ? JsonPlace{&TypeOf<Singer>(), &singer} : JsonPlace{}; });
      ASSERT_TRUE(members) << text;
      auto& model = (*members)[1];
      EXPECT_EQ(model.standsAsWritten, c.stands) << text << reads;
      std::string rewritten;
      RewriteJson(model.text, [&](std::string_view piece) { rewritten += piece; });
      // Checks the expected column itself against what RewriteJson really does.
      EXPECT_EQ(rewritten == model.text, c.stands) << rewritten;
      EXPECT_EQ(rewritten, Json::Stringify(*Json::ParseAny(model.text)));
    }
  }
}
