// After a battle of the race: points, the damage done, and whether that was more than ever before. A rare guest may wait at
// every door that leads out.
#include "DmgraceBattle.h"
#include "battle/result/BattleResultPhase.h"
#include "events/core/encounter/EncounterRareBoss.h"
#include "events/core/top/EventTopReturner.h"
#include "device/characters/StandingIdol.h"
#include "foundation/SceneManager.h"
#include "foundation/text/RichTextExtension.h"
#include "player/Player.h"
#include "storage/resources/ResourceManager.h"
#include "units/Types.h"

namespace ovo::Battle {

// Works in three steps that must keep their order. Read copies what is needed out of the battle's
// answer, InitializeAsync loads the logo whose name Read kept, and ShowAsync plays it all. Points
// is empty until Read has returned true, and ShowAsync reads it without asking.
class DmgraceResultEventPointPresenter : public BattleResultPhaseBase {
  COMPONENT(DmgraceResultEventPointPresenter, BattleResultPhaseBase)
  FIELD(view, Ref<LiveResultViewBase>);
  FIELD(idol, Ref<StandingIdol>);
  FIELD(eventLogo, Ref<RawImage>);
  FIELD(eventLogoTween, Ref<FrameTween>);
  FIELD(eventPointTween, Ref<FrameTween>);
  FIELD(earnedEventPoint, Ref<Text>);
  FIELD(basicEventPoint, Ref<Text>);
  FIELD(buffEventPoint, Ref<Text>);
  FIELD(boostEventPoint, Ref<Text>);
  FIELD(totalEventPoint, Ref<Text>);
  FIELD(damagePanelTween, Ref<FrameTween>);
  FIELD(currentDamage, Ref<Text>);
  FIELD(bossBattleInfoRoot, Ref<Object>);
  FIELD(bossName, Ref<Text>);
  FIELD(bestDamage, Ref<Text>);
  FIELD(newRecordTween, Ref<FrameTween>);
  RECORD_END
public:
  LiveResultViewBase* View() const override { return view.Get(); }

  bool Read(const BattleLoadParameter& battle) override {
    auto race = dynamic_cast<const DmgraceBattleLoadParameter*>(&battle);
    auto reply = race ? race->Result : nullptr;
    // Each part is checked before it is followed, and before any field or text is changed. False
    // tells that there is nothing here to show, as with a battle that is not of the race.
    if (!reply || !reply->totalDamageInfo || !reply->eventInfo || !reply->eventInfo->eventPointInfo) return false;
    auto& damage = *reply->totalDamageInfo;
    current = damage.current;
    // Only a strictly higher damage is a record: 500 after a best of 400 is one, 500 after 500 is
    // not. With no earlier best there is no record either.
    isNewRecord = damage.best && *damage.best < current;
    // On a record the best counts up to the new value, so both numbers end alike. Without an
    // earlier best it is 0, and the next line hides the boss's part.
    best = isNewRecord ? current : damage.best.value_or(0);
    bossBattleInfoRoot->SetActive(damage.best.has_value());
    newRecordTween->Host().SetActive(isNewRecord);
    bossName->SetText(battle.Battle().bossName);
    idol->Show(FaceOf(Player::Instance().GetBattleUnit()).get());
    idol->Feel(battle.IsWin() ? IdolFeeling::Laugh : IdolFeeling::Sad);
    points.emplace(*reply->eventInfo->eventPointInfo);
    logoFile = reply->eventInfo->imgPath;
    return true;
  }
  Task<> InitializeAsync() override { eventLogo->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(logoFile)); }

