/*
 * Checks the texts players read, from the file they are loaded from to the places that use them.
 * One group loads the table and fills in numbers and words, and another writes altered copies to a
 * temporary file to see what the reader accepts and how it reports mistakes. The last ones search
 * sources and data as plain text for names without an entry and for words that should not be used.
 * The loaded table is shared by the whole program, so tests that replace it have to load the
 * game's own again.
 */
#include "foundation/text/MessageManager.h"
#include "engine/files/Files.h"
#include "engine/scene/Layout.h"
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <gtest/gtest.h>
#include <regex>

using enum MessageID;
using MessageManager::GetMessage;

TEST(Messages, AreOKUntilTheTableIsThere) {
  // This has to come first, because another test may have loaded the table already. Until it is
  // ready, every text but None reads "OK" and its arguments are ignored.
  MessageManager::SetIsReady(false);
  EXPECT_EQ(MessageManager::GetRawMessage(ButtonLabelYes), "OK");
  EXPECT_EQ(GetMessage(ItemShortage, "G"), "OK");
  EXPECT_EQ(MessageManager::GetRawMessage(None), "");
  MessageManager::Initialize();
  EXPECT_EQ(GetMessage(ButtonLabelYes), "はい");
  EXPECT_EQ(MessageManager::GetRawMessage(None), "");
  // A number outside the table gives an empty text, just like None, and does not throw.
  EXPECT_EQ(MessageManager::GetRawMessage(static_cast<MessageID>(5000)), "");
  // Once the table is there, a text that asks for more than it is given throws. Before, the same
  // text was "OK".
  EXPECT_THROW(GetMessage(ItemShortage), FormatError);
}

// Callers add a small number to a base, so a text inserted in between would shift what they show.
// Blood type 1 gives 177 + 1 = 178, and constellation 12 gives 181 + 12 = 193.
TEST(Messages, NumbersAndPlacesAreThoseThatCallersUse) {
  // Computed by callers: 177 + blood type, 181 + constellation, 282 + kind of news, 600 + kind of site.
  EXPECT_EQ(static_cast<int>(LibraryBloodTypeA), 178);
  EXPECT_EQ(static_cast<int>(LibraryConstellationPisces), 193);
  EXPECT_EQ(static_cast<int>(NewInformation17), 299);
  EXPECT_EQ(static_cast<int>(JackBossSiteName), 602);
  EXPECT_EQ(static_cast<int>(ButtonLabelItemSell), 932);
  EXPECT_EQ(Engine::ParseEnum<MessageID>("ButtonLabelItemSell"), ButtonLabelItemSell);
  // The form of a number belongs to the text: 3.f is shown as 3 for minutes, but 12.f as 12.0 for
  // megabytes. A rating of 12.345 is rounded to 12.35, while one that comes as text stays as it
  // is. A text may also take its arguments in another order, as in 12/30曲. The cut to 6 leaves two
  // signs, since each takes three bytes in UTF-8.
  const std::pair<std::string, std::string> texts[] = {
    {GetMessage(BatchDownloadConfirm, "12.0", "1分", "ボイス", 3), "ボイス3件をダウンロードしますか？\nデータ量：12.0MB　目安：1分"},
    {GetMessage(LiveStageIntimateMaxReward, 3, "エピソードキー"), "エピソードキー ×3 をプレゼント！"},
    {GetMessage(ScenarioReleaseConfirmUseItem, "鍵", 2, "春の歌"), "鍵を2個使って\n「春の歌」を開放しますか？"},
    {GetMessage(RecoveryTimeMinute, "カリスマ", 3.f, 1, 2, 3), "カリスマは3分ごとに1ずつ回復します\n全回復まで 01:02:03"},
    {GetMessage(ShopWarningFreeAutoTicket, 9, 10),
      "無料オートライブチケットは10枚まで持てます。（所持9枚）\n上限を超えるため購入できません。"},
    {GetMessage(TutorialBackgroundDownloadConfirm, 120.5f).substr(0, 6), "プロ"},
    {GetMessage(DataSizeMB, 12.f), "12.0MB"},
    {GetMessage(GachaCostMedal, 5, "メダル"), "メダルを5枚使います。"},
    {GetMessage(OrnamentEffectHp, 20, GetMessage(OrnamentEffectUp), ""), "HP +20%"},
    {GetMessage(UserRankingRating, 12.345f, 4), "12.35（4回）"},
    {GetMessage(UserRankingRating, "12.34", 4), "12.34（4回）"},
    {GetMessage(ChartFilterLiveMusicNum, 30, 12), "12/30曲"},
  };
  for (auto& [got, expected] : texts) EXPECT_EQ(got, expected);
  // No text asks for more than its readers could give, and none is broken.
  for (auto& item : Engine::EnumOf<MessageID>().Items())
    EXPECT_NO_THROW(GetMessage(static_cast<MessageID>(item.value), 1, 2, 3, 4, 5, 6, 7, 8, 9)) << item.name;
}

