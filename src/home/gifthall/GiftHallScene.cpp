/*
 * Runs the gift hall: an idol who speaks, a present for her, and a screenshot to share. The
 * server's answer becomes a GiftHallSceneModel, and SetModel makes it the current one, for loading
 * as well as after each present. GiveAsync leads from the popup through the request and the
 * animations to the rewards, then draws the hall anew from the new model. GiftHallAnimator holds
 * the timed steps, which a tap can cut short.
 */
#include "GiftHallScene.h"
#include "device/Sharing.h"
#include "device/sound/SoundManager.h"
#include "engine/draw/Picture.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/GameUtility.h"
#include "foundation/SceneManager.h"
#include "foundation/TransformExtension.h"
#include "net/SceneRequest.h"
#include "player/RewardPopups.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"
#include "ui/widgets/TouchSwipeEffect.h"

namespace ovo {

using NetworkModel::ResourceInfo;

// ---- what the server says of the hall

static Component::OwnResourcesRef Holdings(const std::vector<ResourceInfo>& resources) {
  std::vector<Component::OwnResourceModel> own;
  for (auto& one : resources)
    own.push_back(
      {.Type = static_cast<RewardType>(one.type), .Id = one.id, .Num = one.amount.value_or(0), .ShowableAsOtherResource = true});
  return std::make_shared<Component::OwnResourcesModel>(std::move(own));
}

GiftHallSceneModel::GiftHallSceneModel(uint64_t hallId, const NetworkModel::IGiftHallResponse& reply)
  : HallId(hallId), Bgm(reply.bgm), BgFileName(reply.bgImage), ShareMessage(reply.shareMessage) {
  if (auto& image = reply.charaImageInfo) {
    CharacterImageFileName = image->fileName;
    CharacterPosition = {image->posX, image->posY};
  }
  // Ids that the master doesn't know are skipped, so MessageList holds no null and may end up
  // empty.
  for (auto id : reply.charaVoiceIds)
    if (auto line = CharacterVoiceMaster::GetByPK(id)) MessageList.push_back(line);
  if (reply.giftInfo) PurchaseGiftModel = std::make_shared<PurchaseGiftPopupModel>(*reply.giftInfo, Holdings(reply.ownResources));
}

// MessageList must not be empty; callers ask HasSerif() first. Rates of 0 and 3 go to the weighted
// pick, but if none is above 0 there is nothing to weigh and the first line is taken.
const CharacterVoiceMaster& GiftHallSceneModel::GetRandomMessage() const {
  std::vector<int> rates;
  for (auto line : MessageList) rates.push_back(line->Rate);
  bool isAnyRated = std::ranges::any_of(rates, [](int rate) { return rate > 0; });
  return *MessageList[isAnyRated ? static_cast<size_t>(GameUtility::WeightRandomPickup(rates)) : 0];
}

// ---- what moves

void GiftHallAnimator::OnCreate() {
  for (auto& object : {&crackerAnimationRoot, &giftItemAnimationRoot, &giftItemEffect}) (*object)->SetActive(false);
  screenButton->Host().SetActive(false);
  for (auto& tweens : {&uiTweens, &shareTweens})
    for (auto& tween : *tweens) tween->ResetValue();
}

void GiftHallAnimator::CoverScreen() {
  screenButton->Host().SetActive(true);
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*screenButton);
}

Task<> GiftHallAnimator::PlayUiAnimationAsync() {
  for (auto& tween : uiTweens) tween->PlayAnimation();
  co_await Delay(UiAnimationSeconds);
}

void GiftHallAnimator::PlayShareButtonAnimation() {
  for (auto& tween : shareTweens) tween->PlayAnimation();
}

// Each call counts only taps made while it waits, so one tap ends one step. With 3 seconds begun
// at 10, it ends at 13 or at the tap. The subscription is held in a local because its handler
// writes to another local of this coroutine.
Task<bool> GiftHallAnimator::WaitOrTapAsync(float seconds) {
  bool isTapped = false;
  auto tap = screenButton->Clicked().Subscribe([&] { isTapped = true; });
  double end = Time::ScaledSeconds() + seconds;
  co_await WaitUntil([&] { return isTapped || Time::ScaledSeconds() >= end; });
  co_return isTapped;
}

