/*
 * Lets the player settle a medley before choosing a unit. LoadAsync fetches the first draw and
 * prepares the views, and OnEntered builds the chart from it. Each later draw, shuffled or picked
 * by hand, goes through ShowDraw and then UpdateMedleyInfo, in that order, since the second reads
 * the draw that the first stored. The difficulty lives in SaveManager, not in the scene. Play
 * hands chart and price to the next scene through LiveChoice.
 */
#include "MedleySongConfirmScene.h"
#include "MedleyMasters.h"
#include "MedleySongs.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "live/stage/LiveChoice.h"
#include "net/SceneRequest.h"
#include "player/Player.h"
#include "player/RewardData.h"
#include "storage/Session.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"

using namespace ovo::Event::Medley;
namespace Lottery = ovo::Network::MedleyLotteryNetworkService;

Task<> MedleySongConfirmScene::LoadAsync() {
  price = LiveChoice::Now().Price;
  auto first = co_await Lottery::ConnectFirstLotteryAsync();
  // Without a draw there is nothing to build the scene from, so loading ends here.
  if (!first) throw Orrery::Network::CompleteException{};
  // The first draw fixes the number of nodes; a later, longer one would show only as many songs as
  // this.
  medleyChartListView->Initialize(*bgmByName(), first->musicIds.size());
  BackGroundModeChangePanel::Songs pool;
  for (auto id : MedleyLotteryMaster::GetAllMusicIds()) pool.push_back(&LiveMusicMaster::Of(id));
  backGroundModeChangePanel->Initialize(std::move(pool));
  auto& pictures = ResourceManager::Instance();
  pictures.LoadTexture(*shuffleGoldIcon, RewardTypeExtension::GetMiniIconFileName(RewardType::Money));
  pictures.LoadTexture(
    *selectItemIcon, RewardData(RewardType::Item, static_cast<int64_t>(MedleySongSelectPopupModel::SelectItemId), 1).MiniIconFileName());
  medleyGauge->Initialize();
  MakeButtons();
  ShowDraw(std::move(*first));
}

void MedleySongConfirmScene::MakeButtons() {
  // Saved difficulties count from 1, toggles from 0: a saved 3 gives index 2, a saved 0 gives
  // index 0, and one too high ends at the last toggle.
  auto saved = static_cast<size_t>(std::max(SaveManager::GetInt(SaveKey::MedleyDifficulty, 1), 1) - 1);
  difficulties[std::min(saved, difficulties.size() - 1)]->SetSilently(true);
  for (size_t i = 0; i < difficulties.size(); ++i)
    difficulties[i]->onValueChanged.Add([this, i](bool isOn) {
      if (!isOn) return;
      // Saved first, because UpdateMedleyInfo reads the difficulty back from there.
      SaveManager::SetInt(SaveKey::MedleyDifficulty, static_cast<int32_t>(i) + 1);
      UpdateMedleyInfo(true);
    });
  shuffleButton->Clicked().Subscribe(*this, [this] { Forget(ShuffleAsync()); });
  selectSongsButton->Clicked().Subscribe(*this, [this] { Forget(SelectSongsAsync()); });
  playButton->Clicked().Subscribe(*this, [this] { Play(); });
}

void MedleySongConfirmScene::ShowDraw(NetworkModel::ResMedleyLottery newDraw) {
  draw = std::move(newDraw);
  shuffleGoldNum->SetText(Format("{0:#,0}", draw.nextConsumeMoney));
  // Songs picked by hand are fixed, so they cannot be shuffled away.
  shuffleButton->SetInteractable(!draw.isMusicSelected);
  selectItemNum->SetText(Format("×{0}", Player::Instance().GetItemNum(MedleySongSelectPopupModel::SelectItemId)));
}

// A song that has no chart of this difficulty, or no cut, cannot be part of it.
void MedleySongConfirmScene::UpdateMedleyInfo(bool isChangeDifficultyOnly) {
  auto difficulty = SaveManager::GetInt(SaveKey::MedleyDifficulty, 1);
  auto cuts = MedleySettingMaster::Current().CuttingOrder;
  Engine::OrderedMap<int32_t, int32_t> songs;
  // Place i of the draw takes cut i: songs 7 and 9 with cuts 2 and 1 give 7 the cut 2 and 9 the
  // cut 1. Places without a cut are left out, and an id drawn twice keeps one entry with the later
  // cut.
  for (size_t i = 0; i < std::min(draw.musicIds.size(), cuts.size()); ++i) {
    int32_t id = draw.musicIds[i];
    if (MedleyCuttingMaster::GetByPK(id, cuts[i]) && LiveMusicDifficultyMaster::GetByPK(id, difficulty)) songs[id] = cuts[i];
    else LogError("song {} cannot be part of a medley", id);
  }
  // Cleared first, so that a draw without usable songs leaves no chart of the draw before.
  medleyChart.reset();
  if (!songs.empty())
    medleyChart.emplace(ChartCategory::NormalMedley, static_cast<Difficulty>(difficulty), OpenEventType::Medlive, songs, *bgmByName());
  medleyChartListView->UpdateInfo(medleyChart ? medleyChart->MedleyElements : std::vector<MedleyElementModel>(), isChangeDifficultyOnly);
  // Play uses the chart without checking it, so the button must stay off while there is none.
  playButton->SetInteractable(medleyChart && price.IsKnown());
  consumeCharisma->SetText(price.IsKnown() ? Format("{0} {1}", MessageManager::GetMessage(MessageID::CP), price.ResourceNum) : "-");
  totalLevel->SetText(medleyChart ? medleyChart->LevelText : "-");
  if (medleyChart) backGroundModeChangePanel->OnPickupChange(medleyChart->ToChart());
  else backGroundModeChangePanel->OnPickupChange(nullptr);
}

// ---- other songs

Task<> MedleySongConfirmScene::ShuffleAsync() {
  if (!co_await MedleyShuffle::ConfirmAsync(draw.nextConsumeMoney)) co_return;
  auto next = co_await Lottery::ConnectShuffleLotteryAsync();
  // A failed request leaves the old draw and its chart in place.
  if (!next) co_return;
  ShowDraw(std::move(*next));
  UpdateMedleyInfo(false);
}

// What was picked so far is still there the next time.
Task<> MedleySongConfirmScene::SelectSongsAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<MedleySongSelectPopup>();
  // Shared with the popup, so the selection can still be read here after the popup has closed.
  auto model = std::make_shared<MedleySongSelectPopupModel>(draw);
  popup->Initialize(model);
  auto chosen = co_await popup->ShowAndWaitHidePopupAsync();
  // Kept before the result is looked at, so that closing without a decision saves the picks too.
  Session::Set(SessionKey::MedleySelectSongs, model->SelectedMusicIds());
  if (!chosen) co_return;
  ShowDraw(std::move(*chosen));
  UpdateMedleyInfo(false);
}

void MedleySongConfirmScene::Play() {
  if (!backGroundModeChangePanel->IsMVPlayable()) return;
  LiveChoice{.Chart = medleyChart->ToChart(), .Price = price}.Keep();
  SceneManager::Instance().LoadScene(Scene::MedleyUnitConfirm);
}

DEFINE_COMPONENT(MedleySongConfirmScene)
