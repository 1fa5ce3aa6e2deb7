#include "SdStage.h"
#include "device/sound/SoundManager.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "live/view/ChartLook.h"
#include "storage/resources/BundleManager.h"
#include "storage/resources/ResourceManager.h"

const LiveSdPositionMaster* LiveSdPositionMaster::GetByPK(PositionType type, int64_t position, int64_t totalNum) {
  for (auto* row : AllBy<&LiveSdPositionMaster::Position>(static_cast<int32_t>(position)))
    if (row->Type == static_cast<int32_t>(type) && row->TotalNum == totalNum) return row;
  return nullptr;
}

// ---- a dancer

Task<bool> LiveStageSkeletonController::InitializeAsync(
  NetworkModel::CharacterDress dress, std::string musicIdStr, ::LiveColor liveColor, bool isInstrument) {
  constexpr int32_t shortHandedId = 41, shortHandedArtist = 8, microphone = 5;
  int32_t id = static_cast<int32_t>(dress.characterId), subId = static_cast<int32_t>(dress.characterSubId), index = id + 2 * subId;
  auto look = CharacterClientMaster::GetByPK(id, subId);
  if (!look) co_return false;
  auto parts = fmt::format("skeleton_att_{:04}_{:02}", dress.dressId, dress.dressId ? look->DressSize : index);
  if (isInstrument) {
    auto song = LiveMusicMaster::GetByPK(std::atoi(musicIdStr.c_str() + 1));
    bool isSinging = id == shortHandedId && song && song->ArtistId == shortHandedArtist;
    co_await CreateWithInstrument(*look, parts, CharaScale, isSinging ? microphone : look->InstrumentType);
  } else co_await CreateFromResource(fmt::format("skeleton_{:02}", index), {parts}, CharaScale, "skeletonMotion_" + musicIdStr + ".enc");
  if (!skeletonComponent->GetData()) co_return false;

  constexpr float usualHead = 160;
  hasWideHair = skeletonComponent->WidthOf("head") > usualHead;
  if (!Color::FromText(stageColor, look->StageColor)) stageColor = {};
  auto& circle = stageCircles[std::min(static_cast<size_t>(liveColor), stageCircles.size() - 1)];
  circle->SetActive(true);
  circles = circle->GetAllBelow<LightPlate>();
  for (auto light : {circles.front(), spotLight.Get()}) light->color = stageColor.WithAlpha(light->color.a);
  if (IsLead()) spotLight->color = Lerp(spotLight->color, Color{}, 0.2f);
  charaAppEffect->startColor = stageColor.WithAlpha(charaAppEffect->startColor.a);
  SetAnim("idle", 0, true);
  co_return true;
}

void LiveStageSkeletonController::PlayAppearEffect(double delay) {
  appearsAt = Time::ScaledSeconds() + delay;
  OnUpdate();
}
// Both of a pair are stars.
float LiveStageSkeletonController::Prominence(bool isTogether) const {
  constexpr int32_t pair = 2, few = 5, many = 8;
  int32_t total = PositionHash / 100;
  if (IsLead() || total == pair) return isTogether ? 1.3f : total == pair ? 1.38f : 1.34f;
  return total <= few ? 1.17f : total < many ? 1 : 0.94f;         // as there is room for each of them
}
void LiveStageSkeletonController::WalkTo(Vec3 place, float seconds, bool isTogether) {
  prominence = std::exchange(nextProminence, Prominence(isTogether));
  from = Host().LocalPosition();
  to = place;
  walkSeconds = seconds;
  walked = 0;
  Walk();
}
std::string LiveStageSkeletonController::PartIn(std::string_view name) const {
  constexpr int32_t parts = 4;
  if (IsLead() || InstrumentType) return std::string(name);
  int32_t position = PositionHash % 100, total = PositionHash / 100, number = position - (total % 2 ? 1 : 2);
  return fmt::format("{}{}{}", name, number / 2 % parts + 1, number % 2 ? "~" : "");
}
// Who stands further forward is larger, and who leads is the one to look at.
void LiveStageSkeletonController::Walk() {
  constexpr float stageFront = -100, front = 1.44f, byDepth = 0.0016f, rows = 240, passing = 76;
  walked = walkSeconds > 0 ? std::min(walked + Time::Delta() / walkSeconds, 1.f) : 1;
  auto place = Lerp(from, to, Evaluate(Ease::InOutSine, walked));
  // Those who change places give way to one another: whoever goes back passes on the outside.
  float change = std::clamp((to.y - from.y) / rows, -1.f, 1.f), outwards = from.x + to.x < 0 ? -1.f : 1.f;
  place.x += outwards * passing * change * std::sin(pi * walked);
  Host().SetLocalPosition(place);
  float size = (front - (place.y - stageFront) * byDepth) * Lerp(prominence, nextProminence, walked);
  Host().SetScale(size);
  skeletonComponent->mirrorDepth = std::min(60.f, (place.y - stageFront + 8) / size);     // the floor ends before the crowd
}

