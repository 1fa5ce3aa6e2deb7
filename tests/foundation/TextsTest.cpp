/*
 * Pins the exact text that the helpers for formatting, numbers, strings, dates and labels produce.
 * Most tests gather pairs of produced and expected text in a table and hand it to Check. The last
 * two touch state outside themselves: one changes the global time zone, the other starts a stepped
 * App, plays its frames by hand and ends it.
 */
#include "foundation/TimeUtility.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/RichTextExtension.h"
#include "foundation/text/StringExtension.h"
#include "foundation/Ids.h"
#include "engine/App.h"
#include "engine/scene/Layout.h"
#include "ui/widgets/NumberViews.h"
#include <gtest/gtest.h>

namespace {
struct Case {
  std::string got, expected;
};
// The whole table is computed before the first comparison: a mismatch lets the other rows go on,
// but a helper that throws ends the test with none compared.
void Check(std::initializer_list<Case> cases) {
  for (auto& one : cases) EXPECT_EQ(one.got, one.expected);
}
// Its magnitude does not fit into int64_t, so a formatter that simply negates negative numbers
// overflows here.
constexpr int64_t smallest = std::numeric_limits<int64_t>::min();
}

TEST(Texts, PlacesAreFilledInAsTheySay) {
  // Ties go to the even digit: 2.25 under F1 gives 2.2. Sections parted by semicolons serve
  // positive, negative and zero, so -0.25 takes the second and becomes -0.2. A width of 4 pads on
  // the left, -4 on the right, and 桜 counts as one character, not as its bytes.
  Check({
    {Format("{1}の{0}", "歌", std::string("君")), "君の歌"},
    {Format("{{{0}}}", 5), "{5}"},
    {Format("{0:D3} {0:000} {1:D2}", 7, -5), "007 007 -05"},
    {Format("{0:F1} {0:F3} {0:0.00} {1:0.##}", 2.25, 3.0), "2.2 2.250 2.25 3"},
    {Format("{0:N0} {0:#,0} {1:N0}", 1234567, -1000.0), "1,234,567 1,234,567 -1,000"},
    {Format("{0:#,0}", smallest), "-9,223,372,036,854,775,808"},
    {Format("{0:+#;-#;±0}{1:+#;-#;±0}{2:+#;-#;±0}", 5, smallest, 0), "+5-9223372036854775808±0"},
    {Format("{0:+0.0;-0.0;0.0}", -0.25), "-0.2"},
    {Format("[{0,4}|{1,-4}]", 12, "桜"), "[  12|桜   ]"},
    {Format("{0}{1}{2}", nullptr, 1.5f, BackgroundId::Office), "1.5Office"},
    {Format("{0:#,0}", 0), "0"},
  });
  // One argument is given, so {1} points past the end. The long row of nines exceeds 64 bits and
  // must not wrap round to a valid index.
  for (auto faulty : {"{0", "}", "{a}", "{1}", "{0x}", "{0,x}", "{99999999999999999999}"})
    EXPECT_THROW(Format(faulty, 1), FormatError) << faulty;
}

