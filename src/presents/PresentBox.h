#pragma once
// One of the two boxes: what lies in it, what of that a tab shows, and what the player has chosen there.
#include "cards/CardMaster.h"
#include "cards/sorting/CardGroups.h"
#include "net/messages/Present.h"
#include "player/Dormitory.h"
#include "player/RewardData.h"
#include "ui/lists/ListData.h"

ENUMERATION(PresentBoxCategory, int32_t, All = 0, Card = 1, Other = 2, Sell = 3)
ENUMERATION(PresentBoxSceneType, int32_t, Normal = 0, Interim = 1)       // what has no room in the normal one waits in the other

struct PresentListData : IListData {
  explicit PresentListData(const NetworkModel::UserPresent& present);
  explicit PresentListData(const NetworkModel::InterimPresent& present);
  int64_t UserPresentId, PresentedAt;
  std::optional<int64_t> Deadline;
  RewardData Reward;
  const CardMaster* Card;                       // none: something else
  std::string Message;                          // in one line
  int32_t SparkleTime = 0, CardLevel = 1;       // of a card
  bool IsIdol() const { return Card && !Card->IsStock(); }
  bool IsExpired() const;
  bool IsChosen() const { return IsSelected && !IsExpired(); }
};

// How cards in a box are listed. The sell tab has a choice of its own.
struct PresentCardChoice : ListSettingGroup {
  PresentCardChoice(const std::string& box, bool isForSale);
  CardSortGroup Sort;
  CardFilterGroup Filter;
};

class PresentOtherFilter : public FilterModelBase {
public:
  explicit PresentOtherFilter(const std::string& box);
  AbstractFilterGroup Kinds, Items;
  bool CanDisplay(const PresentListData& present) const;
};

class PresentBox {
public:
  using Items = std::vector<std::shared_ptr<PresentListData>>;
  using Place = ovo::Idol::DormitoryInfoModel;
  explicit PresentBox(PresentBoxSceneType type);

  template<class T> void Add(const std::vector<T>& more) {
    for (auto& present : more) {
      presents.push_back(std::make_shared<PresentListData>(present));
      latestId = std::max(latestId, present.userPresentId);
    }
  }
  void Remove(const std::vector<int64_t>& ids); // those whose time is up go too
  int64_t Count() const { return std::ssize(presents); }
  int64_t LatestUserPresentId() const { return latestId; }

  Items Listed(PresentBoxCategory tab) const;   // filtered and in order
  bool IsFiltered(PresentBoxCategory tab) const;

  static int64_t SelectableNum();               // at once, in either box
  int64_t SelectedNum() const;                  // also those that another tab lists
  // Whether the player may own it beside all that is selected. Cards go to that place.
  bool HasRoomFor(const PresentListData& present, PresentBoxCategory tab, const Place& place) const;
  void DeselectAll();
  // Chooses again among those listed, after the place has changed. True: not all of them fit any more.
  bool Trim(const Items& listed, PresentBoxCategory tab, const Place& place);

  const bool IsInterim;
  bool IsAsc = false;                           // of what is listed by its date
  PresentCardChoice Cards, Sale;
  PresentOtherFilter Others;

private:
  Items presents;
  int64_t latestId = 0;
};
