// Lives: played by themselves, ended as one likes, tried without a server.
#include "DebugPanel.h"
#include "LiveOutcome.h"
#include "device/options/Option.h"
#include "device/sound/SoundManager.h"
#include "engine/App.h"
#include "events/live/medley/MedleyMasters.h"
#include "foundation/SceneManager.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/Format.h"
#include "foundation/text/StringExtension.h"
#include "live/scene/LiveStageManager.h"
#include "live/stage/ChartRegulationChecker.h"
#include "live/stage/MedleyChart.h"
#include "net/messages/EventInfo.h"
#include "units/Types.h"

// What only they may do to the stage.
struct LiveStageTools {
  static Task<> FinishAsync(Ref<LiveStageManager> stage) { return stage->finishProcessAsync(true); }
  static void Keep(LiveStageManager& stage) { stage.KeepProgress(); }
  // Null as long as the stage has no play, so callers test it before use.
  static Live::Play* PlayOf(LiveStageManager& stage) { return stage.play.get(); }
};

namespace DebugLive {

using DropdownExtension::GetSelectedOptionId;

constexpr int64_t testPlayId = -1;
constexpr size_t firstSong = 1;                  // its place in the list
using Options = std::vector<std::pair<int, std::string>>;
// Here and in `combos` the ids, the places and the enumerators agree. SkipAsync gets the
// dropdown's value cast straight to the enumeration, so a new entry needs the same place in both.
static const Options scores{{0, "現在スコア"}, {1, "ランクS"}, {2, "ランクA"}, {3, "ランクB"}, {4, "ランクC"}, {5, "ランクD"}, {6, "任意"}};
static const Options combos{{0, "現在コンボ数"}, {1, "FP"}, {2, "FC"}, {3, "ランクA"}, {4, "ランクB"}, {5, "ランクC"}, {6, "ランクD"}};

// Null outside a live. It is looked up anew at each use, because the tools outlast the stage.
static LiveStageManager* Stage() { return ObjectWorld::Find<LiveStageManager>(); }

// ---- the end of a live

static Task<> SkipAsync(FinishScoreType score, std::string optional, FinishComboType combo) {
  // Held as a Ref and tested only after the wait, since the scene can be gone a second later.
  // Score and combo are both set before the live is finished.
  Ref stage = Stage();
  SoundManager::Instance().StopBGM();
  co_await Delay(1);
  auto number = StringExtension::ToInt(optional);
  // Text that is no number matters only if it is wanted: with rank S chosen, an empty field
  // becomes 0 and SetScore doesn't look at it.
  if (score == FinishScoreType::Optional && !number) co_return;
  if (!stage || !LiveStageTools::PlayOf(*stage)) co_return;
  auto& play = *LiveStageTools::PlayOf(*stage);
  auto& chart = *LiveStagePlayStatus::Instance()->Chart;
  LiveOutcome::SetScore(play, chart, score, number.value_or(0));
  LiveOutcome::SetCombo(play, chart, combo);
  co_await LiveStageTools::FinishAsync(stage);
}

static void Interrupt() {
  auto stage = Stage();
  if (!stage || !LiveStageTools::PlayOf(*stage)) return;
  // The progress has to be kept while the play still exists, so this comes before quitting.
  LiveStageTools::Keep(*stage);
  App::Quit();
}

// ---- a live of one's own

// Nobody is told of it, and nothing is paid.
static void Start(LiveSituation situation, NetworkModel::Chart chart, LiveBackgroundMode mode) {
  auto unit = LiveStagePlayStatus::UsualUnit();
  // Without a usual unit, or if the leader of its first group has no surface, nothing is started
  // and the present scene stays.
  if (!unit || !LiveStagePlayStatus::SurfaceOf(unit->GetLeader(UnitGroupId::First))) return;
  // Set before the scene is loaded, so that the stage finds the chosen background from its
  // beginning.
  chart.MusicMaster().UpdateLiveBackgroundMode(mode);
  LiveStagePlayStatus::Start({.Chart = chart, .Unit = *unit}, situation, testPlayId, ConsumeResourceType::None);
  SceneManager::Instance().LoadScene(Scene::LiveStage);
}

static Options Songs() {
  Options songs;
  for (auto& song : LiveMusicMaster::Load()) songs.emplace_back(song.MusicId, song.MusicName);
  // Pairs compare by their first member, so the songs stand in order of id, not of name.
  std::ranges::sort(songs);
  return songs;
}

static Options CutsOf(int32_t cuttingType) {
  Options cuts;
  // Cuts whose song isn't among the music masters are left out, as there would be no name to show.
  for (auto& cut : MedleyCuttingMaster::Load())
    if (auto song = LiveMusicMaster::GetByPK(cut.MusicId); song && cut.CuttingType == cuttingType)
      cuts.emplace_back(cut.MusicId, song->MusicName);
  std::ranges::sort(cuts);
  return cuts;
}

// A song for each place of the event's medleys; at first, each another one.
static void AddMedley(DebugPage& page, Ref<Dropdown> difficulty, Ref<Dropdown> mode) {
  auto order = MedleySettingMaster::Current().CuttingOrder;
  std::vector<Options> cuts;
  for (auto cuttingType : order) cuts.push_back(CutsOf(cuttingType));
  // Tested before anything is added: if one place of the medley has no song to offer, the page
  // gets no medley section at all.
  if (cuts.empty() || std::ranges::any_of(cuts, &Options::empty)) return;
  std::vector<Ref<Dropdown>> songs;
  page.Heading("メドレー");
  // songs.size() is the place being filled, as the push comes after. With three options, the
  // fourth place takes 3 % 3 = 0, the first one again.
  for (auto& options : cuts) songs.push_back(page.Row("").Choice(options, options[songs.size() % options.size()].first));
  // Runs long after this function has returned, so it copies the dropdowns and the order. `songs`
  // has one entry for each in `order`, which lets one index serve both.
  page.Run("プレイ", [=] {
    std::vector<std::pair<int32_t, int32_t>> musics;
    for (size_t i = 0; i < songs.size(); ++i) musics.emplace_back(GetSelectedOptionId(*songs[i]), order[i]);
    MedleyChartModel chart(
      ChartCategory::NormalMedley, static_cast<Difficulty>(GetSelectedOptionId(*difficulty)), OpenEventType::Medlive, musics, "");
    Start(LiveSituation::Medlive, chart.ToChart(), static_cast<LiveBackgroundMode>(GetSelectedOptionId(*mode)));
  });
}

static std::string CheckAll(bool isLimited) {
  auto summary = ChartRegulationChecker::AllChartRegulationCheck(isLimited);
  auto text = summary.Text;
  // Only failed charts are listed; if there are none, the summary's own text stands alone.
  for (auto& report : summary.Failed) text += "\n" + report.Header + "\n" + report.Errors + report.Warnings;
  return text;
}
static std::string CheckOne(int musicId, int difficulty) {
  auto report = ChartRegulationChecker::OneChartRegulationCheck(musicId, difficulty);
  return report.Header + "\n" + report.NoteDetail + "\n" + report.Errors + report.Warnings;
}

// ---- what is seen in one

ENUMERATION(PlayEffectType, int32_t, FullPerfect, FullCombo, Start, Finish, GameOver, CountDown, Dialog)

static void PlayEffect(PlayEffectType type) {
  using namespace LiveStage::Main;
  // Dialog goes through the cut-in manager and heeds the player's option; the rest need the
  // overlays. Start, Finish, GameOver and CountDown are passed on by name, so each must be spelled
  // the same in OverlayType, as the parsed result is used without a test.
  auto overlays = ObjectWorld::Find<OverlayAnimationPresenter>();
  auto& option = Option::Current().LiveStage;
  if (type == PlayEffectType::Dialog) {
    auto cutins = ObjectWorld::Find<LiveStageCutinManager>();
    if (cutins && option.ContainsEffect(LiveStageOption::Effect::Dialog)) cutins->PlayDialog();
  } else if (!overlays) return;
  else if (type == PlayEffectType::FullPerfect) overlays->PlayFullPerfectAnimation();
  else if (type == PlayEffectType::FullCombo) overlays->PlayFullComboAnimation();
  else Forget(overlays->PlayOverlayAsync(*ParseEnum<OverlayType>(NameOf(type)), true));
}

static void PlaySkill(LiveSkillType type) {
  auto play = Live::Play::Current();
  if (!play || !Option::Current().LiveStage.ContainsEffect(LiveStageOption::Effect::Skill)) return;
  // Goes through the unit in order, passing over empty places, and stops at the first card with a
  // skill of this type. Only that card acts, even if several have one.
  for (auto card : LiveStagePlayStatus::Instance()->CardModel.UnitCardMasterList)
    if (card)
      for (auto& skill : play->Skills.SkillsOf(*card))
        if (skill.Type == type) return play->Skills.ActivateSkill(*card);
}

static std::string Describe(const LiveStagePlayStatus& status) {
  return Format("更新日時: {0} / プレイID: {1}\n", TimeUtility::UnixTimeToDateString(Time::UtcMilliseconds() / 1000), status.PlayId) +
    Format("シチュエーション: {0} / プレイモード: {1} / 背景モード: {2}\n", NameOf(status.Situation), NameOf(status.PlayMode),
      NameOf(status.Mode)) +
    Format("消費リソース: {0}({1})", status.PointName, NameOf(status.ConsumeSelectType));
}

class LiveWords : public Component {
  COMPONENT(LiveWords, Component)
  RECORD_END
  void OnEnable() override {
    // Read whenever the object is enabled, so the words are those of the moment the page came into
    // view. Before the first live there is no status, only the response time.
    auto status = LiveStagePlayStatus::Instance();
    Get<Text>()->SetText(
      (status ? Describe(*status) : "ライブはまだ始まっていません。") + Format("\n応答時間: {0:F3}秒", DebugPanel::ResponseSeconds));
  }
};

}

