/*
 * Lets the player pick the songs of a medley by hand, and holds the requests that draw, shuffle or
 * fix one. A tap changes the model, and Render then shows the whole popup anew from it. Deciding
 * goes through SelectMedleyUseCase, which checks the item, asks the player and only then sends the
 * list; the draw that comes back becomes the popup's result. In the selection an id of 0 marks a
 * free place.
 */
#include "MedleySongs.h"
#include "MedleyMasters.h"
#include "foundation/Sounds.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "live/view/ChartLook.h"
#include "net/SceneRequest.h"
#include "player/Player.h"
#include "player/RewardData.h"
#include "storage/SaveManager.h"
#include "storage/Session.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"

// ---- the server

namespace ovo::Network::MedleyLotteryNetworkService {

static Reply AskAsync(bool isConsumeMoney, std::vector<int32_t> musicIds) {
  auto draw = co_await Orrery::Network::FetchAsync<NetworkModel::ResMedleyLottery>(
    {.isConsumeMoney = isConsumeMoney, .musicIds = std::move(musicIds)});
  // The reply may carry the player's new status, such as the money left after a shuffle; it is
  // taken over here for every kind of request.
  if (draw && draw->userStatus) Player::Instance().CopyUserStatus(*draw->userStatus);
  co_return draw;
}

// The braces make a list with the single id 0, not an empty list. Only the flag tells the first
// draw from a paid shuffle.
Reply ConnectFirstLotteryAsync() { return AskAsync(false, {0}); }
Reply ConnectShuffleLotteryAsync() { return AskAsync(true, {0}); }
Reply ConnectSelectMedleyAsync(std::vector<int32_t> musicIds) {
  auto draw = co_await AskAsync(false, std::move(musicIds));
  // The item is taken from the local count only once a draw has come back, so a failed request
  // costs nothing here.
  if (draw) Player::Instance().ConsumeItem(static_cast<int64_t>(ItemID::MedleySongSelect), 1);
  co_return draw;
}

}

Task<bool> MedleyShuffle::ConfirmAsync(int64_t price) {
  auto money = Player::Instance().UserStatus.money;
  // With 500 owned and a price of 800 the value afterwards would be -300; when the model says it
  // is not enough, the shortage text stands in its place.
  DevuValueChangeModel change(money, money - price, RewardTypeExtension::GetMiniIconFileName(RewardType::Money));
  if (!change.IsEnough) change.AfterStr = MessageManager::GetMessage(MessageID::JackShortage);
  return DevuPopupCreator::ResourceUsePopupAsync(MessageManager::GetMessage(MessageID::MedleyShuffleConfirm, price), change);
}

