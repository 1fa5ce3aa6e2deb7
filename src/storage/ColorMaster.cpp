/*
 * Colours a graphic, and a text's outlines with it, from the row of a key.
 */
#include "ColorMaster.h"
#include "engine/scene/text/Text.h"
#include "foundation/GameUtility.h"

void GraphicExtension::SetColor(Graphic& graphic, std::string_view key) {
  auto row = ColorMaster::GetByPK(key);
  if (!row) return;
  graphic.SetColor(GameUtility::GetColor(row->MainColor));
  auto text = dynamic_cast<Text*>(&graphic);
  if (!text) return;
  auto outline = GameUtility::GetColor(row->SubColor);
  text->SetOutlineColor(outline);
  // Outline components keep a colour of their own, besides the text's.
  for (auto component : text->Host().Components())
    if (auto effect = dynamic_cast<Outline*>(component)) effect->SetColor(outline);
}
