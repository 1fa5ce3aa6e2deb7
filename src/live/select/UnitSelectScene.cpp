/*
 * Prepares a live: LoadAsync takes the kept choice of song, guest and unit, asks the server for
 * the event and the remaining auto count, then picks the connection that will start the live and
 * builds buttons and unit carousel. Picking a unit goes through OnPickupChange, which stores the
 * choice, recalculates attack and gauge and decides whether start can be pressed. Recommend moves
 * the carousel to the best unit. The vector of units and the carousel nodes share their order, so
 * an index into one is valid for the other.
 */
#include "UnitSelectScene.h"
#include "device/options/OptionManager.h"
#include "events/core/EventDataStore.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/PointerTrigger.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "home/HomeTutorial.h"
#include "live/stage/LiveStageAttackCalculator.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "net/SceneRequest.h"
#include "net/TutorialManager.h"
#include "player/Player.h"
#include "storage/SystemConfigMaster.h"
#include "story/Hooks.h"
#include "storage/resources/ResourceManager.h"
#include "ui/skin/Toast.h"
#include "units/edit/UnitEditLoadParameter.h"

// ---- what it is worth

void ScoreExpectationGauge::Initialize(const LiveStageAttackData& data, const std::array<int32_t, 4>& border) {
  int32_t coefficient = GetValue(ConfigLiveStage::ScoreRankExpectationCoefficient), highest = 0;
  std::array<int32_t, 4> needed{};
  // Turns each border score into the attack it needs, rounded down: with a coefficient of 20, a
  // border of 50,000 needs 2,500. A coefficient of zero or less makes every need 0 instead of
  // dividing by it.
  for (size_t i = 0; i < needed.size(); ++i) highest = std::max(highest, needed[i] = coefficient > 0 ? border[i] / coefficient : 0);
  sRankAtkText->SetText(Format("{0:#,0}", highest));
  // The full length of the gauge stands for the larger of the unit's attack and the highest
  // border, so neither runs past the end.
  int32_t most = std::max(data.GetTotalAtk(), highest);
  constexpr float medal = 19;                   // none covers the one before
  float next = 0;
  for (size_t i = 0; auto& icon : rankBorderIcons) {
    // Each icon stands at its border but at least one medal width after the one before. With
    // widths of 10, 20, 100 and 200 the places are 10, 29, 100 and 200: only the second is pushed.
    float place = std::max(calculateGaugeWidth(needed[i++], most), next);
    icon->SetAnchoredPosition(Vec2{place, icon->AnchoredPosition().y});
    next = place + medal;
  }
  // The three bars lie end to end, each starting where the widths so far add up to. For parts of
  // 1,290, 258 and 129 on a scale of 2,580, the widths are 129, 25.8 and 12.9 and the starts 0,
  // 129 and 154.8.
  float from = 0;
  for (size_t i = 0; int32_t part : {data.Base, data.UnitBonus, data.AuraBonus}) {
    float width = calculateGaugeWidth(part, most);
    Tween::Size(*parameterBars[i], {width, parameterBars[i]->SizeDelta().y}, 0.35f).SetEase(Ease::OutCubic);
    Tween::Anchored(*parameterBars[i], {from, parameterBars[i]->AnchoredPosition().y}, 0.35f).SetEase(Ease::OutCubic);
    parameterTexts[i++]->SetText(Format("{0:#,0}", part));
    from += width;
  }
}

// ---- which one to take

void RecommendModeSelectPanel::Initialize(std::function<void(bool)> onChoose) {
  // The comparison of addresses is made while subscribing, so each handler keeps its own answer
  // and doesn't depend on the loop variable.
  for (auto button : {&eventButton, &normalButton})
    (*button)->Clicked().Subscribe(*this, [this, onChoose, isForEvent = button == &eventButton] {
      SetShown(false);
      onChoose(isForEvent);
    });
  outside->Clicked().Subscribe(*this, [this] { SetShown(false); });
}

// The outside button is tied to the Android back button just while the panel is shown, so both
// close it in the same way.
void RecommendModeSelectPanel::SetShown(bool isShown) {
  Host().SetActive(isShown);
  if (isShown) ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*outside);
  else ButtonExtensionForAndroidBackButton::UnsetAndroidBackButton(*outside);
}

// ---- the scene

static void AskForIdols() { Toast::Show("えんぴつのボタンから、ユニットにアイドルを入れてください", "edit"); }

