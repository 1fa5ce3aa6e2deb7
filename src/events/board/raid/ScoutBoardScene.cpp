// A raid's board: a way of squares on which each step costs charisma, and behind some of which a boss waits.
#include "Raid.h"
#include "battle/prebattle/ItemBoostGauge.h"
#include "engine/anim/Clip.h"
#include "engine/anim/Tween.h"
#include "engine/scene/ui/ScrollView.h"
#include "events/core/EventDataStore.h"
#include "events/core/top/EventTopReturner.h"
#include "foundation/InputBlocker.h"
#include "foundation/NewReturner.h"
#include "foundation/SceneManager.h"
#include "foundation/TaskExtensions.h"
#include "map/MapMasters.h"
#include "net/SceneRequest.h"
#include "net/messages/Refusals.h"
#include "player/Player.h"
#include "player/RewardPopups.h"
#include "storage/Session.h"
#include "storage/resources/ResourceManager.h"
#include "story/data/ScenarioMasters.h"
#include "story/player/AdvUseCase.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/widgets/SmallWidgets.h"
#include "ui/widgets/Ticker.h"
#include "units/Types.h"

namespace Raids {

using namespace ovo::Event::Raid;
using NetworkModel::ResRaidBoard, NetworkModel::ResRaidBoardNextStep;
using Square = RaidSquareMaster;

// ---- a boss shows up

class RaidBossAppearAnimation : public Component {
  COMPONENT(RaidBossAppearAnimation, Component)
  FIELD(bossImage, Ref<RawImage>);
  FIELD(line, Ref<Panel>);
  FIELD(bosslineColors, std::vector<Color>);    // by RaidBossType, as the signs
  FIELD(bossTypes, std::vector<Ref<Object>>);
  FIELD(bossAppearAnimation, Ref<ClipPlayer>);
  RECORD_END
public:
  // A tap shows its end at once.
  Task<> PlayAsync(int64_t bossPartyId) {
    auto party = RaidBossPartyMaster::GetByPK(bossPartyId);
    if (!party) co_return;
    bossImage->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(party->GetBossImageFileName()));
    auto type = static_cast<size_t>(party->BossType) < bosslineColors.size() ? static_cast<size_t>(party->BossType) : 0;
    line->SetColor(bosslineColors[type]);
    for (size_t i = 0; i < bossTypes.size(); ++i) bossTypes[i]->SetActive(i == type);
    Host().SetActive(true);
    PlaySE(SE::ScoutShowRaidBoss);
    bossAppearAnimation->Play();
    CancelSource hurry;
    co_await TaskExtensions::ToCanForceCompleteByTap(bossAppearAnimation->WaitEnd(), hurry, [this] { bossAppearAnimation->Show(0, 1); });
  }
};

// ---- the way

class RaidBoardSquare : public Component {
  COMPONENT(RaidBoardSquare, Component)
  FIELD(face, Ref<Panel>);
  FIELD(walkedColor, Color);
  FIELD(kinds, std::vector<Ref<Object>>);       // an episode, a boss, a rare one
  FIELD(item, Ref<Object>);
  FIELD(itemIcon, Ref<ItemIcon>);
  FIELD(goal, Ref<Object>);
  FIELD(button, Ref<Button>);                   // tells what the item is
  RECORD_END
public:
  void Initialize(const Square& row) {
    master = &row;
    Host().SetActive(true);
    Host().SetAnchoredPosition(Place());
    bool isBoss = Kind() == Square::Kind::RaidBattle, isRare = row.SquareParam1 != 0;
    kinds[0]->SetActive(Kind() == Square::Kind::Episode && !row.StartFlg);
    kinds[1]->SetActive(isBoss && !isRare);
    kinds[2]->SetActive(isBoss && isRare);
    goal->SetActive(row.GoalFlg);
    if (Kind() != Square::Kind::Item) return;
    Forget(itemIcon->LoadingIconAsync(Gift().IconFileName()));
    button->Clicked().Subscribe(
      *this, [this] { Forget(ShowGiftAsync(MessageID::ButtonLabelConfirm, MessageID::ScoutBoardCheckItemAttention)); });
  }
  void UpdateReach(const NetworkModel::UserBoard& at) {
    bool isWalked = master->SquareNo < at.userSquareId || (master->SquareNo == at.userSquareId && at.canGoNext);
    bool hasItem = !isWalked && Kind() == Square::Kind::Item;
    face->SetColor(isWalked ? walkedColor : Color());
    item->SetActive(hasItem);
    button->SetInteractable(hasItem);
  }
  Task<> ShowGiftAsync(MessageID title, MessageID words) const {
    return AcquiredRewardsPopup::ShowAndWaitHideAsync(
      {Gift()}, MessageManager::GetMessage(title), words == MessageID::None ? std::string() : MessageManager::GetMessage(words));
  }
  Square::Kind Kind() const { return static_cast<Square::Kind>(master->SquareType); }
  Vec2 Place() const { return {static_cast<float>(master->PositionX), static_cast<float>(master->PositionY)}; }
  const Square* master = nullptr;

private:
  RewardData Gift() const { return {static_cast<RewardType>(master->SquareParam1), master->SquareParam2, master->SquareParam3}; }
};

