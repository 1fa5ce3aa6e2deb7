// The page of those with whom she sings.
#include "PlayerInfoPanel.h"
#include "cards/CardIcon.h"
#include "cards/detail/CardDetailPopup.h"
#include "events/core/EventDataStore.h"
#include "events/live/medley/MedleyUnitEditScene.h"
#include "foundation/Buttons.h"
#include "foundation/text/NumberExtension.h"
#include "live/select/LiveViews.h"

namespace Profile {

class PlayerUnitCard : public Component {
  COMPONENT(PlayerUnitCard, Component)
  FIELD(icon, Ref<CardIcon>);
  FIELD(button, Ref<Engine::Button>);
  FIELD(longTap, Ref<LongTapController>);
  RECORD_END
public:
  Subject<> OnTapped;                           // or held
  void SetData(std::shared_ptr<Card::UserCard> card);
  void OnCreate() override;
  void OnDestroy() override { OnTapped.Complete(); }
};

class PlayerAppealUnitNode : public PlayerInfoPage {
  COMPONENT(PlayerAppealUnitNode, PlayerInfoPage)
  FIELD(unitNameText, Ref<Text>);
  FIELD(cards, std::vector<Ref<PlayerUnitCard>>);
  FIELD(groupAttackTexts, std::vector<Ref<Text>>);             // from group 1
  FIELD(attackText, Ref<Text>);
  FIELD(hpText, Ref<Text>);
  FIELD(leaderSkillButton, Ref<Engine::Button>);
  FIELD(medleyUnitButton, Ref<Engine::Button>);                // of others, while an event has medleys
  RECORD_END
public:
  void Initialize(const PlayerInfoModel& model, PlayerInfoPanel& panel) override;

private:
  void ShowDetail(size_t place);
  std::vector<std::shared_ptr<Card::UserCard>> members;        // by place, none where nobody stands
};

void PlayerUnitCard::OnCreate() {
  // A hold ends in a click as well when the finger lifts, so a click that follows one is dropped;
  // otherwise the popup would open twice.
  button->Clicked().Subscribe(*this, [this] {
    if (!longTap->IsInvoked) OnTapped.Publish();
  });
  // The hold does not look at the button by itself, so an empty place has to be ruled out here.
  longTap->OnLongTap.Add(*this, [this] {
    if (button->IsInteractable()) OnTapped.Publish();
  });
}

void PlayerUnitCard::SetData(std::shared_ptr<Card::UserCard> card) {
  button->SetInteractable(card != nullptr);
  if (card) icon->SetData(card, true);
  else icon->Clear();
}

void PlayerAppealUnitNode::Initialize(const PlayerInfoModel& model, PlayerInfoPanel& newPanel) {
  panel = &newPanel;
  unitNameText->SetText(model.AppealUnitName);
  // Sized by the cards, so that places without an entry stay null and clear their icon.
  members.assign(cards.size(), nullptr);
  OrderedMap<int64_t, int64_t> attacks;         // by group
  OrderedMap<int64_t, std::shared_ptr<Card::UserCard>> leaders;
  int64_t hp = 0, attack = 0;
  // The model comes sorted by group and position, so the running number is the place. An empty
  // entry uses up its number before it is skipped; entries beyond the last card still count in the
  // sums.
  for (size_t i = 0; auto& place : model.UnitUserCardModelList) {
    if (i < members.size()) members[i++] = place.UserCard;
    if (!place.UserCard) continue;
    // Members with 3000 and 2500 in one group and 4000 in another give 5500 and 4000 in attacks,
    // and 9500 in attack.
    auto own = place.UserCard->GetAtk({.useAuraEffect = false});
    attacks[place.Group] += own;
    attack += own;
    hp += place.UserCard->GetHP({.useAuraEffect = false});
    // Made before the position is looked at, so a group with members but nobody in position 1
    // still passes a null leader on.
    auto& leader = leaders[place.Group];
    if (place.Position == 1) leader = place.UserCard;
  }
  for (size_t i = 0; i < cards.size(); ++i) {
    cards[i]->SetData(members[i]);
    cards[i]->OnTapped.Subscribe(*this, [this, i] { ShowDetail(i); });
  }
  // A group that has no text of its own still counts in the total.
  for (auto& [group, sum] : attacks)
    if (group >= 1 && group <= std::ssize(groupAttackTexts)) groupAttackTexts[group - 1]->SetText(NumberExtension::ToCommaString(sum));
  attackText->SetText(NumberExtension::ToCommaString(attack));
  hpText->SetText(NumberExtension::ToCommaString(hp));
  LiveSkillPopup::Leaders chosen;
  for (auto& [group, leader] : leaders) chosen.push_back(leader);
  leaderSkillButton->Clicked().Subscribe(*this, [chosen] { LiveSkillPopup::CreateInstance(chosen, MusicType::All, true); });
  medleyUnitButton->Host().SetActive(!model.IsMyStatus && EventDataStore::Instance().EventType() == OpenEventType::Medlive);
  medleyUnitButton->Clicked().Subscribe(*this, [id = model.UserStatus.userId] { MedleyUnitEditLoadParameter::Open(false, id); });
}

// Whatever is changed there shows here, too.
void PlayerAppealUnitNode::ShowDetail(size_t tapped) {
  Popup::CardDetailPopup::Cards shown;
  std::vector<size_t> places;
  int first = 0;
  // The popup gets only the filled places, so its numbers differ from those here. With cards in
  // places 0, 2 and 3, a tap on 3 gives first = 2, and places leads the popup's 1 back to place 2.
  for (size_t i = 0; i < members.size(); ++i)
    if (members[i]) {
      if (i == tapped) first = static_cast<int>(shown.size());
      shown.emplace_back(members[i], false);
      places.push_back(i);
    }
  // The page may be gone when the popup reports, hence the Ref that is asked first and the copied
  // list of places.
  auto redraw = [view = Ref<PlayerAppealUnitNode>(this), places](int index) {
    if (!view) return;
    auto place = places.at(index);
    view->cards[place]->SetData(view->members[place]);
  };
  Popup::CardDetailPopup::Open(std::move(shown), first, {.OnChanged = redraw});
}

}
