#pragma once
// Pictures of people outside their cards: faces, names, small figures, story figures, groups.
#include "Cards.h"
#include "Framing.h"
#include "world/cast/Acting.h"
#include "world/form/Render.h"
#include <set>

namespace World::Art {

Canvas PaintFace(const Idol& idol, int width, int height, Mood mood = Mood::Smile, bool named = false);
Canvas PaintBanner(const Idol& idol, int width, int height);                    // half her face, wide
Canvas PaintWallpaper(const Idol& idol, int width, int height);                 // her face, again and again, with nothing behind it
Canvas PaintPoster(const Idol& idol, int width, int height);                    // she stands before her own colour and name
Canvas PaintName(const Idol& idol, int width, int height, Color edge, bool bright = false);
Canvas PaintLittle(const Idol& idol, int width, int height, Stance stance, Mood mood, Outfit outfit);
// Parts of those who try on dresses: what is below them, they alone, their heads. They lie one over the other.
constexpr int fittingWidth = 400, fittingHeight = 520;
Canvas PaintFitting(const Idol& idol, Pose::Show show);        // as she stands in every dress
Canvas PaintShopDress(const Look& dress, int coloring);        // for all ways to stand, side by side
Canvas PaintSticker(const Idol& idol, int width, int height);                   // a small figure with a white edge, jumping for joy
Canvas PaintSadSticker(const Idol& idol, int width, int height);                // the same where things go badly
Canvas PaintWriter(const Idol& idol);              // the same, at a desk, with a letter before her
Canvas PaintPortrait(const Idol& idol, int width, int height, Outfit outfit, Stance stance, Mood mood, int dress = 0);

// People who stand before the player, on their cards' own pictures and in stories. A face is laid over any of them.
constexpr int standingWidth = 828, standingHeight = 852;
Canvas PaintStanding(const Idol& idol, Pose pose);
Canvas PaintStandingFace(const Idol& idol, Mood mood, float glance = 0);        // to the left (−1) or right (1)
// Everybody as the stories need her, besides how she always stands.
void PaintActing(const Cast& cast, const std::set<Acting>& acts, const std::filesystem::path& folder, const std::string& only,
  const std::function<void(size_t done, size_t total)>& onPainted);
struct Spot {
  int x, y, width, height;
};
Spot StandingFace(const Idol& idol);            // where it lies

// Places are those of the screen, 1136 × 640, whose middle is that of the picture.
constexpr Vec2 screenCorner{(sceneWidth - 1136) / 2.f, (sceneHeight - 640) / 2.f};
struct Company {
  int idol;                                    // who leads
  Stance stance;
  Mood mood;
  Framing framing;                             // how she is seen, and who else
};
// As large as a background, with nothing behind them; or as it is said, and then places are those of the picture.
Canvas PaintCompany(const Company& company, const Cast& cast, const Pose& wearing, const Form::Lamp& lamp, int width = sceneWidth,
  int height = sceneHeight, Vec2 corner = screenCorner);

// Up to five people before a place, around the first of them, whose face stands at `low` of the height. They take up `spread` of the
// width.
Canvas PaintGroup(int width, int height, const std::vector<const Idol*>& people, Place place, Color tint, float scale, float low,
  Outfit outfit = Outfit::Stage, int dress = 0, float spread = 0.76f);

}
