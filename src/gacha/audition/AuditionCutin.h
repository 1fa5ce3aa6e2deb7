#pragma once
// An idol introduces herself. The rarest ones begin in the dark: a strip of light, her eyes, her words; then she signs.
#include "cards/Autograph.h"
#include "engine/anim/Clip.h"
#include "engine/anim/ParticleSystem.h"
#include "foundation/Basics.h"
#include "gacha/GachaResultModel.h"
#include "ui/widgets/Tweeners.h"

class LivingIdol;
class Theme;

namespace ovo::Gacha {

// By how much a card's figure stands elsewhere.
struct CharacterOffset {
  RECORD(CharacterOffset, NoBase)
  FIELD(CardId, int64_t) = 0;
  FIELD(OffsetX, float) = 0;
  FIELD(OffsetY, float) = 0;
  RECORD_END
};
struct ZenithAuditionCharacterOffset {
  RECORD(ZenithAuditionCharacterOffset, NoBase)
  FIELD(OffsetList, std::vector<CharacterOffset>);
  RECORD_END
};

// The pictures of one card. Of a hundred cards only those of the next few are there at a time.
struct AuditionPortrait {
  TextureRef figure, name, sign;
  std::string figureFile;
  float eyes = 567;                             // how high they are in the figure
  bool isLoaded = false;
};

class ZenithAuditionCharacterAnimation : public Engine::Component {
  DECLARE_COMPONENT(ZenithAuditionCharacterAnimation, Engine::Component)
public:
  FIELD(lowestRarity, Rarity) = Rarity::Bronze; // it introduces cards from this one on
private:
  FIELD(root, Ref<Object>);
  FIELD(characterImage, Ref<RawImage>);
  FIELD(characterHalo, Ref<RawImage>);          // the light around her
  FIELD(rarityLights, std::vector<Ref<Graphic>>);            // in the colour of its metal
  FIELD(rarityDust, std::vector<Ref<ParticleSystem>>);
  FIELD(characterParent, Ref<Object>);
  FIELD(cardName, Ref<Text>);
  FIELD(characterName, Ref<RawImage>);
  FIELD(latinName, Ref<Text>);
  FIELD(message, Ref<Text>);
  FIELD(messageRect, Ref<Object>);
  FIELD(fade, Ref<TweenerAlpha>);
  FIELD(rarityImage, Ref<Image>);
  FIELD(rarityName, Ref<Text>);
  FIELD(newIcon, Ref<Object>);
  FIELD(tapToNext, Ref<Object>);
  FIELD(characterSign, Ref<Autograph>);
  FIELD(birthdayMainColorImages, std::vector<Ref<Graphic>>);
  FIELD(birthdaySubColorImages, std::vector<Ref<Graphic>>);
  FIELD(birthdayOutlines, std::vector<Ref<Text>>);
  // Only of those that begin in the dark.
  FIELD(special, OptionalRef<ClipPlayer>);
  FIELD(specialCharacterImage, OptionalRef<RawImage>);       // its eyes stand at the height of its parent
  FIELD(specialPlace, OptionalRef<RawImage>);
  FIELD(specialCard, OptionalRef<RawImage>);
  FIELD(specialMessage, OptionalRef<Text>);
  FIELD(specialSign, OptionalRef<Autograph>);
  FIELD(fadeSpecial, OptionalRef<TweenerAlpha>);
  RECORD_END
public:
  bool HasSpecialPerformance() const { return special != nullptr; }
  Task<> Introduce(GachaResultGetCardModel card, AuditionPortrait portrait, Vec2 offset, bool isAuto);

private:
  Task<> PlaySpecialPerformance(GachaResultGetCardModel card, AuditionPortrait portrait);
  void PrepareCharacterCutin(const GachaResultGetCardModel& card, const AuditionPortrait& portrait);
  void ColorBirthday(const CardMaster& card);
};

}
