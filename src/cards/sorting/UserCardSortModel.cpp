/*
 * Decides what a list of the player's cards is ordered by. The constructor registers the items
 * that can be chosen and takes over a choice stored under an older key; GetSortKey then turns a
 * card into the value that is compared for the chosen item.
 */
#include "UserCardSortModel.h"
#include "cards/CharacterMaster.h"
#include "engine/text/ReadingOrder.h"

UserCardSortModel::UserCardSortModel(bool useAuraEffect, SortFilterSlotSaveKey slot)
  : SortModelBase(SortSaveKey::UserCard, slot,
      {{UserCardSortItem::GetDate, "入手順", false, "clock", Engine::Color::Hex(0x3b8fe8)},
        {UserCardSortItem::Rarity, "レア度", false, "crown", Engine::Color::Hex(0xe8a012)},
        {UserCardSortItem::IdolName, "アイドル名", false, "person", Engine::Color::Hex(0xf0609a)},
        {UserCardSortItem::Atk, "ATK", false, "bolt", Engine::Color::Hex(0xf2603c)},
        {UserCardSortItem::Hp, "HP", false, "clover", Engine::Color::Hex(0x2cae86)},
        {UserCardSortItem::Lv, "レベル", false, "star", Engine::Color::Hex(0xf5a524)},
        {UserCardSortItem::Intimate, "親密度", false, "heart", Engine::Color::Hex(0xe0508c)},
        {UserCardSortItem::SparkleCount, "SPARKLE回数", false, "sparkle", Engine::Color::Hex(0x9a6bf0)}},
      UserCardSortItem::GetDate),
    useAuraEffect(useAuraEffect) {
  // For IdolSelect the key is "IdolSelectCardSortGroup". The choice is saved in the new form
  // before the old key goes, so it is stored somewhere at every moment; once the key is gone,
  // later constructions return early.
  auto older = std::string(Engine::NameOf(slot)) + "CardSortGroup";
  if (!SaveManager::HasKey(older)) return;
  LoadOlder(older);
  Save();
  SaveManager::DeleteKey(older);
}

void UserCardSortModel::LoadOlder(const std::string& key) {
  // The sign carries the direction: 5 means Atk ascending, -5 Atk descending. The fallback, -2, is
  // GetDate descending.
  int64_t value = SaveManager::GetInt(key, -static_cast<int32_t>(UserCardSortItem::GetDate));
  Select(static_cast<int32_t>(std::abs(value)), static_cast<int32_t>(value > 0 ? AscDescType::Asc : AscDescType::Desc));
}

SortKey UserCardSortModel::GetSortKey(const Card::UserCard& card) const {
  auto row = card.CardMaster();
  switch (SelectedItem()) {
    using enum UserCardSortItem;
    case GetDate: return card.UserCardModel().CreateTime;
    case Rarity: return int64_t{CardRarityExtention::GetOrder(row ? row->Rarity() : ::Rarity::None, {.isStarRarity = card.IsStarRarity()})};
    case IdolName: {
      auto idol = row ? row->CharacterMaster() : nullptr;
      return Engine::ReadingOrder(idol ? idol->SortName : "");
    }
    case Atk: return card.GetAtk({.useAuraEffect = useAuraEffect});
    case Hp: return card.GetHP({.useAuraEffect = useAuraEffect});
    case Lv: return card.BasicStatusModel().Level;
    // Cards of equal intimacy are told apart by their maximum: 12 of 50 gives 120050, 12 of 30
    // gives 120030. This holds while maxima stay below 10000.
    case Intimate: return card.IntimateModel().CurrentIntimate * IntimateSortPriority + (row ? row->MaxIntimate() : 0);
    case SparkleCount: return int64_t{card.SparkleModel().CurrentSparkleCount()};
  }
  return int64_t{0};
}
