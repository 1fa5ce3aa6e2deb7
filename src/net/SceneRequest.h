#pragma once
// The first request of a scene or overlay: when it fails, in whatever way, the half-built scene goes and the old one stays.
#include "ApiClient.h"
#include "foundation/SceneBase.h"

namespace Orrery::Network {

template<class T, class Root> std::shared_ptr<Request<T>> MakeSceneRequest(Root& scene, DefaultParam set = {}) {
  auto request = ApiClient::Instance().MakeRequest<T>(std::move(set));
  request->OnFailure.Add([scene = Ref<Root>(&scene)] { if (scene) scene->onLoadError(); });
  return request;
}

}
