/*
 * Holds the choice while it is being edited, along with the lists it is made from.
 * CustomBackgroundInfoModel takes the changes and passes them to the part for the idol or for the
 * illustration, while HomeCustomModel is built from the server's answer and owns that choice and
 * the lists. The entries get their marks on construction; the Update methods change the choice but
 * not the marks.
 */
#pragma once
// The choice of the home screen's picture while the player changes it, and what there is to choose from.
#include "BackgroundInfoModel.h"
#include "ui/lists/ListData.h"

// The server's selectType is cast to these numbers and the toggle index is counted from them, so
// they must not be renumbered.
ENUMERATION(HomeBackgroundType, int32_t, Chara = 1, Illust = 2)
ENUMERATION(HomeBackgroundImageType, int32_t, Card = 1, Background = 2)      // which of the two lists is open

namespace ovo::Home {

class CustomBackgroundInfoModel {
public:
  explicit CustomBackgroundInfoModel(const NetworkModel::ResHomeCustom& reply);
  std::optional<BackgroundCharaInfoModel> CharaInfo;
  // Not optional, unlike CharaInfo: it can take a first illustration from a player who had chosen
  // none.
  BackgroundIllustInfoModel IllustInfo;
  bool HasIllust;                               // owns at least one
  HomeBackgroundType BackgroundType{};          // 0 while neither was ever chosen
  HomeBackgroundImageType BackgroundImageType = HomeBackgroundImageType::Card;

  bool IsBackgroundTypeChara() const { return BackgroundType == HomeBackgroundType::Chara; }
  bool IsBackgroundTypeIllust() const { return BackgroundType == HomeBackgroundType::Illust; }
  bool IsBackgroundImageTypeCard() const { return BackgroundImageType == HomeBackgroundImageType::Card; }
  bool CanPreviewIllust() const { return IllustInfo.CanPreview(); }
  // Chara gives 0 and Illust gives 1. While no type is chosen the result is -1, which is no
  // toggle.
  int GetBackgroundTypeToggleIndex() const { return static_cast<int>(BackgroundType) - 1; }

  void SetIsShowCover(bool isOn);
  void SetIsShowSpeech(bool isOn) {
    // An illustration does not speak, so the change is dropped for that type, and also when there
    // is no idol.
    if (!IsBackgroundTypeIllust() && CharaInfo) CharaInfo->SetIsShowSpeech(isOn);
  }
  bool IsShowCoverButtonCheckMark() const {
    // IsShowIllustCover is true by default, so without the test of HasIllust the mark would show
    // for a player who owns no illustration.
    return IsBackgroundTypeChara() ? CharaInfo && CharaInfo->IsShowCover : HasIllust && IllustInfo.IsShowIllustCover;
  }
  // Unlike the cover, this has no counterpart for illustrations and is false for them.
  bool IsShowSpeechButtonCheckMark() const { return IsBackgroundTypeChara() && CharaInfo && CharaInfo->IsShowSpeech; }
  void UpdateBackgroundType(HomeBackgroundType type) { BackgroundType = type; }
  void UpdateBackgroundImageType(HomeBackgroundImageType type) { BackgroundImageType = type; }
  void UpdateCharacterCard(int32_t cardId) {
    // Without an idol from the server there is nothing to change, and none is made here.
    if (CharaInfo) CharaInfo->UpdateCharaCard(cardId);
  }
  void UpdateBackground(int32_t backgroundId) {
    if (CharaInfo) CharaInfo->UpdateBackground(backgroundId);
  }
  // The first call gives the illustration its id, and from then on CanPreviewIllust() is true.
  void UpdateIllust(int32_t illustId) { IllustInfo.UpdateIllust(illustId); }
};

struct HomeCustomCardSelectListData : IFlexibleSizeListData {
  HomeCustomCardSelectListData(int32_t cardId, int32_t selectedCardId) : CardId(cardId) { IsSelected = cardId == selectedCardId; }
  int32_t CardId;
};
struct HomeCustomBackgroundSelectListData : IFlexibleSizeListData {
  // An empty selectedId equals no id, so nothing is marked while no illustration is chosen.
  HomeCustomBackgroundSelectListData(int32_t id, std::optional<int32_t> selectedId) : BackgroundId(id) { IsSelected = selectedId == id; }
  int32_t BackgroundId;                         // or that of an illustration
};

class HomeCustomModel {
public:
  using CardList = std::vector<std::shared_ptr<HomeCustomCardSelectListData>>;
  using BackgroundList = std::vector<std::shared_ptr<HomeCustomBackgroundSelectListData>>;
  explicit HomeCustomModel(const NetworkModel::ResHomeCustom& reply);

  std::optional<CustomBackgroundInfoModel> BackgroundInfo;
  std::vector<int32_t> BackgroundIdList, IllustIdList;
  // Holds only characters with at least one card to choose.
  OrderedMap<int32_t, CardList> CharacterCardDataListMap;      // by character
  BackgroundList BackgroundDataList, IllustDataList;
  const CardList* GetCardDataList(int32_t characterId) const;  // none when she has no cards
};

}
