// What an event's box still holds.
#include "EventBoxViews.h"
#include "events/core/EventBoxGachaLoadParameter.h"
#include "events/core/top/EventTopReturner.h"
#include "foundation/Hook.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/Format.h"
#include "foundation/text/StringExtension.h"
#include "net/SceneRequest.h"
#include "shop/ResourceOwnNumPresenter.h"
#include "ui/popups/DevuPopupCreator.h"

namespace ovo::Event {

using MessageManager::GetMessage;
using namespace NetworkModel;

// All that is shown comes from the one box member: LoadAsync fills it, Render writes it to the
// views, and ResetAsync updates it and renders again.
class EventBoxGachaScene : public SceneBase {
  COMPONENT(EventBoxGachaScene, SceneBase)
  FIELD(infoView, Ref<EventBoxInfoView>);
  FIELD(targetView, Ref<ResetTargetView>);
  FIELD(loopCount, Ref<Text>);
  FIELD(boxNum, Ref<Text>);
  FIELD(endTime, Ref<Text>);
  FIELD(boxGauge, Ref<Slider>);
  FIELD(consumableEventPoint, Ref<ovo::Component::ResourceOwnNumPresenter>);
  FIELD(resetButton, Ref<Button>);
  FIELD(eventTopReturner, Ref<EventTopReturner>);
  RECORD_END

protected:
  Task<> LoadAsync() override;
  // Empty until LoadAsync has stored the name from the reply.
  std::optional<std::string> bgmByName() const override { return box.BgmName; }
  bool hasCover() const override { return true; }

private:
  void Render();
  Task<> ResetAsync();
  EventBoxModel box;
};

// "EventBoxGacha,Raid,1024": the box of that event.
AT_START {
  ServerCallbackAnalyzer::RegisterScene(Scene::EventBoxGacha, 0, [](ServerCallbackParameter& pieces) {
    // Taken in a statement of its own because the type must leave the queue before the id. As two
    // arguments of one call, their order would not be fixed.
    auto type = StringExtension::ToEnum<OpenEventType>(pieces.Dequeue());
    return std::make_shared<EventBoxGachaLoadParameter>(type, pieces.dequeueInt());
  });
}

Task<> EventBoxGachaScene::LoadAsync() {
  auto given = SceneManager::Instance().LoadParameter<EventBoxGachaLoadParameter>();
  if (!given) throw std::runtime_error("a box was opened without its event");
  auto reply = co_await Ask<ResEventBoxMain>({.eventId = given->EventId});
  // Starts from a fresh model; points and contents are still at their defaults until Update on the
  // next line.
  box = {.EventType = given->EventType, .EventId = given->EventId, .BgmName = reply.eventTopBgm};
  box.Update(reply);
  // Subscribed here and not in Render, which runs again after a reset and would add a second
  // handler.
  resetButton->Clicked().Subscribe(*this, [this] { Forget(ResetAsync()); });
  eventTopReturner->Initialize(static_cast<int32_t>(box.EventId), box.EventType);
  Render();
}

void EventBoxGachaScene::Render() {
  auto& detail = box.BoxDetail;
  infoView->Render(box);
  consumableEventPoint->Render(box.Points());
  // A box need not have a featured prize; its view is then hidden and not rendered.
  targetView->Host().SetActive(detail.marked.has_value());
  if (detail.marked) targetView->Render(RewardData(*detail.marked));
  loopCount->SetText(std::to_string(detail.loop));
  boxNum->SetText(Format("{0}/{1}", detail.currentStock, detail.maxStock));
  // Without an end time the parent goes, and the label with it, so the text set below is not seen.
  endTime->Host().Parent()->SetActive(detail.endTime > 0);
  endTime->SetText(GetMessage(
    "EventPointsEnd"_text, TimeUtility::UnixTimeToDateString(detail.endTime, DateFormatType::WithoutYearAndSecondsAndZeroPadding)));
  // 37 left of 100 fill the gauge to 0.37. A maximum of zero leaves it empty instead of dividing
  // by zero.
  boxGauge->Set(detail.maxStock > 0 ? static_cast<float>(detail.currentStock) / static_cast<float>(detail.maxStock) : 0);
  resetButton->SetInteractable(detail.canReset);
}

Task<> EventBoxGachaScene::ResetAsync() {
  auto reply = co_await EventBoxGachaUseCase::StartResetConnectionAsync(box.EventId);
  if (!reply) co_return;
  box.Update(*reply);
  // Comes before the message, so the refilled box already stands behind the popup.
  Render();
  co_await DevuPopupCreator::OkPopupAsync(MessageID::EventGachaResetResult, GetMessage(MessageID::ButtonLabelConfirm));
}

}
