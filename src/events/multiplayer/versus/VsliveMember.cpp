/*
 * Turns what the server tells of a room's members into what the views show, at three stages: while
 * the room fills, before the song and after it. Each stage's model builds on the same person, in
 * which a user id of 0 becomes a computer player with a fixed card. While matching goes on,
 * strangers are masked. The views at the end draw these models and hide what has no value.
 */
#include "VsliveMember.h"
#include "cards/ProfilePotential.h"
#include "events/core/EventRate.h"
#include "events/multiplayer/RoomMember.h"
#include "foundation/SequenceExtension.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "live/view/ChartLook.h"
#include "player/Player.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Event::Vslive {

// Name is chosen by reading Type, so Type has to be declared before it in the class. Hiding
// changes only the text; Type keeps the real relation.
VsliveRelationModel::VsliveRelationModel(int64_t type, bool isHideRelation)
  : Type(static_cast<RelationType>(type)),
    Name(isHideRelation                ? "???"
        : Type == RelationType::Friend ? "FRIEND"
        : Type == RelationType::Myself ? "YOU"
                                       : "RIVAL") {}

static std::string LevelTextOf(std::string_view level) { return MessageManager::GetMessage(MessageID::UserLevel, level); }

std::string VslivePersonModel::StandUpImage() const {
  auto card = CardMaster::GetByPK(CardId);
  return card ? card->GetStandUpIllustFileName() : std::string();
}

// The id is 0 and not unset, because the person view hides the name and relation of somebody
// without an id.
VslivePersonModel VslivePersonModel::Ghost() {
  auto card = CardMaster::GetByPK(RoomMember::ComputersCard);
  return {.UserId = 0, .UserName = card ? card->CardName : std::string(), .UnitName = "-", .CardId = RoomMember::ComputersCard};
}

template<class Member> VslivePersonModel VslivePersonModel::Of(const Member& member, int32_t cardId) {
  // The card passed in is ignored for a ghost, which has its own.
  if (member.userId == 0) return Ghost();
  return {.UserId = member.userId,
    .UserName = member.userName,
    .UnitName = member.unitName,
    .LevelText = LevelTextOf(member.level > 0 ? std::to_string(member.level) : "-"),
    .CardId = cardId,
    .Relation = VsliveRelationModel(member.relationType)};
}

// ---- in the waiting room

static std::string AnyOutline() {
  static constexpr int32_t outlines[]{22, 23, 24, 25, 27, 31, 32, 33, 35, 36, 37, 38, 39, 40, 158, 166, 167, 168, 169, 171, 173, 184, 187,
    188, 196, 200, 201, 203, 213, 214, 216, 218, 219, 220, 221, 224, 225, 226, 227, 228, 240, 263, 264, 265, 266, 273, 274, 276, 277, 286,
    287, 288, 289, 296, 297};
  // Three digits with leading zeros: 22 gives adv_chara_022_01.png.
  return Format("adv_chara_{0:D3}_01.png", SequenceExtension::RandomPickup(outlines));
}

VsliveMemberInfoModel::VsliveMemberInfoModel(const NetworkModel::VsliveMemberNetworkModel* member, bool isMatchingComplete) {
  if (!member) {
    // Nobody has taken this place yet, so everything stays unset. Once matching is complete, a
    // place still empty goes to a ghost instead.
    if (!isMatchingComplete) return;
    // Assigns only the base part. It must come before StandUpImage, which looks up the card
    // through CardId.
    static_cast<VslivePersonModel&>(*this) = Ghost();
    CharaImageFileName = StandUpImage();
    HonorInfoList = {HonorInfoModel(RoomMember::ComputersHonor, 0, 0)};
    return;
  }
  // The player sees her own details at once, those of others only when the room is complete.
  if (isMatchingComplete || member->userId == Player::Instance().UserStatus.userId) {
    static_cast<VslivePersonModel&>(*this) = Of(*member, static_cast<int32_t>(member->profileCardId));
    CharaImageFileName = StandUpImage();
    for (auto& honor : member->honorInfoList) HonorInfoList.emplace_back(honor);
    return;
  }
  UserId = member->userId;
  UserName = UnitName = "???";
  LevelText = LevelTextOf("???");
  // Drawn anew for each model, so the same stranger may get another outline when the list is
  // rebuilt.
  CharaImageFileName = AnyOutline();
  Relation = VsliveRelationModel(member->relationType, true);
}

// ---- before the song

