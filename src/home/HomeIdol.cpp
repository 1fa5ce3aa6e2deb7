#include "HomeIdol.h"
#include "cards/CharacterMaster.h"
#include "device/Hooks.h"
#include "device/sound/SoundManager.h"
#include "engine/draw/Shader.h"
#include "foundation/GaussianBlurTexture.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "net/TutorialManager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/widgets/SmallWidgets.h"

// What she throws behind herself.
static Engine::Shader shade("Home/Shade", R"(
uniform float _Time;
vec4 Shade() {
  float lean = Wave(_Time * 0.62) * 0.6 + Wave(_Time * 0.41 + 1.3) * 0.4, height = uv.y;
  return tint * Surface(uv - vec2(0.0068 * lean * height * height, 0.0)).a;
})");

// The little one beside the live button hops to a beat that only she hears.
static Engine::Shader hop("Home/Hop", R"(
uniform float _Time;
vec4 Shade() {
  float beat = fract(_Time * 0.9), up = beat < 0.4 ? sin(beat / 0.4 * 3.14159) : 0.0;
  float squash = beat < 0.4 ? 1.0 : 1.0 + 0.05 * exp(-(beat - 0.4) * 14.0);
  vec2 at = vec2((uv.x - 0.5) * 1.12 / squash + 0.5, 1.0 - (1.0 - uv.y) * 1.12 * squash + 0.07 * up);
  return Surface(at) * step(at.y, 1.0) * step(0.0, at.y) * tint;
})");

// ---- the idol

// A line that is too long for one row goes on after a pause in what she says.
static std::string WithPause(std::string_view message, size_t rowLength = 15) {
  std::vector<size_t> letters;
  for (size_t at = 0; at < message.size(); ++at)
    if ((message[at] & 0xc0) != 0x80) letters.push_back(at);
  letters.push_back(message.size());
  size_t count = letters.size() - 1, best = 0;
  if (count <= rowLength || message.find('\n') != message.npos) return std::string(message);
  auto distance = [&](size_t at) { return at > count / 2 ? at - count / 2 : count / 2 - at; };
  for (size_t i = 1; i < count; ++i) {
    auto before = message.substr(letters[i - 1], letters[i] - letters[i - 1]),
         after = message.substr(letters[i], letters[i + 1] - letters[i]);
    auto isPause = [](std::string_view letter) {
      return letter == "！" || letter == "？" || letter == "。" || letter == "、" || letter == "…" || letter == "　";
    };
    if (isPause(before) && !isPause(after) && after != "」" && (!best || distance(i) < distance(best))) best = i;
  }
  if (!best || best > rowLength + 1 || count - best > rowLength + 1) return std::string(message);
  return std::string(message.substr(0, letters[best])) + "\n" + std::string(message.substr(letters[best]));
}

void HomeCharacterView::Say(std::string_view message) {
  messageText->SetText(WithPause(message));
  idol->Speak(message);
}

Task<> HomeCharacterView::SetCardImageAsync(HomeCharacterModel model) {
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(model.CardFileName);
  idol->SetPicture(picture, model.CardFileName, *model.CharacterId);
  cardShadow->SetTexture(ovo::GaussianBlurTexture(picture, 150, 1, 4).BluredTexture());
  auto place =
    model.PlaceFileName.empty() ? nullptr : co_await ResourceManager::Instance().LoadTextureAsync(model.PlaceFileName, 1, true, false);
  idol->StandIn(place, {1, 1, 1, 0.6f});
  auto character = CharacterMaster::GetByPK(*model.CharacterId);
  nameText->Host().Parent()->SetActive(character);
  if (character) nameText->SetText(character->CharacterName);
  auto little = co_await ResourceManager::Instance().LoadTextureAsync(LittleIdolPicture(*model.CharacterId, "happy"), 1, true, false);
  littleImage->Host().SetActive(little != nullptr);
  littleImage->SetTexture(little);
}

Stream<> HomeCharacterView::OnClickChangeSpeechButton() { return changeSpeechButton->Clicked().Merge(idolButton->Clicked()); }

void HomeCharacterView::ShowFeeling(CharacterVoiceType situation) {
  auto& figure = idol->Host();
  auto& sign = feeling->Host();
  if (!sign.IsActiveSelf()) feelingPlace = Vec2(sign.AnchoredPosition());
  Tween::KillAll(figure);
  Tween::KillAll(sign);
  Tween::KillAll(*feeling);
  figure.SetScale(1);
  bool isTap = situation == CharacterVoiceType::MyPageTap;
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
  if (TutorialManager::Instance().InTutorial() || !characterModel || !characterModel->IsShowCharacter) return;
  auto voice = characterModel->GetRandomVoiceModel(static_cast<int32_t>(situation));
  bool speaks = characterModel->IsShowSpeech && voice;
  if (speaks) characterView->PlayBalloonAnimation();
  characterView->SetActiveSpeechObject(speaks);
  if (voice) {
    characterView->Say(voice->Message);
    characterView->ShowFeeling(situation);
    SoundManager::Instance().PlayVoice(voice->CueName, 0, {});
  }
  simpleTimer = std::make_unique<SimpleTimer>(HomeCharacterModel::SpeechIntervalSec);
  Forget(SpeakAgainAsync());
}

