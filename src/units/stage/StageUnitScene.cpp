/*
 * Builds figures for stored dancers, waiting members and guests, keeps their places in Formation
 * and draws the stage from it. LoadAsync finds the unit first, then makes the figures, then the
 * menus, which need the finished figures. AlignAll derives the buttons, the depth, the zoom and
 * the counter from the number of dancers. Saving goes the other way: LineUp turns the formation
 * into network rows, which IsChanged compares with the stored ones and SaveAsync sends.
 */
#include "StageUnitScene.h"
#include "cards/CardMaster.h"
#include "foundation/SceneManager.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/StringExtension.h"
#include "live/backdrop/LiveSdPositionMaster.h"
#include "net/ApiClient.h"
#include "player/Player.h"
#include "ui/popups/DevuPopupCreator.h"

// The reference points into the player's own list, so what SaveAsync writes through it is kept
// there. It is looked up anew at each call, and an unknown userUnitId throws.
LiveStageUnitEditScene::Unit& LiveStageUnitEditScene::EditedUnit() const {
  auto& units = Player::Instance().UserUnitList;
  auto found = std::ranges::find(units, userUnitId, &Unit::userUnitId);
  if (found == units.end()) throw std::runtime_error("there is no unit to dress");
  return *found;
}

Task<> LiveStageUnitEditScene::LoadAsync() {
  if (auto parameter = SceneManager::Instance().LoadParameter<LiveStageUnitEditLoadParameter>()) userUnitId = parameter->UserUnitId;
  else if (auto& units = Player::Instance().UserUnitList; !units.empty()) userUnitId = units.front().userUnitId;
  titleText->SetText(MessageManager::GetMessage(MessageID::LiveStageUnitEditTitle, EditedUnit().unitName));
  auto members = MemberIds();
  MakeCharacters(members);
  MakeMenus(std::move(members));
  returner->AskFirst([this](auto leave) { Forget(SaveConfirmAsync(std::move(leave))); });
  decideButton->Clicked().Subscribe(*this, [this] { Forget(DecideAsync()); });
  removeAllButton->Clicked().Subscribe(*this, [this] { Forget(RemoveAllAsync()); });
  shopButton->Host().SetActive(Scenes::Exists(NameOf(Scene::DressShop)));
  shopButton->Clicked().Subscribe(
    *this, [this] { Forget(SaveConfirmAsync([] { SceneManager::Instance().LoadScene(Scene::DressShop); })); });
  AlignAll();
  co_return;
}

std::vector<int64_t> LiveStageUnitEditScene::MemberIds() const {
  std::vector<int64_t> ids;
  for (auto& place : EditedUnit().ActiveList()) {
    auto card = place.Master();
    auto idol = card ? card->CharacterMaster() : nullptr;
    if (idol && idol->IsDressable() && !std::ranges::count(ids, idol->CharacterId)) ids.push_back(idol->CharacterId);
  }
  return ids;
}

LiveStageUnitEditCharacter& LiveStageUnitEditScene::Make(int64_t characterId, int64_t dressId, bool isTwin, int64_t position) {
  auto& made = *baseChara->Host().Clone(position ? useContainer.Get() : standbyContainer.Get())->Get<LiveStageUnitEditCharacter>();
  made.Position = position;
  if (characterId) made.SetData(characterId, dressId, isTwin);
  characters.push_back(&made);
  Formation.All.push_back(&made);
  return made;
}

void LiveStageUnitEditScene::MakeCharacters(const std::vector<int64_t>& members) {
  auto isMember = [&](int64_t id) { return std::ranges::count(members, id) > 0; };
  int64_t position = 0;                          // without gaps, whatever was stored
  // Stored places 2 and 5 become 1 and 2. A dancer who is no member of the unit must be a guest.
  for (auto& dress : StoredLineUp())
    Make(dress.characterId, dress.dressId, dress.characterSubId > 0, ++position).IsExtra = !isMember(dress.characterId);
  for (int64_t id : members) {
    if (std::ranges::any_of(characters, [=](auto& one) { return one->CharacterId == id; })) continue;
    Make(id, 0, false, 0);
    if (id == SymmetryCharacterId) Make(id, 0, true, 0);
  }
  // Guests without an idol fill the row up to ExtraNum: with one stored guest, two empty figures
  // are added.
  while (static_cast<size_t>(std::ranges::count_if(characters, [](auto& one) { return one->IsExtra; })) < ExtraNum)
    Make(0, 0, false, 0).IsExtra = true;
  std::vector<StagePlace*> twins;
  for (auto& one : characters)
    if (one->CharacterId == SymmetryCharacterId) twins.push_back(one.Get());
  // The pair is linked only when both figures exist, and before Initialize runs on them.
  if (twins.size() == 2) {
    twins[0]->Twin = twins[1];
    twins[1]->Twin = twins[0];
  }
  for (auto& one : characters) one->Initialize(*this);
  baseChara->Host().SetActive(false);
}

