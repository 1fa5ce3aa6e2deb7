// A raid's board: a way of squares on which each step costs charisma, and behind some of which a boss waits.
#include "Raid.h"
#include "RaidBoardWay.h"
#include "RaidBossAppearAnimation.h"
#include "battle/prebattle/ItemBoostGauge.h"
#include "events/core/EventDataStore.h"
#include "events/core/top/EventTopReturner.h"
#include "foundation/InputBlocker.h"
#include "foundation/NewReturner.h"
#include "foundation/SceneManager.h"
#include "map/MapMasters.h"
#include "net/SceneRequest.h"
#include "net/messages/Refusals.h"
#include "player/Player.h"
#include "storage/Session.h"
#include "storage/resources/ResourceManager.h"
#include "story/data/ScenarioMasters.h"
#include "story/player/AdvUseCase.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/widgets/Ticker.h"

namespace Raids {

using namespace ovo::Event::Raid;
using NetworkModel::ResRaidBoard, NetworkModel::ResRaidBoardNextStep;

// Shows one board and walks it step by step. The server decides where a step leads; the scene
// sends the present square, checks the answer, and only then moves the figure and plays what lies
// on the new square.
class RaidBoardScene : public SceneBase {
  COMPONENT(RaidBoardScene, SceneBase)
  FIELD(titleText, Ref<Text>);
  FIELD(episodeName, Ref<Text>);
  FIELD(characterName, Ref<Text>);
  FIELD(characterImage, Ref<RawImage>);
  FIELD(frontImage, Ref<RawImage>);
  FIELD(returner, Ref<NewReturner>);
  FIELD(eventTopReturner, Ref<EventTopReturner>);
  FIELD(raidGaugePresenter, Ref<ovo::Component::ItemBoostGaugePresenter>);
  FIELD(requestButton, Ref<Button>);
  FIELD(raidInfoButton, Ref<Button>);
  FIELD(discoveryNum, Ref<Text>);
  FIELD(battleNum, Ref<Text>);
  FIELD(way, Ref<RaidBoardWay>);
  FIELD(nextButton, Ref<Button>);
  FIELD(charismaPointText, Ref<Text>);
  FIELD(goalAnimation, Ref<Object>);
  FIELD(bossAnimation, Ref<RaidBossAppearAnimation>);
  RECORD_END
  BgmID bgm() const override { return BgmID::Raid; }
  bool hasTriangles() const override { return false; }
  // Filled by ShowHeaderAsync from the board's city, thus not before LoadAsync has got that far.
  std::optional<std::string> backgroundByFileName() const override { return backgroundFileName; }

  Task<> LoadAsync() override {
    auto given = SceneManager::Instance().LoadParameter<ScoutBoardLoadParameter>();
    // A board that was handed over wins over the remembered one. With neither, or with an id that
    // no master knows, board stays null and the scene leaves for the map without asking the
    // server.
    auto parameter = given ? std::make_shared<RaidBoardLoadParameter>(given->BoardId) : RaidBoardLoadParameter::LoadLastParameter();
    board = parameter ? RaidBoardMaster::GetByPK(parameter->BoardId) : nullptr;
    auto reply = board ? co_await EnterAsync() : std::nullopt;
    if (!reply) co_return LeaveForMap();
    // Remembered only after the server has let the player in, so that a closed board is not what
    // the map leads to next time.
    parameter->Save();
    returner->SetBackActionFix(LeaveForMap);
    co_await ShowHeaderAsync();
    Count(*reply, reply->maxDiscoverCount, reply->maxBattleCount);
    requestButton->Clicked().Subscribe(*this, [] { GoToBossList(RaidBossCategory::Help); });
    raidInfoButton->Clicked().Subscribe(*this, [] { GoToBossList(); });
    nextButton->Clicked().Subscribe(*this, [this] { Forget(StepAsync()); });
    charismaPointText->SetText(MessageManager::GetMessage(MessageID::ScoutNextButtonCharismaLabel, board->UseCharisma));
    // Without a user board in the reply the way starts from a default one.
    way->Initialize(*board, reply->userBoard.value_or(NetworkModel::UserBoard{}));
    nextButton->Host().SetActive(way->Next());
  }