// Who walks there; she looks where she is going.
class RaidBoardToken : public Component {
  COMPONENT(RaidBoardToken, Component)
  FIELD(playerIconImage, Ref<RawImage>);
  FIELD(playerAnimation, Ref<ClipPlayer>);
  RECORD_END
public:
  void Initialize(const RaidBoardSquare& at, const RaidBoardSquare* next) {
    auto card = FaceOf(Player::Instance().GetBattleUnit());
    auto master = card ? card->CardMaster() : nullptr;
    ResourceManager::Instance().LoadTexture(*playerIconImage, LittleIdolPicture(master ? master->CharacterId : 1, "happy"));
    Host().SetAnchoredPosition(at.Place());
    if (next) Host().SetScale(ScaleTowards(*next));
    playerAnimation->Play(at.master->GoalFlg ? "Goal" : "Wait");
  }
  Task<> WalkAsync(const RaidBoardSquare& to) {
    PlaySE(SE::ScoutBoardWalk);
    playerAnimation->Play("Move");
    co_await Tween::Anchored(Host(), to.Place(), 0.6f).SetEase(Ease::InOutQuad);
    PlaySE(SE::ScoutBoardArrive);
    playerAnimation->Play("Arrive");
    co_await playerAnimation->WaitEnd();
    playerAnimation->Play("Wait");
  }
  Task<> TurnAsync(const RaidBoardSquare& next) {
    auto scale = ScaleTowards(next);
    if (scale != Host().Scale()) co_await Tween::Scale(Host(), scale, 0.2f);
  }
  void Cheer() { playerAnimation->Play("Goal"); }

private:
  Vec3 ScaleTowards(const RaidBoardSquare& next) const {
    float way = next.Place().x - Host().AnchoredPosition().x;
    return way == 0 ? Host().Scale() : Vec3{way < 0 ? 1.f : -1.f, 1, 1};
  }
};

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
  FIELD(scroll, Ref<ScrollView>);
  FIELD(squareBase, Ref<RaidBoardSquare>);
  FIELD(lineBase, Ref<Panel>);
  FIELD(rareLineColor, Color);
  FIELD(walkedLineColor, Color);
  FIELD(token, Ref<RaidBoardToken>);
  FIELD(nextButton, Ref<Button>);
  FIELD(charismaPointText, Ref<Text>);
  FIELD(goalAnimation, Ref<Object>);
  FIELD(bossAnimation, Ref<RaidBossAppearAnimation>);
  RECORD_END
  static constexpr float Margin = 200;
  BgmID bgm() const override { return BgmID::Raid; }
  bool hasTriangles() const override { return false; }
  std::optional<std::string> backgroundByFileName() const override { return backgroundFileName; }

  Task<> LoadAsync() override {
    auto parameter = SceneManager::Instance().LoadParameter<RaidBoardLoadParameter>();
    if (!parameter) parameter = RaidBoardLoadParameter::LoadLastParameter();
    board = parameter ? RaidBoardMaster::GetByPK(parameter->BoardId) : nullptr;
    auto reply = board ? co_await EnterAsync() : std::nullopt;
    if (!reply) co_return LeaveForMap();
    parameter->Save();
    returner->SetBackActionFix(LeaveForMap);
    co_await ShowHeaderAsync();
    Count(*reply, reply->maxDiscoverCount, reply->maxBattleCount);
    requestButton->Clicked().Subscribe(*this, [] { GoToBossList(RaidBossCategory::Help); });
    raidInfoButton->Clicked().Subscribe(*this, [] { GoToBossList(); });
    nextButton->Clicked().Subscribe(*this, [this] { Forget(StepAsync()); });
    charismaPointText->SetText(MessageManager::GetMessage(MessageID::ScoutNextButtonCharismaLabel, board->UseCharisma));
    MakeWay();
    auto place = reply->userBoard.value_or(NetworkModel::UserBoard{});
    at = Find(place.userSquareId);
    if (!at) throw std::runtime_error("the player stands nowhere on this board");
    token->Initialize(*at, Next());
    Reach(place);
    scroll->content->SetAnchoredPosition(PlaceOfWay());
  }

  // None when it is closed by now.
  Task<std::optional<ResRaidBoard>> EnterAsync() {
    auto request = Orrery::Network::ApiClient::Instance().MakeRequest<ResRaidBoard>({.boardId = board->BoardId});
    auto isClosed = std::make_shared<bool>(false);
    request->OnRefusal([isClosed, request = request.get()](const Orrery::Network::Error& error) {
      *isClosed = error.errorCode == NetworkModel::NotPlayAreaErrorCode;
      if (!*isClosed) request->ShowError(error);
    });
    auto [isError, reply] = co_await request->ConnectAsync();
    if (isError && !*isClosed) throw Orrery::Network::CompleteException{};
    co_return std::move(reply);
  }
  static void LeaveForMap() {
    RaidBoardLoadParameter::Delete();
    auto& scenes = SceneManager::Instance();
    if (scenes.IsLoadingScene()) scenes.Redirect(Scene::ScoutSelect, {}, false, true);
    else ReturnTo(Scene::ScoutSelect);
  }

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
    maxDiscoverCount = newMaxDiscoverCount;
    maxBattleCount = newMaxBattleCount;
    isBossLimit = reply.isBossLimit;
    discoveryNum->SetText(CountOf(reply.nowDiscoverCount, maxDiscoverCount));
    battleNum->SetText(CountOf(reply.nowBattleCount, maxBattleCount));
    requestButton->Host().SetActive(reply.hasRequest);
  }

  // ---- the way

  void MakeWay() {
    float height = 0;
    for (auto row : Square::AllBy<&Square::BoardId>(board->BoardId)) {
      auto square = squareBase->Host().Clone(squareBase->Host().Parent())->Get<RaidBoardSquare>();
      square->Initialize(*row);
      squares.emplace_back(square);
      height = std::max(height, square->Place().y);
    }
    std::ranges::sort(squares, {}, [](auto& square) { return square->master->SquareNo; });
    for (size_t i = 1; i < squares.size(); ++i) {
      auto from = squares[i - 1]->Place(), way = squares[i]->Place() - from;
      auto line = lineBase->Host().Clone(lineBase->Host().Parent())->Get<Panel>();
      line->Host().SetActive(true);
      line->Host().SetAnchoredPosition(from);
      line->Host().SetWidth(way.Length());
      line->Host().SetRotation(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
      lines.emplace_back(line);
    }
    squareBase->Host().SetActive(false);
    lineBase->Host().SetActive(false);
    scroll->content->SetHeight(std::max(height + Margin, scroll->Host().Size().y));
  }
  RaidBoardSquare* Find(int64_t number) const {
    auto found = std::ranges::find(squares, number, [](auto& square) { return int64_t{square->master->SquareNo}; });
    return found == squares.end() ? nullptr : found->Get();
  }
  RaidBoardSquare* Next() const { return Find(at->master->SquareNo + 1); }
  void Reach(const NetworkModel::UserBoard& user) {
    for (auto& square : squares) square->UpdateReach(user);
    for (size_t i = 0; i < lines.size(); ++i)
      lines[i]->SetColor(squares[i]->master->SquareNo < user.userSquareId ? walkedLineColor : board->RareFlg ? rareLineColor : Color());
    nextButton->Host().SetActive(Next());
  }
  Vec2 PlaceOfWay() const {                     // with her near the bottom
    auto& content = *scroll->content;
    float hidden = std::max(content.Size().y - scroll->Host().Size().y, 0.f);
    return {content.AnchoredPosition().x, -std::clamp(at->Place().y - Margin, 0.f, hidden)};
  }
  // Only when the next square is not well in view.
  Task<> FollowAsync() {
    auto& content = *scroll->content;
    float height = at->Place().y + content.AnchoredPosition().y;
    if (height < Margin / 2 || height > scroll->Host().Size().y - Margin)
      co_await Tween::Anchored(content, PlaceOfWay(), 0.4f).SetEase(Ease::InOutQuad);
  }

  // ---- one step. Next is dead until all of it is over.

  struct Walking {
    explicit Walking(RaidBoardScene& scene) : self(&scene) { Set(true); }
    ~Walking() { Set(false); }
    void Set(bool isWalking) const {
      if (!self) return;
      self->isWalking = isWalking;
      if (self->nextButton) self->nextButton->SetInteractable(!isWalking);     // the scene may be ending
    }
    Ref<RaidBoardScene> self;
  };
  Task<> StepAsync() {
    if (isWalking || !Next()) co_return;
    Walking once(*this);
    if (Next()->Kind() == Square::Kind::RaidBattle && isBossLimit && !co_await AskNextStepAsync()) co_return;
    if (!co_await raidGaugePresenter->CheckEnoughCpResourceAsync(board->UseCharisma)) co_return;
    auto request = Orrery::Network::ApiClient::Instance().MakeRequest<ResRaidBoardNextStep>(
      {.boardId = board->BoardId, .pageId = board->PageId, .userSquareId = at->master->SquareNo});
    auto isRefused = std::make_shared<bool>(false);
    request->OnRefusal([isRefused](const Orrery::Network::Error&) { *isRefused = true; });             // the board is read anew instead
    auto [isError, reply] = co_await request->ConnectAsync();
    if (isError && !*isRefused) co_return;      // told already
    if (isError || !reply || reply->isIllegal || !reply->userBoard || !Find(reply->userBoard->userSquareId))
      co_return co_await ReloadAsync();
    if (reply->userStatus) Player::Instance().CopyUserStatus(*reply->userStatus);
    Count(*reply, maxDiscoverCount, maxBattleCount);
    Session::Set(SessionKey::RaidOpenRareArea, reply->openRareArea);
    co_await raidGaugePresenter->InitializeAsync(ItemID::RaidBoostItem);
    co_await ArriveAsync(std::move(*reply));
  }
  Task<> ArriveAsync(ResRaidBoardNextStep reply) {
    at = Find(reply.userBoard->userSquareId);
    {
      InputBlock block;
      co_await FollowAsync();
      co_await token->WalkAsync(*at);
    }
    co_await ActAsync(reply.canSkipEpisode);
    Reach(*reply.userBoard);
    bool isGoal = at->master->GoalFlg;
    if (auto& boss = reply.appearBossInfo) {    // it is fought first; from the goal the map follows then
      co_await bossAnimation->PlayAsync(boss->raidBossPartyId);
      if (isGoal) RaidBoardLoadParameter::Delete();
      GoToBattle(boss->raidBossBattleId, !isGoal);
      co_return SceneManager::Instance().OnAbortLoad([animation = bossAnimation] { animation->Host().SetActive(false); });
    }
    if (isGoal) co_return co_await CelebrateAsync();
    if (Next()) co_await token->TurnAsync(*Next());
  }
  Task<> CelebrateAsync() {
    InputBlock block;
    token->Cheer();
    goalAnimation->SetActive(true);
    PlaySE(SE::ScoutBoardGoal);
    co_await Delay(2);
    SceneManager::Instance().LeaveForGood(Scene::ScoutSelect);
    LeaveForMap();
  }
  Task<> ActAsync(bool canSkip) {
    if (at->Kind() == Square::Kind::Item) co_await at->ShowGiftAsync(MessageID::ScoutBoardGetItem, MessageID::None);
    if (at->Kind() != Square::Kind::Episode) co_return;
    auto scenario = ScenarioMaster::GetByPK(at->master->SquareParam1);
    if (!scenario) co_return;
    if (canSkip && !co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::ScoutScenarioSkipConfirm))) co_return;
    Ticker::Pause noNews;
    co_await ovo::Adv::AdvUseCase::PlayScenarioAsync(*scenario, {}, 0, true, true);
  }

  // There is no room for one more boss: rather look at those there are?
  Task<bool> AskNextStepAsync() {
    auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
    popup->UpdateTitle(MessageID::ButtonLabelConfirm);
    popup->AddText(MessageID::RaidMaxBossAttention);
    popup->AddDevuButton(MessageID::RaidBossList, {}, DevuPopup::Design::DefaultWhite, DevuPopupButtonType::Primary);
    popup->AddDevuButton(MessageID::ButtonLabelYes, {}, DevuPopup::Design::DefaultWhite, DevuPopupButtonType::Secondary);
    popup->AddCommonButton(DevuCommonButtonType::No);
    auto answer = co_await popup->ShowAndWaitHidePopupAsync();
    if (answer == DevuPopupButtonType::Primary) GoToBossList();
    co_return answer == DevuPopupButtonType::Secondary;
  }
  Task<> ReloadAsync() {
    co_await DevuPopupCreator::OkPopupAsync(MessageID::RaidSkipWarning, MessageManager::GetMessage(MessageID::ButtonLabelConfirm));
    SceneManager::Instance().LoadScene(Scene::ScoutBoard, std::make_shared<RaidBoardLoadParameter>(board->BoardId), false, true);
  }

  const RaidBoardMaster* board = nullptr;
  std::string backgroundFileName;
  int64_t maxDiscoverCount = 0, maxBattleCount = 0;
  bool isBossLimit = false, isWalking = false;
  std::vector<Ref<RaidBoardSquare>> squares;    // by their numbers
  std::vector<Ref<Panel>> lines;                // each leads from the square of its index
  Ref<RaidBoardSquare> at;
};

}
