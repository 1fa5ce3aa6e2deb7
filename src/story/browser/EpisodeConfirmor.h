#pragma once
// Asks whether to play an episode, and tells what it brings:
//
//   auto answer = co_await ovo::Episode::EpisodeConfirmor::ShowConfirmPopupAsync(script, false);
//   if (answer.isPlay) …
#include "player/RewardIcon.h"
#include "story/Hooks.h"
#include "ui/popups/PopupBase.h"

namespace ovo::Episode {

using Hooks::EpisodeAnswer;

namespace EpisodeConfirmor {
Task<EpisodeAnswer> ShowConfirmPopupAsync(AdvScript episode, bool isHideCloseButton);
// With its rewards; what is missing has been fetched when the answer comes.
Task<EpisodeAnswer> ShowConfirmWithRewardAndDownloadAsync(int32_t scenarioId, std::function<void()> onShowed = {});
Task<> ShowRewardListInMapMovingAsync(int32_t scenarioId);               // just received
Task<> ShowRewardListOnTapSquareAsync(int32_t scenarioId);
}

struct EpisodePlayConfirmPopupModel {
  explicit EpisodePlayConfirmPopupModel(const AdvScriptJsonModel& episode);
  int32_t EstimatedReadingTime;                 // minutes
  bool IsScenarioWithVoice;
  float DownloadResourceSize, DownloadTotalSize;          // megabytes
  bool IsShowCaution;                           // its rewards wait until it is open
};

class EpisodePlayConfirmPopup : public ValuePopupBase<EpisodePlayConfirmPopup, EpisodeAnswer> {
  using Base = ValuePopupBase<EpisodePlayConfirmPopup, EpisodeAnswer>;
  DECLARE_COMPONENT(EpisodePlayConfirmPopup, Base)
  FIELD(titleText, Ref<Text>);
  FIELD(cautionMessageObject, Ref<Object>);
  FIELD(estimatedReadingTimeText, Ref<Text>);
  FIELD(withVoiceButton, Ref<Button>);
  FIELD(withVoiceDownloadSizeText, Ref<Text>);
  FIELD(withoutVoiceButton, Ref<Button>);
  FIELD(withoutVoiceButtonLabel, Ref<Text>);
  FIELD(withoutVoiceDownloadSizeText, Ref<Text>);
  RECORD_END
public:
  void Initialize(const EpisodePlayConfirmPopupModel& model, std::string_view title);
};

// The episode and what it brings; to be played, or only to be read.
class EpisodeRewardPopup : public ValuePopupBase<EpisodeRewardPopup, EpisodeAnswer> {
  using Base = ValuePopupBase<EpisodeRewardPopup, EpisodeAnswer>;
  DECLARE_COMPONENT(EpisodeRewardPopup, Base)
  FIELD(title, Ref<Text>);
  FIELD(attention1, Ref<Text>);
  FIELD(attention2, Ref<Text>);
  FIELD(attention3, Ref<Text>);
  FIELD(episodeCategory, Ref<Text>);
  FIELD(episodeName, Ref<Text>);
  FIELD(itemList, Ref<Popup::RewardItemList>);
  FIELD(okButton, Ref<Button>);
  FIELD(withVoiceButton, Ref<Button>);
  FIELD(withVoiceText, Ref<Text>);
  FIELD(withoutVoiceButton, Ref<Button>);
  FIELD(withoutVoiceText, Ref<Text>);
  RECORD_END
public:
  static constexpr float MaxFrameHeight = 168;
  void SetPlayConfirmPopup(const ScenarioMaster& master, const AdvScriptJsonModel& script);
  void SetRewardShowOnlyInMove(const ScenarioMaster& master);
  void SetRewardShowOnlyOnTapSquare(const ScenarioMaster& master, bool hasAlreadyRead, bool hasAlreadyRewardReceived);

private:
  void setData(const ScenarioMaster& master, bool showRewards, MessageID titleId);
  static void Say(Text& line, MessageID id);    // None: nothing
  void OfferOnlyOk();
};

}
