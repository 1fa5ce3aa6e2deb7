/*
 * Writes a CardDetailPopupModel into the sheets beside the picture. Both card sheets run the base
 * UpdatePanel first, for name, message and profile button, and then add or correct their own
 * parts. StatusPanelView passes the details on to smaller views for values, skills, intimacy,
 * sparkle and potential, and sizes its scroll area by the buttons left active. The idol's page has
 * an update of its own and loads its picture in a task. Lists are matched to the views of the
 * layout by index, and views left over are hidden.
 */
#include "Panels.h"
#include "Hooks.h"
#include "cards/AuraCharaPanelBackground.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"
#include "storage/SystemConfigMaster.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"

namespace Popup::CardDetail {

// ---- what both tell

void CardDetailPopupPanelBase::UpdatePanel(const CardDetailPopupModel& model) {
  auto& card = model.CurrentCard();
  cardNameText->SetText(card.CardMaster->CardName);
  messageText->SetText(card.UserParameter().CardDialog);
  bool isSet = card.IsSetProfileCard();
  // Only the player's own card offers this button; once the card is the profile card, the button
  // stays visible but disabled, with another text.
  profileCardButton->Host().SetActive(card.IsMyUserCard());
  profileCardButton->SetInteractable(!isSet);
  profileCardButtonText->SetText(MessageManager::GetMessage(isSet ? MessageID::AlreadySetProfileIdol : MessageID::SetProfileIdol));
}

void StockCardPanelView::UpdatePanel(const CardDetailPopupModel& model) {
  CardDetailPopupPanelBase::UpdatePanel(model);
  auto& card = *model.CurrentCard().CardMaster;
  rarity->SetRarity(card.Rarity(), false);
  // A missing master row clears the text, so the name from the card before does not linger; the
  // type below works alike.
  rarityText->SetText(card.RarityMaster() ? card.RarityMaster()->RarityName : "");
  mainType->SetType(card.Type());
  mainTypeNameText->SetText(card.CardTypeMaster() ? card.CardTypeMaster()->TypeName : "");
  // Looked up by config type and card id together; a card without an entry gets an empty text.
  auto description = SystemConfigMaster::GetByPK(static_cast<int32_t>(ConfigType::Description), card.CardId);
  descriptionText->SetText(description ? description->Value : "");
}

void CardDetailPopupAuraPanelView::UpdatePanel(const CardDetailPopupModel& model) {
  auto character = model.CurrentCard().CardMaster->CharacterMaster();
  // A missing character ends up as a missing idol, so the one test below covers both before either
  // is dereferenced.
  auto idol = character ? character->AuraEffect() : nullptr;
  if (!idol) return;
  characterName->SetText(character->CharacterName);
  GetBelow<AuraCharaPanelBackground>(InactiveToo)->SetView(*character);
  auraStatusPanel->Render(*idol, model.CanMoveScene);
  characterDetailButton->SetInteractable(model.CanMoveScene);
  // Replaces the task of the previous card, so its picture is no longer the one waited for.
  picture = ShowPictureAsync(*character);
}

Task<> CardDetailPopupAuraPanelView::ShowPictureAsync(const CharacterMaster& character) {
  // File name and id are read before the wait, so the reference to the character is not needed
  // after it.
  auto file = character.GetNormalStandingIllustFileName();
  auto id = character.CharacterId;
  charaImage->SetPicture(co_await ResourceManager::Instance().LoadTextureAsync(file), file, id);
}

// ---- what a card is worth

void CardDetailSubTypeIconView::Render(const SubTypeModel& subType) {
  typeIcon->SetType(subType.Type);
  lockCover->SetActive(!subType.IsReleased);
}

void StatusPanelBaseParametersView::SetView(const CardDetailPopupModel& model) {
  auto& card = model.CurrentCard();
  auto& parameter = card.UserParameter();
  rarity->SetRarity(card.CardMaster->Rarity(), parameter.IsStar);
  rarityText->SetText(card.CardMaster->RarityMaster() ? card.CardMaster->RarityMaster()->GetRarityName(parameter.IsStar) : "");
  // Turns a number into text and passes on whether it is to be coloured: the level at its reward
  // maximum, attack and health while the aura bonus is active.
  auto mark = [](int64_t number, OvoColor color, bool isMarked) {
    return StringExtension::SetColor(std::to_string(number), color, isMarked);
  };
  currentLvText->SetText(mark(parameter.Level, OvoColor::CardDetailLevelMax, parameter.IsRewardMaxLevel()));
  maxLvText->SetText(std::to_string(parameter.MaxLevel));
  lvGauge->SetValue(parameter.ExpProgress);
  atkText->SetText(mark(model.CurrentAtk(), OvoColor::CardDetailIncludeAuraBonus, model.IsActiveAuraBonus));
  hpText->SetText(mark(model.CurrentHp(), OvoColor::CardDetailIncludeAuraBonus, model.IsActiveAuraBonus));
  mainTypeIcon->SetType(parameter.CardTypeModel.MainTypeModel.Type);
  mainTypeNameText->SetText(parameter.CardTypeModel.MainTypeModel.Name());
  auto& subTypes = parameter.CardTypeModel.SubTypeModelList;
  noSubTypeObj->SetActive(subTypes.empty());
  // With one sub type and three icons, the first icon is rendered and the other two are hidden.
  // Sub types beyond the number of icons are not shown.
  for (size_t i = 0; i < subTypeIcons.size(); ++i) {
    subTypeIcons[i]->Host().SetActive(i < subTypes.size());
    if (i < subTypes.size()) subTypeIcons[i]->Render(subTypes[i]);
  }
}

// ---- intimacy

void IntimateHeartWithRewardItem::SetGauge(int64_t currentValue, const IntimateGaugeMaster& gauge) {
  bool isMax = currentValue == gauge.MaxIntimatePoint;
  // 30 of 120 gives 0.25 and shows the reward; 120 of 120 gives 1 and shows maxObj. A maximum of 0
  // counts as a full bar, which also avoids dividing by zero.
  gaugeBar->SetValue(gauge.MaxIntimatePoint ? static_cast<float>(currentValue) / static_cast<float>(gauge.MaxIntimatePoint) : 1);
  rewardBalloon->SetActive(!isMax);
  maxObj->SetActive(isMax);
  // Set only while the balloon is visible, as a full gauge has no reward left to announce.
  if (!isMax) rewardIcon->SetData(RewardData(static_cast<RewardType>(gauge.RewardType), gauge.RewardId, gauge.RewardNum));
}

void StatusPanelIntimateView::SetView(const ovo::Idol::IntimateModel& intimate) {
  auto& gauges = intimate.IntimateGaugeModelList;
  Host().SetActive(!gauges.empty());
  intimateValue->SetText(std::to_string(intimate.CurrentIntimate) + "/" + std::to_string(intimate.MaxIntimate));
  for (size_t i = 0; i < hearts.size(); ++i) {
    // A heart is shown only if the card has a gauge at this index and the master has a row for it;
    // otherwise row is null and the heart is hidden.
    auto row = i < gauges.size() ? IntimateGaugeMaster::GetByPK(gauges[i].GaugeId) : nullptr;
    hearts[i]->Host().SetActive(row);
    if (row) hearts[i]->SetGauge(gauges[i].IntimatePoint, *row);
  }
}

// ---- potential

void StatusPanelItemProduceNode::OnCreate() {
  // Subscribed once, with the index and not the content: shown is looked up at the time of the
  // tap, so the same handlers serve each card that SetView brings.
  for (size_t i = 0; i < gauges.size(); ++i)
    if (auto& detail = gauges[i]->detailButton)
      detail->Clicked().Subscribe(*this, [this, i] {
        // shown may be shorter than gauges, or still empty before the first SetView.
        if (i < shown.size()) OnTapPotentialDetailButton.Publish(shown[i]);
      });
}

void StatusPanelItemProduceNode::SetView(const OneCardModel& card) {
  // Kept as a member because the detail buttons publish from it. Its order decides which gauge
  // shows which content.
  shown = CardPotentialContentMaster::GetItemProducePotentialContents(card.CardMaster->CardId);
  Host().SetActive(!shown.empty());
  for (size_t i = 0; i < gauges.size(); ++i) {
    gauges[i]->Host().SetActive(i < shown.size());
    if (i < shown.size())
      gauges[i]->Initialize(ovo::Idol::PotentialGaugeModel(*card.CardMaster, shown[i]->GaugeId), card.UserParameter().Level);
  }
}

// ---- all of it

void StatusPanelView::OnCreate() {
  // This button takes the tap where switching is not possible yet, and tells the condition.
  switchSurfaceLockedButton->Clicked().Subscribe(
    *this, [] { Forget(DevuPopupCreator::OkPopupAsync(MessageID::SwitchSurfaceOpenCondition)); });
}

void StatusPanelView::UpdatePanel(const CardDetailPopupModel& model) {
  CardDetailPopupPanelBase::UpdatePanel(model);
  auto& card = model.CurrentCard();
  auto& parameter = card.UserParameter();
  // Has to follow the base call, which sets the same flag from the profile state alone and would
  // enable the button again.
  if (card.CardMaster->IsNft()) profileCardButton->SetInteractable(false);
  acquiredStateView->Render(parameter.AcquiredStateModel);
  baseStatus->SetView(model);
  skillInfoView->Show(parameter.SkillModel, static_cast<int>(model.CurrentSkillTabIndex));
  UpdateButtons(model);
  UpdateGrowth(card);
}

void StatusPanelView::UpdateButtons(const CardDetailPopupModel& model) {
  auto& card = model.CurrentCard();
  bool isMine = card.IsMyUserCard();
  protectionButton->Host().SetActive(isMine);
  protectionButton->Select(card.UserParameter().IsLocked);
  auraSwitchButton->Host().SetActive(isMine);
  auraSwitchButton->Select(model.IsActiveAuraBonus);
  auraSwitchButtonText->SetText(MessageManager::GetMessage(model.IsActiveAuraBonus ? MessageID::AuraOnLabel : MessageID::AuraOffLabel));
  // Needs both leave to change scenes and an answer in the hook; an empty hook tests as false and
  // hides the button.
  lessonButton->Host().SetActive(model.CanMoveScene && Hooks::lessonParameter);
  // Another's card can always be switched, one's own only when evolved. An own card with two faces
  // that is not evolved shows the switch disabled and the locked button with it.
  bool hasTwoFaces = !card.CardMaster->IsEvolvedOnly() && (isMine || card.IsRewardCard()),
       canSwitch = !isMine || card.CardMaster->IsEvolved();
  switchSurfaceButton->Host().SetActive(hasTwoFaces);
  switchSurfaceButton->SetInteractable(canSwitch);
  switchSurfaceLockedButton->Host().SetActive(!canSwitch);

  // Where there is nothing to do, the text has the whole sheet.
  constexpr float actionsHeight = 82, edge = 14;
  // Must come after all the buttons have been set, the profile button in the base included. The
  // children's own flags are asked, so the answer holds even if a parent is hidden. One active
  // button gives a lower offset of 82 and the fade; none gives 14 and no fade.
  bool hasActions = std::ranges::any_of(actions->Children(), &Object::IsActiveSelf);
  fade->SetActive(hasActions);
  scroll->Host().SetOffsets({0, hasActions ? actionsHeight : edge}, {0, 0});
}

void StatusPanelView::UpdateGrowth(const OneCardModel& card) {
  auto& parameter = card.UserParameter();
  // Sparkle and potential belong to own cards that are not IsEventVuri; intimacy asks only for an
  // own card with an intimacy model.
  bool isMine = card.IsMyUserCard(), isFull = isMine && !card.CardMaster->IsEventVuri();
  intimate->Host().SetActive(isMine && parameter.IntimateModel);
  // SetView may hide the panel again when the model has no gauges, so it has to follow the line
  // above. The same holds for itemProduce and its contents below.
  if (isMine && parameter.IntimateModel) intimate->SetView(*parameter.IntimateModel);
  idolSparkle->SetActive(isFull);
  itemProduce->Host().SetActive(isFull);
  if (!isFull) return;
  // A count of 3 reads "+3"; the maximum goes into its own text without the sign.
  currentAdditionalLevelLimitText->SetText("+" + std::to_string(parameter.SparkleModel.CurrentSparkleCount()));
  maxAdditionalLevelLimitText->SetText(std::to_string(parameter.SparkleModel.MaxSparkleCount));
  sparkleInfoView->Initialize(parameter.SparkleModel);
  itemProduce->SetView(card);
}

}

// CardDetailPopupPanelBase is not in this list, as it is abstract and exists only through the two
// sheets derived from it.
DEFINE_COMPONENT(Popup::CardDetail::StockCardPanelView)
DEFINE_COMPONENT(Popup::CardDetail::CardDetailPopupAuraPanelView)
DEFINE_COMPONENT(Popup::CardDetail::CardDetailSubTypeIconView)
DEFINE_COMPONENT(Popup::CardDetail::StatusPanelBaseParametersView)
DEFINE_COMPONENT(Popup::CardDetail::IntimateHeartWithRewardItem)
DEFINE_COMPONENT(Popup::CardDetail::StatusPanelIntimateView)
DEFINE_COMPONENT(Popup::CardDetail::StatusPanelItemProduceNode)
DEFINE_COMPONENT(Popup::CardDetail::StatusPanelView)