Task<> LiveStageUnitSelectScene::LoadAsync() {
  auto& player = Player::Instance();
  choice = LiveChoice::WithSong();
  // Checked before anything is built: the code below dereferences the guest, and Recommend
  // dereferences the best of the units, which needs at least one.
  if (!choice.Guest || player.UserUnitList.empty()) throw std::runtime_error("there is no guest or no unit");
  guest.emplace(*choice.Guest);
  chartInfoView->Render(choice.Chart);

  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResLiveStageUnit>(
    {.chartId = choice.Chart.chartId, .guestUserId = guest->UserId()});
  request->DoRetry = true;
  auto reply = co_await Ask(request);
  EventDataStore::Instance().UpdateEventData(reply.eventInfo);
  player.UpdateAutoCount(reply.remainingAutoCount);

  ChooseConnect(reply.eventInfo);
  guestName->SetText(guest->UserName());
  guestIdol->Show(guest->LeaderCardList.empty() ? nullptr : guest->LeaderCardList.front().get());
  for (size_t i = 0; i < guestIcons.size(); ++i)
    guestIcons[i]->SetData(i < guest->LeaderCardList.size() ? guest->LeaderCardList[i] : nullptr, false, choice.Chart.Type());
  if (charisma->Host().IsActiveSelf()) charisma->Initialize();
  using enum ChartCategory;
  auto category = choice.Chart.Category();
  keys->Host().SetActive(category == Normal || category == Limited || category == Tutorial);
  keys->Show(ItemID::MusicKeyId);
  MakeButtons();
  MakeUnits();
  // Who is here for the first time has nothing to choose yet.
  if (TutorialManager::Instance().InTutorial() && start->IsInteractable())
    TutorialPointerManager::Instance().ShowForClickButton(start->Host());
}

void LiveStageUnitSelectScene::OnEntered() {
  if (!start->IsInteractable()) AskForIdols();
}

// Lives of events are paid with what the event gives.
void LiveStageUnitSelectScene::ChooseConnect(const std::optional<NetworkModel::EventInfo>& eventInfo) {
  auto event = eventInfo ? std::make_shared<ovo::Event::EventModel>(*eventInfo) : nullptr;
  // The event connection needs both an event in the reply and a live kind of that event for this
  // chart's category; an ordinary song during an event still goes the normal way. The start
  // button, the practice button and the caption all use whichever is chosen here.
  if (event && EventLiveKind::Find(event->EventType, choice.Chart.Category())) targetConnect = eventConnect;
  else targetConnect = normalConnect;
  targetConnect->Initialize(choice, event);
  targetConnect->OnStarted = [this] {
    auto status = LiveStagePlayStatus::Instance();
    // Without a play status or a leader the picture is left alone, but the start animation runs
    // all the same.
    auto leader = status ? status->LeaderSurfaceCardMaster() : nullptr;
    if (leader) ResourceManager::Instance().LoadTexture(*startLeader, leader->GetStandUpIllustFileName());
    startAnimation->SetActive(true);
  };
  targetConnect->OnGivenBack = [this] { startAnimation->SetActive(false); };
  auto& paid = targetConnect->ResourceConfig();
  startCaption->SetText(Format("{0} {1}", paid.ResourceName, paid.ConsumeNum));
}

void LiveStageUnitSelectScene::MakeUnits() {
  units = Player::Instance().UserUnitList;
  // The nodes are made in this sorted order. OnPickupChange and Recommend look up a position in
  // units and use it for the carousel, so units must not be reordered afterwards.
  std::ranges::sort(units, {}, &Unit::userUnitId);
  auto found = std::ranges::find(units, choice.Unit.userUnitId, &Unit::userUnitId);
  std::vector<CarouselNode*> nodes;
  for (auto& unit : units) {
    auto node = nodeBase->Host().Clone(&carousel->Host())->Get<LiveStageUnitNode>();
    node->Initialize(unit, choice.Chart.Type(), [this, unit] { OnPickupChange(unit); });
    nodes.push_back(node);
  }
  nodeBase->Host().SetActive(false);
  bool isSeveral = units.size() > 1;
  arrowLeft->Host().SetActive(isSeveral);
  arrowRight->Host().SetActive(isSeveral);
  // Starts at the unit chosen before, or at the first one if that unit is no longer in the list.
  carousel->Initialize(
    nodes, found == units.end() ? 0 : static_cast<int>(found - units.begin()), units.size() > 2, Carousel::MoveDir::None);
}

