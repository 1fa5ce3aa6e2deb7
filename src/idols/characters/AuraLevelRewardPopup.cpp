/*
 * Shows what each aura level brings, in a popup that leads from a category to an idol and on to
 * her levels. ShowCategory builds the tabs and turns one on; the handler of that tab calls
 * ShowRewards, which fills the list. `lastShown` remembers the idol for each category, so that
 * coming back to one opens her tab again. The total aura runs through the same path under
 * AuraRewardMaster::TotalId, as a tab without an idol.
 */
#include "AuraLevelRewardPopup.h"
#include "cards/CharacterData.h"
#include "live/result/Hooks.h"
#include "player/RewardPopups.h"
#include "storage/SystemConfigMaster.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"

using Character::CharacterRepository;

// ---- what a level makes stronger

void AuraLevelBonusIcon::OnCreate() {
  // Reads currentData at the click, so the one subscription stays right when SetData gives the
  // icon another bonus.
  detailButton->Clicked().Subscribe(
    *this, [this] { Forget(ItemDetailPopupUseCase::ShowAsync(currentData.IconFileName, currentData.BonusName)); });
}

void AuraLevelBonusIcon::SetData(const AuraLevelBonusData& data) {
  currentData = data;
  percentText->SetText(Format("+{0}%", data.Percent));
  Forget(icon->LoadingIconAsync(data.IconFileName));
}

// ---- a level

namespace AuraRewards {

// Icons are made when they are lacking and hidden when they are spare, as a list row is filled
// again with other data. After a level with three rewards, one with a single reward shows icon 0
// and hides 1 and 2.
template<class T, class Item, class Show> static void ShowEach(
  std::vector<Ref<T>>& icons, T& base, const std::vector<Item>& items, Show show) {
  // The base is only the pattern for the clones and never shows an item itself.
  base.Host().SetActive(false);
  while (icons.size() < items.size()) icons.push_back(base.Host().Clone(base.Host().Parent())->template Get<T>());
  for (size_t i = 0; i < icons.size(); ++i) {
    icons[i]->Host().SetActive(i < items.size());
    if (i < items.size()) show(*icons[i], items[i]);
  }
}

}

void AuraLevelRewardListNode::UpdateData() {
  auto item = Data<AuraLevelRewardData>();
  auto& model = item->Model;
  theme->SetMain(IdolSegmentTheme::Get(model.Segment));
  levelText->SetText(std::to_string(model.Level));
  AuraRewards::ShowEach(
    bonusIcons, *auraLevelBonusIconBase, model.AuraLevelBonusDatas, [](auto& icon, auto& bonus) { icon.SetData(bonus); });
  AuraRewards::ShowEach(rewardIcons, *rewardIconBase, model.Rewards, [](auto& icon, auto& reward) { icon.SetData(reward); });
  auto& row = *rewardIconBase->Host().Parent();            // shrinks where it is too long
  // Measured after the icons are set, since they decide the preferred width. A row of 300 with 400
  // of content is scaled to 0.75; one with 200 would get 1.5 and is held at 1. The lower bound of
  // 1 keeps an empty row from dividing by zero.
  row.SetScale(std::min(row.Size().x / std::max(row.Get<HorizontalLayout>()->PreferredSize().x, 1.f), 1.f));
  achievedObject->SetActive(item->IsReached);
  grayImageSetter->SetGray(item->IsReached);
}

// ---- whose levels

void AuraLevelRewardCharacterTab::SetData(int64_t characterId, int32_t level) {
  CharacterId = characterId;
  // An id without a master row is taken for the total aura: it gets the fixed name and the sign in
  // place of a face.
  auto idol = CharacterMaster::GetByPK(characterId);
  theme->SetMain(IdolSegmentTheme::Get(IdolSegmentType::Total));
  // Comes after the total theme, so that an idol's own colour replaces it.
  if (idol) WearColorOf(idol->CharacterId, *theme);
  characterNameText->SetText(idol ? idol->CharacterName : "総合aura");
  characterLevelText->SetText(std::to_string(level));
  face->Host().SetActive(idol);
  totalSign->SetActive(!idol);
  if (idol) ResourceManager::Instance().LoadTexture(*face, idol->GetSquareFaceFileName());
}

// ---- the popup

Task<> AuraLevelRewardPopup::ShowAndWaitHideAsync(int64_t characterId) {
  auto popup = co_await PopupCreator::CreatePopupAsync<AuraLevelRewardPopup>();
  popup->Initialize(characterId);
  co_await popup->ShowAndWaitHidePopupAsync();
}

