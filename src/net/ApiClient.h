#pragma once
// Knows the server's address, who the player is, and how to sign.
#include "MultiPlayRequest.h"
#include "Request.h"

namespace NetworkModel {
struct ResInspection;
}

namespace Orrery::Network {

class ApiClient {
public:
  static ApiClient& Instance() {
    static ApiClient instance;
    return instance;
  }

  int64_t UserId() const { return userId; }      // -1 while no account is known
  void SetUserId(int64_t id);                    // tells analytics too
  void SetUUID(std::string_view uuid);           // of the account: signs from now on
  void RemoveUUID();
  const std::string& BaseUrl() const { return baseUrl; }
  void SetBaseUrl(std::string url) { baseUrl = std::move(url); }

  template<class T> std::shared_ptr<Request<T>> MakeRequest(const typename T::Takes& asked = {}) {
    return std::make_shared<Request<T>>(baseUrl + std::string(T::ApiName), Sign(T::ApiName, ParamsOf(asked)), signingKey);
  }
  // Of the last run of the game, which ended before the answer came: the same request, which the server does once. Mostly none.
  template<class T> std::shared_ptr<Request<T>> MakeUnheardRequest() {
    auto param = UnheardParam(T::ApiName);
    if (!param) return nullptr;
    auto request = std::make_shared<Request<T>>(baseUrl + std::string(T::ApiName), std::move(*param), signingKey);
    request->DoRetry = request->IsKept = true;
    return request;
  }
  template<IMultiPlayResponse T>
  std::shared_ptr<MultiPlayRequest<T>> MakeMultiPlayRequest(int maxRetryCount, const typename T::Takes& asked = {}) {
    return std::make_shared<MultiPlayRequest<T>>(baseUrl + std::string(T::ApiName), asked, signingKey, Common(), maxRetryCount);
  }
  // The address of one of the server's web pages.
  std::string MakeUrl(std::string_view apiName);

  // Whether the game may start, and where its server is: asked as nobody, whoever is logged in. Sets the address.
  Task<std::optional<NetworkModel::ResInspection>> CheckInspectionAsync();

private:
  ApiClient();
  DefaultParam Sign(std::string_view apiName, DefaultParam set) const;
  CommonParameters Common() const;
  std::string baseUrl, signingKey;
  int64_t userId = -1;
};

}
