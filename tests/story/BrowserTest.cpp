// Where the player chooses what to read.
#include "tests/support/AtScreen.h"
#include "engine/scene/graphics/Image.h"
#include "story/data/ScenarioMasters.h"

struct StoryBrowser : AtScreen {};

TEST_F(StoryBrowser, FourLayersHaveAButtonEach) {
  Open(Scene::EpisodeTop);
  auto layers = ScenarioLayerMaster::Load();
  std::vector more(layers.begin(), layers.end());
  for (int32_t id : {98, 99}) {
    // Copies a real row and changes only its number, so the added layers have everything that the
    // screen needs.
    more.push_back(more[0]);
    more.back().LayerId = id;
  }
  ScenarioLayerMaster::Provide(more);
  // The scene is already open, so it has to be forced to build its buttons again from the changed
  // table.
  SceneManager::Instance().LoadScene(Scene::EpisodeTop, {}, {.forceReload = true});
  App::Play(2);
  Shot("four-layers");
  Tap("Layers/Main/Fourth", 2);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Episode));
}

TEST_F(StoryBrowser, AMissingPictureIsNoHole) {
  Open(Scene::EpisodeTop);
  Tap("Layers/Main/First", 2);
  EXPECT_TRUE(Walks::Find("Thumbnail/Picture").Get<RawImage>()->GetTexture());
}