VsliveWaitMemberInfoModel::VsliveWaitMemberInfoModel(const NetworkModel::VsliveWaitMember& member)
  : VslivePersonModel(Of(member, member.unitLeaderCardId)), Difficulty(static_cast<::Difficulty>(member.difficulty)) {
  // Read before the return for ghosts, so they can have a voltage too.
  if (member.voltageInfo) {
    Voltage = member.voltageInfo->current;
    VoltageRank = static_cast<::VoltageRank>(member.voltageInfo->rank);
  }
  if (IsGhost()) return;
  Prepared = member.prepared;
  if (!Prepared) UnitName.clear();              // she may still change it
  if (member.eventPointRank) EventPointRank = MessageManager::GetMessage(MessageID::AchieveRewardRank, member.eventPointRank);
}

// ---- after it

VsliveFinishMemberModel::VsliveFinishMemberModel(const NetworkModel::VsliveFinishMemberNetworkModel& member)
  : VslivePersonModel(Of(member, member.unitLeaderCardId)),
    UnitLeaderCardMaster(CardMaster::GetByPK(CardId)),
    PotentialModel(UnitLeaderCardMaster ? std::optional(ProfilePotential(*UnitLeaderCardMaster, member)) : std::nullopt),
    Difficulty(static_cast<::Difficulty>(member.difficulty)) {
  // For a ghost both stay unset, and the details show a hyphen in their place.
  if (!IsGhost()) {
    Tension = member.tension;
    Atk = member.atk;
  }
  // Without a result the rank, score and combo keep their defaults, and neither full mark is set.
  if (!member.result) return;
  Rank = member.result->rank;
  Score = member.result->score;
  DifficultyBonus = EventRate::PercentOf(member.result->difficultyBonus);
  Combo = member.result->combo.value_or(NetworkModel::VsliveFinishCombo{});
  // The song is that of the live just played, but the difficulty is the member's own, as each may
  // have a different number of notes.
  auto chart = LiveMusicDifficultyMaster::GetByPK(LiveStagePlayStatus::Instance()->Chart->MusicId(), member.difficulty);
  // With 500 notes, a combo of 500 and 480 perfects make a full combo but no full perfect. If the
  // chart isn't found, both are false.
  IsFullCombo = chart && chart->Notes == Combo.num;
  IsFullPerfect = chart && chart->Notes == Combo.perfect;
}

// ---- how they look

void DifficultyIcon::Render(Difficulty difficulty) {
  face->SetColor(ChartLook::ColorOf(difficulty));
  word->SetText(ChartUtility::GetDifficultyText(difficulty));
}

void VslivePersonView::Render(const VslivePersonModel& person, int32_t place) {
  // Places beyond the palette start over: with four colours, place 5 takes index 1. An empty
  // palette leaves the theme alone.
  if (!placeColors.empty()) theme->SetMain(placeColors[static_cast<size_t>(place) % placeColors.size()]);
  for (auto& text : {relationTypeText, userNameText}) text->Host().Parent()->SetActive(person.UserId.has_value());
  relationTypeText->SetText(person.Relation.Name);
  userNameText->SetText(person.UserName);
  unitNameText->SetText(person.UnitName);
  userLevelText->SetText(person.LevelText);
}

void VslivePersonView::ShowPicture(std::string fileName) {
  charaImage->Host().Parent()->SetActive(!fileName.empty());         // one that comes too late is not seen
  if (!fileName.empty()) ResourceManager::Instance().LoadTexture(*charaImage, std::move(fileName));
}

void VoltageRankIcon::Render(VoltageRank rank) {
  Host().SetActive(rank != VoltageRank::None);
  if (rank == VoltageRank::None) return;
  // Ranks come in threes per letter, counted from 1. Rank 5 gives step 4, so group 1 and sign 1: a
  // plain D. Rank 18 gives step 17, an S with a plus. Six colours are needed, one per letter.
  auto step = static_cast<size_t>(rank) - 1;
  static constexpr std::string_view letters[]{"E", "D", "C", "B", "A", "S"}, signs[]{"-", "", "+"};
  auto group = std::min(step / 3, std::size(letters) - 1);
  face->SetColor(colors.at(group));
  letter->SetText(letters[group]);
  sign->SetText(signs[step % 3]);
}

}

DEFINE_COMPONENT(ovo::Event::Vslive::DifficultyIcon)
DEFINE_COMPONENT(ovo::Event::Vslive::VslivePersonView)
DEFINE_COMPONENT(ovo::Event::Vslive::VoltageRankIcon)
