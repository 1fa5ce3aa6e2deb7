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
#include <array>
#include <map>

// The numbers at the end of the faces' file names.
ENUMERATION(IdolFeeling, int32_t, Calm = 1, Smile, Laugh, Shy, Angry, Sad, Surprised, Wink, Sing, Blink)

// What her face should tell along with these words.
IdolFeeling FeelingOf(std::string_view line);

// Where faces lie on pictures, from their upper left corners: lines of name, x and y.
std::map<std::string, Vec2, std::less<>> ReadFacePositions(std::string_view text);

class LivingIdol : public Component {
  DECLARE_COMPONENT(LivingIdol, Component)
  RECORD_END
public:
  void SetPicture(TextureRef texture, std::string_view fileName, int32_t characterId);
  void Speak(std::string_view line) { Feel(FeelingOf(line)); }
  void Feel(IdolFeeling newFeeling) { feeling = newFeeling; }
  void OnUpdate() override;

private:
  Task<> LoadFacesAsync(std::string picture, int32_t characterId);
  const TextureRef& Face(IdolFeeling feeling) const { return faces[static_cast<size_t>(feeling) - 1]; }
  std::array<TextureRef, 10> faces;
  IdolFeeling feeling = IdolFeeling::Smile;
  float untilBlink = 2;
  uint32_t loading = 0;
};
