/*
 * Shows the chosen medley with the player's unit and starts the live. LoadAsync takes the song
 * choice and the first medley unit, fills the song list, the team icons and the figures, and
 * prepares the connection that knows the cost. The start button then either hands the unit to that
 * connection or, if the unit can't start, offers the way to the edit scene.
 */
#include "MedleyUnitConfirmScene.h"
#include "MedleyUnitEditScene.h"
#include "device/options/OptionManager.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "live/view/ChartLook.h"
#include "player/Player.h"
#include "ui/popups/DevuPopupCreator.h"

Task<> MedleyUnitConfirmScene::LoadAsync() {
  auto& player = Player::Instance();
  auto choice = LiveChoice::WithSong();
  auto& chart = choice.Chart;
  // Everything below relies on a medley and on a first unit, so loading stops here without them.
  if (!chart.Medley() || player.UserMedleyUnitList.empty()) throw std::runtime_error("there is no medley, or nobody to sing it");
  medleyGauge->Initialize();
  difficultyText->SetText(Format("{0}  {1}", chart.DifficultyText(), chart.LevelText()));
  difficultyPlate->SetColor(ChartLook::ColorOf(chart.Difficulty()));
  ShowSongs(chart);
  auto& unit = player.UserMedleyUnitList.front();
  ShowUnit(unit, chart);
  targetConnect->Initialize(choice, player.MedleyEventStatus.BoostItemLimit, player.MedleyEventStatus.IdolBuffTotal);
  // Read after Initialize, which was given the choice; the caption names the resource and the
  // amount to be paid.
  auto& paid = targetConnect->ResourceConfig();
  startCaption->SetText(Format("{0} {1}", paid.ResourceName, paid.ConsumeNum));
  optionButton->Clicked().Subscribe(*this, [this] {
    SceneManager::Instance().LoadScene(Scene::Option,
      std::make_shared<OptionLoadParameter>(OptionCategory::LiveStage, nullptr, OpenEventType::Medlive, *bgmByName(), false));
  });
  unitEditButton->Clicked().Subscribe(*this, [] { MedleyUnitEditLoadParameter::Open(false); });
  // The lambda keeps its own copy of the unit, so the start uses the one shown here even if the
  // player's list is replaced.
  startButton->Clicked().Subscribe(*this, [this, unit] { Forget(StartAsync(unit)); });
  co_return;
}

void MedleyUnitConfirmScene::ShowSongs(const NetworkModel::Chart& chart) {
  int index = 0;
  for (auto& song : chart.Medley()->MedleyElements) {
    auto node = chartInfoBase->Host().Clone(chartInfoBase->Host().Parent())->Get<MedleyChartInfoNode>();
    node->Index = index++;
    node->SetData(song);
    node->PlayInAnimation();
  }
  // The template is switched off after the last clone, so it doesn't stand among the songs as an
  // extra one.
  chartInfoBase->Host().SetActive(false);
}

// Only in the first team the type of the medley counts.
void MedleyUnitConfirmScene::ShowUnit(const NetworkModel::UserMedleyUnitNetworkModel& unit, const NetworkModel::Chart& chart) {
  for (size_t team = 0; team < icons.size(); ++team) {
    auto type = static_cast<MedleyTeamType>(team);
    auto cards = unit.GetUserCardList(type);
    auto places = icons[team]->GetAllBelow<LiveStageIcon>();
    // Goes over the places, not the cards, so that places beyond the team's cards are set to
    // empty.
    for (size_t i = 0; i < places.size(); ++i)
      places[i]->SetData(i < cards.size() ? cards[i] : nullptr, true, type == MedleyTeamType::Atk ? chart.Type() : MusicType::Dummy);
  }
  statusPanel->SetData({unit.GetTotalAtk(chart.Type()), unit.CalculateTension(), unit.GetTotalLiveSkillLevel()});
}

// The unit is taken by value because the coroutine may outlive the click that started it.
Task<> MedleyUnitConfirmScene::StartAsync(NetworkModel::UserMedleyUnitNetworkModel unit) {
  if (unit.CanLiveStart()) co_return targetConnect->ConnectLiveStart(std::move(unit));
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
  popup->AddText(MessageID::MedleyCantLiveStartConfirm);
  popup->AddDevuButton(MessageID::ButtonLabelUnitEdit, {.buttonType = DevuPopup::ButtonType::Primary});
  // Closing the popup any other way leaves the player on this screen.
  if (co_await popup->ShowAndWaitHidePopupAsync() == DevuPopup::ButtonType::Primary) MedleyUnitEditLoadParameter::Open(false);
}

DEFINE_COMPONENT(MedleyUnitConfirmScene)
