/*
 * Loads textures, sprites and texts through one cache, and finds, reads and renames downloaded
 * files on the disk without it. A cached request goes through LoadOnce, which either waits for the
 * entry under its key or marks the key as waiting and lets Fill load the value and settle the
 * entry. Keys begin with the kind of value, so one file name can be held as a texture, a sprite
 * and a text. Requests that put a picture on an element are numbered, and an answer that is no
 * longer the latest is dropped.
 */
#include "ResourceManager.h"
#include "foundation/Hooks.h"
#include "Loader.h"
#include "MemoryManager.h"
#include "foundation/GameUtility.h"
#include "storage/FileSystemUtility.h"
#include "storage/LocalPath.h"
#include "storage/SaveManager.h"
#include "storage/crypt/Manager.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"

using OvoSystem::Resource::LocalPath;
namespace Loader = OvoSystem::Resource::Loader;

void ResourceManager::OnCreate() { MemoryManager::Instance(); }        // watches the disk from the start

// ---- loading once. The load itself belongs to nobody: whoever asked first may go while others still wait for it.

template<class T> Task<> ResourceManager::Fill(
  Ref<ResourceManager> manager, std::string key, Task<std::optional<T>> loading, TaskSource<T> done) {
  try {
    auto value = co_await loading;              // none: not to be remembered
    if (value) manager->cache.Set(key, *value);
    else manager->cache.Remove(key);
    // Comes after the cache has been updated, so that whoever resumes on done finds the entry
    // already settled.
    done.Set(value ? std::move(*value) : T{});
  } catch (...) {
    // A failed load must not leave its waiting mark behind: later requests for the key would wait
    // for ever instead of trying again. The exception itself reaches only the one who awaits done.
    if (manager) manager->cache.Remove(key);
    done.Fail(std::current_exception());
  }
}

template<class T, class Start> Task<T> ResourceManager::LoadOnce(
  Ref<ResourceManager> manager, std::string key, Start start, CancelToken token) {
  T value;
  // The key is there from MarkWaiting on, so a second request for a file still being loaded comes
  // in here and looks once a frame until Fill has settled the entry.
  if (manager->cache.HasKey(key)) {
    while (manager->cache.IsWaiting(key)) co_await NextFrame();
    value = manager->cache.Get<T>(key);
  } else {
    // No co_await lies between the test above and this mark, so no other coroutine of the same
    // thread can slip in and start a second load.
    manager->cache.MarkWaiting(key);
    TaskSource<T> done;
    // Detached, so the load runs to its end and settles the entry even if the coroutine that
    // started it is dropped.
    Forget(Fill<T>(manager, key, start(), done));
    value = co_await done;
  }
  // Cancelling does not stop the load. It only keeps the value from this caller, while the cache
  // has it for the next one.
  token.ThrowIfCanceled();
  co_return value;
}

// ---- pictures

// Shown where a picture is missing: a pale card with a note on it.
static SpriteRef DrawDummy() {
  constexpr int size = 128;
  Picture picture(size, size);
  // Both shapes give a coverage from 0 to 1 with an edge one pixel wide. For radius 13, a distance
  // of 12 gives 1, 13 gives 0.5 and 14 gives 0.
  auto disc = [](float x, float y, float radius) { return std::clamp(radius - std::hypot(x, y) + 0.5f, 0.f, 1.f); };
  auto box = [](float x, float y, float halfWidth, float halfHeight) {
    return std::clamp(std::min(halfWidth - std::abs(x), halfHeight - std::abs(y)) + 0.5f, 0.f, 1.f);
  };
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      float fx = static_cast<float>(x) + 0.5f, fy = static_cast<float>(y) + 0.5f, light = fy / size;
      // The maximum joins five shapes: two heads, two stems and a beam. The factor 1.2 flattens
      // the heads to about 10.8 pixels of half height. The beam is slanted to meet both stems: its
      // middle is at y 84 for x 60 and at y 92 for x 94, near the stem ends at 88 and 96.
      float note = std::max({disc(fx - 50, (fy - 42) * 1.2f, 13), disc(fx - 84, (fy - 50) * 1.2f, 13), box(fx - 60, fy - 64, 3, 24),
        box(fx - 94, fy - 72, 3, 24), box(fx - 77, fy - 88 - (fx - 77) * 0.235f, 20, 6)});
      auto* pixel = picture.At(x, y);
      const float low[3] = {232, 226, 244}, high[3] = {248, 240, 250}, ink[3] = {255, 255, 255};
      for (int i = 0; i < 3; ++i) {
        // The ground runs from low at row 0 to high at the last row, and the note is laid over it
        // by its coverage. Red is 240 halfway up, and 255 where the note covers it fully.
        float ground = low[i] + (high[i] - low[i]) * light;
        pixel[i] = static_cast<uint8_t>(ground + (ink[i] - ground) * note);
      }
      pixel[3] = 255;
    }
  }
  return Sprite::Make(std::make_shared<Texture>(std::move(picture), "dummy"));
}

