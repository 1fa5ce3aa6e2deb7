#pragma once
// Shows who is meant, face by face:
//
//   co_await CharacterIconPopup::ShowAndWaitHideAsync(fit->CharacterIds, "着られるアイドル");
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "ui/popups/PopupBase.h"

class CharacterIconPopup : public PopupBase<CharacterIconPopup> {
  DECLARE_COMPONENT(CharacterIconPopup, PopupBase<CharacterIconPopup>)
  FIELD(titleText, Ref<Text>);
  FIELD(iconBase, Ref<RawImage>);               // in a frame, which is copied for each of them
  RECORD_END
public:
  // In the order in which idols are always named.
  static Task<> ShowAndWaitHideAsync(std::vector<int32_t> characterIds, std::string title);

private:
  Task<> InitializeAsync(std::vector<int32_t> characterIds, std::string title);
};
