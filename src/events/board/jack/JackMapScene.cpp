/*
 * Builds the map screen out of one server reply and then tells the player what is new. LoadAsync
 * fetches the reply, fills the panels, and clones a line for each usable way and a site for each
 * known place, with the UI still invisible. OnEntered queues the news as a list of functions,
 * which TellAsync runs one after the other, and the fade-in of the UI always follows the news. The
 * reply stays in the manager for the whole visit, because the sites point into it.
 */
#include "JackMapPopup.h"
#include "JackMapViews.h"
#include "JackSceneBase.h"
#include "events/board/JackMasters.h"
#include "events/core/top/EventCpGauge.h"
#include "foundation/GameUtility.h"
#include "foundation/InputBlocker.h"
#include "foundation/SceneManager.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/Format.h"
#include "map/story/CityMap.h"
#include "net/SceneRequest.h"
#include "shop/PrizeShopLoadParameter.h"
#include "storage/Session.h"
#include "storage/resources/ResourceManager.h"
#include "ui/widgets/LoopTexts.h"
#include "units/edit/UnitEditLoadParameter.h"

static int64_t Now() { return Orrery::Common::Utility::GetUnixTime(); }

// An end that has already passed counts as zero, so the text never shows a negative time: with an
// end of 1000, a clock at 940 gives 60 seconds and a clock at 1010 gives 0. The routine is started
// on the owner, and the text is captured by value because the routine outlasts this call.
static void CountDown(Component& owner, const Ref<Text>& text, int64_t endTime) {
  owner.StartRoutine(GameUtility::UpdateTimer(std::max<int64_t>(endTime - Now(), 0),
    [text](int64_t rest) { text->SetText(TimeUtility::SecondsToTimeString(rest, TimeFormatType::Default)); }));
}

// How far the round has come, and what each team holds.
class JackMapRoundPanel : public Component {
  COMPONENT(JackMapRoundPanel, Component)
  FIELD(roundId, Ref<Text>);
  FIELD(roundEndTimer, Ref<Text>);
  FIELD(mapUpdateTimer, Ref<Text>);
  // This list sets the number of rows. The three lists below are read with the same index, so they
  // need an entry for each row that can be filled.
  FIELD(teams, std::vector<Ref<JackTeamColors>>);
  FIELD(siteNums, std::vector<Ref<Text>>);
  FIELD(bossPoints, std::vector<Ref<Text>>);
  FIELD(myTeamFrames, std::vector<Ref<Object>>);
  FIELD(teamCheckButton, Ref<Button>);
  RECORD_END
public:
  void SetData(const NetworkModel::ResJackMap& reply) {
    auto& info = *reply.jackEventInfo;
    roundId->SetText(Format("{0}/{1}", info.roundId, info.maxRoundId));
    CountDown(*this, roundEndTimer, info.roundEndTime);
    CountDown(*this, mapUpdateTimer, info.mapUpdateTime);
    // The loop goes over the rows of the layout and not over the teams. With four rows and three
    // teams the last row is switched off, and teams beyond the last row are not shown.
    for (size_t i = 0; i < teams.size(); ++i) {
      bool isThere = i < reply.teamInfoList.size();
      teams[i]->Host().SetActive(isThere);
      if (!isThere) continue;
      auto& team = reply.teamInfoList[i];
      teams[i]->SetTeam(team.teamId);
      siteNums[i]->SetText(Format("{0:D2}", team.siteNum));
      bossPoints[i]->SetText(Format("{0:D2}", team.bossPoint));
      myTeamFrames[i]->SetActive(team.teamId == reply.teamId);
    }
    // The team id is copied, since the reply is only a reference here and the tap comes later.
    // Each call of SetData subscribes once more, so it is called once for a panel.
    teamCheckButton->Clicked().Subscribe(*this, [teamId = reply.teamId] { Forget(JackTeamCheckPopup::OpenAsync(teamId)); });
  }
};