void DebugPages::AddTestPlay(DebugPage& page) {
  using namespace DebugLive;
  // Added to the very object that holds the text, because LiveWords looks for it there.
  page.Words()->Host().GetOrAdd<LiveWords>();

  page.Heading("オートプレイ");
  page.Row("").Switch("オートプレイ", DebugPanel::AutoPlay);
  page.Switch("ランダム", DebugPanel::AutoPlayRandom);
  page.Switch("小節番号", DebugPanel::DisplayBarNumber);
  Options evaluations;
  // None and whatever is numbered above it can't be chosen.
  for (auto& item : EnumOf<Evaluation>().Items())
    if (item.value < static_cast<int>(Evaluation::None)) evaluations.emplace_back(static_cast<int>(item.value), item.name);
  // The reported value is cast straight to Evaluation, so the entries have to run from 0 without
  // gaps, as the enumerators do.
  page.Row("判定").Choice(evaluations, static_cast<int>(DebugPanel::AutoPlayEvaluation))->onValueChanged.Add([](int place) {
    DebugPanel::AutoPlayEvaluation = static_cast<Evaluation>(place);
  });

  page.Heading("プレイ中のライブ");
  auto score = page.Row("スコア").Choice(scores, 0);
  auto optional = page.Field("任意のスコア", TextContent::WholeNumber);
  // The list starts at the current score, so the field begins locked; only entry 6, Optional,
  // unlocks it.
  optional->SetInteractable(false);
  score->onValueChanged.Add([optional](int place) { optional->SetInteractable(place == static_cast<int>(FinishScoreType::Optional)); });
  auto combo = page.Row("コンボ").Choice(combos, 0);
  // The closure keeps the controls, not their contents, so it reads what is chosen at the moment
  // of the tap.
  page.Run("スキップ", [=] {
    Forget(SkipAsync(static_cast<FinishScoreType>(score->Value()), optional->GetText(), static_cast<FinishComboType>(combo->Value())));
  });
  page.Do("中断して終了", Interrupt);

  page.Heading("テストプレイ");
  auto songs = Songs();
  // Starts at the second song, or at the only one: with a single song, min(1, 0) is 0. An empty
  // list gets id 0.
  auto song = page.Row("楽曲").Choice(songs, songs.empty() ? 0 : songs[std::min(firstSong, songs.size() - 1)].first);
  auto difficulty = page.ChoiceOf(Difficulty::Easy);
  auto mode = page.Row("背景").ChoiceOf(LiveBackgroundMode::MV);
  // Static because Switch keeps a reference to it after this function has returned. For the same
  // reason [=] below doesn't copy it, and the present value is read at each tap.
  static bool isLegacy = false;
  page.Switch("レガシー", isLegacy);
  page.Run("プレイ", [=] {
    ChartModel chart(GetSelectedOptionId(*song), static_cast<Difficulty>(GetSelectedOptionId(*difficulty)), ChartCategory::Normal,
      ChartOpenType::Released);
    Start(isLegacy ? LiveSituation::Legacy : LiveSituation::Normal, chart.ToChart(),
      static_cast<LiveBackgroundMode>(GetSelectedOptionId(*mode)));
  });
  // The medley has no such choices of its own; it reads the difficulty and background chosen
  // above.
  AddMedley(page, difficulty, mode);

  page.Heading("演出");
  auto effect = page.Row("演出").ChoiceOf(PlayEffectType::FullPerfect);
  page.Run("再生", [=] { PlayEffect(static_cast<PlayEffectType>(GetSelectedOptionId(*effect))); });
  // The ids are the enumerators' values and are read back by id, so the entries left out do no
  // harm to the numbering.
  Options skills;
  for (auto& item : EnumOf<LiveSkillType>().Items())
    if (auto type = static_cast<LiveSkillType>(item.value);
      type != LiveSkillType::None && type != LiveSkillType::Multiple && type != LiveSkillType::Max)
      skills.emplace_back(static_cast<int>(item.value), item.name);
  auto skill = page.Row("スキル").Choice(skills, static_cast<int>(LiveSkillType::ScoreUp));
  page.Run("発動", [=] { PlaySkill(static_cast<LiveSkillType>(GetSelectedOptionId(*skill))); });

  page.Heading("譜面チェック");
  page.Row("");
  // The text stands below the buttons and so is made after them, yet they write to it. They share
  // this holder, which is filled at the end; a plain Ref copied into them now would stay empty.
  auto words = std::make_shared<Ref<Text>>();
  page.Do("通常", [words] { (*words)->SetText(CheckAll(false)); });
  page.Do("期間限定", [words] { (*words)->SetText(CheckAll(true)); });
  // Checks the song and difficulty chosen for the test play above.
  page.Do("選んだ曲", [=] { (*words)->SetText(CheckOne(GetSelectedOptionId(*song), GetSelectedOptionId(*difficulty))); });
  *words = page.Words();
}
