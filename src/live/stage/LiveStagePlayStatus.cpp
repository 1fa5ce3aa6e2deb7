/*
 * Carries one live from the player's choice to the rules and back. Start, Record or
 * LoadInterrupted makes the current status; Prepare then works out background, cards, attack,
 * tension and dancers, and MakeSetup turns the whole into what Live::Play is built from. While the
 * live runs, Reach copies the play's progress into the stored fields, and Store writes them as
 * JSON under one save key. LoadInterrupted reads that same key, so a field that Reach sets must be
 * one that MakeSetup or GetStartTime can start from again.
 */
#include "LiveStagePlayStatus.h"
#include "LiveStageBehavior.h"
#include "engine/core/Log.h"
#include "events/core/EventDataStore.h"
#include "foundation/Hooks.h"
#include "foundation/Utility.h"
#include "net/messages/Twins.h"
#include "player/Player.h"
#include "storage/SaveManager.h"
#include "units/Types.h"

std::shared_ptr<LiveStagePlayStatus> LiveStagePlayStatus::Start(
  const LiveChoice& choice, LiveSituation situation, int64_t playId, ConsumeResourceType consumeType, LivePlayMode playMode) {
  // The former status is replaced before this one is filled; it lives on only as long as someone
  // else holds its pointer.
  instance = std::make_shared<LiveStagePlayStatus>();
  instance->Chart = choice.Chart;
  instance->Guest = choice.Guest;
  instance->UserUnitId = choice.Unit.userUnitId;
  instance->LeaderCardId = SurfaceOf(choice.Unit.GetLeader(UnitGroupId::First));
  instance->PointName = choice.PointName;
  instance->StartTime = Orrery::Common::Utility::GetUnixTime({.useRealTime = true});
  instance->PlayId = playId;
  instance->Situation = situation;
  instance->EventType = EventDataStore::Instance().EventType();
  // Practice costs nothing, whatever resource the caller passed.
  instance->ConsumeSelectType = playMode == LivePlayMode::Practice ? ConsumeResourceType::None : consumeType;
  instance->PlayMode = playMode;
  return instance;
}

std::shared_ptr<LiveStagePlayStatus> LiveStagePlayStatus::Record(int64_t chartId, const std::optional<UserAchieveList>& achieves,
  int32_t leaderCardId, LivePlayMode playMode, ConsumeResourceType consumeType, LiveSituation situation) {
  // UserUnitId stays 0 here, so UserUnit falls back to the usual unit.
  instance = std::make_shared<LiveStagePlayStatus>();
  instance->Chart = NetworkModel::Chart::Create(chartId, achieves);
  instance->LeaderCardId = leaderCardId;
  instance->ConsumeSelectType = consumeType;
  instance->PlayMode = playMode;
  instance->Situation = situation;
  return instance;
}

std::shared_ptr<LiveStagePlayStatus> LiveStagePlayStatus::LoadInterrupted(const std::function<void()>& onUnitGone) {
  auto text = SaveManager::GetString(SaveKey::liveStageStatus, "");
  if (text.empty()) return nullptr;
  auto status = std::make_shared<LiveStagePlayStatus>();
  // If the text does not parse, the status keeps its defaults: version 0 and no chart, which the
  // check below treats as unreadable.
  if (auto read = Engine::Json::ParseIfFits<LiveStagePlayStatus>(text)) *status = std::move(*read);
  bool isMedley = status->Situation == LiveSituation::Medlive;
  // The situation decides which unit must still exist, since UserUnit gives null for a Medlive.
  bool hasUnit = isMedley ? status->UserMedleyUnit() != nullptr : status->UserUnit() != nullptr;
  bool isReadable = status->FormatVersion == CurrentFormatVersion && status->Chart;
  // Either fault deletes the stored live, so it is not offered again at the next start. Only a
  // readable one whose unit is gone reaches the callback; the other case is just logged.
  if (!isReadable || !hasUnit) {
    Delete();
    if (isReadable) onUnitGone();
    else Engine::LogWarning("an interrupted live is forgotten: it cannot be read, or is of another version ({})", status->FormatVersion);
    return nullptr;
  }
  // This flag is not stored, so it is derived: the live counts as started from the beginning if no
  // progress was ever saved by Reach.
  status->StartedFromBeginning = status->SongTime == 0 && !status->IsInterruptSaved;
  // The current status changes only here; the early returns above leave it as it was.
  return instance = status;
}

