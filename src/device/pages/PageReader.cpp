/*
 * Fetches pages over HTTP and builds them from layouts in a scrolling column. Loading ends in
 * Show, which empties the column and adds an object for each block that ReadPage finds. Links and
 * send buttons lead to Follow, which picks between a message to the game, another load and the
 * device's browser. The last entry of visited is what relative addresses are resolved against, so
 * it has to be up to date before a page is shown.
 */
#include "PageReader.h"
#include "engine/crypt/Encoding.h"
#include "engine/net/Http.h"
#include "engine/scene/Layout.h"
#include "engine/scene/text/Text.h"
#include "foundation/Hooks.h"
#include "foundation/text/Format.h"
#include "storage/crypt/Manager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/widgets/DownloadedPictures.h"

namespace {

// As a page view the reader lives on an object of its own.
struct ReaderView : PageView {
  explicit ReaderView(Ref<PageReader> reader) : reader(std::move(reader)) {}
  ~ReaderView() override {
    if (reader) reader->Host().Destroy();
  }
  void Load(const std::string& url) override {
    if (reader) reader->Load(url);
  }
  void LoadText(const std::string& html) override {
    if (reader) reader->LoadText(html);
  }
  void SetVisible(bool visible) override {
    if (reader) reader->Host().SetActive(visible);
  }
  bool CanGoBack() const override { return reader && reader->CanGoBack(); }
  void GoBack() override {
    if (reader) reader->GoBack();
  }
  Ref<PageReader> reader;
};

// Keeps the scheme along with the host, so the same host under another scheme counts as a
// different one. An address without "://" gives an empty view.
std::string_view HostOf(std::string_view url) {
  auto start = url.find("://");
  return start == url.npos ? std::string_view() : url.substr(0, url.find_first_of("/?#", start + 3));
}

}

std::unique_ptr<PageView> PageReader::Create(Object& area, PageEvents events) {
  auto reader = Layouts::Create<PageReader>("Page/Reader", &area);
  reader->SetEvents(std::move(events));
  return std::make_unique<ReaderView>(reader);
}

void PageReader::Load(std::string url) { loading = LoadAsync(std::move(url), false); }

static std::string_view PathOf(std::string_view url) { return url.substr(0, url.find('?')); }

// The query is left out when an answer is compared with the last page: "set?id=1" after "set"
// replaces that entry. Loading the last address again adds no entry either. After an error the
// column and visited stay as they were.
Task<> PageReader::LoadAsync(std::string url, bool isAnswer) {
  auto reply = co_await Http::Send({.url = url, .timeout = 30});
  if (!reply.IsOk()) {
    if (events.onError) events.onError(url, reply.error);
    co_return;
  }
  // Of a page that was led on to, what counts is where it came from in the end.
  // A form that answers itself stays one page: the way back doesn't lead through what was wrong at first.
  if (isAnswer && !visited.empty() && PathOf(visited.back()) == PathOf(reply.url)) visited.back() = reply.url;
  else if (visited.empty() || visited.back() != reply.url) visited.push_back(reply.url);
  isOwnText = false;
  // Comes after the change to visited, from which Show takes the base for picture addresses and
  // the number for the idols.
  Show(reply.body);
  if (events.onLoaded) events.onLoaded(reply.url);
}

void PageReader::LoadText(const std::string& html) {
  isOwnText = true;
  Show(html);
  if (events.onLoaded) events.onLoaded("");
}

// With A and B visited, going back from B drops B and loads A, which is then last already and
// isn't added twice. From the game's own text over B nothing is dropped and B is loaded again.
// CanGoBack makes sure that an entry is left.
void PageReader::GoBack() {
  if (!CanGoBack()) return;
  if (!isOwnText) visited.pop_back();
  Load(visited.back());
}

void PageReader::Show(std::string_view html) {
  column->DestroyChildren();
  // The entries point to text fields in the column, so they go together with its children. Add
  // fills the list again, and AddIdols looks at it afterwards.
  fields.clear();
  for (auto& block : ReadPage(html)) Add(block);
  AddIdols(visited.size());
  scroll->StopMovement();
  scroll->SetNormalizedPosition({0, 1});
}

