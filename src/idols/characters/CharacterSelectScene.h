#pragma once
// All idols, group by group, with how far the player has come with each of them.
//
//   SceneManager::Instance().LoadScene(Scene::CharacterSelect, std::make_shared<CharacterSelectLoadParameter>(IdolSegmentCategoryType::Age1));
#include "cards/Types.h"
#include "foundation/Scene.h"

// Also how the screen of ornaments is entered.
struct CharacterSelectLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(CharacterSelectLoadParameter, ISceneLoadParameter)
  FIELD(DefaultSegmentCategory, IdolSegmentCategoryType) = IdolSegmentCategoryType::Age4;
  RECORD_END
  CharacterSelectLoadParameter() = default;
  explicit CharacterSelectLoadParameter(IdolSegmentCategoryType category) : DefaultSegmentCategory(category) {}
};