void LiveStageUnitSelectScene::OnPickupChange(const Unit& unit) {
  choice.Unit = unit;
  choice.Keep();
  auto& nodes = carousel->Nodes();
  auto index = static_cast<size_t>(std::ranges::find(units, unit.userUnitId, &Unit::userUnitId) - units.begin());
  // Draws the idols of the picked unit and of its neighbours on both sides, wrapping round. Adding
  // size - 1 steps back by one without going below zero in unsigned numbers: with five nodes,
  // index 0 gives 0, 1 and 4, and index 4 gives 4, 0 and 3. With one or two nodes some are simply
  // shown twice.
  for (size_t i : {index, index + 1, index + nodes.size() - 1}) dynamic_cast<LiveStageUnitNode&>(*nodes[i % nodes.size()]).ShowIdols();
  auto& chart = choice.Chart;
  auto data = LiveStageAttackCalculator::Calculate(unit, chart.Type(), &*guest);
  atk->SetText(Format("{0:#,0}", data.GetTotalAtk()));
  tension->SetText(Format("{0:#,0}", unit.CalculateTension()));
  scoreExpectationGauge->Initialize(data,
    {chart.GetScoreRankBorder(ScoreRank::C), chart.GetScoreRankBorder(ScoreRank::B), chart.GetScoreRankBorder(ScoreRank::A),
      chart.GetScoreRankBorder(ScoreRank::S)});
  // A unit without any attack can't start; OnEntered and the press handler on start then ask for
  // idols.
  start->SetInteractable(data.GetTotalAtk() > 0);
}

// For an event, each card of an idol it is kind to weighs more than any attack.
void LiveStageUnitSelectScene::Recommend(bool isForEvent) {
  // Three bonus cards with an attack of 200,000 are worth 30,200,000 and beat two with 900,000,
  // worth 20,900,000. Attack thus decides between units with equally many such cards. On a full
  // tie max_element keeps the first, which is the unit with the lowest number.
  constexpr int64_t coefficient = 10'000'000;
  auto strength = [&](auto& unit) -> int64_t { return LiveStageAttackCalculator::GetTotalAtk(unit, choice.Chart.Type(), &*guest); };
  auto best = std::ranges::max_element(units, {}, [&](auto& unit) {
    int64_t worth = strength(unit);
    if (isForEvent)
      worth += coefficient * std::ranges::count_if(unit.GetUserCardList(), [](auto& card) {
        auto master = card ? card->CardMaster() : nullptr;
        return master && master->HasPointUpBonus(0);
      });
    return worth;
  });
  auto index = static_cast<int>(best - units.begin());
  // Tests the plain attack, not the worth with its event bonus. The carousel is told to move in
  // every case, even when a message is shown.
  if (strength(*best) == 0) AskForIdols();
  else if (index == carousel->PickupIndex()) Toast::Show("編成ずみのユニットでは、これがいちばんです", "star");
  carousel->MovePickupAt(index);
}

void LiveStageUnitSelectScene::MakeButtons() {
  arrowLeft->Clicked().Subscribe(*this, [this] { carousel->MovePickup(Carousel::MoveDir::Left); });
  arrowRight->Clicked().Subscribe(*this, [this] { carousel->MovePickup(Carousel::MoveDir::Right); });
  for (auto& button : {start, option, unitEdit}) button->Clicked().Subscribe(*this, [] { Hooks::hideTutorialPointer(); });
  // Reads the connection and the unit at the time of the click, so it follows later picks in the
  // carousel.
  start->Clicked().Subscribe(*this, [this] { targetConnect->ConnectLiveStart(choice.Unit); });
  // Listens to the press itself, apart from the click handler above, and speaks up only while
  // start is disabled.
  PointerTrigger::Of(*start).Down.Subscribe(*this, [this] {
    if (!start->IsInteractable()) AskForIdols();
  });
  livePlayPracticeButton->Initialize(choice.Chart);
  livePlayPracticeButton->OnClickPlayButton().Subscribe(
    *this, [this] { Forget(targetConnect->ConnectPracticeLiveStartAsync(choice.Unit)); });
  recommendPanel->Initialize([this](bool isForEvent) { Recommend(isForEvent); });
  recommend->Clicked().Subscribe(*this, [this] {
    // The question is put only if the current event has a live bonus; otherwise the attack alone
    // decides.
    if (OpenEventTypeExtension::HasEventLiveBonus(EventDataStore::Instance().EventType())) recommendPanel->SetShown(true);
    else Recommend(false);
  });
  unitEdit->Clicked().Subscribe(
    *this, [] { SceneManager::Instance().LoadScene(Scene::UnitEdit, std::make_shared<UnitEditLoadParameter>(UnitEditType::Live)); });
  option->Clicked().Subscribe(*this, [this] {
    SceneManager::Instance().LoadScene(Scene::Option,
      std::make_shared<OptionLoadParameter>(OptionCategory::LiveStage, nullptr, OpenEventType::None, choice.Chart.BgmName(), false));
  });
  guestButton->Clicked().Subscribe(*this, [this] { LiveSkillPopup::CreateInstance(guest->LeaderCardList, choice.Chart.Type(), false); });
}

DEFINE_COMPONENT(ScoreExpectationGauge)
DEFINE_COMPONENT(RecommendModeSelectPanel)
DEFINE_COMPONENT(LiveStageUnitSelectScene)
