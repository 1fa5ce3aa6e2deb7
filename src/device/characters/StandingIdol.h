#pragma once
// An idol who keeps the player company on a screen of things, such as the one behind the counter: <StandingIdol character="11"/>.
// With character="0" nobody is there until a card is shown.
#include "LivingIdol.h"
#include "cards/UserCard.h"

class StandingIdol : public Component {
  DECLARE_COMPONENT(StandingIdol, Component)
  FIELD(character, int32_t) = 1;
  FIELD(feeling, IdolFeeling) = IdolFeeling::Smile;
  FIELD(plate, OptionalRef<Panel>);              // behind her, in her own colour
  FIELD(faceAt, Vec2);                           // the middle of her face, from her anchor; none: she stands where the layout puts her
  FIELD(isTurnable, bool) = false;               // what she raises is to be on the left: else she turns around
  RECORD_END
public:
  void Show(const CardMaster* card);             // dressed as on it; none: she leaves
  void Show(const Card::UserCard* card);
  void Show(std::string file) { Show(std::move(file), 0); }     // any picture of somebody whom no card knows
  void Feel(IdolFeeling newFeeling);             // also when her picture is still on its way
  void OnStart() override;
  const Picture& Shape() const { return shape; }         // her picture, small; none while nobody is there, or who never turns around
  std::vector<Rect> Faces() const;               // as parts of her picture, from its lower left corner; twins share one

private:
  void Show(std::string file, int32_t newCharacter);
  void ColorPlate();
  Task<> ShowAsync(std::string file);
  Task<> PlaceFaceAsync(std::string file, Vec2 pictureSize);
  void TurnAround(const Texture& picture);
  std::string shown;
  Picture shape;
};
