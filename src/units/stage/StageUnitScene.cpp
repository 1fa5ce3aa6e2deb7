#include "StageUnitScene.h"
#include "cards/CardMaster.h"
#include "cards/CharacterData.h"
#include "foundation/SceneManager.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/StringExtension.h"
#include "live/backdrop/SdStage.h"
#include "net/ApiClient.h"
#include "net/messages/Home.h"
#include "player/Player.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/widgets/Carrying.h"

using Orrery::Network::ApiClient;

// ---- an idol

void LiveStageUnitEditCharacter::Initialize(LiveStageUnitEditScene& owner) {
  scene = &owner;
  Host().SetActive(true);
  button->Clicked().Subscribe(*this, [this] {
    if (!isCarried) scene->Tapped(*this);
  });
  extraChange->Clicked().Subscribe(*this, [this] { scene->ChooseGuest(*this); });
  Show();
}

void LiveStageUnitEditCharacter::Show() {
  body->SetActive(CharacterId);
  name->SetText(CharacterId ? FirstName() : "");
  card->SetActive(CharacterId && !Position);
  WearColorOf(CharacterId, *theme);
  // Who waits is seen from closer, down to her knees.
  ground->SetAnchoredPosition(Vec2{0, Position ? -76.f : -143.f});
  ground->SetScale(Position ? 0.32f : 0.46f);
  plate->SetAnchoredPosition(Vec2{0, Position ? 6.f : 28.f});
  extraBase->SetActive(IsExtra && !CharacterId);
  extraEmpty->SetActive(!CharacterId);
  extraChange->Host().SetActive(IsExtra && CharacterId);
}

// To her spot on the stage; the row makes room for her by itself.
void LiveStageUnitEditCharacter::Align(int64_t useCount) {
  Show();
  spot->SetActive(Position);
  auto& home = scene->PlaceOf(*this);
  if (!Position) {
    Tween::KillAll(Host());
    Host().SetScale(1);
    Host().SetRotation(0);
    return Host().SetParent(&home);
  }
  if (Host().Parent() != &home) Host().SetParent(&home, true);
  Carrying::Land(Host());
  auto spot = LiveSdPositionMaster::GetByPK(LiveSdPositionMaster::PositionType::Preview, Position, useCount);
  if (spot) Tween::Position(Host(), {spot->X, spot->Y, 0}, 0.3f).SetEase(Ease::OutCubic);
}

void LiveStageUnitEditCharacter::SizePlate(float stageScale) {
  constexpr float largest = 1.7f;
  plate->SetScale(Position ? std::min(1.f, largest / stageScale) : 1);
}

// ---- carrying her

void LiveStageUnitEditCharacter::OnDragBegin(const PointerEvent& event) {
  auto way = event.position - event.press;
  if (!CharacterId || (!Position && std::abs(way.x) > std::abs(way.y))) return Pointer::ForwardDrag(event, scene->Standby().Host());
  isCarried = true;
  finger = event.position;
  Lift();
  if (Twin) static_cast<LiveStageUnitEditCharacter*>(Twin)->Lift();
  PlaySE(SE::SelectCursor);
}

void LiveStageUnitEditCharacter::OnDrag(const PointerEvent& event) {
  if (!isCarried) return;
  finger = event.position;
  ShowDrop(DropAt(finger));
}

void LiveStageUnitEditCharacter::Lift() {
  Carrying::Lift(Host(), scene->Way(), 1.15f * scene->PlaceOf(*this).Scale().x);
  spot->SetActive(false);
}

// Each a little after the one before her, and those at the left the other way round.
void LiveStageUnitEditCharacter::Sway() {
  if (!CharacterId) return;
  constexpr float lean = 5, hop = 12;
  auto turn = static_cast<float>(Time::Seconds()) * 2.4f + static_cast<float>(CharacterId) * 2.1f;
  bool isMirrored = Position ? Host().LocalPosition().x < -1 : CharacterId % 2;
  feet->SetScale({isMirrored ? -1.0f : 1.0f, 1, 1});
  feet->SetRotation(lean * std::sin(turn));
  feet->SetAnchoredPosition(Vec2{0, Position ? hop * std::max(0.0f, std::sin(2 * turn)) : 0});
}

