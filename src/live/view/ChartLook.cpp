#include "ChartLook.h"
#include "cards/CharacterData.h"
#include "live/stage/LiveArtistMaster.h"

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
    default: return Color::Hex(0x9a94a8);
  }
}

struct TypeLook {
  MusicType type;
  uint32_t color;
  std::string_view icon, name;
};
static const TypeLook& LookOf(MusicType type) {
  static constexpr TypeLook looks[]{{MusicType::Vocal, 0xff5d8f, "microphone", "ボーカル"},
    {MusicType::Variety, 0xf2a900, "smile", "バラエティ"}, {MusicType::Model, 0xa367e8, "dress", "モデル"},
    {MusicType::Player, 0x3d8bff, "guitar", "プレイヤー"}, {MusicType::Dancer, 0x23b58c, "shoe", "ダンサー"},
    {MusicType::All, 0xff7ab8, "star", "オールタイプ"}};
  for (auto& look : looks)
    if (look.type == type) return look;
  static constexpr TypeLook none{MusicType::NoType, 0x9a94a8, "note", "タイプなし"};
  return none;
}
Color ChartLook::ColorOf(MusicType type) { return Color::Hex(LookOf(type).color); }
std::string_view ChartLook::IconOf(MusicType type) { return LookOf(type).icon; }
std::string_view ChartLook::NameOf(MusicType type) { return LookOf(type).name; }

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
  if (idols.empty() || !data) return ColorOf(static_cast<MusicType>(song.Type));
  auto color = data->GetLiveResultAuraCharaColor(idols[static_cast<size_t>(song.MusicId) % idols.size()]);
  return color.a > 0 ? color : ColorOf(static_cast<MusicType>(song.Type));
}
