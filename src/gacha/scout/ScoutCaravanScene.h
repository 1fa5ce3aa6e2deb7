#pragma once
// A walk through the neighbourhood at night: one card after the other is turned over and joins those below. The last one stays.
#include "engine/anim/Clip.h"
#include "gacha/GachaSceneBase.h"
#include "ui/widgets/Hoverer.h"

namespace ovo::Gacha {

class ScoutCaravanScene : public GachaSceneBase {
  DECLARE_COMPONENT(ScoutCaravanScene, GachaSceneBase)
  FIELD(first, Ref<ClipPlayer>);                // the title
  FIELD(backCard, Ref<ClipPlayer>);             // face down: "First" with a drum roll, then "Next"
  FIELD(backImage, Ref<RawImage>);
  FIELD(show, Ref<ClipPlayer>);                 // turned over: "Plain" or "Rare"
  FIELD(showImage, Ref<CardImage>);
  FIELD(frame, Ref<Panel>);
  FIELD(star, Ref<Object>);                     // behind a rare one
  FIELD(hoverer, Ref<Hoverer>);
  FIELD(cardBase, Ref<CardImage>);              // one that has been seen
  FIELD(places, Ref<Object>);                   // where they go, from left to right
  RECORD_END
public:
  void OnUpdate() override;

protected:
  BackgroundId backgroundId() const override { return BackgroundId::Audition; }
  Task<> LoadAsync() override;
  void OnEntered() override;
  void onFinish() override;

private:
  Task<> PlayAsync();
  Task<> TurnOverAsync();
  void ShowCard();
  Tween FlyOut();
  void Skip();
  Task<> run;
  bool isStart = false;
};

}
