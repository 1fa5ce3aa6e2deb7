/*
 * Plays the lesson animations as a timeline of frames. An animator loads its pictures, queues
 * actions with At and awaits RunAsync, which starts the basic animation and waits until it is
 * closed. OnUpdate then runs the queued steps as their frames are reached, and a tap either jumps
 * to the end of the beginning or closes the result. Both feeding lessons share PlayFeedingAsync,
 * which sends the partners' pieces in and later makes room for the panel. The steps belong to one
 * run, so they have to be queued before it starts or from within another step.
 */
#include "LessonAnimation.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/Ids.h"
#include "device/sound/SoundManager.h"
#include "foundation/text/Format.h"
#include "storage/resources/ResourceManager.h"

namespace Lessons {

// ---- the clock, and the finger

void LessonAnimation::OnCreate() {
  // Lets the Android back button act as a tap on the screen; OnDestroy takes this back.
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*touch);
  touch->Clicked().Subscribe(*this, [this] { Tap(); });
  ResourceManager::Instance().LoadTexture(*background, BackgroundMaster::GetFileName(BackgroundId::Lesson));
}
void LessonAnimation::OnDestroy() {
  if (touch) ButtonExtensionForAndroidBackButton::UnsetAndroidBackButton(*touch);
}

Task<TextureRef> LessonAnimation::LoadCardAsync(int64_t cardId) {
  return ResourceManager::Instance().LoadTextureAsync(CardMaster::GetCardFileName(cardId));
}

// Keeps the steps sorted by frame. upper_bound puts a new step behind those with the same frame,
// so with steps at 34 and 130 another one for 130 goes last, and equal frames run in the order
// they were added.
void LessonAnimation::At(int frame, std::function<void()> action) {
  auto place = std::ranges::upper_bound(steps, frame, {}, &Step::frame);
  steps.insert(place, {frame, std::move(action)});
}

void LessonAnimation::OnUpdate() {
  // A loop and not a single test, because a skip can pass several steps at once. They then all run
  // in this update, in their order.
  while (started && !steps.empty() && static_cast<float>(steps.front().frame) <= basic->Frame()) {
    // The step is moved out and erased before its action runs, so that the action may itself call
    // At without disturbing the one being run.
    auto step = std::move(steps.front());
    steps.erase(steps.begin());
    step.action();
  }
}

// What a tap does depends on the frame: before the beginning ends it skips there, from the result
// on it closes, and between the two it does nothing. Before the start it is ignored.
void LessonAnimation::Tap() {
  if (!started) return;
  if (basic->Frame() < static_cast<float>(beginning)) {
    // Called while the frame is still the old one, so an animator can end what is running before
    // the jump.
    OnSkip();
    basic->SetFrame(static_cast<float>(beginning));
  } else if (basic->Frame() >= static_cast<float>(result)) Close();
}

Task<> LessonAnimation::RunAsync() {
  // Set here and not earlier, so that neither steps nor taps take effect while pictures are still
  // loading.
  started = true;
  basic->Play();
  co_await closed;
}

// ---- feeding

Task<> FeedingAnimation::MakePiecesAsync(std::vector<int64_t> partners) {
  constexpr int flight = 34;                    // frames until one reaches her
  const int latest = beginning - 40;            // when the last one leaves
  partners.resize(std::min(partners.size(), PartnerMaxNum));
  // Without partners no arrival is queued either, and OnArriving isn't called from here.
  if (partners.empty()) co_return;
  // Pieces leave ten frames apart unless there are too many for that. If latest were 80, four of
  // them would keep the gap of 10, while twenty would get 80 / 20 = 4.
  auto gap = std::min<float>(10, static_cast<float>(latest) / static_cast<float>(partners.size()));
  // The template itself is never one of the flying pieces. It is hidden before it is cloned, and
  // each clone is switched on by its own step.
  pieceBase->Host().SetActive(false);
  for (size_t i = 0; i < partners.size(); ++i) {
    Ref<Object> piece = pieceBase->Host().Clone(pieceBase->Host().Parent());
    piece->SetRotation(static_cast<float>(i) * 137.5f);        // from all sides
    piece->Get<SpriteAnimation>()->SetImageTexture(0, co_await LoadCardAsync(partners[i]));
    At(static_cast<int>(static_cast<float>(i) * gap), [piece] { piece->SetActive(true); });
  }
  // Time from the first departure to the last, at 30 frames a second. Five pieces with a gap of 10
  // take 4 * 10 / 30, about 1.3 seconds.
  auto seconds = gap * static_cast<float>(partners.size() - 1) / 30;
  // Runs when the first piece arrives. A single piece gives 0 seconds, so half a second is the
  // least; after a skip past the beginning the time is 0 and the result is there at once.
  At(flight, [this, seconds] { OnArriving(basic->Frame() < static_cast<float>(beginning) ? std::max(seconds, 0.5f) : 0); });
  auto last = flight + static_cast<int>(seconds * 30) + 10;
  At(last, [this] {                             // few of them need less time
    // Jumps ahead to the end of the beginning when the last piece is in. The max keeps an
    // animation that is already further on from being thrown back.
    basic->SetFrame(std::max(basic->Frame(), static_cast<float>(beginning)));
  });
}