  Task<> ShowAsync() override {
    using namespace ResultParts;
    SetActiveView(true);
    view->InitializeAnimation();
    // These count up later, so they start from 0 instead of showing a text left from the layout
    // while the panels come in.
    for (auto* text : {&earnedEventPoint, &currentDamage, &bestDamage}) (*text)->SetText("0");
    for (auto [text, value] :
      {std::pair(&basicEventPoint, points->Basic), {&buffEventPoint, points->Buff}, {&boostEventPoint, points->Boost}})
      RichTextExtension::SetText(**text, int64_t{value}, {.hasComma = true});
    // Starts from the total before this battle; further down it climbs to the new one while the
    // earned points count up.
    RichTextExtension::SetText(*totalEventPoint, int64_t{points->PreviousTotal()}, {.hasComma = true});
    // Each WhenAll ends with the slower of its two, so no number starts to count before both
    // panels are in place.
    co_await WhenAll(PlayInAsync(eventLogoTween, source), PlayInAsync(eventPointTween, source));
    co_await WhenAll(CountUpAsync(earnedEventPoint, 0, points->Earned, source),
      CountUpAsync(totalEventPoint, points->PreviousTotal(), points->Total, source));
    co_await PlayInAsync(damagePanelTween, source);
    co_await WhenAll(CountUpAsync(currentDamage, 0, current, source), CountUpAsync(bestDamage, 0, best, source));
    // Comes last, when both damages have finished counting; before that the stamp would give the
    // outcome away.
    if (isNewRecord) co_await PlayInAsync(newRecordTween, source);
  }

private:
  std::optional<Event::EventPointModel> points;
  std::string logoFile;
  int64_t current = 0, best = 0;
  bool isNewRecord = false;
};

// Home, the two continue buttons and the event's top are the ways out, and each first awaits
// MeetRareBossAsync. A new way out has to do the same, or a waiting guest would be passed by.
class DmgraceResultFrontPresenter : public BattleResultFrontBase {
  COMPONENT(DmgraceResultFrontPresenter, BattleResultFrontBase)
  FIELD(rareBossBornTransform, Ref<Object>);
  FIELD(continueButton, Ref<Button>);
  FIELD(fastestContinueButton, Ref<Button>);    // for whoever does not care for the rest
  FIELD(eventTopReturner, Ref<EventTopReturner>);
  RECORD_END
public:
  void Initialize(std::shared_ptr<BattleLoadParameter> newBattle, std::function<void(Command)> onCommand) override {
    // The argument is moved away here, so what follows uses the battle kept by the base.
    BattleResultFrontBase::Initialize(std::move(newBattle), std::move(onCommand));
    auto& event = battle->Response->eventInfo;
    // An answer without an event gives the id 0. The returner gets the meeting as a callback, to
    // be run on its own way out.
    eventTopReturner->Initialize(event ? event->eventId : 0, OpenEventType::Dmgrace, [this] { return MeetRareBossAsync(); });
    for (auto* button : {&continueButton, &fastestContinueButton})
      (*button)->Clicked().Subscribe(*this, [this] { Forget(ContinueAsync()); });
  }

protected:
  void ShowButtons(const BattleResultTransitionModel& transition) override {
    // A lone phase can be first and last at once; then both continue buttons are shown.
    bool isFirst = transition.IsCurrentFirstTransition(), isLast = transition.IsCurrentLastTransition();
    Show(continueButton, isLast);
    Show(fastestContinueButton, isFirst);
    eventTopReturner->Host().SetActive(isLast);
  }
  void LeadHome() override { Forget(LeadHomeAsync()); }

private:
  Task<> LeadHomeAsync() {
    co_await MeetRareBossAsync();
    // The qualified name is needed: a plain LeadHome would come back to the override above and
    // start this over without end.
    BattleResultFrontBase::LeadHome();
  }
  Task<> ContinueAsync() {
    co_await MeetRareBossAsync();
    SceneManager::Instance().Back();
  }

  // Nothing else answers until the next screen is there, or did not come.
  Task<> MeetRareBossAsync() {
    auto race = std::dynamic_pointer_cast<DmgraceBattleLoadParameter>(battle);
    // Without a guest this returns at once and leaves the buttons alone, so the callers simply go
    // on.
    if (!race || !race->Result || !race->Result->rareBossInfo) co_return;
    underButtons->SetInteractable(false);
    // Set before the meeting starts, so that a load given up on the way finds it in place. It
    // clears the guest away and gives the buttons back. The screen itself may be gone by then,
    // hence the Ref that is tested first.
    SceneManager::Instance().OnAbortLoad([self = Ref(this)] {
      if (!self) return;
      self->rareBossBornTransform->DestroyChildren();
      self->underButtons->SetInteractable(true);
    });
    co_await EncounterRareBoss::PlayAsync(
      Event::RareBossInfoModel(*race->Result->rareBossInfo, OpenEventType::Dmgrace), *rareBossBornTransform, true);
  }
};

}
