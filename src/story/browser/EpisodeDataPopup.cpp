/*
 * Lets the player pick groups of episodes, either to download their missing files or to delete
 * files already there. Both ways turn the same resource model into rows, fill the popup with them
 * and await an EpisodeDataAnswer with file names and a size. The rows are shared pointers, so the
 * scroll list and the model see the same selection, and each change of it ends in ShowSelection,
 * which brings texts and buttons up to date. The download answer goes back to the caller, while
 * the deletion is carried out here.
 */
#include "EpisodeDataPopup.h"
#include "engine/files/Files.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/NumberExtension.h"
#include "net/ApiClient.h"
#include "net/messages/Home.h"
#include "storage/FileSystemUtility.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"
#include "ui/popups/ProgressIndicatorPopup.h"
#include <unordered_set>

namespace ovo::Episode {

using MessageManager::GetMessage;

// ---- what can be chosen

bool EpisodeDataModel::IsAnyPossible() const {
  return std::ranges::any_of(Rows, [](auto& row) { return row->EpisodeNum > 0; });
}
bool EpisodeDataModel::IsAnySelected() const {
  return std::ranges::any_of(Rows, [](auto& row) { return row->IsSelected; });
}
bool EpisodeDataModel::IsAllSelected() const {
  // Rows without episodes cannot be selected and so do not count against it. With 3, 0 and 2
  // episodes, picking the first and the third is all. It is also true if no row can be picked.
  return std::ranges::all_of(Rows, [](auto& row) { return row->IsSelected || row->EpisodeNum == 0; });
}

std::vector<EpisodeFile> EpisodeDataModel::SelectedFiles() const {
  std::vector<EpisodeFile> files;
  std::unordered_set<std::string> known;
  for (auto& row : Rows)
    if (row->IsSelected)
      for (auto& file : row->Files)
        if (known.insert(file.Name).second) files.push_back(file);
  return files;
}

EpisodeDataModel EpisodeDataModel::ToDownload(const EpisodeResourceModel& model) {
  EpisodeDataModel data;
  for (auto& entry : model.EpisodeLayerResourceDataList) {
    auto& row = *data.Rows.emplace_back(std::make_shared<EpisodeDataRow>());
    row.EpisodeTitle = entry.EpisodeLayerTitle;
    for (auto& episode : entry.EpisodeResourceDataList) {
      // Adds 1 for an episode that still lacks files and 0 for a complete one. A row whose
      // episodes are all complete stays in the list with 0.
      row.EpisodeNum += !episode.RequiredDownloadResourceFileList.empty();
      row.Size += episode.TotalDownloadSize();
      // These entries are given a name but no length, so the size of a download has to be taken
      // from the rows.
      for (auto& name : episode.RequiredDownloadResourceFileList) row.Files.push_back({name});
    }
  }
  return data;
}

EpisodeDataModel EpisodeDataModel::ToReduce(
  const EpisodeResourceModel& model, const std::vector<std::string>& ignoreList, const std::vector<std::string>& targetRegexList) {
  std::vector<std::regex> targets;
  // An expression that does not compile is logged and left out, and the others still apply.
  for (auto& text : targetRegexList) try {
      targets.emplace_back(text);
    } catch (const std::regex_error& error) { LogWarning("no expression: {}: {}", text, error.what()); }
  EpisodeDataModel data;
  for (auto& entry : model.EpisodeLayerResourceDataList) {
    auto row = std::make_shared<EpisodeDataRow>();
    row->EpisodeTitle = entry.EpisodeLayerTitle;
    // Begins anew for each row. A 5 MB file used by two episodes of a row counts for both in
    // EpisodeNum but adds 5 MB only once. The same file may turn up in another row too, and
    // SelectedFiles merges those.
    std::unordered_set<std::string> known;
    for (auto& episode : entry.EpisodeResourceDataList) {
      auto files = episode.FilesToReduce(ignoreList, targets);
      row->EpisodeNum += !files.empty();
      for (auto& file : files)
        if (known.insert(file.Name).second) {
          row->Files.push_back(file);
          row->Size += file.Length;
        }
    }
    if (row->EpisodeNum > 0) data.Rows.push_back(std::move(row));
  }
  return data;
}

// ---- the popup

void EpisodeDataScrollListNode::UpdateData() {
  auto& row = *Data<EpisodeDataRow>();
  // A row with 0 episodes shows the downloaded text in place of its numbers and cannot be tapped.
  bool isPossible = row.EpisodeNum > 0;
  episodeTitleText->SetText(row.EpisodeTitle);
  infoObject->SetActive(isPossible);
  downloadedTextObject->SetActive(!isPossible);
  episodeSumText->SetText(GetMessage(MessageID::EpisodeNum, row.EpisodeNum));
  episodeResourceSizeText->SetText(GetMessage(MessageID::DataSizeMB, NumberExtension::ToMB(row.Size)));
  checkMarkObject->SetActive(row.IsSelected);
  selectedMaskObject->SetActive(row.IsSelected);
  nodeButton->SetInteractable(isPossible);
}

void EpisodeDataPopup::Initialize(
  EpisodeDataModel data, std::string_view title, std::string_view action, MessageID asked, bool sizeOfRows) {
  // The model is stored first, since the list and ShowSelection below work on the member and not
  // on the parameter.
  model = std::move(data);
  question = asked;
  isSizeOfRows = sizeOfRows;
  titleText->SetText(title);
  actionButtonLabel->SetText(action);
  scrollList->MakeList(model.Rows);
  scrollList->AddNodeTapEvent([this](int index) { Select(index); });
  selectAllButton->Clicked().Subscribe(*this, [this] {
    // Decided before the loop, which changes what IsAllSelected looks at. If only some rows are
    // selected, the first press selects the rest and the next one clears them all.
    bool isOn = !model.IsAllSelected();
    for (auto& row : model.Rows) row->IsSelected = isOn && row->EpisodeNum > 0;
    ShowSelection();
  });
  actionButton->Clicked().Subscribe(*this, [this] { Forget(ConfirmAsync()); });
  ShowSelection();
}

void EpisodeDataPopup::Select(int index) {
  auto& row = *model.Rows.at(index);
  // A selected row is always switched off, but an unselected one is switched on only if it has
  // something to offer.
  row.IsSelected = !row.IsSelected && row.EpisodeNum > 0;
  ShowSelection();
}

int64_t EpisodeDataPopup::SelectedSize() const {
  int64_t size = 0;
  // Downloads add up the rows, as their file entries carry no length. Deletions add up the
  // distinct files, so one shared by two selected rows counts once.
  if (isSizeOfRows)
    for (auto& row : model.Rows) size += row->IsSelected ? row->Size : 0;
  else
    for (auto& file : model.SelectedFiles()) size += file.Length;
  return size;
}

void EpisodeDataPopup::ShowSelection() {
  scrollList->UpdateAllNode();
  totalSizeText->SetText(GetMessage(MessageID::DataSizeMB, NumberExtension::ToMB(SelectedSize())));
  selectAllButtonLabel->SetText(GetMessage(model.IsAllSelected() ? MessageID::AllDeselect : MessageID::AllSelect));
  actionButton->SetInteractable(model.IsAnySelected());
}

Task<> EpisodeDataPopup::ConfirmAsync() {
  // Taken once, so that the size in the question and the one in the answer are the same.
  auto size = SelectedSize();
  // On a no, no result is set: the popup stays as it is, with its selection, and can be used
  // further.
  if (!co_await DevuPopupCreator::YesNoPopupAsync(
        GetMessage(question) + GetMessage(MessageID::TotalDataSizeMB, NumberExtension::ToMB(size)), "確認"))
    co_return;
  EpisodeDataAnswer answer{.Size = size};
  for (auto& file : model.SelectedFiles()) answer.Files.push_back(file.Name);
  setResultValue(std::move(answer));
}

// ---- downloading, deleting

Task<EpisodeDataAnswer> ShowBulkDownloadEpisodeResourcePopupUseCase::ShowAsync(LayerModel layer) {
  auto resources = co_await CreateEpisodeResourceModelUseCase::CreateAsync(layer);
  if (!resources) co_return EpisodeDataAnswer{};
  auto model = EpisodeDataModel::ToDownload(*resources);
  if (!model.IsAnyPossible()) {
    // The message is not awaited, so the caller gets its empty answer at once.
    Forget(DevuPopupCreator::OkPopupAsync(MessageID::NoDownloadFile));
    co_return EpisodeDataAnswer{};
  }
  auto popup = co_await PopupCreator::CreatePopupAsync<EpisodeDataPopup>();
  popup->Initialize(std::move(model), "一括ダウンロード", "ダウンロード", MessageID::DownloadEpisodeDataMessage, true);
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

static Task<> ReduceAsync(std::vector<std::string> names) {
  // The background button is disabled so that a tap beside the popup does not close it during the
  // deletion.
  auto popup = co_await PopupCreator::CreatePopupAsync<ProgressIndicatorPopup>({}, PopupBaseModel{.IsDisableBackgroundButton = true});
  popup->Initialize(MessageID::FileReduce, MessageID::FileReduceWaiting, {}, false);
  co_await popup->ShowAsync();
  bool isAllGone = true;
  for (size_t i = 0; i < names.size(); ++i) {
    // A file that cannot be deleted does not stop the rest; it only changes the closing message.
    // Errors other than FileError are not caught here.
    try {
      // The name is appended directly, so the directory has to end with a separator.
      co_await OvoSystem::FileSystem::FileSystemUtility::DeleteFileAsync(ResourceManager::Instance().LocalFilePath() + names[i]);
    } catch (const Engine::FileError& error) {
      isAllGone = false;
      LogWarning("{} stays: {}", names[i], error.what());
    }
    // Counts finished files, failed ones included: of four, the first gives 0.25 and the last 1.
    // An empty list never reaches this division.
    popup->Manager().UpdateProgress(static_cast<float>(i + 1) / static_cast<float>(names.size()));
    // Gives the screen a frame to draw the progress before the next file.
    co_await NextFrame();
  }
  // Done even if some files stayed, since the cache could otherwise still hand out contents of
  // files that are gone.
  ResourceManager::Instance().ClearCache();
  co_await popup->HideAsync();
  if (isAllGone) co_await DevuPopupCreator::OkPopupAsync(MessageID::ReduceComplete);
  else co_await DevuPopupCreator::OkPopupAsync("ReduceIncomplete"_text);
}

Task<> ShowBulkReductionEpisodeResourcePopupUseCase::ShowAsync(LayerModel layer) {
  auto resources = co_await CreateEpisodeResourceModelUseCase::CreateAsync(layer);
  if (!resources) co_return;
  auto [isError, reply] =
    co_await Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResOnDemandDownloadInfo>({})->ConnectAsync();
  EpisodeDataModel model;
  // Without a reply there are no lists to tell what may be deleted. The model then stays empty,
  // and the player is told that there is nothing to reduce.
  if (!isError && reply) model = EpisodeDataModel::ToReduce(*resources, reply->ignoreList, reply->targetRegexList);
  if (!model.IsAnyPossible()) co_return co_await DevuPopupCreator::OkPopupAsync(MessageID::NoReduceFile);
  auto popup = co_await PopupCreator::CreatePopupAsync<EpisodeDataPopup>();
  popup->Initialize(std::move(model), "データ削除", "削除", MessageID::DeleteEpisodeDataMessage, false);
  auto answer = co_await popup->ShowAndWaitHidePopupAsync();
  // Only ConfirmAsync puts names into an answer, so without a confirmed choice nothing is deleted.
  if (!answer.Files.empty()) co_await ReduceAsync(std::move(answer.Files));
}

DEFINE_COMPONENT(EpisodeDataScrollListNode)
DEFINE_COMPONENT(EpisodeDataPopup)

}
