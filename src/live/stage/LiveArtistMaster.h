/*
 * Links artists to characters through a table of member rows and answers both ways: which artists
 * a character belongs to, and which characters make up an artist, in display order. Both answers
 * start from the rows that share an ArtistId.
 */
#pragma once
// Who sings: the artists, each made of some of the idols.
#include "storage/MasterBase.h"
#include <fmt/format.h>

struct LiveArtistMemberMaster : MasterBase<LiveArtistMemberMaster> {
  RECORD(LiveArtistMemberMaster, Engine::NoBase)
  FIELD(ArtistId, int32_t) = 0;
  FIELD(CharacterId, int32_t) = 0;
  FIELD(DisplayOrder, int32_t) = 0;
  RECORD_END

  static std::span<const LiveArtistMemberMaster* const> GetByArtistId(int32_t artistId) {
    return AllBy<&LiveArtistMemberMaster::ArtistId>(artistId);
  }
};

struct LiveArtistMaster : MasterBase<LiveArtistMaster> {
  RECORD(LiveArtistMaster, Engine::NoBase)
  FIELD(ArtistId, int32_t) = 0;
  FIELD(ArtistName, std::string);
  FIELD(SortId, int32_t) = 0;
  FIELD(ArtistColorId, int32_t) = 0;
  FIELD(Description, std::string);
  RECORD_END

  static constexpr auto PrimaryKey = &LiveArtistMaster::ArtistId;
  // Checks the member rows of the artists one by one, so an artist without rows is not found.
  static std::vector<const LiveArtistMaster*> GetByCharacterId(int32_t characterId) {
    return FindAll([=](auto& artist) {
      return std::ranges::any_of(
        LiveArtistMemberMaster::GetByArtistId(artist.ArtistId), [=](auto* member) { return member->CharacterId == characterId; });
    });
  }
  std::vector<int32_t> CharacterIds() const {
    auto rows = LiveArtistMemberMaster::GetByArtistId(ArtistId);
    std::vector members(rows.begin(), rows.end());
    // Rows with the same DisplayOrder are put in order of their addresses.
    std::ranges::sort(members, {}, [](auto* member) { return std::pair(member->DisplayOrder, member); });
    std::vector<int32_t> ids;
    for (auto* member : members) ids.push_back(member->CharacterId);
    return ids;
  }
  // The id is padded to at least two digits: 7 gives artist_visual_07.png.enc, 123 keeps its
  // three.
  std::string VisualFileName() const { return fmt::format("artist_visual_{:02}.png.enc", ArtistId); }
  std::string LogoFileName() const { return fmt::format("artist_logo_{:02}.png.enc", ArtistId); }
};
