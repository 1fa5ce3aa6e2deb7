/*
 * Leads a stage with dancers through one live or a medley, playing the events of a song's timeline
 * against the sound clock. LoadSongAsync fills eventList, BeginAt takes out what lies before the
 * start, and Play hands the rest to FollowTimeline, which owns it from then on. The counter songs
 * ends that coroutine when a medley moves on, and isOver keeps it from moving dancers whom
 * GatherAsync has called together. SetMusic passes beat, energy and chorus strength on to the
 * ground.
 */
#include "SdStage.h"
#include "LiveSdPositionMaster.h"
#include "device/sound/SoundManager.h"
#include "live/view/ChartLook.h"
#include "storage/resources/BundleManager.h"
#include "storage/resources/ResourceManager.h"

Task<> LiveStageSDModeManager::InitializeAsync(LiveStageModeModel modeModel, CancelToken token) {
  auto& background = backGrounds[std::min(static_cast<size_t>(modeModel.LiveColor), backGrounds.size() - 1)];
  background->SetActive(true);
  ground = background->Get<StageGround>();
  // The other colour is the middle one: index 2 of five, and the first again when there is only
  // one.
  if (auto& colors = modeModel.Colors; !colors.empty()) {
    ground->show.color = colors[0];
    ground->show.otherColor = colors[colors.size() / 2];
    spectrum->color = colors[0];
    spectrum->otherColor = colors[colors.size() / 2];
  }
  if (modeModel.LiveColor == ::LiveColor::White) spectrum->strength = 0.25f;      // by day it would be scribbled over the set

  co_await LoadSongAsync(modeModel.MusicIdStr, std::move(token));
  hasCharacters = !eventList.empty();
  if (hasCharacters) {
    // Those who sing a medley bring no instruments: most of its songs are danced.
    isInstrument = !modeModel.IsMedley && std::ranges::any_of(eventList, &SDConfigData::IsInstrument);
    co_await skeletonManager->InitializeAsync(modeModel.MusicIdStr, modeModel.LiveColor, modeModel.Option, isInstrument);
    BeginAt(modeModel.MusicStartTime);
  } else skeletonManager->Host().SetActive(false);
  if (modeModel.Option.ContainsEffect(LiveStageOption::Effect::Spectrum)) spectrum->Initialize();
  sabiManager->Initialize(modeModel, Host(), *background->FindChild("Grid")->Get<LightPlate>());
  SetMusic(0, 0);                                // the lights are on before the first note
}

Task<> LiveStageSDModeManager::LoadSongAsync(std::string musicIdStr, CancelToken token) {
  auto& song = LiveMusicMaster::Of(std::atoi(musicIdStr.c_str() + 1));
  // Seconds per beat: 120 beats a minute give 0.5. A song without a tempo keeps the last value.
  if (song.Bpm > 0) beatTime = 60 / static_cast<float>(song.Bpm);
  ground->songColor = ChartLook::ColorOf(song);
  ground->SetPicture(co_await ResourceManager::Instance().LoadTextureAsync(musicIdStr + "_set.jpg", {.useDummy = false}));
  auto timeline = co_await ResourceManager::Instance().LoadJsonAsync<SDConfig>(musicIdStr);
  // The token is asked only after both loads, so a cancelled call may have changed the ground
  // already but leaves eventList alone.
  token.ThrowIfCanceled();
  eventList = timeline ? std::move(timeline->Data) : std::vector<SDConfigData>();
}

// A live that goes on, and a medley, finds the stage as the music had left it.
void LiveStageSDModeManager::BeginAt(float startTime) {
  // Counts on events in order of Time, as all before the first one due are taken as past. At 0.5
  // seconds a beat and a start at 30, beat 59 is past and beat 60 still to come.
  auto first = std::ranges::find_if(eventList, [&](auto& event) { return event.Time * beatTime >= startTime; });
  for (auto& event : std::span(eventList.begin(), first)) {
    // Each light replaces the target before it, so the last one stays. Formations get no time for
    // the way, and other past events are dropped.
    if (event.IsLight()) ground->SetLight(event.Type - SDConfigData::FirstLight);
    if (event.IsFormation()) skeletonManager->TakePlaces(event, 0);
  }
  eventList.erase(eventList.begin(), first);
}

Task<> LiveStageSDModeManager::PrepareForNextMedleyMusicAsync(std::string musicIdStr, float musicStartTime, CancelToken token) {
  ++songs;                                       // the last one's timeline ends here
  sabiManager->StopSabi();
  // The running FollowTimeline holds its own list, so eventList can be filled here; the new events
  // wait for the next Play.
  co_await LoadSongAsync(std::move(musicIdStr), std::move(token));
  for (auto& character : skeletonManager->CharaList()) {
    character->SetTimeScaleFromBPM(LiveStageSkeletonController::OneMinutesTime / beatTime);
    character->SetAnim("idle", 0, true);
  }
  BeginAt(musicStartTime);
}

Task<> LiveStageSDModeManager::LoadTriggerEffects(std::vector<int32_t> effectIds) {
  // The set drops repeated ids, so each effect is made once. Id 7 loads live_fx_007, and one that
  // fails stays out of the map.
  for (int32_t id : std::set(effectIds.begin(), effectIds.end())) {
    auto effect = co_await BundleManager::Instance().LoadSceneObjectAsync(fmt::format("live_fx_{:03}", id));
    if (!effect) continue;
    auto made = effect.Create(&Host());
    made->SetActive(false);
    triggerEffectDic[id] = made;
  }
}
// Whatever it is made of begins anew when it is switched on.
void LiveStageSDModeManager::PlayTriggerEffect(int32_t id) {
  auto found = triggerEffectDic.find(id);
  if (found == triggerEffectDic.end()) return;
  found->second->SetActive(false);
  found->second->SetActive(true);
}

