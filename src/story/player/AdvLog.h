#pragma once
// What has been said: the lines of a story in their order, with those of its movies. Also keeps which answers the player has
// given, for whatever follows from them.
#include "story/script/AdvScript.h"
#include "ui/lists/ListData.h"

namespace ovo::Adv {

struct AdvLogListData : IFlexibleSizeListData {
  explicit AdvLogListData(AdvPageJsonModel& page) : Page(page) {}
  AdvPageJsonModel& Page;
  // Something is said there, and it belongs to the player's answers.
  bool IsListable() const { return Page.TextArea && !Page.TextArea->Dialogue.empty() && !Page.IsLeftOut(); }
};
using AdvLogData = std::shared_ptr<AdvLogListData>;

class AdvLogModel {
public:
  // With the lines of all its movies.
  static Task<AdvLogModel> CreateAsync(AdvScript script, bool isUnread, std::string userName);

  std::vector<AdvLogData> ListableLogList() const;
  std::vector<AdvLogData> ViewableLogList() const;             // of a story that is new only what has been reached
  int CurrentPickupId() const;                                 // -1: the current line is not listed
  const AdvLogData& CurrentLogData() const { return currentLogData; }

  void SetCurrentPage(const AdvPageJsonModel& page);
  void SelectChoice(const AdvChoiceJsonModel& choice);         // this answer and none beside it
  AdvPageJsonModel& GetPreviousMovieLogPage(const AdvPageJsonModel& page) const;           // the movie's page, for a line in it

private:
  int PositionOf(const AdvLogData& data) const;
  std::vector<AdvLogData> episodeLogDataList;
  std::vector<AdvScript> scripts;                              // whose pages these are
  bool isUnread = true;
  AdvLogData currentLogData;
  int viewableDataLastId = 0;
};

}
