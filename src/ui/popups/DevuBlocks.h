/*
 * Declares the blocks and the plain models that configure them. A text block takes its message and
 * a config in Initialize, and the value view takes a model whose constructor has already formatted
 * the numbers, so the view only writes strings. A button block picks its look from a table of
 * presets by design type. Initialize has to come before a block is measured or its taps are
 * listened to.
 */
#pragma once
// What a message dialog is made of. Each block is a template below "Popup/DevuBlocks/".
#include "foundation/Basics.h"
#include "engine/scene/ui/Button.h"
#include "engine/scene/Layout.h"
#include "engine/scene/text/Text.h"

ENUMERATION(DevuCommonButtonType, int32_t, Ok = 0, OkOnly = 1, Cancel = 2, Yes = 3, No = 4, Close = 5, YesOnly = 6)

struct DevuTextConfigModel {
  static constexpr int DefaultFontSize = 24, DefaultMaxFrameHeight = 300;
  static constexpr float DefaultLineSpacing = 0.5f;

  int FontSize = DefaultFontSize;
  // Multiplied by 100 when it is written to the text, so 0.5 becomes 50.
  float LineSpacing = DefaultLineSpacing;
  TextAlignment AlignmentOptions = TextAlignment::MiddleCenter;
  bool HasFrame = false;
  // Includes the margins; DevuText does not read it.
  int MaxFrameHeight = DefaultMaxFrameHeight;      // a scrolling text grows no higher
  // DevuText pads its root layout with it, while DevuScrollText insets the scroll view, so there
  // it also uses up part of MaxFrameHeight.
  int HeightMargin = 0;                            // above and below the text
};

namespace DevuConfigPreset {
inline constexpr DevuTextConfigModel CommonPopupNormalTextConfig{.HeightMargin = 20};
// Smaller and tighter than the normal preset; what is not named here keeps its default.
inline constexpr DevuTextConfigModel CautionTextConfig{.FontSize = 20, .LineSpacing = 0.45f, .HeightMargin = 20};
}

// A number and what becomes of it, red where it reaches a limit.
struct DevuValueChangeModel {
  // With the default limits only a negative result turns red in practice, as the upper one is the
  // largest int64_t.
  DevuValueChangeModel(int64_t beforeNum, int64_t afterNum, std::string iconName = {}, int64_t lowerLimit = 0,
    int64_t upperLimit = std::numeric_limits<int64_t>::max());
  std::string BeforeStr, AfterStr, IconName;
  // Looks at the lower limit alone: a result above the upper one is red and still enough.
  bool IsEnough;
};

namespace ovo::Component {

// Keys of DevuButton::designPresets, where a type needs an entry before a button can be made with
// it.
ENUMERATION(DevuButtonDesignType, int32_t, OldDefaultSky = 0, OldDefaultPink = 1, OldDefaultBlue = 2, DefaultWhite = 3, DefaultBlue = 4,
  SmallWhiteBlue = 5)

// A button of the game's dress and how it is used.
struct DevuButtonDesignModel {
  RECORD(DevuButtonDesignModel, NoBase)
  FIELD(buttonTemplate, TemplateName);
  // Given to the layout element of the block, whose minimum stays as it was.
  FIELD(defaultButtonSize, Vec2);
  FIELD(textFontSize, float) = 24;
  RECORD_END
};

namespace DevuButtonConfigModel {
inline constexpr auto DefaultDesignType = DevuButtonDesignType::DefaultWhite;
inline constexpr int ManyButtonsBorder = 3;
inline constexpr float MarginForManyButtons = 20;
}

namespace DevuPopup {

class DevuText : public Engine::Component {
  DECLARE_COMPONENT(DevuText, Engine::Component)
  FIELD(text, Ref<Text>);
  // Whether it is enabled also tells Width() if the text is framed.
  FIELD(frameImage, Ref<Graphic>);
  FIELD(rootLayoutGroup, Ref<VerticalLayout>);
  // Loses its padding when there is no frame, and a later Initialize with a frame does not bring
  // it back.
  FIELD(frameLayoutGroup, Ref<VerticalLayout>);
  RECORD_END
public:
  static constexpr std::string_view TemplateName = "DevuText";
  void Initialize(std::string_view message, const DevuTextConfigModel& config);
  float Width() const;                             // that it needs
};

class DevuScrollText : public Engine::Component {
  DECLARE_COMPONENT(DevuScrollText, Engine::Component)
  FIELD(text, Ref<Text>);
  FIELD(scrollRectTransform, Ref<Object>);
  FIELD(frameImage, Ref<Graphic>);
  // Its minimum is kept; only the height beside it follows the text.
  FIELD(frameLayoutElement, Ref<LayoutElement>);
  FIELD(maskRectTransform, Ref<Object>);           // the visible window
  RECORD_END
public:
  static constexpr std::string_view TemplateName = "DevuScrollText";
  void Initialize(std::string_view message, const DevuTextConfigModel& config);
};

class DevuValueChangeView : public Engine::Component {
  DECLARE_COMPONENT(DevuValueChangeView, Engine::Component)
  FIELD(originalIconSize, Vec2) = { 35, 35 };
  FIELD(beforeText, Ref<Text>);
  FIELD(afterText, Ref<Text>);
  FIELD(iconImage, Ref<RawImage>);
  RECORD_END
public:
  static constexpr std::string_view TemplateName = "DevuValueChangeView";
  // Takes the model by value, so the coroutine still has the icon name after the caller's copy is
  // gone.
  Task<> RenderAsync(DevuValueChangeModel model);

private:
  void renderIconImage(TextureRef texture);
  void renderNumText(std::string_view before, std::string_view after);
};

class DevuButton : public Engine::Component {
  DECLARE_COMPONENT(DevuButton, Engine::Component)
  using Designs = OrderedMap<DevuButtonDesignType, DevuButtonDesignModel>;
  FIELD(designPresets, Designs);
  FIELD(buttonLayoutElement, Ref<LayoutElement>);
  RECORD_END
public:
  static constexpr std::string_view TemplateName = "DevuButton";
  // Meant for one call per block, since each call creates another button below the host.
  void Initialize(
    std::string_view label, ControlSound sound, DevuButtonDesignType designType, bool isAndroidBackButton, bool isInteractable);
  Stream<> OnTappedButton() { return button->Clicked(); }

private:
  // Empty until Initialize, so OnTappedButton must not be called earlier.
  Ref<Button> button;
};

}
}
