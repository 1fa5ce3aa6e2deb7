/*
 * Plays the login bonuses of a list one at a time. LoadAsync takes the first, lays out its gifts
 * and the stamps of earlier days and keeps today's back; PresentAsync then fades in, lands that
 * stamp, shows the rewards and waits for a tap. onFinish removes the bonus and loads this scene
 * again with the same parameter, until none is left and the home screen follows. The next button
 * runs whatever onTap holds, so each stage decides what a tap does by setting or clearing it.
 */
#include "LoginBonusScene.h"
#include "device/analytics/AttributionUseCase.h"
#include "device/sound/SoundManager.h"
#include "foundation/ImageExtensions.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "home/Hooks.h"
#include "presents/LoginBonusMaster.h"
#include "storage/Session.h"
#include "storage/crypt/Manager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"
#include "ui/widgets/Fades.h"

static std::vector<RewardData> RewardsOf(const NetworkModel::LoginBonus& bonus, int64_t day) {
  std::vector<RewardData> rewards;
  for (auto row : LoginBonusDetailMaster::OfDay(bonus.loginBonusId, day)) rewards.emplace_back(*row);
  return rewards;
}

Task<> LoginBonusManager::LoadAsync() {
  param = SceneManager::Instance().LoadParameter<LoginBonusLoadParameter>();
  // A day of which this device knows nothing has nothing to show.
  if (param)
    std::erase_if(param->LoginBonusList, [](auto& bonus) { return !bonus.Master() && RewardsOf(bonus, bonus.loginCount).empty(); });
  if (!param || param->LoginBonusList.empty()) co_return SceneManager::Instance().Redirect(Scene::Home);
  // A copy, so it outlasts the entry that onFinish erases from the list.
  loginBonus = param->LoginBonusList.front();
  rewards = RewardsOf(loginBonus, loginBonus.loginCount);
  PlaceGifts();
  PlaceStamps();
  speech->SetActive(!loginBonus.message.empty());
  speechText->SetText(loginBonus.message);
  deadlineText->SetText(loginBonus.deadline);
  // Stays off until PresentAsync has faded the scene in.
  nextButton->SetInteractable(false);
  nextButton->Clicked().Subscribe(*this, [this] {
    // Runs a copy, as the action may lead to onTap being cleared while it is still at work.
    if (auto act = onTap) act();
  });
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(GameUtility::ConvertToNewEncFileName("login_bonus_tap_to_next.png"));
  tapToNextImage->SetSprite(Texture2DExtension::ToSprite(std::move(picture)));
  tapToNextImage->SetNativeSize();
  Session::Delete(SessionKey::ForcePopup);      // the home screen brings them again
}

static Vec3 PlaceOf(const LoginBonusCoordinateMaster& day) { return {static_cast<float>(day.X), static_cast<float>(day.Y), 0}; }

// The last day of a sheet brings the great gift.
static bool IsGreatOne(const LoginBonusCoordinateMaster& day) {
  // Counts on OnSheet giving the days in order, so that its last row is the last day.
  return LoginBonusCoordinateMaster::OnSheet(day.LoginBonusId, day.SheetId).back()->BonusDay == day.BonusDay;
}

// Of all days that stand on today's sheet: who sees what is coming comes again.
void LoginBonusManager::PlaceGifts() {
  auto today = loginBonus.Master();
  if (!today) return;
  for (auto day : LoginBonusCoordinateMaster::OnSheet(loginBonus.loginBonusId, today->SheetId)) {
    auto gifts = RewardsOf(loginBonus, day->BonusDay);
    if (gifts.empty()) continue;
    bool isAlone = gifts.size() == 1;
    // Backwards, so that the first gift is cloned last and lies on top. Three gifts get a way of
    // 1, 0 and -1 in this order, which moves them by (40, -34), nothing and (-40, 34). A single
    // one stays in the middle, which also avoids dividing by zero.
    for (size_t i = gifts.size(); i-- > 0;) {
      // Several lie from the upper left to the lower right, the first on top: none hides how many another one is, nor the stamp any.
      float way = isAlone ? 0 : 2 * static_cast<float>(i) / static_cast<float>(gifts.size() - 1) - 1;
      auto icon = giftBase->Host().Clone(giftBase->Host().Parent())->Get<RewardIconWithAmount>();
      icon->Host().SetLocalPosition(icon->Host().LocalPosition() + PlaceOf(*day) + Vec3{40, -34, 0} * way);
      // One of several gifts on the last day ends at 1.45 * 0.76, about 1.1 times the base; a
      // single one there at 1.45.
      icon->Host().SetScale(icon->Host().Scale() * ((IsGreatOne(*day) ? greatOne : 1) * (isAlone ? 1 : 0.76f)));
      icon->Host().SetActive(true);
      icon->SetData(gifts[i]);
    }
    // If today is the last day of its sheet, no day matches and the mark is not switched on.
    if (day->BonusDay != loginBonus.loginCount + 1) continue;
    tomorrow->SetLocalPosition(PlaceOf(*day));
    if (IsGreatOne(*day)) tomorrow->SetSizeDelta(greatPlace);
    tomorrow->SetActive(true);
  }
}