void LiveStageSDModeManager::PlayAppearEffect() {
  // FollowTimeline empties eventList, so the moment can be found only before Play. One that
  // BeginAt has dropped no longer counts, and the effect plays here.
  if (hasCharacters && std::ranges::find(eventList, SDConfigData::CharaAppear, &SDConfigData::Type) == eventList.end())
    skeletonManager->PlayAppearEffect();
}

void LiveStageSDModeManager::Play() {
  isBegun = true;
  Forget(FollowTimeline());
}

Task<> LiveStageSDModeManager::FollowTimeline() {
  constexpr float wayInBeats = 2;
  int song = songs;
  // An event that fell due while an earlier one held up the loop follows without a wait.
  for (auto& event : std::exchange(eventList, {})) {
    while (song == songs && SoundManager::Instance().Time() < event.Time * beatTime) co_await NextFrame();
    if (song != songs) co_return;
    // Chorus and lights come before the test for dancers: hasCharacters stays as the first song
    // set it, so a later song may bring events to a stage without them.
    if (event.Type == SDConfigData::SabiEnd) sabiManager->StopSabi();
    else if (event.Type == SDConfigData::SabiStart) sabiManager->StartSabi();
    else if (event.IsLight()) ground->SetLight(event.Type - SDConfigData::FirstLight);
    else if (!hasCharacters || isOver) continue;
    else if (event.Type == SDConfigData::CharaAppear) skeletonManager->PlayAppearEffect();
    else {
      // Two beats for the way are one second at 120 a minute. Later events wait until PlayMotion
      // accepts this one.
      if (event.IsFormation()) skeletonManager->TakePlaces(event, wayInBeats * beatTime);
      while (!skeletonManager->PlayMotion(event)) co_await NextFrame();
    }
  }
}

void LiveStageSDModeManager::PlayFinale(bool isLost) {
  constexpr int32_t calm = 0, chorus = 3;
  ground->SetLight(isLost ? calm : chorus);
  spectrum->isOver = true;                       // she who leads stands before it
  if (hasCharacters) Forget(GatherAsync(isLost));
}

void LiveStageSDModeManager::OnUpdate() {
  constexpr float usual = 1.015f, inChorus = 1.03f, perSecond = 2.4f;
  // At the end all of them fill the picture.
  float atEnd = std::min(1.2f, 1.3f - 0.018f * static_cast<float>(skeletonManager->CharaList().size()));
  // Fewer dancers come nearer: five give 1.21, cut to 1.2, and ten give 1.12.
  float wanted = isOver ? atEnd : isBegun ? Lerp(usual, inChorus, sabiManager->Strength()) : inChorus;
  // The exponential keeps the pace the same at any frame rate: about 91 percent of the way in a
  // second.
  nearness = Lerp(nearness, wanted, 1 - std::exp(-perSecond * Time::Delta()));
  // It goes from side to side with the bars, and leans a little in a chorus.
  swing = Lerp(swing, isOver ? 0.f : std::sin(ground->show.beat * pi / 16), 1 - std::exp(-perSecond * Time::Delta()));
  Host().SetScale(nearness);
  Host().SetLocalPosition({6 * swing, 0, 0});
  Host().SetRotation({0, 0, 0.8f * swing * sabiManager->Strength()});
}

// Nobody runs with drums: a band is seen there at once.
Task<> LiveStageSDModeManager::GatherAsync(bool isLost) {
  const float seconds = isInstrument ? 0 : 0.55f;
  // Set before the places are given, so that the timeline sends nobody elsewhere afterwards.
  isOver = true;
  SDConfigData gather;
  gather.Type = static_cast<int32_t>(LiveSdPositionMaster::PositionType::Live);
  gather.Name = isLost ? "sway" : "run";
  gather.Loop = true;
  skeletonManager->TakePlaces(gather, seconds);
  while (!isInstrument && !skeletonManager->PlayMotion(gather)) co_await NextFrame();
  co_await Delay(seconds);
  for (auto& character : skeletonManager->CharaList()) character->SetAnim(isLost ? "bow" : character->PartIn("finish"), 0, false);
}

void LiveStageSDModeManager::SetMusic(float beat, float energy) {
  if (!ground) return;
  float chorus = sabiManager->Strength();
  ground->show.beat = beat;
  ground->show.energy = energy;
  ground->show.chorus = chorus;
  auto others = ground->OnDancers(), below = ground->FromBelow(), behind = ground->FromBehind();
  for (auto& character : skeletonManager->CharaList()) {
    bool isLead = character->IsLead();
    // The leader has 0.5, while the others rise from 0.16 to 0.28 with the chorus; a bright stage
    // takes 0.4 of that.
    character->SetSpotLight((isLead ? 0.50f : 0.16f + 0.12f * chorus) * (ground->isBright ? 0.4f : 1));
    character->SetColor(isLead ? Color{} : others);
    character->SetStageLight(below, behind);
  }
}

DEFINE_COMPONENT(LiveStageSDModeManager)
