/*
 * Shows how the points of each card have grown in a live, as gauges sorted into teams, groups and
 * positions, and tells in a popup what a full gauge brings. The list builds one data object per
 * team, its nodes hand the entries to the items, and each item fills its gauges in turn. IsAfter
 * in the team data decides whether a node draws the old or the new values, and is set once the
 * animation is over. As an item can be given another card while it is still playing, its counter
 * shown tells a running animation to stop drawing.
 */
#include "IntimateList.h"
#include "cards/CharacterMaster.h"
#include "cards/UserCard.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Shader.h"
#include "foundation/Sounds.h"
#include "foundation/text/NumberExtension.h"
#include "player/RewardData.h"
#include "story/data/ScenarioMasters.h"
#include "story/player/AdvUseCase.h"
#include "ui/popups/PopupCreator.h"
#include "ui/widgets/AnimationUtility.h"

// What rises behind them.
static Engine::Shader heartShader("Result/Heart", R"(
vec4 Shade() {
  vec2 p = vec2(abs(local.x - 0.5) * 1.34, local.y * 1.24 - 0.06);
  vec2 round = p - vec2(0.25, 0.75), top = p - vec2(0.0, 1.0), side = p - 0.5 * max(p.x + p.y, 0.0);
  float d = p.x + p.y > 1.0 ? length(round) - 0.3536 : sqrt(min(dot(top, top), dot(side, side))) * sign(p.x - p.y);
  float pixel = max(length(vec2(dFdx(p.y), dFdy(p.y))), 0.005);
  return vec4(mix(tint.rgb, vec3(tint.a), 0.4 * local.y), tint.a) * clamp(0.5 - d / pixel, 0.0, 1.0);
})");

