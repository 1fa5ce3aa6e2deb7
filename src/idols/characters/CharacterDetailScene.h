#pragma once
// An idol's own page: who she is, how far the player has come with her, and the way to her episodes, letters and dresses.
//
//   SceneManager::Instance().LoadScene(Scene::CharacterDetail, std::make_shared<CharacterDetailLoadParameter>(characterId));
//
// What it opens of other screens stands in Hooks.h.
#include "AuraStatusPanel.h"
#include "CharacterDetailPanels.h"
#include "device/characters/LivingIdol.h"
#include "foundation/SceneBase.h"

struct CharacterDetailLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(CharacterDetailLoadParameter, ISceneLoadParameter)
  FIELD(CharacterId, int64_t) = 0;              // follows the arrows, so that the way back leads to her
  FIELD(Characters, std::vector<int64_t>);      // whom the arrows lead through; none: everybody
  FIELD(IsProfileIdolSelect, bool) = false;     // the player looks for the card on her own profile
  RECORD_END
  CharacterDetailLoadParameter() = default;
  explicit CharacterDetailLoadParameter(int64_t characterId, std::vector<int64_t> characters = {})
    : CharacterId(characterId), Characters(std::move(characters)) {}
};

// One of the ways that lead on from her, with how much she has seen of it.
class CharacterDetailDoor : public Component {
  DECLARE_COMPONENT(CharacterDetailDoor, Component)
public:
  FIELD(button, Ref<Button>);
private:
  FIELD(countText, Ref<Text>);
  FIELD(badge, Ref<Object>);
  FIELD(badgeText, Ref<Text>);
  RECORD_END
public:
  void Render(int32_t reached, int32_t all, int32_t isNew, bool isOpen);
};

class CharacterDetailScene : public SceneBase {
  DECLARE_COMPONENT(CharacterDetailScene, SceneBase)
  FIELD(theme, Ref<Theme>);
  FIELD(characterName, Ref<Text>);
  FIELD(englishName, Ref<Text>);
  FIELD(charImage, Ref<LivingIdol>);
  FIELD(leftButton, Ref<Button>);
  FIELD(rightButton, Ref<Button>);
  FIELD(episodes, Ref<CharacterDetailDoor>);
  FIELD(mails, Ref<CharacterDetailDoor>);
  FIELD(dresses, Ref<CharacterDetailDoor>);
  FIELD(tabs, std::vector<Ref<Toggle>>);        // as in Tab
  FIELD(pages, std::vector<Ref<Object>>);
  FIELD(auraPanel, Ref<AuraStatusPanel>);
  FIELD(cardPanel, Ref<CharacterDetailCardPanel>);
  FIELD(profilePanel, Ref<CharacterDetailProfilePanel>);
  RECORD_END
public:
  enum class Tab { Status, Card, Profile };

protected:
  Task<> LoadAsync() override;
  bool hasCover() const override { return true; }

private:
  using Idol = std::shared_ptr<Character::IReadOnlyCharacterModel>;
  static std::vector<Idol> Everybody();
  const Idol& Shown() const { return idols[index]; }
  void Select(int addIndex);
  void Render();
  void RenderDoors();
  void ShowTab(Tab wanted);
  bool Offers(Tab tab) const;
  void ShowPicture(int32_t wanted);
  Task<> ShowPictureAsync();
  Task<> ShowLettersAsync();
  Task<> ShowDressesAsync();
  Task<int32_t> AskForFormAsync();
  Task<> RecountAsync();

  std::shared_ptr<CharacterDetailLoadParameter> parameter;
  std::vector<Idol> idols;
  size_t index = 0;
  Tab tab = Tab::Status;
  int32_t faceId = -1;
  Task<> picture;                               // the latest one alone is shown
};
