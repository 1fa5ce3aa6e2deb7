/*
 * Lists the replays of live shows and lets the player choose one as favourite. ShowAsync fetches
 * once: FetchAsync joins the files on this device with the server's reply, and SetLogListData
 * splits the result into the favourite and the scrolling list. The nodes show one replay each and
 * pass clicks on to playback or ChangeFavoriteAsync, which asks the player, tells the server and
 * has the lists made anew. A replay is recognised by its start time throughout.
 */
#include "LiveLogMenu.h"
#include "ReplayPlayer.h"
#include "engine/files/Files.h"
#include "foundation/TimeUtility.h"
#include "live/log/ReplayManager.h"
#include "live/view/ChartLook.h"
#include "net/ApiClient.h"
#include "net/messages/Replay.h"
#include "player/Player.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"

using namespace NetworkModel;
using Orrery::Network::ApiClient;

// ---- one replay

void LiveLogNodeBase::Initialize(LiveLogMenu* newMenu) {
  menu = newMenu;
  // Playback reads the ids from the node at the click, so a node that gets other data plays what
  // it shows by then. Calling Initialize again would subscribe again and double the reaction.
  playButton->Clicked().Subscribe(*this, [this] { Forget(ReplayPlayer::ConfirmAndPlayAsync(startTime, playId, userId)); });
  if (favoriteButton)
    favoriteButton->Clicked().Subscribe(*this, [this] { Forget(LiveLogMenu::ChangeFavoriteAsync(menu, startTime, playId)); });
  SetData(nullptr);
}

void LiveLogNodeBase::ShowRank(Graphic& plate, int32_t rank, std::string_view lowest) {
  plate.SetColor(ChartLook::ColorOf(static_cast<AchieveRank>(rank)));
  plate.Host().GetBelow<Text>(InactiveToo)->SetText(rank > 0 ? NameOf(static_cast<AchieveRank>(rank)) : lowest);
}

void LiveLogNodeBase::SetData(const ReplayInformation* data, std::optional<int64_t> newUserId) {
  // Null means an empty place: the buttons are off and the plates hidden, so the ids left from an
  // earlier replay cannot be reached by a click.
  playButton->SetInteractable(data);
  if (favoriteButton) favoriteButton->SetInteractable(data);
  for (Object* part : {&difficulty->Host(), &scoreRank->Host(), &comboRank->Host()}) part->SetActive(data);
  if (!data) {
    userId = 0;
    loading = {};
    jacketImage->Host().SetActive(false);
    musicNameText->SetText("未設定");
    dateText->SetText("");
    scoreText->SetText("-");
    comboText->SetText("-");
    return;
  }
  playId = data->playId;
  startTime = data->startTime;
  // Without a user given, the replay counts as the player's own.
  userId = newUserId.value_or(Player::Instance().UserStatus.userId);
  auto chart = NetworkModel::Chart::Create(
    ChartUtility::CreateChartId(data->musicId, static_cast<Difficulty>(data->difficulty), ChartCategory::Normal));
  musicNameText->SetText(chart.Name());
  difficulty->SetColor(ChartLook::ColorOf(chart.Difficulty()));
  difficultyText->SetText(chart.DifficultyText());
  dateText->SetText(TimeUtility::UnixTimeToDateString(startTime, DateFormatType::WithoutDayOfWeek));
  scoreText->SetText(Format("{0:#,0}", data->score));
  comboText->SetText(Format("{0:#,0}", data->combo));
  ShowRank(*scoreRank, data->scoreRank, "D");
  ShowRank(*comboRank, data->comboRank, "-");
  loading = ShowJacketAsync(chart.MusicMaster().JacketName());
}

Task<> LiveLogNodeBase::ShowJacketAsync(std::string name) {
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(std::move(name));
  jacketImage->SetTexture(picture);
  // Without a picture the jacket stays hidden instead of showing an empty frame.
  jacketImage->Host().SetActive(picture != nullptr);
}

void LiveFavoriteLogNode::Initialize(const ReplayInformation* data, LiveLogMenu* menu) {
  // The favourite's node is filled anew after each change, but its buttons may be subscribed just
  // once. headers needs two texts: 0 for no favourite, 1 for one.
  if (!std::exchange(isInitialized, true)) log->Initialize(menu);
  header->SetText(headers.at(data ? 1 : 0));
  log->SetData(data);
}

void LiveLogListNode::onCreate() { liveLogNode->Initialize(GetAbove<LiveLogMenu>()); }
void LiveLogListNode::UpdateData() {
  if (auto item = Data<LiveLogListData>()) liveLogNode->SetData(&item->Data);
}

// ---- all of them

void LiveLogMenu::Initialize(std::function<void(const ReplayInformation*)> listener) {
  onSetLogListData = std::move(listener);
  favoriteLog->Initialize(nullptr, this);
}

Task<> LiveLogMenu::ShowAsync() {
  if (!alreadyFetched && !co_await FetchAsync()) co_return;
  Show();
  SetLogListData();
}