Task<> FeedingAnimation::PlayFeedingAsync(int64_t cardId, std::vector<int64_t> partners, SE riseSound, std::optional<int> riseFrame) {
  {
    // Blocks input just for this scope, while pictures load. It must be over before RunAsync, or
    // no tap could skip or close.
    InputBlock block;
    panel->SetActive(false);
    risen->SetActive(false);
    basic->SetImageTexture(0, co_await LoadCardAsync(cardId));
    co_await MakePiecesAsync(std::move(partners));
  }
  At(beginning, [this] {
    pieceBase->Host().Parent()->SetActive(false);
    basic->Host().SetScale(1.16f);
    Tween::Scale(basic->Host(), 1, 0.5f).SetEase(Ease::OutBack);
    flash->SetAlpha(1);
    Tween::Alpha(*flash, 0, 0.5f);
  });
  // Without a frame nothing has risen, and the sign hidden above stays hidden for the whole
  // animation.
  if (riseFrame)
    At(*riseFrame, [this, riseSound] {
      risen->SetActive(true);
      PlaySE(riseSound);
    });
  At(Aside, [this] {                            // she makes room for the figures, and her frame goes with her
    for (auto* object : {&basic->Host(), light.Get()})
      Tween::Anchored(*object, {-280, object->AnchoredPosition().y}, 0.6f).SetEase(Ease::InOutCubic);
    Tween::Anchored(*risen, {190, 176}, 0.5f).SetEase(Ease::InOutCubic);
    Tween::Rotation(*risen, {}, 0.5f);
    Tween::Scale(*risen, 0.64f, 0.5f);
  });
  At(Panel, [this] { panel->SetActive(true); });
  PlaySE(SE::GroupLesson);
  co_await RunAsync();
}

// ---- group lesson

Task<> GroupLessonAnimator::PlayAsync(CardRef before, CardRef after, std::vector<int64_t> partners) {
  // Puts level and progress into one number, so level 10 at half way is 10.5. A single tween can
  // then run through several levels.
  auto levelOf = [](const Card::UserCard& card) { return static_cast<float>(card.BasicStatusModel().Level) + card.GetExpProgress(); };
  from = levelOf(*before);
  to = levelOf(*after);
  lastLevel = static_cast<float>(after->BasicStatusModel().Level);
  // Shows the state before the lesson, so that the gauge is right until the first piece arrives.
  Fill(from);
  auto& was = before->BasicStatusModel();
  auto& is = after->BasicStatusModel();
  auto level = [](const Card::UserCard& card) { return Format("{0}/{1}", card.BasicStatusModel().Level, card.CurrentMaxLevel()); };
  lv->Show(level(*before), level(*after));
  exp->Show(was.AccumulateExp, is.AccumulateExp);
  hp->Show(before->GetHP({.useAuraEffect = false}), after->GetHP({.useAuraEffect = false}));
  atk->Show(before->GetAtk({.useAuraEffect = false}), after->GetAtk({.useAuraEffect = false}));
  return PlayFeedingAsync(
    after->UserCardModel().SurfaceCardId, std::move(partners), SE::LevelUp, was.Level != is.Level ? std::optional(130) : std::nullopt);
}

void GroupLessonAnimator::OnArriving(float seconds) {
  filling = Tween::Value(from, to, seconds, [this](float levels) { Fill(levels); }, this);
}

void GroupLessonAnimator::Fill(float levels) {
  // The limit matters at the highest level, where progress is 1. Level 80 then gives 81, which
  // floor alone would show as level 81 with an empty gauge; limited to 80 it leaves 1, a full one.
  auto level = std::min(std::floor(levels), lastLevel);
  // exchange stands first so that shownLevel is renewed on every call. The sound needs a higher
  // level than last time, is left out for the starting value, and then keeps quiet for 0.12
  // seconds so that fast levels don't pile up.
  if (std::exchange(shownLevel, level) < level && levels > from && Time::Seconds() > quietUntil) {
    PlaySE(SE::Up);
    quietUntil = Time::Seconds() + 0.12;
  }
  levelText->SetText("Lv." + std::to_string(static_cast<int64_t>(level)));
  gauge->Initialize(levels - level);
}

// ---- sparkle

Task<> IdolSparkleLessonAnimator::PlayAsync(CardRef before, CardRef after, std::vector<int64_t> partners) {
  auto was = before->CurrentMaxLevel(), is = after->CurrentMaxLevel();
  levelText->SetText(Format("Lv.{0}", after->BasicStatusModel().Level));
  // The old cap stands on both sides at first, so the result isn't given away before its step.
  levelCap->Show(was, was);
  sparkleInfoView->Initialize(before->SparkleModel());
  // Captures copies, because this method is no coroutine: its parameters are gone once it returns
  // the task, long before frame 210.
  At(210, [=, this] {
    levelCap->Show(was, is);
    sparkleInfoView->Show(after->SparkleModel(), IdolSparkleLessonModel::LevelUpGaugeIds(*before, *after));
  });
  return PlayFeedingAsync(
    after->UserCardModel().SurfaceCardId, std::move(partners), SE::GroupLessonIdolSparkle, was != is ? std::optional(200) : std::nullopt);
}

