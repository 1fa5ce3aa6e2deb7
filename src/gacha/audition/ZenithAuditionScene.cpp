/*
 * Runs the show of a draw as a chain of coroutines: LoadAsync dresses the scene, OpenAsync starts
 * the first intro clip, and the end or the skipping of the intro starts PlayCardsAsync. Beside it
 * LoadPortraitsAsync loads a few cards ahead. The two meet in currentIndex, which lets the loader
 * go on, and in portraits, where a card waits until its own is marked as loaded.
 */
#include "ZenithAuditionScene.h"
#include "device/characters/LivingIdol.h"
#include "device/sound/SoundManager.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/GameUtility.h"
#include "foundation/TaskExtensions.h"
#include "storage/crypt/Manager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/widgets/DownloadedPictures.h"
#include <map>

namespace ovo::Gacha {

constexpr size_t lettersInGroup = 11;
constexpr float figureHeight = 852, eyesInFace = 88;

// ---- signs

bool ZenithAuditionScene::existEvolvableCard(const std::vector<GachaResultGetCardModel>& cards, const Owned& before) {
  std::map<int64_t, int> drawn;
  for (auto& card : cards) ++drawn[card.RewardData.Id];
  return std::ranges::any_of(drawn, [&](auto& group) {
    auto [id, count] = group;
    auto owned = std::ranges::count_if(before, [id](auto& card) { return card->UserCardModel().CardId == id; });
    // At most one copy owned before, and two or more with the draw: one owned and one drawn pass,
    // two owned never do.
    return owned <= 1 && count + owned > 1 && EvolutionMaster::CanEvolveCard(static_cast<int32_t>(id)) &&
      !UserAcquiredCardModelService::IsAcquiredEvolvedCard(id);
  });
}

bool ZenithAuditionScene::existManyRareCards(const std::vector<GachaResultGetCardModel>& cards) {
  constexpr double many = 0.3636363744735718;   // a hair above four of eleven
  int score = 0;
  for (auto& card : cards) {
    auto rarity = card.Master->Rarity();
    // Integer division lets values share a score in pairs: 5 and 6 give 1, 7 and 8 give 2.
    score += rarity >= Rarity::Gold && rarity <= Rarity::PlatinumS ? (static_cast<int>(rarity) - 3) / 2 : 0;
  }
  // Four points in eleven cards give 0.36363636 and just miss the mark; five reach it.
  return static_cast<double>(score) / static_cast<double>(cards.size()) >= many;
}

// ---- figures in the light

void AuditionFigures::Place(const ZenithAuditionCharacterStandupIllustParam& param, float textureScale) {
  auto names = param.CharacterFileNameList;
  // Who stands where changes from show to show, but the places come from the seed and stay the
  // same.
  Random::Shared().Shuffle(names);
  Random places(static_cast<uint64_t>(param.Seed));
  int rows = static_cast<int>(names.size()), columns = std::max(param.GridColumn, 1);
  for (int row = 0; row < rows; ++row) {
    // Each stands in the middle of a cell of her own row, on the left and on the right by turns.
    auto column = static_cast<float>(places.Range(int64_t{0}, int64_t{columns})) + 0.5f;
    float x = std::lerp(param.MinCharaPosX, param.MaxCharaPosX, column / static_cast<float>(columns));
    float z = std::lerp(param.MinCharaPosZ, param.MaxCharaPosZ, (static_cast<float>(row) + 0.5f) / static_cast<float>(rows));
    auto image = charaBase->Host().Clone(&Host())->Get<RawImage>();
    // With z growing from row to row, the farther figure has to be drawn earlier, so she goes
    // first among her siblings as well as in the list.
    image->Host().MoveFirst();
    figures.insert(figures.begin(), {image, row % 2 ? x : -x, z});
    Forget(LoadAsync(image, names[row], textureScale));
  }
}

Task<> AuditionFigures::LoadAsync(Ref<RawImage> image, std::string fileName, float scale) {
  auto texture = co_await ResourceManager::Instance().LoadPassingTextureAsync(std::move(fileName), scale);
  image->SetTexture(std::move(texture));
  image->Host().SetActive(true);
}

void AuditionFigures::OnLateUpdate() {
  constexpr float focus = 620, nearest = 130, haze = 3200, eyeHeight = 150;
  for (auto& figure : figures) {
    float depth = figure.z + focus - travelled;
    bool isAhead = depth > nearest;
    // Size is 1 at the focus and halves at twice the distance: at depth 1240 a figure with x 200
    // stands at 100. The lower bound keeps the division away from zero once the eye has passed
    // her.
    float size = focus / std::max(depth, nearest);
    figure.image->Host().SetLocalPosition({figure.x * size, -eyeHeight * size, 0});
    figure.image->Host().SetScale(size);
    auto color = Lerp(nearColor, farColor, std::clamp(depth / haze, 0.f, 1.f));
    figure.image->SetColor(color.WithAlpha(isAhead ? std::clamp((depth - nearest) / 160, 0.f, 1.f) : 0));
  }
}

// ---- before the cards

Task<> ZenithAuditionScene::LoadAsync() {
  // What follows needs at least one card: PrepareMessages subtracts one from the count and takes
  // the first message.
  if (LeadOnWhenEmpty()) co_return;
  constexpr float evolvableIncidence = 0.25f, manyRareIncidence = 0.25f;
  if (GameUtility::DrawLots(evolvableIncidence)) didarovAnimation->SetActive(existEvolvableCard(Cards(), param->UserCardBeforeGacha));
  if (GameUtility::DrawLots(manyRareIncidence)) iconAnimation->SetActive(existManyRareCards(Cards()));
  PrepareIntro();
  CastShadows();
  PrepareMessages();
  skipButton->Clicked().Subscribe(*this, [this] {
    finish();
    SoundManager::Instance().PlaySE(SE::ButtonTap, {.stopPrev = true});     // nothing of the show is heard any longer
  });
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*skipButton);
  mailAnimationManager->Initialize();
  co_await ImageReplacer::ReplaceAllAsync(this);
}

