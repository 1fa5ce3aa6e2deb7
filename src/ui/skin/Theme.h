#pragma once
// The dress of the game has one colour. Everything on the theme's object and below follows it: an idol's colour on her own
// screen, the colour of an event. Without a theme the game's own pink holds.
//
//   <Theme main="#4fb3ff"/>            on a scene's root, or on a part of it
//   <Panel color="@paper"/> <Text color="@ink"/>
//
// The roles that layouts may use:
//   main mainLight mainPale mainDark                       the colour itself and its shades, for surfaces
//   action actionEnd actionDeep                            what leads on, the same everywhere, and the shadow of letters on it
//   fill fillEnd onFill                                    ribbons and what is chosen, and the shadow of letters on them
//   onMain                                                 letters on it
//   mainDeep mainSign                                      texts and signs of its colour on paper
//   accent accentDark onAccent accentDeep                  the one that stands out against it, and texts of it on paper
//   ink inkSoft inkFaint                                   texts on paper
//   sheet paper paperSoft line shadow                      what lies below, cards on it, wells in them, thin lines, what falls below
//   back backLight backMark                                the background and its pattern
//   off offDark offText idle                               what cannot be used now, and the face of a button that waits
//   veil                                                   over the screen behind a popup
//   danger dangerLight dangerDark good goodDark gold goldDark
#include "engine/scene/graphics/Graphic.h"

class Theme : public Engine::PaletteScope {
  DECLARE_COMPONENT(Theme, PaletteScope)
  FIELD(main, Engine::Color) = Engine::Color::Hex(0xff5a9d);
  FIELD(light, std::optional<Engine::Color>);       // none: made from the main colour
  FIELD(dark, std::optional<Engine::Color>);
  FIELD(accent, std::optional<Engine::Color>);
  RECORD_END
public:
  Engine::Color Main() const { return main; }
  // All at once, or gliding there.
  void SetMain(Engine::Color color, float seconds = 0);
  const Engine::PaletteRef& GetPalette() const override;

  // For everything that has no theme of its own.
  static void SetDefault(Engine::Color main);

protected:
  void OnFieldsChanged() override;

private:
  mutable Engine::PaletteRef palette;
};

// On what lies over the scenes, such as popups: the colours of the scene that it was opened on.
class SceneColors : public Engine::PaletteScope {
  DECLARE_COMPONENT(SceneColors, PaletteScope)
  RECORD_END
public:
  const Engine::PaletteRef& GetPalette() const override;

private:
  mutable Engine::PaletteRef palette;
};