const NetworkModel::UserUnitNetworkModel* LiveStagePlayStatus::UsualUnit() {
  auto hasLeader = [](auto& unit) { return unit.GetLeader(UnitGroupId::First) != nullptr; };
  auto& player = Player::Instance();
  auto appeal = player.GetAppealUnit();
  if (appeal && hasLeader(*appeal)) return appeal;
  auto found = std::ranges::find_if(player.UserUnitList, hasLeader);
  if (found != player.UserUnitList.end()) return &*found;
  // Nobody leads any unit: the appeal unit is taken even so, then the first in the list. Null
  // comes back only when there is neither.
  return appeal || player.UserUnitList.empty() ? appeal : &player.UserUnitList.front();
}
int32_t LiveStagePlayStatus::SurfaceOf(const NetworkModel::UnitCardNetworkModel* leader) {
  auto card = leader ? leader->UserCard() : nullptr;
  return card ? static_cast<int32_t>(card->CardImageModel().SurfaceCardId()) : 0;
}

const NetworkModel::UserUnitNetworkModel* LiveStagePlayStatus::UserUnit() const {
  if (Situation == LiveSituation::Medlive) return nullptr;
  if (!UserUnitId) return UsualUnit();
  auto& player = Player::Instance();
  auto found = std::ranges::find(player.UserUnitList, UserUnitId, &NetworkModel::UserUnitNetworkModel::userUnitId);
  // A chosen unit that no longer exists gives null rather than the usual one; LoadInterrupted and
  // Prepare both rely on this to notice it.
  return found == player.UserUnitList.end() ? nullptr : &*found;
}
const NetworkModel::UserMedleyUnitNetworkModel* LiveStagePlayStatus::UserMedleyUnit() const {
  auto& units = Player::Instance().UserMedleyUnitList;
  return units.empty() ? nullptr : &units[0];
}

void LiveStagePlayStatus::Prepare() {
  if (!Chart) throw ChartError("a live without a song");
  Chart->CheckLiveBackgroundMode();
  Mode = Chart->Category() == ChartCategory::Vslive ? LiveBackgroundMode::Light : Chart->LiveBackgroundMode();
  // Frames of an earlier replay are dropped, which is why a replay must not come through here.
  Frames.Clear();
  std::optional<LiveGuest> guest;
  if (Guest) guest.emplace(*Guest);
  LiveStageCardModel::Cards cards;
  if (Situation == LiveSituation::Medlive) {
    auto unit = UserMedleyUnit();
    if (!unit) throw ChartError("a live without a unit");
    Tension = static_cast<int32_t>(unit->CalculateTension());
    Atk = static_cast<int32_t>(unit->GetTotalAtk(Chart->Type()));
    cards = unit->GetUserCardList(MedleyTeamType::Skill);
  } else {
    auto unit = UserUnit();
    if (!unit) throw ChartError("a live without a unit");
    Tension = unit->CalculateTension();
    Atk = LiveStageAttackCalculator::GetTotalAtk(*unit, Chart->Type(), guest ? &*guest : nullptr);
    CharacterDressList = unit->characterDressList;
    cards = unit->GetUserCardList();
  }
  // Must be set before LineUpUnit below, which takes its idols from this model.
  CardModel = {cards, guest ? guest->LeaderCardList : LiveStageCardModel::Cards()};
  std::erase_if(CharacterDressList, [](auto& dress) { return dress.position <= 0; });           // not on the stage
  if (CharacterDressList.empty()) LineUpUnit();
}