TEST(Texts, NumbersReadAsPlayersExpect) {
  using namespace NumberExtension;
  Check({
    {ToCommaString(-1234567), "-1,234,567"},
    {ToSignString(5), "+5"},
    {ToSignString(0), "0"},
    {ToSignString(0, true), "+0"},
    {ToCommaWithSignString(-1234), "-1,234"},
    {ToCommaWithSignString(0, true), "+0"},
    {ToAmountString(1200), "×1,200"},
    {ToAmountString(1200, false), "×1200"},
    {ToOrdinal(2), "2nd"},
    {ToOrdinal(12), "12th"},
    {ToOrdinal(21), "21th"},
    {ToStringWithColorTag(5, false, OvoColor::LevelMax), "5"},
    {ToStringWithColorTag(5, true, OvoColor::LevelMax), "<color=#ff00f7>5</color>"},
  });
  // Sizes round up to tenths: a single byte already reads 0.1, and only 0 stays 0.
  for (auto [bytes, megabytes] : {std::pair<int64_t, float>{0, 0}, {1, 0.1f}, {1048576, 1}, {1048577, 1.1f}})
    EXPECT_EQ(ToMB(bytes), megabytes) << bytes;
  // Cut to 32 bits, 5'000'000'000 would become 705'032'704.
  EXPECT_EQ(Clamp(5'000'000'000, 0, 6'000'000'000), 5'000'000'000);
  EXPECT_EQ(Clamp(-5'000'000'000, -1, 6), -1);
}

TEST(Texts, StringsTakeTagsColoursAndOtherSpellings) {
  using namespace StringExtension;
  auto red = [](std::string text) { return "<color=#ff0066>" + text + "</color>"; };
  // Each line gets its own tags, with the line break outside them. A single line is also the
  // first, so ExceptFirst leaves it alone.
  Check({
    {ToRed("a\nb\nc", RedType::ExceptLast), red("a") + "\n" + red("b") + "\nc"},
    {ToRed("a\nb\nc", RedType::OnlyLast), "a\nb\n" + red("c")},
    {ToRed("a", RedType::ExceptFirst), "a"},
    {ToNonRichText("<b>桜</b> 3 > 2 <color=#fff>"), "桜 3 > 2 "},
    {ToNonRichText("a <\n> b"), "a <\n> b"},
    {CamelToSnake("LiveMusic"), "_live_music"},
    {SnakeToCamel("live_music"), "LiveMusic"},
    {ReplaceEpisodeTitle("春\r\n~夢~"), "春〜夢〜"},
    {std::string(Trim("　 春の　夢\n")), "春の　夢"},
    {std::string(Trim("　 ")), ""},
  });
  // Characters are counted, not occurrences of the pair, which would give 2, or 3 with overlaps.
  EXPECT_EQ(CountChar("aaaa", "aa"), 4);
  EXPECT_EQ(Split("a,,b", ","), (std::vector<std::string>{"a", "", "b"}));
  EXPECT_EQ(Split("a,,b", ",", true), (std::vector<std::string>{"a", "b"}));
  EXPECT_TRUE(IsNullOrWhiteSpace(" \t　"));
  EXPECT_FALSE(IsNullOrWhiteSpace("　桜"));
  // Trailing text spoils the whole number: "3分" gives 0, not 3, and nothing throws.
  for (auto [text, number] : {std::pair{" -1.5e2 ", -150.f}, {"+3", 3}, {"3分", 0}, {"", 0}}) EXPECT_EQ(ToFloat(text), number) << text;
  EXPECT_THROW(ToEnum<OvoColor>("levelmax"), std::invalid_argument);
  EXPECT_THROW(OvoColorExtension::ToColorCode(OvoColor(77)), std::invalid_argument);
}

TEST(Texts, DatesAndDurationsAreJapanese) {
  Time::SetZone("Asia/Tokyo");
  using enum TimeFormatType;
  using namespace TimeUtility;
  // 22:13:20 on 14 November in UTC, so the expected date also proves that the zone is applied.
  constexpr int64_t moment = 1'700'000'000;
  // 90061 is one day, one hour, one minute and one second. The Japanese forms leave out leading
  // units that are zero and the seconds, yet 0 still reads as one minute.
  Check({
    {UnixTimeToDateString(moment), "2023/11/15(水) 07:13:20"},
    {UnixTimeToDateString(moment, DateFormatType::WithoutYearAndSeconds, {.isLimit = true}), "11/15(水) 07:13まで"},
    {UnixTimeToDateString(moment, DateFormatType::WithoutYearAndDayOfWeekAndSecondsShort), "11/15 07:13"},
    {UnixTimeToDateString(moment - 86400 * 300, DateFormatType::WithoutYearAndSecondsAndZeroPadding), "1/19(木) 07:13"},
    {SecondsToTimeString(90061), "25:01:01"},
    {SecondsToTimeString(90061, DaysHoursMinutesJapanese), "1日01時間01分"},
    {SecondsToTimeString(90061, DaysHoursMinutesJapaneseWithoutPadding), "1日1時間1分"},
    {SecondsToTimeString(90061, SingleDaysHoursMinutesJapanese), "1日"},
    {SecondsToTimeString(3700, DaysHoursMinutesJapanese), "1時間01分"},
    {SecondsToTimeString(0, SingleDaysHoursMinutesJapanese), "1分"},
    {SecondsToTimeString(125, DaysHoursMinutesJapanese), "2分"},
    {SecondsToTimeString(3725, "{0}:{1:D2}:{2:D2}"), "1:02:05"},
    {IntegerToWeekString(7), ""},
  });
  EXPECT_EQ(GetDateTime(moment).ToUnix(), moment);
  Time::SetZone("America/New_York");                    // an hour that the clocks go through twice apart from each other
  // The ninth step lands on 1'699'162'000, which is 01:26:40 in the hour that comes again after
  // the change. The local fields alone cannot tell the two apart, yet ToUnix must return the right
  // one.
  for (int64_t hour = 1'699'000'000; hour < 1'699'200'000; hour += 3600 * 5) EXPECT_EQ(GetDateTime(hour).ToUnix(), hour);
  Time::SetZone("Asia/Tokyo");
}

TEST(Texts, CountingUpWritesIntoTheLabel) {
  App::Start({.stepped = true});
  auto root = Layouts::CreateFromText(
    R"(<template name="R"><TimeView timeText="Label" showHours="false"/><BonusText signText="Sign" valueText="Label"/>
    <object name="Label"><Text/></object><object name="Sign"><Text/></object></template>)");
  auto& label = *root->FindChild("Label")->Get<Text>();
  using namespace RichTextExtension;
  std::string seen;
  auto see = [&](auto write) {
    write();
    seen += label.GetText() + " ";
  };
  for (int64_t number : {int64_t{0}, int64_t{999}, int64_t{-1000}, int64_t{1234567}, smallest})
    see([&] { SetText(label, number, {.hasComma = true}); });
  see([&] { SetText(label, int64_t{1234567}); });
  see([&] { SetValueOrHyphen(label, 0); });
  EXPECT_EQ(seen, "0 999 -1,000 1,234,567 -9,223,372,036,854,775,808 1234567 - ");

  seen.clear();
  // Four steps from 100 to 50 are 12.5 each, so 87.5 shows as 88 and 62.5 as 63. The first step is
  // written before any frame is played, and 100 itself never shows.
  auto counting = StartNumberAnimationAsync(&label, 4, 100, 50);
  while (counting.IsRunning()) {
    see([] {});
    App::Frame(0.03);
  }
  EXPECT_EQ(seen, "88 75 63 50 ");

  auto& time = *root->Get<TimeView>();
  // 3725 seconds are 1:02:05; without hours the label drops the hour and does not count it as 62
  // minutes.
  see([&] { time.Render(3725); });
  auto bonus = root->Get<BonusText>();
  // The sign goes to a label of its own, so the value reads 15% without a minus.
  see([&] { bonus->Render(-15); });
  EXPECT_EQ(root->FindChild("Sign")->Get<Text>()->GetText(), "-");
  bonus->Render(0);
  EXPECT_FALSE(root->FindChild("Sign")->IsActive());
  EXPECT_EQ(seen, "88 75 63 50 02:05 15% ");
  App::End();
}