Task<> HomeCharacterPresenter::SpeakAgainAsync() {
  co_await simpleTimer->StartAndWaitAsync();
  using enum CharacterVoiceType;
  currentVoiceSituationType = currentVoiceSituationType == MyPageDefault ? MyPageTimer : MyPageDefault;
  StartCharacterSpeech(currentVoiceSituationType);
}

void HomeCharacterPresenter::StopVoice() {
  if (!characterModel || !characterModel->IsShowCharacter) return;
  simpleTimer.reset();
  SoundManager::Instance().StopVoice();
}

static HomeCharacterPresenter* PresenterAtHome() {
  return SceneManager::Instance().LoadingScene() == Scene::Home ? ObjectWorld::Find<HomeCharacterPresenter>() : nullptr;
}
void HomeCharacterVoiceUseCase::StopVoice() {
  if (auto idol = PresenterAtHome()) idol->StopVoice();
}
void HomeCharacterVoiceUseCase::PlayVoice() {
  if (auto idol = PresenterAtHome()) idol->StartCharacterSpeech(CharacterVoiceType::MyPageTimer);
}

// ---- what lies behind her

HomeBackgroundModel::HomeBackgroundModel(const ovo::Home::BackgroundInfoModel& info) : IsShowIllust(info.IllustInfo.has_value()) {
  auto fileOf = [](int32_t id) { return BackgroundMaster::GetFileName(static_cast<BackgroundId>(id)); };
  if (info.IllustInfo) {
    IsShowCover = info.IllustInfo->IsShowIllustCover;
    if (info.IllustInfo->IllustId) BackgroundFileName = fileOf(*info.IllustInfo->IllustId);
  } else if (info.CharaInfo) {
    IsShowCover = info.CharaInfo->IsShowCover;
    BackgroundFileName = fileOf(info.CharaInfo->BackgroundId);
  }
}

void HomeBackgroundView::Initialize(const HomeBackgroundModel& model) {
  coverObject->SetActive(model.IsShowCover);
  holoConObject->SetActive(model.IsShowCover && !model.IsShowIllust);
  if (model.IsShowIllust) commonBackgroundView->softness = 0;      // nobody stands before it
}

Task<> HomeBackgroundView::SetBackgroundImageAsync(HomeBackgroundModel model) {
  co_await commonBackgroundView->RenderAsync(model.BackgroundFileName, 1, false);
}

Task<> HomeBackgroundPresenter::InitializeAsync(std::optional<ovo::Home::BackgroundInfoModel> info) {
  if (!info) co_return;
  HomeBackgroundModel model(*info);
  backgroundView->Initialize(model);
  co_await backgroundView->SetBackgroundImageAsync(model);
}

// ---- the balloon alone

void CharacterSerifBalloon::ShowSerif(std::string_view message, std::string_view cueName) {
  StopVoice();
  messageText->SetText(WithPause(message));
  tweenerScale->PlayAnimation();
  if (!cueName.empty()) SoundManager::Instance().PlayVoice(cueName, 0, {});
  timer = std::make_unique<SimpleTimer>(IntervalSecond);
  Forget(WaitIntervalAsync());
}

Task<> CharacterSerifBalloon::WaitIntervalAsync() {
  co_await timer->StartAndWaitAsync();
  intervalTimeUp.Publish();
}

void CharacterSerifBalloon::StopVoice() {
  timer.reset();
  SoundManager::Instance().StopVoice();
}

void CharacterSerifBalloon::SetActive(bool isActive) {
  if (!isActive) StopVoice();
  Host().SetActive(isActive);
}

Stream<> CharacterSerifBalloon::OnClickedChangeSpeechButton() { return changeSpeechButton->Clicked(); }

AT_START {
  Hooks::stopHomeVoice = HomeCharacterVoiceUseCase::StopVoice;
  Hooks::playHomeVoice = HomeCharacterVoiceUseCase::PlayVoice;
}

DEFINE_COMPONENT(HomeCharacterView)
DEFINE_COMPONENT(HomeCharacterPresenter)
DEFINE_COMPONENT(HomeBackgroundView)
DEFINE_COMPONENT(HomeBackgroundPresenter)
DEFINE_COMPONENT(CharacterSerifBalloon)
