/*
 * Loads a card's big picture with its marks and puts them on screen. The loaders gather the
 * textures into one model, either from the resources or, for the large picture, by asking the
 * server for its place, then downloading, decrypting and decoding it. The component numbers its
 * loads with request: each load takes a new number, and RenderTextures takes another, so only the
 * latest one gets shown.
 */
#include "CardImage.h"
#include "engine/net/Http.h"
#include "foundation/ConnectingManager.h"
#include "foundation/GameUtility.h"
#include "net/ApiClient.h"
#include "net/messages/Home.h"
#include "storage/crypt/Manager.h"
#include "storage/resources/ResourceManager.h"

using namespace Engine;

// ---- loading

static Task<TextureRef> Load(std::string fileName, CancelToken token) {
  return ResourceManager::Instance().LoadTextureAsync(std::move(fileName), {}, std::move(token));
}

// Holds references across its waits, so the caller must await it while model and textures are
// alive. A signed or nameless card leaves the name texture null, which later hides that mark.
static Task<> LoadMarksAsync(const CardImageModel& model, CardImageTexturesModel& textures, CancelToken token) {
  textures.TypeRarityIconTexture = co_await Load(model.TypeRarityIconFileName(), token);
  auto name = model.CharaNameImageFileName();
  if (!model.HasSign() && !name.empty()) textures.CharaNameTexture = co_await Load(name, token);
}

Task<CardImageTexturesModel> CardImageLoader::LoadCardTexturesAsync(CardImageModel model, CancelToken token, float scale) {
  CardImageTexturesModel textures;
  textures.CardTexture = co_await ResourceManager::Instance().LoadPassingTextureAsync(model.CardFileName(), scale);
  // The picture's load takes no token, so a cancellation during it is noticed only here.
  token.ThrowIfCanceled();
  co_await LoadMarksAsync(model, textures, token);
  co_return textures;
}

// Gives nothing when the request fails, the answer has no model or the download is not OK.
Task<std::optional<Bytes>> CardImageLoader::GetLargeCardImageBinaryAsync(int64_t cardId) {
  auto answer = co_await Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResImage>({.cardId = cardId})->ConnectAsync();
  if (answer.isError || !answer.model) co_return std::nullopt;
  Connecting connecting;
  auto url = answer.model->imgPath;
  // Slashes may come escaped: a\/b becomes a/b, which the search for the last slash below needs.
  std::erase(url, '\\');
  auto reply = co_await Http::Send({.url = url, .timeout = 30});
  if (!reply.IsOk()) co_return std::nullopt;
  using namespace Orrery::Crypt::Manager;
  // The encryption version is read from the file name alone, the part after the last slash;
  // without a slash the whole text is used. The bytes move into the task, which decrypts them off
  // this thread.
  co_return co_await OnPool([file = std::move(reply.body), version = IdentifyEncVersion(url.substr(url.rfind('/') + 1))] {
    return Decrypt(AsBytes(file), false, version);
  });
}

Task<std::optional<CardImageTexturesModel>> CardImageLoader::LoadLargeCardTexturesAsync(CardImageModel model, CancelToken token) {
  auto file = co_await GetLargeCardImageBinaryAsync(model.SurfaceCardId());
  token.ThrowIfCanceled();
  if (!file) co_return std::nullopt;
  // Decoding too runs on the pool; the texture is made only after the wait, from the finished
  // pixels.
  auto picture = co_await OnPool([file = std::move(*file)] { return DecodePicture(file); });
  token.ThrowIfCanceled();
  if (!picture) co_return std::nullopt;
  CardImageTexturesModel textures;
  textures.CardTexture = std::make_shared<Texture>(std::move(*picture), model.CardFileName());
  textures.CardTexture->DropPixels();
  co_await LoadMarksAsync(model, textures, token);
  co_return textures;
}

// ---- showing

void CardImage::RenderMark(RawImage& mark, const TextureRef& texture) {
  mark.Host().SetActive(texture != nullptr);
  if (!texture) return;
  mark.SetTexture(texture);
  mark.SetNativeSize();
  // SetNativeSize has just reset the size, so repeated rendering does not shrink the mark further.
  // On a picture 480 high the rate is 0.5, and a mark of 120 by 40 becomes 60 by 20.
  mark.Host().SetSize(mark.Host().Size() * ScaleDownRate());
}

void CardImage::RenderTextures(const CardImageTexturesModel& newTextures) {
  ++request;                                    // whatever is still on its way comes too late
  textures = newTextures;
  cardImage->SetTexture(textures.CardTexture);
  cardImage->Host().SetActive(true);
  RenderMark(*typeRarityIconImage, textures.TypeRarityIconTexture);
  RenderMark(*charaNameImage, textures.CharaNameTexture);
}

void CardImage::Clear() {
  // Leaves request alone, so a load under way still shows its picture when it ends.
  for (auto& image : {cardImage, typeRarityIconImage, charaNameImage}) image->Host().SetActive(false);
}

Task<> CardImage::LoadAndRenderAsync(CardImageModel model) {
  int mine = ++request;
  Ref<CardImage> self(this);
  auto textures = co_await CardImageLoader::LoadCardTexturesAsync(model);
  // The component may be gone after the wait, so self is tested before request is read.
  if (self && mine == request) RenderTextures(textures);
}

Task<bool> CardImage::LoadAndRenderLargeCardAsync(CardImageModel model) {
  int mine = ++request;
  Ref<CardImage> self(this);
  auto textures = co_await CardImageLoader::LoadLargeCardTexturesAsync(model);
  if (!self || !textures || mine != request) co_return false;
  RenderTextures(*textures);
  co_return true;
}

Task<> CardImage::FlipAnimationAsync(CardImageModel model) {
  int mine = ++request;
  Ref<CardImage> self(this);
  auto textures = co_await CardImageLoader::LoadCardTexturesAsync(model);
  if (!self || mine != request) co_return;
  co_await GameUtility::RotateTransformAsync(&Host(), false, 0.2f, [=] {
    // Checked a second time, because another picture may have been asked for during the turn.
    if (self && mine == self->request) self->RenderTextures(textures);
  });
}

DEFINE_COMPONENT(CardImage)
