#pragma once
// Lets the player choose an idol:
//
//   auto characterId = co_await CharacterSelectPopupUseCase::GetSelectCharacterId(CharacterListType::ExistsCard);
#include "SegmentTabs.h"
#include "ui/popups/PopupBase.h"
#include "ui/sorting/ToggleGroupView.h"

ENUMERATION(CharacterListType, int32_t, All = 1, ExistsCard = 2, ExistsEpisode = 3)

class CharacterSelectCharacterView : public Component {
  DECLARE_COMPONENT(CharacterSelectCharacterView, Component)
public:
  FIELD(characterButton, Ref<Button>);
private:
  FIELD(characterImage, Ref<RawImage>);
  FIELD(frame, Ref<Panel>);                     // in her colour
  RECORD_END
public:
  void SetData(const CharacterMaster& character);
};

// The idols of one group, under its name and in its colour.
class CharacterSelectSegmentView : public Component {
  DECLARE_COMPONENT(CharacterSelectSegmentView, Component)
  FIELD(captionImage, Ref<Panel>);
  FIELD(captionText, Ref<Text>);
  FIELD(characterViewBase, Ref<CharacterSelectCharacterView>);
  RECORD_END
public:
  using Characters = std::vector<const CharacterMaster*>;
  void SetData(const CharacterSegmentMaster& segment, const Characters& characters, std::function<void(int64_t)> onSelect);
};

class CharacterSelectPopup : public ValuePopupBase<CharacterSelectPopup, std::optional<int64_t>> {
  DECLARE_COMPONENT(CharacterSelectPopup, ValuePopupBase<CharacterSelectPopup, std::optional<int64_t>>)
  FIELD(toggleMenu, Ref<ovo::Component::ToggleGroupView>);
  FIELD(segmentBase, Ref<CharacterSelectSegmentView>);
  RECORD_END
public:
  void Initialize(CharacterListType type);

private:
  void ShowCategory();
  Engine::OrderedMap<int32_t, CharacterSelectSegmentView::Characters> segments;          // in their order
  std::optional<RadioButtonGroupModel> categories;
  std::vector<Ref<Object>> shown;
};

namespace CharacterSelectPopupUseCase {
// None: the player thought better of it.
Task<std::optional<int64_t>> GetSelectCharacterId(CharacterListType type);
}
