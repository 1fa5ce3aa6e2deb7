#pragma once
// Small things drawn in one manner: two flat tones, an outline in the dark of the same colour, light from the upper left.
#include "Canvas.h"
#include "engine/core/Enumeration.h"

namespace World::Art {

ENUMERATION(Glyph, int32_t, None, Coin, Gem, Heart, Star, Note, Ticket, Drink, Cookie, Cake, Candy, Gum, Ice, Key, Book, Medal, Bag, Letter,
  Ribbon, Picture, Flame, Microphone, Crown, Guitar, Shoe, Smile, Clock, Trophy, Macaron, LightStick, Dress, Speech, Gift, Bolt, Flag, Lock,
  Dumplings, Crepe, Slipper, Bell, Person, Friends, Map, Calendar, Bun, Gown, Megaphone, Lighthouse, Drop, Robot, AutoTicket, DressTicket,
  Bracelet, Cup, Flask, Board, Fan, Towel, LunchBox)

// Within the square from (−1, −1) to (1, 1).
void PaintGlyph(Canvas& c, Glyph glyph, Color color);
Canvas PaintTileGround(int size, Color ground);
// A tile for lists: rounded, in a colour, with the thing in its middle.
Canvas PaintTile(int size, Glyph glyph, Color color);
Canvas PaintCoins(int width, int height, int grade);          // premium coins: 1 a few, 2 to 5 a pouch, jar, present, chest full
// The thing alone.
Canvas PaintSmallGlyph(int size, Glyph glyph, Color color);

}
