/*
 * Plays the full-screen shows at the end of a round and of the event. Each one creates its layout,
 * fills it, plays its entry with input blocked, waits for a tap and closes with an episode. A
 * JackShow in the coroutine keeps the layout alive across all these waits and removes it at the
 * end, even after an exception.
 */
#include "JackShows.h"
#include "JackSceneBase.h"
#include "cards/CharacterMaster.h"
#include "foundation/InputBlocker.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/RichTextExtension.h"
#include "foundation/text/StringExtension.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"

// The object goes with whoever shows it, however that ends.
struct JackShow {
  explicit JackShow(std::string_view name, const Ref<Object>& parent) : object(Layouts::Create(name, parent.Get())) {}
  ~JackShow() {
    if (object) object->Destroy();
  }
  // Two copies would both destroy the same object.
  JackShow(const JackShow&) = delete;
  Ref<Object> object;
};

static Task<> PlayUntilTapAsync(Ref<ClipPlayer> entry, Ref<Button> tapToNext) {
  {
    // The block has to end before the wait below, or the tap could not get through. Until then a
    // tap can't cut the entry short.
    InputBlock block;
    entry->Play();
    co_await entry->WaitEnd();
  }
  co_await JackSceneBase::WaitTapAsync(tapToNext);
}

// ---- a round

Task<> JackRoundEndAnimation::PlayAsync(Ref<Object> parent, int64_t teamId, NetworkModel::JackRoundEndAnimation data) {
  // Lives until the method returns, so the layout stays behind the popup and the episode.
  JackShow show("Jack/RoundEnd", parent);
  Ref self = show.object->Get<JackRoundEndAnimation>();
  self->header->SetTeam(teamId);
  // The layout's own text is the ending, and it is read and overwritten here. That works once for
  // each fresh layout, as a second pass would put another number in front.
  self->title->SetText(NumberExtension::ToOrdinal(data.roundId) + self->title->GetText());
  self->ranking->SetData(JackTeamScore::OfGains(data.teamInfoList));
  ResourceManager::Instance().LoadTexture(*self->backgroundImage, std::string(JackSceneBase::JackMapBlurFileName));
  co_await PlayUntilTapAsync(self->entry, self->tapToNext);
  auto popup = co_await PopupCreator::CreatePopupAsync<JackRankingPopup>();
  popup->SetData(data);
  co_await popup->ShowAndWaitHidePopupAsync();
  co_await JackADVTypeExtension::PlayAsync(JackADVType::RoundEnd);
}

void JackRankingPopup::SetData(const NetworkModel::JackRoundEndAnimation& data) {
  auto number = std::to_string(data.roundId), ordinal = NumberExtension::ToOrdinal(data.roundId);
  // Only the digits get the set font size: for round 3 the ordinal \"3rd\" is cut after one
  // character, which leaves \"rd\" at the normal size. This needs an ordinal that begins with the
  // plain number.
  header->SetText(StringExtension::SetFontSize(number, RoundIdFontSize) + ordinal.substr(number.size()) + header->GetText());
  ranking->SetData(JackTeamScore::OfSums(data.teamInfoList));
}

// ---- the event

Task<> JackEventEndAnimation::PlayAsync(Ref<Object> parent, NetworkModel::ResJackTop data) {
  JackShow show("Jack/EventEnd", parent);
  Ref self = show.object->Get<JackEventEndAnimation>();
  {
    // Nothing can be tapped while the pictures load, and the first page starts only when they are
    // there.
    InputBlock block;
    co_await self->LoadAsync(data);
  }
  // Each page is switched on before its entry plays and off after its tap, so the pages follow one
  // another. The loop runs over a copy of the list, since it waits in between.
  for (auto& page : std::vector(self->panels)) {
    page->Host().SetActive(true);
    co_await PlayUntilTapAsync(page, self->tapToNext);
    page->Host().SetActive(false);
  }
  co_await JackADVTypeExtension::PlayAsync(JackADVType::EventEnd);
}

Task<> JackEventEndAnimation::LoadAsync(NetworkModel::ResJackTop data) {
  auto& resources = ResourceManager::Instance();
  // The reply must hold the end of the event and the player's status, as both are read without a
  // check. A missing team is allowed and becomes an empty one.
  auto& end = *data.eventEndAnimation;
  auto team = data.jackUserStatus->teamInfo.value_or(NetworkModel::JackTopTeamInfo{});
  header->SetTeam(team.teamId);
  teamRanking->SetData(JackTeamScore::OfEvent(end.teamInfoList));
  RichTextExtension::SetText(*eventPoint, data.jackUserStatus->numEventPoint, {.hasComma = true});
  static constexpr const char* classes[]{"", "S", "A", "B", "C", "D", "E", "F"};
  // The number is the index: 1 gives \"S\" and 4 gives \"C\". Zero, negative numbers and anything
  // from 8 up give \"-\".
  classText->SetText(end.classNum > 0 && end.classNum < std::ssize(classes) ? classes[end.classNum] : "-");
  // A place of zero or less counts as unranked, so exactly one of the two objects is shown.
  outRanking->SetActive(end.ranking <= 0);
  rankContainer->SetActive(end.ranking > 0);
  RichTextExtension::SetText(*rank, end.ranking, {.hasComma = true});
  backgroundImage->SetTexture(co_await resources.LoadTextureAsync(std::string(JackSceneBase::JackMapBlurFileName)));
  logo->SetTexture(co_await resources.LoadTextureAsync("event_logo_007.png"));
  auto idol = CharacterMaster::GetByPK(team.characterId);
  // Without an idol the name and her pictures stay as the layout has them. What doesn't depend on
  // her is therefore loaded above.
  if (!idol) co_return;
  characterNameText->SetText(idol->CharacterName + characterNameText->GetText());
  character->SetTexture(co_await resources.LoadTextureAsync(idol->GetNormalStandingIllustFileName()));
  characterName->SetTexture(co_await resources.LoadTextureAsync(idol->GetNameBGFileName()));
}

DEFINE_COMPONENT(JackRoundEndAnimation)
DEFINE_COMPONENT(JackRankingPopup)
DEFINE_COMPONENT(JackEventEndAnimation)