// ---- special lesson

Task<> SpecialLessonAnimator::PlayAsync(const CardMaster* before, const CardMaster* after) {
  {
    InputBlock block;
    basic->SetImageTexture(0, co_await LoadCardAsync(before->CardId));
    basic->SetImageTexture(1, co_await LoadCardAsync(after->CardId));
  }
  // This animation closes by itself at its end and doesn't wait for a tap.
  basic->Finished().Add([this] { Close(); });
  touch->Clicked().Subscribe(*this, [] { SoundManager::Instance().PlaySE(SE::ButtonTap, {.stopPrev = true}); });
  PlaySE(SE::SpecialLesson);
  co_await RunAsync();
}

// ---- item produce

static bool IsFilled(const ovo::Idol::PotentialGaugeModel& gauge) {
  // True just for a gauge that this lesson fills: one that was full before doesn't count.
  return !gauge.IsMaxCurrentPotential() && gauge.IsMaxIncreasedPotential();
}

// Her third line of lessons is about a new skill, the next about a new type, the first about any progress.
std::string ItemProduceLessonAnimator::Comment() const {
  size_t line = 3;
  for (auto& gauge : gauges)
    if (IsFilled(gauge)) line = gauge.GaugeType == PotentialGaugeType::BattleLeaderSkill || line == 4 ? 4 : 5;
  auto lines = card->CardMaster() ? card->CardMaster()->CardMessageMasterList() : std::vector<const CardMessageMaster*>();
  // A card with too few lines falls back to its first one, and a card without lines gets an empty
  // text.
  return lines.empty() ? "" : lines[line < lines.size() ? line : 0]->Message;
}

// Shows the gauges with the given part of their increase, from 0 to 1. An increase of 3 at 0.5 is
// 1.5 and rounds to 2. It works on copies, so each call starts from the old numbers and IsFilled
// can still judge them at the end.
void ItemProduceLessonAnimator::ShowGrowth(float part) {
  for (size_t i = 0; i < std::min(gauges.size(), gaugeViews.size()); ++i) {
    auto shown = gauges[i];
    shown.CurrentPotentialNum += static_cast<int64_t>(std::lround(static_cast<float>(shown.IncrementPotentialNum) * part));
    shown.IncrementPotentialNum = 0;
    gaugeViews[i]->Initialize(shown, card->BasicStatusModel().Level);
  }
}

Task<> ItemProduceLessonAnimator::PlayAsync(CardRef newCard, std::vector<ovo::Idol::PotentialGaugeModel> newGauges, int64_t itemId) {
  card = std::move(newCard);
  gauges = std::move(newGauges);
  balloon->SetActive(false);
  commentText->SetText(Comment());
  for (auto& light : lights) light->SetActive(false);
  for (auto& view : gaugeViews) view->Host().SetActive(false);
  {
    InputBlock block;
    basic->SetImageTexture(0, co_await LoadCardAsync(card->UserCardModel().SurfaceCardId));
    co_await itemIcon->SetDataAsync({RewardType::Item, itemId, 1});
  }
  // Fills the views with the old numbers while they are still hidden, so that they appear in the
  // state before the lesson.
  ShowGrowth(0);
  // The views come in one after another, five frames apart. Those without a gauge were hidden
  // above and stay so.
  for (size_t i = 0; i < std::min(gauges.size(), gaugeViews.size()); ++i)
    At(Appear + static_cast<int>(i) * 5, [this, i] { gaugeViews[i]->Host().SetActive(true); });
  auto& item = itemIcon->Host();
  At(Appear, [&item] { item.SetActive(true); });
  At(Give, [&item] {
    Tween::Anchored(item, {-250, 30}, 0.6f).SetEase(Ease::InOutQuad);
    Tween::Scale(item, 0, 0.7f).SetEase(Ease::InBack);
  });
  At(Grow, [this] { Tween::Value(0, 1, 1.2f, [this](float part) { ShowGrowth(part); }, this); });
  // Lights up the gauges that this lesson filled, matched by position. The sound is played once,
  // however many there are.
  At(Finish, [this] {
    balloon->SetActive(true);
    bool isAnyFilled = false;
    for (size_t i = 0; i < std::min(gauges.size(), lights.size()); ++i) {
      lights[i]->SetActive(IsFilled(gauges[i]));
      isAnyFilled |= IsFilled(gauges[i]);
    }
    if (isAnyFilled) PlaySE(SE::ItemProduceGetSkill);
  });
  PlaySE(SE::ItemProduce);
  co_await RunAsync();
}

}

DEFINE_COMPONENT(Lessons::ItemProduceLessonAnimator)
DEFINE_COMPONENT(Lessons::SpecialLessonAnimator)
DEFINE_COMPONENT(Lessons::GroupLessonAnimator)
DEFINE_COMPONENT(Lessons::IdolSparkleLessonAnimator)
