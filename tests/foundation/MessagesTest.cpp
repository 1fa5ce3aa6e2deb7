#include "foundation/text/MessageManager.h"
#include <gtest/gtest.h>

using enum MessageID;
using MessageManager::GetMessage;

TEST(Messages, AreOKUntilTheTableIsThere) {
  MessageManager::SetIsReady(false);
  EXPECT_EQ(MessageManager::GetRawMessage(ButtonLabelYes), "OK");
  EXPECT_EQ(GetMessage(ItemShortage, "G"), "OK");
  EXPECT_EQ(MessageManager::GetRawMessage(None), "");
  MessageManager::Initialize(MessageManager::DefaultData());
  EXPECT_EQ(GetMessage(ButtonLabelYes), "はい");
  EXPECT_EQ(MessageManager::GetRawMessage(None), "");
  EXPECT_EQ(MessageManager::GetRawMessage(static_cast<MessageID>(5000)), "");
  EXPECT_THROW(GetMessage(ItemShortage), FormatError);
}

TEST(Messages, NumbersAndPlacesAreThoseThatCallersUse) {
  MessageManager::Initialize(MessageManager::DefaultData());
  // Computed by callers: 177 + blood type, 181 + constellation, 282 + kind of news, 600 + kind of site.
  EXPECT_EQ(static_cast<int>(LibraryBloodTypeA), 178);
  EXPECT_EQ(static_cast<int>(LibraryConstellationPisces), 193);
  EXPECT_EQ(static_cast<int>(NewInformation17), 299);
  EXPECT_EQ(static_cast<int>(JackBossSiteName), 602);
  EXPECT_EQ(static_cast<int>(ButtonLabelItemSell), 932);
  EXPECT_EQ(Engine::ParseEnum<MessageID>("ButtonLabelItemSell"), ButtonLabelItemSell);
  const std::pair<std::string, std::string> texts[] = {
    {GetMessage(BatchDownloadConfirm, "12.0", "1分", "ボイス", 3), "ボイス3件をダウンロードしますか？\nデータ量：12.0MB　目安：1分"},
    {GetMessage(LiveStageIntimateMaxReward, 3, "エピソードキー"), "エピソードキーを3個プレゼント！"},
    {GetMessage(ScenarioReleaseConfirmUseItem, "鍵", 2, "春の歌"), "鍵を2個使って\n「春の歌」を開放しますか？"},
    {GetMessage(RecoveryTimeMinute, "カリスマ", 3.f, 1, 2, 3), "カリスマは3分で1回復します\n全回復まで 01:02:03"},
    {GetMessage(ShopWarningFreeAutoTicket, 9, 10), "オートライブチケットは10枚まで持てます。（所持9枚）\n上限を超えるため購入できません。"},
    {GetMessage(TutorialBackgroundDownloadConfirm, 120.5f).substr(0, 6), "プロ"},
    {GetMessage(DataSizeMB, 12.f), "12.0MB"},
    {GetMessage(GachaCostMedal, 5, "メダル"), "メダルを5使います。"},
    {GetMessage(OrnamentEffectHp, 20, GetMessage(OrnamentEffectUp), ""), "HP +20"},
    {GetMessage(UserRankingRating, 12.345f, 4), "12.35（4回）"},
    {GetMessage(UserRankingRating, "12.34", 4), "12.34（4回）"},
    {GetMessage(ChartFilterLiveMusicNum, 30, 12), "12/30曲"},
  };
  for (auto& [got, expected] : texts) EXPECT_EQ(got, expected);
  // No text asks for more than its readers could give, and none is broken.
  for (auto& item : Engine::EnumOf<MessageID>().Items())
    EXPECT_NO_THROW(GetMessage(static_cast<MessageID>(item.value), 1, 2, 3, 4, 5, 6, 7, 8, 9)) << item.name;
}
