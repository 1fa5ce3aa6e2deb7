/*
 * Clones a dancer for each dress, builds them concurrently and then directs them as a group. Two
 * lists hold the same dancers: charaList is the order in which motions start and gets shuffled,
 * fromBehind is sorted by drawing order. Places and motions address dancers by PositionHash, which
 * keeps the original head count even if someone could not be built.
 */
#include "LiveStageSkeletonManager.h"
#include "LiveSdPositionMaster.h"
#include "live/stage/LiveStagePlayStatus.h"

Task<> LiveStageSkeletonManager::AddAsync(Ref<LiveStageSkeletonController> character, NetworkModel::CharacterDress dress,
  std::string musicIdStr, ::LiveColor liveColor, bool isInstrument) {
  // Appended on completion, so charaList need not follow the order of the dresses.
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
    // Position 3 of 5 becomes 503. Set before WalkTo, which reads it to work out her size;
    // positions must stay below 100.
    character->PositionHash = static_cast<int32_t>(dress.position + count * 100);
    // Zero seconds puts her there without a walk; without a row she gets the default place.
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
    // If the lead herself could not be built, the last in the list is raised instead; the odd size
    // guarantees there is one.
    raised = lead == charaList.end() ? charaList.back() : *lead;
    raised->SetLayerAll(raisedLayer);
  }
}

// Later in the list is drawn further in front: wide hair first, then greater z before lesser.
// PositionHash settles ties, so that dancers at equal depth do not swap layers from frame to
// frame.
void LiveStageSkeletonManager::ArrangeLayers() {
  constexpr int firstLayer = 2100;
  // Wide hair would hide the faces of neighbours further back.
  std::ranges::sort(fromBehind, {},
    [](auto& character) { return std::tuple(!character->HasWideHair(), -character->Host().LocalPosition().z, character->PositionHash); });
  for (int layer = firstLayer; auto& character : fromBehind) {
    // The raised dancer keeps her high layer but still uses up a slot, so the others are numbered
    // as if she stood among them.
    if (character != raised) character->SetLayer(layer);
    layer += 2;
  }
}
void LiveStageSkeletonManager::OnUpdate() {
  bool isWalking = std::ranges::any_of(charaList, [](auto& character) { return character->IsWalking(); });
  // One more pass follows the last walking frame, so that the final places count too.
  if (isWalking || !isArranged) ArrangeLayers();
  isArranged = !isWalking;
}

void LiveStageSkeletonManager::TakePlaces(const SDConfigData& formation, float seconds) {
  for (auto& character : charaList) {
    int32_t hash = character->PositionHash;
    // A formation without a list of positions applies to everyone; a dancer without a matching row
    // stays where she is.
    if (formation.Positions && std::ranges::find(*formation.Positions, hash) == formation.Positions->end()) continue;
    auto type = static_cast<LiveSdPositionMaster::PositionType>(formation.Type);
    if (auto place = LiveSdPositionMaster::GetByPK(type, hash % 100, hash / 100))
      character->WalkTo({place->X, place->Y, place->Z}, seconds, type == LiveSdPositionMaster::PositionType::Live);
  }
}

void LiveStageSkeletonManager::PlayAppearEffect() {
  constexpr size_t atOnce = 3;
  // Up to three enter together; four start at 0, 0.04, 0.08 and 0.12 seconds.
  double between = charaList.size() > atOnce ? 0.04 : 0, delay = 0;
  for (auto& character : charaList) {
    character->PlayAppearEffect(delay);
    delay += between;
  }
}

// Not all in the same frame: nobody would, and starting a motion costs something.
bool LiveStageSkeletonManager::PlayMotion(const SDConfigData& event) {
  // Resumes where the last call stopped, so the caller has to pass the same event until it gets
  // true.
  while (moved < charaList.size()) {
    auto& character = charaList[moved++];
    if (event.Positions && std::ranges::find(*event.Positions, character->PositionHash) == event.Positions->end()) continue;
    bool hasNone = event.IsInstrument() && !character->InstrumentType;       // she dances to a song that is played
    // Those with a different instrument are passed over, while those with none sway.
    if (event.IsInstrument() && !hasNone && character->InstrumentType != event.Type) continue;
    character->SetAnim(hasNone ? "sway" : event.Name, 0, event.Loop);
    // After each started motion there is a one in four chance to leave the rest to the next call,
    // about four starts per call in a long list.
    if (Random::Shared().Value() < 0.25f) return false;
  }
  moved = 0;
  // Shuffled only once a round is complete, since moved is an index into this list; the next
  // motion then spreads in another order.
  Random::Shared().Shuffle(charaList);
  return true;
}

DEFINE_COMPONENT(LiveStageSkeletonManager)
