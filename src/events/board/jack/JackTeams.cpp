/*
 * Shows the teams of the event in their colours, ranks them by score, and lets the player look at
 * the characters of a team or choose one. Server rows become JackTeamScore values that are already
 * sorted and ranked; the ranking panel passes them to its rows by position. A team panel clones
 * one icon for each member found in the masters, and a tapped icon asks in a popup, sends the
 * choice and goes back. SetData has to run on a panel before Choose, because it fills the icons
 * and the dot that Choose switches.
 */
#include "JackTeams.h"
#include "cards/CharacterMaster.h"
#include "cards/EventIdolMasters.h"
#include "events/board/JackMasters.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "foundation/text/RichTextExtension.h"
#include "net/SceneRequest.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"
#include "units/edit/Hooks.h"

const JackTeamLook& JackTeamLook::Of(int64_t teamId) {
  // The position in the array is the team id, so the order must stay in step with the ids; the
  // first entry stands for no team. The array is static because a reference into it is returned.
  static const JackTeamLook looks[]{{Color::Hex(0x9a94ac), "flag"}, {Color::Hex(0xff7a4f), "sparkle"}, {Color::Hex(0x4a74f0), "star"},
    {Color::Hex(0xa56bec), "clover"}, {Color::Hex(0x2fae86), "heart"}};
  // With five entries, the ids 1 to 4 find their own look, while 0, -3 and 5 all fall back to the
  // first. std::ssize is signed, so a negative id is compared as it is.
  return looks[teamId > 0 && teamId < std::ssize(looks) ? teamId : 0];
}

const JackTeamLook& JackTeamLook::Boss() {
  static const JackTeamLook look{Color::Hex(0x8a2be0), "crown"};
  return look;
}

void JackTeamColors::SetLook(const JackTeamLook& look) {
  theme->SetMain(look.Main);
  for (auto& sign : signs) sign->SetName(look.Sign);
}

void JackTeamColors::SetTeam(int64_t teamId) {
  SetLook(JackTeamLook::Of(teamId));
  // The name comes from the master and the look from the table above, so an id without a master
  // row clears the name instead of keeping that of the team shown before.
  auto master = JackTeamMaster::GetByPK(teamId);
  if (teamName) teamName->SetText(master ? master->Name : "");
}

// ---- who is ahead

std::vector<JackTeamScore> JackTeamScore::Ranked(std::vector<JackTeamScore> teams) {
  // Stable, so teams with equal scores stay in the order in which they came.
  std::ranges::stable_sort(teams, std::greater(), &JackTeamScore::Score);
  // The rank is the number of teams with a strictly higher score. Scores of 50, 30, 30 and 10 get
  // the ranks 0, 1, 1 and 3: a tie shares a rank and the next one is skipped.
  for (auto& team : teams) team.Rank = std::ranges::count_if(teams, [&](auto& other) { return other.Score > team.Score; });
  return teams;
}

// Ranks by what was won in the round alone: a team that went from 100 to 130 scores 30 and stands
// above one that went from 500 to 510.
std::vector<JackTeamScore> JackTeamScore::OfGains(const std::vector<NetworkModel::JackTeamRoundInfo>& teams) {
  std::vector<JackTeamScore> scores;
  for (auto& team : teams) scores.push_back({.TeamId = team.teamId, .Score = team.nowScore - team.prevScore, .Round = team});
  return Ranked(std::move(scores));
}
std::vector<JackTeamScore> JackTeamScore::OfSums(const std::vector<NetworkModel::JackTeamRoundInfo>& teams) {
  std::vector<JackTeamScore> scores;
  for (auto& team : teams) scores.push_back({.TeamId = team.teamId, .Score = team.nowScore, .Round = team});
  return Ranked(std::move(scores));
}
std::vector<JackTeamScore> JackTeamScore::OfEvent(const std::vector<NetworkModel::JackEventEndTeamInfo>& teams) {
  std::vector<JackTeamScore> scores;
  // Round stays empty here, which makes the row hide its round points.
  for (auto& team : teams) scores.push_back({.TeamId = team.teamId, .Score = team.totalScore});
  return Ranked(std::move(scores));
}

