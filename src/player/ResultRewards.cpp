/*
 * Turns network reward items into entries and icons for results. ListOf joins equal rewards while
 * keeping their flags, and ResultRewardIcon draws one such entry. StandUpIcon works in two steps:
 * SetCardAsync loads the pictures, then RevealAsync turns over a card whose face was held back.
 */
#include "ResultRewards.h"
#include "foundation/GameUtility.h"
#include "foundation/Sounds.h"
#include "foundation/text/NumberExtension.h"
#include "storage/resources/ResourceManager.h"

std::vector<ResultRewardData> ResultRewardData::ListOf(const std::vector<NetworkModel::RewardItem>& items) {
  std::vector<ResultRewardData> list;
  for (auto& item : items) {
    ::RewardData reward(item);
    // Join adds the number when it matches, so the search itself does the merging, and a new entry
    // is made only when none took the reward. Flags gather by OR: 3 and then 2 of one item, the
    // second marked new, give one entry of 5 marked new.
    auto same = list.begin();
    while (same != list.end() && !same->RewardData.Join(reward)) ++same;
    auto& entry = same == list.end() ? list.emplace_back(reward) : *same;
    entry.RareFlg |= item.rareFlg;
    entry.NewFlg |= item.newFlg;
    entry.SoldFlg |= item.isSell;
  }
  std::ranges::sort(list, {}, &ResultRewardData::Order);
  return list;
}

void ResultRewardIcon::SetData(const ResultRewardData& data, std::function<void()> onDetail) {
  rewardIcon->SetData(data.RewardData, std::move(onDetail));
  amountText->SetText(NumberExtension::ToAmountString(data.RewardData.Num));
  newObj->SetActive(data.NewFlg);
  rareObj->SetActive(data.RareFlg);
  soldObj->SetActive(data.SoldFlg);
}

void ResultRewardPanel::Initialize(const std::vector<RewardData>& rewards) {
  noListMessage->SetActive(rewards.empty());
  nodeIcon->Host().SetActive(false);
  for (auto& reward : rewards) {
    auto icon = nodeIcon->Host().Clone(content.Get())->Get<RewardIconWithAmount>();
    icon->SetData(reward);
    icon->Host().SetActive(true);
  }
}

Task<> StandUpIcon::SetCardAsync(const CardMaster& card) {
  auto& resources = ResourceManager::Instance();
  auto face = co_await resources.LoadTextureAsync(card.GetCardFileName());
  auto& host = reward->Host();
  if (face) host.SetHeight(host.Size().x * static_cast<float>(face->Height()) / static_cast<float>(std::max(face->Width(), 1)));
  // Above SilverS the face moves into picture and the texture of card 0 is shown instead. The
  // height has already been taken from the real face.
  if (card.RarityId > static_cast<int>(Rarity::SilverS))
    picture = std::exchange(face, co_await resources.LoadTextureAsync(CardMaster::GetCardFileName(0)));
  reward->SetTexture(std::move(face));
  host.SetActive(true);
}

Task<> StandUpIcon::RevealAsync() {
  // Without a held picture there is nothing to turn and no sound. The exchange below empties it,
  // so a second call ends here.
  if (!picture) co_return;
  PlaySE(SE::ItemProduceGetSkill);
  co_await GameUtility::FlipImage(reward, std::exchange(picture, {}), true, {});
  if (particle) particle->Play();
}

DEFINE_COMPONENT(ResultRewardIcon)
DEFINE_COMPONENT(ResultRewardPanel)
DEFINE_COMPONENT(StandUpIcon)
