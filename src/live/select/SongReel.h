#pragma once
// The songs on a reel: the one in the middle is the chosen one. It follows a finger, the wheel and two arrows, and from 15 songs on it
// has no ends.
#include "ReelMotion.h"
#include "foundation/Basics.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "live/stage/Chart.h"
#include "ui/skin/Icon.h"

class SongReelRow : public Component, public IPointerDown, public IPointerUp {
  DECLARE_COMPONENT(SongReelRow, Component)
  FIELD(face, Ref<Object>);
  FIELD(sleeve, Ref<Object>);                   // empty, where there is no song
  FIELD(jacket, Ref<RawImage>);
  FIELD(title, Ref<Text>);
  FIELD(artist, Ref<Text>);
  FIELD(level, Ref<Text>);
  FIELD(levelPlate, Ref<Graphic>);
  FIELD(clear, Ref<Icon>);
  FIELD(clearText, Ref<Text>);
  FIELD(rewardCount, Ref<Text>);                // still to be won; its parent is the plate
  FIELD(closed, Ref<Object>);
  FIELD(closedSign, Ref<Icon>);
  RECORD_END
public:
  std::optional<int> number;                    // on the reel; none: what it shows is out of date
  void Show(const ChartModel* chart);
  void Place(Vec2 position, float scale);
  void Mark(bool isChosen);
  // A finger that presses it holds the reel.
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;

private:
  int32_t shownMusicId = 0;
};

class SongReel : public Component, public IPointerDown, public IPointerUp, public IDragHandler, public IWheelHandler {
  DECLARE_COMPONENT(SongReel, Component)
  FIELD(rowBase, Ref<SongReelRow>);             // stands in the middle
  FIELD(up, Ref<Button>);
  FIELD(down, Ref<Button>);
  FIELD(empty, Ref<Object>);
  RECORD_END
public:
  // With the chosen one in the middle; -1: none of them can be chosen.
  void Show(std::vector<const ChartModel*> songs, int chosen, bool comesIn);
  void TurnTo(int song, bool isImmediately = false);
  Stream<int> OnTapped() { return tapped; }
  Stream<int> OnTurned() { return turned; }     // by hand: the song on which it will stop
  Stream<> OnStopped() { return stopped; }

  void OnStart() override;
  void OnUpdate() override;
  void OnResize() override { Place(); }
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnDragBegin(const PointerEvent& event) override { OnPointerDown(event); }      // for one that came down on an arrow
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override { OnPointerUp(event); }
  bool OnWheel(Vec2 notches) override;

private:
  bool IsEndless() const { return songs.size() >= 15; }
  bool CanTurn() const;
  int SongOn(int row) const;                    // -1: none
  void Turn(int count);
  void Turned();
  void Put(double row);
  void Place();
  void PlaceRow(int number);
  void MakeRows();

  std::vector<const ChartModel*> songs;
  std::vector<Ref<SongReelRow>> rows;           // number n is shown by the one at n modulo their count
  ReelMotion motion;
  int marked = 0;
  bool hasChosen = false;
  bool isTurning = false;                       // by hand, and has not told that it stopped
  bool isCaught = false;                        // by the latest press while it ran on: that one is no tap
  float wheel = 0;                              // parts of a notch
  float age = 0;                                // since these songs came in
  double lastTick = 0;
  Subject<int> tapped, turned;
  Subject<> stopped;
};
