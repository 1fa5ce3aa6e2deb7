#include "ClothesKit.h"

namespace World::Form {

namespace {

// What she wears before a dress is laid over her: a running shirt up to the neck, and shorts down to the middle of her thighs.
// At the neck, where dresses may be open, it is plain.
void addFittingShirt(Tailor::Dresser& d) {
  const auto& c = d.colors;
  Tailor::AddLegs(d, 0.25f, 2, 3, Art::Rgb(0x4A4E74), c.main);
  auto neck = [](float a) { return 4 + 12 * std::pow(std::max(0.f, Tailor::Cos(a)), 3.f); };
  auto print = d.Print(
    "fitting",
    [&](Art::Canvas& p) {
      p.Fill(Art::Box(-180, -30, 360, 250), c.pale);
      for (float s : {-1.f, 1.f}) p.Fill({{s * 78, 60}, {s * 102, 60}, {s * 102, 220}, {s * 72, 220}}, c.main);
      p.Text("POMORO", {0, 96}, 17, c.main, Art::heavy, true, 0, Art::Color{}, 0.6f);
    },
    c.pale);
  using Tailor::Dresser;
  d.Add(d.Around(
          neck, [](float) { return 206.f; }, [](float, float) { return 1.5f; }, 24, 44, Dresser::paintTop, Dresser::paintEnd),
    c.pale, print);
}

}

void AddClothes(Bodies& bodies, const Art::Look& given, const Art::Pose& pose, const Bones& bones) {
  using Art::Outfit;
  Art::Look look = given;
  bool isFestive = pose.outfit == Outfit::Festival;
  // For some days everybody has the same from the shop, in her own colours.
  if (isFestive || pose.outfit == Outfit::Winter) {
    look.cut = isFestive ? 3 : 7;
    look.bottom = isFestive ? Art::Bottom::Long : Art::Bottom::Bell;
    look.sleeves = isFestive ? Art::Sleeves::Wide : Art::Sleeves::Jacket;
    look.legwear = isFestive ? Art::Legwear::Bare : Art::Legwear::Tights;
    if (isFestive) look.accent = Lerp(Art::Turn(look.main, 180), Art::Rgb(0xFFFFFF), 0.25f);
    if (isFestive && Tailor::PassesForSkin(look.accent)) look.accent = Art::Rgb(0xF58AB0);
  }
  Tailor::Dresser dresser(bodies, look, pose, bones);
  if (!dresser.IsOnHanger()) Tailor::AddShoes(dresser);
  if (pose.show == Art::Pose::Show::Fitting) return addFittingShirt(dresser);
  if (dresser.IsDressedUp()) {
    Tailor::AddStageSkirt(dresser);
    Tailor::AddStage(dresser);
  } else Tailor::AddDaily(dresser);
}

}