void LiveStageUnitEditScene::MakeMenus(std::vector<int64_t> ignored) {
  std::vector<Ref<LiveStageUnitEditCharacter>> extras;
  std::ranges::copy_if(characters, std::back_inserter(extras), [](auto& one) { return one->IsExtra; });
  ignored.push_back(SymmetryCharacterId);
  for (auto& idol : CharacterMaster::Load())
    if (!idol.IsDressable()) ignored.push_back(idol.CharacterId);
  characterSelectMenu->Initialize(std::move(ignored), std::move(extras));
  dressChangeMenu->SetCharacters({characters.begin(), characters.end()});
  dressChangeMenu->AskBeforeShop([this](auto leave) { Forget(SaveConfirmAsync(std::move(leave))); });
}

// The nearest one in reach, which grows with the stage as she does.
LiveStageUnitEditCharacter* LiveStageUnitEditScene::GetDropTarget(Vec2 position, const LiveStageUnitEditCharacter& carried) const {
  LiveStageUnitEditCharacter* nearest = nullptr;
  float reach = SqrNearDist;
  for (auto& one : characters) {
    // Dividing by the container's scale measures in unscaled units: at scale 2 a finger 100 away
    // counts as 50, whose square 2500 is within SqrNearDist.
    auto way = (Vec2(one->Host().WorldPosition()) - position) * (1 / PlaceOf(*one).Scale().x);
    float distance = way.x * way.x + way.y * way.y;
    if (one.Get() == &carried || !one->CharacterId || distance >= reach) continue;
    reach = distance;
    nearest = one.Get();
  }
  return nearest;
}

void LiveStageUnitEditScene::Tapped(LiveStageUnitEditCharacter& character) {
  if (!character.CharacterId) return ChooseGuest(character);
  dressChangeMenu->SetTarget(character);
  dressChangeMenu->Show();
}

void LiveStageUnitEditScene::AlignAll() {
  auto count = Formation.UseCount();
  decideButton->SetInteractable(count > 0);
  removeAllButton->SetInteractable(count > 0);
  noOne->SetActive(!count);
  for (auto& one : characters) one->Align(count);
  Approach(count);
  auto standing = Formation.OnStage();
  auto depthOf = [=](auto place) {
    auto spot = LiveSdPositionMaster::GetByPK(LiveSdPositionMaster::PositionType::Preview, place->Position, count);
    return std::pair(spot ? spot->Z : 0, place->Position);
  };
  // MoveLast in this order leaves the smallest Z last among the siblings; at equal Z, position 1
  // comes after position 2.
  std::ranges::sort(standing, std::greater(), depthOf);
  for (auto place : standing) static_cast<LiveStageUnitEditCharacter*>(place)->Host().MoveLast();
  auto number = StringExtension::SetFontSize(std::to_string(count), FormationNumFontSize) + std::string(NumberExtension::GetOrdinal(count));
  formationNum->SetText(count ? number : "---");
}

