#pragma once
// The player's own replays, newest first, and the one that others may watch.
//
//   menu->Initialize();          // or with a listener that is told the favourite
//   Forget(menu->ShowAsync());
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "net/messages/UserStatus.h"
#include "ui/lists/ScrollList.h"
#include "ui/skin/Icon.h"
#include "ui/widgets/AuraHomeMenuBase.h"
#include "ui/widgets/LoopTexts.h"

using NetworkModel::ReplayInformation;

class LiveLogMenu;

// One replay, or an empty place for one.
class LiveLogNodeBase : public Component {
  DECLARE_COMPONENT(LiveLogNodeBase, Component)
  FIELD(jacketImage, Ref<RawImage>);
  FIELD(difficulty, Ref<Panel>);
  FIELD(difficultyText, Ref<Text>);
  FIELD(musicNameText, Ref<LoopRichText>);
  FIELD(dateText, Ref<Text>);
  FIELD(scoreText, Ref<Text>);
  FIELD(scoreRank, Ref<Graphic>);                // with its letter below
  FIELD(comboText, Ref<Text>);
  FIELD(comboRank, Ref<Graphic>);
  FIELD(playButton, Ref<Button>);
  FIELD(favoriteButton, OptionalRef<Button>);
  RECORD_END
public:
  void Initialize(LiveLogMenu* menu);
  void SetData(const ReplayInformation* data, std::optional<int64_t> userId = {});       // the player's own without an id

private:
  void ShowRank(Graphic& plate, int32_t rank, std::string_view lowest);
  Task<> ShowJacketAsync(std::string name);
  int64_t playId = 0, startTime = 0, userId = 0;
  Ref<LiveLogMenu> menu;
  Task<> loading;
};

// The replay that others may watch, under a header that says whether there is one.
class LiveFavoriteLogNode : public Component {
  DECLARE_COMPONENT(LiveFavoriteLogNode, Component)
  FIELD(log, Ref<LiveLogNodeBase>);
  FIELD(header, Ref<Text>);
  FIELD(headers, std::vector<std::string>);      // without one, with one
  RECORD_END
public:
  void Initialize(const ReplayInformation* data, LiveLogMenu* menu);

private:
  bool isInitialized = false;
};

struct LiveLogListData : IFlexibleSizeListData {
  explicit LiveLogListData(const ReplayInformation& data) : Data(data) {}
  ReplayInformation Data;
};

class LiveLogListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(LiveLogListNode, ScrollListNodeBase)
  FIELD(liveLogNode, Ref<LiveLogNodeBase>);
  RECORD_END
public:
  void onCreate() override;
  void UpdateData() override;
};

class LiveLogMenu : public AuraHomeMenuBase {
  DECLARE_COMPONENT(LiveLogMenu, AuraHomeMenuBase)
  FIELD(list, Ref<ovo::ScrollList>);
  FIELD(favoriteLog, Ref<LiveFavoriteLogNode>);
  RECORD_END
public:
  void Initialize(std::function<void(const ReplayInformation*)> onSetLogListData = {});
  Task<> ShowAsync();                            // asks the server, the first time
  void SetLogListData();                         // lays the lists out again
  static Task<> ChangeFavoriteAsync(Ref<LiveLogMenu> menu, int64_t startTime, int64_t playId);

private:
  Task<bool> FetchAsync();
  std::vector<int64_t> uploadedStartTimeList;    // what the server holds
  std::vector<ReplayInformation> replayInformationList;
  std::function<void(const ReplayInformation*)> onSetLogListData;
  bool alreadyFetched = false;
};
