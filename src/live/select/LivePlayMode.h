#pragma once
// Whether the player taps, watches, or tries the song without any gain.
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"
#include "live/stage/Chart.h"

// What decides whether a live can play itself: tickets, how often today, and that the song has been cleared.
struct LivePlayModeModel {
  LivePlayModeModel(NetworkModel::Chart chart, ConsumeSituation situation, int32_t resourceNum, int32_t maxCoefficient);
  NetworkModel::Chart Chart;
  int64_t FreeTicketNum, PaidTicketNum, RemainingAutoCount;
  bool CanAuto, IsLockAuto;
  ConsumeSituation Situation;
  int32_t Cost, MaxCoefficient;
  static std::string LockText(const NetworkModel::Chart& chart);
};

class LivePlayModeSelectPanel : public Component {
  DECLARE_COMPONENT(LivePlayModeSelectPanel, Component)
  FIELD(liveStartButton, Ref<Button>);
  FIELD(autoLiveStartButton, Ref<Button>);
  FIELD(autoLiveLockButton, Ref<Button>);       // lies over it
  FIELD(autoLiveHelpButton, Ref<Button>);
  FIELD(autoTicketObject, Ref<Object>);
  FIELD(freeTicketImage, Ref<RawImage>);
  FIELD(paidTicketImage, Ref<RawImage>);
  FIELD(requiredTicketImage, Ref<RawImage>);
  FIELD(requiredTicketNumText, Ref<Text>);
  FIELD(freeTicketNumText, Ref<Text>);
  FIELD(paidTicketNumText, Ref<Text>);
  FIELD(remainingAutoCountText, Ref<Text>);
  FIELD(usualColor, Color);
  FIELD(alertColor, Color);                     // few are left today
  RECORD_END
public:
  static constexpr int64_t RequiredTicketNum = 1, AlertTicketNum = 3;
  void SetData(const std::optional<LivePlayModeModel>& model, std::function<void(LivePlayMode)> onDecide);  // none: it cannot play itself
};

// Ordinary songs can be practised, LEGEND once it is free.
class LivePlayPracticeButton : public Component {
  DECLARE_COMPONENT(LivePlayPracticeButton, Component)
  FIELD(startPracticeButton, Ref<Button>);
  FIELD(lockButton, Ref<Button>);
  RECORD_END
public:
  void Initialize(const NetworkModel::Chart& chart);
  Stream<> OnClickPlayButton() { return startPracticeButton->Clicked(); }
};
