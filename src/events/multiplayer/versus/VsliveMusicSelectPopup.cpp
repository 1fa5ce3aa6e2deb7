/*
 * Lets the player pick the songs to ask for in a versus room and stores their ids in the save
 * data. SelectMusicAsync fetches the songs, joins them with the saved selection, shows the popup
 * and saves what it returns. Taps on open songs change only the popup's own selection until it is
 * decided. A tap on a locked song starts its release instead, after which the model is fetched and
 * the popup filled again.
 */
#include "VsliveMusicSelectPopup.h"
#include "live/select/MusicRelease.h"
#include "net/SceneRequest.h"
#include "net/messages/VersusLive.h"
#include "storage/SaveManager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

namespace ovo::Event::Vslive {

// ---- the songs

static bool TakeOut(std::vector<int32_t>& ids, int32_t id) {
  // Removes one occurrence at most, and the result tells whether there was one.
  auto found = std::ranges::find(ids, id);
  if (found == ids.end()) return false;
  ids.erase(found);
  return true;
}

VsliveMusicSelectPopupModel::VsliveMusicSelectPopupModel(
  const std::vector<int32_t>& musicIds, std::vector<int32_t> openedMusicIds, std::vector<int32_t> selectedMusicIds) {
  for (auto id : musicIds) {
    auto song = std::make_shared<VsliveMusicSelectListData>();
    song->MusicMaster = LiveMusicMaster::GetByPK(id);
    // A song the master does not know gets no row. As Fill builds the selection from the rows,
    // such an id also drops out of the save data at the next decision.
    if (!song->MusicMaster) continue;
    // Each match is used up: with the id 5 listed twice but opened once, the first row is open and
    // the second locked.
    song->IsOpened = TakeOut(openedMusicIds, id);
    song->IsSelected = TakeOut(selectedMusicIds, id);
    DataList.push_back(std::move(song));
  }
  // False sorts before true, hence the negation. Open songs 7 and 3 and a locked song 1 come out
  // as 3, 7, 1.
  std::ranges::stable_sort(DataList, {}, [](auto& song) { return std::pair(!song->IsOpened, song->MusicMaster->MusicId); });
}

static Task<std::optional<VsliveMusicSelectPopupModel>> CreateMusicSelectPopupModelAsync() {
  auto songs = co_await Orrery::Network::FetchAsync<NetworkModel::ResVsliveMusics>();
  if (!songs) co_return std::nullopt;
  co_return VsliveMusicSelectPopupModel(songs->musicList, songs->opened, SaveManager::GetIntArray(SaveKey::VsliveSelectedMusicIds));
}

// Without any, whatever the room sings will do.
static void SaveRequests(const std::vector<int32_t>& musicIds) {
  SaveManager::SetIntArray(SaveKey::VsliveSelectedMusicIds, musicIds);
  // Written together with the list, so that the flag is true exactly when the stored list is
  // empty.
  SaveManager::SetBool(SaveKey::VsliveIsRandom, musicIds.empty());
  SaveManager::Save();
}

// ---- a song

void VsliveMusicSelectListNode::ChangeData(int dataId, IListData& data) {
  auto& song = *dynamic_cast<VsliveMusicSelectListData&>(data).MusicMaster;
  // The lock may still stand open from an unlock animation if this node showed another song
  // before.
  lockIcon->Close();
  loopTitle->SetText(song.MusicName);
  ResourceManager::Instance().LoadTexture(*jacket, song.JacketName());
  ScrollListNodeBase::ChangeData(dataId, data);
}

void VsliveMusicSelectListNode::UpdateData() {
  auto song = Data<VsliveMusicSelectListData>();
  if (!song) return;
  selectedMark->SetActive(song->IsSelected);
  lockedMark->SetActive(!song->IsOpened);
}

Task<> VsliveMusicSelectListNode::PlayUnlockAnimationAsync() {
  InputBlock block;
  co_await lockIcon->PlayUnlockAnimationAsync(false);
  lockedMark->SetActive(false);
}

// ---- the popup

void VsliveMusicSelectPopup::initialize() {
  decideButton->Clicked().Subscribe(*this, [this] { setResultValue(selectedMusicIds); });
  musicSelectList->AddNodeTapEvent([this](int index) { Tap(index); });
}

void VsliveMusicSelectPopup::Fill(VsliveMusicSelectPopupModel model, int startPickupId) {
  songs = std::move(model.DataList);
  // Fill runs again after a release, so the old selection must go first. The ids then follow the
  // order of the rows, no longer that of the taps.
  selectedMusicIds.clear();
  for (auto& song : songs)
    if (song->IsSelected) selectedMusicIds.push_back(song->MusicMaster->MusicId);
  decideButton->SetInteractable(false);         // until something has changed
  musicSelectList->MakeList(songs, startPickupId);
}

void VsliveMusicSelectPopup::Tap(int index) {
  auto& song = *songs.at(static_cast<size_t>(index));
  if (!song.IsOpened) return Forget(ReleaseAsync(index));
  song.IsSelected = !song.IsSelected;
  if (song.IsSelected) selectedMusicIds.push_back(song.MusicMaster->MusicId);
  else TakeOut(selectedMusicIds, song.MusicMaster->MusicId);
  musicSelectList->UpdateAllNode();
  // Any tap on an open song allows the decision, even one that brings the selection back to what
  // it was.
  decideButton->SetInteractable(true);
}

// What is selected here but not decided yet is kept only when the new song joins it.
Task<> VsliveMusicSelectPopup::ReleaseAsync(int index) {
  // Taken before the first wait and used from then on to find the song, because its index changes
  // once it is sorted among the open ones.
  int32_t id = songs.at(static_cast<size_t>(index))->MusicMaster->MusicId;
  if (!co_await ReleaseMusicUseCase::ReleaseAsync(id)) co_return;
  // A row without a node gives null here, and only the animation is skipped.
  if (auto node = dynamic_cast<VsliveMusicSelectListNode*>(musicSelectList->FindNode(index))) co_await node->PlayUnlockAnimationAsync();
  if (co_await DevuPopupCreator::YesNoPopupAsync("楽曲を開放しました。\n開放した楽曲を対戦楽曲にリクエストしますか？")) {
    selectedMusicIds.push_back(id);
    SaveRequests(selectedMusicIds);
  }
  // Fetched anew because the release changes both the open mark and the order. The selection is
  // read from the save data again, which is why the new song had to be saved before this.
  auto model = co_await CreateMusicSelectPopupModelAsync();
  if (!model) co_return;
  // The new row of the released song, so that the refilled list starts there.
  auto place = std::ranges::find(model->DataList, id, [](auto& song) { return song->MusicMaster->MusicId; }) - model->DataList.begin();
  Fill(std::move(*model), static_cast<int>(place));
}

Task<> VsliveSelectMusicsUseCase::SelectMusicAsync() {
  auto model = co_await CreateMusicSelectPopupModelAsync();
  if (!model) co_return;
  auto popup = co_await PopupCreator::CreatePopupAsync<VsliveMusicSelectPopup>();
  popup->Fill(std::move(*model));
  auto chosen = co_await popup->ShowAndWaitHidePopupAsync();
  // No value means closed, and nothing is saved. An empty list is a value: it is saved and means
  // that any song will do.
  if (!chosen) co_return;
  SaveRequests(*chosen);
  co_await DevuPopupCreator::OkPopupAsync(MessageID::VsliveMusicSelected);
}

}

DEFINE_COMPONENT(ovo::Event::Vslive::VsliveMusicSelectListNode)
DEFINE_COMPONENT(ovo::Event::Vslive::VsliveMusicSelectPopup)