const SpriteRef& ResourceManager::DummySprite() {
  if (!dummySprite) dummySprite = DrawDummy();
  return dummySprite;
}

Task<std::optional<TextureRef>> ResourceManager::ReadTexture(std::string fileName, TextureOptions options, TextureRef dummy) {
  auto texture = co_await Loader::LoadResourceAsTextureAsync(fileName);
  // With a dummy given, a missing file counts as a value and Fill remembers the dummy. Without one
  // the result is none, the key is removed, and the next request looks for the file again.
  if (!texture) co_return dummy ? std::optional(dummy) : std::nullopt;
  if (options.scale != 1) texture->Resize(options.scale);
  // Comes last, once the resize is done with the pixels.
  if (options.makeNoLongerReadable) texture->DropPixels();
  co_return texture;
}

// Who waited for a load that came to nothing wants the dummy all the same.
Task<TextureRef> ResourceManager::OrDummy(Task<TextureRef> loading, TextureRef dummy) {
  auto texture = co_await loading;
  co_return texture ? texture : dummy;
}

Task<TextureRef> ResourceManager::LoadTextureAsync(std::string fileName, TextureOptions options, CancelToken token) {
  auto dummy = options.useDummy ? DummySprite()->texture : TextureRef();
  if (fileName.empty()) {
    token.ThrowIfCanceled();
    // The texture is passed as a parameter and not captured: a coroutine keeps its parameters in
    // its own frame, while captures would die with the temporary lambda.
    return [](TextureRef texture) -> Task<TextureRef> { co_return texture; }(dummy);
  }
  // The scale belongs to the key, so one file asked for at 1 and at 0.5 is held as two textures.
  auto key = fmt::format("[Texture]{}|{}", fileName, options.scale);
  return OrDummy(LoadOnce<TextureRef>(this, key, [=] { return ReadTexture(fileName, options, dummy); }, token), dummy);
}

Task<TextureRef> ResourceManager::LoadPassingTextureAsync(std::string fileName, float scale) {
  // Goes past LoadOnce, so each call reads the file again. Since the dummy is passed in, a missing
  // file gives that and not null.
  auto texture = co_await ReadTexture(std::move(fileName), {.scale = scale}, DummySprite()->texture);
  co_return texture.value_or(nullptr);
}

Task<TextureRef> ResourceManager::LoadShippedTextureAsync(std::string fileName) {
  auto name = Orrery::Crypt::Manager::ConvertToNewEncFileName(fileName);
  // Asks first whether the file was shipped, so an absent one gives null without starting a load
  // or touching the cache.
  if (!co_await Loader::StreamingAssetExists(name)) co_return TextureRef();
  co_return co_await LoadTextureAsync(name, {.useDummy = false});
}

Task<std::optional<SpriteRef>> ResourceManager::ReadSprite(Task<TextureRef> loading) { co_return Sprite::Make(co_await loading); }