void LiveStageUnitEditCharacter::OnUpdate() {
  Sway();
  if (!isCarried) return;
  Carrying::Follow(Host(), finger);
  if (!Twin) return;
  auto& other = static_cast<LiveStageUnitEditCharacter*>(Twin)->Host();
  auto place = Host().WorldPosition();
  other.SetWorldPosition(Vec3(-place.x, place.y, 0));
  other.SetRotation(-Host().Rotation().z);
}

LiveStageUnitEditCharacter::Drop LiveStageUnitEditCharacter::DropAt(Vec2 at) const {
  auto& formation = scene->Formation;
  if (auto other = scene->GetDropTarget(at, *this); other && other->Position != Position && formation.CanSwap(*this, *other))
    return Drop::Swap;
  bool isAbove = at.y > LiveStageUnitEditScene::InOutBorder;
  if (isAbove && !Position) return formation.HasRoomFor(*this) ? Drop::Add : Drop::Full;
  return !isAbove && Position ? Drop::Remove : Drop::Nothing;
}

void LiveStageUnitEditCharacter::ShowDrop(Drop drop) {
  struct Look {
    std::string_view icon;
    uint32_t color;
  };
  static constexpr Look looks[] = {{"", 0}, {"plus", 0x12A150}, {"attention", 0xE5484D}, {"down", 0x6B6390}, {"refresh", 0x3D8BFF}};
  auto& look = looks[static_cast<size_t>(drop)];
  status->SetActive(drop != Drop::Nothing);
  statusIcon->SetName(look.icon);
  statusPlate->SetColor(Color::Hex(look.color));
}

void LiveStageUnitEditCharacter::OnDragEnd(const PointerEvent&) {
  if (!std::exchange(isCarried, false)) return;
  ShowDrop(Drop::Nothing);
  switch (DropAt(finger)) {
    case Drop::Swap: scene->Formation.Swap(*this, *scene->GetDropTarget(finger, *this)); break;
    case Drop::Add: scene->Formation.Add(*this); break;
    case Drop::Remove: scene->Formation.Remove(*this); break;
    default: break;
  }
  scene->AlignAll();
}

// ---- guests

void LiveStageUnitEditCharacterSelectMenu::Initialize(
  std::vector<int64_t> ignoreCharacterIds, std::vector<Ref<LiveStageUnitEditCharacter>> extraCharacters) {
  ignored = std::move(ignoreCharacterIds);
  extras = std::move(extraCharacters);
  iconBase->Host().SetActive(false);
}

Task<bool> LiveStageUnitEditCharacterSelectMenu::MakeIconsAsync() {
  auto answer = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResLibraryMain>()->ConnectAsync();
  if (answer.isError || !answer.model) co_return false;
  std::vector<const CharacterMaster*> idols;
  for (auto& known : answer.model->libraryCharacterList)
    if (auto row = CharacterMaster::GetByPK(known.characterId); row && !std::ranges::count(ignored, known.characterId))
      idols.push_back(row);
  std::ranges::sort(idols, {}, [](auto row) { return std::pair(row->EpisodeSortId, row); });
  for (auto row : idols) {
    auto icon = icons.emplace_back(iconBase->Host().Clone(iconBase->Host().Parent())->Get<StageGuestIcon>());
    icon->characterId = row->CharacterId;
    ResourceManager::Instance().LoadTexture(*icon->icon, row->GetCharacterFaceWithNameFileName());
    icon->button->Clicked().Subscribe(*this, [this, id = icon->characterId] { Choose(id); });
  }
  co_return true;
}

Task<> LiveStageUnitEditCharacterSelectMenu::OpenAsync(Ref<LiveStageUnitEditCharacter> guest) {
  target = guest;
  if (icons.empty() && !co_await MakeIconsAsync()) co_return;
  for (auto& icon : icons) {
    auto isShown = [&](auto& extra) { return !(extra == target) && extra->CharacterId == icon->characterId; };
    icon->Host().SetActive(std::ranges::none_of(extras, isShown));
    icon->checkMark->SetActive(target->CharacterId == icon->characterId);
  }
  Show();
}

