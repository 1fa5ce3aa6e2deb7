#pragma once
// The first request of a scene or overlay: when it fails, in whatever way, the half-built scene goes and the old one stays.
#include "ApiClient.h"
#include "foundation/SceneBase.h"

namespace Orrery::Network {

template<class T, class Root> std::shared_ptr<Request<T>> MakeSceneRequest(Root& scene, DefaultParam set = {}) {
  auto request = ApiClient::Instance().MakeRequest<T>(std::move(set));
  request->OnFailure.Add([scene = Ref<Root>(&scene)] {
    if (scene) scene->onLoadError();
  });
  return request;
}

// For the debug tools, which go through the game without showing it: the reply alone, none when the request failed.
template<class T> Task<std::optional<T>> FetchAsync(DefaultParam set = {}) {
  auto answer = co_await ApiClient::Instance().MakeRequest<T>(std::move(set))->ConnectAsync();
  co_return answer.isError ? std::nullopt : std::move(answer.model);
}

}
