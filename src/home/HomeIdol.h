#pragma once
// The idol of the home screen: she greets the player, answers a touch and says something every minute.
#include "HomeModel.h"
#include "cards/Types.h"
#include "device/characters/LivingIdol.h"
#include "engine/anim/Tween.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Timers.h"
#include "ui/skin/Icon.h"
#include "ui/widgets/Tweeners.h"

class HomeCharacterView : public Component {
  DECLARE_COMPONENT(HomeCharacterView, Component)
  FIELD(idol, Ref<LivingIdol>);
  FIELD(cardShadow, Ref<RawImage>);                  // the same picture, behind her
  FIELD(littleImage, Ref<RawImage>);                 // of her, beside the live button
  FIELD(nameText, Ref<Text>);
  FIELD(messageText, Ref<Text>);
  FIELD(changeSpeechButton, Ref<Button>);
  FIELD(idolButton, Ref<Button>);                    // herself
  FIELD(balloonObject, Ref<Object>);
  FIELD(tweenerScale, Ref<TweenerScaleVector3>);     // of the balloon
  FIELD(feeling, Ref<Icon>);                         // pops up beside her head
  RECORD_END
public:
  void SetActive(bool isActive) { Host().SetActive(isActive); }
  void SetActiveSpeechObject(bool isActive) { balloonObject->SetActive(isActive); }
  void Say(std::string_view message);
  void PlayBalloonAnimation() { tweenerScale->PlayAnimation(); }
  Task<> SetCardImageAsync(HomeCharacterModel model);
  Stream<> OnClickChangeSpeechButton();
  void ShowFeeling(CharacterVoiceType situation);    // a small hop, and a sign of how she takes it

private:
  Vec2 feelingPlace;
};

class HomeCharacterPresenter : public Component {
  DECLARE_COMPONENT(HomeCharacterPresenter, Component)
  FIELD(characterView, Ref<HomeCharacterView>);
  RECORD_END
public:
  Task<> InitializeAsync(HomeCharacterModel model);
  void StartCharacterSpeech(CharacterVoiceType situation);     // and the minute until the next line begins anew
  void StopVoice();

private:
  Task<> SpeakAgainAsync();
  std::optional<HomeCharacterModel> characterModel;
  std::unique_ptr<SimpleTimer> simpleTimer;
  CharacterVoiceType currentVoiceSituationType = CharacterVoiceType::MyPageDefault;
};

// For whatever is shown over the home screen and wants to be heard itself.
namespace HomeCharacterVoiceUseCase {
void StopVoice();
void PlayVoice();
}