class JackMapManager : public JackSceneBase {
  COMPONENT(JackMapManager, JackSceneBase)
  FIELD(backgroundImage, Ref<RawImage>);
  FIELD(mapBaseImageSmall, Ref<CanvasGroup>);   // daylight, which returns when the map has been drawn anew
  FIELD(mapBaseImageBig, Ref<Object>);          // its frame, seen when the player's turn comes
  FIELD(mapUpdateStartAnimation, Ref<ClipPlayer>);
  FIELD(uiCanvas, Ref<CanvasGroup>);
  FIELD(roundPanel, Ref<JackMapRoundPanel>);
  FIELD(messageBar, Ref<MessageBar>);
  FIELD(messageBarCharacter, Ref<RawImage>);
  FIELD(unitButton, Ref<Button>);
  FIELD(jackCharismaGauge, Ref<JackCharismaGauge>);
  FIELD(boostPanel, Ref<ovo::Component::EventCpGauge>);
  FIELD(prizeShopButton, Ref<Button>);
  FIELD(map, Ref<Map::CityBackground>);
  FIELD(lineBase, Ref<JackMapLine>);
  FIELD(siteBase, Ref<JackMapSite>);
  FIELD(bossOpenTimer, Ref<Text>);              // until they leave; the parents of both say so
  FIELD(bossCloseTimer, Ref<Text>);             // until they come
  FIELD(bossFinishIcon, Ref<Object>);
  RECORD_END
  static constexpr float SiteAnimationInterval = 0.2f, LineFadeDuration = 0.5f, UIFadeDuration = 0.5f;
  static constexpr Color asleep{0.55f, 0.5f, 0.75f, 1};        // the city while the map is drawn anew

  // The order counts: the panels, lines and sites all read the reply, so it must be in place
  // first. MakeLines and MakeSites then take pointers into its site list.
  Task<> LoadAsync() override {
    NetworkModel::JackEventInfoBase::Load();
    data = co_await Ask<NetworkModel::ResJackMap>();
    // Everything below dereferences this part of the reply without asking again, from the round
    // panel to the boss timers.
    if (!data.jackEventInfo) throw std::runtime_error("the server says nothing of the round");
    EventDataStore::Instance().UpdateEventData(data.eventInfo);
    InitializeUI();
    MakeLines();
    MakeSites();
    co_await map->InitializeAsync("jack_map.jpg", false);
  }

  void InitializeUI() {
    // The UI is filled while it is transparent. Only ShowUIAsync brings it and the big frame back,
    // after the news.
    uiCanvas->SetAlpha(0);
    mapBaseImageBig->SetActive(false);
    roundPanel->SetData(data);
    jackCharismaGauge->Initialize(data.guerrillaPoint);
    boostPanel->Initialize(OpenEventType::Jack);
    unitButton->Clicked().Subscribe(*this, [teamId = data.teamId] {
      SceneManager::Instance().LoadScene(Scene::UnitEdit, std::make_shared<UnitEditLoadParameter>(UnitEditType::Battle, teamId));
    });
    prizeShopButton->Clicked().Subscribe(*this, [] {
      SceneManager::Instance().LoadScene(
        Scene::PrizeShop, std::make_shared<PrizeShopLoadParameter>(RewardType::EventPoint, static_cast<int64_t>(OpenEventType::Jack)));
    });
    auto& message = data.jackEventInfo->messageInfo;
    messageBar->Host().SetActive(message.has_value());
    // This return leaves the whole method, so setup that doesn't concern the message has to stand
    // above it.
    if (!message) return;
    messageBar->UpdateText(message->text, message->time);
    ResourceManager::Instance().LoadTexture(*messageBarCharacter, message->fileName);
  }

  // ---- the map

  NetworkModel::SiteInfo* Find(int64_t siteId) {
    // The result points into the list of the reply and is null for an unknown id.
    auto found = std::ranges::find(data.siteInfoList, siteId, &NetworkModel::SiteInfo::siteId);
    return found == data.siteInfoList.end() ? nullptr : &*found;
  }
  // The copy lands beside its template, under the same parent. The templates are switched off
  // before they are copied, and the copies are switched on by initialize, which SetData calls.
  template<class T> static T* Clone(const T& base) { return base.Host().Clone(base.Host().Parent())->template Get<T>(); }