Task<SpriteRef> ResourceManager::LoadSpriteAsync(std::string fileName, CancelToken token) {
  // The texture is itself loaded through the cache, so the sprite shares it with those who ask for
  // the same file as a texture at the same scale.
  return LoadOnce<SpriteRef>(this, "[Sprite]" + fileName, [this, fileName] { return ReadSprite(LoadTextureAsync(fileName)); }, token);
}

void ResourceManager::LoadTexture(std::string fileName, std::function<void(TextureRef)> callback, TextureOptions options) {
  StartRoutine(GameUtility::WaitTask(LoadTextureAsync(std::move(fileName), options), std::move(callback)));
}

// Counts what was asked for an element, so that only the last answer is shown.
class PictureRequests : public Component {
  COMPONENT(PictureRequests, Component)
  RECORD_END
public:
  // Lies on the element's own object, so each element counts for itself. If two requests take 1
  // and 2 and the first answers late, 1 no longer equals last and its picture is dropped.
  int last = 0;
  static int Next(RawImage& image) { return ++image.Host().GetOrAdd<PictureRequests>()->last; }
  // Also false once the element is gone, so callers need no test of their own after a co_await.
  static bool IsLast(const Ref<RawImage>& image, int number) { return image && image->Host().Get<PictureRequests>()->last == number; }
};

Task<> ResourceManager::Show(Ref<RawImage> image, Task<TextureRef> loading, CancelToken token) {
  // Taken before the first co_await, so the numbers follow the order of the calls and not that of
  // the answers.
  int number = PictureRequests::Next(*image);
  image->Host().SetActive(false);
  auto texture = co_await loading;
  // The element stays hidden here. After an outdated answer, the newer request is the one to show
  // it.
  if (token.IsCanceled() || !PictureRequests::IsLast(image, number)) co_return;
  image->SetTexture(texture);
  image->Host().SetActive(true);
}

void ResourceManager::LoadTexture(RawImage& image, std::string fileName, TextureOptions options, CancelToken token) {
  Forget(Show(&image, LoadTextureAsync(std::move(fileName), options, token), token));
}

Task<> ResourceManager::LoadTextureWithLoadingIcon(Ref<RawImage> image, std::string fileName) {
  int number = PictureRequests::Next(*image);
  // The element gets its own look back however the load ends.
  struct Look {
    Ref<RawImage> image;
    MaterialRef own, loading;
    ~Look() {
      // Runs on a return as well as on an exception. The material is put back only if it is still
      // the one set here, so a later request that has set its own loading material keeps it.
      if (image && image->GetMaterial() == loading) image->SetMaterial(own);
    }
  };
  auto loading = std::make_shared<Material>("Custom/Loading");
  loading->SetFloat("_Width", image->Host().Size().x);
  loading->SetFloat("_Height", image->Host().Size().y);
  auto own = image->GetMaterial();
  // A loading material found here comes from an earlier request and is not the element's own look.
  // Nothing is remembered then, or the indicator would come back when this load ends.
  Look look{image, own && own->GetShader().name == "Custom/Loading" ? MaterialRef() : own, loading};
  image->SetMaterial(loading);
  auto texture = co_await LoadTextureAsync(std::move(fileName));
  if (PictureRequests::IsLast(image, number)) image->SetTexture(texture);
}

static Task<> Ignore(Task<TextureRef> loading) { co_await loading; }

Task<> ResourceManager::CacheTexturesAsync(std::vector<std::string> fileNames, bool isParallel) {
  std::vector<Task<>> loads;
  for (auto& name : fileNames) {
    // In parallel the tasks are collected and awaited together at the end. Otherwise each file is
    // finished before the next is asked for, and the list stays empty.
    if (isParallel) loads.push_back(Ignore(LoadTextureAsync(name)));
    else co_await LoadTextureAsync(name);
  }
  co_await WhenAll(std::move(loads));
}

// ---- texts

Task<std::optional<std::optional<std::string>>> ResourceManager::ReadText(std::string fileName) {
  // Of the two optionals, the outer tells Fill whether to remember the result, and the inner
  // whether there is a text. An outer value that holds none is thus a remembered miss.
  co_return co_await Loader::LoadResourceAsStringAsync(std::move(fileName));
}