namespace ovo {

ResultIntimateModel::ResultIntimateModel(const std::vector<NetworkModel::IntimateRewardNetworkModel>& rewards) {
  for (auto& reward : rewards) {
    auto& entry =
      IntimateList.emplace_back(reward.team, reward.group, reward.position, reward, UserCardModelService::GetUserCard(reward.userCardId));
    // A gauge that was full before this live does not count: it must have changed and be at its
    // maximum now. One such gauge in the whole list is enough.
    IsAnyIntimateMax |=
      std::ranges::any_of(entry.IntimatePointList, [](auto& difference) { return difference.HasDiff() && difference.IsMax(); });
  }
}

// ---- a gauge

void ResultIntimateItemGauge::SetData(const IntimatePointDiffData& difference, bool isAfter) {
  Host().SetActive(true);
  maxValue = difference.MaxIntimatePoint;
  // Kept for RenderGauge, which needs the old value to tell the gain from what was there.
  before = difference.BeforeIntimatePoint;
  RenderGauge(isAfter ? difference.IntimatePoint : difference.BeforeIntimatePoint);
}
void ResultIntimateItemGauge::RenderGauge(int64_t value) {
  auto partOf = [this](int64_t points) {
    // A maximum of 0 gives an empty gauge instead of a division by zero.
    return maxValue > 0 ? std::clamp(static_cast<float>(points) / static_cast<float>(maxValue), 0.f, 1.f) : 0;
  };
  constexpr float leastSeen = 0.04f;
  float old = partOf(std::min(before, value));
  gauge->SetAnchors({0, 0}, {old, 1});
  // Both bars begin at the left edge, so what fresh has beyond old is the gain. A small one is
  // widened to be seen: from 100 to 110 of 500 is 0.2 to 0.22, drawn to 0.24. Without a gain both
  // end at the same place.
  fresh->SetAnchors({0, 0}, {value > before ? std::max(partOf(value), std::min(old + leastSeen, 1.f)) : old, 1});
  maxTextObj->SetActive(value == maxValue);
}
Task<> ResultIntimateItemGauge::PlayMaxAnimationAsync() {
  maxEcho->Play();
  // The heart jumps to 1.8 times its size and swings back. The task lasts as long as this tween;
  // the echo is not waited for.
  heart->SetScale(1.8f);
  co_await Tween::Scale(*heart, 1, 0.6f).SetEase(Ease::OutElastic);
}

// ---- a card

void ResultIntimateItem::Initialize(const IntimateData* entry, bool isAfter) {
  // Raised before anything else changes, so that an animation still running for the former card
  // finds its number out of date and leaves the new texts alone.
  ++shown;
  icon->SetData(entry ? entry->UserCard : nullptr, true);
  auto card = entry && entry->UserCard ? entry->UserCard->CardMaster() : nullptr;
  auto idol = card ? CharacterClientMaster::GetByPK(card->CharacterId, 0) : nullptr;
  if (Color color; idol && Color::FromText(color, idol->StageColor)) theme->SetMain(color);
  numberObj->SetActive(entry != nullptr);
  // All off at first; Render switches on those that have a value.
  for (auto& gauge : gauges) gauge->Host().SetActive(false);
  differences = entry ? entry->IntimatePointList : std::vector<IntimatePointDiffData>();
  // An empty place also has no differences now, so a later PlayAnimationAsync ends at once.
  if (!entry) return;
  int64_t gain = 0, most = 0;
  for (auto& difference : differences) {
    // Sums over all gauges of the card: 100 to 130 of 200 and 0 to 20 of 100 read "+50" and
    // "/300".
    gain += difference.IntimatePoint - difference.BeforeIntimatePoint;
    most += difference.MaxIntimatePoint;
  }
  diffText->Host().Parent()->SetActive(gain > 0);
  diffText->SetText(Format("+{0}", gain));
  maxText->SetText(Format("/{0}", most));
  Render(isAfter);
}

void ResultIntimateItem::Render(bool isAfter) {
  int64_t sum = 0;
  for (size_t i = 0; i < differences.size(); ++i) {
    // The number counts every difference, even one for which there is no gauge to draw.
    sum += isAfter ? differences[i].IntimatePoint : differences[i].BeforeIntimatePoint;
    if (i < gauges.size()) gauges[i]->SetData(differences[i], isAfter);
  }
  currentText->SetText(std::to_string(sum));
}

// One gauge after the other; the number goes on from where the last one has ended.
Task<> ResultIntimateItem::PlayAnimationAsync(Ref<ResultIntimateTeamScrollList> list, CancelToken token) {
  // Left before OnGaugeStart, so a card without any gain does not set off what listens to it.
  if (std::ranges::none_of(differences, &IntimatePointDiffData::HasDiff)) co_return;
  list->OnGaugeStart.Invoke();
  int mine = shown;
  int64_t offset = 0;
  try {
    for (size_t i = 0; i < std::min(differences.size(), gauges.size()) && mine == shown; ++i) {
      // A copy, since Initialize may replace the list while this coroutine is suspended.
      auto difference = differences[i];
      if (difference.HasDiff()) {
        // Captures by value for the same reason, and draws nothing once the item shows another
        // card.
        auto update = [this, mine, i, difference, offset](float part) {
          if (mine != shown) return;
          auto now = difference.BeforeIntimatePoint +
            static_cast<int64_t>(part * static_cast<float>(difference.IntimatePoint - difference.BeforeIntimatePoint));
          // offset holds the final points of the gauges before this one. After a first gauge that
          // went from 100 to 130, a second from 0 to 20 counts from 130 to 150.
          currentText->SetText(std::to_string(offset + now));
          gauges[i]->RenderGauge(now);
        };
        co_await ovo::Component::Animation::AnimationUtility::PlayEase(
          difference.IsMax() ? EasingType::Linear : EasingType::OutCubic, update, 1, token);
        if (difference.IsMax() && mine == shown) {
          list->OnGaugeMax.Invoke();
          auto effect = gauges[i]->PlayMaxAnimationAsync();
          // The heart is waited for if no growing gauge follows directly; otherwise it beats on
          // while the next gauge already fills.
          if (i + 1 == differences.size() || !differences[i + 1].HasDiff()) co_await effect;
          else Forget(std::move(effect));
        }
      }
      // Also for gauges without a gain, whose points are part of the sum.
      offset += difference.IntimatePoint;
    }
  } catch (const Canceled&) {}                  // a tap: the end is shown
  // Sets the exact end values, after a tap as well. If the item has changed hands, its new card
  // has already been drawn and must be left alone.
  if (mine == shown) Render(true);
}

void ResultIntimateItem::PlayMaxAnimation() {
  // The same gauges that would celebrate in PlayAnimationAsync, but all at once and without
  // waiting.
  for (size_t i = 0; i < std::min(differences.size(), gauges.size()); ++i)
    if (differences[i].HasDiff() && differences[i].IsMax()) Forget(gauges[i]->PlayMaxAnimationAsync());
}

// ---- a team

const IntimateData* ResultIntimateTeamListData::Find(int group, int position) const {
  // Group and position count from 1. The pointer leads into this team's own list and holds only
  // while that list is unchanged.
  auto found = std::ranges::find_if(TeamIntimateList, [=](auto& entry) { return entry.GroupId == group && entry.PositionId == position; });
  return found == TeamIntimateList.end() ? nullptr : &*found;
}

void ResultIntimateTeamScrollListNode::onCreate() {
  for (size_t i = 0; i < groups.size(); ++i) {
    auto number = static_cast<int64_t>(i) + 1;
    groups[i]->originalNumberText->SetText(Format("{0}{1}", number, NumberExtension::GetOrdinal(number)));
    // Staggers the rows: the first starts at once, the third after twice the delay.
    groups[i]->tween->SetStartFrame(static_cast<int>(i) * AdditionalTweenDelay);
  }
}

void ResultIntimateTeamScrollListNode::UpdateData() {
  auto team = Data<ResultIntimateTeamListData>();
  if (!team) return;
  teamTypeImage->Host().Parent()->SetActive(team->TeamId > 0);
  // Team 1 is A, team 2 is B; numbers past 26 stay at Z. The plate is hidden for 0 and below.
  teamTypeImage->SetText(std::string(1, static_cast<char>('A' + std::clamp(team->TeamId - 1, 0, 25))));
  for (int group = 0; group < static_cast<int>(groups.size()); ++group) {
    auto& row = *groups[group];
    row.Host().SetActive(group < team->GroupCount());
    // Every position is set, also one without an entry, which gets null and so clears what a
    // former team has left there.
    for (int position = 0; position < static_cast<int>(row.items.size()); ++position)
      row.items[position]->Initialize(team->Find(group + 1, position + 1), team->IsAfter);
  }
}

void ResultIntimateTeamScrollList::MakeList(const std::vector<IntimateData>& entries) {
  // The map puts the teams in order of their number; within a team the entries keep the order they
  // came in.
  std::map<int32_t, std::vector<IntimateData>> byTeam;
  for (auto& entry : entries) byTeam[entry.TeamId].push_back(entry);
  teams.clear();
  for (auto& [team, members] : byTeam) teams.push_back(std::make_shared<ResultIntimateTeamListData>(team, std::move(members)));
  ScrollList::MakeList(teams);
}

Task<> ResultIntimateTeamScrollList::PlayGaugeAnimationAsync(CancelToken token) {
  std::vector<Task<>> playing;
  // Takes the items that exist below the list now; teams without a node have none and are covered
  // by IsAfter.
  for (auto* item : GetAllBelow<ResultIntimateItem>()) playing.push_back(item->PlayAnimationAsync(this, token));
  // Items catch the cancellation themselves, so after a tap this still comes to its end and the
  // teams are marked.
  co_await WhenAll(std::move(playing));
  for (auto& team : teams) team->IsAfter = true;               // those that are scrolled into sight from now on
}

void ResultIntimateTeamScrollList::PlayGaugeMaxAnimation() {
  for (auto* item : GetAllBelow<ResultIntimateItem>()) item->PlayMaxAnimation();
}

}

