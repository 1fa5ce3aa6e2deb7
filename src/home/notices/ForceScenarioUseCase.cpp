/*
 * Takes one offered episode from question to bookkeeping. The kind of the offer decides whether it
 * is played straight away, after a yes, or only announced with a button that leads to another
 * scene. Each branch settles whether the offer is over, and only then is its id saved at the end.
 * An episode that is missing here, or a kind that is unknown, saves nothing and so stays open.
 */
#include "ForceScenarioUseCase.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "home/HomeRootPresenter.h"
#include "home/Hooks.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"

namespace {

using ovo::Home::ForceScenarioInfoModel;
using enum DevuPopupButtonType;
// Compared with the number that the offer carries, so the values must not be renumbered.
enum Kind { PlayAtOnce = 0, AskFirst = 1, Announce = 2 };

Task<Ref<DevuPopup>> MakePopupAsync(ForceScenarioInfoModel info) {
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync(ovo::Home::PopupParent());
  popup->UpdateTitle(info.TitleNameText);
  popup->AddScrollText(info.Description);
  if (!info.Image.empty()) popup->AddImage(co_await ResourceManager::Instance().LoadSpriteAsync(info.Image));
  co_return popup;
}

// False when there is no such episode here: it may come with the next download.
Task<bool> PlayAsync(int32_t scenarioId) { co_return co_await Hooks::playScenario(scenarioId) != ScenarioOffer::Missing; }

}

Task<> ForceScenarioUseCase::PlayScenarioAndWaitFinishAsync(ForceScenarioInfoModel info) {
  if (info.IsChecked()) co_return;
  // Stays true when the player says No or closes the announcement: a refusal is saved just like a
  // played episode.
  bool isOver = true;
  if (info.PopupKind == PlayAtOnce) isOver = co_await PlayAsync(info.ScenarioId);
  else if (info.PopupKind == AskFirst) {
    auto popup = co_await MakePopupAsync(info);
    popup->AddCommonButton(DevuCommonButtonType::Yes, {}, Primary);
    popup->AddCommonButton(DevuCommonButtonType::No, {}, Secondary);
    if (co_await popup->ShowAndWaitHidePopupAsync() == Primary) isOver = co_await PlayAsync(info.ScenarioId);
  } else if (info.PopupKind == Announce) {
    auto popup = co_await MakePopupAsync(info);
    popup->AddDevuButton(MessageID::ButtonLabelGoEpisodeList, {.designType = DevuPopup::Design::DefaultBlue, .buttonType = Primary});
    popup->AddCommonButton(DevuCommonButtonType::Close);
    if (co_await popup->ShowAndWaitHidePopupAsync() == Primary) {
      // Saved before the scene change. isOver then turns false, so that the last line does not
      // save a second time.
      info.SaveScenarioId();
      ServerCallbackAnalyzer::LoadScene(info.ToScene);
      isOver = false;
    }
  } else isOver = false;                        // a kind that this version does not know
  co_await ovo::Home::StayAtHomeAsync();        // some episodes have a scene of their own
  if (isOver) info.SaveScenarioId();
}
