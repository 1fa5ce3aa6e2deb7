/*
 * Places and colours the ways and sites of the map, and opens a site's details on a tap. Both
 * kinds keep the team before and after the last map update, and the map scene switches between the
 * two to replay a change. SetData has to come first, since it fills the teams and, for a site, the
 * pointer that the other methods read. The standing of a team at a site is worked out here from
 * the popularity list.
 */
#include "JackMapViews.h"
#include "JackMapPopup.h"
#include "cards/EventIdolMasters.h"
#include "events/board/JackMasters.h"
#include "foundation/SceneManager.h"
#include "net/SceneRequest.h"
#include "storage/resources/ResourceManager.h"
#include "ui/widgets/DownloadedPictures.h"

// The master row is read unchecked, so sites without one must be sorted out beforehand, as the map
// scene does.
static Vec2 PlaceOf(const NetworkModel::SiteInfo& site) {
  return {static_cast<float>(site.Master()->PositionX), static_cast<float>(site.Master()->PositionY)};
}

// Paints with nowTeam, so SetData must have set the teams before it calls this.
void JackMapObjectBase::initialize(const NetworkModel::SiteInfo& site) {
  Host().SetActive(true);
  Host().SetAnchoredPosition(PlaceOf(site));
  ChangeNowSprite();
}

// ---- ways

void JackMapLine::SetData(const NetworkModel::SiteInfo& site1, const NetworkModel::SiteInfo& site2) {
  // A way belongs to a team only when both ends do: ends held by 2 and 2 give 2, ends held by 2
  // and 3 give 0. Past and present are judged apart, so losing one end makes the way a changed
  // one.
  prevTeam = site1.prevTeam == site2.prevTeam ? site1.prevTeam : 0;
  nowTeam = site1.nowTeam == site2.nowTeam ? site1.nowTeam : 0;
  initialize(site1);
  auto way = PlaceOf(site2) - PlaceOf(site1);
  // The picture runs along its height, hence the quarter turn. A second site straight above gives
  // 90 - 90 = 0 degrees, one to the right gives -90. The height becomes the distance and the width
  // stays.
  Host().SetRotation(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float> - 90);
  Host().SetSizeDelta({Host().SizeDelta().x, way.Length()});
}

// ---- sites

void JackMapSite::SetData(NetworkModel::SiteInfo& site) {
  Site = &site;
  prevTeam = site.prevTeam;
  nowTeam = site.nowTeam;
  initialize(site);
  // The type is the index of the look, and a type outside the list shows none.
  for (size_t i = 0; i < looks.size(); ++i) looks[i]->SetActive(static_cast<int32_t>(i) == SiteType());
  ripple->Host().SetActive(false);
  attackIcon->SetActive(false);
  statusPlate->SetActive(false);
  bool isHome = SiteType() == static_cast<int32_t>(JackSiteMaster::Kind::Home);
  flag->Host().SetActive(isHome);
  auto keeper = JackCharacterMaster::Find([&](auto& row) { return row.TeamId == nowTeam; });
  if (isHome && keeper)
    ResourceManager::Instance().LoadTexture(*flag, LittleIdolPicture(static_cast<size_t>(keeper->CharacterId), "happy"));
  SetOpen(SiteType() != static_cast<int32_t>(JackSiteMaster::Kind::Boss));     // that one opens with its bosses
  button->Clicked().Subscribe(*this, [this] { Forget(OpenDetailAsync()); });
}

void JackMapSite::ShowRipple() {
  ripple->Host().SetActive(true);
  // The ripple carries the old colour while the site itself turns to team 0, until PlayUpdateAsync
  // paints it anew.
  ripple->SetTeam(prevTeam);
  team->SetTeam(0);
}

Task<> JackMapSite::PlayUpdateAsync() {
  updateAnimation->Play();
  co_await Delay(0.2f);                         // it has shrunk until then
  ChangeNowSprite();
}

Task<> JackMapSite::OpenDetailAsync() {
  auto detail = co_await Ask<NetworkModel::ResJackMapDetail>({.siteId = Site->siteId});
  // The server is asked on each tap, and its answer may show that the map has moved on. The reload
  // is forced because the map is already the current scene.
  if (detail.eventInfo && detail.eventInfo->IsMapUpdated()) SceneManager::Instance().LoadScene(Scene::JackMap, {}, {.forceReload = true});
  else co_await JackMapPopup::OpenAsync(*Site, std::move(detail));
}

void JackMapSite::ShowAttackIcon(int64_t teamId) {
  if (SiteType() != static_cast<int32_t>(JackSiteMaster::Kind::Normal)) return;
  attackIcon->SetActive(Site->CanAttack(teamId));
  auto status = CalculateBattleStatus(Site->popularList, teamId, nowTeam);
  statusPlate->SetActive(status.has_value());
  if (!status) return;
  // Relies on the order of the enumeration: 0 and 1 are ahead, 2 and 3 behind. The same number
  // picks the clip below.
  bool isAhead = *status < BattleStatus::LittleDisadvantage;
  triangleImage->SetName(isAhead ? "up" : "down");
  pointText->SetText(isAhead ? "優勢" : "劣勢");
  for (Graphic* part : {static_cast<Graphic*>(triangleImage.Get()), static_cast<Graphic*>(pointText.Get())})
    part->SetColor(isAhead ? advantageColor : disadvantageColor);
  siteAnimation->Play(static_cast<int>(*status));
}

std::optional<JackMapSite::BattleStatus> JackMapSite::CalculateBattleStatus(
  std::vector<NetworkModel::JackPopular> popularList, int64_t teamId, int64_t nowTeam) {
  using enum BattleStatus;
  constexpr float close = 0.95f;
  // The highest value comes first, and among equals the own team, so a shared lead still finds it
  // at the front. The list is a copy, so sorting leaves the site's own order alone.
  std::ranges::stable_sort(popularList, {}, [=](auto& team) { return std::pair(-team.value, team.teamId != teamId); });
  auto mine = std::ranges::find(popularList, teamId, &NetworkModel::JackPopular::teamId);
  if (mine == popularList.end()) return std::nullopt;
  auto isClose = [](int64_t less, int64_t more) { return static_cast<float>(less) / static_cast<float>(more) >= close; };
  // Behind the leader, 96 against 100 is 0.96 and still close, while 90 against 100 is not.
  if (mine != popularList.begin()) return isClose(mine->value, popularList.front().value) ? LittleDisadvantage : Disadvantage;
  auto second = std::next(mine);
  if (second == popularList.end()) return std::nullopt;
  // A tie favours the team that holds the site. It is settled before isClose, which would
  // otherwise divide zero by zero when nobody has any popularity.
  if (second->value == mine->value) return nowTeam == teamId ? LittleAdvantage : LittleDisadvantage;
  return isClose(second->value, mine->value) ? LittleAdvantage : Advantage;
}

DEFINE_COMPONENT(JackMapLine)
DEFINE_COMPONENT(JackMapSite)
