#pragma once
// The files of many episodes at once: fetched before a journey, deleted when the device is full.
#include "EpisodeResources.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/PopupBase.h"
#include "ui/widgets/LoopTexts.h"

namespace ovo::Episode {

struct EpisodeDataRow : IFlexibleSizeListData {
  std::string EpisodeTitle;
  int EpisodeNum = 0;                           // those with anything to do; 0: the row cannot be chosen
  int64_t Size = 0;                             // bytes
  std::vector<EpisodeFile> Files;
};
struct EpisodeDataModel {
  std::vector<std::shared_ptr<EpisodeDataRow>> Rows;
  bool IsAnyPossible() const;
  bool IsAnySelected() const;
  bool IsAllSelected() const;
  std::vector<EpisodeFile> SelectedFiles() const;              // each once
  static EpisodeDataModel ToDownload(const EpisodeResourceModel& model);
  static EpisodeDataModel ToReduce(
    const EpisodeResourceModel& model, const std::vector<std::string>& ignoreList, const std::vector<std::string>& targetRegexList);
};

class EpisodeDataScrollListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(EpisodeDataScrollListNode, ScrollListNodeBase)
  FIELD(episodeTitleText, Ref<StreamingText>);
  FIELD(infoObject, Ref<Object>);
  FIELD(episodeSumText, Ref<Text>);
  FIELD(episodeResourceSizeText, Ref<Text>);
  FIELD(downloadedTextObject, Ref<Object>);
  FIELD(checkMarkObject, Ref<Object>);
  FIELD(selectedMaskObject, Ref<Object>);
  FIELD(nodeButton, Ref<Button>);
  RECORD_END
public:
  void UpdateData() override;
};

struct EpisodeDataAnswer {
  std::vector<std::string> Files;
  int64_t Size = 0;
};
class EpisodeDataPopup : public ValuePopupBase<EpisodeDataPopup, EpisodeDataAnswer> {
  using Base = ValuePopupBase<EpisodeDataPopup, EpisodeDataAnswer>;
  DECLARE_COMPONENT(EpisodeDataPopup, Base)
  FIELD(titleText, Ref<Text>);
  FIELD(scrollList, Ref<ScrollList>);
  FIELD(totalSizeText, Ref<Text>);
  FIELD(selectAllButton, Ref<Button>);
  FIELD(selectAllButtonLabel, Ref<Text>);
  FIELD(actionButton, Ref<Button>);
  FIELD(actionButtonLabel, Ref<Text>);
  RECORD_END
public:
  // `question` is asked once more, with the size.
  void Initialize(EpisodeDataModel data, std::string_view title, std::string_view action, MessageID question, bool isSizeOfRows);

private:
  void Select(int index);
  void ShowSelection();
  int64_t SelectedSize() const;
  Task<> ConfirmAsync();
  EpisodeDataModel model;
  MessageID question = MessageID::None;
  bool isSizeOfRows = false;                    // of downloads only the tables know it; of files that are here, each counts once
};

namespace ShowBulkDownloadEpisodeResourcePopupUseCase {
Task<EpisodeDataAnswer> ShowAsync(LayerModel model);           // no files: nothing to do
}
namespace ShowBulkReductionEpisodeResourcePopupUseCase {
Task<> ShowAsync(LayerModel model);
}

}
