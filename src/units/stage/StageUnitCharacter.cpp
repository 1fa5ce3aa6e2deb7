/*
 * Draws one character of the stage editor and lets a finger carry her onto the stage, off it or to
 * somebody else's place. Initialize must come first, as the other steps reach the formation and
 * the places through the scene. While she is carried, OnUpdate moves her and her twin, and DropAt
 * tells what letting go would do. OnDragEnd applies that to the formation, and AlignAll then
 * brings everybody to where their Position says.
 */
#include "StageUnitCharacter.h"
#include "StageUnitScene.h"
#include "cards/CharacterData.h"
#include "live/backdrop/LiveSdPositionMaster.h"
#include "ui/widgets/Carrying.h"

void LiveStageUnitEditCharacter::Initialize(LiveStageUnitEditScene& owner) {
  scene = &owner;
  Host().SetActive(true);
  button->Clicked().Subscribe(*this, [this] {
    // A click that arrives while she is carried is not a tap.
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
  // A CharacterId of 0 means nobody is here. An extra place then shows its base, and the button to
  // change the guest appears once there is one.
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
    // The row does the placing, so a glide still running has to stop, and the size and tilt left
    // from carrying are reset.
    Tween::KillAll(Host());
    Host().SetScale(1);
    Host().SetRotation(0);
    return Host().SetParent(&home);
  }
  // Keeps her where she is on the screen, so that she glides from there to her spot instead of
  // jumping.
  if (Host().Parent() != &home) Host().SetParent(&home, KeepWorldPlacement);
  Carrying::Land(Host());
  // The spot depends on how many stand as well as on her place, so a change of the count moves the
  // others too.
  auto spot = LiveSdPositionMaster::GetByPK(LiveSdPositionMaster::PositionType::Preview, Position, useCount);
  if (spot) Tween::Position(Host(), {spot->X, spot->Y, 0}, 0.3f).SetEase(Ease::OutCubic);
}

void LiveStageUnitEditCharacter::SizePlate(float stageScale) {
  constexpr float largest = 1.7f;
  // Keeps the plate from growing past 1.7 along with the stage: a stage scale of 2 gives 0.85, and
  // up to 1.7 it stays at 1.
  plate->SetScale(Position ? std::min(1.f, largest / stageScale) : 1);
}

// ---- carrying her

void LiveStageUnitEditCharacter::OnDragBegin(const PointerEvent& event) {
  auto way = event.position - event.press;
  // A sideways pull on somebody who waits scrolls the row, and so does any pull on an empty place.
  // On the stage every direction picks her up.
  if (!CharacterId || (!Position && std::abs(way.x) > std::abs(way.y))) return Pointer::ForwardDrag(event, scene->Standby().Host());
  isCarried = true;
  finger = event.position;
  Lift();
  // The twin is lifted but not marked as carried; OnUpdate of the one under the finger moves both.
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
  // The feet hop twice for each sway to and fro. The lower half of the sine is cut off, so they do
  // not sink below the ground.
  feet->SetAnchoredPosition(Vec2{0, Position ? hop * std::max(0.0f, std::sin(2 * turn)) : 0});
}

void LiveStageUnitEditCharacter::OnUpdate() {
  Sway();
  if (!isCarried) return;
  // Done in each frame, as she has to keep following while the finger rests and no drag event
  // comes.
  Carrying::Follow(Host(), finger);
  if (!Twin) return;
  auto& other = static_cast<LiveStageUnitEditCharacter*>(Twin)->Host();
  auto place = Host().WorldPosition();
  // Mirrored at the middle of the world: with her at x = 3, the twin is at -3.
  other.SetWorldPosition(Vec3(-place.x, place.y, 0));
  other.SetRotation(-Host().Rotation().z);
}

LiveStageUnitEditCharacter::Drop LiveStageUnitEditCharacter::DropAt(Vec2 at) const {
  auto& formation = scene->Formation;
  // Somebody under the finger comes before the border. Two who both wait have the same Position 0
  // and so have nothing to swap.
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
  // Indexed by the value of Drop, so the entries have to stay in the order of that enum.
  static constexpr Look looks[] = {{"", 0}, {"plus", 0x12A150}, {"attention", 0xE5484D}, {"down", 0x6B6390}, {"refresh", 0x3D8BFF}};
  auto& look = looks[static_cast<size_t>(drop)];
  status->SetActive(drop != Drop::Nothing);
  statusIcon->SetName(look.icon);
  statusPlate->SetColor(Color::Hex(look.color));
}

void LiveStageUnitEditCharacter::OnDragEnd(const PointerEvent&) {
  // A drag that was passed on to the row ends here as well and must change nothing. Clearing the
  // mark also stops OnUpdate from pulling her.
  if (!std::exchange(isCarried, false)) return;
  ShowDrop(Drop::Nothing);
  // Uses the last finger position from OnDrag, so what happens is what was shown. Swap is returned
  // only where a target was found, so asking for it again with the same values is enough.
  switch (DropAt(finger)) {
    case Drop::Swap: scene->Formation.Swap(*this, *scene->GetDropTarget(finger, *this)); break;
    case Drop::Add: scene->Formation.Add(*this); break;
    case Drop::Remove: scene->Formation.Remove(*this); break;
    default: break;
  }
  // Needed after a drop without effect too, since she and her twin were lifted and have to go
  // back.
  scene->AlignAll();
}

DEFINE_COMPONENT(LiveStageUnitEditCharacter)
