#pragma once
// Small pictures of the game's own language: types and rarities, tabs, titles of honour, skill strips.
#include "Glyphs.h"
#include "world/cast/Cast.h"

namespace World::Art {

Color TypeColor(int type);                                   // of a card type 1 to 11
Glyph TypeGlyph(int type);
Canvas PaintTypeIcon(int size, int type);
Canvas PaintTypeRarity(int type, int rarity, bool star, bool event = false);
Canvas PaintTab(int width, int height, const std::string& text, Color color, bool active);
Canvas PaintSideTab(const std::string& text, Color color, bool active);
Canvas PaintHonor(const std::string& name, Color color, Glyph glyph, bool hasPlace);       // hasPlace: its end stays free for a number
// Around the player's total rate: the plate, a star, what so many stars stand on, the sign that there is more to read.
Canvas PaintRateFrame(int design);
Canvas PaintRateFlash();
Canvas PaintRateStar(int design);
Canvas PaintRateStarBase(int design, int stars);
Canvas PaintRateInfo(int design);
Canvas PaintSkillStrip(int width, int height, const std::string& text, Color color, bool left);
Canvas PaintHomeFrame();                                     // the home screen's panels, to lie over a picture of the room
Canvas PaintSkillBase(int width, int height, Color color);
Canvas::State StandInBand(Canvas& c);                        // whoever is drawn then looks out of that base at its top only
Canvas PaintCombo(const std::string& name, int side);        // what flashes up when cards of a side belong together

}