void JackTeamRankingRow::SetData(const JackTeamScore& score, bool showsRound) {
  team->SetTeam(score.TeamId);
  // Teams that tie for the first place each wear the crown.
  crown->SetActive(score.Rank == 0);
  RichTextExtension::SetText(*rank, score.Rank + 1);
  RichTextExtension::SetText(*point, score.Score);
  roundPoints->SetActive(showsRound && score.Round);
  // The two texts below keep what they had, but without a round their parent has just been hidden.
  if (!score.Round) return;
  RichTextExtension::SetText(*prevPoint, score.Round->prevScore);
  // The sections are for plus, minus and zero, so a gain of 30 reads "+30" and no gain reads "+0".
  currentPoint->SetText(Format("{0:+#;-#;+0}", score.Round->nowScore - score.Round->prevScore));
}

void JackTeamRankingPanel::SetData(std::vector<JackTeamScore> teams) {
  // Runs over the rows and not the teams: with three rows and two teams the last row is hidden,
  // and teams beyond the last row are not shown.
  for (size_t i = 0; i < panels.size(); ++i) {
    panels[i]->Host().SetActive(i < teams.size());
    if (i < teams.size()) panels[i]->SetData(teams[i], showsRound);
  }
}

// ---- who is in them

void JackCharacterIcon::Initialize(int32_t characterId, bool canSelect) {
  auto character = CharacterMaster::GetByPK(characterId);
  // An unknown character hides the icon before the click is subscribed, and DecideAsync relies on
  // that when it uses the master without a check.
  if (!character) return Host().SetActive(false);
  ResourceManager::Instance().LoadTexture(*icon, character->GetPosterFileName());
  ResourceManager::Instance().LoadTexture(*nameIcon, character->GetCharacterNameImageFileName());
  SetIsEnable(canSelect);
  button->Clicked().Subscribe(*this, [this, characterId] { Forget(DecideAsync(characterId)); });
}

Task<> JackCharacterIcon::DecideAsync(int32_t characterId) {
  auto popup = co_await PopupCreator::CreatePopupAsync<JackCharacterDecidePopup>();
  popup->SetData(icon->GetTexture(), CharacterMaster::GetByPK(characterId)->CharacterName);
  // Nothing is sent unless the player agrees. The scene goes back only once the request has come
  // through.
  if (!co_await popup->ShowAndWaitHidePopupAsync()) co_return;
  co_await Ask<NetworkModel::ResJackCharacterSelect>({.selectCharacterId = characterId});
  SceneManager::Instance().Back();
}

void JackTeamPanel::SetData(int64_t teamId, JackTeamDot* newDot) {
  team->SetTeam(teamId);
  dot = newDot;
  if (dot) dot->Initialize(teamId);
  std::vector<const JackCharacterMaster*> members = JackCharacterMaster::FindAll([=](auto& row) { return row.TeamId == teamId; });
  // The masters are sorted through pointers, so the rows themselves keep their order.
  std::ranges::stable_sort(members, {}, &JackCharacterMaster::Lineup);
  for (auto member : members) {
    auto icon = characterNodeBase->Host().Clone(characterNodeBase->Host().Parent())->Get<JackCharacterIcon>();
    // Has to come before Initialize, which may hide the icon again when its character is unknown.
    icon->Host().SetActive(true);
    icon->Initialize(member->CharacterId, newDot != nullptr);
    characters.push_back(icon);
  }
  // The template is hidden only after the cloning, and also when the team has no members.
  characterNodeBase->Host().SetActive(false);
}

// Only the team in the middle can be joined; the others come there when they are tapped.
void JackTeamPanel::Choose(bool isPickup) {
  if (Button) Button->SetInteractable(!isPickup);
  for (auto& character : characters) character->SetIsEnable(isPickup);
  if (dot) dot->ChangeSelection(isPickup);
}

void JackCharacterDecidePopup::SetData(TextureRef picture, std::string_view name) {
  icon->SetTexture(std::move(picture));
  characterName->SetText(name);
}

Task<> JackTeamCheckPopup::OpenAsync(int64_t teamId) {
  auto popup = co_await PopupCreator::CreatePopupAsync<JackTeamCheckPopup>();
  // No dot is passed, so the icons cannot be pressed in this popup.
  popup->teamBase->SetData(teamId);
  co_await popup->ShowAndWaitHidePopupAsync();
}
AT_START { Hooks::showJackTeam = JackTeamCheckPopup::OpenAsync; }

DEFINE_COMPONENT(JackTeamColors)
DEFINE_COMPONENT(JackTeamRankingRow)
DEFINE_COMPONENT(JackTeamRankingPanel)
DEFINE_COMPONENT(JackCharacterIcon)
DEFINE_COMPONENT(JackTeamDot)
DEFINE_COMPONENT(JackTeamPanel)
DEFINE_COMPONENT(JackCharacterDecidePopup)
DEFINE_COMPONENT(JackTeamCheckPopup)
