/*
 * Shows a site of the media jack from close by and starts a battle for it. OpenAsync puts the
 * server's detail into the popup before SetData, as the graph, the difficulties and the kind of
 * resource all depend on it. A filled battleList makes it a boss battle paid with guerrilla
 * points; otherwise charisma pays for a user battle. The battle button saves the boost, sees that
 * there is enough, asks the server for the battle and passes its reply to the preparation scene.
 */
#include "JackMapPopup.h"
#include "JackSceneBase.h"
#include "cards/EventIdolMasters.h"
#include "engine/core/Random.h"
#include "events/board/JackMasters.h"
#include "foundation/Busy.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/RichTextExtension.h"
#include "net/SceneRequest.h"
#include "player/Recovery.h"
#include "storage/Session.h"
#include "storage/SystemConfigMaster.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"
#include "ui/widgets/DownloadedPictures.h"

using MessageManager::GetMessage;

// ---- what battles are paid with

void JackCharismaGauge::Initialize(int64_t guerrillaPointNum) {
  UpdateCharisma();
  ShowGuerrillaPoint(guerrillaPointNum);
}

// Keeps the number as well as showing it, because UpdateGuerrillaPoint subtracts from the one
// kept: 50 less a cost of 20 shows 30.
void JackCharismaGauge::ShowGuerrillaPoint(int64_t num) {
  currentGuerrillaPoint = num;
  RichTextExtension::SetText(*guerrillaPoint, num);
}

// ---- the graph

float JackGraph::HeightOf(int64_t value, int64_t top) {
  // Heights go in whole units, at least one. Against a top of 100, a value of 50 gives 9 units and
  // a height of 63, and 1 still gives one unit, 7. The top itself reaches 18 units, 126; a top of
  // 0 leaves everyone at 7.
  float rate = top > 0 ? static_cast<float>(value) / static_cast<float>(top) : 0;
  return std::max(1.f, std::nearbyint(rate * MaxCount)) * UnitSize;
}

void JackGraph::SetData(int64_t teamId, float height, size_t rank, bool isHappy) {
  Host().SetActive(true);
  team->SetTeam(teamId);
  // Added to the height the bar already has, so this is meant to run once on a fresh clone.
  graph->SetHeight(graph->Size().y + height);
  rankText->SetText(std::to_string(rank + 1));
  std::vector<const JackCharacterMaster*> members = JackCharacterMaster::FindAll([=](auto& row) { return row.TeamId == teamId; });
  // A team without characters keeps its bar and rank but gets no picture.
  if (members.empty()) return;
  auto who = members[static_cast<size_t>(Random::Shared().Range(int64_t{0}, std::ssize(members)))];
  ResourceManager::Instance().LoadTexture(*character, LittleIdolPicture(static_cast<size_t>(who->CharacterId), isHappy ? "happy" : "sad"));
  // Happy idols behind the first are drawn at 0.85; the first and the sad ones keep their size.
  if (isHappy && rank > 0) character->Host().SetScale(CharacterScale);
}

// Takes the greatest power of ten not above top. For 2500 that is 1000, written 1k and drawn at
// 1000 * 126 / 2500 = 50.4; for 45000 it is 10k at 28. The largest int64_t has 19 digits and so
// gets no further than E.
std::optional<JackGraphManager::Scale> JackGraphManager::Scale::Of(int64_t top) {
  if (top <= 0) return std::nullopt;
  static constexpr std::string_view prefixes = " kMGTPEZY";
  size_t place = std::to_string(top).size() - 1;
  auto round = static_cast<float>(std::pow(10., place));
  auto text = std::to_string(static_cast<int>(std::pow(10, place % 3)));
  return Scale{round * BaseLineMaxY / static_cast<float>(top), text + prefixes[place / 3]};
}

