#pragma once
// Pictures, texts and documents of the game by their file names. Each is loaded once, however many ask for it, and kept
// until the next scene begins to load.
//
//   image->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync("card_0001.png"));
//   ResourceManager::Instance().LoadTexture(*image, "card_0001.png");             // shows it when it is there
//
// What is missing shows the dummy picture.
#include "Cache.h"
#include "foundation/SingletonComponent.h"
#include "foundation/TextureOptions.h"
#include "engine/core/Bytes.h"
#include "engine/draw/Sprite.h"
#include "engine/json/Json.h"
#include "engine/scene/graphics/Image.h"

class ResourceManager : public Orrery::Common::SingletonComponent<ResourceManager> {
  DECLARE_COMPONENT(ResourceManager, Component)
  FIELD(dummySprite, SpriteRef);
  RECORD_END
public:
  static constexpr std::string_view EncryptionFileExtension = ".enc", JsonFileExtension = ".json", CamouflageExtension = ".acb";

  // ---- pictures
  Task<TextureRef> LoadTextureAsync(std::string fileName, TextureOptions options = {}, CancelToken token = {});
  // A large one that goes by: it is not kept, so that a hundred of them take no more room than one.
  Task<TextureRef> LoadPassingTextureAsync(std::string fileName, float scale = 1);
  Task<TextureRef> LoadShippedTextureAsync(std::string fileName);              // comes with the app; null where it was built without
  Task<SpriteRef> LoadSpriteAsync(std::string fileName, CancelToken token = {});
  void LoadTexture(std::string fileName, std::function<void(TextureRef)> callback, TextureOptions options = {});
  // The element is hidden meanwhile. Asked for several pictures, it shows the last.
  void LoadTexture(RawImage& image, std::string fileName, TextureOptions options = {}, CancelToken token = {});
  Task<> LoadTextureWithLoadingIcon(Ref<RawImage> image, std::string fileName);
  Task<> CacheTexturesAsync(std::vector<std::string> fileNames, bool isParallel = true);
  const SpriteRef& DummySprite();

  // ---- texts and documents; none when missing
  Task<std::optional<std::string>> LoadTextAsync(std::string fileName);
  void LoadText(std::string fileName, std::function<void(std::optional<std::string>)> callback);
  template<class T> Task<std::optional<T>> LoadJsonAsync(std::string fileName) {
    return ParseText<T>(LoadTextAsync(JsonName(std::move(fileName))));
  }

  // ---- templates of the layout files; none when there is no such one, or it has no T
  template<class T = Object> Task<T*> InstantiateTemplateAsync(std::string name, Object* parent = nullptr) {
    co_return Make<T>(name, parent);
  }
  template<class T = Object> void InstantiateTemplate(const std::string& name, const std::function<void(T*)>& callback) {
    if (auto made = Make<T>(name, nullptr)) callback(made);
  }

  // ---- downloaded files
  std::optional<Bytes> LoadBinary(const std::string& fileName, bool lz4);      // throws a FileError when it is not there
  std::string LocalFilePath() const;                                           // the download directory
  std::string GetFilePath(std::string_view fileName) const;                    // empty when it is not there
  bool FileExists(std::string_view fileName) const { return !GetFilePath(fileName).empty(); }

  // ---- movies of stories lie under a name that does not tell what they are, and get a playable one around their showing
  static std::string GetHashedMp4FileName(std::string_view fileName, bool isGetMp4);
  Task<> ReplaceCamouflageExtensionToMp4Async(std::string fileName);
  Task<> ReplaceMp4ToCamouflageExtensionAsync(std::string fileName);

  void ClearCache() { cache.ClearCache(); }
  void OnCreate() override;

  // Downloaded files are to be checked and mended. Kept on the disk at once.
  static bool IsRepair();
  static void SetIsRepair(bool value);

private:
  template<class T> static T* Make(const std::string& name, Object* parent) {
    if (!Layouts::Has(name)) return nullptr;
    auto object = Layouts::Create(name, parent);
    if constexpr (std::is_same_v<T, Object>) return object;
    else {
      if (auto found = object->template Get<T>()) return found;
      object->Destroy();
      return nullptr;
    }
  }
  template<class T> static Task<std::optional<T>> ParseText(Task<std::optional<std::string>> loading) {
    auto text = co_await loading;
    if (!text) co_return std::nullopt;
    try {
      co_return Json::Parse<T>(*text);
    } catch (const JsonError& error) { LogError("a document that cannot be read: {}", error.what()); }
    co_return std::nullopt;
  }
  static std::string JsonName(std::string fileName);
  template<class T, class Start> static Task<T> LoadOnce(Ref<ResourceManager> manager, std::string key, Start start, CancelToken token);
  template<class T> static Task<> Fill(Ref<ResourceManager> manager, std::string key, Task<std::optional<T>> loading, TaskSource<T> done);
  static Task<std::optional<TextureRef>> ReadTexture(std::string fileName, TextureOptions options, TextureRef dummy);
  static Task<TextureRef> OrDummy(Task<TextureRef> loading, TextureRef dummy);
  static Task<std::optional<SpriteRef>> ReadSprite(Task<TextureRef> loading);
  static Task<std::optional<std::optional<std::string>>> ReadText(std::string fileName);
  static Task<> Show(Ref<RawImage> image, Task<TextureRef> loading, CancelToken token);

  Cache cache;
};
