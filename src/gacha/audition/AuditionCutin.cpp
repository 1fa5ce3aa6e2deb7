/*
 * Plays the scene in which the idol on a drawn card presents herself, from the first fade in to
 * the last fade out. Introduce leads: it runs the dark special part if the component has one,
 * fills the ordinary picture through PrepareCharacterCutin, then waits for a tap or, in auto mode,
 * for a short time. Both parts take their words from the card's message list, the special one the
 * first line and the ordinary one the second. What is moved, dimmed or switched on along the way
 * is put back before the task ends, so the same component can serve the next card.
 */
#include "AuditionCutin.h"
#include "cards/CharacterData.h"
#include "cards/CharacterMaster.h"
#include "device/characters/LivingIdol.h"
#include "device/sound/SoundManager.h"
#include "foundation/GaussianBlurTexture.h"
#include "foundation/ImageExtensions.h"
#include "foundation/TaskExtensions.h"
#include "ui/skin/Theme.h"

namespace ovo::Gacha {

// ---- the introduction

static std::string LineOf(const CardMaster& card, size_t index) {
  // A card with too few lines gives an empty text, so callers need not check the count.
  auto lines = card.CardMessageMasterList();
  return index < lines.size() ? lines[index]->Message : "";
}

static void ShowIdol(RawImage& image, const AuditionPortrait& portrait, const CardMaster& card, const std::string& line) {
  image.SetTexture(portrait.figure);
  auto idol = image.Get<LivingIdol>();
  idol->SetPicture(portrait.figure, portrait.figureFile, card.CharacterId);
  auto feeling = FeelingOf(line);
  bool isSerious = feeling == IdolFeeling::Angry || feeling == IdolFeeling::Sad;
  idol->Feel(isSerious ? IdolFeeling::Smile : feeling);          // whatever she says, she is glad to be here
}

// What her card shows around her, out of focus.
static TextureRef SurroundingsOf(const GachaResultGetCardModel& card) {
  return GaussianBlurTexture(card.CardImageTexturesModel.CardTexture, 210, 1, 4).BluredTexture();
}

static void Cover(TweenerAlpha& cover, Color color, float from, float to) {
  cover.Host().SetActive(true);
  cover.Host().Get<Graphic>()->SetColor(color);
  cover.SetParameter(from, to);
  cover.PlayAnimation();
}

// Card and portrait are taken by value because the task outlives the call: it is suspended several
// times and still reads them afterwards.
Task<> ZenithAuditionCharacterAnimation::Introduce(GachaResultGetCardModel card, AuditionPortrait portrait, Vec2 offset, bool isAuto) {
  constexpr float autoSeconds = 2;
  Host().SetActive(true);
  tapToNext->SetActive(!isAuto);
  WearColorOf(card.Master->CharacterId, *Get<Theme>());
  if (special) co_await PlaySpecialPerformance(card, portrait);

  PrepareCharacterCutin(card, portrait);
  // The offset counts only for this card. The old place is kept and restored below, or the offsets
  // of successive cards would add up.
  auto place = Vec2(characterParent->AnchoredPosition());
  characterParent->SetAnchoredPosition(place + offset);
  root->SetActive(true);
  Cover(*fade, {}, 1, 0);
  // Auto mode goes on after 2 seconds at the latest, and input shortens that; otherwise there is
  // no time limit.
  if (isAuto) co_await WaitForInputOrSeconds(autoSeconds);
  else co_await WaitUntil(TaskExtensions::WasTapped);
  Cover(*fade, {}, 0, 1);
  // The cover must be fully drawn before the figure jumps back and root goes off, or the player
  // would see both.
  co_await Delay(fade->DurationSec());
  characterParent->SetAnchoredPosition(place);
  root->SetActive(false);
  fade->Host().SetActive(false);                 // or it would lie over the next silence
  Host().SetActive(false);
}

// Silence, two heartbeats, her eyes. Who has signed her card does it now.
Task<> ZenithAuditionCharacterAnimation::PlaySpecialPerformance(GachaResultGetCardModel card, AuditionPortrait portrait) {
  constexpr float wordsSeconds = 2.5f, signPause = 0.5f, signSeconds = 3, penSeconds = 1.9f, hush = 0.12f;
  auto& sound = SoundManager::Instance();
  // Read before the fade, for the music returns to this value at the end. With a volume of 0.5 it
  // sinks to 0.06 and later rises to 0.5 again.
  auto loud = sound.NormalBgmVolume();
  sound.FadeBGM(0.25f, loud, loud * hush, {});
  auto line = LineOf(*card.Master, 0);
  ShowIdol(*specialCharacterImage, portrait, *card.Master, line);
  // Lowers the picture by the height of her eyes, so that they meet the parent's origin: eyes at
  // 567 put it at y = -567.
  specialCharacterImage->Host().SetAnchoredPosition(Vec2{0, -portrait.eyes});
  specialPlace->SetTexture(SurroundingsOf(card));
  specialCard->SetTexture(card.CardImageTexturesModel.CardTexture);
  specialMessage->SetText(line);
  specialSign->Show(nullptr);
  special->Host().SetActive(true);
  special->Play("Eyes");
  Cover(*fadeSpecial, {0, 0, 0}, 1, 0);
  co_await WaitForInputOrSeconds(wordsSeconds);
  // Without a sign picture the performance ends after her words.
  if (portrait.sign) {
    specialSign->Show(portrait.sign, 0);
    special->Play("Sign");
    // The stroke is delayed by the same 0.5 seconds that the task waits, so pen and sound start
    // together. It is done after 2.4 seconds, which leaves 1.1 seconds to look at it unless input
    // cuts the wait short.
    specialSign->Write(penSeconds).SetDelay(signPause);
    co_await Delay(signPause);
    PlaySE("gacha_pen");
    co_await WaitForInputOrSeconds(signSeconds);
  }
  Cover(*fadeSpecial, {}, 0, 1);
  co_await Delay(fadeSpecial->DurationSec());
  special->Host().SetActive(false);
  fadeSpecial->Host().SetActive(false);
  sound.FadeBGM(0.6f, loud * hush, loud, {});
  PlaySE(CueName::didarov_gacha_se_04_Platinum);
}

void ZenithAuditionCharacterAnimation::PrepareCharacterCutin(const GachaResultGetCardModel& card, const AuditionPortrait& portrait) {
  constexpr float besideHer = 580, besideSign = 450;
  auto& master = *card.Master;
  auto line = LineOf(master, 1);
  ShowIdol(*characterImage, portrait, master, line);
  characterHalo->SetTexture(GaussianBlurTexture(portrait.figure, 300, 1, 6).BluredTexture());
  characterImage->Get<LivingIdol>()->StandIn(SurroundingsOf(card), {1.8f, 1.8f, 1.8f, 0.5f});          // in bright light
  cardName->SetText(master.CardName);
  characterName->SetTexture(portrait.name);
  auto character = master.CharacterMaster();
  latinName->SetText(character ? character->EnglishName : "");
  message->SetText(line);
  // A sign needs room beside the words, so they get a width of 450 instead of 580.
  messageRect->SetWidth(portrait.sign ? besideSign : besideHer);
  characterSign->Show(portrait.sign);
  auto metal = CardRarityExtention::ColorsOf(master.Rarity());
  rarityImage->SetColor(metal.Light);
  for (auto& light : rarityLights) GraphicExtension::SetRGB(*light, metal.Light);
  for (auto& dust : rarityDust) dust->startColor = metal.Light;
  auto rarity = master.RarityMaster();
  rarityName->SetText(rarity ? rarity->RarityAbbreviation : "");
  newIcon->SetActive(card.NewFlg);
  if (CardRarityExtention::IsBirthdayColor(master.Rarity())) ColorBirthday(master);
}

void ZenithAuditionCharacterAnimation::ColorBirthday(const CardMaster& card) {
  auto look = CharacterClientMaster::GetByPK(card.CharacterId, 0);
  // Without colours for this character the birthday images and outlines stay as they are.
  if (!look) return;
  auto colors = look->GetBirthdayGachaColorPair();
  for (auto& image : birthdayMainColorImages) GraphicExtension::SetRGB(*image, colors.MainColor);
  for (auto& image : birthdaySubColorImages) GraphicExtension::SetRGB(*image, colors.SubColor);
  for (auto& text : birthdayOutlines) text->SetOutlineColor(colors.TextOutlineColor);
}

}

DEFINE_COMPONENT(ovo::Gacha::ZenithAuditionCharacterAnimation)
