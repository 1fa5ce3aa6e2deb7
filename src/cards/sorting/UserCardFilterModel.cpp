#include "UserCardFilterModel.h"
#include "cards/OwnedCounts.h"
#include "player/Player.h"

using ovo::Component::IndexedToggleModel;

UserCardFilterModel::UserCardFilterModel(SortFilterSlotSaveKey slot)
  : FilterModelBase({&MainTypeFilterModel, &RarityFilterModel, &LiveSkillFilterModel, &OtherFilterModel}),
    MainTypeFilterModel(FilterSaveKey::MainTypeUserCard, slot, CardFilters::MainTypes()),
    RarityFilterModel(FilterSaveKey::RarityUserCard, slot, CardFilters::Rarities()),
    LiveSkillFilterModel(FilterSaveKey::LiveSkillUserCard, slot, CardFilters::LiveSkills()),
    OtherFilterModel(FilterSaveKey::OtherUserCard, slot, CardFilters::Others()) {
  UpdateDuplicateJudgementList(ovo::UserCardModelService::GetUserCardModelList());
  LoadSaveData();
  std::string scene(Engine::NameOf(slot));
  constexpr std::string_view olderNames[]{"CardTypeFilter", "CardRarityFilter", "CardLiveSkillFilter", "CardOtherFilter"};
  if (std::ranges::none_of(olderNames, [&](auto name) { return SaveManager::HasKey(scene + std::string(name)); })) return;
  LoadOlder(scene);
  Save();
  for (auto name : olderNames) SaveManager::DeleteKey(scene + std::string(name));
}

void UserCardFilterModel::LoadOlder(const std::string& keyStart) {
  using Filter = AbstractFilterGroup;
  Filter::LoadBits(MainTypeFilterModel.Options, keyStart + "CardTypeFilter", CardFilters::TypeBit);
  Filter::LoadBits(RarityFilterModel.Options, keyStart + "CardRarityFilter", CardFilters::RarityBit);
  Filter::LoadBits(LiveSkillFilterModel.Options, keyStart + "CardLiveSkillFilter", CardFilters::SkillBit);
  Filter::LoadBits(OtherFilterModel.Options, keyStart + "CardOtherFilter", CardFilters::OtherBit);
}

// ---- which card passes

bool UserCardFilterModel::CanDisplay(const Card::UserCard& card) const {
  auto row = card.CardMaster();
  if (!row || !RarityFilterModel.IsOn(row->Rarity())) return false;
  auto type = [&] { return ovo::CardTypeUtility::ToInferiorTypeIfSuperiorType(card.CardTypeModel().MainTypeModel.Type); };
  if (!MainTypeFilterModel.IsDefault() && !MainTypeFilterModel.Passes(type())) return false;
  auto skill = LiveSkillFilterModel.IsDefault() ? std::nullopt : CardFilters::SkillItemOf(*row);
  if (skill && !LiveSkillFilterModel.IsOn(*skill)) return false;
  return !OtherFilterModel.Options.IsAnyOn() || MeetsOthers(card, *row);
}

bool UserCardFilterModel::MeetsOthers(const Card::UserCard& card, const CardMaster& row) const {
  auto cardId = row.CardId;
  auto isInUnit = [&] {
    auto& player = Player::Instance();
    return player.IsInUnit(card.UserCardId()) || player.IsInEventUnit(card.UserCardId());
  };
  auto meets = [&](OtherFilterItem item) {
    switch (item) {
      using enum OtherFilterItem;
      case Duplicate: {
        auto found = counts.find(cardId);
        return found != counts.end() && found->second >= DuplicatedCardNum;
      }
      case RemoveUpperType: return !ovo::CardTypeUtility::IsSuperiorType(card.CardTypeModel().MainTypeModel.Type);
      case RemoveProtect: return !card.UserCardModel().IsLocked;
      case RemoveLevelMax: return !card.IsLevelMax();
      case IsUsedInUnit: return isInUnit();
      case IsNotUsedInUnit: return !isInUnit();
      case IsNotAlreadyStarLesson: return card.PotentialModel().StarRarityPotential() && !card.IsAlreadyStarLesson();
      case IsAlreadyStarLesson: return card.IsAlreadyStarLesson();
      default: return CardFilters::Meets(row, item);
    }
  };
  return std::ranges::all_of(OtherFilterModel.Options.ToggleModels(),
    [&](auto& option) { return !option.IsOn || meets(static_cast<OtherFilterItem>(option.Index)); });
}