// The fewer dance, the closer one sees them. Whoever stands at a side stays below what is written in the corners.
void LiveStageUnitEditScene::Approach(int64_t count) {
  constexpr Vec2 room{1070, 414}, idol{120, 178};
  constexpr float floor = -120, closest = 2.7f, belowHer = 98, halfHer = 36, besideCorners = 240, belowCorners = 312;
  std::vector<Vec2> spots;
  for (int64_t position = 1; position <= count; ++position)
    if (auto spot = LiveSdPositionMaster::GetByPK(LiveSdPositionMaster::PositionType::Preview, position, count))
      spots.emplace_back(spot->X, spot->Y);
  Vec2 low = spots.empty() ? Vec2() : spots[0], high = low;
  for (auto at : spots) {
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
  }
  // A single dancer takes 120 by 178, so the height decides: 414 / 178 gives about 2.33, below
  // closest.
  auto taken = high - low + idol;
  float scale = std::min({closest, room.x / taken.x, room.y / taken.y});
  // Either limit alone keeps her clear of the corners, so the larger one counts. At x 300 on the
  // lowest spot, 240 / 336 is 0.71 but 312 / 178 is 1.75, so 1.75 is allowed.
  for (auto at : spots)
    scale = std::min(scale, std::max(besideCorners / (std::abs(at.x) + halfHer), belowCorners / (at.y - low.y + idol.y)));
  for (auto& one : characters) one->SizePlate(scale);
  Tween::Scale(*useContainer, scale, 0.3f).SetEase(Ease::OutCubic);
  // The point belowHer units under the lowest spot lands on floor at any scale: with low.y -10 and
  // scale 2 the container goes to 96, the spot to 76, and 196 below it is -120.
  Tween::Position(*useContainer, {0, floor + (belowHer - low.y) * scale, 0}, 0.3f).SetEase(Ease::OutCubic);
}

// ---- saving

std::vector<NetworkModel::CharacterDress> LiveStageUnitEditScene::LineUp() const {
  std::vector<NetworkModel::CharacterDress> lineUp;
  for (auto place : Formation.OnStage()) {
    auto& one = static_cast<LiveStageUnitEditCharacter&>(*place);
    lineUp.emplace_back().SetData(one.CharacterId, one.IsVavada, one.Position, one.DressId);
  }
  return lineUp;
}

std::vector<NetworkModel::CharacterDress> LiveStageUnitEditScene::StoredLineUp() const {
  auto stored = EditedUnit().characterDressList;
  // Rows with position 0 or less don't stand on the stage. The list is a copy, so the unit's own
  // keeps its order.
  std::erase_if(stored, [](auto& dress) { return dress.position <= 0; });
  std::ranges::sort(stored, {}, &NetworkModel::CharacterDress::position);
  return stored;
}

// Order is compared, but not the numbers of the places: stored places 1 and 3 equal 1 and 2 with
// the same dancers and dresses.
bool LiveStageUnitEditScene::IsChanged() const {
  auto factsOf = [](auto& dress) { return std::tuple(dress.characterId, dress.characterSubId > 0, dress.dressId); };
  return !std::ranges::equal(StoredLineUp(), LineUp(), {}, factsOf, factsOf);
}

// onFinish runs at once when nothing changed, and else after a no or a successful save. Cancelling
// or a failed save keeps the scene and the edits.
Task<> LiveStageUnitEditScene::SaveConfirmAsync(std::function<void()> onFinish) {
  if (IsChanged()) {
    auto answer = co_await DevuPopupCreator::SaveConfirmPopupAsync(MessageManager::GetMessage(MessageID::EditSaveConfirm));
    if (answer == SaveConfirmButtonType::Cansel || (answer == SaveConfirmButtonType::Yes && !co_await SaveAsync())) co_return;
  }
  onFinish();
}

Task<bool> LiveStageUnitEditScene::SaveAsync() {
  NetworkModel::ReqUnitDress asked{.userUnitId = userUnitId, .characterIds = {0}, .dressIds = {0}};      // places count from 1
  for (auto& dress : LineUp()) {
    // Both twins are sent with the same characterId, so this place tells which of them is the
    // first.
    if (dress.characterId == SymmetryCharacterId && !dress.characterSubId) asked.firstTwinPosition = dress.position;
    // The leading zero makes the index equal the place only while LineUp comes in order of places
    // without gaps.
    asked.characterIds.push_back(dress.characterId);
    asked.dressIds.push_back(dress.dressId);
  }
  auto answer = co_await Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResUnitDress>(asked)->ConnectAsync();
  if (answer.isError || !answer.model) co_return false;
  EditedUnit().characterDressList = answer.model->characterDressList;
  co_return true;
}

Task<> LiveStageUnitEditScene::DecideAsync() {
  if (co_await SaveAsync()) SceneManager::Instance().Back();
}

Task<> LiveStageUnitEditScene::RemoveAllAsync() {
  if (!co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::UnitEditRemoveAllConfirm))) co_return;
  // Only the formation is emptied; the stored line-up stays until DecideAsync or a confirmed save.
  Formation.Clear();
  AlignAll();
}

DEFINE_COMPONENT(LiveStageUnitEditScene)