// SkipIntroAsync fires the same events by hand, so what has to happen after the intro belongs in
// these callbacks, whether it is watched or skipped.
void ZenithAuditionScene::PrepareIntro() {
  introAnimations.at(LogoAnimation)->OnFinish.Add([] { SoundManager::Instance().PlayBGM(BgmID::ZenithAudition); }, this);
  introAnimations.at(IdolsAnimation)->OnFinish.Add([this] { EndIntro(); }, this);
}

void ZenithAuditionScene::CastShadows() {
  auto& idols = param->ResultModel->DrawGachaModel.Idols;
  if (idols.empty()) return;
  for (size_t i = 0; i < shadows.size(); ++i) {
    shadows[i]->SetActive(i < idols.size());
    if (i < idols.size()) shadows[i]->GetBelow<ImageReplacer>(InactiveToo)->SetFileName(fmt::format("adv_chara_{:03}_03.png", idols[i]));
  }
}

// One message for three cards. They have come in all evening.
void ZenithAuditionScene::PrepareMessages() {
  constexpr size_t most = 6, inDisplay = 3;
  constexpr int minutes = 600;
  constexpr float left = 50, top = -120, step = -105;
  std::vector<int64_t> times;
  // Rounds up: 1 to 3 cards give one message, 11 give 10 / 3 + 1 = 4, and six is the limit.
  for (size_t i = 0; i < std::min((Cards().size() - 1) / 3 + 1, most); ++i)
    times.push_back(Random::Shared().Range(int64_t{0}, int64_t{minutes}));
  std::ranges::sort(times);
  std::vector<Ref<AnimationCallback>> messages;
  for (size_t i = 0; i < times.size(); ++i) {
    auto message = mailBase->Host().Clone(mailDisplays.at(i / inDisplay).Get())->Get<AnimationCallback>();
    message->Host().SetAnchoredPosition(Vec2{left, top + step * static_cast<float>(i % inDisplay)});
    message->Host().FindChild("Mail/Time")->Get<Text>()->Append(fmt::format("p.m. {:02}:{:02}", times[i] / 60, times[i] % 60));
    messages.push_back(message);
  }
  // Each message switches on its successor by its own trigger; only the first needs the desk's
  // task, and the last has nobody to call.
  for (size_t i = 0; i + 1 < messages.size(); ++i)
    messages[i]->OnTrigger.Add([next = messages[i + 1]] { next->Host().SetActive(true); }, this);
  mailDisplays.at(1)->Parent()->SetActive(messages.size() > inDisplay);      // the other phone
  auto& desk = *introAnimations.at(DeskAnimation);
  if (messages.size() < inDisplay) desk.Get<ClipPlayer>()->SetSpeed(1.35f);        // little to see, no reason to wait
  desk.AddTask([first = messages.front()] { first->Host().SetActive(true); });
  // Until this task has run, OnUpdate ignores taps, so the intro can't be skipped before the desk.
  desk.AddTask([this] { canSkipIntro = true; });
}

