#pragma once
// The gift of the day: its stamp lands on the sheet of the idol who gives it, and she says something about that day. One
// bonus after another, then the home screen.
#include "engine/anim/Clip.h"
#include "engine/anim/ParticleSystem.h"
#include "foundation/SceneBase.h"
#include "net/messages/Home.h"
#include "player/RewardPopups.h"

struct LoginBonusLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(LoginBonusLoadParameter, ISceneLoadParameter)
  FIELD(LoginBonusList, std::vector<NetworkModel::LoginBonus>);  // the ones still to be shown
  FIELD(IsSkippedFadeInAnimation, bool) = false;
  RECORD_END
  LoginBonusLoadParameter() = default;
  LoginBonusLoadParameter(std::vector<NetworkModel::LoginBonus> loginBonusList, bool isSkippedFadeInAnimation)
    : LoginBonusList(std::move(loginBonusList)), IsSkippedFadeInAnimation(isSkippedFadeInAnimation) {}
};

// Received rewards, shown large.
class LoginBonusRewardsPopup : public AcquiredRewardsPopup {
  DECLARE_COMPONENT(LoginBonusRewardsPopup, AcquiredRewardsPopup)
  RECORD_END
};

class LoginBonusManager : public AnimationSceneBase {
  DECLARE_COMPONENT(LoginBonusManager, AnimationSceneBase)
  FIELD(giftBase, Ref<RewardIconWithAmount>);
  FIELD(stampBase, Ref<ClipPlayer>);
  FIELD(stampContainer, Ref<Object>);
  FIELD(particle, Ref<Object>);
  FIELD(completeAnimation, Ref<ClipPlayer>);
  FIELD(speech, Ref<Object>);
  FIELD(speechText, Ref<Text>);
  FIELD(tomorrow, Ref<Object>);                 // over the next day's gift
  FIELD(tapToNextBase, Ref<Object>);
  FIELD(tapToNextImage, Ref<Image>);
  FIELD(deadlineBase, Ref<Object>);
  FIELD(deadlineText, Ref<Text>);
  FIELD(nextButton, Ref<Button>);
  FIELD(fadeImage, Ref<Graphic>);
  FIELD(greatOne, float) = 1.45f;               // how much larger the last gift of a sheet is than the others
  FIELD(greatPlace, Vec2) = { 222, 306 };
  RECORD_END
public:
  static constexpr float FadeDuration = 1;

protected:
  Task<> LoadAsync() override;
  void OnEntered() override { Forget(PresentAsync()); }
  void onFinish() override;
  std::optional<std::string> backgroundByFileName() const override { return loginBonus.GetFileName(); }

private:
  void PlaceGifts();
  void PlaceStamps();
  Task<> PresentAsync();
  Task<> StampAsync();
  Task<> ShowRewardsAsync();
  Task<bool> FadeAsync(float from, float to, float seconds);     // whether a touch has cut it short
  void Skip();
  std::shared_ptr<LoginBonusLoadParameter> param;
  NetworkModel::LoginBonus loginBonus;
  std::vector<RewardData> rewards;
  Ref<ClipPlayer> stamp;                        // today's
  std::function<void()> onTap;
};
