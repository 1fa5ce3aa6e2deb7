/*
 * Shows the wheel and the board of buffs and ends when the player has left them. ShowAsync creates
 * the screen, and BuffRouletteManager builds the board and, where it can be used, the wheel. With
 * a won buff, a press or a fast drag spins the wheel until it lands on that buff and publishes
 * OnLanded; the manager then fills the waiting place and unlocks the way out. HideAsync sets
 * hidden, for which ShowAsync waits.
 */
#include "BuffRoulette.h"
#include "device/sound/SoundManager.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/InputBlocker.h"
#include "foundation/text/MessageManager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"

namespace ovo::Gacha {

// ---- one buff on the wheel

Task<> BuffRouletteCarouselNode::SetDataAsync(const BuffMaster* buff) {
  BuffId = buff->BuffId;
  image->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(buff->LogoPath));
}

void BuffRouletteCarouselNode::SetPositionXFromY(float targetY) {
  // A parabola around the target: 150 to the side at its height, 112.5 at a distance of 125, 0 at
  // 250 and negative beyond. A node whose y is more than 400 from the origin keeps its last place.
  constexpr float seen = 400, radius = 250, bulge = 150;
  float y = Host().WorldPosition().y, d = (y - targetY) / radius;
  if (std::abs(y) <= seen) body->SetLocalPosition({bulge * (1 - d * d), 0, 0});
}

// ---- the wheel

Task<> BuffRouletteCarousel::InitializeAsync(std::vector<int32_t> lineup, std::optional<int32_t> targetBuffId) {
  target = targetBuffId;
  // Counted before the lineup is repeated, since the number on screen runs over the buffs and not
  // the nodes: with 8 buffs, index 13 shows 006 of 008.
  linupBuffNum = static_cast<int>(lineup.size());
  playRoulette->Host().SetActive(target.has_value());
  playRoulette->Clicked().Subscribe(*this, [this] { StartRoulette(); });
  skip->Clicked().Subscribe(*this, [this] { isSkipped = true; });
  specular->Host().SetActive(target.has_value());
  defaultSpecularDuration = specular->DurationSec();
  for (auto& system : particles) defaultSettings.push_back({system->speed, system->rate});

  // Doubles the lineup until the ring is long enough: 8 become 16, then 32. An empty one would
  // never get there, so the manager doesn't pass one. The copy is needed because a vector can't
  // insert a range of itself.
  while (std::ssize(lineup) < minNodeNum) {
    auto once = lineup;
    lineup.insert(lineup.end(), once.begin(), once.end());
  }
  std::vector<CarouselNode*> nodes;
  for (auto id : lineup) {
    auto node = nodeBase->Host().Clone(&Host())->Get<BuffRouletteCarouselNode>();
    node->Host().SetActive(true);
    co_await node->SetDataAsync(BuffMaster::GetByPK(id));
    nodes.push_back(node);
  }
  Initialize(nodes, 0, true, MoveDir::None);
}

void BuffRouletteCarousel::setPosition(Vec2 position) {
  Carousel::setPosition(position);
  float targetY = TargetRect()->WorldPosition().y;
  for (auto& node : Nodes()) static_cast<BuffRouletteCarouselNode*>(node.Get())->SetPositionXFromY(targetY);
  if (Nodes().empty()) return;
  auto& wheel = disc->OwnMaterial("Gacha/Wheel");
  // Node 0 is the mark: its distance from the target is the turn, so the disc keeps step with the
  // nodes.
  wheel.SetFloat("_Turn", Nodes()[0]->Host().WorldPosition().y - targetY);
  wheel.SetFloat("_Count", static_cast<float>(Nodes().size()));
}

void BuffRouletteCarousel::ChangePickup(CarouselNode& next) {
  Carousel::ChangePickup(next);
  number->SetText(fmt::format("{:03}\n/{:03}", PickupIndex() % linupBuffNum + 1, linupBuffNum));
}

void BuffRouletteCarousel::OnDrag(const PointerEvent& event) {
  Carousel::OnDrag(event);
  UpdateEffects();
}

void BuffRouletteCarousel::OnDragEnd(const PointerEvent& event) {
  if (target && std::abs(velocity.y) >= RouletteStartSpeed) StartRoulette();
  else Carousel::OnDragEnd(event);
}

// At thirty frames to the second, however many there are.
void BuffRouletteCarousel::MoveOn(float inertia) {
  // At 60 frames a second this is 0.5: half the velocity is added and an inertia of 0.99 acts as
  // about 0.995, so two frames do nearly what one does at 30. An inertia of 1 keeps the speed.
  float frames = Time::UnscaledDelta() * 30;
  addPosition(velocity * frames);
  velocity = velocity * std::pow(inertia, frames);
  UpdateEffects();
}