Task<> ZenithAuditionScene::OpenAsync() {
  auto& resources = ResourceManager::Instance();
  if (auto who = co_await resources.LoadJsonAsync<ZenithAuditionCharacterStandupIllustParam>("gacha_chara_default.json.enc"))
    figures->Place(*who, param->ResultModel->IntroCharaTextureScale);
  if (auto offsets = co_await resources.LoadJsonAsync<ZenithAuditionCharacterOffset>("gacha_card_offset.json.enc"))
    characterOffsetData = std::move(*offsets);
  if (auto& logo = param->ResultModel->DrawGachaModel.LogoImageName; !logo.empty()) {
    otherLogo->SetTexture(co_await resources.LoadTextureAsync(logo));
    otherLogo->Host().SetActive(true);
    zenithLogo->SetActive(false);
  }
  // Has to be done before the portraits start, as they look up their faces with
  // FacePositions::Find.
  co_await FacePositions::LoadAsync();
  loading = LoadPortraitsAsync();
  SoundManager::Instance().StopBGM();
  introAnimations.at(LogoAnimation)->Host().SetActive(true);
}

void ZenithAuditionScene::OnUpdate() {
  GachaSceneBase::OnUpdate();
  if (canSkipIntro && TaskExtensions::WasTapped()) opening = SkipIntroAsync();
}

Task<> ZenithAuditionScene::SkipIntroAsync() {
  // Cleared before the first wait, or another tap during the fade would start the skip again.
  canSkipIntro = false;
  SoundManager::Instance().StopSE();
  introSkipFadeOut->Host().SetActive(true);
  co_await introSkipFadeOut->PlayAnimation();
  for (auto& animation : introAnimations) animation->OnFinish.Invoke();
}

void ZenithAuditionScene::EndIntro() {
  canSkipIntro = false;
  // A skip and the clip's own end can both arrive here; the second must not start the cards again.
  if (show.IsRunning()) return;
  afterTitleActivateObject->SetActive(true);
  introRoot->SetActive(false);
  show = PlayCardsAsync();
}

// ---- card by card

