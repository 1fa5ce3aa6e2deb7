#pragma once
// The first request of a scene or overlay: when it fails, in whatever way, the half-built scene goes and the old one stays.
#include "ApiClient.h"
#include "foundation/SceneBase.h"

namespace Orrery::Network {

template<class T, class Root> std::shared_ptr<Request<T>> MakeSceneRequest(Root& scene, const typename T::Takes& asked = {}) {
  auto request = ApiClient::Instance().MakeRequest<T>(asked);
  request->OnFailure.Add([scene = Ref<Root>(&scene)] {
    if (scene) scene->onLoadError();
  });
  return request;
}

// For the debug tools, which go through the game without showing it: the reply alone, none when the request failed.
template<class T> Task<std::optional<T>> FetchAsync(typename T::Takes asked = {}) {
  auto answer = co_await ApiClient::Instance().MakeRequest<T>(asked)->ConnectAsync();
  co_return answer.isError ? std::nullopt : std::move(answer.model);
}

}
