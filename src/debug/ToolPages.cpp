// One feature of the game at a time, without the way there.
#include "DebugPanel.h"
#include "battle/LiveBattleSE.h"
#include "battle/result/AttackLog.h"
#include "cards/CardMaster.h"
#include "cards/CharacterMaster.h"
#include "cards/CharacterVoice.h"
#include "device/movie/MoviePlayer.h"
#include "device/notifications/LocalNotifications.h"
#include "device/sound/SoundManager.h"
#include "engine/core/Random.h"
#include "engine/files/Files.h"
#include "foundation/GameUtility.h"
#include "foundation/SceneBase.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"
#include "gacha/result/TweetCards.h"
#include "live/stage/MusicMasters.h"
#include "storage/SaveManager.h"
#include "storage/crypt/Manager.h"
#include "storage/download/BulkResourceDownloader.h"
#include "storage/download/ResourceCheck.h"
#include "storage/resources/ResourceManager.h"
#include "story/player/AdvUseCase.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/widgets/Ticker.h"

namespace DebugTools {

static ResourceManager& Resources() { return ResourceManager::Instance(); }

// ---- basics

static void SetHelpUnseen(bool isUnseen) {
  for (auto& help : EnumOf<HelpPopupId>().Items()) SaveManager::SetHelpPopupFirstViewKey(static_cast<int32_t>(help.value), 0, isUnseen);
  SaveManager::Save();
}

// Which songs have been opened before the player's eyes.
static void SetOpenedSongs(std::vector<int> songs) {
  SaveManager::SetIntArray(SaveKey::LiveOpenedMusicIds, std::move(songs));
  SaveManager::Save();
  SceneManager::Instance().Reload();
}
static std::vector<int> AllSongs() {
  std::vector<int> songs;
  for (auto& song : LiveMusicMaster::Load()) songs.push_back(song.MusicId);
  return songs;
}

static void RunTutorialAction() {
  if (auto action = ObjectWorld::Find<TutorialActionBase>()) Forget(action->SetActionAsync());
}

// ---- data

static Task<> CheckResourcesAsync() {
  Connecting connecting;
  InputBlock block;
  auto result = co_await ResourceCheckUseCase::CheckCollectTutorialAndMainResourcesAsync();
  if (!result) co_return;
  for (auto& name : result->missing) LogInfo("missing: {}", name);
  for (auto& name : result->broken) LogInfo("broken: {}", name);
  Forget(DevuPopupCreator::OkPopupAsync("チェックが完了しました。\n結果の詳細はログをご確認ください。", ""));
}

static Task<> DeleteStoryFilesAsync(std::string name) {
  if (name.empty()) co_return;
  co_await NextFrame();
  auto block = InputBlocker::Instance().HoldWithDownLoading();
  auto script = co_await AdvScriptJsonModel::CreateInstanceAsync(name);
  auto directory = Resources().LocalFilePath();
  if (script)
    for (auto& file : script->GetAllFileList()) Engine::Files::Delete(directory + file);
  block.End();
  Forget(DevuPopupCreator::OkPopupAsync(name + (script ? "に必要なリソースの\n削除が完了しました。" : "は見つかりませんでした。"), ""));
}

// ---- the others

static void PlayStory(const std::string& name, bool isRead) {
  if (name.empty()) return;
  auto option = std::make_shared<ovo::Adv::AdvOption>();
  option->IsUnread = !isRead;
  Forget(ovo::Adv::AdvUseCase::CreateAndPlayAsync(name + ".json", option));
}

static Task<> PlayVoiceAsync(std::optional<int32_t> id) {
  auto line = id ? CharacterVoiceMaster::GetByPK(*id) : nullptr;
  if (!line) co_return;
  auto file = line->CueSheetName + ".acb";
  if (!Resources().FileExists(file)) co_await OvoSystem::Resource::BulkResourceDownloader::DownloadSilentlyAsync({file});
  co_await CharacterVoiceUseCase::PlayVoiceWithLoadCueSheetAsync(line);
}

static void PlayBattleSound(LiveBattleSE se) {
  auto sheet = SoundManager::Instance().LoadCueSheet(CueSheetType::LiveBattle, -1);
  LiveBattleSEExtension::Play(se);
}

static Task<> ShowAttacksAsync() {
  return AttackLogPopup::OpenAsync({
    {.userName = "こんぺいとう", .level = 23, .team = 1, .readerFaceId = 101, .getTeamPoint = 1200, .attackPoint = 48000, .rivalTeam = 2},
    {.userName = "ソーダ水", .level = 57, .team = 2, .readerFaceId = 201, .getTeamPoint = 800, .attackPoint = 31500, .rivalTeam = 3},
  });
}

static void PlayMovie(const std::string& name) {
  if (name.empty()) return LogError("ファイル名を入力してください");
  if (!Resources().FileExists(name + ".enc")) return LogError("ムービーファイルが存在しません");
  DebugPanel::Instance().Close();
  Forget(MoviePlayer::PlayAndWaitFinishAsync(name + ".enc"));
}

static void Share(const std::string& cardIds) {
  std::vector<TweetTargetCardModel> cards;
  for (auto& part : StringExtension::Split(cardIds, ","))
    if (auto card = CardMaster::GetByPK(StringExtension::ToInt(part).value_or(-999))) cards.push_back({card, false});
  if (cards.empty()) return;
  DebugPanel::Instance().Close();
  Forget(TweetCardsUseCase::TweetAsync(cards));
}

static Task<> ShowTickerAsync(std::string text, std::string icon) {
  TextureRef texture;
  if (!icon.empty()) texture = co_await Resources().LoadTextureAsync(icon, {.useDummy = false});
  if (icon.empty() || texture) Ticker::ShowMessage(text, texture);
}

static void ShowAnyTicker() {
  auto pick = [](size_t count) { return static_cast<size_t>(Engine::Random::Shared().Range(int64_t{0}, static_cast<int64_t>(count))); };
  auto& messages = EnumOf<MessageID>().Items();
  auto& idols = CharacterMaster::Load();
  if (idols.empty()) return;
  auto& idol = idols[pick(idols.size())];
  Forget(ShowTickerAsync(std::string(MessageManager::GetRawMessage(static_cast<MessageID>(messages[pick(messages.size())].value))),
    idol.IsTamselar() ? GameUtility::ConvertToNewEncFileName(Format("mail_icon_{0:D3}.png", idol.CharacterId)) : std::string()));
}

}

