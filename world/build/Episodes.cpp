/*
 * Builds the tables of the episodes: what they are called, what they give, what opens them, and
 * the map that leads to each episode of the main story. AddEpisodes reads the grids and the story
 * scripts, collects conditions for episodes and layers in one list, and ends with the story map,
 * which looks up rows added before it. AddDownloadSizes reads the episodes back, so it has to run
 * after AddEpisodes. Covers reads the same grids by itself and describes the pictures under the
 * names that the tables use.
 */
#include "Episodes.h"

#include "Stories.h"
#include "idols/characters/AuraRewardMaster.h"
#include "map/ReleaseConditionMaster.h"
#include "net/TutorialFlowMaster.h"
#include "map/story/StoryMapMasters.h"
#include "player/ItemMaster.h"
#include "story/data/LayerModels.h"
#include "story/data/TutorialScenarioMaster.h"
#include <fmt/format.h>
#include <sstream>

namespace World {

// One row of Episodes.txt. Opens holds the words that addCondition understands; coins and keys are
// what reading gives, and 0 means no reward.
struct EpisodeRow {
  RECORD(EpisodeRow, Engine::NoBase)
  FIELD(script, std::string);
  FIELD(id, int32_t) = 0;
  FIELD(category, EpisodeCategory) = EpisodeCategory::Main;
  FIELD(layer, int32_t) = 0;
  FIELD(opens, std::string);
  FIELD(coins, int32_t) = 0;
  FIELD(keys, int32_t) = 0;
  RECORD_END
};

// One row of Layers.txt. A parent of 0 marks a layer at the top, which gets a button; the name
// from Button() is used for the table and for the picture, so both stay in step.
struct LayerRow {
  RECORD(LayerRow, Engine::NoBase)
  FIELD(category, EpisodeCategory) = EpisodeCategory::Main;
  FIELD(layer, int32_t) = 0;
  FIELD(parent, int32_t) = 0;
  FIELD(title, std::string);
  FIELD(subtitle, std::string);
  FIELD(people, std::vector<int32_t>);
  FIELD(place, std::string);
  FIELD(mark, Art::Glyph) = Art::Glyph::None;
  FIELD(opens, std::string);
  RECORD_END