Task<bool> LiveLogMenu::FetchAsync() {
  auto reply = (co_await ApiClient::Instance().MakeRequest<ResReplayList>()->ConnectAsync()).model;
  // Left before anything is cleared, and alreadyFetched stays false, so the next ShowAsync tries
  // again.
  if (!reply) co_return false;
  replayInformationList.clear();
  for (auto& path : ReplayManager::GetReplayFilePathList()) {
    auto file = Files::Map(path);
    auto body = file ? ReplayManager::StripHeader(file->View()) : std::nullopt;
    if (auto about = body ? ReplayManager::LoadReplayInformation(*body) : std::nullopt) replayInformationList.push_back(*about);
  }
  // The favourite may have been played on another device.
  for (auto& sent : reply->replayList) {
    // These start times later decide whether a favourite has to be uploaded. Of the server's
    // replays, just the favourite joins the list, and that only if no local file has it already.
    uploadedStartTimeList.push_back(sent.startTime);
    bool isHere = std::ranges::find(replayInformationList, sent.startTime, &ReplayInformation::startTime) != replayInformationList.end();
    if (sent.startTime == Player::Instance().UserStatus.favoriteReplayStartTime && !isHere) replayInformationList.push_back(sent);
  }
  std::ranges::sort(replayInformationList, std::greater(), &ReplayInformation::startTime);
  co_return alreadyFetched = true;
}

void LiveLogMenu::SetLogListData() {
  // Points into replayInformationList, so it holds until that list is next changed. The other
  // entries are handed on in objects of their own.
  const ReplayInformation* favorite = nullptr;
  std::vector<std::shared_ptr<LiveLogListData>> others;
  for (auto& one : replayInformationList) {
    if (one.startTime == Player::Instance().UserStatus.favoriteReplayStartTime) favorite = &one;
    else others.push_back(std::make_shared<LiveLogListData>(one));
  }
  list->MakeList(others);
  favoriteLog->Initialize(favorite, this);
  if (onSetLogListData) onSetLogListData(favorite);
}

// A start time of -1 takes the favourite away. An empty result means that no new status came back.
static Task<std::optional<UserStatusForReplayFavorite>> SendFavoriteAsync(int64_t playId, int64_t startTime) {
  auto reply =
    (co_await ApiClient::Instance().MakeRequest<ResReplayFavorite>({.playId = playId, .startTime = startTime})->ConnectAsync()).model;
  co_return reply ? reply->userStatus : std::nullopt;
}

static Task<std::optional<UserStatusForReplayFavorite>> UploadAsync(int64_t startTime, int64_t playId) {
  auto file = ReplayManager::LoadReplayBinary(startTime, playId);
  auto body = file ? ReplayManager::StripHeader(*file) : std::nullopt;
  auto about = body ? ReplayManager::LoadReplayInformation(*body) : std::nullopt;
  // This also catches a missing file and a header that could not be stripped, so file is sure to
  // hold something further down.
  if (!about) {
    co_await DevuPopupCreator::OkPopupAsync(MessageID::ReplayDataDownloadError);
    co_return std::nullopt;
  }
  auto request = ApiClient::Instance().MakeRequest<ResReplayUpload>({.playId = playId,
    .musicId = about->musicId,
    .difficulty = about->difficulty,
    .score = about->score,
    .scoreRank = about->scoreRank,
    .combo = about->combo,
    .comboRank = about->comboRank,
    .startTime = about->startTime,
    .isFavorite = true});
  // The whole file is sent, header included; the stripped body served just to read the facts
  // above. Moving it comes last because nothing needs it afterwards.
  request->SetBinaryFile("data", ReplayManager::GetReplayFileName(startTime, playId), std::move(*file));
  auto reply = (co_await request->ConnectAsync()).model;
  co_return reply ? reply->userStatus : std::nullopt;
}

Task<> LiveLogMenu::ChangeFavoriteAsync(Ref<LiveLogMenu> menu, int64_t startTime, int64_t playId) {
  auto& player = Player::Instance().UserStatus;
  bool isFavorite = player.favoriteReplayStartTime == startTime;
  auto question = isFavorite ? MessageID::FavoriteLiveLogRemoveComfirm : MessageID::FavoriteLiveLogSetComfirm;
  // The menu may be gone once the player has answered, so it is tested after the wait, and again
  // after the request.
  if (!co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(question)) || !menu) co_return;
  bool isKnown = std::ranges::find(menu->uploadedStartTimeList, startTime) != menu->uploadedStartTimeList.end();
  // Three ways: a favourite is removed with -1, a replay the server knows needs just its start
  // time, and an unknown one is uploaded and marked in the same request. Setting, removing and
  // setting a new replay thus uploads it once.
  auto status = isFavorite ? co_await SendFavoriteAsync(playId, -1)
    : isKnown              ? co_await SendFavoriteAsync(playId, startTime)
                           : co_await UploadAsync(startTime, playId);
  if (!status) co_return;
  // The player's status is updated even when the menu has closed; just the lists depend on it
  // being there.
  player.favoriteReplayStartTime = status->favoriteReplayStartTime;
  if (menu) {
    if (!isFavorite && !isKnown) menu->uploadedStartTimeList.push_back(startTime);
    menu->SetLogListData();
  }
  co_await DevuPopupCreator::OkPopupAsync(MessageID::FavoriteLiveLogChange);
}

DEFINE_COMPONENT(LiveLogNodeBase)
DEFINE_COMPONENT(LiveFavoriteLogNode)
DEFINE_COMPONENT(LiveLogListNode)
DEFINE_COMPONENT(LiveLogMenu)
