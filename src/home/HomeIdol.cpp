/*
 * Shows the idol of the home screen and keeps her talking. The presenter waits for her pictures
 * and only then listens for taps. Each speech starts a timer, and its end starts the next speech,
 * by turns as MyPageDefault and MyPageTimer. The timer is kept in simpleTimer: a new speech
 * replaces it and StopVoice() drops it. Two hooks let other code stop her or make her speak, and
 * they do nothing away from the home screen.
 */
#include "HomeIdol.h"
#include "BalloonText.h"
#include "cards/CharacterMaster.h"
#include "device/Hooks.h"
#include "device/sound/SoundManager.h"
#include "foundation/GaussianBlurTexture.h"
#include "foundation/SceneManager.h"
#include "net/messages/Twins.h"
#include "net/TutorialManager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/widgets/DownloadedPictures.h"

void HomeCharacterView::Say(std::string_view message) {
  // Only the balloon gets the text with the line break; the idol is given the message as it came.
  messageText->SetText(WithPause(message));
  idol->Speak(message);
}

Task<> HomeCharacterView::SetCardImageAsync(HomeCharacterModel model) {
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(model.CardFileName);
  // CharacterId must hold a value from here on. The model is a copy, so it lasts through the waits
  // of this coroutine.
  idol->SetPicture(picture, model.CardFileName, *model.CharacterId);
  cardShadow->SetTexture(ovo::GaussianBlurTexture(picture, 150, 1, 4).BluredTexture());
  auto place =
    model.PlaceFileName.empty() ? nullptr : co_await ResourceManager::Instance().LoadTextureAsync(model.PlaceFileName, {.useDummy = false});
  idol->StandIn(place, {1, 1, 1, 0.6f});
  auto character = CharacterMaster::GetByPK(*model.CharacterId);
  // The parent is switched and not just the text, so that what surrounds the name goes as well
  // when the character is unknown.
  nameText->Host().Parent()->SetActive(character);
  if (character) nameText->SetText(character->CharacterName);
  // No dummy is wanted here: without a picture the little figure is hidden.
  auto little = co_await ResourceManager::Instance().LoadTextureAsync(LittleIdolPicture(*model.CharacterId, "happy"), {.useDummy = false});
  littleImage->Host().SetActive(little != nullptr);
  littleImage->SetTexture(little);
  littleImage->Host().SetScale(*model.CharacterId == NetworkModel::Twins ? 0.79f : 1);          // both within the screen
}

Stream<> HomeCharacterView::OnClickChangeSpeechButton() { return changeSpeechButton->Clicked().Merge(idolButton->Clicked()); }

void HomeCharacterView::ShowFeeling(CharacterVoiceType situation) {
  auto& figure = idol->Host();
  auto& sign = feeling->Host();
  // The resting place is read only while the sign is hidden. During the animation it has already
  // drifted by up to 22, and reading it then would let the sign climb with each quick tap.
  if (!sign.IsActiveSelf()) feelingPlace = Vec2(sign.AnchoredPosition());
  // What still runs from an earlier call is ended first, or two animations would pull at the same
  // objects. They may stop halfway, so scale, place and alpha are all set anew.
  Tween::KillAll(figure);
  Tween::KillAll(sign);
  Tween::KillAll(*feeling);
  figure.SetScale(1);
  bool isTap = situation == CharacterVoiceType::MyPageTap;
  // She is pressed down, stretched and let go again within 0.09 + 0.14 + 0.34 = 0.57 seconds. A
  // tap stretches her to 1.024 instead of 1.012.
  Tween::Sequence()
    .Append(Tween::Scale(figure, {1.012f, 0.982f, 1}, 0.09f).SetEase(Ease::OutQuad))
    .Append(Tween::Scale(figure, {0.992f, isTap ? 1.024f : 1.012f, 1}, 0.14f).SetEase(Ease::OutQuad))
    .Append(Tween::Scale(figure, 1, 0.34f).SetEase(Ease::OutBack))
    .SetTarget(figure)
    .SetUnscaled();

  feeling->SetName(isTap ? "heart" : situation == CharacterVoiceType::MyPageTimer ? "note" : "sparkle");
  sign.SetActive(true);
  sign.SetScale(0.2f);
  sign.SetAnchoredPosition(feelingPlace);
  feeling->SetAlpha(1);
  // The sign grows and drifts from the start, and the fade begins at 0.95 seconds and takes 0.35,
  // so it ends together with the drift at 1.3.
  Tween::Sequence()
    .Append(Tween::Scale(sign, 1, 0.32f).SetEase(Ease::OutBack))
    .Join(Tween::Anchored(sign, feelingPlace + Vec2{6, 22}, 1.3f).SetEase(Ease::OutCubic))
    .Insert(0.95f, Tween::Alpha(*feeling, 0, 0.35f))
    .SetTarget(sign)
    .SetUnscaled()
    .OnComplete([&sign, this] {
      sign.SetActive(false);
      sign.SetAnchoredPosition(feelingPlace);
    });
}

