/*
 * Shows drawn cards as letters that fly into rows and are then opened one at a time, some of them
 * looking less rare than they are until the last moment. The manager's PlayOrderAnimation creates
 * a small letter per card, and each picks its disguise and keeps the raises still to come.
 * PlayOpenAnimation then hides one small letter, puts a large one with the same look on the stage,
 * plays those raises and opens it. SetMailCharacterImage finally puts the card picture in the
 * small letter's place. The list of letters grows group by group, so an index counts from the
 * first letter of the first group, and letters must be ordered before they can be opened.
 */
#include "AuditionMails.h"
#include "cards/CharacterData.h"
#include "cards/CharacterMaster.h"
#include "device/sound/SoundManager.h"
#include "foundation/ScreenUtility.h"

namespace ovo::Gacha {

using namespace CardRarityExtention;

static bool Shines(Rarity rarity) { return IsPlatinumColor(rarity) || IsBirthdayColor(rarity); }

// ---- what it pretends to be

Disguise DisguiseOf(Rarity rarity, Rarity lowest, Random& chance) {
  // One roll decides both steps for a shining card, so the chances are nested, not multiplied. If
  // lowest allows both, a roll of 0.5 shows the true rarity, 0.25 starts from gold and 0.1 from
  // silver: two thirds, one sixth and one sixth of an even spread.
  constexpr float raiseFromGold = 1 / 3.f, raiseFromSilver = 1 / 6.f, raiseStoG = 9 / 22.f, plainGold = 7 / 11.f;
  Disguise disguise{rarity, {}};
  // None as the lowest rarity means no pretending: the true rarity is shown and there is nothing
  // to raise.
  if (lowest == Rarity::None) return disguise;
  if (Shines(rarity)) {
    float luck = chance.Value();
    if (lowest > Rarity::GoldPlusS || luck >= raiseFromGold) return disguise;
    disguise.raises.push_back(rarity);
    // Plain gold is possible only if lowest lies below GoldPlus; otherwise the roll does not
    // matter and it is GoldPlus.
    disguise.shown = chance.Value() < plainGold && lowest < Rarity::GoldPlus ? Rarity::Gold : Rarity::GoldPlus;
    if (lowest > Rarity::SilverS || luck >= raiseFromSilver) return disguise;
    // The raises are taken from the back, so the last step is pushed first. A platinum card shown
    // as silver holds platinum, then gold: it turns gold first and platinum after that.
    disguise.raises.push_back(disguise.shown);
    disguise.shown = Rarity::Silver;
  } else if (IsGoldColor(rarity)) {
    if (chance.Value() >= raiseStoG || lowest > Rarity::SilverS) return disguise;
    disguise.raises.push_back(rarity);
    disguise.shown = Rarity::Silver;
  }
  return disguise;
}

// ---- any letter

static Color PaperOf(Rarity rarity) {
  if (IsBirthdayColor(rarity)) return Color::Hex(0xffc4e0);
  if (IsPlatinumColor(rarity)) return Color::Hex(0xeaeeff);
  // This comparison has no upper end, so it must stay below the birthday and platinum tests, or it
  // would also catch what ranks above GoldPlus.
  if (rarity >= Rarity::GoldPlus) return Color::Hex(0xffb81e);
  if (IsGoldColor(rarity)) return Color::Hex(0xffce4a);
  if (IsSilverColor(rarity)) return Color::Hex(0xf2f5ff);
  return Color::Hex(0xe6b48c);
}

// Silver ones are tied with the colour of their seal.
static Color RibbonOf(Rarity rarity, Color seal) {
  if (IsBirthdayColor(rarity)) return Color::Hex(0xff5aa8);
  if (IsPlatinumColor(rarity)) return Color::Hex(0x8a55f0);
  if (IsGoldColor(rarity)) return Color::Hex(0xd81e4a);
  if (IsSilverColor(rarity)) return Lerp(seal, {}, 0.12f);
  return Color::Hex(0xa0562c);
}

// The ribbon takes its colour from the seal, so the seal must be coloured before this is called.
// The value is what the letter shows, which for a disguised one is not the card's own rarity.
void ZenithAuditionMailBase::SetRarity(::Rarity value) {
  rarity = value;
  mailImage->SetColor(PaperOf(rarity));
  auto& paper = mailImage->OwnMaterial("Gacha/Letter");
  paper.SetColor("_Ribbon", RibbonOf(rarity, seal->GetColor()));
  paper.SetFloat("_Gold", IsGoldColor(rarity));
  paper.SetFloat("_Foil", Shines(rarity));
  backFlare->Host().SetActive(Shines(rarity));
  kirakiraParticle->Host().SetActive(Shines(rarity));
  if (!Shines(rarity)) return;
  // Only the hue is replaced; the image keeps the transparency it had.
  backFlareImage->SetColor(ColorsOf(rarity).Light.WithAlpha(backFlareImage->GetAlpha()));
  kirakiraParticle->startColor = ColorsOf(rarity).Light;
  backFlare->SetParameter(0, 1);
  backFlare->PlayAnimation();
}

// Starts three tweens of equal length and returns at once. Callers that need the end of the
// movement wait for the same number of seconds themselves.
void ZenithAuditionMailBase::Transfer(Object& object, Vec2 position, float scale, float degrees, float seconds, Ease ease) {
  Tween::Position(object, position, seconds).SetEase(ease);
  Tween::Scale(object, scale, seconds).SetEase(ease);
  Tween::Rotation(object, {0, 0, degrees}, seconds).SetEase(ease);
}

void ZenithAuditionMailBase::fadeoutBackFlare() {
  if (!backFlare->Host().IsActive()) return;
  backFlare->SetParameter(1, 0);
  backFlare->PlayAnimation();
}

// ---- in the row

void ZenithAuditionOrderedMail::Initialized(const GachaResultGetCardModel& card, bool ignoreRaising) {
  // The disguise is rolled once, here. The raises stay with the letter until it is opened, so the
  // row and the large letter tell the same story.
  auto disguise = DisguiseOf(card.Master->Rarity(), ignoreRaising ? ::Rarity::None : card.MinRarity, Random::Shared());
  RaiseStack = std::move(disguise.raises);
  if (auto idol = card.Master->CharacterMaster()) seal->SetColor(IdolSegmentTheme::Get(idol->SegmentType()));
  SetRarity(disguise.shown);
}

Task<> ZenithAuditionOrderedMail::PlayOrderAnimation(Vec2 targetPos, Vec2 centerPos, float lean, float size) {
  using Manager = ZenithAuditionMailAnimationManager;
  mailAlpha->PlayAnimation();
  // This is the shown rarity, so a disguised letter does not give itself away by its size. A
  // shining one in a row of size 0.88 grows to about 1.04.
  if (Shines(rarity)) size *= 1.18f;
  else if (IsGoldColor(rarity)) size *= 1.05f;
  Transfer(*body, {}, size, lean, Manager::MoveCenterDuration, Ease::InOutExpo);
  SoundManager::Instance().PlaySE(SE::Flick, {.stopPrev = true});
  float scale = ScreenUtility::GetFloatFilteredByAspectRatio(1.5f, 1.8f);
  Transfer(Host(), centerPos, scale, 0, Manager::MoveCenterDuration, Ease::InOutExpo);
  co_await Delay(Manager::MoveCenterDuration + Manager::WaitCenterDuration);
  // On the second leg the lean passes from the body to the host: the body straightens to 0 while
  // the host turns to 60 degrees, and both end at scale 1.
  Transfer(Host(), targetPos, 1, 60, Manager::MoveTargetDuration, Ease::InOutExpo);
  Transfer(*body, {}, 1, 0, Manager::MoveTargetDuration, Ease::InOutExpo);
  fadeoutBackFlare();
  if (Shines(rarity)) SetAndStartParticle();
  co_await Delay(Manager::MoveTargetDuration);
}

void ZenithAuditionOrderedMail::SetAndStartParticle() {
  kirakiraParticle->Host().SetActive(true);
  kirakiraParticle->sizeFactor = 0.5f;
}

// Meant for after the opening, which has hidden the host. Here the card's true rarity counts, so a
// letter that had been disguised now gets its sparkle too.
void ZenithAuditionOrderedMail::SetCharacterImage(const GachaResultGetCardModel& card) {
  Host().SetActive(true);
  if (Shines(card.Master->Rarity())) SetAndStartParticle();
  mailCharacterCardImage->RenderTextures(card.CardImageTexturesModel);
  mailCharacterCardImage->Host().SetActive(true);
  mailImage->Host().SetActive(false);
  backFlare->Host().SetActive(false);
}

// ---- before the player's eyes

void ZenithAuditionWaitingMail::ShowRarity(::Rarity value) {
  SetRarity(value);
  // Gold and above leak more light and flare in their own metal; lower ones flare in a paler seal
  // colour.
  bool isRare = value >= ::Rarity::Gold;
  auto& paper = mailImage->OwnMaterial("Gacha/Letter");
  paper.SetColor("_Glow", IsSilverColor(value) ? Color::Hex(0x9fe0ff) : Color::Hex(0xfff0b4));
  paper.SetFloat("_Leak", isRare ? 0.9f : 0.6f);
  flare->SetColor(isRare ? ColorsOf(value).Light.WithAlpha(0.95f) : Lerp(seal->GetColor(), {}, 0.35f).WithAlpha(0.7f));
}

void ZenithAuditionWaitingMail::Initialize(::Rarity value, Color sealColor) {
  Host().SetActive(true);
  // Before ShowRarity, which mixes both the ribbon and the flare from the seal.
  seal->SetColor(sealColor);
  mail->SetLocalPosition({0, 500, 0});
  mail->SetRotation(0.f);
  ShowRarity(value);
  Transfer(*mail, {}, 1, 0, InAnimationTime, Ease::OutExpo);
  PlaySE(CueName::didarov_gacha_se_03);
}

// The letter trembles for 0.9 seconds in its old look, then changes under the effect, which stays
// for 1.5. Two raises thus take 4.8 seconds.
Task<> ZenithAuditionWaitingMail::PlayRaiseAnimation(::Rarity value) {
  constexpr float doubt = 0.9f, glory = 1.5f;
  trembling->Play();
  PlaySE("gacha_doubt");
  co_await Delay(doubt);
  bool isGold = IsGoldColor(value);
  PlaySE(isGold ? CueName::didarov_gacha_se_06_Gold : CueName::didarov_gacha_se_06_Platinum);
  // DisguiseOf stores only gold and shining rarities as raises, so two effects are enough.
  auto& effect = *(isGold ? raiseGold : raisePlatinum);
  effect.SetActive(true);
  ShowRarity(value);
  co_await Delay(glory);
  effect.SetActive(false);
}

Task<> ZenithAuditionWaitingMail::PlayOpenAnimation() {
  constexpr float seconds = 0.4f;
  mailImage->OwnMaterial("Gacha/Letter").SetFloat("_Leak", 4);
  // Grows to 15 times its size while the manager's cover closes over it.
  Transfer(*mail, {}, 15, 0, seconds, Ease::Linear);
  circle->SetActive(true);
  fadeoutBackFlare();
  co_await Delay(seconds);
}

// ---- all together

// Below whatever lies above that sibling, above all others.
static Object* CloneBelow(const Object& original, const Object& sibling) {
  // The copy lands under the original's parent, so the sibling must have that parent too, or its
  // index would mean nothing there.
  auto copy = original.Clone(original.Parent());
  copy->SetIndex(sibling.Index());
  return copy;
}

void ZenithAuditionMailAnimationManager::Initialize() {
  autoButton->Clicked().Subscribe(*this, [this] {
    isAuto = !isAuto;
    autoAnimation->SetActive(isAuto);
    tapToOpen->SetActive(!isAuto);
  });
  // Only leaves a mark, which PlayOpenAnimation looks for. A tap made before the letter is ready
  // is therefore not lost.
  openButton->Clicked().Subscribe(*this, [this] { isTapped = true; });
}

void ZenithAuditionMailAnimationManager::SetActive(bool active) {
  root->SetActive(active);
  fade->Host().SetActive(active);
}

void ZenithAuditionMailAnimationManager::Cover(Color color, float from, float to, float seconds) {
  fade->Host().SetActive(true);
  fade->Host().Get<Graphic>()->SetColor(color);
  fade->SetParameter(from, to);
  fade->SetDurationSec(seconds);
  fade->PlayAnimation();
}

// Two arcs around the light on the stage: the upper one lies behind it, the lower one before it.
void ZenithAuditionMailAnimationManager::MakeRowPositions(int count) {
  constexpr int oneRow = 5;
  constexpr float step = 174, depth = 46, lean = 11;
  // The places belong to one group only; those of the group before go first.
  for (auto& position : mailOrderingPositions) position->Destroy();
  mailOrderingPositions.clear();
  // Up to five letters form a single row, and with more the odd one goes below: 7 make 3 and 4, 10
  // make 5 and 5. The upper row is filled first, so it takes the first cards.
  int top = count > oneRow ? count / 2 : count;
  auto fill = [this](Object& row, int letters, float size, float curve) {
    for (int i = 0; i < letters; ++i) {
      auto position = Object::Create("Position", &row);
      // Counts from the middle of the row, so it is centred for odd and even numbers alike. In a
      // full row of five at size 1 the last letter has aside 2 and turn 0.8: x is 348, y about 29
      // and the lean 8.8 degrees.
      float aside = static_cast<float>(i) - static_cast<float>(letters - 1) / 2;
      float turn = aside / 2.5f * curve;
      position->SetLocalPosition({aside * step * size, turn * aside / 2.5f * depth, 0});
      position->SetRotation(turn * lean);
      position->SetScale(size);
      mailOrderingPositions.push_back(position);
    }
  };
  // The negative curve bends the upper row the other way, which closes the two arcs around the
  // middle.
  fill(*mailOrderingTop, top, count > oneRow ? 0.88f : 1, count > oneRow ? -1 : 1);
  fill(*mailOrderingBottom, count - top, 1, 1);
  mailOrderingBottom->SetActive(count > oneRow);
}

Task<> ZenithAuditionMailAnimationManager::PlayOrderAnimation(Cards cards, bool isLastGroup, int group, bool ignoreRaising) {
  constexpr float fromRight = 1400, groupStep = 50, beat = 0.02f;
  MakeRowPositions(static_cast<int>(cards.size()));
  tapToOpen->SetActive(false);
  Cover({}, 1, 0, FadeInDuration);
  co_await Delay(FadeInDuration);

  mailGetMessageObject->SetActive(true);
  PlaySE(SE::ScoutGetItem);
  // Each group gets its own copy of the slots, placed directly below the template letter and so
  // above the groups before it.
  auto places = CloneBelow(*orderedMailPositions, orderMailBase->Host());
  places->SetActive(true);
  auto& plane = *places;
  auto placeOf = [&plane](const Object& object) { return plane.ToLocal(Vec2(object.WorldPosition())); };
  std::vector<Vec2> slots;
  // Gathered before the loop, because the letters become children of the same object and would
  // then be counted as slots.
  for (auto slot : places->Children()) slots.push_back(placeOf(*slot));
  for (size_t i = 0; i < cards.size(); ++i) {
    auto mail = orderMailBase->Host().Clone(places)->Get<ZenithAuditionOrderedMail>();
    Vec2 center = placeOf(*mailOrderingPositions[i]);
    mail->Host().SetLocalPosition(center + Vec2{fromRight, 0});
    mail->Host().SetActive(true);
    // The very last letter of a draw of several cards shows its true rarity; a single card may
    // still pretend.
    bool isLastOfMany = isLastGroup && cards.size() > 1 && i + 1 == cards.size();
    mail->Initialized(cards[i], ignoreRaising || isLastOfMany);
    mails.push_back(mail);
    // Started without waiting, so the letters follow each other 0.02 seconds apart and overlap in
    // flight. Letters beyond the last slot share it, and each group lies 50 lower than the one
    // before: group 2 is 100 down.
    Forget(mail->PlayOrderAnimation(slots[std::min(i, slots.size() - 1)] - Vec2{0, groupStep * static_cast<float>(group)}, center,
      mailOrderingPositions[i]->Rotation().z, mailOrderingPositions[i]->Scale().x));
    co_await Delay(beat);
  }
  co_await Delay(MoveCenterDuration + MoveTargetDuration);
}

Task<> ZenithAuditionMailAnimationManager::PlayOpenAnimation(GachaResultGetCardModel card, size_t index, bool isHush) {
  constexpr float autoWait = 0.25f;
  Cover({}, 1, 0, FadeInDuration);
  auto& ordered = *mails.at(index);
  ordered.Host().SetActive(false);
  auto mail = CloneBelow(waitingMailBase->Host(), waitingMailBase->Host())->Get<ZenithAuditionWaitingMail>();
  // Takes the rarity shown in the row, not the card's own, so that the raises below still come as
  // a surprise.
  mail->Initialize(ordered.Rarity(), ordered.SealColor());
  co_await Delay(FadeInDuration);
  mailGetMessageObject->SetActive(false);
  tapToOpen->SetActive(!isAuto);
  // In auto mode the letter can be seen for a moment first, unless the player has already tapped.
  // Switching auto on during the wait below also lets it go on.
  if (isAuto && !isTapped) co_await Delay(autoWait);
  co_await WaitUntil([this] { return isTapped || isAuto; });
  tapToOpen->SetActive(false);
  while (!ordered.RaiseStack.empty()) {
    auto next = ordered.RaiseStack.back();
    ordered.RaiseStack.pop_back();
    co_await mail->PlayRaiseAnimation(next);
  }
  if (!isHush) PlaySE(IsGoldColor(card.Master->Rarity()) ? CueName::didarov_gacha_se_04_Gold : CueName::didarov_gacha_se_04_Silver);
  // Runs alongside the opening, so the letter grows while the screen is being covered. A hushed
  // opening turns black and has no fanfare.
  Cover(isHush ? Color{0, 0, 0} : Color{}, 0, 1, FadeOutDuration);
  co_await mail->PlayOpenAnimation();
  mail->Host().Destroy();
  // Cleared only now, so that taps made during the raises do not open the next letter.
  isTapped = false;
}

void ZenithAuditionMailAnimationManager::SetMailCharacterImage(const GachaResultGetCardModel& card, size_t index) {
  // An index without a letter is passed over here, whereas PlayOpenAnimation insists on one.
  if (index < mails.size()) mails[index]->SetCharacterImage(card);
}

}

DEFINE_COMPONENT(ovo::Gacha::ZenithAuditionOrderedMail)
DEFINE_COMPONENT(ovo::Gacha::ZenithAuditionWaitingMail)
DEFINE_COMPONENT(ovo::Gacha::ZenithAuditionMailAnimationManager)
