#include "CharaManager.h"
#include "device/sound/SoundManager.h"
#include "engine/anim/Tween.h"
#include "engine/core/Random.h"
#include "foundation/ScreenUtility.h"
#include "foundation/text/StringExtension.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Adv {

static bool IsSomebody(const AdvCharaJsonModel* chara) { return chara && !StringExtension::IsNullOrWhiteSpace(chara->FileName); }

// ---- one place

void Chara::Initialize(bool isLog) {
  auto image = idol->Get<RawImage>();
  image->SetMaterial(std::make_shared<Material>("Idol/Alive"));
  image->GetMaterial()->SetFloat("_IsLog", isLog);
  image->GetMaterial()->SetFloat("_Phase", Random::Shared().Range(0.f, 30.f));       // no two breathe alike
}

static Task<TextureRef> LoadPartAsync(std::string picture) { return ResourceManager::Instance().LoadTextureAsync(picture + ".png.enc"); }

// Pictures that stay from page to page are not loaded again.
Task<> Chara::PrepareAsync(const AdvCharaJsonModel* chara) {
  if (!IsSomebody(chara)) co_return;
  auto body = chara->BodyFileName(), face = chara->HasFace() ? chara->FaceFileName() : "";
  if (bodyFileName != body || !bodyTexture) {
    bodyTexture = co_await LoadPartAsync(body);
    bodyFileName = body;
  }
  if (faceFileName != face) {
    faceTexture = face.empty() ? nullptr : co_await LoadPartAsync(face);
    faceFileName = face;
  }
  charaAnimation->Stop();
}

void Chara::Play(const AdvCharaJsonModel* chara) {
  wasSeen = Host().IsActiveSelf();
  Host().SetActive(IsSomebody(chara) && bodyTexture);
  if (!Host().IsActiveSelf()) return;
  Compose(*chara);
  Place(*chara);
  Fade(*chara);
}

void Chara::Compose(const AdvCharaJsonModel& chara) {
  auto plain = bodyFileName.substr(0, bodyFileName.find('-'));  // in each posture she has the same faces
  idol->SetPicture(bodyTexture, plain, plain);
  auto number = chara.HasFace() ? StringExtension::ToInt(chara.FileName.substr(bodyFileName.size() + 1)) : 1;
  auto feeling = [](int32_t face) {
    return EnumOf<IdolFeeling>().NameOf(face).empty() ? IdolFeeling::Calm : static_cast<IdolFeeling>(face);
  };
  auto newMood = feeling(number.value_or(1));
  isNewMood = std::exchange(mood, newMood) != newMood;
  idol->Feel(mood, chara.Mouth ? feeling(chara.Mouth) : mood);
  if (faceTexture) {
    idol->SetFace(faceTexture);
    auto scale = idol->Host().Scale();
    if (auto place = FacePositions::Find(plain))
      faceCenterPosition = {-(place->x + static_cast<float>(faceTexture->Width() / 2)) * scale.x,
        (place->y + static_cast<float>(faceTexture->Height() / 2)) * scale.y};
  }
  auto image = idol->Get<RawImage>();
  image->GetMaterial()->SetFloat("_IsShadow", chara.ShadowFlag());
  image->GetMaterial()->SetFloat("_IsNoise", chara.NoiseFlag());
  image->SetNativeSize();
}

void Chara::Place(const AdvCharaJsonModel& chara) {
  auto& view = Host();
  isInFront = chara.IsFront || chara.Layer != 0;
  if (chara.Layer > 0 && chara.Layer < std::ssize(layers)) {
    auto& layer = *layers[chara.Layer];
    if (view.Parent() != &layer) view.SetParent(&layer, KeepWorldPlacement);
    view.MoveLast();
  } else if (chara.Layer == 0 && chara.IsFront) view.MoveLast();
}

void Chara::Fade(const AdvCharaJsonModel& chara) {
  auto play = [this](std::string_view clip, float speed) {
    if (!(speed > 0) || !charaAnimation->Has(clip)) return false;
    charaAnimation->SetSpeed(charaAnimation->Find(clip), speed);
    charaAnimation->Play(clip);
    return true;
  };
  if (!play("FadeIn", chara.FadeInSpeed) && !play("FadeOut", chara.FadeOutSpeed)) characterCanvasGroup->SetAlpha(1);
}

void Chara::SetInLight(bool isInLight) {
  auto image = idol->Get<RawImage>();
  Color color = isInLight ? Color() : Color::Hex(0xeee8f4);
  Tween::KillAll(*image);
  if (Host().IsActive()) Tween::Color(*image, color, 0.2f);
  else image->SetColor(color);
}

