/*
 * Fills a scroll list with charts, either numbered as a ranking or without places. ShowCharts
 * wraps each chart in an item, the list hands the items to its nodes, and a tap on a node's button
 * comes back as an index into those same items.
 */
#include "RateChartList.h"
#include "live/view/ChartLook.h"
#include "storage/resources/ResourceManager.h"

namespace RateDetail {

struct ChartItem : IFlexibleSizeListData {
  ChartItem(const ChartModel& chart, int32_t rank) : Chart(chart), Rank(rank) {}
  // Only a reference: the chart has to outlive the list that shows it.
  const ChartModel& Chart;
  int32_t Rank;                                 // 0: none
};

class RateChartNode : public ScrollListNodeBase {
  COMPONENT(RateChartNode, ScrollListNodeBase)
  FIELD(rank, Ref<Panel>);
  FIELD(rankText, Ref<Text>);
  FIELD(rankColors, std::vector<Color>);        // of the first places; the last one is that of all others
  FIELD(jacket, Ref<RawImage>);
  FIELD(musicName, Ref<Text>);
  FIELD(difficulty, Ref<Panel>);
  FIELD(level, Ref<Text>);
  FIELD(rating, Ref<Text>);
  FIELD(maxRating, Ref<Text>);
  FIELD(playButton, Ref<Button>);
  RECORD_END
public:
  void onCreate() override {
    playButton->Clicked().Subscribe(*this, [this] { Context->OnTapped.Invoke(DataId); });
  }
  void UpdateData() override {
    auto item = Data<ChartItem>();
    if (!item) return;
    auto& chart = item->Chart;
    rank->Host().SetActive(item->Rank > 0);
    rankText->SetText(std::to_string(item->Rank));
    // Place 1 takes the first colour, and places beyond the end take the last: with four colours,
    // place 7 gets the fourth. The clamp also keeps 0, whose panel is hidden, from indexing before
    // the start.
    if (!rankColors.empty()) rank->SetColor(rankColors[std::clamp<size_t>(item->Rank, 1, rankColors.size()) - 1]);
    ResourceManager::Instance().LoadTexture(*jacket, chart.MusicInfo.JacketName());
    musicName->SetText(chart.ChartName());
    difficulty->SetColor(ChartLook::ColorOf(chart.Difficulty));
    level->SetText(chart.LevelText);
    rating->SetText(chart.RatingText());
    maxRating->SetText(fmt::format("{:.2f}", RatingNumber::GetMaxRate(chart.Level)));
  }
};

void ShowCharts(
  ovo::ScrollList& list, const std::vector<const ChartModel*>& charts, bool isRanked, std::function<void(const ChartModel&)> onPlay) {
  std::vector<std::shared_ptr<ChartItem>> items;
  // The size before the push is the index, so the first chart gets place 1.
  for (auto chart : charts) items.push_back(std::make_shared<ChartItem>(*chart, isRanked ? static_cast<int32_t>(items.size()) + 1 : 0));
  // The handler keeps its own copy of the items, in the order given to MakeList, so the index
  // fits.
  list.AddNodeTapEvent([items, onPlay = std::move(onPlay)](int index) { onPlay(items[index]->Chart); });
  list.MakeList(items);
}

}
