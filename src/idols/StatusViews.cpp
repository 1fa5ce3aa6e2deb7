/*
 * Writes figures, names and skill texts into small views. A setter shows the values as they are at
 * the call, so a later change of the data needs another call. StatusItem needs Initialize before
 * ChangeValue, because the type and the maximum kept there decide how a number is written.
 * CardDetailOrnament keeps the id of the idol last shown, which its button reads when it is
 * clicked.
 */
#include "StatusViews.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/StringExtension.h"

using Character::CharacterModel;
using Character::CharacterRepository;

void StatusItem::Initialize(Type type, int64_t most) {
  // The numeric value of the type picks the row, so the rows have to stand in the order of
  // StatusItemType. A new type needs its row at the same position.
  static constexpr struct {
    std::string_view label, widest;
  } looks[]{{"所属アイドル:", "999/999"}, {"対象アイドル:", "999"}, {"所持G:", "999,999,999"}, {"合計レッスンG:", "999,999,999"},
    {"レッスンG:", "999,999,999"}, {"選択アイドル:", "999/999"}, {"選択アイドル:", "999,999"}, {"選択アイドル:", "999/999"},
    {"プレゼント数:", "999/999"}, {"合計売却G:", "999,999,999"}, {"集めたアイドル:", "99/99"}};
  ItemType = type;
  maximum = most;
  // A type beyond the table leaves both texts as they are. A negative one turns into a huge index
  // and ends here too.
  if (auto index = static_cast<size_t>(type); index < std::size(looks)) {
    label->SetText(looks[index].label);
    value->SetText(looks[index].widest);
  }
  // The widest text is set only to be measured. The width is not taken again in ChangeValue, so
  // the item keeps its size while the number changes.
  layout->Set(layout->preferred, {label->PreferredWidth() + value->PreferredWidth(), layout->preferred.y});
}

void StatusItem::ChangeValue(int64_t number) {
  auto text = NumberExtension::ToCommaString(number);
  // A number equal to the maximum is not over it: with a maximum of 200, 200 passes false to
  // SetColor and 201 passes true. Without a maximum, SelectedIdol shows dashes whatever the number
  // is.
  if (maximum != 0)
    value->SetText(StringExtension::SetColor(text, "blue", number > maximum) + "/" + NumberExtension::ToCommaString(maximum));
  else value->SetText(ItemType == Type::SelectedIdol ? "ー/ー" : text);
}

void UserStatusBarView::Render(int64_t gold, const ovo::Idol::DormitoryInfoModel& place) {
  goldText->SetText(NumberExtension::ToCommaString(gold));
  labelText->SetText(
    MessageManager::GetMessage(place.IsTamsel() ? MessageID::ButtonLabelAffiliatedIdols : MessageID::ButtonLabelDormitory));
  icon->SetName(place.IsTamsel() ? "person" : "home");
  countText->SetText(fmt::format("{}/{}", place.CardNum, place.CardMaxNum));
  // Outside the main roster, a Price of 0 disables the button.
  extendButton->SetInteractable(place.IsTamsel() || place.Price != 0);
}

void PopupBelongingIdolOver::SetData(std::string_view label, int64_t selectNum, int64_t cardNum, int64_t maxCardNum) {
  belongingLabel->SetText(label);
  selectedIdolNumText->SetText(std::to_string(selectNum));
  // cardNum must not include the chosen cards, as they are added here: 95 held and 10 chosen with
  // room for 100 give 105/100. The sum is red without a comparison, so the caller has to know that
  // it is too high.
  belongingText->SetText(StringExtension::ToRed(std::to_string(cardNum + selectNum)) + "/" + std::to_string(maxCardNum));
}

void CardDetailAuraTotalBonus::SetView(const CharacterMaster& idol) {
  // An idol without an entry in the repository shows a bonus of 0.
  auto state = CharacterRepository::Instance().Get(idol.CharacterId);
  atk->SetText(CharacterModel::GetDisplayString(state ? state->AtkBonus() : 0, PercentageFontSize));
  hp->SetText(CharacterModel::GetDisplayString(state ? state->HpBonus() : 0, PercentageFontSize));
}

void CardDetailOrnament::OnCreate() {
  slots->OnTap = [] {};                          // they are changed on their own screen
  ornamentSceneButton->Clicked().Subscribe(*this, [this] {
    // Worked out at the click, so one subscription serves whichever idol SetView showed last.
    auto category = CharacterUtility::GetIdolSegmentCategory(characterId);
    SceneManager::Instance().LoadScene(Scene::Ornament, std::make_shared<CharacterSelectLoadParameter>(category));
  });
}

void CardDetailOrnament::SetView(const CharacterMaster& idol) {
  characterId = idol.CharacterId;
  auto state = CharacterRepository::Instance().Get(characterId);
  atk->SetText(CharacterModel::GetDisplayString(state ? state->OrnamentBonusAtk : 0, PercentageFontSize));
  hp->SetText(CharacterModel::GetDisplayString(state ? state->OrnamentBonusHp : 0, PercentageFontSize));
  slots->Show(characterId);
}

void StatusPanelSkillText::SetView(const ovo::ICardSkillSummary& leader, const ovo::ICardSkillSummary& member, bool isLeaderSkillLocked) {
  leaderSkillNameText->SetText(leader.SkillName());
  leaderSkillDescriptionText->SetText(leader.SkillDescription());
  memberSkillNameText->SetText(member.SkillName());
  memberSkillDescriptionText->SetText(member.SkillDescription());
  // Both leader texts are filled in even when the skill is locked; the flag changes the panel
  // alone.
  leaderLockPanelObj->SetActive(isLeaderSkillLocked);
}

DEFINE_COMPONENT(StatusItem)
DEFINE_COMPONENT(UserStatusBarView)
DEFINE_COMPONENT(PopupBelongingIdolOver)
DEFINE_COMPONENT(CardDetailAuraTotalBonus)
DEFINE_COMPONENT(CardDetailOrnament)
DEFINE_COMPONENT(StatusPanelSkillText)