Task<std::optional<std::string>> ResourceManager::LoadTextAsync(std::string fileName) {
  return LoadOnce<std::optional<std::string>>(this, "[Text]" + fileName, [fileName] { return ReadText(fileName); }, {});
}

void ResourceManager::LoadText(std::string fileName, std::function<void(std::optional<std::string>)> callback) {
  StartRoutine(GameUtility::WaitTask(LoadTextAsync(std::move(fileName)), std::move(callback)));
}

std::string ResourceManager::JsonName(std::string fileName) {
  auto extension = Files::Extension(fileName);
  // Only the two known extensions are left alone: "a.enc" stays, while "a" becomes "a.json" and
  // "a.b" becomes "a.b.json".
  return extension == EncryptionFileExtension || extension == JsonFileExtension ? fileName : fileName + std::string(JsonFileExtension);
}

// ---- files

std::string ResourceManager::LocalFilePath() const { return LocalPath::Instance().ResourceDir(); }
std::string ResourceManager::GetFilePath(std::string_view fileName) const { return LocalPath::Instance().GetResourceFilePath(fileName); }

std::optional<Bytes> ResourceManager::LoadBinary(const std::string& fileName, bool lz4) {
  auto path = GetFilePath(fileName);
  auto file = path.empty() ? std::nullopt : Files::Map(path);
  // A name that resolves to no path and a file that cannot be mapped end in the same error.
  if (!file) throw FileError("cannot read", fileName, ENOENT);
  Loader::MendForNextTime(fileName);
  using namespace Orrery::Crypt;
  // The version is told from the last part of the resolved path, not from the name that was asked
  // for.
  return Manager::Decrypt(file->View(), lz4, Manager::IdentifyEncVersion(Files::FileName(path)));
}

std::string ResourceManager::GetHashedMp4FileName(std::string_view fileName, bool isGetMp4) {
  // The 40 hex digits depend only on fileName, so the stored and the playable name differ in
  // nothing but the extension, and either can be worked out again from the original name.
  return ToUpperHex(Sha1(AsBytes(fileName))) + (isGetMp4 ? ".mp4" : std::string(CamouflageExtension));
}

Task<> ResourceManager::ReplaceCamouflageExtensionToMp4Async(std::string fileName) {
  using OvoSystem::FileSystem::FileSystemUtility::RenameFileAsync;
  auto playable = GetHashedMp4FileName(fileName, true), stored = GetHashedMp4FileName(fileName, false);
  // A file still under its plain name goes first, then one under the stored name. If neither is
  // there, for instance because it is playable already, nothing happens.
  if (FileExists(fileName)) co_await RenameFileAsync(fileName, playable);
  else if (FileExists(stored)) co_await RenameFileAsync(stored, playable);
}

Task<> ResourceManager::ReplaceMp4ToCamouflageExtensionAsync(std::string fileName) {
  auto playable = GetHashedMp4FileName(fileName, true);
  // Goes back to the stored name even if the file first came under its plain one. Without a
  // playable file there is nothing to do.
  if (FileExists(playable))
    co_await OvoSystem::FileSystem::FileSystemUtility::RenameFileAsync(playable, GetHashedMp4FileName(fileName, false));
}

// ---- repairs

bool ResourceManager::IsRepair() { return SaveManager::GetBool(SaveKey::RepairResource, false); }
void ResourceManager::SetIsRepair(bool value) {
  SaveManager::SetBool(SaveKey::RepairResource, value);
  SaveManager::Save();
}

// Lets code that knows only the hooks load through this cache. The instance is looked up at each
// call, not when the hooks are set.
AT_START {
  Hooks::loadText = [](std::string name) { return ResourceManager::Instance().LoadTextAsync(std::move(name)); };
  Hooks::loadTexture = [](std::string name, TextureOptions options) {
    return ResourceManager::Instance().LoadTextureAsync(std::move(name), options);
  };
  Hooks::clearResourceCache = [] { ResourceManager::Instance().ClearCache(); };
}

DEFINE_COMPONENT(ResourceManager)
