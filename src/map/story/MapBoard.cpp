/*
 * Lays out one map as a board and fills it. MapArrangement turns a style and its numbers into a
 * function from step to place; MapView asks it for the squares, joins them with lines and scrolls
 * to the player. SugorokuMap loads a map through MapView, remembers it once it is shown, and finds
 * its episode from that. Squares and lines are pooled, so they are set anew for each map.
 */
#include "MapBoard.h"
#include "device/sound/SoundManager.h"
#include "foundation/GaussianBlurTexture.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "player/RewardPopups.h"
#include "storage/resources/ResourceManager.h"
#include "story/browser/EpisodeConfirmor.h"
#include "story/browser/EpisodeTypes.h"
#include <numbers>

namespace Map {

MapSquareModel::MapSquareModel(const MapSquareMaster& master) : Step(master.Step), IsFinal(master.IsFinal) {
  // For now: a first square with a reward becomes Item or Scenario below, one without stays Start.
  if (Step == 0) SquareType = ::Map::SquareType::Start;
  auto content = SquareMaster::GetByPK(master.SquareId);
  if (!content || content->RewardType == 0) return;
  if (content->RewardType == static_cast<int32_t>(RewardType::Episode)) {
    SquareType = ::Map::SquareType::Scenario;
    scenarioId = content->RewardId;
    Reward = ScenarioRewardMaster::GetRewardDatas(scenarioId);
  } else {
    SquareType = ::Map::SquareType::Item;
    Reward = {RewardData(*content)};
  }
}

// ---- the ways that a column can take. Each runs in periods: out to one side, and back.

std::function<Vec2(int step)> MapArrangement::Get(int32_t lineStyle, const std::vector<int32_t>& given) {
  // Style 4 takes height, width of the first row, width of the second, squares in each of the two,
  // and start. The others take height, width, squares from side to side, and start. Start is the
  // place in the period at which step 0 lies.
  size_t needed = lineStyle == 4 ? 6 : 4;
  if (lineStyle < 1 || lineStyle > 4 || given.size() < needed)
    throw std::invalid_argument(Format("no way {0} with {1} numbers", lineStyle, given.size()));
  std::vector<float> p(given.begin(), given.end());
  int start = given[needed - 1];
  if (lineStyle == 4) {
    // With 3 and 3 the period is 8: index 0 lies at the left between two rows, 1 to 3 run right, 4
    // climbs at the right, 5 to 7 run back. A period rises by two heights. The quarter delta
    // centres the first row over the second.
    int first = given[3], second = given[4], period = first + second + 2;
    // A row of one would divide by zero in the spacing below.
    if (first < 2 || second < 2 || start < 0) throw std::invalid_argument("rows of a square way have two squares or more");
    return [=](int step) -> Vec2 {
      float height = p[0], delta = (p[2] - p[1]) / 4, inFirst = p[1] / static_cast<float>(first - 1),
            inSecond = p[2] / static_cast<float>(second - 1);
      int n = step + start, i = n % period;
      float base = static_cast<float>(n / period) * 2 * height;
      if (i == 0) return {delta, base + height / 2};
      if (i <= first) return {2 * delta + inFirst * static_cast<float>(i - 1), base + height};
      if (i == first + 1) return {p[1] + delta * 3, base + height * 1.5f};
      return {inSecond * static_cast<float>(period - 1 - i), base + 2 * height};
    };
  }
  // The turning squares count once: with 4 in line the period is 6, and x runs through 0, 1, 2, 3,
  // 2, 1 intervals.
  int inLine = given[2], period = 2 * (inLine - 1);
  if (inLine < 2 || start < 0) throw std::invalid_argument("a way has two squares or more from side to side");
  return [=](int step) -> Vec2 {
    float height = p[0], width = p[1], interval = width / static_cast<float>(inLine - 1);
    int n = step + start, i = n % period;
    float k = static_cast<float>(n / period);
    float x = i < inLine - 1 ? interval * static_cast<float>(i) : width - interval * static_cast<float>(i - inLine + 1);
    // Style 1 rises evenly with the step, a plain zigzag.
    if (lineStyle == 1) return {x, height / static_cast<float>(period) * static_cast<float>(step)};
    // Style 2 rises on the way out and runs level on the way back, so the next period starts at
    // the height reached.
    if (lineStyle == 2) return {x, height / static_cast<float>(inLine - 1) * static_cast<float>(std::min(inLine - 1, i)) + height * k};
    constexpr float pi = std::numbers::pi_v<float>;
    // Style 3 is a wave: x is evenly spaced and the height follows from the angle. Half the width
    // gives a quarter of the height going out and three quarters coming back. Rounding may push
    // the argument just past 1, where acos has no result, hence the clamp.
    float angle = std::acos(std::clamp(1 - 2 * x / width, -1.f, 1.f));
    return {x, ((i < inLine ? angle : 2 * pi - angle) / (2 * pi) + k) * height};
  };
}

// ---- squares and lines

void MapSquare::OnStart() {
  rewardInfoButton->Clicked().Subscribe(*this, [this] { Forget(ShowRewardsAsync()); });
}

void MapSquare::SetData(const MapSquareMaster& master, int progress, bool isNext, Vec2 position) {
  model.emplace(master);
  Host().SetAnchoredPosition(position);
  for (size_t i = 0; i < looks.size(); ++i) looks[i]->SetActive(i == static_cast<size_t>(model->SquareType));
  // The square on which the player stands counts as passed: at progress 5, square 6 is the first
  // one ahead.
  bool isAhead = progress < model->Step, isToBeWon = isAhead && !model->Reward.empty();
  rewardInfoButton->SetInteractable(isToBeWon);
  // An episode's rewards have no balloon and are shown on a tap. isToBeWon has ruled out an empty
  // list, so front() below has something to give.
  bool hasBalloon = isToBeWon && model->SquareType == SquareType::Item;
  rewardBalloon->SetActive(hasBalloon);
  if (hasBalloon) rewardIcon->SetData(model->Reward.front());
  for (auto& mark : passedMarks) mark->SetActive(!isAhead);
  next->SetActive(isNext);
}

Task<> MapSquare::ShowRewardsAsync() {
  if (model->Reward.empty()) return {};
  if (model->SquareType == SquareType::Scenario) return ovo::Episode::EpisodeConfirmor::ShowRewardListOnTapSquareAsync(model->scenarioId);
  return AcquiredRewardsPopup::ShowAndWaitHideAsync(model->Reward, MessageManager::GetMessage(MessageID::ButtonLabelConfirm),
    MessageManager::GetMessage(MessageID::ScoutBoardCheckItemAttention));
}

void MapLine::SetView(Vec2 from, Vec2 to, bool isPassed) {
  Vec2 way = to - from;
  Host().SetAnchoredPosition(from);
  Host().SetWidth(way.Length());
  // From (0, 0) to (100, 100) the line is about 141 wide and turned by 45 degrees.
  Host().SetRotation({0, 0, std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>});
  image->SetColor(isPassed ? Color{0.5f, 0.5f, 0.5f, 1} : Color());
}

// progress has to be an index into squares; SetSquares limits it beforehand. On the last square
// nothing follows, so the figure is not mirrored.
void MapPlayer::SetPosition(const std::vector<Vec2>& squares, size_t progress) {
  Host().SetAnchoredPosition(squares[progress]);
  bool looksRight = progress + 1 < squares.size() && squares[progress + 1].x >= squares[progress].x;
  iconImage->Host().SetScale({looksRight ? -1.f : 1.f, 1, 1});
}

// ---- the board

void MapView::SetSquares(const CommonMapMaster& map) {
  auto rows = map.Squares();
  if (rows.empty()) throw std::runtime_error("a map without squares");
  squarePool.Initialize(*squareBase);           // only the first time
  linePool.Initialize(*lineBase);
  squareBase->Host().SetActive(false);
  lineBase->Host().SetActive(false);
  // Throws for a bad style while the squares of the former map are still in place.
  auto arrange = MapArrangement::Get(map.Look().LineStyle, map.Look().LineStyleParams);
  // Moves the whole way so that step 0 lies at StartPadding: if it came out at 40, down is -110
  // and the square ends at 150.
  float down = arrange(0).y - StartPadding;
  int progress = map.Step();
  squarePool.ReturnAll();
  linePool.ReturnAll();
  std::vector<Vec2> places;
  for (auto& row : rows) {
    places.push_back(arrange(row.Step) - Vec2{0, down});
    auto& square = squarePool.Get(&*squareParent);
    // Leaves the squares in reverse order of their steps, whatever order the pool hands them out
    // in.
    square.Host().MoveFirst();
    square.SetData(row, progress, !map.IsFree() && row.Step == progress + 1, places.back());        // nobody walks on the free one
  }
  // Compares an index with progress, as the player's place below does, so the rows have to come in
  // order, one per step from 0.
  for (size_t i = 1; i < places.size(); ++i) linePool.Get(&*lineParent).SetView(places[i - 1], places[i], static_cast<int>(i) <= progress);
  goal->SetAnchoredPosition(places.back());
  board->SetHeight(std::max(scroll->Host().Size().y, places.back().y + RestAboveGoal));
  // Progress outside the squares is brought to the first or last one, so the index holds.
  auto here = std::min(static_cast<size_t>(std::max(progress, 0)), places.size() - 1);
  playerIcon->SetPosition(places, here);
  // A square at height 1000 puts the board at -840, which leaves the player 160 from the bottom.
  board->SetAnchoredPosition(Vec2{board->AnchoredPosition().x, SquareFromBottom - places[here].y});
  // The start is not counted: 11 squares make 10 steps.
  progressText->SetText(Format("{0} / {1}", progress, places.size() - 1));
}

Task<> MapView::CreateMapAsync(CommonMapMaster map, bool isShowPlayerIcon) {
  auto& resources = ResourceManager::Instance();
  auto look = map.Look();
  // The pictures are awaited before anything on the board is touched, so the former map stays
  // whole until then.
  auto ground = co_await resources.LoadTextureAsync(look.BgImgPath);
  TextureRef idol, player;
  if (!look.CharacterImgPath.empty()) idol = co_await resources.LoadTextureAsync(look.CharacterImgPath);
  if (isShowPlayerIcon) player = co_await resources.LoadTextureAsync(look.SdImgPath);
  SetSquares(map);
  bgImage->SetTexture(ground ? ovo::GaussianBlurTexture(ground, 150, 1, 3).BluredTexture() : nullptr);
  playerIcon->Host().SetActive(isShowPlayerIcon);
  playerIcon->SetIcon(player);
  charaImage->Host().SetActive(idol != nullptr);
  if (idol) charaImage->SetTexture(idol);
  title->SetText(look.Title);
  subTitle->SetText(map.SubTitle());
  episodeName->SetText(map.EpisodeName());
  episodeName->Host().SetActive(!map.EpisodeName().empty());
}

// ---- with its ways out

void SugorokuMap::OnStart() {
  gotoLiveStageButton->Clicked().Subscribe(*this, [] { SceneManager::Instance().LoadScene(Scene::SongSelect, {}, {.forceReload = true}); });
  gotoEpisodeSceneButton->Clicked().Subscribe(*this, [this] { GoToEpisode(); });
}

Task<> SugorokuMap::SetViewAsync(CommonMapMaster map) {
  co_await view->CreateMapAsync(map, map.MapKey() == MapProgressRepository::CurrentMap());
  // Set after the wait, so a load that fails leaves the former map remembered.
  shown = map;
  gotoLiveStageButton->Host().SetActive(!map.IsCleared());
  gotoEpisodeSceneButton->Host().SetActive(!map.IsFree());
  if (auto group = map.GetGroupViewMaster()) SoundManager::Instance().PlayBGM(group->Bgm());
}

// Takes the first episode square in order and does nothing if there is none. Needs a map in shown,
// which SetViewAsync puts there.
void SugorokuMap::GoToEpisode() {
  for (auto& square : shown->Squares())
    if (MapSquareModel model(square); model.SquareType == SquareType::Scenario)
      return SceneManager::Instance().LoadScene(
        Scene::Episode, std::make_shared<ovo::Episode::EpisodeSceneLoadParameter>(int64_t{model.scenarioId}, 0), {.forceReload = true});
}

DEFINE_COMPONENT(MapSquare)
DEFINE_COMPONENT(MapLine)
DEFINE_COMPONENT(MapPlayer)
DEFINE_COMPONENT(MapView)
DEFINE_COMPONENT(SugorokuMap)

}