Task<> BuffRouletteCarousel::ScrollAsync(float inertia) {
  constexpr float slow = 0.03f;                 // of a node
  while (std::abs(velocity.y) > slow * NodeHeight()) {
    MoveOn(inertia);
    co_await NextFrame();
  }
  // HideAsync also brakes a carousel that was never set up, so there may be no node.
  if (PickupNode()) toCenter(*PickupNode(), MoveTargetTime);
}

void BuffRouletteCarousel::StartRoulette() {
  // Keeps the direction of the drag; from a standstill it is +70.
  velocity = {0, std::copysign(RouletteStartSpeed, velocity.y)};
  rouletteInputBlocker->SetActive(true);
  playRoulette->Host().SetActive(false);
  skip->Host().SetActive(true);
  SoundManager::Instance().PlayBGM(BgmID::BuffRoulette);
  Run(RouletteAsync());
}

// Turns at full speed for 3 to 5 seconds, then slows down to an eighth of a node's height. With
// nodes 200 high that is 25, reached from 70 after about 103 steps of a thirtieth of a second.
// From there the speed is kept, or the wheel could come to rest before its target is there.
// Skipping leaves either loop.
Task<> BuffRouletteCarousel::RouletteAsync() {
  constexpr float shortest = 3, longest = 5;
  auto end = Time::Seconds() + Random::Shared().Range(shortest, longest);
  float threshold = NodeHeight() / 8;
  while (!isSkipped && Time::Seconds() < end) {
    MoveOn(1);
    co_await NextFrame();
  }
  // When it is slow enough, it goes on until the right one has come.
  while (!isSkipped && (std::abs(velocity.y) > threshold || !IsAtTarget())) {
    MoveOn(std::abs(velocity.y) > threshold ? Inertia() : 1);
    co_await NextFrame();
  }
  PickupTarget();
}

// A repeated lineup holds the target more than once, and the nearest one is taken. There must be
// at least one, which the manager checks before it sets up the wheel.
void BuffRouletteCarousel::PickupTarget() {
  float targetY = TargetRect()->WorldPosition().y;
  BuffRouletteCarouselNode* nearest = nullptr;
  auto far = [&](const BuffRouletteCarouselNode& node) { return std::abs(node.Host().WorldPosition().y - targetY); };
  for (auto& each : Nodes())
    if (auto node = static_cast<BuffRouletteCarouselNode*>(each.Get()); node->BuffId == target && (!nearest || far(*node) < far(*nearest)))
      nearest = node;
  skip->Host().SetActive(false);
  toCenter(*nearest, MoveTargetTime, [this] {
    velocity = {0, std::copysign(RouletteStartSpeed, velocity.y)};
    UpdateEffects();
    SoundManager::Instance().StopBGM();
    SoundManager::Instance().PlayBGM(BgmID::MyPage);
    PlaySE(CueName::RouletteDecide);
    OnLanded.Publish({});
  });
}

// The faster it turns, the wilder it is around it.
void BuffRouletteCarousel::UpdateEffects() {
  // At +70 v is 1.5: the particles get 4 times their speed and 2.5 times their rate, and the
  // specular's duration is divided by 1.5. At -70 the speed factor is -4. At 0 the particles have
  // their defaults, and the duration is left alone, as it would be divided by 0.
  float v = 1.5f * velocity.y / RouletteStartSpeed, way = velocity.y < 0 ? -1.f : 1.f;
  for (size_t i = 0; i < particles.size(); ++i) {
    particles[i]->speed = defaultSettings[i].StartSpeed * (way + 2 * v);
    particles[i]->rate = defaultSettings[i].EmissionRateOverTime * (1 + std::abs(v));
  }
  if (v != 0) specular->SetDurationSec(defaultSpecularDuration / std::abs(v));
}

// ---- the screen

