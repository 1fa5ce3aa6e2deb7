#pragma once
// Two idols of the unit talk across the lane: who speaks stands large between bands of her colour, the other one waits.
#include "LiveDialogMaster.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/anim/Tween.h"
#include "engine/scene/graphics/Image.h"
#include "foundation/Basics.h"

namespace LiveStage::Main {

class DialogChara;

struct DialogCharaData {
  int32_t CharacterId = 0;
  std::string VoiceCueName;
  float voiceLength = 0;
  TextureRef CharaSprite, CharaNameSprite;
  Color BackgroundColor, SubColor;
  ::Rarity Rarity = ::Rarity::None;
  Ref<DialogChara> RefChara;                     // set when the dialog starts
};

struct DialogData {
  const LiveDialogMaster* Master = nullptr;
  float LongSlideDuration = 0;
  std::vector<DialogCharaData> CharaDatas;
};

// One of the two. All places are in units of the dialog, which the layout brings to the screen.
class DialogChara : public Component {
  DECLARE_COMPONENT(DialogChara, Component)
public:
  FIELD(SlideParent, Ref<Object>);               // in and out
  FIELD(LongSlideParent, Ref<Object>);           // the slow drift
  FIELD(CharaParent, Ref<Object>);               // large while she speaks
  FIELD(UpperBackground, Ref<Object>);
  FIELD(LowerBackground, Ref<Object>);
  FIELD(charaSprite, Ref<RawImage>);
  FIELD(charaName, Ref<RawImage>);
  FIELD(namePlate, Ref<Object>);
  FIELD(backgrounds, std::vector<Ref<Panel>>);   // in her colour
  FIELD(stripes, std::vector<Ref<Graphic>>);     // in a deeper shade of it
  FIELD(colorLines, std::vector<Ref<Graphic>>);  // the ornament of better cards, by rarity from Gold on
  FIELD(rarityColors, std::vector<Color>);
  FIELD(DefaultParticle, Ref<ParticleSystem>);
  FIELD(KirakiraParticle, Ref<ParticleSystem>);
  FIELD(PaperParticle, Ref<ParticleSystem>);
  RECORD_END
  void Setup(const DialogCharaData& data, float x, float height, float scale, bool isSpeaking);
  void ShowSpeaking(bool isSpeaking);            // with her bands and her name
  void ShowBeside(float side);                   // −1: her place is at the left
  void PlayEffect();                             // each time she begins to speak
};

class LiveStageCutinDialog : public Component {
  DECLARE_COMPONENT(LiveStageCutinDialog, Component)
  FIELD(leftChara, Ref<DialogChara>);
  FIELD(rightChara, Ref<DialogChara>);
  FIELD(blackBackground, Ref<Graphic>);
  RECORD_END
public:
  static constexpr float SlideInDuration = 0.8f, TransitionDuration = 0.8f, AfterVoiceInterval = 0.5f, MinVoiceLength = 2;
  // The data must stay until it is over; that is told unless the dialog is stopped.
  void Play(DialogData& data, std::function<void()> whenOver);
  void Stop();                                   // at once, and no voice is heard from then on
  bool IsPlaying() const { return step != Step::Idle; }
  void OnCreate() override {
    tweens.reserve(64);
    all = Get<CanvasGroup>();                    // found now: no memory is asked for during a song
  }
  void OnUpdate() override;
  void OnDestroy() override { KillTweens(); }

  // How long the two drift: until the last line has been spoken.
  static float DurationOf(std::span<const DialogCharaData> lines);

private:
  Ref<CanvasGroup> all;
  enum class Step { Idle, Changing, Speaking, Leaving };          // Changing: the one who spoke before gives way
  void Go(Step next, float seconds);
  void Speak();
  void Finish();
  void Close();
  void PlayVoice(const DialogCharaData& line);
  void Move(Tween tween) { tweens.push_back(std::move(tween)); }
  void MoveBands(DialogChara& chara, bool isIn, Ease ease);
  void KillTweens();
  std::vector<Tween> tweens;
  std::span<DialogCharaData> playingCharaDatas;
  size_t playingIndex = 0;
  Step step = Step::Idle;
  double due = 0;                                // when the next step follows
  bool canPlayVoice = true;
  std::function<void()> over;
};

}
