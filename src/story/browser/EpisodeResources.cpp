/*
 * Works out which files the episodes below a layer need, which are already on the device and how
 * large they are. CreateAsync builds the model from the master tables, then shows a progress popup
 * while FillAsync reads the scripts one after another. Hiding the popup is what lets CreateAsync
 * go on, and the cancel flag decides between the model and null.
 */
#include "EpisodeResources.h"
#include "engine/files/Files.h"
#include "storage/resources/ResourceManager.h"
#include "story/script/AdvScript.h"
#include "ui/popups/PopupCreator.h"
#include "ui/popups/ProgressIndicatorPopup.h"
#include <unordered_set>

namespace ovo::Episode {

// ---- one episode

EpisodeResourceData::EpisodeResourceData(const ::ScenarioMaster& scenario) : ScenarioMaster(scenario) {
  auto sizes = scenario.DownloadMaster();
  // Without a size entry the total is 0.
  TotalResourceSize = sizes ? sizes->ResourceSize() + sizes->VoiceSize : 0;
}

Task<> EpisodeResourceData::LoadEpisodeResourceFileListAsync() {
  auto script = co_await AdvScriptJsonModel::CreateInstanceAsync(ScenarioMaster);
  if (!script) co_return;                       // the others are still of use
  RequiredDownloadResourceFileList = script->GetShortFileList(true);
  // Starting from the missing names, the set leaves only files that are here and drops repeats.
  // The results are appended, so load each episode once.
  std::unordered_set<std::string> known(RequiredDownloadResourceFileList.begin(), RequiredDownloadResourceFileList.end());
  for (auto& name : script->GetAllFileList())
    if (known.insert(name).second)
      DownloadedResourceFileList.push_back(
        {name, static_cast<int64_t>(Files::Size(ResourceManager::Instance().GetFilePath(name)).value_or(0))});
}

int64_t EpisodeResourceData::TotalDownloadSize() const {
  int64_t size = TotalResourceSize;
  for (auto& file : DownloadedResourceFileList) size -= file.Length;
  // With 5000 bytes in the tables and 6000 here, the difference is −1000 and 102400 is returned;
  // an exact 0 stays 0.
  return size < 0 ? LeastDownloadSize : size;
}

std::vector<EpisodeFile> EpisodeResourceData::FilesToReduce(
  const std::vector<std::string>& ignored, const std::vector<std::regex>& targets) const {
  std::vector<EpisodeFile> files;
  // Ignored names must match in full, while a target may match any part of the name. Without
  // targets nothing is selected.
  for (auto& file : DownloadedResourceFileList)
    if (!std::ranges::count(ignored, file.Name) &&
      std::ranges::any_of(targets, [&](auto& target) { return std::regex_search(file.Name, target); }))
      files.push_back(file);
  return files;
}

// ---- all of a layer

EpisodeResourceModel::EpisodeResourceModel(const ILayerModel& model) {
  for (auto& child : model.ChildLayerModelList()) {
    if (child->AllChildScenarioIdList().empty()) continue;
    auto& entry = EpisodeLayerResourceDataList.emplace_back();
    entry.EpisodeLayerTitle = child->LayerTitle();
    if (dynamic_cast<const ScenarioLayerModel*>(child.get())) entry.EpisodeLayerTitle += " " + child->LayerSubTitle();
    for (auto id : child->AllChildScenarioIdList())
      if (auto master = ScenarioMaster::GetByPK(id)) entry.EpisodeResourceDataList.emplace_back(*master);
  }
}

Task<> EpisodeResourceModel::InitializeAsync(std::function<void(float)> updateProgress, CancelToken token) {
  // These pointers lead into the model's vectors, which must not grow or move while loading runs.
  std::vector<EpisodeResourceData*> episodes;
  for (auto& entry : EpisodeLayerResourceDataList)
    for (auto& episode : entry.EpisodeResourceDataList) episodes.push_back(&episode);
  for (size_t i = 0; i < episodes.size(); ++i) {
    co_await episodes[i]->LoadEpisodeResourceFileListAsync();
    // Cancelling takes effect after the current episode and leaves the model partly filled.
    token.ThrowIfCanceled();
    // Four episodes report 0.25, 0.5, 0.75 and 1; with none the loop and its division are skipped.
    updateProgress(static_cast<float>(i + 1) / static_cast<float>(episodes.size()));
    co_await NextFrame();
  }
}

static Task<> FillAsync(std::shared_ptr<EpisodeResourceModel> model, Ref<ProgressIndicatorPopup> popup, CancelToken token) {
  co_await model->InitializeAsync(
    [popup](float progress) {
      if (popup) popup->Manager().UpdateProgress(progress);
    },
    token);
  ResourceManager::Instance().ClearCache();
  // Not reached after a cancel, because the exception leaves this function earlier.
  if (popup) co_await popup->HideAsync();
}

Task<std::shared_ptr<EpisodeResourceModel>> CreateEpisodeResourceModelUseCase::CreateAsync(LayerModel layer) {
  auto model = std::make_shared<EpisodeResourceModel>(*layer);
  CancelSource cancel;
  auto popup = co_await PopupCreator::CreatePopupAsync<ProgressIndicatorPopup>({}, PopupBaseModel{.IsDisableBackgroundButton = true});
  popup->Initialize(MessageID::FileExistCheck, MessageID::FileExistCheckWaiting, [cancel]() mutable { cancel.Cancel(); });
  co_await popup->ShowAsync();
  auto filling = FillAsync(model, popup, cancel);
  co_await popup->WaitHidePopupAsync();
  co_return cancel.IsCanceled() ? nullptr : model;
}

}
