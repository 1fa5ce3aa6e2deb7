/*
 * Reads a story script from JSON, numbers its pages and works out which files have to be here for
 * it. The CreateInstanceAsync creators go through LoadAsync, which reads the text and lists the
 * files, and then add what is known of the voice. A script made from a voice sheet takes its pages
 * from the cues instead. The questions about files and sizes rest on that list and the voice name,
 * so they make sense once a creator has finished.
 */
#include "AdvScript.h"
#include "device/sound/SoundManager.h"
#include "engine/json/Json.h"
#include "foundation/Containers.h"
#include "foundation/InputBlocker.h"
#include "foundation/text/Format.h"
#include "foundation/text/StringExtension.h"
#include "storage/crypt/Manager.h"
#include "storage/resources/BundleManager.h"
#include "storage/resources/ResourceManager.h"
#include "story/data/ScenarioMasters.h"

using StringExtension::IsNullOrWhiteSpace;

// ---- one page

static size_t PartCount(std::string_view fileName) { return static_cast<size_t>(std::ranges::count(fileName, '_')) + 1; }

// Five parts between underscores mean a face: adv_chara_001_03 has four, adv_chara_001_03_02 has
// five, and its body name drops the last.
bool AdvCharaJsonModel::HasFace() const { return PartCount(FileName) == 5; }
std::string AdvCharaJsonModel::BodyFileName() const { return HasFace() ? FileName.substr(0, FileName.rfind('_')) : FileName; }

std::string AdvCharaJsonModel::FaceFileName() const {
  auto posture = FileName.find('-');
  // The posture is cut out and the last part kept: adv_chara_001_03-plead_02 gives
  // adv_chara_001_03_02. Without an underscore rfind gives npos, which min turns into the length,
  // so that substr yields an empty string rather than throwing.
  return posture == FileName.npos ? FileName
                                  : FileName.substr(0, posture) + FileName.substr(std::min(FileName.rfind('_'), FileName.size()));
}

void AdvTextAreaJsonModel::ReplaceGeneralManagerNameToUserName(std::string_view userName) {
  Name = StringExtension::Replace(Name, "PLAYER", userName);
  Dialogue = StringExtension::Replace(Dialogue, "PLAYER", userName);
  // Line breaks at the end go. In a text of nothing else, or an empty one, find_last_not_of gives
  // npos, and npos + 1 wraps to 0, which empties it.
  Dialogue.resize(Dialogue.find_last_not_of("\r\n") + 1);
}

// The first one marked wins when several are. The pointer leads into Charas and is good only as
// long as that vector is not changed.
const AdvCharaJsonModel* AdvPageJsonModel::Speaker() const {
  auto found = std::ranges::find_if(Charas, [](auto& chara) { return chara && chara->IsSpeaker; });
  return found == Charas.end() ? nullptr : &**found;
}

std::vector<std::string> AdvPageJsonModel::PictureNames() const {
  std::vector<std::string> names;
  auto add = [&](const std::string& name, std::string_view extension = {}) {
    if (!IsNullOrWhiteSpace(name)) names.push_back(name + std::string(extension));
  };
  if (BackGround) {
    add(BackGround->FileName);
    add(BackGround->CrossFadeToFileName);
  }
  if (Item) add(Item->FileName, ".png.enc");
  for (auto& chara : Charas) {
    if (!chara) continue;
    add(chara->BodyFileName(), ".png.enc");
    if (chara->HasFace()) add(chara->FaceFileName(), ".png.enc");
  }
  return names;
}

// ---- reading

// Each value by itself, where the whole did not fit: one wrong number costs what it stands for, not the story.
static AdvScriptJsonModel ReadWhatFits(const Json& document) {
  AdvScriptJsonModel script;
  for (auto& entry : document["Pages"].Items()) {
    auto& page = script.Pages.emplace_back();
    for (auto& [key, value] : entry.Entries()) {
      try {
        // The value is wrapped in a document of one entry and read into the same page, which so
        // fills up key by key. One that throws a JsonError is logged, and the loop goes on with
        // the next key.
        Json::Read(Json::Stringify(Json().Set(key, value)), TypeOf<AdvPageJsonModel>(), &page);
      } catch (const JsonError& error) { LogWarning("page {} of a story: {}", script.Pages.size(), error.what()); }
    }
  }
  return script;
}

std::optional<AdvScriptJsonModel> AdvScriptJsonModel::Read(std::string_view text) {
  std::optional<AdvScriptJsonModel> script;
  try {
    script = Json::Parse<AdvScriptJsonModel>(text);
  } catch (const JsonError&) {
    if (auto document = Json::ParseAny(text); document && document->IsMap()) script = ReadWhatFits(*document);
  }
  if (script) script->Prepare();
  return script;
}

