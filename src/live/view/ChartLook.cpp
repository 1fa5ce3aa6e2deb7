/*
 * Maps difficulties, music types, ranks and songs to fixed colours, signs and names. The lookups
 * keep no state; music types borrow most of their look from the card type they correspond to, and
 * a song falls back on its music type when no singer's colour can be had.
 */
#include "ChartLook.h"
#include "cards/CharacterData.h"
#include "live/stage/LiveArtistMaster.h"
#include "live/stage/LiveStageAttackCalculator.h"

using Engine::Color;

Color ChartLook::ColorOf(Difficulty difficulty) {
  switch (difficulty) {
    case Difficulty::Easy: return Color::Hex(0x2fbf87);
    case Difficulty::Normal: return Color::Hex(0x3d9dff);
    case Difficulty::Hard: return Color::Hex(0xff9528);
    case Difficulty::Expert: return Color::Hex(0xf5427a);
    case Difficulty::Legend: return Color::Hex(0x8b4dff);
    case Difficulty::Another: return Color::Hex(0x1bb3c9);
    case Difficulty::Variety: return Color::Hex(0xe6a800);
    // Values without a colour of their own, such as None, turn grey.
    default: return Color::Hex(0x9a94a8);
  }
}

// The cards that a song asks for look like it.
static CardType CardTypeOf(MusicType type) {
  return ovo::CardTypeUtility::LiveCardTypeToCardType(LiveStageAttackCalculator::TargetOf(type));
}
Color ChartLook::ColorOf(MusicType type) {
  // All has a colour of its own here, while IconOf still asks the card type for its sign.
  return type == MusicType::All ? Color::Hex(0xff7ab8) : ovo::CardTypeUtility::ColorOf(CardTypeOf(type));
}
std::string_view ChartLook::IconOf(MusicType type) {
  // NoType is answered before the conversion to a card type.
  return type == MusicType::NoType ? "note" : ovo::CardTypeUtility::SignOf(CardTypeOf(type));
}
std::string_view ChartLook::NameOf(MusicType type) {
  switch (type) {
    case MusicType::Vocal: return "ボーカリスト";
    case MusicType::Variety: return "バラドル";
    case MusicType::Model: return "モデル";
    case MusicType::Player: return "プレイヤー";
    case MusicType::Dancer: return "ダンサー";
    case MusicType::All: return "オールタイプ";
    default: return "タイプなし";
  }
}

Color ChartLook::ColorOf(AchieveRank rank) {
  switch (rank) {
    case AchieveRank::S: return Color::Hex(0xff9d00);
    case AchieveRank::A: return Color::Hex(0xff4f86);
    case AchieveRank::B: return Color::Hex(0x3d9dff);
    case AchieveRank::C: return Color::Hex(0x2fbf87);
    default: return Color::Hex(0xc9c3d4);
  }
}

Color ChartLook::ColorOf(const LiveMusicMaster& song) {
  auto artist = LiveArtistMaster::GetByPK(song.ArtistId);
  auto idols = artist ? artist->CharacterIds() : std::vector<int32_t>();
  auto data = CharacterData::Load();
  // The empty check must come before the remainder below, which would otherwise divide by zero.
  if (idols.empty() || !data) return ColorOf(static_cast<MusicType>(song.Type));
  // The id picks the singer, so a song keeps its colour as long as the artist's list stays the
  // same: id 17 with five singers takes index 2.
  auto color = data->GetLiveResultAuraCharaColor(idols[song.MusicId % idols.size()]);
  // An alpha of 0 counts as having no colour.
  return color.a > 0 ? color : ColorOf(static_cast<MusicType>(song.Type));
}
