#pragma once
// An idol in person, wherever she is larger than a hand: she breathes and blinks, takes the face that fits what she says,
// and her lips follow the voice that is heard. Stands beside a RawImage whose material is "Idol/Alive".
//
//   idol->SetPicture(texture, "card_chara_00101.png", characterId);
//   idol->Speak("えへへ、みつかっちゃった");
//
// Faces are those of stories. Where the table of faces does not know her picture, it stays as it is painted and only breathes.
#include "engine/scene/graphics/Image.h"
#include "foundation/Basics.h"
#include "ui/widgets/BackgroundChanger.h"
#include <array>
#include <map>

// The numbers at the end of the faces' file names.
ENUMERATION(IdolFeeling, int32_t, Calm = 1, Smile, Laugh, Shy, Angry, Sad, Surprised, Wink, Sing, Blink, Shout)

// What her face should tell along with these words.
IdolFeeling FeelingOf(std::string_view line);

// Where faces lie on pictures, from their upper left corners, by the pictures' names without their endings.
// The second one of twins has a row of her own, with "_2" after the name.
namespace FacePositions {
inline constexpr Vec2 MiddleOfFace{88, 90};      // from there
inline constexpr Rect Skin{42, 52, 92, 92};      // of the face, without hair; downwards
Task<> LoadAsync();                              // anew; the table that comes with the game where there is no other
const Vec2* Find(std::string_view picture);      // none for one that is not in the table
std::map<std::string, Vec2, std::less<>> Read(std::string_view table);          // lines of name, x and y
}

class LivingIdol : public Component {
  DECLARE_COMPONENT(LivingIdol, Component)
  RECORD_END
public:
  // Her whole picture, with the faces "adv_chara_001_01_01.png" and on for character 1 or names "adv_chara_001_01".
  void SetPicture(TextureRef texture, std::string_view fileName, int32_t characterId);
  void SetPicture(TextureRef texture, std::string_view picture, std::string_view names);
  // The face that she has now, loaded already; until she feels something else.
  void SetFace(TextureRef face);
  // In the light of a place: its picture, and what that is tinted with; the clearer the less of it. She stands so far right of its
  // middle, as a part of its width. Unless told, she stands in the place behind her screen.
  void StandIn(const TextureRef& place, Color tint = {}, float standsAt = 0);
  void Speak(std::string_view line) { Feel(FeelingOf(line)); }
  void Feel(IdolFeeling newFeeling) { Feel(newFeeling, newFeeling); }
  void Feel(IdolFeeling inHerEyes, IdolFeeling aroundHerMouth) {
    feeling = inHerEyes;
    mouthFeeling = aroundHerMouth;
    ownFace = nullptr;
  }
  // Turns her head to the right and up, in pixels of her picture up to some 30, and leans it to the right, in radians.
  void Look(Vec3 way, bool atOnce = false);
  // How loud she speaks just now; none while her lips rest. At first they follow every voice that is heard.
  std::function<std::optional<float>()> loudness;
  void OnCreate() override;
  void OnStart() override { placeBehind = Host().Root().GetBelow<SeenPlace>(InactiveToo); }
  void OnUpdate() override;

private:
  Task<> LoadFacesAsync(uint32_t mine);
  Task<> LoadGlancesAsync(uint32_t mine);
  void PlaceFace(const TextureRef& face);
  bool Blinks();
  void MoveHead(Material& material);
  void SoftenOutlines(Material& material);
  void KeepLight();
  void StandInPlaceBehind();
  const TextureRef& Face(IdolFeeling wanted) const { return faces[static_cast<size_t>(wanted) - 1]; }
  using Faces = std::array<TextureRef, static_cast<size_t>(IdolFeeling::Shout)>;
  Faces faces;
  std::array<Faces, 2> glances;       // to the left and to the right; only where her eyes are open
  std::string pictureName, faceNames;
  TextureRef ownFace, outlinesOf;
  std::shared_ptr<class LitPicture> lit;         // none where the light moves, or there is none
  OptionalRef<SeenPlace> placeBehind;            // none as soon as its light is on her
  Vec2 facePlace;                                // its lower left corner, as parts of the picture
  IdolFeeling feeling = IdolFeeling::Smile, mouthFeeling = IdolFeeling::Smile;
  double blinksAt = 0;
  float phase = 0, voice = 0;
  Vec3 head, wantedHead;
  uint32_t loading = 0;
};