namespace ovo::Event::Medley {

// ---- the choice

static std::vector<int32_t> SelectedIn(const NetworkModel::ResMedleyLottery& draw) {
  auto songs = draw.isMusicSelected ? draw.musicIds : Session::GetValue(SessionKey::MedleySelectSongs);
  // Brings the list to its fixed length: missing places become 0 and so count as free, and surplus
  // songs are cut off. The session may hold fewer, for instance none before the first pick.
  songs.resize(MedleySongSelectPopupModel::MedleySongNum);
  return songs;
}

MedleySongSelectPopupModel::MedleySongSelectPopupModel(const NetworkModel::ResMedleyLottery& draw)
  : IsChangeableMedley(!draw.isMusicSelected),
    MedleyDifficulty(static_cast<Difficulty>(SaveManager::GetInt(SaveKey::MedleyDifficulty, static_cast<int32_t>(Difficulty::Easy)))),
    LotteryMusicIds(MedleyLotteryMaster::GetAllMusicIds()),
    selected(SelectedIn(draw)) {}

// Also finds the first free place when asked for 0.
std::optional<size_t> MedleySongSelectPopupModel::PlaceOf(int32_t musicId) const {
  auto found = std::ranges::find(selected, musicId);
  return found == selected.end() ? std::nullopt : std::optional(static_cast<size_t>(found - selected.begin()));
}

bool MedleySongSelectPopupModel::Tap(int32_t musicId) {
  if (!IsChangeableMedley) return false;
  // A picked song is taken out without moving the others, and a new one goes to the first free
  // place. From 5, 0, 9 a tap on 5 gives 0, 0, 9, and a tap on 7 then gives 7, 0, 9. With no place
  // free, a new song is refused and nothing changes.
  if (auto place = PlaceOf(musicId)) selected[*place] = 0;
  else if (auto free = PlaceOf(0)) selected[*free] = musicId;
  else return false;
  return true;
}

int32_t MedleySongSelectPopupModel::LevelOf(int32_t musicId) const {
  auto chart = LiveMusicDifficultyMaster::GetByPK(musicId, static_cast<int32_t>(MedleyDifficulty));
  // A song without a chart of this difficulty counts as level 0, which is also what a free place
  // adds to the total as long as no chart has the id 0.
  return chart ? chart->Level : 0;
}
int32_t MedleySongSelectPopupModel::TotalLevel() const {
  int32_t sum = 0;
  for (auto id : selected) sum += LevelOf(id);
  return sum;
}

// ---- a song of the pool

void MedleySongSelectPopupNode::SetData(int32_t musicId, int32_t levelNumber) {
  MusicId = musicId;
  auto& song = LiveMusicMaster::Of(musicId);
  ResourceManager::Instance().LoadTexture(*jacket, song.JacketName());
  musicName->SetText(song.MusicName);
  level->SetText(Format("Lv {0}", levelNumber));
}
void MedleySongSelectPopupNode::ShowPlace(std::optional<size_t> place) {
  colorImage->SetActive(place.has_value());
  // Places count from 0 and the stamp from 1, so place 0 shows 1; a song that is not picked shows
  // no number.
  numberStamp->SetText(place ? std::to_string(*place + 1) : "");
}

// ---- the popup

void MedleySongSelectPopup::Initialize(std::shared_ptr<MedleySongSelectPopupModel> newModel) {
  model = std::move(newModel);
  constexpr auto item = static_cast<int64_t>(MedleySongSelectPopupModel::SelectItemId);
  auto master = ItemMaster::GetByPK(item);
  std::string name = master ? master->ItemName : "";
  ResourceManager::Instance().LoadTexture(*itemIcon, RewardData(RewardType::Item, item, 1).MiniIconFileName());
  itemName->SetText(name);
  // A medley that is already fixed can still be looked at, but the model refuses every tap.
  description->SetText(model->IsChangeableMedley ? MessageManager::GetMessage(MessageID::MedliveSongSelect, name)
                                                 : MessageManager::GetMessage("MedleyIsFixed"_text));
  shopButton->SetItem(MedleySongSelectPopupModel::SelectItemId);
  decideButton->Clicked().Subscribe(*this, [this] { Forget(DecideAsync()); });
  difficultyText->SetText(ChartUtility::GetDifficultyText(model->MedleyDifficulty));
  difficultyPlate->SetColor(ChartLook::ColorOf(model->MedleyDifficulty));
  for (auto id : model->LotteryMusicIds) {
    auto node = nodeBase->Host().Clone(contentHolder.Get())->Get<MedleySongSelectPopupNode>();
    node->SetData(id, model->LevelOf(id));
    node->OnTapped().Subscribe(*this, [this, id] {
      if (!model->Tap(id)) return;
      // The tap has already changed the model, so a song without a place now is one that was just
      // taken out.
      if (!model->PlaceOf(id)) PlaySE(SE::ButtonCancel);
      Render();
    });
    nodes.emplace_back(node);
  }
  nodeBase->Host().SetActive(false);
  Render();
}

void MedleySongSelectPopup::Render() {
  for (auto& node : nodes) node->ShowPlace(model->PlaceOf(node->MusicId));
  auto& songs = model->SelectedMusicIds();
  // Reads the selection by jacket index without a check, so there must be no more jackets than
  // MedleySongNum.
  for (size_t i = 0; i < selectedJackets.size(); ++i) {
    selectedJackets[i]->Host().SetActive(songs[i] != 0);
    if (songs[i]) ResourceManager::Instance().LoadTexture(*selectedJackets[i], LiveMusicMaster::Of(songs[i]).JacketName());
  }
  itemNum->SetText(std::to_string(Player::Instance().GetItemNum(MedleySongSelectPopupModel::SelectItemId)));
  songsTotalLevel->SetText(std::to_string(model->TotalLevel()));
  decideButton->SetInteractable(model->IsTapableDecideButton());
}

Task<> MedleySongSelectPopup::DecideAsync() {
  auto draw = co_await SelectMedleyUseCase::SelectMedleyAsync(model->SelectedMusicIds());
  // After a refusal or a failed request the popup stays open with its selection, and the player
  // can try again.
  if (!draw) co_return;
  // Shows the item count again, now one lower, before the message appears.
  Render();
  co_await DevuPopupCreator::OkPopupAsync(MessageID::MedliveMedleyFixed);
  // Hands the draw to whoever waits for the popup; the scene takes an empty result as no change.
  setResultValue(draw);
}

Task<std::optional<NetworkModel::ResMedleyLottery>> SelectMedleyUseCase::SelectMedleyAsync(std::vector<int32_t> musicIds) {
  RewardData item(RewardType::Item, static_cast<int64_t>(MedleySongSelectPopupModel::SelectItemId), 1);
  auto own = Player::Instance().GetItemNum(item.Id);
  // Checked before the question, so a player without the item sees the shortage message and
  // nothing is sent.
  if (own < 1) {
    co_await DevuPopupCreator::OkPopupAsync(MessageManager::GetMessage(MessageID::ItemShortage, item.Name()));
    co_return std::nullopt;
  }
  // Nothing goes to the server until the player agrees; with 3 owned the question shows 3 becoming
  // 2.
  if (!co_await DevuPopupCreator::ResourceUsePopupAsync(
        MessageManager::GetMessage("MedleySongSelectConfirm"_text, item.Name()), {own, own - 1, item.MiniIconFileName()}))
    co_return std::nullopt;
  co_return co_await ovo::Network::MedleyLotteryNetworkService::ConnectSelectMedleyAsync(std::move(musicIds));
}

}

DEFINE_COMPONENT(ovo::Event::Medley::MedleySongSelectPopupNode)
DEFINE_COMPONENT(ovo::Event::Medley::MedleySongSelectPopup)
