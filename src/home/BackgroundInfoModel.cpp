/*
 * Turns the server's answers about the home screen's picture into the models that the screens work
 * with. Parts that a message leaves out stay empty or at their defaults. HomeCustomModel builds
 * the choice first and the lists after it, because each list entry is marked by comparing its id
 * with what is chosen.
 */
#include "BackgroundInfoModel.h"
#include "HomeCustomModel.h"
#include "cards/CardMaster.h"
#include "cards/Character.h"

namespace ovo::Home {

BackgroundCharaInfoModel::BackgroundCharaInfoModel(const NetworkModel::BackgroundCharaInfoNetworkModel& data)
  : CardId(data.cardId),
    CharaVoiceIdList(data.charaVoiceIds),
    BackgroundId(data.backgroundId),
    IsShowCover(data.showCover),
    IsShowSpeech(data.showSpeech) {
  if (auto card = CardMaster::GetByPK(CardId)) CharacterId = card->CharacterId;
}

BackgroundInfoModel::BackgroundInfoModel(const NetworkModel::BackgroundInfoNetworkModel& data) {
  if (data.charaInfo) CharaInfo.emplace(*data.charaInfo);
  if (data.illustInfo) IllustInfo.emplace(*data.illustInfo);
}

// HasIllust follows the list of owned illustrations alone and is set even when the answer holds no
// choice.
CustomBackgroundInfoModel::CustomBackgroundInfoModel(const NetworkModel::ResHomeCustom& reply) : HasIllust(!reply.illustIds.empty()) {
  if (!reply.backgroundInfo) return;
  auto& info = *reply.backgroundInfo;
  if (info.charaInfo) CharaInfo.emplace(*info.charaInfo);
  if (info.illustInfo) IllustInfo = BackgroundIllustInfoModel(*info.illustInfo);
  // A number that has no name in the enumeration is dropped. The type then stays 0, which is
  // neither Chara nor Illust.
  if (auto type = static_cast<HomeBackgroundType>(info.selectType); !NameOf(type).empty()) BackgroundType = type;
}

void CustomBackgroundInfoModel::SetIsShowCover(bool isOn) {
  // Every type but Chara goes to the illustration, the unset 0 included.
  if (!IsBackgroundTypeChara()) IllustInfo.SetIsShowCover(isOn);
  else if (CharaInfo) CharaInfo->SetIsShowCover(isOn);
}

HomeCustomModel::HomeCustomModel(const NetworkModel::ResHomeCustom& reply)
  : BackgroundIdList(reply.backgroundIds), IllustIdList(reply.illustIds) {
  if (reply.backgroundInfo) BackgroundInfo.emplace(reply);
  // Without a chosen character there is nothing to mark the entries against: the id lists are
  // filled, but the data lists and the map stay empty.
  if (!BackgroundInfo || !BackgroundInfo->CharaInfo) return;
  auto& chosen = *BackgroundInfo->CharaInfo;
  for (auto& character : Character::CharacterRepository::Instance().GetAll()) {
    if (!character->ExistCard()) continue;
    CardList cards;
    // Ids that CardNftMaster knows are left out of the choice.
    for (int32_t id : character->AcquiredFacialImageIds)
      if (!CardNftMaster::GetByPK(id)) cards.push_back(std::make_shared<HomeCustomCardSelectListData>(id, chosen.CardId));
    // A character whose ids were all left out gets no entry, so GetCardDataList() answers null for
    // her instead of an empty list.
    if (!cards.empty()) CharacterCardDataListMap[character->CharacterId] = std::move(cards);
  }
  for (int32_t id : BackgroundIdList)
    BackgroundDataList.push_back(std::make_shared<HomeCustomBackgroundSelectListData>(id, chosen.BackgroundId));
  for (int32_t id : IllustIdList)
    IllustDataList.push_back(std::make_shared<HomeCustomBackgroundSelectListData>(id, BackgroundInfo->IllustInfo.IllustId));
}

const HomeCustomModel::CardList* HomeCustomModel::GetCardDataList(int32_t characterId) const {
  auto found = CharacterCardDataListMap.find(characterId);
  // Points into this model's map, so the caller must not keep it longer than the model.
  return found == CharacterCardDataListMap.end() ? nullptr : &found->second;
}

}