void PageReader::Add(const PageBlock& block) {
  // The block's kind is the index, so the names must keep the order of PageBlockKind: Title is 0,
  // Picture is 8.
  static constexpr const char* templates[] = {
    "Page/Title", "Page/Heading", "Page/Text", "Page/Item", "Page/Link", "Page/Field", "Page/Send", "Page/Line", "Page/Picture"};
  bool isShown = !block.picture.empty() && block.kind != PageBlockKind::Picture;
  auto shown = block.kind == PageBlockKind::Link ? "Page/ShownLink" : "Page/ShownItem";
  auto object = Layouts::Create(isShown ? shown : templates[static_cast<size_t>(block.kind)], column.Get());
  if (!block.picture.empty()) Forget(ShowPictureAsync(object->GetBelow<RawImage>(), block.picture));
  // A field's text goes into its input and not onto a label. It is noted with its form's action,
  // by which Send finds it.
  if (block.kind == PageBlockKind::Field) {
    auto field = object->GetBelow<TextField>();
    field->limit = block.limit;
    field->SetText(block.text);
    fields.push_back({block.target, block.name, field});
    return;
  }
  if (auto text = object->GetBelow<Text>()) text->SetText(block.text);
  if (auto button = object->GetBelow<Button>())
    button->Clicked().Subscribe(*this, [this, block] { block.kind == PageBlockKind::Send ? Send(block.target) : Follow(block.target); });
}

// The page is read meanwhile; without its picture it has a calm spot.
Task<> PageReader::ShowPictureAsync(Ref<RawImage> image, std::string address) {
  auto reply = co_await Http::Send({.url = ResolveLink(visited.empty() ? std::string() : visited.back(), address), .timeout = 30});
  auto picture = reply.IsOk() ? DecodePicture(AsBytes(reply.body)) : std::nullopt;
  // The page may have been replaced during the download, so the image is tested again before it is
  // touched.
  if (!picture || !image) co_return;
  image->Get<KeepAspect>()->ratio = static_cast<float>(picture->width) / static_cast<float>(picture->height);
  image->SetTexture(std::make_shared<Texture>(std::move(*picture), "page"));
  image->SetEnabled(true);
}

// Some wave from the end of a page, others on the next. Where the player writes, one of them writes too.
void PageReader::AddIdols(size_t number) {
  // The index starts at 5 with one page visited and at 10 with two, and goes up by one with each
  // sign. The first picture's file stands for the whole set in the check below.
  bool isLetter = !fields.empty();
  auto nameOf = [&](size_t idol) { return LittleIdolPicture(idol, isLetter ? "writing" : "happy"); };
  number *= 5;
  if (!ResourceManager::Instance().FileExists(Orrery::Crypt::Manager::ConvertToNewEncFileName(nameOf(number))))
    return;    // before the download nobody is there
  auto foot = Layouts::Create(isLetter ? "Page/Writer" : "Page/Idols", column.Get());
  for (auto sign : foot->GetAllBelow<PaintedSign>(InactiveToo)) sign->SetPicture(nameOf(number++));
}

// Messages are picked out before the address is resolved. A relative link takes the page's host
// and so loads here; an address with another host, or with none such as "mailto:", goes to the
// device's browser.
void PageReader::Follow(std::string target, bool isAnswer) {
  auto page = visited.empty() ? std::string() : visited.back();
  if (target.starts_with(PageBridge)) {
    if (events.onMessage) events.onMessage(page, target.substr(PageBridge.size()));
    return;
  }
  auto url = ResolveLink(page, target);
  if (HostOf(url) == HostOf(page)) loading = LoadAsync(url, isAnswer);
  else Hooks::openBrowser(url);
}

// Adds the values of the fields that share this action. "game:inherit" with 123 and secret becomes
// "game:inherit:123,secret", with the values as typed. "set" with id 1 and name x becomes
// "set?id=1&name=x", with the values escaped. An action that already has a "?" goes on with "&".
void PageReader::Send(const std::string& action) {
  if (loading.IsRunning()) return;               // it is on its way
  bool isMessage = action.starts_with(PageBridge);
  auto target = action;
  for (char sign = isMessage ? ':' : action.find('?') == action.npos ? '?' : '&'; auto& [form, name, field] : fields) {
    if (form != action) continue;
    target += sign + (isMessage ? field->GetText() : name + "=" + EscapeUrl(field->GetText()));
    sign = isMessage ? ',' : '&';
  }
  Follow(target, true);
}

DEFINE_COMPONENT(PageReader)