Task<> GiftHallAnimator::PlayCrackerAnimationAsync() {
  crackerAnimationRoot->SetActive(true);
  SoundManager::Instance().PlaySE("event_fanfare");
  co_await WaitOrTapAsync(CrackerAnimationSeconds);
  crackerAnimationRoot->SetActive(false);
}

Task<> GiftHallAnimator::PlayGiftItemAnimationAsync() {
  giftItemAnimationRoot->SetActive(true);
  // A tap during the first 1.65 seconds skips the effect and its sound as well. Without one, the
  // effect adds up to 0.6 seconds, about 2.25 in all.
  if (!co_await WaitOrTapAsync(ItemAnimationSeconds)) {
    giftItemEffect->SetActive(true);
    SoundManager::Instance().PlaySE("event_item-get");
    co_await WaitOrTapAsync(GiftEffectSeconds);
  }
  giftItemEffect->SetActive(false);
  giftItemAnimationRoot->SetActive(false);
}

Task<> GiftHallAnimator::WaitTapAsync() {
  // An endless wait: only a tap gets past it. After that the cover from CoverScreen is taken away,
  // so the two calls belong together.
  co_await WaitOrTapAsync(std::numeric_limits<float>::infinity());
  ButtonExtensionForAndroidBackButton::UnsetAndroidBackButton(*screenButton);
  screenButton->Host().SetActive(false);
}

// ---- the screen

Task<> GiftHallScene::LoadAsync() {
  auto parameter = SceneManager::Instance().LoadParameter<GiftHallSceneLoadParameter>();
  if (!parameter) throw std::runtime_error("a gift hall needs its number");
  SetModel({parameter->HallId, co_await Ask<NetworkModel::ResGiftHallIndex>({.hallId = parameter->HallId})});
  if (auto& gift = model->PurchaseGiftModel)
    for (auto& icon : giftItemIcons) icon->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(gift->GiftItemIconName));
  co_await ShowIdolAsync();
  giftButton->Clicked().Subscribe(*this, [this] { Forget(GiveAsync()); });
  shareButton->Clicked().Subscribe(*this, [this] { Forget(ShareAsync()); });
  // A tap on the balloon's button and the end of the interval do the same: another line is picked.
  serifBalloon->OnClickedChangeSpeechButton().Merge(serifBalloon->OnIntervalTimeUp()).Subscribe(*this, [this] { SayAnything(); });
}

void GiftHallScene::OnEntered() {
  animator->PlayShareButtonAnimation();
  Forget(animator->PlayUiAnimationAsync());
  SayAnything();
}

// Replaces the cue sheets along with the model, so a sheet that is needed besides those of
// MessageList has to be added after this call.
void GiftHallScene::SetModel(GiftHallSceneModel newModel) {
  model = std::move(newModel);
  cueSheets = {SoundManager::Instance().LoadCueSheet(std::string(CueSheetName))};
  for (auto line : model->MessageList) cueSheets.push_back(CharacterVoiceUseCase::LoadCueSheet(line));
  giftButton->Host().SetActive(model->CanGift());
  shareButton->Host().SetActive(model->CanShare());
}

Task<> GiftHallScene::ShowIdolAsync() {
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(model->CharacterImageFileName);
  auto& place = characterImage->Host();
  // Back to the origin first, because the offset is added below and this runs again after each
  // present: an offset of 50 would otherwise grow to 100.
  place.SetAnchoredPosition(Vec2{});
  characterImage->SetPicture(picture, model->CharacterImageFileName, model->HasSerif() ? model->MessageList.front()->CharacterId : 0);
  characterImage->StandIn(co_await ResourceManager::Instance().LoadTextureAsync(model->BgFileName, {.useDummy = false}), {1, 1, 1, 0.7f});
  characterImage->Get<RawImage>()->SetNativeSize();
  TransformExtension::AddPosition(place, model->CharacterPosition);
}

void GiftHallScene::SayAnything() {
  // The check also guards GetRandomMessage, which can't work on an empty list. Hiding the balloon
  // stops its voice and timer too.
  if (model->HasSerif()) Say(model->GetRandomMessage());
  else serifBalloon->SetActive(false);
}

void GiftHallScene::Say(const CharacterVoiceMaster& line) {
  serifBalloon->SetActive(true);
  serifBalloon->ShowSerif(line.Message, line.FileName);
  characterImage->Speak(line.Message);
}

// ---- a present