  // None when it is closed by now.
  Task<std::optional<ResRaidBoard>> EnterAsync() {
    auto request = Orrery::Network::ApiClient::Instance().MakeRequest<ResRaidBoard>({.boardId = board->BoardId});
    // Shared between this coroutine and the handler, which sets it while the coroutine is
    // suspended in ConnectAsync.
    auto isClosed = std::make_shared<bool>(false);
    // The handler takes a plain pointer to the request, since it is kept by that request; an
    // owning one could make the two hold each other alive.
    request->OnRefusal([isClosed, request = request.get()](const Orrery::Network::Error& error) {
      *isClosed = error.errorCode == NetworkModel::NotPlayAreaErrorCode;
      if (!*isClosed) request->ShowError(error);
    });
    auto [isError, reply] = co_await request->ConnectAsync();
    // Three outcomes: success returns the reply, a closed board returns none and LoadAsync leaves
    // for the map, and any other failure breaks off the loading with an exception.
    if (isError && !*isClosed) throw Orrery::Network::CompleteException{};
    co_return std::move(reply);
  }
  static void LeaveForMap() {
    // Without this the map would find the remembered board in its LoadAsync and redirect straight
    // back here.
    RaidBoardLoadParameter::Delete();
    auto& scenes = SceneManager::Instance();
    // LoadAsync can call this while the scene is still loading; then the running load is
    // redirected. From the back button or after the goal, an ordinary return is enough.
    if (scenes.IsLoadingScene()) scenes.Redirect(Scene::ScoutSelect, {}, {.forceReload = true});
    else ReturnTo(Scene::ScoutSelect);
  }

  // Not a coroutine itself: texts and images are set at once when it is called, and only the
  // gauge's task is handed to the caller to wait for.
  Task<> ShowHeaderAsync() {
    titleText->SetText(MessageManager::GetMessage(MessageID::RaidBoardHeaderTitle, board->Title));
    episodeName->SetText(board->Subtitle);
    characterName->SetText(board->CharaName);
    auto& resources = ResourceManager::Instance();
    resources.LoadTexture(*characterImage, board->GetCharaImageName());
    if (auto city = CityMaster::GetByPK(board->CityId)) {
      backgroundFileName = city->GetBgName(false);
      resources.LoadTexture(*frontImage, city->GetBgName(true));
    }
    eventTopReturner->Initialize(EventDataStore::Instance().EventId(), OpenEventType::Raid);
    return raidGaugePresenter->InitializeAsync(ItemID::RaidBoostItem);
  }

  // ---- bosses that are about

  void Count(const auto& reply, int64_t newMaxDiscoverCount, int64_t newMaxBattleCount) {
    // Takes the reply of entering as well as that of a step, which share the fields read below.
    // The two limits come separately: LoadAsync passes them from its reply, StepAsync passes back
    // the ones kept here.
    maxDiscoverCount = newMaxDiscoverCount;
    maxBattleCount = newMaxBattleCount;
    isBossLimit = reply.isBossLimit;
    discoveryNum->SetText(CountOf(reply.nowDiscoverCount, maxDiscoverCount));
    battleNum->SetText(CountOf(reply.nowBattleCount, maxBattleCount));
    requestButton->Host().SetActive(reply.hasRequest);
  }

  // ---- one step. Next is dead until all of it is over.

