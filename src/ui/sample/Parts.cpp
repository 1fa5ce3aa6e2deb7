#include "Parts.h"
#include "foundation/Hooks.h"
#include "foundation/text/Format.h"
#include "player/ItemNumSelectPart.h"
#include "player/Player.h"
#include "shop/PrizeTradeParts.h"
#include "storage/SystemConfigMaster.h"
#include "ui/popups/NewSimplePopup.h"
#include "ui/skin/Toast.h"

namespace SampleParts {

constexpr int32_t drinkId = static_cast<int32_t>(ItemID::CharismaRefillHalf), idolId = 1;

void LendThings() {
  auto config = [](ConfigDefinition id, const char* value) {
    return SystemConfigMaster{.Type = 5, .Id = static_cast<int32_t>(id), .Value = value};
  };
  SystemConfigMaster::Provide({config(ConfigDefinition::MaxOverflowCharisma, "999"), config(ConfigDefinition::MaxOrnamentSlotNum, "3"),
    config(ConfigDefinition::MaxGold, "9999999")});
  CharacterMaster::Provide({{.CharacterId = idolId, .CharacterName = "ひかり"}});
  ItemMaster::Provide({{.ItemId = drinkId,
    .ItemName = "スタミナドリンク",
    .MaxNum = 99,
    .ItemCategory = static_cast<int32_t>(ItemCategory::Recovery),
    .EffectType = static_cast<int32_t>(ItemEffectType::Charisma),
    .Effect = 50}});
  auto& player = Player::Instance();
  player.UserStatus.money = 9'800;
  player.UserStatus.maxCharisma = 120;
  player.UserStatus.charisma = 20;
  if (player.GetItemNum(drinkId) == 0) player.AddItems({{.itemId = drinkId, .itemNum = 8}});
  Character::CharacterRepository::Instance().Update(std::vector<NetworkModel::CharacterNetworkModel>{
    {.characterId = idolId, .slot = 2, .ornamentBonusHp = 0, .ornamentBonusAtk = 5, .auraLevelBonusHp = 8, .auraLevelBonusAtk = 12}});
}

void Tell(int64_t num, const char* what) { Toast::Show(Format("{0}{1}", num, what), "check"); }

Task<> ConfirmAsync(PrizeTradeTexts texts, int64_t num) {
  co_await Delay(0.4);                           // the question before goes first
  SimplePopup::ShowTradeConfirmPopup(texts, [](int64_t sure) { Tell(sure, "個と交換しました"); }, num);
}
void Trade() {
  IPrizeData prize{.Reward = {RewardType::Item, drinkId, 1}, .Name = "スタミナドリンク", .Price = 300};
  auto texts = PrizeTrade::TextsOf(prize, {RewardType::FriendPoint, 0, 2'000});
  SimplePopup::ShowTradePrizePopup(texts, [texts](int64_t num) { Forget(ConfirmAsync(texts, num)); }, 1);
}

Task<> UseAsync() {
  auto popup = co_await SimplePopup::CreateInstanceAsync();
  popup->AddTitle("アイテム");
  popup->AddTopInformation("いくつ使いますか？");
  PopupItemNumSelect::AddTo(*popup, GaugeType::Charisma, *ItemMaster::GetByPK(drinkId), 1);
  popup->AddButton(MessageID::ButtonLabelOK, {});
  Tell(co_await popup->WaitItemNumAsync(), "個えらびました");
}

void Sell() {
  SimplePopup::CreateInstance([](SimplePopup& popup) {
    popup.AddTitle("売却");
    popup.AddTopInformation("衣装を売りますか？");
    popup.AddSellArea(500);
    popup.AddBeforeAfterArea(PopupPartBeforeAfter::Type::Num, 3, 2);
    popup.AddButton(MessageID::ButtonLabelSell, [] { Toast::Show("売却しました", "coin"); }, MessageID::ButtonLabelCancel);
  });
}

Task<> Fill(Ref<PopupSingleSellConfirm> part) {
  part->SetData(120, static_cast<int32_t>(Player::Instance().UserStatus.money));
  co_return;
}
void SellOne() {
  SimplePopup::CreateInstance([](SimplePopup& popup) {
    popup.AddTitle("売却");
    popup.AddPart<PopupSingleSellConfirm>("SingleSell", [](PopupSingleSellConfirm& part) { return Fill(&part); });
    popup.AddButton(MessageID::ButtonLabelSell, [] { Toast::Show("1枚売却しました", "coin"); }, MessageID::ButtonLabelCancel);
  });
}

Task<> AskAsync() {
  auto popup = co_await SimplePopup::CreateInstanceAsync();
  co_await popup->AddTopInformationAsync("シンクロ期間を延長しますか？");
  co_await popup->AddBeforeAfterAreaAsync(PopupPartBeforeAfter::Type::Coin, 3'250, 3'000);
  co_await popup->AddBottomInformationAsync("※延長は1日1回までです。", TextAlignment::MiddleCenter);
  co_await popup->AddButtonAsync(
    {{MessageID::ButtonLabelYes, {}, false, false, "OK"}, {MessageID::ButtonLabelNo, {}, false, false, "Cancel"}});
  Toast::Show(co_await popup->ShowAsync({PopupButtonType::OK}, {PopupButtonType::Cancel}) ? "延長しました" : "また今度");
}

Task<> ChangeAsync() {
  using namespace Popup::NewSimplePopupExtension;
  auto popup = co_await Popup::NewSimplePopup::CreateInstanceFromTemplateRootComponentAsync(PopUpAlphaType::Light);
  popup->SetTitle("ミッション変更");
  (co_await AddMessage(popup))->SetText("ミッションをシャッフルしますか？");
  co_await AddBeforeAfterArea(popup, 1'000, 900, {}, "ジュエル");
  co_await AddAttention(popup, "※今日はあと2回できます。");
  auto shuffle = [popup] {
    Toast::Show("新しいミッションです", "refresh");
    popup->Hide();
  };
  co_await AddOKOrCancelButtons(popup, true, shuffle, [popup] { popup->Hide(); });
  co_await popup->ShowAsync();
}

Task<> ReadAsync() {
  auto popup = co_await SampleLetterPopup::CreateInstanceFromTemplateRootComponentAsync();
  co_await popup->ShowAsync();
  co_await popup->WaitHidePopupAsync();
  Toast::Show("手紙をしまいました", "mail");
}

Task<> DrawAsync() {
  auto popup = co_await SampleLotPopup::CreateInstanceFromTemplateRootComponentAsync();
  co_await popup->ShowAsync();
  constexpr const char* fortunes[]{"大吉", "中吉", "小吉"};
  auto lot = co_await popup->WaitHidePopupAsync();
  Toast::Show(lot ? std::string(fortunes[*lot]) + "！" : "ひかずに帰った", "clover");
}

}

void SamplePopups::OnStart() {
  SampleParts::LendThings();
  trade->Clicked().Subscribe(*this, SampleParts::Trade);
  use->Clicked().Subscribe(*this, [] { Forget(SampleParts::UseAsync()); });
  sell->Clicked().Subscribe(*this, SampleParts::Sell);
  sellOne->Clicked().Subscribe(*this, SampleParts::SellOne);
  ask->Clicked().Subscribe(*this, [] { Forget(SampleParts::AskAsync()); });
  change->Clicked().Subscribe(*this, [] { Forget(SampleParts::ChangeAsync()); });
  letter->Clicked().Subscribe(*this, [] { Forget(SampleParts::ReadAsync()); });
  draw->Clicked().Subscribe(*this, [] { Forget(SampleParts::DrawAsync()); });
}

void SampleLotPopup::initialize() {
  for (size_t i = 0; i < lots.size(); ++i)
    lots[i]->Clicked().Subscribe(*this, [this, i] {
      result = static_cast<int>(i);
      Hide();
    });
}

void SampleIdol::OnStart() {
  SampleParts::LendThings();
  place.CardNum = 98;
  place.CardMaxNum = 100;
  bar->OnClickExtendButton().Subscribe(*this, [this] {
    place.CardMaxNum += 5;
    Render();
  });
  lock->onValueChanged.Add(*this, [this](bool) { Render(); });
  auto& idol = *CharacterMaster::GetByPK(SampleParts::idolId);
  bonus->SetView(idol);
  ornament->SetView(idol);
  Render();
}

void SampleIdol::Render() {
  bar->Render(Player::Instance().UserStatus.money, place);
  constexpr StatusItem::Type types[]{StatusItem::Type::Members, StatusItem::Type::PossesedG, StatusItem::Type::SelectedIdol};
  const int64_t numbers[]{place.CardNum + 7, 1'234'567, 0};
  for (size_t i = 0; i < items.size(); ++i) {
    items[i]->Initialize(types[i], i == 0 ? place.CardMaxNum : 0);
    items[i]->ChangeValue(numbers[i]);
  }
  over->SetData("所属アイドル", 7, place.CardNum, place.CardMaxNum);
  skills->SetView(
    {"きらめきのステージ", "ユニット全員のATKとHPを15%アップ"}, {"みんなでジャンプ", "ライブ中、まれにスコアを30%アップ"}, lock->IsOn());
}
