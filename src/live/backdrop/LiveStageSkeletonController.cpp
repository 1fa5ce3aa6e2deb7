/*
 * Assembles one dancer from her dress, colours her lights and then drives her entrance, walks and
 * tempo by time. PositionHash holds head count * 100 + position and has to be set before WalkTo,
 * IsLead or PartIn, which all derive her role from it. OnUpdate advances a walk and fires two
 * one-time moments, the start of the entrance and its end, each of which is reset to infinity once
 * it has passed.
 */
#include "LiveStageSkeletonController.h"
#include "live/stage/LiveStagePlayStatus.h"

Task<bool> LiveStageSkeletonController::InitializeAsync(
  NetworkModel::CharacterDress dress, std::string musicIdStr, ::LiveColor liveColor, bool isInstrument) {
  constexpr int32_t shortHandedId = 41, shortHandedArtist = 8, microphone = 5;
  int32_t id = static_cast<int32_t>(dress.characterId), subId = static_cast<int32_t>(dress.characterSubId), index = id + 2 * subId;
  auto look = CharacterClientMaster::GetByPK(id, subId);
  if (!look) co_return false;
  // Without a dress the outfit number is the body's own index: character 3 with sub id 1 gives 3 +
  // 2 * 1 = 5, so "skeleton_att_0000_05".
  auto parts = fmt::format("skeleton_att_{:04}_{:02}", dress.dressId, dress.dressId ? look->DressSize : index);
  if (isInstrument) {
    // Skips the leading letter: "M007" is read as 7.
    auto song = LiveMusicMaster::GetByPK(std::atoi(musicIdStr.c_str() + 1));
    bool isSinging = id == shortHandedId && song && song->ArtistId == shortHandedArtist;
    co_await CreateWithInstrument(*look, parts, CharaScale, isSinging ? microphone : look->InstrumentType);
  } else co_await CreateFromResource(fmt::format("skeleton_{:02}", index), {parts}, CharaScale, "skeletonMotion_" + musicIdStr + ".enc");
  if (!skeletonComponent->GetData()) co_return false;

  constexpr float usualHair = 200;
  hasWideHair = skeletonComponent->WidthOf("hair") > usualHair;
  if (!Color::FromText(stageColor, look->StageColor)) stageColor = {};
  // A colour beyond the list takes the last circle. The list must not be empty, and the chosen
  // circle needs at least one plate for front() below.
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
  // Run at once so that a delay of 0 starts the entrance in this frame and not in the next.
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
  // The former target becomes the starting value, so her size changes gradually during the walk.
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
  // Position 3 of 5 (hash 503) gives number 2, hence part 2 unmirrored; position 4 gives number 3,
  // part 2 with "~". An even total subtracts 2 because position 1 is the lead there. After four
  // pairs the parts begin again at 1.
  int32_t position = PositionHash % 100, total = PositionHash / 100, number = position - (total % 2 ? 1 : 2);
  return fmt::format("{}{}{}", name, number / 2 % parts + 1, number % 2 ? "~" : "");
}
// Who stands further forward is larger, and who leads is the one to look at.
void LiveStageSkeletonController::Walk() {
  constexpr float stageFront = -100, front = 1.44f, byDepth = 0.0016f, rows = 240, passing = 76;
  // A walk of 0 seconds arrives immediately, which also avoids dividing by zero.
  walked = walkSeconds > 0 ? std::min(walked + Time::Delta() / walkSeconds, 1.f) : 1;
  auto place = Lerp(from, to, Evaluate(Ease::InOutSine, walked));
  // Those who change places give way to one another: whoever goes back passes on the outside.
  float change = std::clamp((to.y - from.y) / rows, -1.f, 1.f), outwards = from.x + to.x < 0 ? -1.f : 1.f;
  // The sine is 0 at both ends, so the detour leaves start and goal exact. Going back 240 or more
  // shifts her 76 outwards at half way; coming forward the same distance shifts her 76 inwards.
  place.x += outwards * passing * change * std::sin(pi * walked);
  Host().SetLocalPosition(place);
  // At y = 150 the depth factor is 1.44 - 250 * 0.0016 = 1.04; a settled prominence of 1.3 makes
  // that 1.352.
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
    // If the motion cannot start, dancesAt stays infinite, so neither the effect nor the song's
    // tempo follows.
    if (!SetAnim(PartIn("live_start"), 0, false)) return;
    charaAppEffect->Host().SetActive(true);
    charaAppEffect->Restart();
    dancesAt = now + charaAppEffect->duration;
  }
  // Infinite until an entrance has begun, so the tempo is set once per entrance, with the song of
  // the medley that is current at that moment.
  if (now < dancesAt) return;
  dancesAt = never;
  if (auto status = LiveStagePlayStatus::Instance(); status && status->Chart)
    SetTimeScaleFromBPM(static_cast<float>(status->Chart->SongAt(status->MedleyIndex).Bpm));
}

void LiveStageSkeletonController::SetLayerAll(int layer) {
  // Her plates take consecutive layers and she comes above them: from 6101 with two plates, she
  // gets 6103.
  for (auto circle : circles) circle->sortingOrder = layer++;
  SetLayer(layer);
}
void LiveStageSkeletonController::SetSpotLight(float brightness) { spotLight->color.a = brightness; }
void LiveStageSkeletonController::SetStageLight(Color below, Color behind) {
  static const PropertyId colorId("_Color");
  skeletonComponent->groundColor = below;
  skeletonComponent->material->SetColor(colorId, behind);
}

DEFINE_COMPONENT(LiveStageSkeletonController)
