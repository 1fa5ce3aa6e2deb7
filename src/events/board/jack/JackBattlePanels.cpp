/*
 * Fills the two sides that face each other before a fight, and the popups that change the right
 * one. The player's side is drawn from the current battle unit, the other from a shared
 * JackBattleLoadParameter. A new opponent or difficulty is first written into that parameter and
 * saved; then the panel fades out, is drawn again from it and makes its entrance once more.
 */
#include "JackBattlePanels.h"
#include "cards/CardMaster.h"
#include "cards/CharacterMaster.h"
#include "foundation/GameUtility.h"
#include "foundation/InputBlocker.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/RichTextExtension.h"
#include "net/SceneRequest.h"
#include "player/Player.h"
#include "storage/Session.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"

using MessageManager::GetMessage;

void JackUnitBasePanel::initialize(const NetworkModel::JackUnitInfo& info) {
  team->SetTeam(info.teamId);
  RichTextExtension::SetText(*atk, info.atk, {.hasComma = true});
  RichTextExtension::SetText(*hp, info.hp, {.hasComma = true});
  userName->SetText(info.name);
  auto card = CardMaster::GetByPK(info.cardId);
  chara->Show(card);
  // Either lookup may find nothing; then the name logo stays as it was.
  if (auto idol = card ? CharacterMaster::GetByPK(card->CharacterId) : nullptr)
    ResourceManager::Instance().LoadTexture(*charaNameLogo, idol->GetNameBGFileName());
}

Task<> JackUnitBasePanel::ShowAnimationAsync() {
  InputBlock block;
  // Written as i + 1 because size() - 1 would wrap around on an empty list. All but the last are
  // started without waiting, and the last alone decides when input is free again.
  for (size_t i = 0; i + 1 < showAnimations.size(); ++i) showAnimations[i]->ReplayTween();
  if (!showAnimations.empty()) co_await showAnimations.back()->ReplayTweenAsync();
}

// ---- the player

void JackPlayerPanel::Initialize(int64_t teamId) {
  auto info = NetworkModel::JackUnitInfo::CreateFromUserUnit(Player::Instance().GetBattleUnit());
  // Has to be set before initialize, which colours the panel by it.
  info.teamId = teamId;
  initialize(info);
  // Zero hides both plates until a bonus is reported.
  UpdatePowerUp(0, 0);
}

void JackPlayerPanel::UpdatePowerUp(int64_t atkUp, int64_t hpUp) {
  // A 10 reads +10%, while a 0 hides the plate along with its text.
  for (auto [text, percent] : {std::pair(&atkUpText, atkUp), std::pair(&hpUpText, hpUp)}) {
    (*text)->SetText(Format("+{0}%", percent));
    (*text)->Host().Parent()->SetActive(percent != 0);
  }
}

// ---- the other side

void JackEnemyPanel::Initialize(std::shared_ptr<JackBattleLoadParameter> newParam) {
  param = std::move(newParam);
  bool isUser = param->IsUser();
  for (auto part : {&enemyChangeButton->Host(), record.Get()}) part->SetActive(isUser);
  for (auto part : {&difficultyChangeButton->Host(), rewards.Get()}) part->SetActive(!isUser);
  // Both wait for ShowAnimationAsync, so no battle can be started before the entrance is over.
  bossEffect->SetActive(false);
  battleButton->SetActive(false);
  // Subscribed here and not in UpdateData, which runs again after each change and would add a
  // second handler.
  enemyChangeButton->Clicked().Subscribe(*this, [this] { Forget(ChangeEnemyAsync()); });
  difficultyChangeButton->Clicked().Subscribe(*this, [this] { Forget(ChangeDifficultyAsync()); });
  UpdateData();
}

void JackEnemyPanel::UpdateData() {
  auto& enemy = param->EnemyInfo();
  initialize(*enemy.enemyUnitInfo);
  if (enemy.userInfo) {
    // ChangeEnemyAsync reads the condition without asking; a button that cannot be pressed without
    // one is what allows that.
    enemyChangeButton->SetInteractable(enemy.userInfo->changeCondition.has_value());
    // Five digits, so 7 wins read 00007.
    winCount->SetText(Format("{0:D5}", enemy.userInfo->winCount));
    loseCount->SetText(Format("{0:D5}", enemy.userInfo->loseCount));
    return;
  }
  // Must follow initialize, which has just set the look by team. From here on bossInfo has to be
  // present, as the enemy is no player.
  team->SetLook(JackTeamLook::Boss());
  tagText->SetText("BOSS");
  difficulty->SetText(enemy.bossInfo->difficulty);
  auto& list = enemy.bossInfo->rewardList;
  // The number of icons is fixed by the layout. With four icons and two rewards the last two are
  // hidden; rewards beyond the icons are not shown.
  for (size_t i = 0; i < rewardIcons.size(); ++i) {
    rewardIcons[i]->Host().SetActive(i < list.size());
    if (i < list.size()) rewardIcons[i]->SetData(RewardData(list[i]));
  }
}