// Each idol once, in her own dress. The leader's place is the one that is left over when the others stand in pairs; twins are the pair
// beside her.
void LiveStagePlayStatus::LineUpUnit() {
  constexpr size_t mostDancers = 12;
  std::vector<int64_t> idols;
  for (auto card : CardModel.UnitCardMasterList)
    if (card && !std::ranges::count(idols, card->CharacterId)) idols.push_back(card->CharacterId);
  bool hasTwins = std::erase(idols, NetworkModel::Twins) > 0;
  // Twins take two places but were one entry, so the others are cut to 10 to keep the total at 12.
  // Without twins nothing is cut.
  if (hasTwins) idols.resize(std::min(idols.size(), mostDancers - 2));
  bool isOdd = idols.size() % 2;
  // An odd number sends the first idol to the end. With twins T, the idols A B C D E become B C D
  // E A and then T T B C D E A; an even A B C D becomes A B T T C D.
  if (isOdd) std::ranges::rotate(idols, idols.begin() + 1);
  if (hasTwins) idols.insert(idols.begin() + (isOdd ? 0 : std::min<int64_t>(2, std::ssize(idols))), 2, NetworkModel::Twins);
  CharacterDressList.clear();
  for (auto idol : idols) {
    // Both twins share one id and stand next to each other, so the entry before tells whether this
    // is the second.
    bool isSecond = idol == NetworkModel::Twins && !CharacterDressList.empty() && CharacterDressList.back().characterId == idol;
    // The new entry is already counted when the size is read, so the numbers start at 1; Prepare
    // removes positions of 0 or less.
    CharacterDressList.emplace_back().SetData(idol, isSecond, std::ssize(CharacterDressList), 0);
  }
}

// ---- on the device

void LiveStagePlayStatus::Store() {
  // Stamped at each store, because LoadInterrupted refuses any other version.
  FormatVersion = CurrentFormatVersion;
  SaveManager::SetString(SaveKey::liveStageStatus, Engine::Json::Stringify(*this, {.unicodeEscapes = true}));
}
void LiveStagePlayStatus::Save() {
  Store();
  SaveManager::Save();
}
void LiveStagePlayStatus::Delete() {
  SaveManager::DeleteKey(SaveKey::liveStageStatus);
  SaveManager::Save();
}

void LiveStagePlayStatus::SaveAtInterruptLiveStage(const Live::Play& play, std::optional<float> endedBgmLength) {
  Reach(play, endedBgmLength);
  Save();
}
void LiveStagePlayStatus::SaveOnTheWay(const Live::Play& play) {
  Reach(play, {});
  Store();
  SaveManager::SaveAside();
}

void LiveStagePlayStatus::Reach(const Live::Play& play, std::optional<float> endedBgmLength) {
  IsInterruptSaved = true;
  bool isMedley = LiveStageBehavior::Of(Situation).IsMedleyStyle;
  // Has to be worked out before MedleyIndex is overwritten further down.
  bool isNextSong = isMedley && play.Notes.SongIndex() != MedleyIndex;
  auto followed = play.Input->Followed();
  auto rest = play.Notes.GetRest(followed);
  auto& begun = play.Settings();
  // The list is rebuilt from the one that the play began with, not from the field itself, so
  // repeated saves do not add the same notes twice. In a later song of a medley the old numbers
  // mean nothing and are dropped.
  JudgedNotes = play.Notes.SongIndex() == begun.MedleyIndex ? begun.JudgedNotes : std::vector<int32_t>();
  JudgedNotes.insert(JudgedNotes.end(), rest.judged.begin(), rest.judged.end());
  // Within a song the time never goes back: 42.5 stays when the play reports 40. The next song of
  // a medley takes its own value, even a smaller one.
  SongTime = endedBgmLength ? *endedBgmLength : isNextSong ? rest.from : std::max(SongTime, rest.from);
  auto& reached = play.RootModel;
  Score = reached.ScoreModel.CurrentScore();
  NowCombo = reached.ComboModel.CurrentCombo();
  MaxCombo = reached.ComboModel.MaxCombo();
  HP = reached.HpModel.CurrentHp();
  auto& counts = reached.ComboModel.Evaluations();
  Evaluations.emplace(counts.begin(), counts.end());
  if (isMedley) MedleyIndex = play.Notes.SongIndex();
  // Holds cannot be taken up again.
  if (auto lost = std::ranges::count_if(followed, [](auto* note) { return note->IsLong(); })) {
    // Each hold in progress is counted as a Miss: two of them turn 3 misses into 5. Combo and
    // counts were just copied afresh from the play, so the next save does not add to this.
    NowCombo = 0;
    Evaluations->back() += static_cast<int32_t>(lost);
  }
}

