#pragma once
// What a scene or overlay asks the server for before it is seen.
#include "ApiClient.h"
#include "foundation/SceneBase.h"

// The reply. Without one the player is told, and the task ends here; a load leads back as well.
//
//   Task<> LoadAsync() override { list->MakeList(ItemsOf(co_await Ask<NetworkModel::ResItemMain>())); }
template<class T> Task<T> Ask(std::shared_ptr<Orrery::Network::Request<T>> request) {
  auto [isError, reply] = co_await request->ConnectAsync();
  if (isError) throw Orrery::Network::CompleteException{};
  if (!reply) throw std::runtime_error(std::string(T::ApiName) + " was answered without a reply");
  co_return std::move(*reply);
}
template<class T> Task<T> Ask(const typename T::Takes& asked = {}) {
  return Ask(Orrery::Network::ApiClient::Instance().MakeRequest<T>(asked));
}

namespace Orrery::Network {

// The reply, none when the request failed: for whoever has to go on all the same.
template<class T> Task<std::optional<T>> FetchAsync(typename T::Takes asked = {}) {
  auto answer = co_await ApiClient::Instance().MakeRequest<T>(asked)->ConnectAsync();
  co_return answer.isError ? std::nullopt : std::move(answer.model);
}

}
