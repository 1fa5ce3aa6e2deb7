#pragma once
// Two of the pages of an idol: her cards, and who she is.
#include "cards/CardIcon.h"
#include "cards/Character.h"
#include "cards/CharacterData.h"
#include "engine/scene/ui/ScrollView.h"
#include "foundation/Buttons.h"
#include "ui/widgets/HighlightButton.h"
#include "ui/widgets/ObjectPool.h"

struct LiveArtistMaster;

// ---- her cards

// What is still to be reached with a card is grey.
class CharacterDetailCardMark : public Component {
  DECLARE_COMPONENT(CharacterDetailCardMark, Component)
  FIELD(inferiorIntimateMax, Ref<GrayImageSetter>);
  FIELD(superiorIntimateMax, Ref<GrayImageSetter>);
  FIELD(battleLeaderSkill, Ref<GrayImageSetter>);
  FIELD(subType, Ref<GrayImageSetter>);
  FIELD(superiorType, Ref<GrayImageSetter>);
  FIELD(starLesson, Ref<GrayImageSetter>);
  RECORD_END
public:
  void SetData(const CardMaster& card);
};

// One face of a card, covered until the player has met it.
class CharacterDetailCardIcon : public Component {
  DECLARE_COMPONENT(CharacterDetailCardIcon, Component)
  FIELD(cardIcon, Ref<CardIcon>);
  FIELD(cover, Ref<Object>);
  FIELD(frame, Ref<Object>);                    // of the chosen one
  FIELD(button, Ref<Button>);
  FIELD(longTap, Ref<LongTapController>);
  RECORD_END
public:
  const CardMaster* Card = nullptr;
  bool IsAcquired = false;
  Subject<> OnTapped;
  void OnCreate() override;
  void OnDestroy() override { OnTapped.Complete(); }
  void SetData(const CardMaster* card, const std::vector<int32_t>& acquiredFacialImageIds);      // none: an empty place
  void Select(bool isSelected) { frame->SetActive(isSelected); }
};

class CharacterDetailCardNode : public Component {
  DECLARE_COMPONENT(CharacterDetailCardNode, Component)
public:
  FIELD(baseCardIcon, Ref<CharacterDetailCardIcon>);
  FIELD(evolvedCardIcon, Ref<CharacterDetailCardIcon>);
private:
  FIELD(nameText, Ref<Text>);
  FIELD(arrow, Ref<Object>);
  FIELD(cardMark, Ref<CharacterDetailCardMark>);
  RECORD_END
public:
  void Initialize(const CardMaster& card, const std::vector<int32_t>& acquiredFacialImageIds);
};

class CharacterDetailCardPanel : public Component {
  DECLARE_COMPONENT(CharacterDetailCardPanel, Component)
  FIELD(nodeBase, Ref<CharacterDetailCardNode>);
  FIELD(list, Ref<ScrollView>);
  FIELD(cardsNumText, Ref<Text>);
  FIELD(userRegisteredCardsNumText, Ref<Text>);
  FIELD(userRegisteredIntimateMaxCardsNumText, Ref<Text>);
  FIELD(warning, Ref<Object>);                  // in place of cards
  FIELD(profileChangeButton, Ref<Button>);
  RECORD_END
public:
  Subject<const CardMaster*> OnCardSelected;    // by hand
  void OnCreate() override;
  void OnDestroy() override { OnCardSelected.Complete(); }
  // `isProfileIdolSelect`: once a card has been taken for the profile, the player goes back.
  void Initialize(Character::IReadOnlyCharacterModel& character, bool isProfileIdolSelect);
  bool HasGPlusCard() const { return hasGPlusCard; }

private:
  void Select(CharacterDetailCardIcon& icon);
  Task<> ChangeProfileAsync();
  ObjectPool<CharacterDetailCardNode> nodes;
  Ref<CharacterDetailCardIcon> selected;
  bool hasGPlusCard = false, goesBack = false;
};

// ---- who she is

// Something about her; what nobody knows takes no room.
class CharacterDetailFact : public Component {
  DECLARE_COMPONENT(CharacterDetailFact, Component)
  FIELD(valueText, Ref<Text>);
  RECORD_END
public:
  void SetText(std::string_view value) {
    Host().SetActive(!value.empty());
    valueText->SetText(value);
  }
};

class CharacterDetailProfilePanel : public Component {
  DECLARE_COMPONENT(CharacterDetailProfilePanel, Component)
  FIELD(descriptionText, Ref<Text>);
  FIELD(nickNameText, Ref<CharacterDetailFact>);
  FIELD(ageText, Ref<CharacterDetailFact>);
  FIELD(heightText, Ref<CharacterDetailFact>);
  FIELD(weightText, Ref<CharacterDetailFact>);
  FIELD(threeSizeText, Ref<CharacterDetailFact>);
  FIELD(cupText, Ref<CharacterDetailFact>);
  FIELD(bloodTypeText, Ref<CharacterDetailFact>);
  FIELD(birthdayText, Ref<CharacterDetailFact>);
  FIELD(favoriteText, Ref<CharacterDetailFact>);
  FIELD(specialAbilityText, Ref<CharacterDetailFact>);
  FIELD(affiliationText, Ref<CharacterDetailFact>);
  FIELD(cvText, Ref<CharacterDetailFact>);
  FIELD(unitContainer, Ref<Object>);            // those that she sings with
  FIELD(unitBase, Ref<Button>);
  FIELD(list, Ref<ScrollView>);
  RECORD_END
public:
  void Initialize(const CharacterMaster& character);

private:
  void ShowUnits(int32_t characterId);
  std::vector<Ref<Button>> units;
};
