/*
 * Works out what a download run has to do from the server's plan or from a plain list of files.
 * The plan's constructor fills the lists, reads which archives an earlier run has finished and
 * subtracts them from the expected total. SaveZipDownloadProgress extends that record during the
 * run, and it holds for a single resource revision. The sums are estimates for the progress
 * display; the lists decide what is fetched.
 */
#include "DownloadModel.h"
#include "net/messages/Account.h"
#include "net/messages/TutorialId.h"
#include "storage/Revision.h"
#include "storage/SaveManager.h"
#include "storage/Hooks.h"
#include "storage/crypt/Manager.h"
#include "engine/files/Files.h"

using OvoSystem::Resource::Revision;

DownloadModel::DownloadModel(std::vector<std::string> fileNames, int64_t totalFileSize)
  : ResourceDownloadOnly(true), TotalFileSizeToDownload(totalFileSize), FilesToDownload(std::move(fileNames)) {}

DownloadModel::DownloadModel(const NetworkModel::ResUpdateResource& plan, int characterPanelNum)
  : NewResourceRev(plan.revision),
    NewMasterRev(plan.masterRevision),
    ImageRev(plan.imageRev),
    MasterPath(plan.masterPath),
    MetaPath(plan.metaPath),
    IsRepair(plan.downloadType == NetworkModel::DownloadType::Repair),
    IsUpdate(plan.downloadType == NetworkModel::DownloadType::Difference),
    FilesToDownload(plan.modified),
    FilesToDownloadIfExists(plan.additional),
    ZipFiles(plan.zips),
    FeatureScenarios(plan.featureScenarios) {
  // New pictures keep their old names, so the old files have to go for the new ones to be fetched.
  // The stored revision is changed after the deletion, not here; a run that stops before it
  // deletes them again.
  if (ImageRev != SaveManager::GetInt(SaveKey::imageRev, 0))
    for (int i = 0; i < characterPanelNum; ++i) FilesToDelete.push_back(GetDownloadCharaImageFileName(i));
  FilesToDelete.insert(FilesToDelete.end(), plan.deleted.begin(), plan.deleted.end());
  // Needs ZipFiles and NewResourceRev, and has to come before the sum below, which reads the sizes
  // it loads.
  if (!ZipFiles.empty()) ReadProgress();
  int64_t held = 0;
  for (auto& path : ZipFiles)
    if (auto known = downloadedZipFileSizes.find(std::string(Files::FileName(path))); known != downloadedZipFileSizes.end())
      held += known->second;
  // With 5 for the index, 100 for resources of which 30 are held, and 20 for a needed master, the
  // total is 95. The lower bound of 0 covers saved sizes that add up to more than the plan states.
  TotalFileSizeToDownload = plan.metaSize + std::max<int64_t>(0, plan.resourceSize - held) + (NeedToDownloadMaster() ? plan.masterSize : 0);
  if (IsRepair || Hooks::tutorialId() == static_cast<int64_t>(TutorialId::TutorialResourceDownload)) DevResources = plan.devResources;
}

void DownloadModel::ReadProgress() {
  // Saved archives count if they belong to this revision. Otherwise the record is emptied and
  // marked with the new revision, so that archives of the same name are fetched again. A record
  // that cannot be parsed counts as empty.
  if (NewResourceRev == SaveManager::GetInt(SaveKey::downloadrev, 0)) {
    auto known = Json::ParseAny(SaveManager::GetString(SaveKey::DownloadedZipFiles, ""));
    if (known)
      for (auto& [name, size] : known->Entries()) downloadedZipFileSizes[name] = size.Integer();
  } else {
    SaveManager::SetString(SaveKey::DownloadedZipFiles, "");
    SaveManager::SetInt(SaveKey::downloadrev, static_cast<int32_t>(NewResourceRev));
  }
}

// Outside a repair the answer comes from the stored revision at each call, so it can change once
// the new master has been entered there.
bool DownloadModel::NeedToDownloadMaster() const { return IsRepair || Revision::Instance().NeedsToUpdateMaster(NewMasterRev); }

// Call this after the archive is unpacked. The whole record is written and saved at once, so a run
// that breaks off right afterwards does not fetch the archive again.
void DownloadModel::SaveZipDownloadProgress(const std::string& fileName, int64_t fileSize) {
  downloadedZipFileSizes[fileName] = fileSize;
  Json known = Json::Map{};
  for (auto& [name, size] : downloadedZipFileSizes) known.Set(name, size);
  SaveManager::SetString(SaveKey::DownloadedZipFiles, Json::Stringify(known, {.unicodeEscapes = true}));
  SaveManager::Save();
}

std::string DownloadModel::GetDownloadCharaImageFileName(int imageIndex) {
  using namespace Orrery::Crypt;
  // Index 3 gives download_chara_03.png, which is then converted to the name the file has under
  // Ver2.
  return Manager::ConvertFileName(fmt::format("download_chara_{:02}.png", imageIndex), EncVersion::NoEnc, EncVersion::Ver2);
}
