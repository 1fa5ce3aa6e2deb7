// The pages of what she has reached.
#include "PlayerInfoPanel.h"
#include "foundation/text/MessageManager.h"
#include "live/rating/TotalRateView.h"
#include "live/select/LiveViews.h"
#include "live/stage/LiveRecord.h"

namespace Profile {

class PlayerRecordNode : public PlayerInfoPage {
  COMPONENT(PlayerRecordNode, PlayerInfoPage)
  FIELD(totalRate, Ref<LiveStage::TotalRateView>);
  FIELD(songCountText, Ref<Text>);
  FIELD(records, std::vector<Ref<LiveStageRecordPresenter>>);  // from the easiest difficulty
  FIELD(replay, Ref<LiveLogNodeBase>);
  FIELD(replayButton, Ref<Engine::Button>);
  RECORD_END
public:
  void Initialize(const PlayerInfoModel& model, PlayerInfoPanel& panel) override;
};

class PlayerOtherAchievementView : public Component {
  COMPONENT(PlayerOtherAchievementView, Component)
  FIELD(currentText, Ref<Text>);
  FIELD(maxText, OptionalRef<Text>);
  FIELD(maxColor, Color);                       // of what is complete; the usual ones are for dark sheets
  RECORD_END
public:
  void Render(const PlayerOtherAchievementModel& model);
};

class PlayerOtherAchievementNode : public PlayerInfoPage {
  COMPONENT(PlayerOtherAchievementNode, PlayerInfoPage)
  using Views = OrderedMap<OtherAchieveType, Ref<PlayerOtherAchievementView>>;
  FIELD(views, Views);
  RECORD_END
public:
  void Initialize(const PlayerInfoModel& model, PlayerInfoPanel& panel) override;
};

void PlayerRecordNode::Initialize(const PlayerInfoModel& model, PlayerInfoPanel& newPanel) {
  panel = &newPanel;
  totalRate->Render(model.Record.totalRating, TotalRatingNumber::IsMaxRate(model.Record.totalRating), false);
  songCountText->SetText(MessageManager::GetMessage(MessageID::AllLiveMusicNum, model.Record.maxMusicCount));
  // The cast needs difficulties that count up from 1: records[0] gets Difficulty 1. A difficulty
  // without a record leaves its presenter as the layout has it.
  for (size_t i = 0; i < records.size(); ++i)
    if (auto record = model.RecordOf(static_cast<Difficulty>(i + 1))) records[i]->Initialize(*record);
  auto menu = panel->ReplayMenu;
  replay->Initialize(menu.Get());
  if (auto shown = model.Replay()) replay->SetData(shown, model.UserStatus.userId);
  replayButton->Host().SetActive(model.IsMyStatus);
  // What follows is for one's own profile only: on that of others the replay is shown, but none
  // can be chosen.
  if (!model.IsMyStatus) return;
  // A replay picked in the menu is drawn at once on this page, without loading the profile again.
  menu->Initialize([this](const ReplayInformation* chosen) { replay->SetData(chosen); });
  replayButton->Clicked().Subscribe(*this, [menu] { Forget(menu->ShowAsync()); });
}

void PlayerOtherAchievementView::Render(const PlayerOtherAchievementModel& model) {
  auto current = model.CurrentValue.value_or(0);
  currentText->SetText(std::to_string(current));
  // Kinds without a maximum stop here, with neither colour nor second text touched.
  if (!model.MaxValue) return;
  // At 120 of 120, or above, the count takes maxColor. The panel has by then stored the usual
  // colour and puts it back on hidden texts, which works only while this runs within the page's
  // Initialize.
  if (current >= *model.MaxValue) currentText->SetColor(maxColor);
  if (maxText) maxText->SetText("/" + std::to_string(*model.MaxValue));
}

void PlayerOtherAchievementNode::Initialize(const PlayerInfoModel& model, PlayerInfoPanel& newPanel) {
  panel = &newPanel;
  // The model is built for this one call, from the record and the kind under which the layout
  // keeps the view.
  for (auto& [type, view] : views) view->Render({model.Record, type});
}

}
