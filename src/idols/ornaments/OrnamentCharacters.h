/*
 * The mode passed to Render decides how a card behaves, while each OrnamentCharacter brings the
 * idol and her selection along. The views store no selection: whoever listens to OnTap changes
 * IsSelected and renders again. The popup contains the same list view, set to looking only.
 */
#pragma once
// Idols with the ornaments that they wear, as cards: to change single ones, to choose idols for all at once, or only to look at.
#include "OrnamentSlots.h"
#include "cards/Character.h"
#include "engine/scene/text/Text.h"
#include "foundation/text/MessageManager.h"
#include "ui/popups/PopupBase.h"
#include "ui/widgets/NumberViews.h"

class Theme;

// Attach and Detach let idols be chosen by their cards; in Simple and NoEdit the card button is
// off.
ENUMERATION(OrnamentEditMode, int32_t, Simple = 0, Attach = 1, Detach = 2, NoEdit = 3)
inline bool CanSelect(OrnamentEditMode mode) { return mode == OrnamentEditMode::Attach || mode == OrnamentEditMode::Detach; }

struct OrnamentCharacter {
  std::shared_ptr<Character::IReadOnlyCharacterModel> Character;
  bool IsSelected = false;
  // Doesn't ask whether the mode selects at all, so callers combine it with CanSelect.
  bool CanBeSelected(OrnamentEditMode mode) const;
};

class OrnamentCharacterNode : public Component {
  DECLARE_COMPONENT(OrnamentCharacterNode, Component)
public:
  FIELD(cardButton, Ref<Button>);
  FIELD(slots, Ref<OrnamentSlotManager>);
private:
  FIELD(theme, Ref<Theme>);
  FIELD(face, Ref<RawImage>);
  FIELD(nameText, Ref<Text>);
  FIELD(atkText, Ref<BonusText>);
  FIELD(hpText, Ref<BonusText>);
  FIELD(selectionMark, Ref<Object>);
  RECORD_END
public:
  // Sets what stays the same for an idol, once per node; Render brings what changes.
  void Initialize(const CharacterMaster& master);
  void Render(const OrnamentCharacter& character, OrnamentEditMode mode);
};

class OrnamentCharacterListView : public Component {
  DECLARE_COMPONENT(OrnamentCharacterListView, Component)
  FIELD(nodeBase, Ref<OrnamentCharacterNode>);
  RECORD_END
public:
  Subject<int64_t> OnTap;                        // by the idol's id
  Subject<> OnReload;                            // somebody wears others now
  void OnDestroy() override;
  void Render(const std::vector<OrnamentCharacter>& characters, OrnamentEditMode mode);

private:
  OrnamentCharacterNode& NodeOf(const OrnamentCharacter& character);
  // By idol id. Nodes no longer needed are hidden and kept for a later Render.
  std::map<int64_t, Ref<OrnamentCharacterNode>> nodes;
};

// Shows what has become of them, or asks first.
class OrnamentCharactersPopup : public BooleanPopupBase<OrnamentCharactersPopup> {
  DECLARE_COMPONENT(OrnamentCharactersPopup, BooleanPopupBase<OrnamentCharactersPopup>)
  FIELD(titleText, Ref<Text>);
  FIELD(descriptionText, Ref<Text>);
  FIELD(characters, Ref<OrnamentCharacterListView>);
  FIELD(cancelButton, Ref<Button>);
  FIELD(okText, Ref<Text>);
  RECORD_END
public:
  // Takes the list by value, so it lives on in the coroutine while the popup is being created.
  static Task<bool> AskAsync(MessageID title, MessageID description, std::vector<OrnamentCharacter> characters, bool isQuestion);
};
