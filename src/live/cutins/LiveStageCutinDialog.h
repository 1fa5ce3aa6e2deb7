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
  Task<> PlayAsync(DialogData data, CancelToken token);
  Task<> StopAsync();                            // at once, and no voice is heard from then on
  bool IsPlaying() const { return isPlaying; }
  void OnDestroy() override { KillTweens(); }

  // How long the two drift: until the last line has been spoken.
  static float DurationOf(std::span<const DialogCharaData> lines);

private:
  Task<> SpeakAsync(size_t line, CancelToken token);
  Task<> FinishAsync(Ref<DialogChara> last);
  void PlayVoice(const DialogCharaData& line);
  void Move(Tween tween) { tweens.push_back(std::move(tween)); }
  void MoveBands(DialogChara& chara, bool isIn, Ease ease);
  void KillTweens();
  std::vector<Tween> tweens;
  std::vector<DialogCharaData> playingCharaDatas;
  size_t playingIndex = 0;
  bool isPlaying = false, isPlayingFinishAnimation = false, canPlayVoice = true;
};

}