Task<AuditionPortrait> ZenithAuditionScene::LoadPortraitAsync(const CardMaster* card) {
  auto& resources = ResourceManager::Instance();
  AuditionPortrait portrait{.figureFile = card->GetStandUpIllustFileName()};
  // The key is the file name up to its first dot. For a face at y 100 the eyes come to 852 - 100 -
  // 88 = 664, measured from the other end of the figure.
  if (auto face = FacePositions::Find(portrait.figureFile.substr(0, portrait.figureFile.find('.'))))
    portrait.eyes = figureHeight - face->y - eyesInFace;
  portrait.figure = co_await resources.LoadPassingTextureAsync(portrait.figureFile, param->ResultModel->StandUpTextureScale);
  char metal = CardRarityExtention::IsBirthdayColor(card->Rarity()) ? 'P' : NameOf(card->Rarity()).front();
  portrait.name = co_await resources.LoadPassingTextureAsync(fmt::format("Gacha_CharaName_{}_{:03}.png.enc", metal, card->CharacterId));
  if (card->HasSign()) portrait.sign = co_await resources.LoadPassingTextureAsync(Autograph::FileNameOf(card->CharacterId));
  portrait.isLoaded = true;
  co_return portrait;
}

Task<> ZenithAuditionScene::LoadPortraitsAsync() {
  constexpr size_t ahead = 3;
  // Gets its full size at once, because PlayAuditionAnimation looks into the slot of a card that
  // may not have loaded yet.
  portraits.resize(Cards().size());
  for (size_t i = 0; i < portraits.size(); ++i) {
    // While card 0 is on, 0 to 2 may load; 3 waits until currentIndex is 1.
    co_await WaitUntil([this, i] { return i < currentIndex + ahead; });
    portraits[i] = co_await LoadPortraitAsync(Cards()[i].Master);
  }
}

Task<> ZenithAuditionScene::PlayCardsAsync() {
  for (; currentIndex < Cards().size(); ++currentIndex) co_await PlayAuditionAnimation(currentIndex);
  finish();
}

Task<> ZenithAuditionScene::PlayAuditionAnimation(size_t index) {
  constexpr float afterOrder = 0.7f;
  auto& card = Cards()[index];
  auto& mails = *mailAnimationManager;
  mails.SetActive(true);
  if (index % lettersInGroup == 0) {
    // Of 25 cards the groups begin at 0, 11 and 22; the last has 3, and 22 + 3 == 25 marks it as
    // the last.
    auto count = std::min(lettersInGroup, Cards().size() - index);
    co_await mails.PlayOrderAnimation(std::span(Cards()).subspan(index, count), index + count == Cards().size(),
      static_cast<int>(index / lettersInGroup), param->ResultModel->IgnoreRaisingEffect());
    co_await Delay(afterOrder);
  }
  // The last entry whose lowestRarity the card reaches wins, so animeDic has to be sorted upwards;
  // the first serves when none fits.
  auto cutin = animeDic.front();
  for (auto& other : animeDic)
    if (other->lowestRarity <= card.Master->Rarity()) cutin = other;
  co_await mails.PlayOpenAnimation(card, index, cutin->HasSpecialPerformance());
  co_await WaitUntil([this, index] { return portraits[index].isLoaded; });
  mails.SetActive(false);

  Vec2 offset;
  auto& offsets = characterOffsetData.OffsetList;
  if (auto own = std::ranges::find(offsets, card.Master->CardId, &CharacterOffset::CardId); own != offsets.end())
    offset = {own->OffsetX, own->OffsetY};
  // Moves the portrait out and leaves an empty one, so the scene doesn't hold the textures of
  // idols already introduced.
  co_await cutin->Introduce(card, std::exchange(portraits[index], {}), offset, mails.IsAuto());
  // Done while the row is hidden: when it comes back for the next card, this letter shows whom it
  // brought.
  mails.SetMailCharacterImage(card, index);
}

void ZenithAuditionScene::onFinish() {
  canSkipIntro = false;
  opening = {};
  loading = {};
  show = {};
  SoundManager::Instance().StopFadeRoutine();
  finishFade->SetActive(true);
  GachaSceneBase::onFinish();
}

}

DEFINE_COMPONENT(ovo::Gacha::AuditionFigures)
DEFINE_COMPONENT(ovo::Gacha::ZenithAuditionScene)
