/*
 * Runs the letter screen, which switches between a menu of writers and a list of letters.
 * ShowAsync fetches the mails, creates the screen over the page and gives them to the list
 * manager, whose SetData sorts them, builds the menu and selects a writer. A tapped letter is
 * first marked as read, then turned open or closed, and has the list recompute its height. Page()
 * and Entries() both follow `isShowMenu`, so ToggleAsync flips it only after the old page is
 * hidden and before the new one is shown.
 */
#include "AuraMailSelectMenu.h"
#include "cards/CharacterData.h"
#include "cards/CharacterMaster.h"
#include "device/analytics/Analytics.h"
#include "engine/text/Utf8.h"
#include "foundation/SceneManager.h"
#include "foundation/TimeUtility.h"
#include "foundation/Utility.h"
#include "foundation/text/StringExtension.h"
#include "idols/characters/CharacterDetailScene.h"
#include "idols/characters/Hooks.h"
#include "storage/crypt/Manager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/skin/Badge.h"
#include "ui/skin/Theme.h"
#include "ui/sorting/SortModel.h"
#include "ui/widgets/DownloadedPictures.h"

namespace Letters {

static std::string FaceOf(int64_t characterId) { return GameUtility::ConvertToNewEncFileName(Format("mail_icon_{0:D3}.png", characterId)); }

// An id without a master row gets the caption for all letters; the menu's 0 relies on that.
static std::string NameOf(int64_t characterId) {
  auto idol = CharacterMaster::GetByPK(characterId);
  return idol ? idol->CharacterName : MessageManager::GetMessage(MessageID::AuraMailMenuAll);
}

}

void LetterLines::Draw(DrawBuffer& buffer, const Placement& at, float opacity) {
  // The first line lies one distance below the top, and the spare 1 lets a line on the lower edge
  // through: a page 72 high from y = 0 with distance 24 gets lines at 48, 24 and 0. The distance
  // must be above 0 for the loop to end.
  auto page = Host().Bounds();
  for (float y = page.Top() - distance; y > page.y - 1; y -= distance)
    buffer.AddPicture(at, {page.x, y, page.width, 1}, {0, 0, 1, 1}, Tint(opacity), Look());
}

// ---- one letter

std::string AuraMailNode::BeginningOf(std::string_view body) {
  // Counts characters, not bytes: NextCharacter moves `end` past a whole one, so the cut can't
  // split a multi-byte character. A body of 20 characters comes back whole, one of 50 keeps its
  // first 38 and gets the dots.
  auto line = StringExtension::Replace(body, "\n", "");
  size_t end = 0, count = 0;
  for (; end < line.size() && count < MaxPreStringLength; ++count) NextCharacter(line, end);
  return count < MaxPreStringLength ? line : line.substr(0, end) + "...";
}

// The handlers read `mail` only when tapped, so one subscription serves whatever letter SetData
// puts in later.
void AuraMailNode::OnCreate() {
  envelope->Clicked().Subscribe(*this, [this] { Forget(TapAsync()); });
  profileButton->Clicked().Subscribe(*this, [this] {
    SceneManager::Instance().LoadScene(
      Scene::CharacterDetail, std::make_shared<CharacterDetailLoadParameter>(mail->CharacterId), {.forceReload = true});
  });
  liveButton->Clicked().Subscribe(*this, [] { SceneManager::Instance().LoadScene(Scene::SongSelect); });
  AnalyticsEventSender::SetButtons({envelope.Get(), profileButton.Get(), liveButton.Get()});
}

// Relative to a closed node, which is why NodeHeight is taken off: 10 lines need 24 * 10 + 230 =
// 470 in all, and the extra is what exceeds NodeHeight.
float AuraMailNode::ExtraHeight() const {
  if (!isOpen) return 0;
  return BodyTextSingleRowHeight * static_cast<float>(body->LineCount()) + InfoTotalHeight - List().NodeHeight;
}

