#pragma once
// The lane with everything on it, drawn as the rules of the live hold it: no note is an object of its own, so a frame costs
// what is in view and nothing is made while somebody plays.
#include "engine/scene/graphics/Canvas.h"
#include "live/stage/Play.h"

class LaneView : public Engine::Drawable {
  DECLARE_COMPONENT(LaneView, Drawable)
public:
  FIELD(lineColor, Engine::Color) = Engine::Color::Hex(0xff5fb0);     // the light of the lane
  FIELD(laneAlpha, float) = 0.85f;
  FIELD(isWhite, bool) = false;
  RECORD_END

  // Until the play is gone: give it none then.
  void Follow(const Live::Play* value);
  void SetBeat(float value) { beat = value; }
  void Hit(const NoteBase& note, Evaluation evaluation);
  // It comes up before the first note, and sinks when nothing is left to hit: then the stage is seen whole.
  void SetHidden(bool value) { lifted = value ? 0 : 1; }
  void Rise(float delay);
  void Sink();
  static Engine::Color ColorOf(NoteType type);

  void OnCreate() override;
  void OnAnimate() override;
  void Draw(Engine::DrawList& list) override;
  void OnDestroy() override;

private:
  struct Burst {
    float x = 0, y = 0, width = 0, age = 10;
    uint32_t seed = 0;
    Engine::Color color;
    Evaluation evaluation{};
    NoteType type{};
    int32_t size = 1;
    bool leavesCopy = false;
  };
  float NoteScale() const;                       // as the player likes it
  void DrawLane(Engine::DrawList& list);
  void DrawRibbon(Engine::DrawBuffer& buffer, const NoteBase& note);
  void DrawNote(Engine::DrawBuffer& buffer, const NoteBase& note);
  void DrawHead(
    Engine::DrawBuffer& buffer, NoteType type, float lane, float y, float scale, float size, float stretch, float lit, float alpha);
  void DrawCurtain(Engine::DrawBuffer& buffer, const NoteBase& note);
  void DrawBursts(Engine::DrawList& list);
  void DrawSparks(Engine::DrawBuffer& buffer, const Burst& burst);

  const Live::Play* play = nullptr;
  Engine::MaterialRef floorLook, noteLook, ribbonLook, curtainLook, burstLook, sparkLook, holdLook, lineLook, touchLook, triggerLook;
  std::array<float, LiveStage::Main::InputManagerBase::LaneNum> touched{};    // light of each lane, fading
  std::array<Burst, 24> bursts;
  size_t nextBurst = 0;
  float beat = 0, wide = 0;
  float lifted = 1, lift = 0, untilLift = 0;     // how far it is up, its way within a second
  float sunk = 0;                                // so far below its place
};