  // Ways lie below the sites. One that leads to a place that is not on this map is left out.
  void MakeLines() {
    lineBase->Host().SetActive(false);
    for (auto& way : JackLineMaster::Load()) {
      auto site1 = Find(way.SiteId1), site2 = Find(way.SiteId2);
      // A site without a master row is left out too, because its position is read from there.
      if (!site1 || !site2 || !site1->Master() || !site2->Master()) continue;
      // The link is entered at both ends: a way from 1 to 2 puts 2 in the list of 1, and 1 in the
      // list of 2.
      site1->linkedSites.push_back(site2);
      site2->linkedSites.push_back(site1);
      lines.push_back(Clone(*lineBase));
      lines.back()->SetData(*site1, *site2);
    }
  }
  void MakeSites() {
    siteBase->Host().SetActive(false);
    for (auto& site : data.siteInfoList) {
      // The type and the position of a site both come from its master row, so one without it can't
      // be shown.
      if (!site.Master()) continue;
      sites.push_back(Clone(*siteBase));
      sites.back()->SetData(site);
    }
  }

  // ---- what has happened since the last visit

  void OnEntered() override {
    // What is to be told is decided here in one go, before UpdateLastState. The functions run
    // later, in the order in which they are pushed.
    auto info = *data.jackEventInfo;
    News news;
    if (info.IsFirst()) news.push_back([] { return JackADVTypeExtension::PlayAsync(JackADVType::MapFirst); });
    AddRoundEnd(news, data, data.teamId);
    if (info.ShouldPlayAnimation()) news.push_back([this] { return PlayMapUpdateAsync(); });
    // Both comparisons are strict: with a start of 100 and an end of 200, the show is queued at
    // 150 but not at 100 or 200. An end of 0, which means that the bosses are done, never passes.
    if (info.IsMapUpdated() && info.bossStartTime < Now() && Now() < info.bossEndTime)
      news.push_back([this] { return PlayGuerrillaAsync(); });
    AddEventPointRewards(news, data);
    // This must be read before ShowUIAsync is pushed, as the list is never empty after that.
    bool isQuiet = news.empty();
    // OnDestroy stores how far the map was shifted, while FocusCity takes the point to look at,
    // hence the minus: a shift of (-300, 120) means a look at (300, -120). When there is news the
    // old position is dropped.
    if (isQuiet) map->FocusCity(-Vec2(Session::GetValue(SessionKey::JackMapPosition)));
    else Session::Delete(SessionKey::JackMapPosition);
    news.push_back([this] { return ShowUIAsync(); });
    auto parameter = SceneManager::Instance().LoadParameter<JackMapLoadParameter>();
    if (parameter) SceneManager::Instance().ChangeBackParameter({});            // only once: the player comes back here from elsewhere
    // The site is reopened only on a quiet visit, and it comes after ShowUIAsync in the list, so
    // the popup opens over a finished screen.
    if (isQuiet && parameter) news.push_back([this, siteId = parameter->SiteId] { return ReopenAsync(siteId); });
    Forget(TellAsync(std::move(news)));
    info.UpdateLastState();                     // whoever leaves meanwhile has seen it
  }
  void OnDestroy() override {
    if (map) Session::Set(SessionKey::JackMapPosition, map->Host().AnchoredPosition());
  }

