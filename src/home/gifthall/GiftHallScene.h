#pragma once
// A party for an idol: the player talks with her, gives her presents, and gets something in return.
#include "CharacterSerifBalloon.h"
#include "GiftHallEntry.h"
#include "PurchaseGiftPopup.h"
#include "cards/CharacterVoice.h"
#include "device/characters/LivingIdol.h"
#include "device/sound/SoundManager.h"
#include "foundation/SceneBase.h"

namespace ovo {

// The hall as the last answer described it.
struct GiftHallSceneModel {
  GiftHallSceneModel(uint64_t hallId, const NetworkModel::IGiftHallResponse& reply);
  uint64_t HallId;
  std::string Bgm, BgFileName, CharacterImageFileName, ShareMessage;
  Vec2 CharacterPosition;
  std::vector<const CharacterVoiceMaster*> MessageList;
  PurchaseGiftPopupModelRef PurchaseGiftModel;   // none: she has got all that she can carry
  bool HasSerif() const { return !MessageList.empty(); }
  bool CanShare() const { return !ShareMessage.empty(); }
  bool CanGift() const { return PurchaseGiftModel != nullptr; }
  const CharacterVoiceMaster& GetRandomMessage() const;
};

// What moves there. A tap on the screen goes on to the next step.
class GiftHallAnimator : public Engine::Component {
  DECLARE_COMPONENT(GiftHallAnimator, Engine::Component)
  FIELD(uiTweens, std::vector<Ref<TweenerBase>>);              // they turn round after each play
  FIELD(shareTweens, std::vector<Ref<TweenerBase>>);
  FIELD(crackerAnimationRoot, Ref<Object>);                    // each plays as soon as it is seen
  FIELD(giftItemAnimationRoot, Ref<Object>);
  FIELD(giftItemEffect, Ref<Object>);
  FIELD(screenButton, Ref<Button>);
  RECORD_END
public:
  static constexpr float UiAnimationSeconds = 1.2f, CrackerAnimationSeconds = 3, ItemAnimationSeconds = 1.65f, GiftEffectSeconds = 0.6f;
  void OnCreate() override;
  void CoverScreen();                            // until WaitTapAsync has ended, nobody leaves: not by the back key either
  Task<> PlayUiAnimationAsync();
  void PlayShareButtonAnimation();
  Task<> PlayCrackerAnimationAsync();
  Task<> PlayGiftItemAnimationAsync();
  Task<> WaitTapAsync();

private:
  Task<bool> WaitOrTapAsync(float seconds);      // true: tapped
};

class GiftHallScene : public SceneBase {
  DECLARE_COMPONENT(GiftHallScene, SceneBase)
  FIELD(characterImage, Ref<LivingIdol>);
  FIELD(giftButton, Ref<Button>);
  FIELD(shareButton, Ref<Button>);
  FIELD(serifBalloon, Ref<CharacterSerifBalloon>);
  FIELD(giftItemIcons, std::vector<Ref<RawImage>>);
  FIELD(screenshotDisableObjects, std::vector<Ref<Object>>);
  FIELD(animator, Ref<GiftHallAnimator>);
  RECORD_END
public:
  static constexpr std::string_view CueSheetName = "EventSE01";

protected:
  Task<> LoadAsync() override;
  void OnEntered() override;
  std::optional<std::string> bgmByName() const override { return model ? std::optional(model->Bgm) : std::nullopt; }
  std::optional<std::string> backgroundByFileName() const override { return model ? std::optional(model->BgFileName) : std::nullopt; }
  bool hasTriangles() const override { return false; }
  HelpPopupId firstViewId() const override { return HelpPopupId::HelpPopupGiftHall; }

private:
  void SetModel(GiftHallSceneModel newModel);
  Task<> ShowIdolAsync();
  void SayAnything();
  void Say(const CharacterVoiceMaster& line);
  Task<> GiveAsync();
  Task<> PlayGiftAnimationAsync(const CharacterVoiceMaster* thanks);
  Task<> ShareAsync();
  std::optional<GiftHallSceneModel> model;
  std::vector<SoundManager::Sheet> cueSheets;
};

}