void Chara::StandIn(const Screen& screen, bool isUnderTrees) {
  idol->Get<RawImage>()->GetMaterial()->SetFloat("_Leaves", isUnderTrees);
  idol->StandIn(screen.Place(), screen.Light(), standsAt / ScreenConst::FullBackgroundSize.x);
}

// Faces are at the height of the player's eyes, however near, or above it; below them there is room for what hands do.
void Chara::ComeNear(float size, float spread, float aside, float rise) {
  auto& view = Host();
  if (!place) place = view.AnchoredPosition();
  constexpr float eyes = 204, face = 252;        // below the upper edge of the screen, and of her picture
  constexpr float screen = 640, picture = 852;
  rise = std::min(rise, eyes + (picture - face) * size - screen);        // or one would see where her picture ends
  Vec2 to{place->x * spread + aside, place->y + face * size - eyes + rise};
  standsAt = to.x;
  Tween::KillAll(view);
  if (wasSeen) {
    Tween::Scale(view, size, 0.45f).SetEase(Ease::OutCubic);
    Tween::Anchored(view, to, 0.45f).SetEase(Ease::OutCubic);
  } else {
    view.SetScale({size, size, 1});
    view.SetAnchoredPosition(to);
  }
}

// Her mood is in it too: heads hang when people are sad, and tilt when they laugh.
void Chara::LookAt(std::optional<float> whereX, float eagerness) {
  using enum IdolFeeling;
  static const std::map<IdolFeeling, Vec2> moods{{Smile, {1, 0.045f}}, {Laugh, {5, 0.08f}}, {Shy, {-8, 0.07f}}, {Angry, {-5, -0.02f}},
    {Sad, {-12, 0.05f}}, {Surprised, {7, -0.04f}}, {Wink, {2, 0.09f}}};
  auto held = moods.find(mood);
  Vec2 own = held == moods.end() ? Vec2{} : held->second;
  float way = whereX ? std::clamp((*whereX - standsAt) / 260, -1.f, 1.f) * eagerness : 0,
        side = way < 0 || (way == 0 && standsAt > 0) ? -1.f : 1.f;
  idol->Look({way * 27, own.x, own.y * side}, !wasSeen);
}

void Chara::ShowMood() {
  using enum IdolFeeling;
  static const std::map<IdolFeeling, float> heights{{Surprised, 22}, {Laugh, 13}, {Wink, 10}, {Angry, 9}, {Smile, 6}, {Shy, -7}, {Sad, -9}};
  auto height = heights.find(mood);
  if (!isNewMood || height == heights.end() || charaAnimation->IsPlaying()) return;
  auto& body = idol->Host();
  Tween::KillAll(body);
  body.SetAnchoredPosition(Vec2{});
  Tween::Sequence()
    .Append(Tween::Anchored(body, Vec2{0, height->second}, 0.12f).SetEase(Ease::OutQuad))
    .Append(Tween::Anchored(body, Vec2{}, height->second > 0 ? 0.2f : 0.5f).SetEase(height->second > 0 ? Ease::InQuad : Ease::InOutSine))
    .SetTarget(body);
}

// ---- all of them

void CharaManager::Initialize(std::function<bool()> typing) {
  isTyping = std::move(typing);
  isSpeaking.resize(charas.size());
  for (size_t slot = 0; slot < charas.size(); ++slot) {
    charas[slot]->Initialize(false);
    charas[slot]->SetLayers(layers);
    charas[slot]->SetLoudness([this, slot] { return Loudness(slot); });
  }
}

// Without a voice her lips move along with the text.
std::optional<float> CharaManager::Loudness(size_t slot) const {
  if (!isSpeaking[slot]) return std::nullopt;
  auto& sound = SoundManager::Instance();
  if (sound.IsPlayingVoice()) return sound.VoiceLevel();
  if (!isTyping()) return std::nullopt;
  auto time = static_cast<float>(Time::Seconds());
  return 0.32f + 0.3f * std::sin(time * 19) + 0.16f * std::sin(time * 7.3f);
}

Task<> CharaManager::PrepareAsync(const AdvPageJsonModel& page, AdvOption& option) {
  for (size_t slot = 0; slot < charas.size(); ++slot) co_await charas[slot]->PrepareAsync(page.Chara(slot));
}