void AdvScriptJsonModel::Prepare() {
  for (size_t i = 0; i < Pages.size(); ++i) {
    // Missing places are filled up to 13, so 2 become 13 and 15 stay 15; an empty list stays
    // empty.
    Pages[i].IfExpandCharaArray();
    Pages[i].PageIndex = static_cast<int32_t>(i) + 1;
  }
}

Task<AdvScript> AdvScriptJsonModel::LoadAsync(std::string fileName) {
  InputBlock block;
  auto extension = fileName.ends_with(ResourceManager::EncryptionFileExtension) || fileName.ends_with(ResourceManager::JsonFileExtension)
    ? std::string_view()
    : ResourceManager::JsonFileExtension;
  auto text = co_await ResourceManager::Instance().LoadTextAsync(fileName + std::string(extension));
  auto read = text ? Read(*text) : std::nullopt;
  if (!read) {
    LogWarning("there is no story {}", fileName);
    co_return nullptr;
  }
  auto script = std::make_shared<AdvScriptJsonModel>(std::move(*read));
  // Has to come before the script is handed out: with an empty list HasResource would say that all
  // is here.
  co_await script->ListResourcesAsync();
  co_return script;
}

Task<AdvScript> AdvScriptJsonModel::CreateInstanceAsync(const ::ScenarioMaster& scenarioMaster) {
  auto script = co_await LoadAsync(scenarioMaster.TxtPath);
  if (!script) co_return nullptr;
  // Only the address is kept, so the master has to outlive the script. Without it the download
  // sizes are 0.
  script->ScenarioMaster = &scenarioMaster;
  script->VoiceCueSheetName = scenarioMaster.VoiceCueName();
  script->VoiceName = scenarioMaster.VoiceName();
  script->WithVoice = scenarioMaster.IsVoiceScenario();
  co_return script;
}

static AdvScript WithVoices(AdvScript script, std::string cueSheetName) {
  if (!script) return nullptr;
  // Has to come before the next line, which moves cueSheetName away.
  script->VoiceName = cueSheetName + ".acb";
  script->VoiceCueSheetName = std::move(cueSheetName);
  script->WithVoice = true;
  return script;
}
Task<AdvScript> AdvScriptJsonModel::CreateInstanceAsync(SystemAdvId id) {
  co_return WithVoices(co_await LoadAsync(SystemAdvIdExtension::GetScriptName(id, true)), SystemAdvIdExtension::GetVoiceCueSheetName(id));
}
Task<AdvScript> AdvScriptJsonModel::CreateInstanceAsync(std::string advScript) {
  auto script = WithVoices(co_await LoadAsync(advScript), ScenarioUtility::GetVoiceCueSheetName(advScript));
  if (script) script->AdvScriptName = advScript;
  co_return script;
}

Task<AdvScript> AdvScriptJsonModel::CreateInstanceFromAcbAsync(std::string acbName) {
  auto& sound = SoundManager::Instance();
  bool isBuiltIn = acbName == CueSheetUtility::BuiltInAcb;
  // The built-in sheet is not looked for as a file; another one is refused unless its file is
  // here.
  if (!isBuiltIn && !ResourceManager::Instance().FileExists(acbName + ".acb")) co_return nullptr;
  auto sheet = isBuiltIn ? sound.BuiltInSheet() : sound.LoadCueSheet(acbName);
  if (!sheet) co_return nullptr;
  auto script = WithVoices(std::make_shared<AdvScriptJsonModel>(), acbName);
  script->ScriptVersion = CurrentScriptVersion;
  for (auto& cue : sheet->Cues()) {
    auto& page = script->Pages.emplace_back();
    page.SetTextArea({.Name = "Acbチェック", .Dialogue = cue.name});
    page.SetVoice(cue.name);
  }
  // These pages did not come through Read, so they get their numbers here, after the last has been
  // added. No files are listed, so HasResource is true for such a script.
  script->Prepare();
  co_return script;
}

std::string SystemAdvIdExtension::GetScriptName(SystemAdvId id, bool withExtension) {
  return Format("adv_system_{0:D3}", static_cast<int32_t>(id)) + (withExtension ? ".json" : "");
}

// ---- what it needs