Task<> HomeCharacterPresenter::InitializeAsync(HomeCharacterModel model) {
  characterModel = model;
  characterView->SetActive(model.IsShowCharacter);
  characterView->SetActiveSpeechObject(false);
  if (!model.IsShowCharacter) co_return;
  co_await characterView->SetCardImageAsync(model);
  characterView->OnClickChangeSpeechButton().Subscribe(*this, [this] { StartCharacterSpeech(CharacterVoiceType::MyPageTap); });
}

void HomeCharacterPresenter::StartCharacterSpeech(CharacterVoiceType situation) {
  // Returns before the timer is made, so the round of speeches does not go on from here.
  if (TutorialManager::Instance().InTutorial() || !characterModel || !characterModel->IsShowCharacter) return;
  auto voice = characterModel->GetRandomVoiceModel(static_cast<int32_t>(situation));
  // Without IsShowSpeech only the balloon is left out; the voice and the feeling still come.
  bool speaks = characterModel->IsShowSpeech && voice;
  if (speaks) characterView->PlayBalloonAnimation();
  characterView->SetActiveSpeechObject(speaks);
  if (voice) {
    characterView->Say(voice->Message);
    characterView->ShowFeeling(situation);
    SoundManager::Instance().PlayVoice(voice->CueName, 0, {});
  }
  // Started even when no voice was found, so that the other situation gets its turn. A tap begins
  // the interval anew and so puts off the next speech.
  simpleTimer = std::make_unique<SimpleTimer>(HomeCharacterModel::SpeechIntervalSec);
  Forget(SpeakAgainAsync());
}

Task<> HomeCharacterPresenter::SpeakAgainAsync() {
  co_await simpleTimer->StartAndWaitAsync();
  using enum CharacterVoiceType;
  // Only the timer changes the turn; speech from a tap or from the hook leaves it as it was.
  currentVoiceSituationType = currentVoiceSituationType == MyPageDefault ? MyPageTimer : MyPageDefault;
  StartCharacterSpeech(currentVoiceSituationType);
}

void HomeCharacterPresenter::StopVoice() {
  if (!characterModel || !characterModel->IsShowCharacter) return;
  simpleTimer.reset();
  SoundManager::Instance().StopVoice();
}

static HomeCharacterPresenter* PresenterAtHome() {
  // Null in any other scene, so both callers test it before use.
  return SceneManager::Instance().LoadingScene() == Scene::Home ? ObjectWorld::Find<HomeCharacterPresenter>() : nullptr;
}
void HomeCharacterVoiceUseCase::StopVoice() {
  if (auto idol = PresenterAtHome()) idol->StopVoice();
}
void HomeCharacterVoiceUseCase::PlayVoice() {
  if (auto idol = PresenterAtHome()) idol->StartCharacterSpeech(CharacterVoiceType::MyPageTimer);
}

AT_START {
  Hooks::stopHomeVoice = HomeCharacterVoiceUseCase::StopVoice;
  Hooks::playHomeVoice = HomeCharacterVoiceUseCase::PlayVoice;
}

DEFINE_COMPONENT(HomeCharacterView)
DEFINE_COMPONENT(HomeCharacterPresenter)