void LiveStageUnitEditCharacterSelectMenu::Choose(int64_t characterId) {
  if (target->CharacterId != characterId) {
    target->SetData(characterId, 0, false);
    target->Show();
  }
  Hide();
}

// ---- the scene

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
  for (auto& dress : StoredLineUp())
    Make(dress.characterId, dress.dressId, dress.characterSubId > 0, ++position).IsExtra = !isMember(dress.characterId);
  for (int64_t id : members) {
    if (std::ranges::any_of(characters, [=](auto& one) { return one->CharacterId == id; })) continue;
    Make(id, 0, false, 0);
    if (id == SymmetryCharacterId) Make(id, 0, true, 0);
  }
  while (static_cast<size_t>(std::ranges::count_if(characters, [](auto& one) { return one->IsExtra; })) < ExtraNum)
    Make(0, 0, false, 0).IsExtra = true;
  std::vector<StagePlace*> twins;
  for (auto& one : characters)
    if (one->CharacterId == SymmetryCharacterId) twins.push_back(one.Get());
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
  std::ranges::sort(standing, std::greater(), depthOf);
  for (auto place : standing) static_cast<LiveStageUnitEditCharacter*>(place)->Host().MoveLast();
  auto number = StringExtension::SetFontSize(std::to_string(count), FormationNumFontSize) + std::string(NumberExtension::GetOrdinal(count));
  formationNum->SetText(count ? number : "---");
}

// The fewer dance, the closer one sees them.
void LiveStageUnitEditScene::Approach(int64_t count) {
  constexpr Vec2 room{1070, 450}, idol{120, 178};
  constexpr float floor = -142, closest = 2.7f, belowHer = 98;
  Vec2 low, high;
  for (int64_t position = 1; position <= count; ++position) {
    auto spot = LiveSdPositionMaster::GetByPK(LiveSdPositionMaster::PositionType::Preview, position, count);
    if (!spot) continue;
    Vec2 at(spot->X, spot->Y);
    low = position == 1 ? at : Vec2(std::min(low.x, at.x), std::min(low.y, at.y));
    high = position == 1 ? at : Vec2(std::max(high.x, at.x), std::max(high.y, at.y));
  }
  auto taken = high - low + idol;
  float scale = std::min({closest, room.x / taken.x, room.y / taken.y});
  for (auto& one : characters) one->SizePlate(scale);
  Tween::Scale(*useContainer, scale, 0.3f).SetEase(Ease::OutCubic);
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
  std::erase_if(stored, [](auto& dress) { return dress.position <= 0; });
  std::ranges::sort(stored, {}, &NetworkModel::CharacterDress::position);
  return stored;
}

bool LiveStageUnitEditScene::IsChanged() const {
  auto factsOf = [](auto& dress) { return std::tuple(dress.characterId, dress.characterSubId > 0, dress.dressId); };
  return !std::ranges::equal(StoredLineUp(), LineUp(), {}, factsOf, factsOf);
}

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
    if (dress.characterId == SymmetryCharacterId && !dress.characterSubId) asked.firstTwinPosition = dress.position;
    asked.characterIds.push_back(dress.characterId);
    asked.dressIds.push_back(dress.dressId);
  }
  auto answer = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResUnitDress>(asked)->ConnectAsync();
  if (answer.isError || !answer.model) co_return false;
  EditedUnit().characterDressList = answer.model->characterDressList;
  co_return true;
}

Task<> LiveStageUnitEditScene::DecideAsync() {
  if (co_await SaveAsync()) SceneManager::Instance().Back();
}

Task<> LiveStageUnitEditScene::RemoveAllAsync() {
  if (!co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::UnitEditRemoveAllConfirm))) co_return;
  Formation.Clear();
  AlignAll();
}

DEFINE_COMPONENT(LiveStageUnitEditCharacter)
DEFINE_COMPONENT(StageGuestIcon)
DEFINE_COMPONENT(LiveStageUnitEditCharacterSelectMenu)
DEFINE_COMPONENT(LiveStageUnitEditScene)