void AuraMailNode::SetData(const Mail::MailModel& data, int) {
  // Only the address is kept, so the letter has to outlive its display here.
  mail = &data;
  // The node lets go of a turn begun for its former letter before it is reset to closed.
  turning = {};
  isOpen = false;
  envelope->Host().name = fmt::format("MailNode{}", data.CharacterId);
  profileButton->Host().name = envelope->Host().name + "Profile";
  liveButton->Host().name = envelope->Host().name + "Live";
  WearColorOf(data.CharacterId, *theme);
  ResourceManager::Instance().LoadTexture(*charImage, Letters::FaceOf(data.CharacterId));
  newMark->SetActive(data.Unread);
  title->SetText(data.Subject);
  recieveTime->SetText(TimeUtility::UnixTimeToDateString(data.CreateTime, DateFormatType::WithoutYearAndDayOfWeekAndSecondsShort));
  preBody->SetText(BeginningOf(data.Body));
  body->SetText(data.Body);
  closed->SetAlpha(1);
  opened->Host().SetActive(false);
  Host().SetHeight(List().NodeHeight);
}

Task<> AuraMailNode::TapAsync() {
  // When the server can't be told, the letter stays as it is and keeps its mark. One already read
  // skips the request.
  if (mail->Unread && !co_await Mail::MailRepository::Instance().ReadAsync(mail->MailId)) co_return;
  newMark->SetActive(false);
  List().UpdateMailStatus();
  // Kept in a member instead of being forgotten, so that SetData or the next tap can replace it.
  turning = TurnAsync(!isOpen);
}

Task<> AuraMailNode::TurnAsync(bool open) {
  constexpr float seconds = 0.25f;
  // Set before anything is awaited, because ExtraHeight and the next tap go by it.
  isOpen = open;
  if (!open) co_await Tween::Alpha(*opened, 0, 0.15f);
  opened->Host().SetActive(open);
  opened->SetAlpha(0);
  autograph->Show(nullptr);
  // Opening enlarges the content before the node grows, closing shrinks it after the node has
  // shrunk, so the content has room for the node all the while.
  if (open) List().ChangeContentHeight();
  // Not awaited: the beginning of the letter fades while the node changes its size.
  Tween::Alpha(*closed, open ? 0 : 1, seconds);
  co_await Tween::Size(Host(), {Host().SizeDelta().x, List().NodeHeight + ExtraHeight()}, seconds).SetEase(Ease::OutCubic);
  if (!open) co_return List().ChangeContentHeight();
  // Measures the node, so it has to wait until the size has reached its end.
  List().BringIntoView(Host());
  co_await Tween::Alpha(*opened, 1, seconds);
  co_await SignAsync();
}

Task<> AuraMailNode::SignAsync() {
  // No dummy is wanted here, so an idol without an autograph picture gives null: nothing is shown
  // or written.
  auto sign = co_await ResourceManager::Instance().LoadTextureAsync(Autograph::FileNameOf(mail->CharacterId), {.useDummy = false});
  autograph->Show(sign, 0);
  if (sign) co_await autograph->Write(1.2f);
}

// ---- whose letters

void AuraMailMenuNode::Initialize(int64_t characterId) {
  CharacterId = characterId;
  button->Host().name = characterId ? fmt::format("Character{}MailMenu", characterId) : "All";
  AnalyticsEventSender::SetButtons({button.Get()});
  sign->SetActive(!characterId);
  icon->Host().SetActive(characterId);
  // The entry for all has neither a colour nor a face, only the sign.
  if (!characterId) return;
  WearColorOf(characterId, *theme);
  ResourceManager::Instance().LoadTexture(*icon, Letters::FaceOf(characterId));
}

void AuraMailMenuNode::UpdateNewMailNum(int64_t count) {
  badge->SetActive(count > 0);
  // An idol's badge just says that something is unread; the number appears on the entry for all.
  // CharacterId must be set by then, so Initialize comes first.
  if (CharacterId) newMailNum->SetText("!");
  else ShowInBadge(*newMailNum, count);
}