// ---- a full gauge

void IntimatePopup::SetData(const std::vector<NetworkModel::RewardItem>& rewards, const CardMaster& card) {
  cardIcon->SetData(&card);
  text->SetText(MessageManager::GetMessage(MessageID::LiveStageIntimateMax, card.CardName));
  std::string lines;
  // Stays hidden unless an episode is among the rewards.
  playButton->Host().SetActive(false);
  for (auto& item : rewards) {
    RewardData data(item);
    if (!lines.empty()) lines += "\n";
    lines += MessageManager::GetMessage(MessageID::LiveStageIntimateMaxReward, data.Num, data.Name());
    if (data.Type != RewardType::Episode) continue;
    lines += MessageManager::GetRawMessage(MessageID::LiveStageIntimateMaxScenario);
    playButton->Host().SetActive(true);
    // The id is captured by value because data lasts for one pass of the loop only.
    playButton->Clicked().Subscribe(*this, [this, id = data.Id] { Forget(PlayEpisodeAsync(id)); });
  }
  reward->SetText(lines);
}

// The popup waits behind the episode and comes back after it.
Task<> IntimatePopup::PlayEpisodeAsync(int64_t scenarioId) {
  auto master = ScenarioMaster::GetByPK(scenarioId);
  if (!master) co_return;
  using namespace ovo::Adv;
  // The button goes only if the episode was really played; after any other answer it stays, and
  // the episode can be chosen again.
  if (co_await AdvUseCase::OfferAsync(*master, std::make_shared<AdvOption>(), true) == AdvUseCase::Offer::Played)
    playButton->Host().SetActive(false);
}

// Takes the entry by value, so that it lasts through the waiting for the popup. Without a card or
// rewards nothing opens, and the caller goes on at once.
Task<> IntimatePopup::ShowAndWaitHideAsync(ovo::IntimateData entry) {
  auto card = entry.UserCard ? entry.UserCard->CardMaster() : nullptr;
  if (!card || entry.RewardItems.empty()) co_return;
  auto popup = co_await PopupCreator::CreatePopupAsync<IntimatePopup>();
  popup->SetData(entry.RewardItems, *card);
  PlaySE(SE::LevelUp);
  co_await popup->ShowAndWaitHidePopupAsync();
}

DEFINE_COMPONENT(ovo::ResultIntimateItemGauge)
DEFINE_COMPONENT(ovo::ResultIntimateItem)
DEFINE_COMPONENT(ovo::ResultIntimateItemGroup)
DEFINE_COMPONENT(ovo::ResultIntimateTeamScrollListNode)
DEFINE_COMPONENT(ovo::ResultIntimateTeamScrollList)
DEFINE_COMPONENT(IntimatePopup)