// ---- into the rules

float LiveStagePlayStatus::GetStartTime() const {
  // 42.5 gives 39.5, and 1 gives 0.
  float start = std::max(0.f, SongTime - StartTimeOffset);
  auto medley = Chart ? Chart->Medley() : nullptr;
  if (!medley) return start;
  auto& songs = medley->MedleyElements;
  // A medley song starts no earlier than three seconds before its cut: with a cut at 60, a
  // SongTime of 0 gives 57 and 65 gives 62. An index outside the list, negative ones included
  // through the cast, leaves the plain start.
  return static_cast<size_t>(MedleyIndex) < songs.size() ? std::max(start, songs[MedleyIndex].MusicStartTime - StartTimeOffset) : start;
}

Live::Setup LiveStagePlayStatus::MakeSetup(const LiveStageOption& option) const {
  if (!Chart) throw ChartError("a live without a song");
  auto difficulty = Chart->Difficulty();
  auto read = [&](int32_t musicId, ChartFileType type) {
    auto song = LiveMusicMaster::GetByPK(musicId);
    if (!song) throw ChartError("an unknown song");
    return ChartInformation(*song, static_cast<int32_t>(difficulty), type);
  };
  auto& rules = LiveStageBehavior::Of(Situation);
  Live::Setup setup{.Situation = Situation,
    .PlayMode = PlayMode,
    .Difficulty = difficulty,
    .Mode = Mode,
    .Option = option,
    .Screen = LiveStage::Main::TouchScreen::Current(),
    .Unit = CardModel.UnitCardMasterList,
    .Atk = Atk,
    .Tension = Tension,
    .ScoreRankSBorder = static_cast<float>(Chart->GetScoreRankBorder(ScoreRank::S)),
    .SongTime = SongTime,
    .JudgedNotes = JudgedNotes,
    .MedleyIndex = MedleyIndex,
    .Score = Score,
    .Combo = {NowCombo, MaxCombo},
    .ExistsGameOver = rules.ExistsGameOver && !Hooks::inTutorial(),
    .IsMonitorLeft = rules.IsMonitorLeft};
  if (auto medley = Chart->Medley())
    for (auto& song : medley->MedleyElements)
      setup.Medley.push_back(
        {read(song.MusicId, ChartFileType::Normal), song.MusicStartTime, song.MusicEndTime, static_cast<float>(song.MusicLength)});
  else setup.Chart = read(Chart->MusicId(), Situation == LiveSituation::Legacy ? ChartFileType::Legacy : ChartFileType::Normal);
  if (Situation == LiveSituation::Replay)
    setup.MakeInput = [this](auto& stage) { return std::make_unique<LiveStage::Main::ReplayInputManager>(stage, Frames); };
  // Without saved progress HP is just 0 here, so the setup keeps its own value.
  if (IsInterruptSaved) setup.HP = HP;
  // Bounded by the shorter of the two, since a stored list may have any length.
  if (Evaluations)
    std::copy_n(Evaluations->begin(), std::min(Evaluations->size(), setup.Combo.Evaluations.size()), setup.Combo.Evaluations.begin());
  return setup;
}
