#pragma once
// The show of every draw but the caravan's: letters reach the office at night, figures come out of the light, and then the idols
// introduce themselves one by one.
#include "AuditionCutin.h"
#include "AuditionMails.h"
#include "gacha/GachaSceneBase.h"
#include "ui/widgets/AnimationUtility.h"

namespace ovo::Gacha {

// Who is seen coming, and where.
struct ZenithAuditionCharacterStandupIllustParam {
  RECORD(ZenithAuditionCharacterStandupIllustParam, NoBase)
  FIELD(Seed, int32_t) = 0;
  FIELD(MinCharaPosX, float) = 0;
  FIELD(MaxCharaPosX, float) = 0;
  FIELD(MinCharaPosZ, float) = 0;
  FIELD(MaxCharaPosZ, float) = 0;
  FIELD(GridColumn, int32_t) = 1;
  FIELD(CharacterFileNameList, std::vector<std::string>);
  RECORD_END
};

// Figures in a deep room through which the eye moves: what is far is small, pale and near the middle.
class AuditionFigures : public Engine::Component {
  DECLARE_COMPONENT(AuditionFigures, Engine::Component)
  FIELD(charaBase, Ref<RawImage>);
  FIELD(travelled, float) = 0;                  // by a clip
  FIELD(nearColor, Color);
  FIELD(farColor, Color);
  RECORD_END
public:
  void Place(const ZenithAuditionCharacterStandupIllustParam& param, float textureScale);
  void OnLateUpdate() override;

private:
  Task<> LoadAsync(Ref<RawImage> image, std::string fileName, float scale);
  struct Figure {
    Ref<RawImage> image;
    float x, z;
  };
  std::vector<Figure> figures;                  // the farthest first
};

class ZenithAuditionScene : public GachaSceneBase {
  DECLARE_COMPONENT(ZenithAuditionScene, GachaSceneBase)
  FIELD(introRoot, Ref<Object>);
  FIELD(introAnimations, std::vector<Ref<AnimationCallback>>);   // logo, desk, idols
  FIELD(introSkipFadeOut, Ref<TweenerAlpha>);
  FIELD(shadows, std::vector<Ref<Object>>);     // behind the curtain, the middle one first
  FIELD(otherLogo, Ref<RawImage>);
  FIELD(zenithLogo, Ref<Object>);
  FIELD(mailBase, Ref<AnimationCallback>);
  FIELD(mailDisplays, std::vector<Ref<Object>>);
  FIELD(figures, Ref<AuditionFigures>);
  FIELD(didarovAnimation, Ref<Object>);         // signs that something good is coming
  FIELD(iconAnimation, Ref<Object>);
  FIELD(afterTitleActivateObject, Ref<Object>);
  FIELD(mailAnimationManager, Ref<ZenithAuditionMailAnimationManager>);
  FIELD(animeDic, std::vector<Ref<ZenithAuditionCharacterAnimation>>);
  FIELD(skipButton, Ref<Button>);
  FIELD(finishFade, Ref<Object>);
  RECORD_END
public:
  using Owned = std::vector<std::shared_ptr<Card::UserCard>>;
  // A second copy of a card that she has never seen in its other form.
  static bool existEvolvableCard(const std::vector<GachaResultGetCardModel>& cards, const Owned& before);
  static bool existManyRareCards(const std::vector<GachaResultGetCardModel>& cards);
  void OnUpdate() override;

protected:
  Task<> LoadAsync() override;
  void OnEntered() override { opening = OpenAsync(); }
  void onFinish() override;

private:
  enum Intro { LogoAnimation, DeskAnimation, IdolsAnimation };
  void PrepareIntro();
  void CastShadows();
  void PrepareMessages();
  void EndIntro();
  Task<> OpenAsync();
  Task<> SkipIntroAsync();
  Task<> LoadPortraitsAsync();
  Task<AuditionPortrait> LoadPortraitAsync(const CardMaster* card);
  Task<> PlayCardsAsync();
  Task<> PlayAuditionAnimation(size_t index);

  std::vector<AuditionPortrait> portraits;
  ZenithAuditionCharacterOffset characterOffsetData;
  Task<> opening, loading, show;                // all of them end with the scene
  bool canSkipIntro = false;
};

}