Task<> GiftHallScene::GiveAsync() {
  // Keeps the gift button locked for the whole of GiveAsync, so that a second present can't start
  // meanwhile. The destructor unlocks it on every way out, a cancelled popup or an exception
  // included, and checks the button because it may be gone by then.
  struct Busy {
    explicit Busy(Ref<Button> button) : button(std::move(button)) { this->button->SetInteractable(false); }
    ~Busy() {
      if (button) button->SetInteractable(true);
    }
    Ref<Button> button;
  } busy(giftButton);
  auto popup = co_await PopupCreator::CreatePopupAsync<PurchaseGiftPopup>();
  popup->Initialize(model->PurchaseGiftModel);
  if (!co_await popup->ShowAndWaitHidePopupAsync()) co_return;
  auto reply = co_await Ask<NetworkModel::ResGiftHallGift>({.hallId = model->HallId});
  if (reply.acquisition) reply.acquisition->ReceiveData();

  // Locked before the model changes, so that a tap can't replace the thanks;
  // PlayGiftAnimationAsync unlocks it at its end.
  serifBalloon->SetEnabledSpeechButton(false);
  SetModel({model->HallId, reply});
  auto thanks = reply.thanksVoiceId ? CharacterVoiceMaster::GetByPK(*reply.thanksVoiceId) : nullptr;
  // Has to follow SetModel, which starts the list of sheets afresh.
  cueSheets.push_back(CharacterVoiceUseCase::LoadCueSheet(thanks));
  co_await PlayGiftAnimationAsync(thanks);
  std::vector<RewardData> rewards;
  // Unlike in Holdings, a missing amount means one: the reward is there, only its number was left
  // out.
  for (auto& one : reply.rewards) rewards.emplace_back(one.type, one.id, one.amount.value_or(1));
  co_await AcquiredRewardsPopup::ShowAndWaitHideAsync(std::move(rewards), "受け取り結果", "お返しのプレゼントを受け取りました");
  // The model has been the new one since SetModel, but music, background and idol change only now,
  // after the animations and the rewards.
  playBgm();
  co_await renderBackgroundAsync();
  co_await ShowIdolAsync();
  SayAnything();
}

// The tweens turn round after each play, so each group has to play twice to end where it began.
// The UI's second play comes after the last tap. The share button's comes before it if there are
// thanks, so that they can be shared, and after it if not.
Task<> GiftHallScene::PlayGiftAnimationAsync(const CharacterVoiceMaster* thanks) {
  serifBalloon->SetActive(false);
  animator->CoverScreen();
  animator->PlayShareButtonAnimation();
  co_await animator->PlayUiAnimationAsync();
  co_await animator->PlayCrackerAnimationAsync();
  co_await animator->PlayGiftItemAnimationAsync();
  if (thanks) {
    Say(*thanks);
    characterImage->Feel(IdolFeeling::Laugh);
    co_await WaitUntil([] { return !SoundManager::Instance().IsPlayingVoice(); });
    animator->PlayShareButtonAnimation();        // the moment can be kept
    // The voice has ended by now; what counts is that the interval timer started by Say is dropped
    // while the line stays on the screen.
    serifBalloon->StopVoice();
  }
  co_await animator->WaitTapAsync();
  if (!thanks) animator->PlayShareButtonAnimation();
  Forget(animator->PlayUiAnimationAsync());
  serifBalloon->SetEnabledSpeechButton(true);
}

// ---- a picture to show around

Task<> GiftHallScene::ShareAsync() {
  // Hides the listed objects while it lives and shows them again on leaving the scope, even if the
  // capture throws. Objects that have gone in between are passed over.
  struct Hidden {
    explicit Hidden(const std::vector<Ref<Object>>& objects) : objects(objects) { Show(false); }
    ~Hidden() { Show(true); }
    void Show(bool isShown) {
      for (auto& object : objects)
        if (object) object->SetActive(isShown);
    }
    std::vector<Ref<Object>> objects;
    TouchSwipeEffect::Hidden touch{};
  };
  TextureRef screen;
  {
    Hidden hidden(screenshotDisableObjects);
    screen = co_await GameUtility::CaptureScreenAsync();
  }
  co_await SNSManager::SharePictureAsync(model->ShareMessage, EncodePng(*screen->Pixels()));
}

DEFINE_COMPONENT(GiftHallAnimator)
DEFINE_COMPONENT(GiftHallScene)

}