// From the end of the entrance on she moves at the pace of the song.
void LiveStageSkeletonController::OnUpdate() {
  constexpr double rounding = 1e-6;
  if (IsWalking()) Walk();
  double now = Time::ScaledSeconds() + rounding;
  if (now >= appearsAt) {
    appearsAt = never;
    if (!SetAnim(PartIn("live_start"), 0, false)) return;
    charaAppEffect->Host().SetActive(true);
    charaAppEffect->Restart();
    dancesAt = now + charaAppEffect->duration;
  }
  if (now < dancesAt) return;
  dancesAt = never;
  if (auto status = LiveStagePlayStatus::Instance(); status && status->Chart)
    SetTimeScaleFromBPM(static_cast<float>(status->Chart->MusicMaster().Bpm));
}

void LiveStageSkeletonController::SetLayerAll(int layer) {
  for (auto circle : circles) circle->sortingOrder = layer++;
  SetLayer(layer);
}
void LiveStageSkeletonController::SetSpotLight(float brightness) { spotLight->color.a = brightness; }
void LiveStageSkeletonController::SetStageLight(Color below, Color behind) {
  static const PropertyId colorId("_Color");
  skeletonComponent->groundColor = below;
  skeletonComponent->material->SetColor(colorId, behind);
}

// ---- all of them

Task<> LiveStageSkeletonManager::AddAsync(Ref<LiveStageSkeletonController> character, NetworkModel::CharacterDress dress,
  std::string musicIdStr, ::LiveColor liveColor, bool isInstrument) {
  if (co_await character->InitializeAsync(std::move(dress), std::move(musicIdStr), liveColor, isInstrument)) charaList.push_back(character);
  else character->Host().Destroy();              // the others dance without her
}

Task<> LiveStageSkeletonManager::InitializeAsync(std::string musicIdStr, ::LiveColor liveColor, LiveStageOption option, bool isInstrument) {
  constexpr int raisedLayer = 6101;
  auto& dresses = LiveStagePlayStatus::Instance()->CharacterDressList;
  auto count = static_cast<int64_t>(dresses.size());
  std::vector<Task<>> building;
  for (auto& dress : dresses) {
    Ref character = charaBase->Host().Clone(characterParent.Get())->Get<LiveStageSkeletonController>();
    auto place = LiveSdPositionMaster::GetByPK(LiveSdPositionMaster::PositionType::Live, dress.position, count);
    character->PositionHash = static_cast<int32_t>(dress.position + count * 100);
    character->WalkTo(place ? Vec3(place->X, place->Y, place->Z) : Vec3(), 0, true);
    character->Host().SetActive(true);
    building.push_back(AddAsync(character, dress, musicIdStr, liveColor, isInstrument));
  }
  co_await WhenAll(std::move(building));
  charaBase->Host().Destroy();
  fromBehind = charaList;
  ArrangeLayers();
  if (option.PriorChara && charaList.size() % 2) {
    auto lead = std::ranges::find_if(charaList, &LiveStageSkeletonController::IsLead, [](auto& character) -> auto& { return *character; });
    raised = lead == charaList.end() ? charaList.back() : *lead;
    raised->SetLayerAll(raisedLayer);
  }
}

void LiveStageSkeletonManager::ArrangeLayers() {
  constexpr int firstLayer = 2100;
  // Wide hair would hide the faces of neighbours further back.
  std::ranges::sort(fromBehind, {},
    [](auto& character) { return std::tuple(!character->HasWideHair(), -character->Host().LocalPosition().z, character->PositionHash); });
  for (int layer = firstLayer; auto& character : fromBehind) {
    if (character != raised) character->SetLayer(layer);
    layer += 2;
  }
}
void LiveStageSkeletonManager::OnUpdate() {
  bool isWalking = std::ranges::any_of(charaList, [](auto& character) { return character->IsWalking(); });
  if (isWalking || !isArranged) ArrangeLayers();
  isArranged = !isWalking;
}

void LiveStageSkeletonManager::TakePlaces(const SDConfigData& formation, float seconds) {
  for (auto& character : charaList) {
    int32_t hash = character->PositionHash;
    if (formation.Positions && std::ranges::find(*formation.Positions, hash) == formation.Positions->end()) continue;
    auto type = static_cast<LiveSdPositionMaster::PositionType>(formation.Type);
    if (auto place = LiveSdPositionMaster::GetByPK(type, hash % 100, hash / 100))
      character->WalkTo({place->X, place->Y, place->Z}, seconds, type == LiveSdPositionMaster::PositionType::Live);
  }
}