void JackGraphManager::SetData(const NetworkModel::SiteInfo& site, const NetworkModel::ResJackMapDetail& detail) {
  // Home sites and jacked ones have no contest to draw. They leave here with the name of the
  // holding team in place of the graph.
  if (site.Master()->Type == static_cast<int32_t>(JackSiteMaster::Kind::Home))
    return SetJacking(site.nowTeam, MessageID::JackSiteStatusHome);
  if (site.IsJacked()) return SetJacking(site.nowTeam, MessageID::JackSiteStatusJacking);
  onJack->Host().SetActive(false);
  // A copy is sorted, since the detail belongs to the popup. Equal teams keep the order of the
  // reply, and the front then gives the top for all bars.
  auto teams = detail.popularList;
  std::ranges::stable_sort(teams, std::greater(), &NetworkModel::JackPopular::value);
  graphBase->Host().SetActive(false);
  auto top = teams.empty() ? 0 : teams.front().value;
  auto scale = Scale::Of(top);
  baseLine->SetActive(scale.has_value());
  if (scale) {
    // Moves the line up from where the layout has it, so a second call would raise it again.
    baseLine->SetAnchoredPosition(baseLine->AnchoredPosition() + Vec3{0, scale->Y, 0});
    baseLineText->SetText(scale->Text);
  }
  // If team 3 leads team 1, the map holds 1 with rank 1 and 3 with rank 0, and team 1 is drawn
  // first.
  std::map<int64_t, size_t> places;                            // teams stand in their order, not in that of the day
  for (size_t rank = 0; rank < teams.size(); ++rank) places[teams[rank].teamId] = rank;
  for (auto [teamId, rank] : places) {
    using enum JackGraph::AnimationType;
    // The better half is happy, the middle included: of three teams ranks 0 and 1, of four teams
    // also 0 and 1.
    bool isHappy = 2 * rank < teams.size();
    auto graph = graphBase->Host().Clone(graphBase->Host().Parent())->Get<JackGraph>();
    graph->SetData(teamId, JackGraph::HeightOf(teams[rank].value, top), rank, isHappy);
    // Just the player's own team moves; the other bars stand still.
    if (teamId == detail.teamId) graph->Play(rank == 0 ? Happy : isHappy ? LittleHappy : Sad);
  }
}

void JackGraphManager::SetJacking(int64_t teamId, MessageID message) {
  isJacking = true;
  onBattle->SetActive(false);
  onJack->SetTeam(teamId);
  auto team = JackTeamMaster::GetByPK(teamId);
  jackText->SetText(GetMessage(message, team ? team->Name : std::string()));
}

// ---- the popup

Task<> JackMapPopup::OpenAsync(NetworkModel::SiteInfo& site, NetworkModel::ResJackMapDetail detail) {
  auto popup = co_await PopupCreator::CreatePopupAsync<JackMapPopup>();
  popup->data = std::move(detail);
  popup->SetData(site);
  co_await popup->ShowAndWaitHidePopupAsync();
}

void JackMapPopup::SetData(const NetworkModel::SiteInfo& site) {
  siteId = site.siteId;
  title->SetText(site.Master()->Name());
  // Must come first, as it decides what IsJacking answers below.
  graph->SetData(site, data);
  bool canAttack = !graph->IsJacking() && site.CanAttack(data.teamId);
  battlePanel->SetActive(canAttack);
  // A jacked or home site shows neither panel, as the graph already says who holds it.
  noBattlePanel->SetActive(!canAttack && !graph->IsJacking());
  // Without a battle the unit, the boost and the button stay unprepared, so the button has no
  // listener here.
  if (!canAttack) return;
  Forget(unit->InitializeAsync(BattleStageType::Jack));
  MakeDifficulties();
  InitializeBoost();
  battleButton->Clicked().Subscribe(*this, [this] { Forget(StartAsync()); });
}

void JackMapPopup::MakeDifficulties() {
  difficulties->SetActive(IsBoss());
  difficultyToggleBase->Host().SetActive(false);
  for (auto& boss : data.battleList) {
    auto toggle = difficultyToggleBase->Host().Clone(difficultyToggleBase->Host().Parent())->Get<Toggle>();
    toggle->Host().SetActive(true);
    toggle->GetBelow<Text>(InactiveToo)->SetText(boss.difficulty);
    difficultyToggles.push_back(toggle);
  }
  if (!IsBoss()) return;
  // The list is not empty past the return above, so last is at least 0. A remembered difficulty of
  // 4 becomes 2 where a site has just three.
  auto last = static_cast<int32_t>(difficultyToggles.size()) - 1;
  difficultyToggles[static_cast<size_t>(std::clamp(Session::GetValue(SessionKey::JackBossDifficulty), 0, last))]->Set(true);
}

// Gives the position in battleList, as the toggles were made in that order; with none switched on
// it is 0.
int32_t JackMapPopup::SelectedDifficulty() const {
  auto chosen = std::ranges::find_if(difficultyToggles, [](auto& toggle) { return toggle->IsOn(); });
  return chosen == difficultyToggles.end() ? 0 : static_cast<int32_t>(chosen - difficultyToggles.begin());
}