// With a count of 3, days 1 and 2 are shown at once and day 3 is kept in stamp for StampAsync.
// Days of other sheets are passed over, and without master data there is no stamp at all.
void LoginBonusManager::PlaceStamps() {
  auto today = loginBonus.Master();
  for (int64_t day = 1; today && day <= loginBonus.loginCount; ++day) {
    auto place = LoginBonusCoordinateMaster::GetByPK(loginBonus.loginBonusId, day);
    if (!place || place->SheetId != today->SheetId) continue;
    auto at = PlaceOf(*place);
    auto copy = stampBase->Host().Clone(stampContainer.Get())->Get<ClipPlayer>();
    copy->Host().SetLocalPosition(at);
    if (IsGreatOne(*place)) copy->Host().SetScale(copy->Host().Scale() * greatOne);
    if (day < loginBonus.loginCount) copy->Host().SetActive(true);
    else {
      stamp = copy;
      particle->SetLocalPosition(at);
    }
  }
}

// ---- what happens on it

Task<> LoginBonusManager::PresentAsync() {
  // No time is spent here if the player cut short the fade-out of the bonus before.
  co_await FadeAsync(1, 0, param->IsSkippedFadeInAnimation ? 0 : FadeDuration);
  nextButton->SetInteractable(true);
  co_await StampAsync();
  co_await ShowRewardsAsync();
  AttributionUseCase::SendLoginBonus(loginBonus.loginBonusId);
  tapToNextBase->SetActive(true);
  deadlineBase->SetActive(!loginBonus.deadline.empty());
  TaskSource<> tapped;
  // StampAsync has cleared onTap, so taps did nothing from there until now; from here one ends the
  // scene.
  onTap = [tapped]() mutable { tapped.Set(); };
  co_await tapped;
  onTap = {};
  particle->SetActive(false);
  // Kept in the parameter because that is what onFinish hands to the next bonus.
  param->IsSkippedFadeInAnimation = co_await FadeAsync(0, 1, FadeDuration);
  finish();
}

Task<bool> LoginBonusManager::FadeAsync(float from, float to, float seconds) {
  InputBlock block;
  TaskSource<bool> skipped;
  CanvasRendererExtension::FadeAlpha(
    *fadeImage, {from, to, seconds, *this, {}, [skipped](bool value) mutable { skipped.Set(value); }}, true);
  co_return co_await skipped;
}

// Stamp and completion play one after the other, and a tap skips only what is playing: after a
// skipped stamp the completion still comes.
Task<> LoginBonusManager::StampAsync() {
  onTap = [this] { Skip(); };
  if (stamp) {
    stamp->Host().SetActive(true);
    stamp->Play("Land");
    PlaySE(SE::LoginBonus);
    co_await stamp->WaitEnd();
  }
  if (loginBonus.isComplete) {
    completeAnimation->Host().SetActive(true);
    completeAnimation->Play();
    PlaySE(SE::LoginBonusComplete);
    co_await completeAnimation->WaitEnd();
    completeAnimation->Host().SetActive(false);
  }
  onTap = {};
}

void LoginBonusManager::Skip() {
  // The stamp jumps to its end instead of vanishing, since it has to stay on the sheet. The
  // completion can simply be hidden, as StampAsync does that afterwards anyway.
  if (stamp && stamp->IsPlaying()) stamp->SetTime(stamp->Playing(), stamp->Length(stamp->Playing()));
  if (completeAnimation->IsPlaying()) completeAnimation->Host().SetActive(false);
  SoundManager::Instance().StopSE();
}

Task<> LoginBonusManager::ShowRewardsAsync() {
  particle->SetActive(true);
  // The particles are on by now, even when there are no rewards for a popup.
  if (rewards.empty()) co_return;
  auto popup = co_await PopupCreator::CreatePopupAsync<LoginBonusRewardsPopup>({}, PopupBaseModel{.IsPlayAnimation = false});
  popup->Initialize(rewards, loginBonus.loginBonusName, MessageManager::GetMessage(MessageID::LoginBonusGetMessage));
  co_await popup->ShowAndWaitHidePopupAsync();
}

// The list still holds the bonus just shown at its front, since LoadAsync leaves for the home
// screen when it is empty. The reload is forced because the next scene is this same one.
void LoginBonusManager::onFinish() {
  auto& list = param->LoginBonusList;
  list.erase(list.begin());
  if (list.empty()) SceneManager::Instance().LoadScene(Scene::Home);
  else SceneManager::Instance().LoadScene(Scene::LoginBonus, param, {.forceReload = true});
}

AT_START {
  Hooks::loginBonusParameter = [](auto bonuses) -> SceneParameter {
    // False lets the first bonus fade in at full length.
    return std::make_shared<LoginBonusLoadParameter>(std::move(bonuses), false);
  };
}

DEFINE_COMPONENT(LoginBonusRewardsPopup)
DEFINE_COMPONENT(LoginBonusManager)