using namespace DebugTools;

void DebugPages::AddBasics(DebugPage& page) {
  auto scene = page.Row("画面移動").ChoiceOf(Scene::Home);
  page.Run("移動", [=] { SceneManager::Instance().LoadScene(static_cast<Scene>(DropdownExtension::GetSelectedOptionId(*scene))); });
  page.Row("初回ヘルプ").Do("出す", [] { SetHelpUnseen(true); });
  page.Do("出さない", [] { SetHelpUnseen(false); });
  page.Row("楽曲の開放演出").Run("はじめから", [] { SetOpenedSongs({}); });
  page.Run("再生済みに", [] { SetOpenedSongs(AllSongs()); });
  page.Row("チュートリアル").Follow([] { return std::string(NameOf(SceneManager::Instance().CurrentScene())); });
  page.Run("実行", RunTutorialAction);
  page.Row("デバッグボタン").Do("隠す・出す", [] { DebugPanel::Instance().ToggleHideDebugButton(); });
}

void DebugPages::AddData(DebugPage& page) {
  page.Row("リソース").Run("チェック", [] { Forget(CheckResourcesAsync()); });
  auto story = page.Row("シナリオ").Field("スクリプト名");
  page.Run("削除", [=] { Forget(DeleteStoryFilesAsync(story->GetText())); });
}

void DebugPages::AddOthers(DebugPage& page) {
  static bool isRead = false;
  auto story = page.Row("シナリオ").Field("スクリプト名");
  page.Switch("既読", isRead);
  page.Run("再生", [=] { PlayStory(story->GetText(), isRead); });
  page.Row("").Switch("ログ番号", DebugPanel::IsShowLogNumber);
  page.Switch("メニュー", DebugPanel::IsShowMenu);

  auto sheet = page.Row("ボイス一覧").Field("キューシート名");
  page.Run("再生", [=] {
    if (!sheet->GetText().empty()) Forget(ovo::Adv::AdvUseCase::CreateAndPlayFromAcbAsync(sheet->GetText()));
  });
  auto voice = page.Row("キャラボイス").Field("ボイスID", TextContent::WholeNumber);
  page.Do("再生", [=] { Forget(PlayVoiceAsync(StringExtension::ToInt(voice->GetText()))); });
  auto sound = page.Row("ライブバトルの音").ChoiceOf(LiveBattleSE::Note11_1);
  page.Do("再生", [=] { PlayBattleSound(static_cast<LiveBattleSE>(DropdownExtension::GetSelectedOptionId(*sound))); });
  page.Row("アタックログ").Run("一覧", [] { Forget(ShowAttacksAsync()); });
  auto movie = page.Row("ムービー").Field("ファイル名");
  page.Do("再生", [=] { PlayMovie(movie->GetText()); });

  auto notice = page.Row("ローカル通知").Field("メッセージ");
  page.Do("30秒後", [=] {
    constexpr int64_t seconds = 30;
    if (!notice->GetText().empty())
      ovo::LocalNotificationManager::Instance().RegisterNotification(
        ovo::Notification::DebugTest, "デバッグテスト", notice->GetText(), seconds);
  });
  page.Switch("ログイン通知", DebugPanel::LoginNotificationDebugFlag);
  auto cards = page.Row("カードをシェア").Field("カードID, カードID");
  page.Do("シェア", [=] { Share(cards->GetText()); });
  auto news = page.Row("ティッカー").Field("メッセージ");
  auto icon = page.Field("アイコンのファイル名");
  page.Run("表示", [=] { Forget(ShowTickerAsync(news->GetText(), icon->GetText())); });
  page.Row("").Do("ランダム", ShowAnyTicker);
}
