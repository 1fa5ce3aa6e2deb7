#pragma once
// What the player chose to see on the home screen: an idol before a background, an illustration, or both.
#include "net/messages/Home.h"

namespace ovo::Home {

class BackgroundCharaInfoModel {
public:
  explicit BackgroundCharaInfoModel(const NetworkModel::BackgroundCharaInfoNetworkModel& data);
  int32_t CardId, CharacterId = 0;              // the character of the first card; 0 for an unknown one
  std::vector<int32_t> CharaVoiceIdList;
  int32_t BackgroundId;
  bool IsShowCover, IsShowSpeech;

  void SetIsShowCover(bool isShow) { IsShowCover = isShow; }
  void SetIsShowSpeech(bool isShow) { IsShowSpeech = isShow; }
  void UpdateCharaCard(int32_t cardId) { CardId = cardId; }
  void UpdateBackground(int32_t backgroundId) { BackgroundId = backgroundId; }
};

class BackgroundIllustInfoModel {
public:
  BackgroundIllustInfoModel() = default;        // nothing chosen yet
  explicit BackgroundIllustInfoModel(const NetworkModel::BackgroundIllustInfoNetworkModel& data)
    : IllustId(data.illustId), IsShowIllustCover(data.showIllustCover) {}
  std::optional<int32_t> IllustId;
  bool IsShowIllustCover = true;
  bool CanPreview() const { return IllustId.has_value(); }

  void SetIsShowCover(bool isShow) { IsShowIllustCover = isShow; }
  void UpdateIllust(int32_t illustId) { IllustId = illustId; }
};

class BackgroundInfoModel {
public:
  explicit BackgroundInfoModel(const NetworkModel::BackgroundInfoNetworkModel& data);
  std::optional<BackgroundCharaInfoModel> CharaInfo;
  std::optional<BackgroundIllustInfoModel> IllustInfo;
};

}
