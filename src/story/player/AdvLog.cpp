/*
 * Builds the log of a story by laying its pages and the lines of its movies into one list, then
 * filters that list whenever it is asked for. Entries refer to the pages themselves, so answers
 * marked here are seen by everything that shares the script. Following the current page also moves
 * the limit up to which a new story's log may be viewed.
 */
#include "AdvLog.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Adv {

// What is said in a movie stands in a small script of its own, and sounds like the movie's page.
static Task<AdvScript> LoadMovieLinesAsync(const AdvPageJsonModel& page, std::string userName) {
  auto text = co_await ResourceManager::Instance().LoadTextAsync(page.InlineMovie->VideoVoiceFileName + ".json");
  auto read = text ? AdvScriptJsonModel::Read(*text) : std::nullopt;
  // A movie whose script is missing or unreadable adds no lines, and the log goes on without them.
  if (!read) co_return nullptr;
  for (auto& line : read->Pages) {
    line.IsInlineMovieLog = true;
    if (page.Sound && !page.Sound->BgmFileName.empty()) line.SetBgm(page.Sound->BgmFileName);
    if (line.TextArea) line.TextArea->ReplaceGeneralManagerNameToUserName(userName);
  }
  co_return std::make_shared<AdvScriptJsonModel>(std::move(*read));
}

Task<AdvLogModel> AdvLogModel::CreateAsync(AdvScript script, bool isUnread, std::string userName) {
  AdvLogModel model;
  model.isUnread = isUnread;
  // Entries hold plain references to pages, so each script must be kept here for as long as the
  // log lives.
  model.scripts.push_back(script);
  for (auto& page : script->Pages) {
    // The page goes in ahead of its movie's lines; GetPreviousMovieLogPage relies on this order.
    model.episodeLogDataList.push_back(std::make_shared<AdvLogListData>(page));
    auto lines = page.HasInlineMovie() ? co_await LoadMovieLinesAsync(page, userName) : nullptr;
    if (!lines) continue;
    model.scripts.push_back(lines);
    for (auto& line : lines->Pages) model.episodeLogDataList.push_back(std::make_shared<AdvLogListData>(line));
  }
  co_return model;
}

std::vector<AdvLogData> AdvLogModel::ListableLogList() const {
  auto list = episodeLogDataList;
  std::erase_if(list, [](auto& data) { return !data->IsListable(); });
  return list;
}
std::vector<AdvLogData> AdvLogModel::ViewableLogList() const {
  auto list = ListableLogList();
  // The limit is an index, hence the one more: with 3 as the last id, a list of ten is cut to its
  // first four.
  if (isUnread && std::ssize(list) > viewableDataLastId + 1) list.resize(static_cast<size_t>(viewableDataLastId) + 1);
  return list;
}

int AdvLogModel::PositionOf(const AdvLogData& data) const {
  auto list = ListableLogList();
  auto found = std::ranges::find(list, data);
  return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}
int AdvLogModel::CurrentPickupId() const { return PositionOf(currentLogData); }

void AdvLogModel::SetCurrentPage(const AdvPageJsonModel& page) {
  auto& all = episodeLogDataList;
  // Compared by address, so a copy of a page is not found and changes nothing.
  auto at = std::ranges::find_if(all, [&](auto& data) { return &data->Page == &page; });
  if (at == all.end()) return;
  if (!page.TextArea || page.TextArea->Dialogue.empty()) {
    // A page without words points to the next listable entry, or to the last one when none
    // follows.
    at = std::find_if(at, all.end(), [](auto& data) { return data->IsListable(); });
    auto listable = at == all.end() ? ListableLogList() : std::vector<AdvLogData>();
    currentLogData = at != all.end() ? *at : listable.empty() ? nullptr : listable.back();
  } else currentLogData = *at;
  // Only ever grows: going back, or a current line that is not listed (-1), hides nothing already
  // reached.
  viewableDataLastId = std::max(viewableDataLastId, CurrentPickupId());
}

void AdvLogModel::SelectChoice(const AdvChoiceJsonModel& choice) {
  auto select = [group = choice.Group, number = choice.Number](AdvChoiceJsonModel& own) {
    // With group 2 and number 1 chosen, number 1 of group 2 is set, its other numbers are cleared,
    // and other groups keep their answers.
    if (own.Group == group) own.IsSelected = own.Number == number;
  };
  for (auto& data : episodeLogDataList) {
    for (auto& own : data->Page.Choices) select(own);
    if (data->Page.ChoiceGroup) select(*data->Page.ChoiceGroup);
  }
}

// Remembers the latest page that is not a movie line until the given page turns up. If nothing
// precedes it, or it is not in the log, the first page is returned, so the log must not be empty.
AdvPageJsonModel& AdvLogModel::GetPreviousMovieLogPage(const AdvPageJsonModel& page) const {
  AdvPageJsonModel* previous = nullptr;
  for (auto& data : episodeLogDataList) {
    if (&data->Page == &page && previous) return *previous;
    if (!data->Page.IsInlineMovieLog) previous = &data->Page;
  }
  return episodeLogDataList.front()->Page;
}

}
