/*
 * Runs the top screen of the event, from its request to the news shown on entering. LoadAsync
 * keeps the reply in data and fills the team panel, the side menu and the status panel from it.
 * OnEntered reads the same data afterwards: a player with a team is told the news, and anyone else
 * gets the rules. The status panel goes on by itself and switches from the entry time to the
 * battles when their start is reached. A load that was asked for the end of the event turns to the
 * home screen when there is no end to show.
 */
#include "JackSceneBase.h"
#include "JackShows.h"
#include "cards/CharacterMaster.h"
#include "events/core/BonusRound.h"
#include "events/core/top/EventLogo.h"
#include "events/core/top/EventSideMenu.h"
#include "foundation/SceneManager.h"
#include "foundation/Utility.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/RichTextExtension.h"
#include "net/SceneRequest.h"
#include "net/messages/Refusals.h"
#include "player/Player.h"
#include "storage/SaveManager.h"
#include "storage/resources/ResourceManager.h"

// Whether the player can join, has to wait, or can fight, and for how long.
class JackTopEventStatusPanel : public Component {
public:
  // The server's eventStatus is cast straight to this, so the numbers must match what it sends.
  MEMBER_ENUMERATION(EventType, int64_t, Closed = 0, EntryTimeNoEntry = 1, EntryTimeEntered = 2, OpenNoEntry = 3, OpenEntered = 4)
  COMPONENT(JackTopEventStatusPanel, Component)
  FIELD(eventTimer, Ref<ovo::Event::EventDeadlineTimer>);
  FIELD(eventOpenText, Ref<Text>);
  FIELD(entryButton, Ref<Button>);
  FIELD(startButton, Ref<Button>);
  FIELD(startWaiting, Ref<Object>);
  RECORD_END
public:
  void Initialize(const NetworkModel::ResJackTop& reply) {
    entryButton->Clicked().Subscribe(*this, [teamId = reply.pickupTeamId] { Forget(GoToCharacterSelectAsync(teamId)); });
    startButton->Clicked().Subscribe(*this, [] { SceneManager::Instance().LoadScene(Scene::JackMap); });
    // ShowAsync takes the reply by value, because it can go on waiting long after this call has
    // returned.
    Forget(ShowAsync(reply));
  }

private:
  // The battles may begin while the player waits for them.
  Task<> ShowAsync(NetworkModel::ResJackTop reply) {
    using enum EventType;
    auto status = static_cast<EventType>(reply.eventStatus);
    // Worked out before the wait, as status is overwritten after it.
    bool hasEntered = status == EntryTimeEntered || status == OpenEntered;
    if (status == EntryTimeNoEntry || status == EntryTimeEntered) {
      // A player who has entered sees the waiting sign and the time until battleStartTime. When
      // the clock gets there, status turns from EntryTimeEntered to OpenEntered and the start
      // button takes the place of the sign, without another request.
      Show(status, reply.battleStartTime, MessageID::JackTopEventLimitToOpen);
      while (Orrery::Common::Utility::GetUnixTime() < reply.battleStartTime) co_await Delay(1);
      status = hasEntered ? OpenEntered : OpenNoEntry;
    }
    // Reached at once when the battles are open or the event is closed, since neither goes through
    // the wait.
    Show(status, reply.endTime, MessageID::JackTopEventLimitToClose);
  }
  void Show(EventType status, int64_t until, MessageID text) {
    using enum EventType;
    eventTimer->Initialize(until);
    // The timer has to be set and started before IsFinished is asked, as the text depends on the
    // answer.
    eventTimer->StartTimer();
    eventOpenText->SetText(eventTimer->IsFinished() ? "" : MessageManager::GetMessage(text));
    // Each state shows one of the three at most: entry for those without a team, start for those
    // who can fight, waiting for those who entered early. Closed shows none.
    entryButton->Host().SetActive(status == EntryTimeNoEntry || status == OpenNoEntry);
    startButton->Host().SetActive(status == OpenEntered);
    startWaiting->SetActive(status == EntryTimeEntered);
  }
  // Static, and given the team id by value, so that it does not depend on the panel while the
  // story plays.
  static Task<> GoToCharacterSelectAsync(int64_t pickupTeamId) {
    if (JackSceneBase::IsFirstShow(JackSceneBase::FirstShowType::CharacterSelect)) {
      try {
        co_await JackADVTypeExtension::PlayAsync(JackADVType::EventStart);
      } catch (const QuietEnd&) {}              // the teams can be chosen without it
    }
    // Outside the condition, so later visits come here directly. An exception other than QuietEnd
    // would leave before this line.
    SceneManager::Instance().LoadScene(Scene::JackCharacterSelect, std::make_shared<JackCharacterSelectLoadParameter>(pickupTeamId));
  }
};

