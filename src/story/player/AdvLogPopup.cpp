/*
 * Fills a list with the lines of the story so far and reports the page behind a tapped one. A node
 * writes its id into the context shared with the list and then invokes the shared event; the nodes
 * answer by redrawing their frames, the popup by publishing the page. Ids serve as positions in
 * the list that Initialize took from the model.
 */
#include "AdvLogPopup.h"

namespace ovo::Adv {

void AdvLogScrollListNode::onCreate() {
  chara->Initialize(true);
  chara->SetLoudness([]() -> std::optional<float> { return std::nullopt; });
  Context->OnPickupChanged.Add([this](int) { ShowFrame(); });
  nodeButton->Clicked().Subscribe(*this, [this] {
    Context->PickupedDataId = DataId;
    Context->OnPickupChanged.Invoke(DataId);
  });
}

void AdvLogScrollListNode::ShowFrame() { selectedFrameObj->SetActive(Context->PickupedDataId == DataId); }

void AdvLogScrollListNode::UpdateData() {
  auto line = Data<AdvLogListData>();
  if (!line) return;
  auto& page = line->Page;
  auto speaker = page.Speaker();
  charaContainer->SetActive(speaker);
  nameText->Host().SetActive(speaker);
  noSpeakerNameText->Host().SetActive(!speaker);
  nameText->SetText(page.TextArea->Name);
  noSpeakerNameText->SetText(page.TextArea->Name);
  dialogueText->SetText(page.TextArea->Dialogue);
  drawing = speaker ? DrawSpeakerAsync(*speaker) : Task<>();
  ShowFrame();
}

Task<> AdvLogScrollListNode::DrawSpeakerAsync(AdvCharaJsonModel speaker) {
  // The speaker is a copy held by this coroutine, so these changes do not reach the story's own
  // page. With no fade the face stands at once.
  speaker.FadeInSpeed = speaker.FadeOutSpeed = 0;
  speaker.Layer = 0;
  chara->Host().SetActive(false);
  co_await chara->PrepareAsync(&speaker);
  chara->Play(&speaker);
  charaRectTransform->SetAnchoredPosition(chara->FaceCenterPosition());
}

void AdvLogPopup::Initialize(AdvLogModel& model) {
  auto list = model.ViewableLogList();
  // Set before the nodes are made, because each compares its own id with it when it draws its
  // frame.
  logScrollList->context().PickupedDataId = model.CurrentPickupId();
  logScrollList->MakeList(list, model.CurrentPickupId());
  logScrollList->context().OnPickupChanged.Add([this, list](int line) {
    // The handler keeps the list it captured; an id outside it publishes nothing.
    if (line >= 0 && line < std::ssize(list)) pickedUpPageSubject.Publish(&list[line]->Page);
  });
  currentPositionButton->Clicked().Subscribe(*this, [this, &model] {
    if (auto& current = model.CurrentLogData()) pickedUpPageSubject.Publish(&current->Page);
    Forget(HideAsync());
  });
}

DEFINE_COMPONENT(AdvLogScrollListNode)
DEFINE_COMPONENT(AdvLogPopup)

}
