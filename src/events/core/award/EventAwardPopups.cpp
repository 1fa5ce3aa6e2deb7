/*
 * Fills two popups from the award screen's data and turns a tap into their result: the index of a
 * song or boss, or the ranking page to ask for next. Both wrap the source entries, in order, into
 * shared rows for a scroll list, whose nodes draw them in UpdateData, so a tapped index also
 * counts in the source. Jackets and boss pictures arrive later through a coroutine, and a counter
 * in the node tells whether its row is still the one that asked.
 */
#include "EventAwardPopups.h"
#include "foundation/text/MessageManager.h"
#include "live/stage/Chart.h"
#include "live/stage/MusicMasters.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Event {

// ---- a song or a boss

struct RankingTargetData : IListData {
  explicit RankingTargetData(RankingTarget target) : Target(std::move(target)) {}
  RankingTarget Target;
};

void RankingTargetNode::UpdateData() {
  auto row = Data<RankingTargetData>();
  if (!row) return;
  // Raised before any picture is asked for, so loads begun for an earlier row of this node no
  // longer match.
  ++request;
  // A copy, since Difficulty is cleared below and the row must keep its own.
  auto target = row->Target;
  // Null past the end: a medley of 2 songs hides the jackets from the third on.
  auto songAt = [&](size_t i) { return i < target.MusicIds.size() ? LiveMusicMaster::GetByPK(target.MusicIds[i]) : nullptr; };
  auto jacket = [](auto song) { return song ? song->JacketName() : ""; };
  ShowPicture(musicJacket, target.IsMedley ? "" : jacket(songAt(0)));
  for (size_t i = 0; i < medleyJackets.size(); ++i) ShowPicture(medleyJackets[i], target.IsMedley ? jacket(songAt(i)) : "");
  ShowPicture(rareBossImage, target.RareBossImage);
  difficultyText->Host().SetActive(target.Difficulty != Difficulty::None);
  difficultyText->SetText(MessageManager::GetMessage(MessageID::UserRankingDifficulty, ChartUtility::GetDifficultyText(target.Difficulty)));
  target.Difficulty = Difficulty::None;                     // it stands below the name
  nameText->SetText(target.Name());
}

void RankingTargetNode::ShowPicture(Ref<RawImage> image, std::string fileName) {
  image->Host().SetActive(!fileName.empty());
  if (!fileName.empty()) Forget(LoadPictureAsync(image, std::move(fileName)));
}

// Only for the row that the node still shows.
Task<> RankingTargetNode::LoadPictureAsync(Ref<RawImage> image, std::string fileName) {
  // Must be read before the co_await; afterwards the node may show another row.
  int own = request;
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(fileName);
  if (own == request) image->SetTexture(std::move(picture));
}

void RankingTargetPopup::Initialize(const EventStanding& standing) {
  titleText->SetText(standing.SelectTitle);
  std::vector<std::shared_ptr<RankingTargetData>> rows;
  for (auto& entry : standing.Entries) rows.push_back(std::make_shared<RankingTargetData>(entry.Target));
  // The index goes unchanged into EventStanding::Selected.
  scrollList->AddNodeTapEvent([this](int index) { setResultValue(index); });
  scrollList->MakeList(std::move(rows));
}

// ---- a place

struct RankingBorderRow : IFlexibleSizeListData {
  explicit RankingBorderRow(RankingBorderListData border) : Border(std::move(border)) {}
  RankingBorderListData Border;
};

void RankingBorderNode::UpdateData() {
  auto row = Data<RankingBorderRow>();
  if (!row) return;
  rankText->SetText(row->Border.RankLabel);
  borderText->SetText(row->Border.BorderLabel);
}

void RankingJumpPopup::Initialize(const EventAwardScrollListModel& shown) {
  auto option = shown.Option;
  std::vector<std::shared_ptr<RankingBorderRow>> rows;
  for (auto& border : shown.BorderDataList) rows.push_back(std::make_shared<RankingBorderRow>(border));
  // The borders are copied into the handler, as a tap comes long after this call and shown belongs
  // to the caller.
  scrollList->AddNodeTapEvent(
    [this, option, borders = shown.BorderDataList](int index) { setResultValue(option.At(borders[index].Rank)); });
  scrollList->MakeList(std::move(rows));
  friendRankingButton->Clicked().Subscribe(*this, [this, option] { setResultValue(option.Friends()); });
}

}

DEFINE_COMPONENT(ovo::Event::RankingTargetNode)
DEFINE_COMPONENT(ovo::Event::RankingTargetPopup)
DEFINE_COMPONENT(ovo::Event::RankingBorderNode)
DEFINE_COMPONENT(ovo::Event::RankingJumpPopup)