// For whom the player fights.
class JackTopTeamPanel : public Component {
  COMPONENT(JackTopTeamPanel, Component)
  FIELD(teamCheckButton, Ref<Button>);
  FIELD(team, Ref<JackTeamColors>);
  FIELD(characterIcon, Ref<RawImage>);
  FIELD(characterNameImage, Ref<RawImage>);
  FIELD(eventPointNumber, Ref<Text>);
  RECORD_END
public:
  void Initialize(const std::optional<NetworkModel::JackUserStatus>& status) {
    Host().SetActive(status && status->teamInfo);
    // Past this point status and its teamInfo are known to exist, which the lines below rely on.
    if (!Host().IsActiveSelf()) return;
    auto teamId = status->teamInfo->teamId;
    team->SetTeam(teamId);
    RichTextExtension::SetText(*eventPointNumber, status->numEventPoint, {.hasComma = true});
    teamCheckButton->Clicked().Subscribe(*this, [teamId] { Forget(JackTeamCheckPopup::OpenAsync(teamId)); });
    auto idol = CharacterMaster::GetByPK(status->teamInfo->characterId);
    // Comes last on purpose of order: an unknown character costs only the two pictures, while the
    // team, the points and the button are already set.
    if (!idol) return;
    ResourceManager::Instance().LoadTexture(*characterIcon, idol->GetSquareFaceFileName());
    ResourceManager::Instance().LoadTexture(*characterNameImage, idol->GetCharacterNameImageFileName());
  }
};

class JackTopManager : public JackSceneBase {
  COMPONENT(JackTopManager, JackSceneBase)
  FIELD(teamPanel, Ref<JackTopTeamPanel>);
  FIELD(sideMenu, Ref<EventSideMenu>);
  FIELD(eventStatusPanel, Ref<JackTopEventStatusPanel>);
  FIELD(logo, Ref<RawImage>);
  FIELD(chara, Ref<RawImage>);
  RECORD_END

  Task<> LoadAsync() override {
    auto parameter = SceneManager::Instance().LoadParameter<JackTopLoadParameter>();
    // The parameter may be missing, which counts as an ordinary visit.
    bool isForEnd = parameter && parameter->ForPlayEndAnimation;
    data = co_await Ask(MakeRequest(isForEnd));
    if (isForEnd && !data.eventEndAnimation) {
      GoHome();
      // Redirecting does not stop this coroutine; the exception does, before the panels are
      // filled.
      throw QuietEnd{};
    }
    // A false answer ends the load here, so nothing is saved or shown from this reply.
    if (!co_await ovo::Event::BonusRound::FollowAsync(OpenEventType::Jack, data.endTime)) throw Orrery::Network::CompleteException{};
    SaveManager::SetString(SaveKey::EventBgm, data.eventTopBgm);
    teamPanel->Initialize(data.jackUserStatus);
    // A reply without a menu gives the side menu an empty one, so it is initialized either way.
    sideMenu->InitializeForJack(data.eventCommonMenu.value_or(NetworkModel::EventCommonMenu{}), OpenEventType::Jack);
    eventStatusPanel->Initialize(data);
    logo->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync("event_logo_007.png"));
    chara->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync("event_chara_jacket_007.png"));
    // Must follow SetTexture, since the native size is that of the texture.
    chara->SetNativeSize();
  }

  // Opened to see how the event has ended, it leads home when there is nothing to see any more.
  static std::shared_ptr<Orrery::Network::Request<NetworkModel::ResJackTop>> MakeRequest(bool isForEnd) {
    auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResJackTop>();
    if (!isForEnd) return request;
    // The handler belongs to the request, so it captures a plain pointer. A shared one would make
    // the request own itself and never be released.
    request->OnRefusal([request = request.get()](const Orrery::Network::Error& error) {
      if (error.errorCode == NetworkModel::OutOfTermErrorCode) GoHome();
      else request->ShowError(error);
    });
    return request;
  }
  static void GoHome() {
    // Called for the mark that it leaves, not for its answer: the end counts as seen.
    IsFirstShow(FirstShowType::EventEnd);
    SceneManager::Instance().Redirect(Scene::Home);
  }

  void OnEntered() override {
    // FindNews reads the team without a check, so both parts are tested here.
    if (data.jackUserStatus && data.jackUserStatus->teamInfo) Forget(TellAsync(FindNews()));
    else Welcome();
  }

  // The news are collected as steps in the order in which they are to be told: the end of the
  // round, the end of the event, then the rewards for points.
  News FindNews() {
    News news;
    AddRoundEnd(news, data, data.jackUserStatus->teamInfo->teamId);
    // WasShown only asks. The mark is set by a step of its own after the animation.
    if (data.eventEndAnimation && !WasShown(FirstShowType::EventEnd)) {
      news.push_back([this] { return JackEventEndAnimation::PlayAsync(&Host(), data); });
      // Whoever leaves before that sees it the next time.
      news.push_back([]() -> Task<> {
        IsFirstShow(FirstShowType::EventEnd);
        return {};
      });
    }
    AddEventPointRewards(news, data);
    return news;
  }

  // The rules, once in each event.
  void Welcome() {
    // Both keys are deleted before IsFirstShow is asked, so that marks from an earlier event do
    // not hold back the rules of this one.
    if (Player::Instance().IsEventFirstView(OpenEventType::Jack, data.endTime))
      for (auto key : {SaveKey::JackEventFirstShow, SaveKey::JackEventInfo}) SaveManager::DeleteKey(key);
    if (IsFirstShow(FirstShowType::OpenRule)) Forget(sideMenu->OpenAndWaitHideRuleAsync(0));
  }

  std::optional<std::string> backgroundByFileName() const override { return data.backgroundName; }

  // Filled by LoadAsync and kept as a member because OnEntered, the background and the queued end
  // animation read it later.
  NetworkModel::ResJackTop data;
};