  struct Walking {
    // Lock for the length of a step. As a local of StepAsync it also covers the awaited
    // ArriveAsync, and its destructor frees the button on each early return and on an exception.
    explicit Walking(RaidBoardScene& scene) : self(&scene) { Set(true); }
    ~Walking() { Set(false); }
    void Set(bool isWalking) const {
      // A step can outlast the scene, so the reference is looked at again each time before it is
      // used.
      if (!self) return;
      self->isWalking = isWalking;
      if (self->nextButton) self->nextButton->SetInteractable(!isWalking);     // the scene may be ending
    }
    Ref<RaidBoardScene> self;
  };
  Task<> StepAsync() {
    if (isWalking || !way->Next()) co_return;
    Walking once(*this);
    // The question comes only if the next square holds a boss and the limit is reached. It is
    // asked before charisma is checked and before the server is told, so declining costs nothing.
    if (way->Next()->Kind() == RaidSquareMaster::Kind::RaidBattle && isBossLimit && !co_await AskNextStepAsync()) co_return;
    if (!co_await raidGaugePresenter->CheckEnoughCpResourceAsync(board->UseCharisma)) co_return;
    // userSquareId is the square she stands on now, not the one she wants; the new one is read
    // from the reply.
    auto request = Orrery::Network::ApiClient::Instance().MakeRequest<ResRaidBoardNextStep>(
      {.boardId = board->BoardId, .pageId = board->PageId, .userSquareId = way->At().master->SquareNo});
    auto isRefused = std::make_shared<bool>(false);
    request->OnRefusal([isRefused](const Orrery::Network::Error&) { *isRefused = true; });             // the board is read anew instead
    auto [isError, reply] = co_await request->ConnectAsync();
    if (isError && !*isRefused) co_return;      // told already
    // A refusal, an illegal step, or a square that this way does not have means that client and
    // server disagree. Nothing of such a reply is applied; the board is loaded again. Has must be
    // asked before WalkAsync is sent to that square.
    if (isError || !reply || reply->isIllegal || !reply->userBoard || !way->Has(reply->userBoard->userSquareId))
      co_return co_await ReloadAsync();
    if (reply->userStatus) Player::Instance().CopyUserStatus(*reply->userStatus);
    Count(*reply, maxDiscoverCount, maxBattleCount);
    // Kept for the map, whose GreetAsync takes it and plays the animation of the rare area.
    Session::Set(SessionKey::RaidOpenRareArea, reply->openRareArea);
    co_await raidGaugePresenter->InitializeAsync(ItemID::RaidBoostItem);
    co_await ArriveAsync(std::move(*reply));
  }
  Task<> ArriveAsync(ResRaidBoardNextStep reply) {
    // The order is what the player sees: walk, then gift or episode, then the square counts as
    // reached. Only after Reach is it known whether there is a next square for the button.
    co_await way->WalkAsync(reply.userBoard->userSquareId);
    co_await ActAsync(reply.canSkipEpisode);
    way->Reach(*reply.userBoard);
    nextButton->Host().SetActive(way->Next());
    bool isGoal = way->At().master->GoalFlg;
    if (auto& boss = reply.appearBossInfo) {    // it is fought first; from the goal the map follows then
      co_await bossAnimation->PlayAsync(boss->raidBossPartyId);
      // After a fight from the goal the board is finished; left remembered, it would be opened
      // again in place of the map.
      if (isGoal) RaidBoardLoadParameter::Delete();
      GoToBattle(boss->raidBossBattleId, !isGoal);
      // If the change to the battle is broken off, the player is still on the board and the
      // animation must not stay over it. The reference is captured by itself, so the callback does
      // not need the scene.
      co_return SceneManager::Instance().OnAbortLoad([animation = bossAnimation] { animation->Host().SetActive(false); });
    }
    if (isGoal) co_return co_await CelebrateAsync();
    co_await way->TurnAsync();
  }
  Task<> CelebrateAsync() {
    // Holds back input until the coroutine ends, thus through the two seconds of celebration.
    InputBlock block;
    way->Cheer();
    goalAnimation->SetActive(true);
    PlaySE(SE::ScoutBoardGoal);
    co_await Delay(2);
    SceneManager::Instance().LeaveForGood(Scene::ScoutSelect);
    LeaveForMap();
  }
  // Only gifts and episodes do something here; the other kinds of square fall through, and so does
  // an episode whose scenario is not found.
  Task<> ActAsync(bool canSkip) {
    auto& square = way->At();
    if (square.Kind() == RaidSquareMaster::Kind::Item) co_await square.ShowGiftAsync(MessageID::ScoutBoardGetItem, MessageID::None);
    if (square.Kind() != RaidSquareMaster::Kind::Episode) co_return;
    auto scenario = ScenarioMaster::GetByPK(square.master->SquareParam1);
    if (!scenario) co_return;
    if (canSkip && !co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::ScoutScenarioSkipConfirm))) co_return;
    // Lives until the scenario has been played, because it is declared in the same scope as the
    // co_await below.
    Ticker::Pause noNews;
    co_await ovo::Adv::AdvUseCase::PlayScenarioAsync(*scenario, {}, {.isShowPopup = true, .isHideCloseButton = true});
  }

  // There is no room for one more boss: rather look at those there are?
  Task<bool> AskNextStepAsync() {
    auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
    popup->UpdateTitle(MessageID::ButtonLabelConfirm);
    popup->AddText(MessageID::RaidMaxBossAttention);
    popup->AddDevuButton(MessageID::RaidBossList, {.buttonType = DevuPopupButtonType::Primary});
    popup->AddDevuButton(MessageID::ButtonLabelYes, {.buttonType = DevuPopupButtonType::Secondary});
    popup->AddCommonButton(DevuCommonButtonType::No);
    auto answer = co_await popup->ShowAndWaitHidePopupAsync();
    // Going to the list also answers false, so the step is dropped. Only Yes lets it go on; No and
    // any other result end it.
    if (answer == DevuPopupButtonType::Primary) GoToBossList();
    co_return answer == DevuPopupButtonType::Secondary;
  }
  Task<> ReloadAsync() {
    // The player confirms first, then the same scene is loaded with the same board; forceReload is
    // needed because it is already the current one.
    co_await DevuPopupCreator::OkPopupAsync(MessageID::RaidSkipWarning, MessageManager::GetMessage(MessageID::ButtonLabelConfirm));
    SceneManager::Instance().LoadScene(Scene::ScoutBoard, std::make_shared<RaidBoardLoadParameter>(board->BoardId), {.forceReload = true});
  }

  // Points into the master data and is not owned. Null only until LoadAsync has found the board;
  // the methods after that use it unchecked.
  const RaidBoardMaster* board = nullptr;
  std::string backgroundFileName;
  int64_t maxDiscoverCount = 0, maxBattleCount = 0;
  bool isBossLimit = false, isWalking = false;
};

}
