#pragma once
// What a roulette gacha has brought so far, as small pictures: on the board beside the wheel, and on the gacha's own screen.
#include "engine/anim/Clip.h"
#include "gacha/BuffMaster.h"
#include "gacha/GachaModel.h"
#include "ui/lists/ScrollList.h"
#include "ui/widgets/Tweeners.h"

namespace ovo::Gacha {

// Tells what the buff does.
Task<> ShowBuffAsync(const BuffMaster* buff);

// A place on the board.
class BuffIconNode : public Engine::Component {
  DECLARE_COMPONENT(BuffIconNode, Engine::Component)
  FIELD(icon, Ref<RawImage>);
  FIELD(empty, Ref<CanvasGroup>);               // in its place until there is one
  FIELD(button, Ref<Button>);
  FIELD(flare, Ref<Object>);
  FIELD(getAnimation, Ref<ClipPlayer>);
  FIELD(tweenAlpha, Ref<TweenerAlpha>);
  RECORD_END
public:
  void OnCreate() override;
  void ChangeData(const BuffMaster* buff, bool isMaxBuff);       // none: an empty place
  void Await();                                 // it is filled next
  Task<> PlayGetEffect(const BuffMaster* buff);

private:
  const BuffMaster* shown = nullptr;
};

struct BuffIconScrollListData : IFlexibleSizeListData {
  BuffIconScrollListData(const BuffMaster* buff, bool isMaxBuff) : Buff(buff), IsMaxBuff(isMaxBuff) {}
  const BuffMaster* Buff;                       // none: an empty place
  bool IsMaxBuff;                               // the board is full
};

class BuffIconScrollListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(BuffIconScrollListNode, ScrollListNodeBase)
  FIELD(view, Ref<BuffIconNode>);
  RECORD_END
public:
  void UpdateData() override;
};

class BuffIconScrollList : public ScrollList {
  DECLARE_COMPONENT(BuffIconScrollList, ScrollList)
  RECORD_END
public:
  void Render(const RouletteBonusInfoModel& bonus);
};

}
