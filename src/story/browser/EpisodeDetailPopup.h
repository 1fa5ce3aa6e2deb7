/*
 * Declares the data, row presenters and popup for an episode's details. The model turns a master
 * into plain rewards and shared character entries; the popup clones a node for each reward, while
 * the scroll list hands the character entries to their nodes.
 */
#pragma once
// What an episode brings, and who appears in it.
#include "player/RewardIcon.h"
#include "story/data/ScenarioMasters.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/PopupBase.h"

namespace ovo {

namespace Episode {

struct EpisodeRewardData {
  RewardData Reward;
  // Comes from one flag for the whole episode, so the rewards of an episode are greyed out
  // together or not at all.
  bool IsAcquired;
};

struct EpisodeCharacterData : IFlexibleSizeListData {
  EpisodeCharacterData(int32_t characterId, bool isMain) : CharacterId(characterId), IsMain(isMain) {}
  int32_t CharacterId;
  bool IsMain;
  // The id is padded to three digits: 7 gives mail_icon_007.png.
  std::string GetMailIconImageName() const { return Format("mail_icon_{0:D3}.png", CharacterId); }
};

namespace ShowEpisodeDetailPopupUseCase {
Task<> ShowAsync(const ScenarioMaster& master);          // ends when the popup stands
}

}

namespace Component {

struct EpisodeDetailPopupModel {
  // Reads the saved state once, so rewards received later do not change an existing model.
  explicit EpisodeDetailPopupModel(const ScenarioMaster& master);
  std::string Title;
  std::vector<Episode::EpisodeRewardData> EpisodeRewardDatas;
  std::vector<std::shared_ptr<Episode::EpisodeCharacterData>> EpisodeCharacterDatas;          // each once, main ones first
};

class EpisodeDetailRewardNodePresenter : public Engine::Component {
  DECLARE_COMPONENT(EpisodeDetailRewardNodePresenter, Component)
  FIELD(rewardIconWithAmount, Ref<RewardIconWithAmount>);
  FIELD(getIconObject, Ref<Object>);
  RECORD_END
public:
  void Initialize(const Episode::EpisodeRewardData& data);
};

class EpisodeDetailCharacterNodePresenter : public ScrollListNodeBase {
  DECLARE_COMPONENT(EpisodeDetailCharacterNodePresenter, ScrollListNodeBase)
  FIELD(characterIcon, Ref<RawImage>);
  FIELD(mainFrameObject, Ref<Object>);
  RECORD_END
public:
  void UpdateData() override;
};

class EpisodeDetailPopup : public PopupBase<EpisodeDetailPopup> {
  DECLARE_COMPONENT(EpisodeDetailPopup, PopupBase<EpisodeDetailPopup>)
  FIELD(titleText, Ref<Text>);
  // Template for the reward rows; it is hidden once the clones are made.
  FIELD(rewardNodeBase, Ref<EpisodeDetailRewardNodePresenter>);
  // Shown for missing rewards only; without characters the character list is hidden instead.
  FIELD(noElementsMessageObject, Ref<Object>);
  FIELD(characterIconList, Ref<ScrollList>);
  RECORD_END
public:
  void Initialize(const EpisodeDetailPopupModel& model);
};

}

}
