/*
 * Lets the player pick a song and starts a test live on it from the option screen. SetData fills
 * the prepared buttons from the charts they name and subscribes to them; a click runs BeginLive,
 * which builds a choice with the usual unit, starts the play status and only then loads the live
 * scene.
 */
#include "TestLiveSelectPopup.h"
#include "device/options/Hooks.h"
#include "foundation/SceneManager.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "live/view/ChartLook.h"
#include "ui/popups/DevuPopupCreator.h"

// The option screen is as it was when the live is over.
static void BeginLive(OptionManager& options, int64_t chartId) {
  auto unit = LiveStagePlayStatus::UsualUnit();
  // Leaves before the options or the play status are touched, so a player without a unit just gets
  // the message.
  if (!unit) return Forget(DevuPopupCreator::OkPopupAsync("NobodyInUnits"_text));
  options.SetSceneBackAction();
  LiveChoice choice{.Chart = NetworkModel::Chart::Create(chartId), .Unit = *unit};
  choice.Chart.MusicMaster().UpdateLiveBackgroundMode(LiveBackgroundMode::Light);
  LiveStagePlayStatus::Start(choice, LiveSituation::Test, 0, ConsumeResourceType::None);
  SceneManager::Instance().LoadScene(Scene::LiveStage);
}

void TestLiveSelectPopup::SetData(Ref<OptionManager> options) {
  for (auto* button : {&close, &cancel}) (*button)->Clicked().Subscribe(*this, [this] { Hide(); });
  for (auto& button : songs) {
    // The chart number is the name of the button's object; atoll gives 0 for a name that doesn't
    // begin with a number.
    auto chart = NetworkModel::Chart::Create(std::atoll(button->Host().name.c_str()));
    button->Host().FindBelow("Song")->Get<Text>()->SetText(chart.Name());
    auto& level = *button->Host().FindBelow("Level");
    level.Get<Graphic>()->SetColor(ChartLook::ColorOf(chart.Difficulty()));
    level.GetBelow<Text>(InactiveToo)->SetText(fmt::format("{}  {}", chart.DifficultyText(), chart.LevelText()));
    button->SetInteractable(chart.Level() > 0);
    // The number is copied because the chart ends with this turn of the loop.
    button->Clicked().Subscribe(*this, [options, id = chart.chartId] {
      if (options) BeginLive(*options, id);
    });
  }
  Show();
}

static void OpenTestLive(OptionManager& options, LiveStageOption&) {
  TestLiveSelectPopup::CreateInstanceFromTemplateRootComponent([options = Ref(&options)](auto& popup) { popup.SetData(options); });
}
AT_START { Hooks::openTestLive = OpenTestLive; }

DEFINE_COMPONENT(TestLiveSelectPopup)