void CharaManager::Play(const AdvPageJsonModel& page, AdvOption& option) {
  for (size_t slot = 0; slot < charas.size(); ++slot) {
    auto chara = page.Chara(slot);
    isSpeaking[slot] = chara && chara->IsSpeaker;
    charas[slot]->Play(chara);
  }
  bool somebodySpeaks = page.Speaker() != nullptr;
  for (size_t slot = 0; slot < charas.size(); ++slot) {
    if (isSpeaking[slot]) charas[slot]->ShowMood();        // first: it ends whatever else changes on her
    charas[slot]->SetInLight(isSpeaking[slot] || !somebodySpeaks);
  }
  Frame(page.Item.has_value(), !page.Choices.empty());
  bool isUnderTrees = page.Filter && page.Filter->Name == "adv_petals";       // where else would they fall from
  for (auto& chara : charas)
    if (chara->Host().IsActiveSelf()) chara->StandIn(*screen, isUnderTrees);
  Direct(page);
}

// Whoever listens looks at her who speaks, and she at the one who spoke before. When we speak they look at us, but every other one at her
// neighbour: what does she say to that? Whoever waits for our answer looks at us.
void CharaManager::Direct(const AdvPageJsonModel& page) {
  auto speaking = std::ranges::find(isSpeaking, true);
  auto speaker = speaking == isSpeaking.end() ? std::nullopt : std::optional(static_cast<size_t>(speaking - isSpeaking.begin()));
  bool isSomebodyHere = false;
  std::optional<size_t> neighbour;
  for (size_t slot = 0; slot < charas.size(); ++slot) {
    auto& chara = *charas[slot];
    if (!chara.Host().IsActiveSelf()) continue;
    isSomebodyHere = true;
    auto other = slot == speaker ? lastSpeaker : speaker ? speaker : neighbour;
    neighbour = neighbour ? std::nullopt : std::optional(slot);
    bool isOther = other && other != slot && charas[*other]->Host().IsActiveSelf() && page.Choices.empty();
    chara.LookAt(isOther ? std::optional(charas[*other]->StandsAt()) : std::nullopt, slot == speaker ? 0.8f : 1);
  }
  if (speaker != lastSpeaker && page.HasSeenText()) lastSpeaker = speaker;
  screen->Follow(speaker ? charas[*speaker]->StandsAt() : 0, isSomebodyHere);
}

// As a film would: one alone is seen from near, a group from further off and a little from above, in two rows, so that it has depth and
// neighbours' heads are not level. Whoever speaks takes a step forward. Nobody is cut by the edges. What is held up in the middle leaves
// room for one beside it, answers at the right for all who wait for them, closer together: there the step would hide her neighbour.
void CharaManager::Frame(bool isSomethingHeldUp, bool hasAnswers) {
  constexpr float sizes[]{1.22f, 1.22f, 1.09f, 1.08f, 1.02f, 0.96f};
  std::vector<size_t> seen;
  for (size_t slot = 0; slot < charas.size(); ++slot)
    if (charas[slot]->Host().IsActiveSelf()) seen.push_back(slot);
  auto count = seen.size();
  auto size = sizes[std::min(count, std::size(sizes) - 1)];
  if (hasAnswers && count > 2) size *= 0.84f;
  float room = hasAnswers ? 0.66f : 1, aside = hasAnswers ? -205.f : count == 1 && isSomethingHeldUp ? -340.f : 0;
  bool isFrontTaken = std::ranges::any_of(seen, [&](size_t slot) { return charas[slot]->IsInFront(); });
  float middle = static_cast<float>(count - 1) / 2, gap = count == 2 ? 250.f : count == 3 ? 172.f : 144;
  for (size_t number = 0; number < count; ++number) {
    auto& chara = *charas[seen[number]];
    bool stepsForward = isSpeaking[seen[number]] && !(hasAnswers && count > 2);
    bool isBehind = count > 2 && number % 2 > 0 && !chara.IsInFront() && !stepsForward;
    float step = (isBehind ? 0.87f : 1) * (count > 1 && stepsForward ? 1.04f : 1);
    float rise = isBehind ? 30 : count > 2 ? -14 : 0;
    // Groups stand more evenly than they were placed.
    chara.ComeNear(size * step, (count > 1 ? 0.4f : 0.92f) * room, aside + (static_cast<float>(number) - middle) * gap * room, rise);
    if (isBehind) chara.Host().MoveFirst();
    if (stepsForward && (!isFrontTaken || chara.IsInFront())) chara.Host().MoveLast();
  }
}

DEFINE_COMPONENT(Chara)
DEFINE_COMPONENT(CharaManager)

}