// ---- both lists

void AuraMailListManager::OnCreate() {
  menuButton->Clicked().Subscribe(*this, [this] { Forget(ToggleAsync()); });
}

void AuraMailListManager::SetData(Items all, int64_t characterId) {
  mails = std::move(all);
  // Newest first. Select keeps this order and takes the front letter for the last one written.
  SortByKey(mails, false, [](auto& mail) { return mail->CreateTime; });
  // Without a letter from this idol the menu opens first, with all letters selected behind it.
  isShowMenu = !std::ranges::count(mails, characterId, &Mail::MailModel::CharacterId);
  MakeMenu();
  Select(isShowMenu ? 0 : characterId);
  // Both pages stay off until ShowAsync turns on the current one.
  menuPage->Host().SetActive(false);
  mailPage->Host().SetActive(false);
}

void AuraMailListManager::MakeMenu() {
  std::vector<const CharacterMaster*> writers;
  for (auto& idol : CharacterMaster::Load())
    if (std::ranges::count(mails, idol.CharacterId, &Mail::MailModel::CharacterId)) writers.push_back(&idol);
  SortByKey(writers, true, [](auto* idol) { return idol->EpisodeSortId; });
  auto add = [this](int64_t characterId) {
    auto node = menuNodeBase->Host().Clone(menuNodeBase->Host().Parent())->Get<AuraMailMenuNode>();
    node->Host().SetActive(true);
    node->Initialize(characterId);
    // The letters are exchanged while their page is still hidden; then the toggle leads over to
    // it.
    node->button->Clicked().Subscribe(*this, [this, characterId] {
      Select(characterId);
      Forget(ToggleAsync());
    });
    menuNodeList.push_back(node);
  };
  menuNodeBase->Host().SetActive(false);
  add(0);
  for (auto idol : writers) add(idol->CharacterId);
  UpdateMailStatus();
}

void AuraMailListManager::Select(int64_t characterId) {
  mailHeader->SetText(Letters::NameOf(characterId));
  Items chosen;
  std::ranges::copy_if(mails, std::back_inserter(chosen), [=](auto& mail) { return !characterId || mail->CharacterId == characterId; });
  // With no letters there is nobody to picture, so the whole frame goes.
  photo->Host().Parent()->SetActive(!chosen.empty());
  if (!chosen.empty()) {
    auto& resources = ResourceManager::Instance();
    auto id = chosen.front()->CharacterId;
    if (auto idol = CharacterMaster::GetByPK(id)) resources.LoadTexture(*photo, idol->GetPosterFileName());
    resources.LoadTexture(*writer, GameUtility::ConvertToNewEncFileName(LittleIdolPicture(id, "writing")));
  }
  // `chosen` is moved away here, so the pictures had to be picked before. The height comes last,
  // since it goes by the new nodes.
  MakeList(std::move(chosen));
  ChangeContentHeight();
}

void AuraMailListManager::ChangeContentHeight() {
  float height = DefaultContentsSize;
  for (auto& node : nodes)
    if (node->Host().IsActiveSelf()) height += node->ExtraHeight();
  scrollRect->content->SetHeight(height);
  // The writer shows only if the room below the letters holds her whole desk: with a mask of 600,
  // a content of 300 and a padding of 20, 320 are free, enough for a desk that reaches up to 260.
  float free = MaskHeight - height + vertical->padding.bottom, desk = writer->Host().AnchoredPosition().y + writer->Host().Size().y;
  writer->SetEnabled(DataCount() && free >= desk);             // the object comes with its picture
}