namespace {

class NameList {                                  // each once, in the order in which they came
public:
  void Add(const std::string& name, std::string_view extension = {}) {
    // The set refuses a repeat and the vector keeps the order. The extension is part of what is
    // compared, so one name with two extensions makes two entries.
    if (!IsNullOrWhiteSpace(name) && known.insert(name + std::string(extension)).second) names.push_back(name + std::string(extension));
  }
  const std::vector<std::string>& Names() const { return names; }

private:
  std::vector<std::string> names;
  std::set<std::string> known;
};

void AddPlain(NameList& list, const AdvPageJsonModel& page) {
  if (page.Sound) list.Add(page.Sound->BgmFileName, ".acb");
  if (page.InlineMovie)
    for (auto& music : page.InlineMovie->BgmInfo) list.Add(music.BgmFileName, ".acb");
  if (page.Effect && page.Effect->Name != "adv_shake") list.Add(page.Effect->Name, BundleManager::GetAssetBundleExtension());
  if (page.Filter) list.Add(page.Filter->Name, BundleManager::GetAssetBundleExtension());
}

void AddEnciphered(NameList& list, const AdvPageJsonModel& page) {
  if (page.InlineMovie) list.Add(page.InlineMovie->VideoVoiceFileName, ".json");
  if (page.BackGround) {
    list.Add(page.BackGround->FileName);
    list.Add(page.BackGround->CrossFadeToFileName);
  }
  if (page.Title) {
    list.Add(page.Title->EpisodeNameFileName);
    list.Add(page.Title->EpisodeNumberFileName);
  }
  if (page.Item) list.Add(page.Item->FileName, ".png");
  for (auto& chara : page.Charas) {
    if (!chara) continue;
    auto parts = PartCount(chara->FileName);
    // Names with other than four or five parts are passed over. adv_chara_001_03-plead_02 asks for
    // adv_chara_001_03_02.png and adv_chara_001_03-plead.png; a name of four parts asks for
    // itself.
    if (parts == 4 || parts == 5) list.Add(chara->HasFace() ? chara->FaceFileName() : chara->FileName, ".png");
    if (parts == 5) list.Add(chara->BodyFileName(), ".png");
  }
}

}

Task<> AdvScriptJsonModel::ListResourcesAsync() {
  NameList plain, movies, enciphered;
  for (auto& page : Pages) {
    AddPlain(plain, page);
    if (page.Movie) movies.Add(page.Movie->FileName);
    if (page.InlineMovie) movies.Add(page.InlineMovie->FileName);
    AddEnciphered(enciphered, page);
  }
  // From here on the list takes names as they are stored, movies hashed and enciphered ones
  // converted, since IsHere asks for them unchanged.
  resourceFileNameList = plain.Names();
  for (auto& movie : movies.Names()) {
    // One that was left under its playable name is here all the same.
    co_await ResourceManager::Instance().ReplaceMp4ToCamouflageExtensionAsync(movie);
    resourceFileNameList.push_back(ResourceManager::GetHashedMp4FileName(movie, false));
  }
  for (auto& name : enciphered.Names()) resourceFileNameList.push_back(GameUtility::ConvertToNewEncFileName(name));
}

static bool IsHere(const std::string& name) { return ResourceManager::Instance().FileExists(name); }

bool AdvScriptJsonModel::HasResource() const { return std::ranges::all_of(resourceFileNameList, IsHere); }
bool AdvScriptJsonModel::IsDownloadedVoice() const { return IsHere(VoiceName); }

// All or nothing: with one file of twenty missing, the whole ResourceSize() counts.
int64_t AdvScriptJsonModel::NeedToDownloadResourceSize() const {
  auto size = ScenarioMaster ? ScenarioMaster->DownloadMaster() : nullptr;
  return size && !HasResource() ? size->ResourceSize() : 0;
}
int64_t AdvScriptJsonModel::NeedToDownloadVoiceSize() const {
  auto size = ScenarioMaster ? ScenarioMaster->DownloadMaster() : nullptr;
  return size && !IsDownloadedVoice() ? size->VoiceSize : 0;
}

std::vector<std::string> AdvScriptJsonModel::GetAllFileList() const {
  auto files = resourceFileNameList;
  if (WithVoice) files.push_back(VoiceName);
  return files;
}
std::vector<std::string> AdvScriptJsonModel::GetShortFileList(bool isIncludeVoice) const {
  // The voice comes in only when WithVoice is set too, as GetAllFileList decides that. The list is
  // a copy, so erasing from it leaves the script's own whole.
  auto files = isIncludeVoice ? GetAllFileList() : resourceFileNameList;
  std::erase_if(files, IsHere);
  return files;
}

bool AdvScriptJsonModel::ExitsCommandPage() const {
  // The entry alone counts, even with an empty Command.
  return std::ranges::any_of(Pages, [](auto& page) { return page.CommandModel.has_value(); });
}
