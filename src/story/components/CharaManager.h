#pragma once
// Who is on the stage: thirteen places from the left to the right, with an idol or nobody in each.
#include "Screen.h"
#include "device/characters/LivingIdol.h"
#include "engine/anim/Clip.h"

namespace ovo::Adv {

class Chara : public Engine::Component {
  DECLARE_COMPONENT(Chara, Component)
  FIELD(idol, Ref<LivingIdol>);
  FIELD(characterCanvasGroup, Ref<CanvasGroup>);
  FIELD(charaAnimation, Ref<ClipPlayer>);        // "FadeIn" and "FadeOut"
  RECORD_END
public:
  static Task<> InitializeAsync() { return FacePositions::LoadAsync(); }
  void Initialize(bool isLog);                   // isLog: a small picture beside a line
  void SetLayers(std::vector<Ref<Object>> stageLayers) { layers = std::move(stageLayers); }
  Task<> PrepareAsync(const AdvCharaJsonModel* chara);
  void Play(const AdvCharaJsonModel* chara);
  // The middle of her face, from the upper left corner of her picture; x counts to the left, to put her there.
  Vec2 FaceCenterPosition() const { return faceCenterPosition; }
  void SetLoudness(std::function<std::optional<float>()> loudness) { idol->loudness = std::move(loudness); }
  void SetInLight(bool isInLight);               // or a little behind whoever speaks
  void StandIn(const Screen& screen, bool isUnderTrees);
  void ComeNear(float size, float spread, float aside, float rise);  // 1: life-size; `spread` of her place
  float StandsAt() const { return standsAt; }
  bool IsInFront() const { return isInFront; }   // because the page wants it
  void LookAt(std::optional<float> whereX, float eagerness);     // none: at us
  void ShowMood();                               // in how she moves: a jump when she is surprised

private:
  void Compose(const AdvCharaJsonModel& chara);
  void Place(const AdvCharaJsonModel& chara);
  void Fade(const AdvCharaJsonModel& chara);
  std::string bodyFileName, faceFileName;        // of the two pictures
  IdolFeeling mood = IdolFeeling::Calm;
  bool isNewMood = false;
  TextureRef bodyTexture, faceTexture;
  std::vector<Ref<Object>> layers;
  Vec2 faceCenterPosition;
  std::optional<Vec2> place;                     // as the layout says
  float standsAt = 0;
  bool wasSeen = false, isInFront = false;
};

class CharaManager : public ComponentBase {
  DECLARE_COMPONENT(CharaManager, ComponentBase)
  FIELD(charas, std::vector<Ref<Chara>>);
  FIELD(screen, Ref<Screen>);
  FIELD(layers, std::vector<Ref<Object>>);       // by the numbers with which pages move somebody there
  RECORD_END
public:
  // `isTyping`: somebody speaks who has no voice.
  void Initialize(std::function<bool()> isTyping);
  Task<> PrepareAsync(const AdvPageJsonModel& page, AdvOption& option) override;
  void Play(const AdvPageJsonModel& page, AdvOption& option) override;

private:
  std::optional<float> Loudness(size_t slot) const;
  void Frame(bool isSomethingHeldUp, bool hasAnswers);
  void Direct(const AdvPageJsonModel& page);
  std::function<bool()> isTyping;
  std::vector<bool> isSpeaking;
  std::optional<size_t> lastSpeaker;             // none: the player, or nobody
};

}