  // Puts the map back to its old state, plays the episode, and then lets the changes happen before
  // the player's eyes. Sites and lines that didn't change keep their look throughout.
  Task<> PlayMapUpdateAsync() {
    for (auto& line : lines) line->ChangePrevSprite();
    for (auto& site : sites)
      if (site->IsChanged()) site->ShowRipple();
    backgroundImage->SetColor(asleep);
    mapBaseImageSmall->SetAlpha(0);
    co_await JackADVTypeExtension::PlayAsync(JackADVType::MapUpdate);
    // Made only after the episode, which needs the player's taps. It holds until the method ends.
    InputBlock block;
    mapUpdateStartAnimation->Host().SetActive(true);
    mapUpdateStartAnimation->Play();
    co_await mapUpdateStartAnimation->WaitEnd();
    mapUpdateStartAnimation->Host().SetActive(false);
    FadeChangedLines(0);
    // As long as the fade itself, so that the changed lines are invisible when they get their new
    // colours below.
    co_await Delay(LineFadeDuration);
    for (auto& site : sites) {
      if (!site->IsChanged()) continue;
      // Not waited for, so the animations overlap. Three changed sites start at 0, 0.2 and 0.4
      // seconds, and the lines return at 0.6.
      Forget(site->PlayUpdateAsync());
      co_await Delay(SiteAnimationInterval);
    }
    for (auto& line : lines) line->ChangeNowSprite();
    FadeChangedLines(1);
    co_await Delay(1);
    // Neither tween is waited for: the daylight returns while the next piece of news may already
    // begin.
    Tween::Color(*backgroundImage, Color(), UIFadeDuration);
    Tween::Alpha(*mapBaseImageSmall, 1, UIFadeDuration);
  }
  void FadeChangedLines(float alpha) {
    for (auto& line : lines)
      if (line->IsChanged()) line->Fade(alpha, LineFadeDuration);
  }

  Task<> PlayGuerrillaAsync() {
    {
      // The inner scope ends the block before the episode starts, so that the player can tap there
      // again.
      InputBlock block;
      Ref show = Layouts::Create<ClipPlayer>("Jack/Guerrilla", &Host());
      co_await show->WaitEnd();
      show->Host().Destroy();
    }
    co_await JackADVTypeExtension::PlayAsync(JackADVType::GuerrillaStart);
  }

  // ---- and then the player's turn

  Task<> ShowUIAsync() {
    // Only now, because SetData has hidden these icons and they would give away the new state
    // during the map update.
    for (auto& site : sites) site->ShowAttackIcon(data.teamId);
    ShowBossInfo();
    mapBaseImageBig->SetActive(true);
    co_await GameUtility::EasingAsync(UIFadeDuration, [this](float progress) { uiCanvas->SetAlpha(progress); });
  }

  void ShowBossInfo() {
    auto& info = *data.jackEventInfo;
    // An end of 0 means over. Otherwise one of the two timers runs: with a start of 1000 and an
    // end of 1600, a clock at 900 counts 100 seconds to the arrival, and a clock at 1000 counts
    // 600 to the departure.
    bool isOver = info.bossEndTime == 0, areHere = Now() >= info.bossStartTime;
    bossFinishIcon->SetActive(isOver);
    bossOpenTimer->Host().Parent()->SetActive(!isOver && areHere);
    bossCloseTimer->Host().Parent()->SetActive(!isOver && !areHere);
    // The boss site then stays closed, as SetData left it.
    if (isOver) return;
    if (areHere) CountDown(*this, bossOpenTimer, info.bossEndTime);
    else CountDown(*this, bossCloseTimer, info.bossStartTime);
    auto boss = std::ranges::find(sites, static_cast<int32_t>(JackSiteMaster::Kind::Boss), [](auto& site) { return site->SiteType(); });
    if (boss != sites.end()) (*boss)->SetOpen(areHere);
  }

  Task<> ReopenAsync(int64_t siteId) {
    // An id that matches no site, such as the 0 for none, opens nothing.
    auto site = std::ranges::find(sites, siteId, [](auto& site) { return site->Site->siteId; });
    if (site != sites.end()) co_await (*site)->OpenDetailAsync();
  }

  // Owns the site records. The sites and the linkedSites lists hold pointers into siteInfoList, so
  // that list must not grow, shrink or be replaced while they are in use.
  NetworkModel::ResJackMap data;
  std::vector<Ref<JackMapLine>> lines;
  std::vector<Ref<JackMapSite>> sites;
};