Task<> JackEnemyPanel::ShowAnimationAsync() {
  co_await JackUnitBasePanel::ShowAnimationAsync();
  battleButton->SetActive(true);
  bossEffect->SetActive(!param->IsUser());
  // The first clip is for another player, the second for a boss.
  readyAnimation->Play(param->IsUser() ? 0 : 1);
}

Task<> JackEnemyPanel::UpdateDataWithFadeAsync() {
  {
    // The inner braces end this block before the entrance, which brings its own.
    InputBlock block;
    bossEffect->SetActive(false);
    battleButton->SetActive(false);
    co_await GameUtility::EasingAsync(UIFadeDuration, [this](float progress) { fadeParts->SetAlpha(1 - progress); });
    // Swapped while nothing is visible; the alpha then returns at once, and the entrance brings
    // the parts in.
    UpdateData();
    fadeParts->SetAlpha(1);
  }
  co_await ShowAnimationAsync();
}

Task<> JackEnemyPanel::ChangeEnemyAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<JackEnemyChangePopup>();
  popup->SetData(*param->EnemyInfo().userInfo->changeCondition);
  if (!co_await popup->ShowAndWaitHidePopupAsync()) co_return;
  auto reply = co_await Ask<NetworkModel::ResJackBattleUserChange>();
  // Taken over before the enemy is checked, so the player's status is up to date even when no
  // usable opponent came back.
  if (reply.userStatus) Player::Instance().CopyUserStatus(*reply.userStatus);
  if (!reply.enemyInfo || !reply.enemyInfo->enemyUnitInfo || !reply.enemyInfo->userInfo) co_return;
  param->Data.UpdateEnemyInfo(*reply.enemyInfo);
  // Saved before the fade, so a change already made is kept whatever happens to the animation.
  param->Save();
  co_await UpdateDataWithFadeAsync();
}

Task<> JackEnemyPanel::ChangeDifficultyAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<JackDifficultySelectPopup>();
  popup->SetData(*param);
  auto chosen = co_await popup->ShowAndWaitHidePopupAsync();
  // Closing without a choice and choosing the present difficulty both leave things as they are.
  if (!chosen || *chosen == param->EnemyIndex) co_return;
  param->EnemyIndex = *chosen;
  param->Save();
  Session::Set(SessionKey::JackBossDifficulty, *chosen);
  co_await UpdateDataWithFadeAsync();
}

// ---- the popups

void JackEnemyChangePopup::SetData(const NetworkModel::ChangeCondition& condition) {
  // With 1000 in hand and 1500 needed, after is -500: the shortage is named and the button is off.
  // Exactly 0 left is still enough.
  auto money = Player::Instance().UserStatus.money, after = money - condition.needMoney;
  confirmText->SetText(GetMessage(MessageID::JackConfirmGoldForChange, condition.needMoney));
  RichTextExtension::SetText(*moneyBeforeText, money, {.hasComma = true});
  moneyAfterText->SetText(after < 0 ? GetMessage(MessageID::JackShortage) : Format("{0:#,0}", after));
  remainCountText->SetText(GetMessage(MessageID::JackChangeableCount, condition.remainNum));
  okButton->SetInteractable(after >= 0);
}

void JackDifficultySelectPopup::SetData(const JackBattleLoadParameter& param) {
  // Serves as the pattern for the clones and is never shown itself; each clone is switched on
  // separately.
  buttonBase->Host().SetActive(false);
  int32_t index = 0;
  for (auto& enemy : param.Data.enemyInfoList) {
    auto button = buttonBase->Host().Clone(buttonBase->Host().Parent())->Get<Button>();
    button->Host().SetActive(true);
    button->GetBelow<Text>(InactiveToo)->SetText(enemy.bossInfo ? enemy.bossInfo->difficulty : "");
    button->Select(index == param.EnemyIndex);
    // The index is captured by value, since it moves on with the loop. It is the place in
    // enemyInfoList, the same count that EnemyIndex uses.
    button->Clicked().Subscribe(*this, [this, index] { setResultValue(index); });
    ++index;
  }
}

DEFINE_COMPONENT(JackPlayerPanel)
DEFINE_COMPONENT(JackEnemyPanel)
DEFINE_COMPONENT(JackEnemyChangePopup)
DEFINE_COMPONENT(JackDifficultySelectPopup)