namespace MessagesTest {

// The game's own texts again, however a test ends.
struct MessageFile : testing::Test {
  // The table is loaded again before the file is removed, so no later test reads the altered one.
  ~MessageFile() override {
    MessageManager::Initialize();
    std::filesystem::remove(file);
  }
  // The lines are added to a copy of the game's own file, because a file that lacks the known
  // texts is refused.
  void Read(std::string_view lines) {
    Engine::Files::Write(file, *Engine::Files::ReadText("src/foundation/text/Messages.toml") + std::string(lines));
    MessageManager::Initialize(file);
  }
  // Gives the reader's message, or "nothing" if the lines were accepted, so a case that wrongly
  // passes shows up as a plain difference.
  std::string WhatIsWrongWith(std::string_view lines) {
    try {
      Read(lines);
    } catch (const std::runtime_error& error) { return error.what(); }
    return "nothing";
  }
  // The process number keeps tests that run side by side from writing to the same file.
  std::string file = testing::TempDir() + "Messages" + std::to_string(getpid()) + ".toml";
};

TEST_F(MessageFile, OfNewScreensGoByNameAlone) {
  // Spaces around the line and the = do not count, and neither do empty lines and comments. Inside
  // the quotes a space is kept, and \n and \" become a line break and a quote.
  Read("\n  # at the shelf\nShelfFull = \" {0}段目は\\n\\\"いっぱい\\\"です\"  \nEmpty=\"\"");
  EXPECT_EQ(GetMessage("ShelfFull"_text, 3), " 3段目は\n\"いっぱい\"です");
  EXPECT_EQ(GetMessage("Empty"_text), "");
}

TEST_F(MessageFile, TellWhereTheyAreWrong) {
  // The game's file has this many lines. The good line B is the next one, and the wrong line comes
  // after it, hence the + 2 in the expected place.
  auto lines = std::ranges::count(*Engine::Files::ReadText("src/foundation/text/Messages.toml"), '\n');
  const std::pair<std::string_view, std::string_view> cases[] = {
    {"A = \"a", "the text's last quote is missing"},
    {"A = a\"", "the text needs quotes"},
    {"A = \"a\" b\"", "something stands behind the text's last quote"},
    {"A = \"a\\x\"", "a \\ stands only before n, \" and \\"},
    {"A \"a\"", "this is no NAME = \"text\""},
    {"ButtonLabelYes = \"a\"", "there is a text named ButtonLabelYes already"},
  };
  for (auto& [line, problem] : cases)
    EXPECT_EQ(WhatIsWrongWith("B = \"b\"\n" + std::string(line) + "\n"), fmt::format("{}:{}: {}", file, lines + 2, problem));
  Engine::Files::Write(file, "ButtonLabelYes = \"a\"");
  EXPECT_THROW(MessageManager::Initialize(file), std::runtime_error);     // the others are missing
}

// Those that layouts name are looked up when LayoutsTest reads them.
TEST(Messages, NamedInCodeAreThere) {
  // The pattern itself contains a bracket followed by a quote, which would end a plain raw string,
  // so this one has re as its delimiter.
  const std::regex use(R"re("([^"]+)"_text)re");
  for (auto& entry : std::filesystem::recursive_directory_iterator("src")) {
    if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
    std::ifstream file(entry.path());
    int number = 1;
    for (std::string line; std::getline(file, line); ++number) {
      // A cheap look first, as most lines need no pattern.
      if (!line.contains("\"_text")) continue;
      // Cuts off a comment, so names mentioned there need no entry. Without one, find gives the
      // largest number and min keeps the whole line.
      line.resize(std::min(line.find("//"), line.size()));
      for (std::sregex_iterator found(line.begin(), line.end(), use), end; found != end; ++found)
        EXPECT_NE(MessageManager::GetRawMessage(MessageNamed(found->str(1))), "")
          << entry.path() << ":" << number << ": Messages.toml has no " << found->str(1) << ", or it is MessageID::" << found->str(1);
    }
  }
}

// Each thing has one name, wherever players read of it. What is said aloud in stories and letters is free.
TEST(Messages, CallEachThingByItsName) {
  // Each pair is the word to avoid and the one to use. They are sought as parts of the text, so a
  // word to avoid must not occur within a right one, or correct texts would fail.
  const std::pair<const char*, const char*> names[] = {{"解放", "開放"}, {"オートライブ券", "オートライブチケット"},
    {"エピソードの鍵", "エピソードキー"}, {"夢のメダル", "ドリームメダル"}, {"衣装チケット", "コスチケ"}, {"フレンドポイント", "フレンドP"},
    {"素質", "才能"}, {"バラエティ", "バラドル"}, {"プレイヤー名", "ユーザー名"}, {"プレイヤーID", "ユーザーID"}, {"お別れ", "売却"},
    {"スターレッスン", "STAR LESSON"}, {"総合レート", "トータルレート"}, {"音符", "ノーツ"}, {"ライブログ", "リプレイ"},
    {"救援", "応援要請"}, {"ステージバトル", "バトルステージ"}, {"対戦ライブ", "対バン！"}, {"対バンライブ", "対バン！"},
    {"みんなでライブ", "みんなでステージ"}, {"協力ライブ", "みんなでステージ"}, {"イベントガチャ", "BOXガチャ"}, {"ボックス", "BOX"},
    {"品ぞろえ", "ラインナップ"}, {"おでかけ", "チェックイン"}, {"体力", "CP, or the event's own"}};
  // These are spellings and not names. They are sought only in layouts and tables, so stories kept
  // as .txt may still use them.
  const std::pair<const char*, const char*> labels[] = {{"けってい", "決定"}, {"つぎへ", "次へ"}, {"えらぶ", "選ぶ"},
    {"えらぼう", "選ぼう"}, {"はずす", "外す"}, {"さがす", "探す"}, {"のこり", "残り"}, {"つぎの", "次の"}, {"つづける", "続ける"},
    {"もっている", "持っている"}, {"えらべ", "選べ"}, {"あそび方", "遊び方"}};
  for (auto folder : {"src", "world/tables", "world/cast", "server/operations"})
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      auto kind = entry.path().extension();
      // Code is read only under server/operations. In src, .cpp files are left out, and so a word
      // in them is not found here.
      if (kind != ".xml" && kind != ".toml" && kind != ".txt" && (kind != ".cpp" || folder != std::string_view("server/operations")))
        continue;
      auto text = *Engine::Files::ReadText(entry.path().string());
      for (auto& [wrong, right] : names) EXPECT_FALSE(text.contains(wrong)) << entry.path() << ": " << wrong << " is called " << right;
      if (kind == ".xml" || kind == ".toml")
        for (auto& [wrong, right] : labels) EXPECT_FALSE(text.contains(wrong)) << entry.path() << ": " << wrong << " is written " << right;
    }
}

}
