#pragma once
// One playing of a story: its pages, which of them is seen, and how it goes on by itself.
#include "AdvLog.h"
#include "AdvOption.h"
#include "engine/core/Stream.h"

namespace ovo::Adv {

class AdvPlayerModel {
public:
  // At the page with this number, counted from 1; 0: at the first. None without a script.
  static Task<std::shared_ptr<AdvPlayerModel>> CreateAsync(AdvScript episode, AdvOptionRef option, int32_t bookmarkPage);

  const AdvScript CurrentEpisode;
  const AdvOptionRef Option;
  AdvLogModel LogModel;

  AdvPageJsonModel* FirstPage() const;                         // none: the story is over before it begins
  AdvPageJsonModel* CurrentPage() const { return currentPage; }
  AdvPageJsonModel* NextPage() const;                          // that belongs to the answers given; none behind the last
  void UpdateCurrentPage(AdvPageJsonModel& page);
  AdvPageJsonModel* SelectChoice(const AdvChoiceJsonModel& choice);        // what follows that answer

  // Once: tells whoever waits, and calls the option's OnFinish. Abandoned, a story ends without it.
  void End();
  void Abandon() { ended.Set(); }
  Task<> WaitEndAsync() const;

  // Remembered for the next story, too.
  AdvPlayMode CurrentMode() const { return currentMode.Value(); }
  void ChangeCurrentMode(AdvPlayMode mode);
  Stream<AdvPlayMode> OnChangeCurrentMode() { return currentMode.AsStream().Skip(1); }

private:
  AdvPlayerModel(AdvScript episode, AdvOptionRef option, AdvLogModel log, int32_t bookmarkPage);
  AdvPageJsonModel* FirstFrom(size_t position) const;
  size_t firstPageIndex;
  AdvPageJsonModel* currentPage = nullptr;
  ReactiveValue<AdvPlayMode> currentMode;
  TaskSource<> ended;
};

// What stories call the player.
std::string NameOfPlayer();

}