void AuraMailListManager::BringIntoView(const Object& node) {
  // Turned into distances from the top of the content, growing downwards like the scroll position.
  float top = -(node.LocalPosition().y + node.Bounds().Top()), bottom = top + node.Size().y;
  // Scrolls no further than needed, and the top wins if the letter is taller than the mask. With a
  // mask of 500 and nothing scrolled, a letter from 300 to 700 gives 200; one from 300 to 1000
  // gives 300 instead of 500.
  float place = std::min(std::max(Scrolled(), bottom - MaskHeight), top);
  Tween::Anchored(*scrollRect->content, {0, place}, 0.3f).SetEase(Ease::OutCubic);
}

void AuraMailListManager::UpdateMailStatus() {
  // Counts anew from the letters themselves, so it can be called after any change of Unread.
  for (auto& node : menuNodeList)
    node->UpdateNewMailNum(std::ranges::count_if(
      mails, [&](auto& mail) { return mail->Unread && (!node->CharacterId || mail->CharacterId == node->CharacterId); }));
}

std::vector<Ref<Object>> AuraMailListManager::Entries() const {
  std::vector<Ref<Object>> entries;
  if (isShowMenu)
    for (auto& node : menuNodeList) entries.push_back(&node->Frame());
  else
    for (auto& node : nodes)
      if (node->Host().IsActiveSelf()) entries.push_back(&node->Frame());
  return entries;
}

Task<> AuraMailListManager::ShowAsync() {
  constexpr float interval = 0.02f, seconds = 0.35f, from = -160;
  InputBlock block;
  Page().Host().SetActive(true);
  Page().SetAlpha(0);
  Tween::Alpha(Page(), 1, 0.2f);
  float delay = 0;
  for (auto& entry : Entries()) {
    entry->SetAnchoredPosition(Vec2{0, from});
    Tween::Anchored(*entry, {}, seconds).SetEase(Ease::OutBack).SetDelay(delay);
    delay += interval;
  }
  // Waits until the last entry has arrived: five of them start at 0 to 0.08 s, and the wait is 0.1
  // + 0.35 = 0.45 s. Input stays blocked until then.
  co_await Delay(delay + seconds);
}

Task<> AuraMailListManager::HideAsync() {
  InputBlock block;
  co_await Tween::Alpha(Page(), 0, 0.2f);
  Page().Host().SetActive(false);
}

Task<> AuraMailListManager::ToggleAsync() {
  InputBlock block;
  co_await HideAsync();
  isShowMenu = !isShowMenu;
  co_await ShowAsync();
}

// ---- the menu

Task<> AuraMailSelectMenu::ShowAsync(Ref<Object> page, int64_t characterId) {
  auto mails = co_await Mail::MailRepository::Instance().FetchAsync();
  // The page is tested after the wait, as it may have gone while the letters were fetched.
  if (!mails || !page) co_return;
  Ref menu = Layouts::Create<AuraMailSelectMenu>("Idols/Letters", page.Get());
  menu->listManager->SetData(std::move(*mails), characterId);
  co_await menu->ShowAndWaitHideAsync();
  menu->Host().Destroy();
}

Task<> AuraMailSelectMenu::TellTimeAsync() {
  // The wait is the loop's step, so the time is there at once and then renewed every half second,
  // even if the game's time is scaled.
  for (;; co_await DelayUnscaled(0.5))
    time->SetText(TimeUtility::UnixTimeToDateString(Orrery::Common::Utility::GetUnixTime(), DateFormatType::OnlyHoursAndMinutes));
}

// Answers the hook at the start, so the idol's page can open the letters without including this
// class.
AT_START {
  Hooks::showLetters = [](Object& page, int64_t characterId) { return AuraMailSelectMenu::ShowAsync(&page, characterId); };
}

DEFINE_COMPONENT(LetterLines)
DEFINE_COMPONENT(AuraMailNode)
DEFINE_COMPONENT(AuraMailMenuNode)
DEFINE_COMPONENT(AuraMailListManager)
DEFINE_COMPONENT(AuraMailSelectMenu)
