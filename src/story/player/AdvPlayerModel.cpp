/*
 * Keeps the state of one playing: the current page, the mode, the answers and the end. CreateAsync
 * prepares the log and the names in the text before the model exists. UpdateCurrentPage must then
 * be called before NextPage or SelectChoice, because both may count on from the current page.
 */
#include "AdvPlayerModel.h"
#include "player/Player.h"
#include "storage/SaveManager.h"

namespace ovo::Adv {

std::string NameOfPlayer() {
  auto& name = Player::Instance().UserStatus.userName;
  return name.empty() ? "あなた" : name;
}

Task<std::shared_ptr<AdvPlayerModel>> AdvPlayerModel::CreateAsync(AdvScript episode, AdvOptionRef option, int32_t bookmarkPage) {
  if (!episode) co_return nullptr;
  if (!option) option = std::make_shared<AdvOption>();
  auto name = NameOfPlayer();
  auto log = co_await AdvLogModel::CreateAsync(episode, option->IsUnread, name);
  for (auto& page : episode->Pages) {
    // Each question begins with its first choice taken, so there is an answer before the player
    // has given one.
    if (!page.Choices.empty()) log.SelectChoice(page.Choices[0]);
    if (page.TextArea) page.TextArea->ReplaceGeneralManagerNameToUserName(name);
  }
  co_return std::shared_ptr<AdvPlayerModel>(new AdvPlayerModel(std::move(episode), std::move(option), std::move(log), bookmarkPage));
}

AdvPlayerModel::AdvPlayerModel(AdvScript episode, AdvOptionRef option, AdvLogModel log, int32_t bookmarkPage)
  : CurrentEpisode(std::move(episode)),
    Option(std::move(option)),
    LogModel(std::move(log)),
    firstPageIndex(static_cast<size_t>(std::max(bookmarkPage - 1, 0))) {
  auto mode = SaveManager::GetInt(SaveKey::AdvPlayMode, 0);
  // A saved number that names no mode, such as 7, is read as normal.
  currentMode = EnumOf<AdvPlayMode>().NameOf(mode).empty() ? AdvPlayMode::Normal : static_cast<AdvPlayMode>(mode);
  // Who left off after an answer goes on after the same one.
  auto& pages = CurrentEpisode->Pages;
  if (firstPageIndex < pages.size() && pages[firstPageIndex].ChoiceGroup) LogModel.SelectChoice(*pages[firstPageIndex].ChoiceGroup);
}

AdvPageJsonModel* AdvPlayerModel::FirstFrom(size_t position) const {
  auto& pages = CurrentEpisode->Pages;
  while (position < pages.size() && pages[position].IsLeftOut()) ++position;
  // Positions behind the end are allowed and give null. If pages 3 and 4 are left out, a search
  // from 3 gives page 5.
  return position < pages.size() ? &pages[position] : nullptr;
}
AdvPageJsonModel* AdvPlayerModel::FirstPage() const { return FirstFrom(firstPageIndex); }
AdvPageJsonModel* AdvPlayerModel::NextPage() const {
  // The index comes from the distance between pointers, so the current page has to lie in this
  // same vector, and the vector must not be moved. With the page at index 4 the search begins at
  // 5.
  return FirstFrom(static_cast<size_t>(currentPage - CurrentEpisode->Pages.data()) + 1);
}

void AdvPlayerModel::UpdateCurrentPage(AdvPageJsonModel& page) {
  currentPage = page.IsInlineMovieLog ? &LogModel.GetPreviousMovieLogPage(page) : &page;
}

AdvPageJsonModel* AdvPlayerModel::SelectChoice(const AdvChoiceJsonModel& choice) {
  LogModel.SelectChoice(choice);
  // The first page of the chosen group in the whole episode is taken. A choice without pages of
  // its own goes on with the next page.
  for (auto& page : CurrentEpisode->Pages)
    if (page.ChoiceGroup && page.ChoiceGroup->IsSame(choice)) return &page;
  return NextPage();
}

void AdvPlayerModel::End() {
  if (ended.IsSet()) return;
  // Emptied before the call, so the function cannot run twice, even if it leads back here. An
  // abandoned story has returned above and does not call it.
  if (auto onFinish = std::exchange(Option->OnFinish, nullptr)) onFinish();
  ended.Set();
}

// Who waits need not keep the model.
Task<> AdvPlayerModel::WaitEndAsync() const {
  // The source goes in as a parameter, which the coroutine keeps for itself; a capture would be
  // gone together with the lambda.
  return [](TaskSource<> end) -> Task<> { co_await end; }(ended);
}

void AdvPlayerModel::ChangeCurrentMode(AdvPlayMode mode) {
  // The same mode again is neither saved nor announced.
  if (mode == CurrentMode()) return;
  SaveManager::SetInt(SaveKey::AdvPlayMode, static_cast<int32_t>(mode));
  currentMode = mode;
}

}