void AuraLevelRewardPopup::Initialize(int64_t characterId) {
  auto rewarded = AuraRewardMaster::GetRewardCharacterIdList();
  // Rewards are listed under original ids, so each idol's id is converted before the comparison. A
  // tab is wanted only for idols who have rewards.
  auto idols =
    SegmentTabs([&](auto& idol) { return std::ranges::count(rewarded, CompatibleMaster::ConvertToOriginalId(idol.CharacterId)) > 0; });
  auto options = idols.ToggleModels();
  // The total gets its toggle only if it has rewards.
  if (!AuraRewardMaster::GetAllByCharacterId(AuraRewardMaster::TotalId).empty())
    options.insert(options.begin(), {IdolSegmentCategoryType::Total, "総合"});
  categories.emplace(std::move(options), IdolSegmentCategoryType::Total);
  // An id of 0 asks for nobody, and the selection stays on the total.
  if (characterId) categories->Select(static_cast<int32_t>(CharacterUtility::GetIdolSegmentCategory(characterId)));

  characterTabBase->Host().SetActive(false);
  toggleMenu->Show(*categories);
  // Subscribed after the first selection is made, so the first tabs come from the direct call
  // below, with the requested idol.
  toggleMenu->OnValueChanged().Subscribe(*this, [this] { ShowCategory(lastShown[categories->SelectedValue()]); });
  ShowCategory(characterId);
}

int32_t AuraLevelRewardPopup::LevelOf(int64_t characterId) {
  auto& idols = CharacterRepository::Instance();
  if (characterId == AuraRewardMaster::TotalId) return idols.AuraTotalLevel;
  auto idol = idols.Get(characterId);
  // An idol without an entry in the repository counts as level 0.
  return idol ? idol->AuraLevel : 0;
}

// Her own tab first where she is among them.
void AuraLevelRewardPopup::ShowCategory(int64_t characterId) {
  // Tabs belong to one category, so the old objects have to go before the vector forgets them.
  for (auto& tab : tabs) tab->Host().Destroy();
  tabs.clear();
  std::vector<const CharacterMaster*> idols;
  auto category = static_cast<IdolSegmentCategoryType>(categories->SelectedValue());
  if (category != IdolSegmentCategoryType::Total)
    idols = CharacterMaster::FindAll(
      [=](auto& row) { return row.ExistsAuraIdol() && CharacterUtility::GetIdolSegmentCategory(row.CharacterId) == category; });
  // The sort is not stable, so the address of the row settles equal EpisodeSortIds and keeps their
  // order the same at every showing.
  std::ranges::sort(idols, {}, [](auto* row) { return std::pair(row->EpisodeSortId, row); });
  std::vector<int64_t> ids;
  for (auto idol : idols) ids.push_back(idol->CharacterId);
  if (category == IdolSegmentCategoryType::Total) ids.push_back(AuraRewardMaster::TotalId);

  for (auto id : ids) {
    auto tab = tabs.emplace_back(characterTabBase->Host().Clone(characterTabBase->Host().Parent())->Get<AuraLevelRewardCharacterTab>());
    tab->Host().SetActive(true);
    tab->SetData(id, LevelOf(id));
    // Added before a tab is turned on below, or the first list would not be filled.
    tab->toggle->onValueChanged.Add([this, id](bool isOn) {
      if (isOn) ShowRewards(id);
    });
  }
  // With no tab to turn on, the list has to be emptied here, or it would keep the rewards of the
  // former category.
  if (tabs.empty()) return rewardListView->MakeList(std::vector<std::shared_ptr<AuraLevelRewardData>>());
  // An id that is not among the tabs, such as one from another category, falls back to the first
  // tab.
  auto first = std::ranges::find(tabs, characterId, [](auto& tab) { return tab->CharacterId; });
  (first == tabs.end() ? tabs.front() : *first)->toggle->Set(true);
}

// The highest level above all others; the list begins where she stands.
void AuraLevelRewardPopup::ShowRewards(int64_t characterId) {
  lastShown[categories->SelectedValue()] = characterId;
  auto models = AuraRewardMaster::GetAllByCharacterId(characterId);
  std::ranges::sort(models, std::greater(), &AuraLevelRewardModel::Level);
  std::vector<std::shared_ptr<AuraLevelRewardData>> items;
  for (auto& model : models) items.push_back(std::make_shared<AuraLevelRewardData>(std::move(model), LevelOf(characterId)));
  // Levels run downwards, so the first reached one is the highest reached. With levels 5 to 1 and
  // 3 reached, it is at index 2.
  auto reached = std::ranges::find(items, true, &AuraLevelRewardData::IsReached);
  // With nothing reached, the place is the last entry, the lowest level. An empty list gives -1,
  // which the check before ScrollTo keeps out.
  auto place = reached == items.end() ? std::ssize(items) - 1 : reached - items.begin();
  rewardListView->MakeList(items);
  if (!items.empty()) Forget(rewardListView->ScrollTo(static_cast<int>(place), 0, Ease::Linear, ovo::ScrollList::AlignmentType::Bottom));
}

// The hook passes no id, so the popup opens with the default declared for ShowAndWaitHideAsync.
AT_START {
  Hooks::showAuraLevelRewards = [] { return AuraLevelRewardPopup::ShowAndWaitHideAsync(); };
}

DEFINE_COMPONENT(AuraLevelBonusIcon)
DEFINE_COMPONENT(AuraLevelRewardListNode)
DEFINE_COMPONENT(AuraLevelRewardCharacterTab)
DEFINE_COMPONENT(AuraLevelRewardPopup)