void LiveStageSkeletonManager::PlayAppearEffect() {
  constexpr size_t atOnce = 3;
  double between = charaList.size() > atOnce ? 0.04 : 0, delay = 0;
  for (auto& character : charaList) {
    character->PlayAppearEffect(delay);
    delay += between;
  }
}

// Not all in the same frame: nobody would, and starting a motion costs something.
bool LiveStageSkeletonManager::PlayMotion(const SDConfigData& event) {
  while (moved < charaList.size()) {
    auto& character = charaList[moved++];
    if (event.Positions && std::ranges::find(*event.Positions, character->PositionHash) == event.Positions->end()) continue;
    bool hasNone = event.IsInstrument() && !character->InstrumentType;       // she dances to a song that is played
    if (event.IsInstrument() && !hasNone && character->InstrumentType != event.Type) continue;
    character->SetAnim(hasNone ? "sway" : event.Name, 0, event.Loop);
    if (Random::Shared().Value() < 0.25f) return false;
  }
  moved = 0;
  Random::Shared().Shuffle(charaList);
  return true;
}

// ---- the stage

Task<> LiveStageSDModeManager::InitializeAsync(LiveStageModeModel modeModel, CancelToken token) {
  auto& background = backGrounds[std::min(static_cast<size_t>(modeModel.LiveColor), backGrounds.size() - 1)];
  background->SetActive(true);
  ground = background->Get<StageGround>();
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
  if (song.Bpm > 0) beatTime = 60 / static_cast<float>(song.Bpm);
  ground->songColor = ChartLook::ColorOf(song);
  ground->SetPicture(co_await ResourceManager::Instance().LoadTextureAsync(musicIdStr + "_set.jpg", 1, true, false));
  auto timeline = co_await ResourceManager::Instance().LoadJsonAsync<SDConfig>(musicIdStr);
  token.ThrowIfCanceled();
  eventList = timeline ? std::move(timeline->Data) : std::vector<SDConfigData>();
}

// A live that goes on, and a medley, finds the stage as the music had left it.
void LiveStageSDModeManager::BeginAt(float startTime) {
  auto first = std::ranges::find_if(eventList, [&](auto& event) { return event.Time * beatTime >= startTime; });
  for (auto& event : std::span(eventList.begin(), first)) {
    if (event.IsLight()) ground->SetLight(event.Type - SDConfigData::FirstLight);
    if (event.IsFormation()) skeletonManager->TakePlaces(event, 0);
  }
  eventList.erase(eventList.begin(), first);
}

Task<> LiveStageSDModeManager::PrepareForNextMedleyMusicAsync(std::string musicIdStr, float musicStartTime, CancelToken token) {
  ++songs;                                       // the last one's timeline ends here
  sabiManager->StopSabi();
  co_await LoadSongAsync(std::move(musicIdStr), std::move(token));
  for (auto& character : skeletonManager->CharaList()) {
    character->SetTimeScaleFromBPM(LiveStageSkeletonController::OneMinutesTime / beatTime);
    character->SetAnim("idle", 0, true);
  }
  BeginAt(musicStartTime);
}

Task<> LiveStageSDModeManager::LoadTriggerEffects(std::vector<int32_t> effectIds) {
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
  for (auto& event : std::exchange(eventList, {})) {
    while (song == songs && SoundManager::Instance().Time() < event.Time * beatTime) co_await NextFrame();
    if (song != songs) co_return;
    if (event.Type == SDConfigData::SabiEnd) sabiManager->StopSabi();
    else if (event.Type == SDConfigData::SabiStart) sabiManager->StartSabi();
    else if (event.IsLight()) ground->SetLight(event.Type - SDConfigData::FirstLight);
    else if (!hasCharacters || isOver) continue;
    else if (event.Type == SDConfigData::CharaAppear) skeletonManager->PlayAppearEffect();
    else {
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
  float wanted = isOver ? atEnd : isBegun ? Lerp(usual, inChorus, sabiManager->Strength()) : inChorus;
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
    character->SetSpotLight((isLead ? 0.50f : 0.16f + 0.12f * chorus) * (ground->isBright ? 0.4f : 1));
    character->SetColor(isLead ? Color{} : others);
    character->SetStageLight(below, behind);
  }
}

DEFINE_COMPONENT(LiveStageSkeletonController)
DEFINE_COMPONENT(LiveStageSkeletonManager)
DEFINE_COMPONENT(LiveStageSDModeManager)
