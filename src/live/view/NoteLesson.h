#pragma once
// The first song shows what each kind of note wants, by a picture and a word, while the first of them is on its way.
#include "engine/scene/text/Text.h"
#include "foundation/SceneBase.h"
#include "live/stage/Play.h"
#include "ui/skin/Icon.h"

ENUMERATION(NoteKind, int32_t, Tap, Skill, Long, Flick, Slide, Sky, Count)

// A piece of the lane where such a note comes down again and again, and a finger does what it wants.
class NotePicture : public Graphic {
  DECLARE_COMPONENT(NotePicture, Graphic)
  FIELD(finger, Ref<Icon>);
  RECORD_END
public:
  void Show(NoteKind value);
  void OnCreate() override;
  void OnAnimate() override;
  void Draw(DrawBuffer& buffer, const Placement& at, float opacity) override;

private:
  float SideAt(float moment) const;
  MaterialRef noteLook, ribbonLook;
  NoteKind kind = NoteKind::Tap;
  float time = 0;
};

class NoteLesson : public TutorialActionBase {
  DECLARE_COMPONENT(NoteLesson, TutorialActionBase)
  FIELD(card, Ref<CanvasGroup>);
  FIELD(picture, Ref<NotePicture>);
  FIELD(title, Ref<Text>);
  FIELD(text, Ref<Text>);
  FIELD(praise, Ref<Object>);
  RECORD_END
public:
  Task<> SetActionAsync() override;
  void OnUpdate() override;

private:
  static std::optional<NoteKind> KindOf(const NoteBase& note);
  std::optional<NoteKind> ComingUp();
  void Show(std::optional<NoteKind> kind);
  void OnJudged(const Live::Play::Judged& judged);
  Live::Play* play = nullptr;
  std::array<bool, static_cast<size_t>(NoteKind::Count)> isKnown{};
  std::optional<NoteKind> shown;
  size_t next = 0;                               // among the notes of the song
  float praiseEnds = 0;
};
