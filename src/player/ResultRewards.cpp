#include "ResultRewards.h"
#include "foundation/GameUtility.h"
#include "foundation/Sounds.h"
#include "foundation/text/NumberExtension.h"

std::vector<ResultRewardData> ResultRewardData::ListOf(const std::vector<NetworkModel::RewardItem>& items) {
  std::vector<ResultRewardData> list;
  for (auto& item : items) {
    ::RewardData reward(item);
    auto same =
      std::ranges::find_if(list, [&](auto& known) { return known.RewardData.Type == reward.Type && known.RewardData.Id == reward.Id; });
    auto& entry = same == list.end() ? list.emplace_back(::RewardData(reward.Type, reward.Id, 0)) : *same;
    entry.RewardData.Num += reward.Num;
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

void StandUpIcon::SetTexture(const CardMaster& card, TaskQueue& task, TaskQueue& rareDropQueue) {
  bool isRare = card.RarityId > static_cast<int>(Rarity::SilverS);
  if (isRare)
    task.EnqueueLoadTexture(CardMaster::GetCardFileName(0), [this, &task](TextureRef back) {
      cardBackTexture = std::move(back);
      task.Next();
    });
  task.EnqueueLoadTexture(card.GetCardFileName(), [this, isRare, &task, &rareDropQueue](TextureRef picture) {
    Show(std::move(picture));
    if (isRare) {
      SetAnimation(rareDropQueue);
      SetTexture(cardBackTexture);
    }
    task.Next();
  });
}

void StandUpIcon::Show(TextureRef picture) {
  auto& host = reward->Host();
  host.SetActive(true);
  if (picture) host.SetHeight(host.Size().x * static_cast<float>(picture->Height()) / static_cast<float>(std::max(picture->Width(), 1)));
  SetTexture(std::move(picture));
}

void StandUpIcon::SetAnimation(TaskQueue& queue) {
  queue.Enqueue([self = Ref(this), picture = reward->GetTexture(), &queue] {
    PlaySE(SE::ItemProduceGetSkill);
    Forget(GameUtility::FlipImage(self->reward, picture, true, [&queue] { queue.Next(); }));
  });
  queue.Enqueue([self = Ref(this), &queue] {
    if (self->particle) self->particle->Play();
    queue.Next();
  });
}

DEFINE_COMPONENT(ResultRewardIcon)
DEFINE_COMPONENT(ResultRewardPanel)
DEFINE_COMPONENT(StandUpIcon)
