/*
 * Orders lists of idols by a choice that is kept per scene, and lets the player change it with a
 * button. Initialize has to come first, since Sort dereferences the group that it creates. A click
 * opens the popup on that same group; if the popup returns true, the label is renewed and OnSorted
 * fires, which is the owner's cue to call Apply again.
 */
#include "CharacterSortGroup.h"
#include "engine/text/ReadingOrder.h"
#include "ui/popups/PopupCreator.h"

CharacterSortGroup::CharacterSortGroup(Scene scene)
  : AbstractSortGroup(std::string(Engine::NameOf(scene)) + "CharacterSortGroup",
      {{SortItem::EpisodeId, "プロフィール順"}, {SortItem::FullName, "名前（五十音）"}, {SortItem::auraLv, "きらめきレベル"},
        {SortItem::CardsRegisteredNum, "出会ったカード"}, {SortItem::CardsIntimateMaxNum, "親密度MAX"},
        {SortItem::CardsTotalNum, "カードの種類"}, {SortItem::OrnamentAtk, "コーデATK"}, {SortItem::OrnamentHp, "コーデHP"},
        {SortItem::OrnamentTotal, "コーデ合計"}},
      SortItem::EpisodeId, AscDescType::Asc) {}

SortKey CharacterSortGroup::GetSortKey(Character::IReadOnlyCharacterModel& idol) const {
  constexpr int64_t behindAllWhenAscending = 99;
  auto master = idol.Master();
  switch (SelectedItem()) {
    using enum SortItem;
    case FullName: return Engine::ReadingOrder(master ? master->SortName : "");
    case FirstName: return Engine::ReadingOrder(master ? master->FirstName : "");
    case CardsRegisteredNum: return int64_t{idol.AcquiredCardKinds};
    case CardsIntimateMaxNum: return int64_t{idol.AchievedIntimateMaxCounts};
    case CardsTotalNum: return int64_t{idol.CardKinds};
    // Locked idols come last in both directions, with 99 when ascending and 0 when descending.
    // This holds as long as aura levels stay between 1 and 98.
    case auraLv: return idol.IsLock ? (IsAsc() ? behindAllWhenAscending : 0) : int64_t{idol.AuraLevel};
    case OrnamentAtk: return int64_t{idol.OrnamentBonusAtk};
    case OrnamentHp: return int64_t{idol.OrnamentBonusHp};
    case OrnamentTotal: return int64_t{idol.OrnamentBonusAtk} + idol.OrnamentBonusHp;
    default: return int64_t{master ? master->EpisodeSortId : 0};
  }
}

void CharacterSortGroup::Apply(Idols& idols) const {
  // The second sort must leave equal keys in place: two idols with 5 cards each then keep their
  // episode order, in descending lists too.
  SortByKey(idols, true, [](auto& idol) { return idol->Master() ? idol->Master()->EpisodeSortId : 0; });
  SortByKey(idols, IsAsc(), [this](auto& idol) { return GetSortKey(*idol); });
}

void CharacterSortButton::Initialize(Scene scene) {
  sort.emplace(scene);
  label->SetText(sort->CurrentStateText());
  button->Clicked().Subscribe(*this, [this] { Forget(EditAsync()); });
}

Task<> CharacterSortButton::EditAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<CharacterSortPopup>();
  popup->Edit(*sort, {&sort->SortGroupModel, &sort->AscDescModel});
  // On false neither the label changes nor an event goes out, so lists are not sorted anew.
  if (!co_await popup->ShowAndWaitHidePopupAsync()) co_return;
  label->SetText(sort->CurrentStateText());
  onSorted.Publish();
}

DEFINE_COMPONENT(CharacterSortPopup)
DEFINE_COMPONENT(CharacterSortButton)
