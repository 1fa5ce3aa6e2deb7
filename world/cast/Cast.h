#pragma once
// The people of the sample world, their groups and their cards, read from the tables beside this file.
#include <filesystem>
#include <memory>

#include "world/art/Framing.h"
#include "world/art/Look.h"

namespace World {

// How she shows what she feels.
ENUMERATION(Manner, int32_t, Bold, Sweet, Cool, Gentle)

struct Idol : Art::Look {
  RECORD(Idol, Art::Look)
  FIELD(id, int32_t) = 0;
  FIELD(twinOf, int32_t) = 0;                  // who shares her card with her
  FIELD(group, int32_t) = 0;
  FIELD(from, std::string);                    // where a guest belongs
  FIELD(name, std::string);                    // family and first name, one space between them
  FIELD(kana, std::string);
  FIELD(english, std::string);
  FIELD(birthday, std::string);                // month/day
  FIELD(age, int32_t) = 16;
  FIELD(centimetres, int32_t) = 158;
  FIELD(nickname, std::string);
  FIELD(temper, std::string);
  FIELD(likes, std::string);
  FIELD(skill, std::string);                   // what she is good at besides singing
  FIELD(speech, std::string);                  // how she talks: pronoun, endings, pet phrase
  FIELD(greeting, std::string);
  FIELD(greetingKana, std::string);
  FIELD(manner, Manner) = Manner::Gentle;
  FIELD(voicePitch, int32_t) = 50;             // 0 deep to 99 high
  FIELD(voiceSpeed, int32_t) = 150;            // words a minute
  FIELD(holds, Art::Glyph) = Art::Glyph::None; // in her hand, where she only stands in a story
  RECORD_END
  std::string FirstName() const { return name.substr(name.find(' ') + 1); }
  std::string OwnName() const { return FirstName().substr(0, FirstName().find("・")); }      // of the first of twins
  std::shared_ptr<const Idol> twin;            // stands beside her wherever one of them is asked for
};

struct Group {
  RECORD(Group, Engine::NoBase)
  FIELD(id, int32_t) = 0;
  FIELD(name, std::string);
  FIELD(kana, std::string);
  FIELD(english, std::string);
  FIELD(description, std::string);
  FIELD(main, Engine::Color);
  FIELD(accent, Engine::Color);
  RECORD_END
};

ENUMERATION(
  Rarity, int32_t, None, Bronze, BronzeS, Silver, SilverS, Gold, GoldS, GoldPlus, GoldPlusS, Platinum, PlatinumS, Birthday, BirthdayS)
ENUMERATION(CardType, int32_t, None, Vocalist, VarietyIdol, Model, Player, Dancer, GrandVoice, Comedienne, Actress, StarPlayer, LeadDancer)

// One card: its picture, its title and what she says on it.
struct Card {
  RECORD(Card, Engine::NoBase)
  FIELD(id, int32_t) = 0;
  FIELD(idol, int32_t) = 0;
  FIELD(rarity, Rarity) = Rarity::Bronze;
  FIELD(type, CardType) = CardType::Vocalist;
  FIELD(outfit, Art::Outfit) = Art::Outfit::Stage;
  FIELD(stance, Art::Stance) = Art::Stance::Stand;
  FIELD(mood, Art::Mood) = Art::Mood::Smile;
  FIELD(prop, Art::Glyph) = Art::Glyph::None;
  FIELD(place, Art::Place) = Art::Place::Stage;
  FIELD(title, std::string);
  FIELD(line, std::string);
  RECORD_END
  Art::Framing framing;
};

// An item or a title of honour.
struct Thing {
  RECORD(Thing, Engine::NoBase)
  FIELD(id, int32_t) = 0;
  FIELD(glyph, Art::Glyph) = Art::Glyph::Star;
  FIELD(color, Engine::Color);
  FIELD(name, std::string);
  FIELD(text, std::string);
  RECORD_END
};

ENUMERATION(LessonRole, int32_t, None, SparkleJoker, SpecialLessonJoker, GroupLessonJoker, StarLessonPartner)

// A card that lessons use up.
struct StockCard {
  RECORD(StockCard, Engine::NoBase)
  FIELD(id, int32_t) = 0;
  FIELD(role, LessonRole) = LessonRole::None;
  FIELD(rarity, int32_t) = 0;
  FIELD(glyph, Art::Glyph) = Art::Glyph::Star;
  FIELD(color, Engine::Color);
  FIELD(target, int32_t) = 0;
  FIELD(required, int32_t) = 1;
  FIELD(exp, int32_t) = 0;
  FIELD(name, std::string);
  FIELD(line, std::string);
  RECORD_END
};
// Each idol has one that helps her to a star.
constexpr int StarCardOf(int idol) { return 9100 + idol; }

// A stage dress of the shop, as somebody without colours of her own would wear it.
struct Dress : Art::Look {
  RECORD(Dress, Art::Look)
  FIELD(id, int32_t) = 0;
  FIELD(name, std::string);
  FIELD(text, std::string);
  FIELD(group, int32_t) = 0;                   // whom it fits; 0: everybody
  FIELD(rarity, int32_t) = 1;
  FIELD(coloring, int32_t) = 0;                // as Art::Pose::dress
  RECORD_END
};

struct Cast {
  std::vector<Group> groups;
  std::vector<Idol> idols;
  std::vector<Card> cards;
  std::vector<Thing> items, honors;
  std::vector<StockCard> stock;
  std::vector<Idol> others;                    // who only live in stories, and have no cards
  std::vector<Idol> guests;                    // who have only cards, twins after each other
  std::vector<Dress> dresses;
  const Idol& Get(int id) const;
  std::vector<const Idol*> Members(int group) const;
  std::vector<const Idol*> Singers() const;    // all who have cards, twins as one
};

// Throws std::runtime_error naming file and line when something in the tables cannot be read.
Cast LoadCast(const std::filesystem::path& folder);

}