Task<> BuffRouletteManager::InitializeAsync(RouletteBonusInfoModel bonus, std::optional<int32_t> acquiredBuffId) {
  // SetDataAsync dereferences the master of each id, so those without one have to go first.
  std::erase_if(bonus.GettableRouletteBonusIds, [](auto id) { return !BuffMaster::GetByPK(id); });
  auto& lineup = bonus.GettableRouletteBonusIds;
  if (acquiredBuffId) master = BuffMaster::GetByPK(*acquiredBuffId);
  MakeBoard(bonus, acquiredBuffId);
  stepNum->SetText(fmt::format("{}回目には、ぜんぶもらえる！", bonus.AvailableStepNum()));
  gachaLogo->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(bonus.LogoImageName));
  tapToNext->Host().SetActive(false);
  for (auto button : {tapToNext.Get(), overlay.Get(), closeButton.Get()})
    button->Clicked().Subscribe(*this, [this] { Forget(HideAsync()); });
  // With a won buff there is no way out until PlayGetEffect opens it.
  overlay->SetInteractable(!acquiredBuffId);
  closeButton->Host().SetActive(!acquiredBuffId);
  // It does nothing as long as the button for it can't be pressed.
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*overlay);

  // A wheel that could not stop where it has to is left out.
  bool turns = !lineup.empty() && (!acquiredBuffId || std::ranges::count(lineup, *acquiredBuffId));
  wheel->SetActive(turns);
  if (turns) {
    carousel->OnLanded.Subscribe(*this, [this] { Forget(PlayGetEffect()); });
    co_await carousel->InitializeAsync(lineup, acquiredBuffId);
  } else if (acquiredBuffId) Forget(PlayGetEffect());
}

void BuffRouletteManager::MakeBoard(const RouletteBonusInfoModel& bonus, std::optional<int32_t> acquiredBuffId) {
  auto& owned = bonus.RouletteBonusIds;
  // The won buff counts on top of the owned ones: 10 slots, 10 owned and one won make 11 places,
  // in rows of 4, 4 and 3. It gets the place right after the owned ones, which is kept for
  // PlayGetEffect.
  int places = std::max(bonus.SlotNum, static_cast<int>(owned.size()) + acquiredBuffId.has_value());
  Object* row = nullptr;
  for (int i = 0; i < places; ++i) {
    if (i % MaxIconNumInRow == 0) {
      row = horizontalGroupBase->Clone(horizontalGroupBase->Parent());
      row->SetActive(true);
    }
    auto icon = boardIconBase->Host().Clone(row)->Get<BuffIconNode>();
    icon->Host().SetActive(true);
    bool isOwned = i < std::ssize(owned);
    icon->ChangeData(isOwned ? BuffMaster::GetByPK(owned[i]) : nullptr, !acquiredBuffId && bonus.IsMaxRouletteBonus());
    if (!acquiredBuffId || i != std::ssize(owned)) continue;
    getBuffIcon = icon;
    icon->Await();
  }
}

Task<> BuffRouletteManager::PlayGetEffect() {
  using MessageManager::GetMessage;
  // A won id without a master skips the show but still unlocks the way out below.
  if (master) {
    targetFrame->SetDurationSec(FrameFlashingDuration);
    targetFrame->PlayAnimation();
    targetFrameBG->SetActive(true);
    co_await getBuffIcon->PlayGetEffect(master);
    co_await DevuPopupCreator::OkPopupAsync(
      GetMessage(MessageID::BuffGetMessage, master->Name, master->Description), GetMessage(MessageID::BuffDetail));
  }
  tapToNext->Host().SetActive(true);
  overlay->SetInteractable(true);
}

Task<> BuffRouletteManager::HideAsync() {
  // Three buttons lead here; a second press must not hide and destroy the screen again.
  if (std::exchange(isHiding, true)) co_return;
  InputBlock block;
  carousel->Stop();
  co_await hideAnimation->PlayAnimation();
  // hidden is a member, so it is set before its owner is destroyed.
  hidden.Set();
  Host().Destroy();
}

// ---- from outside

static Task<> ShowAsync(RouletteBonusInfoModel bonusInfo, std::optional<int32_t> acquiredBuffId, Ref<Object> parent) {
  // Blocks input while the screen loads. It has to be lifted before the wait, which only a press
  // can end.
  std::optional<InputBlock> block(std::in_place);
  auto& screen = *Layouts::Create<BuffRouletteManager>("Gacha/GachaBuffRoulette", parent.Get());
  co_await screen.InitializeAsync(std::move(bonusInfo), acquiredBuffId);
  block.reset();
  co_await screen.WaitHideAsync();
}

Task<> BuffRouletteUseCase::PlayAsync(RouletteBonusInfoModel bonusInfo, int32_t acquiredBuffId, Ref<Object> parent) {
  return ShowAsync(std::move(bonusInfo), acquiredBuffId, std::move(parent));
}
Task<> BuffRouletteUseCase::PreviewAsync(RouletteBonusInfoModel bonusInfo, Ref<Object> parent) {
  return ShowAsync(std::move(bonusInfo), {}, std::move(parent));
}

}

DEFINE_COMPONENT(ovo::Gacha::BuffRouletteCarouselNode)
DEFINE_COMPONENT(ovo::Gacha::BuffRouletteCarousel)
DEFINE_COMPONENT(ovo::Gacha::BuffRouletteManager)
