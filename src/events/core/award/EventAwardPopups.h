#pragma once
// What is chosen beside a list of awards: the song or boss that it is about, and the place to jump to.
#include "EventAwardCategory.h"
#include "engine/scene/graphics/Image.h"
#include "ui/lists/GridScrollList.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/PopupBase.h"
#include "ui/widgets/LoopTexts.h"

namespace ovo::Event {

class RankingTargetNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(RankingTargetNode, ScrollListNodeBase)
  FIELD(musicJacket, Ref<RawImage>);
  FIELD(medleyJackets, std::vector<Ref<RawImage>>);            // as many as a medley has songs
  FIELD(rareBossImage, Ref<RawImage>);
  FIELD(nameText, Ref<LoopRichText>);
  FIELD(difficultyText, Ref<Text>);
  RECORD_END
public:
  void UpdateData() override;

private:
  void ShowPicture(Ref<RawImage> image, std::string fileName);  // without one the place is empty
  Task<> LoadPictureAsync(Ref<RawImage> image, std::string fileName);
  int request = 0;
};

// Its value: the number of the chosen one; -1 for none.
class RankingTargetPopup : public ValuePopupBase<RankingTargetPopup, int> {
  DECLARE_COMPONENT(RankingTargetPopup, ValuePopupBase<RankingTargetPopup, int>)
  FIELD(titleText, Ref<Text>);
  FIELD(scrollList, Ref<GridScrollList>);
  RECORD_END
public:
  void Initialize(const EventStanding& standing);

protected:
  int cancelValue() const override { return -1; }
};

class RankingBorderNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(RankingBorderNode, ScrollListNodeBase)
  FIELD(rankText, Ref<Text>);
  FIELD(borderText, Ref<Text>);
  RECORD_END
public:
  void UpdateData() override;
};

// Its value: what to ask for then; none when it is closed.
class RankingJumpPopup : public ValuePopupBase<RankingJumpPopup, std::optional<EventRankingOptionModel>> {
  DECLARE_COMPONENT(RankingJumpPopup, ValuePopupBase<RankingJumpPopup, std::optional<EventRankingOptionModel>>)
  FIELD(friendRankingButton, Ref<Button>);
  FIELD(scrollList, Ref<ovo::ScrollList>);
  RECORD_END
public:
  void Initialize(const EventAwardScrollListModel& shown);
};

}