  std::string Button() const { return fmt::format("btn_episode_{}_{:02}.png", static_cast<int>(category), layer); }
};

// One row of StoryMap.txt. The order of the rows counts: it numbers the maps and makes each a
// square longer than the one before.
struct StoryMapRow {
  RECORD(StoryMapRow, Engine::NoBase)
  FIELD(episode, int32_t) = 0;
  FIELD(group, int32_t) = 0;
  FIELD(x, float) = 0;
  FIELD(y, float) = 0;
  FIELD(idol, int32_t) = 0;
  FIELD(way, int32_t) = 0;
  FIELD(numbers, std::vector<int32_t>);
  RECORD_END
};

namespace {

constexpr int readPerMinute = 450;

std::string coverOf(int32_t episode) { return fmt::format("episode_{}.jpg", episode); }

// "after 1001": that one read; "keys 1"; "points 500"; "level 3", of the idol whom it is about; "friend 401", the idol of that card;
// "legend 101 1": that one beaten once; "free": no row at all.
void addCondition(std::vector<ReleaseConditionMaster>& rows, ReleaseType type, int32_t id, const std::string& opens,
  const std::vector<int32_t>& idols = {}) {
  // Words that are missing leave number and times at 0. An empty text matches no case below and
  // ends in the error.
  std::istringstream in(opens);
  std::string how;
  int32_t number = 0, times = 0;
  in >> how >> number >> times;
  if (how == "free") return;
  // Ids count on through episodes and layers, since both are added to the same list.
  ReleaseConditionMaster row{.Id = static_cast<int32_t>(rows.size()) + 1, .ReleaseType = type, .ReleaseId = id, .GroupId = 1};
  if (how == "after") {
    row.ConditionType = ConditionType::Scenario;
    row.ConditionId = number;
  } else if (how == "keys") {
    row.ConditionType = ConditionType::Item;
    row.ConditionId = static_cast<int32_t>(ItemID::EpisodeKeyId);
    row.ConditionNum = number;
  } else if (how == "points") {
    row.ConditionType = ConditionType::Eplive;
    row.ConditionNum = number;
  } else if (how == "level" && idols.size() == 1) {
    // A level needs exactly one idol to refer to. An episode with none or two main idols ends in
    // the error, and so does a layer, for which no idols are passed.
    row.ConditionType = ConditionType::AuraLv;
    row.ConditionId = idols[0];
    row.ConditionNum = number;
  } else if (how == "friend") {
    row.ConditionType = ConditionType::IntimateMax;
    row.ConditionId = number;
  } else if (how == "legend" && times) {
    row.ConditionType = ConditionType::LegendBoss;
    row.ConditionId = number;
    row.ConditionNum = times;
  } else throw std::runtime_error(fmt::format("Episodes.txt, Layers.txt: {} opens by nothing that is known: {}", id, opens));
  rows.push_back(row);
}

std::vector<int32_t> people(const Story& story, bool isMain) {
  int all = 0;
  for (auto& [idol, lines] : story.lines) all += lines;
  std::vector<int32_t> ids;
  for (auto& [idol, lines] : story.lines)
    if (idol <= 12 && (lines * 5 >= all * 2) == isMain) ids.push_back(idol);
  return ids;
}

// Each episode of the main story waits at the end of a map of its own, with something on every third square before it.
void addStoryMap(Tables& tables) {
  std::vector<MapMaster> maps;
  std::vector<MapSquareMaster> squares;
  auto contents = tables.Read<SquareMaster>();
  // The first square is kept for the start, and the others are handed out in turn. There must be
  // at least one of them, as their number is a divisor below.
  int gifts = static_cast<int>(contents.size()) - 1;
  for (auto& row : Engine::ReadGrid<StoryMapRow>(tables.world / "tables/StoryMap.txt")) {
    auto episode = ScenarioMaster::GetByPK(row.episode);
    if (!episode) throw std::runtime_error(fmt::format("StoryMap.txt: there is no episode {}", row.episode));
    auto id = static_cast<int64_t>(maps.size()) + 1;
    // The reference holds until the next emplace_back, so it must not be kept beyond this round.
    auto& map = maps.emplace_back(
      MapMaster{.Id = id, .GroupId = row.group, .Subtitle = episode->Title, .EpisodeName = episode->Subtitle, .AdvName = episode->TxtPath});
    // These fields belong to the base MapLook, which named initializers of MapMaster cannot reach,
    // so they are assigned afterwards.
    static_cast<MapLook&>(map) = {.Title = ScenarioLayerMaster::GetByPK(episode->Category, episode->ParentLayerId)->Title,
      .PositionX = row.x,
      .PositionY = row.y,
      .BgImgPath = MapGroupMaster::GetByPK(row.group)->BgImgPath,
      .IconImgPath = episode->ImgPath,
      .SdImgPath = fmt::format("character_sd_{:02}_happy.png", row.idol),
      .CharacterImgPath = fmt::format("card_chara_{:05}.png", row.idol * 100 + 2),
      .LineStyle = row.way,
      .LineStyleParams = row.numbers};
    // Map 1 ends at step 9 and has squares at 0, 3, 6 and 9; map 2 ends at 10 and has one more, at
    // 9. The loop stops before the last step, so that a multiple of three doesn't get two squares.
    int last = 8 + static_cast<int>(id);
    for (int step = 0; step < last; step += 3)
      squares.push_back({.MapId = id, .Step = step, .SquareId = step ? 1 + (step / 3 + static_cast<int>(id)) % gifts : 0});
    // The last square takes the id of its episode, and a matching content is added for it. Ids of
    // episodes must therefore differ from those of the written squares.
    squares.push_back({.MapId = id, .Step = last, .SquareId = row.episode, .IsFinal = true});
    contents.push_back(
      {.Id = row.episode, .RewardType = static_cast<int32_t>(RewardType::Episode), .RewardId = row.episode, .RewardNum = 1});
  }
  if (!maps.empty()) maps.back().IsFinal = true;
  tables.Add(std::move(maps));
  tables.Add(std::move(squares));
  tables.Add(std::move(contents));
}

}

// Fills the tables in the order in which they depend on each other. An unknown condition, or an
// episode missing for the map, throws and stops the build.
void AddEpisodes(Tables& tables) {
  std::vector<ScenarioMaster> episodes;
  std::vector<ScenarioRewardMaster> rewards;
  std::vector<ReleaseConditionMaster> conditions;
  for (auto& row : Engine::ReadGrid<EpisodeRow>(tables.world / "tables/Episodes.txt")) {
    auto story = ReadStory(tables.world, tables.cast, tables.world / "stories" / (row.script + ".txt"));
    episodes.push_back({.ScenarioId = row.id,
      .Category = row.category,
      .ParentLayerId = row.layer,
      .Title = story.title,
      .Subtitle = story.subtitle,
      .ImgPath = coverOf(row.id),
      .TxtPath = row.script + ".json",
      .MainCharacterIdsString = people(story, true),
      .SubCharacterIdsString = people(story, false),
      .EstimatedReadingTime = static_cast<int32_t>(story.length / readPerMinute) + 1});
    auto give = [&](RewardType type, int32_t id, int32_t count) {
      if (count)
        rewards.push_back({.Id = static_cast<int32_t>(rewards.size()) + 1,
          .ScenarioId = row.id,
          .RewardType = static_cast<int32_t>(type),
          .RewardId = id,
          .RewardNum = count});
    };
    give(RewardType::ZenithCoin, 0, row.coins);
    give(RewardType::Item, static_cast<int32_t>(ItemID::EpisodeKeyId), row.keys);
    // Needs the episode just added, because "level" refers to its main idol. As "free" adds no
    // row, the last condition may belong to an earlier episode, and so its ReleaseId is compared
    // next.
    addCondition(conditions, ReleaseType::Scenario, row.id, row.opens, episodes.back().MainCharacterIdsString);
    // It is known by the face of the card that opens it.
    if (conditions.size() && conditions.back().ReleaseId == row.id && conditions.back().ConditionType == ConditionType::IntimateMax)
      episodes.back().ImgPath = fmt::format("card_chara_{:05}.png", conditions.back().ConditionId);
  }
  std::vector<ScenarioLayerMaster> layers;
  auto rows = Engine::ReadGrid<LayerRow>(tables.world / "tables/Layers.txt");
  for (auto& row : rows) {
    layers.push_back({.Category = row.category,
      .LayerId = row.layer,
      .ParentId = row.parent,
      .Title = row.title,
      .Priority = static_cast<int32_t>(rows.size() - layers.size()),
      .Subtitle = row.subtitle,
      .ImgPath = fmt::format("layer_{}_{:02}.jpg", static_cast<int>(row.category), row.layer),
      .BtnImgPath = row.parent ? "" : row.Button(),
      .BgImgPath = fmt::format("bg_{}_m.jpg", row.place),
      .CharacterImgPath = row.people.empty() ? "" : fmt::format("card_chara_{:05}.png", row.people[0] * 100 + 2)});
    addCondition(conditions, ReleaseType::ScenarioLayer,
      static_cast<int32_t>(ovo::Episode::ScenarioLayerUtility::GetLayerUniqueId(layers.back())), row.opens);
  }
  tables.Add(std::move(episodes));
  tables.Add(std::move(rewards));
  tables.Add(std::move(layers));
  // What a level opens is also listed as a reward of that level. The conditions are read here, so
  // they can be moved into the tables only afterwards.
  std::vector<AuraRewardMaster> openedByLevels;
  for (auto& row : conditions)
    if (row.ConditionType == ConditionType::AuraLv)
      openedByLevels.push_back({.CharacterId = row.ConditionId,
        .Level = row.ConditionNum,
        .RewardType = static_cast<int64_t>(RewardType::Episode),
        .RewardId = row.ReleaseId,
        .RewardNum = 1});
  tables.Add(std::move(openedByLevels));
  tables.Add(std::move(conditions));
  tables.AddWritten<TutorialScenarioMaster>();
  tables.AddWritten<TutorialFlowMaster>();
  tables.AddWritten<MapAreaMaster>();
  tables.AddWritten<MapGroupMaster>();
  tables.AddWritten<MapFreeMaster>();
  tables.AddWritten<MapFreeGroupMaster>();
  tables.AddWritten<MapFreeAreaMaster>();
  tables.AddWritten<MapFreeSquareMaster>();
  // Comes last, as it finds episodes, layers and map groups by key.
  addStoryMap(tables);
}

// Adds up for each episode what has to be loaded. A file that several stories use counts in each
// of them, and both platforms get the same size.
void AddDownloadSizes(Tables& tables, const std::function<int64_t(const std::string& fileName)>& sizeOf) {
  std::vector<ScenarioDownloadMaster> sizes;
  auto stories = ReadStories(tables.world, tables.cast);
  for (auto& episode : ScenarioMaster::Load()) {
    // Stories are matched by script name plus ".json", as AddEpisodes wrote it. Each episode must
    // have its story, since the result is used at once.
    auto story = std::ranges::find(stories, episode.TxtPath, [](auto& one) { return one.name + ".json"; });
    auto& row = sizes.emplace_back(ScenarioDownloadMaster{.ScenarioId = episode.ScenarioId});
    // Without voices the size keeps its default, and nobody asks for a file that was never made.
    if (!story->voices.empty()) row.VoiceSize = sizeOf(episode.VoiceName());
    for (auto& file : story->files) row.ResourceSizeAndroid += sizeOf(file);
    row.ResourceSizeIos = row.ResourceSizeAndroid;
  }
  tables.Add(std::move(sizes));
}

// Lists the pictures to be painted: one for each episode, one for each layer, and a button for
// each layer at the top. An episode without a still throws, so that no name in the tables is left
// without a picture.
std::vector<Art::Cover> Covers(const Tables& tables) {
  std::vector<Art::Cover> covers;
  auto stills = Engine::ReadBlocks<Art::Still>(tables.world / "cast/stills.txt");
  for (auto& row : Engine::ReadGrid<EpisodeRow>(tables.world / "tables/Episodes.txt")) {
    auto still = std::ranges::find(stills, row.id, &Art::Still::id);
    if (still == stills.end()) throw std::runtime_error(fmt::format("stills.txt: nothing shows episode {}", row.id));
    covers.push_back({.name = coverOf(row.id), .still = *still});
  }
  auto layers = Engine::ReadGrid<LayerRow>(tables.world / "tables/Layers.txt");
  for (auto& row : layers) {
    covers.push_back(
      {.name = fmt::format("layer_{}_{:02}.jpg", static_cast<int>(row.category), row.layer), .place = row.place, .people = row.people});
    if (row.parent) continue;
    // The buttons of a category share the height of its screen.
    auto beside = std::ranges::count_if(layers, [&](auto& other) { return other.category == row.category && !other.parent; });
    // Three buttons get (450 - 28) / 3 - 4, about 136.7, and a single one 446. The layer counts
    // itself, so the divisor is at least 1.
    covers.push_back({.name = row.Button(),
      .place = row.place,
      .people = row.people,
      .title = row.title,
      .subtitle = row.subtitle,
      .mark = row.mark,
      .height = (450 - 14 * static_cast<float>(beside - 1)) / static_cast<float>(beside) - 4});
  }
  return covers;
}

}
