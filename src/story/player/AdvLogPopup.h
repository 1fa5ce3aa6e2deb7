#pragma once
// The lines so far. The story goes on from the one that is tapped, behind the list.
#include "AdvLog.h"
#include "story/components/CharaManager.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/PopupBase.h"

namespace ovo::Adv {

class AdvLogScrollListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(AdvLogScrollListNode, ScrollListNodeBase)
  FIELD(nodeButton, Ref<Button>);
  FIELD(chara, Ref<Chara>);                      // the face of whoever speaks
  FIELD(charaContainer, Ref<Object>);
  FIELD(charaRectTransform, Ref<Object>);
  FIELD(nameText, Ref<Text>);
  FIELD(noSpeakerNameText, Ref<Text>);
  FIELD(dialogueText, Ref<Text>);
  FIELD(selectedFrameObj, Ref<Object>);
  RECORD_END
public:
  void onCreate() override;
  void UpdateData() override;

private:
  Task<> DrawSpeakerAsync(AdvCharaJsonModel speaker);
  void ShowFrame();
  Task<> drawing;                                // the latest alone
};

class AdvLogPopup : public PopupBase<AdvLogPopup> {
  DECLARE_COMPONENT(AdvLogPopup, PopupBase<AdvLogPopup>)
  FIELD(logScrollList, Ref<ScrollList>);
  FIELD(currentPositionButton, Ref<Button>);
  RECORD_END
public:
  void Initialize(AdvLogModel& model);           // which stays as long as the popup
  Stream<AdvPageJsonModel*> OnPickedUpPage() { return pickedUpPageSubject; }

private:
  Subject<AdvPageJsonModel*> pickedUpPageSubject;
};

}