void JackMapPopup::InitializeBoost() {
  auto name = ConsumeResourceTypeExtension::GetResourceName(Resource());
  boostTitleText->SetText(GetMessage(MessageID::Boost, name));
  resourceNameText->SetText(GetMessage(MessageID::ConsumePoint, ConsumeResourceTypeExtension::GetResourceShortName(Resource())));
  totalCostText->SetColor(IsBoss() ? guerrillaPointColor : charismaColor);
  // How many times the base cost the points can cover, with what is already paid added. With 50
  // points, a cost of 10 and a paid rate of 1 this is 5 + 1 = 6. It does not fall below 1, and a
  // cost of 0 avoids the division.
  int64_t affordable = data.useResourceNum > 0 ? std::max<int64_t>(data.guerrillaPoint / data.useResourceNum + data.paidRate, 1) : 1;
  // Boss battles are held to the points at hand as well as to the configured limit; charisma has
  // just the configured one.
  int64_t maxRate = IsBoss() ? std::min<int64_t>(affordable, GetValue(ConfigEvent::MaxGuerrillaPointCoefficient))
                             : GetValue(ConfigEvent::MaxCharismaCoefficientForJack);
  ResourceBoostSelectConfig config = ConsumeResourceConfig::Of(Resource(), ConsumeSituation::Jack, data.useResourceNum, maxRate);
  config.Paid = static_cast<int32_t>(data.paidRate);
  // The points are copied, so the panel goes on seeing the number from when the popup was opened.
  if (IsBoss()) config.GetCurrentResourceNum = [points = data.guerrillaPoint] { return points; };
  resourceBoostPanel->Initialize(config);
}

// The rate is not read from the panel, so StartAsync has the panel save its value before
// PrepareAsync comes here.
NetworkModel::ReqJackBattlePreparation JackMapPopup::Asked() const {
  return {.siteId = siteId, .resourceConsumeRate = ConsumeResourceTypeExtension::GetCoefficient(Resource(), ConsumeSituation::Jack)};
}

// ---- into the battle

Task<> JackMapPopup::StartAsync() {
  if (isStarting) co_return;                    // a second tap would pay twice
  // Lives to the end of this coroutine, and so covers the recovery popup and the request too.
  Busy starting(*this, isStarting);
  resourceBoostPanel->SaveValue(false);
  if (co_await resourceBoostPanel->HasEnoughAsync([this] { return RecoverAsync(); })) co_await PrepareAsync();
}

// Tells whether it is worth going on. Charisma can be refilled with an item, while a lack of
// guerrilla points just gets a message and false.
Task<bool> JackMapPopup::RecoverAsync() {
  if (!IsBoss())
    co_return co_await RecoveryCharismaWithItemUseCase::SelectAndUseItemAsync([] {
      // The gauge belongs to another part of the screen and may not be there, so it is looked up
      // at the moment of use.
      if (auto gauge = ObjectWorld::Find<JackCharismaGauge>()) gauge->UpdateCharisma();
    });
  co_await DevuPopupCreator::OkPopupAsync(MessageID::JackGuerrillaPointShortage);
  co_return false;
}

Task<> JackMapPopup::PrepareAsync() {
  using namespace NetworkModel;
  auto cost = resourceBoostPanel->BoostedResourceNum();
  auto asked = Asked();
  ResJackBattleUserPreparation reply;
  if (IsBoss()) reply = co_await Ask<ResJackBattleBossPreparation>(asked);
  else reply = co_await Ask<ResJackBattleUserPreparation>(asked);
  auto battle = std::make_shared<JackBattleLoadParameter>(asked, std::move(reply));
  auto gauge = ObjectWorld::Find<JackCharismaGauge>();
  if (IsBoss()) {
    // The difficulty is put in before Save, so that a resumed battle has the same enemy.
    battle->EnemyIndex = SelectedDifficulty();
    battle->Save();
    Session::Set(SessionKey::JackBossDifficulty, battle->EnemyIndex);
    // The remaining points are worked out here from the boosted cost, not taken from the reply.
    if (gauge) gauge->UpdateGuerrillaPoint(cost);
  } else if (gauge) gauge->UpdateCharisma();
  SceneManager::Instance().LoadScene(Scene::JackBattlePreparation, battle);
}

DEFINE_COMPONENT(JackCharismaGauge)
DEFINE_COMPONENT(JackGraph)
DEFINE_COMPONENT(JackGraphManager)
DEFINE_COMPONENT(JackMapPopup)
