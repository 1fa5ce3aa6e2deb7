// The real network: libcurl, driven from the frame loop.
#include "../core/Log.h"
#include "../crypt/Encoding.h"
#include "Network.h"
#include <curl/curl.h>
#include <unordered_map>

namespace Engine {

namespace {

// One request while libcurl works on it, with what libcurl reads or writes by address: fields,
// problem, and the Transfer itself in OnData. It has to stay where it is until its handle has left
// the multi handle.
struct Transfer {
  std::shared_ptr<HttpTransfer> shared;
  CURL* curl = nullptr;
  std::string fields;
  curl_mime* mime = nullptr;
  curl_slist* headers = nullptr;
  char problem[CURL_ERROR_SIZE] = {};
  bool begun = false;

  ~Transfer() {
    // The handle goes first, as it still refers to the form parts and the header list.
    curl_easy_cleanup(curl);
    curl_mime_free(mime);
    curl_slist_free_all(headers);
  }

  void Begin() {
    // Called for each piece of the body and once more after a good end, so only the first call
    // passes on status and length. Redirects are followed before that, so address and status are
    // those of the last answer.
    if (std::exchange(begun, true)) return;
    long status = 0;
    curl_off_t length = -1;
    char* url = nullptr;
    curl_easy_getinfo(curl, CURLINFO_EFFECTIVE_URL, &url);
    if (url) shared->SetAddress(url);
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    curl_easy_getinfo(curl, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    shared->Begin(static_cast<int>(status), length < 0 ? std::nullopt : std::optional<uint64_t>(length));
  }

  static size_t OnData(char* data, size_t one, size_t count, void* self) {
    auto* transfer = static_cast<Transfer*>(self);
    transfer->Begin();
    transfer->shared->Receive(AsBytes({data, one * count}));
    // A count other than the one given ends the transfer with an error; this is how libcurl is
    // stopped once the shared side has ended.
    return transfer->shared->HasEnded() ? CURL_WRITEFUNC_ERROR : one * count;
  }
};

bool IsLoopback(CURLU* address) {
  char* host = nullptr;
  if (curl_url_get(address, CURLUPART_HOST, &host, 0) != CURLUE_OK) return false;
  std::string_view name = host;
  bool loopback = name == "localhost" || name.starts_with("127.") || name == "[::1]";
  curl_free(host);
  return loopback;
}

bool IsSecure(CURLU* address) {
  char* scheme = nullptr;
  if (curl_url_get(address, CURLUPART_SCHEME, &scheme, 0) != CURLUE_OK) return false;
  bool secure = std::string_view(scheme) == "https";
  curl_free(scheme);
  return secure;
}

class CurlBackend : public NetworkBackend {
public:
  CurlBackend() {
    // Static, so that the library is set up once however many backends are made.
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (ready != CURLE_OK) throw std::runtime_error("no network library");
    multi = curl_multi_init();
  }
  ~CurlBackend() override {
    // Handles leave the multi handle before they are cleaned up, and the multi handle goes last.
    for (auto& [curl, transfer] : transfers) curl_multi_remove_handle(multi, curl);
    transfers.clear();
    curl_multi_cleanup(multi);
  }

  void Start(std::shared_ptr<HttpTransfer> shared) override {
    auto transfer = std::make_unique<Transfer>();
    transfer->shared = shared;
    auto* curl = transfer->curl = curl_easy_init();
    auto& request = shared->request;

    std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> address(curl_url(), &curl_url_cleanup);
    char* url = nullptr;
    if (curl_url_set(address.get(), CURLUPART_URL, request.url.c_str(), CURLU_URLENCODE) != CURLUE_OK ||
      curl_url_get(address.get(), CURLUPART_URL, &url, 0) != CURLUE_OK)
      return shared->End(HttpOutcome::NoConnection, "not an address");
    curl_easy_setopt(curl, CURLOPT_URL, url);
    // libcurl keeps its own copy of this string, unlike the form fields below.
    curl_free(url);
    // Whatever an answer names, it is fetched over the web or not at all, and what began in secret stays so.
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, IsSecure(address.get()) ? "https" : "http,https");
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 8L);
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_BUFFERSIZE, 256L * 1024);
    curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, transfer->problem);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &Transfer::OnData);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, transfer.get());
    // The empty string turns off proxies, also one named in the environment.
    if (IsLoopback(address.get())) curl_easy_setopt(curl, CURLOPT_PROXY, "");

    // A file makes the request multipart, with the form fields as parts before it; a form alone
    // goes as one line such as a=1&b=2; with neither it stays a GET.
    if (request.file) {
      transfer->mime = curl_mime_init(curl);
      auto add = [&](const std::string& name, std::string_view value) {
        auto* part = curl_mime_addpart(transfer->mime);
        curl_mime_name(part, name.c_str());
        curl_mime_data(part, value.data(), value.size());
        return part;
      };
      for (auto& field : request.form.value_or(std::vector<HttpField>{})) add(field.name, field.value);
      auto* part = add(request.file->field, AsText(request.file->contents));
      curl_mime_filename(part, request.file->name.c_str());
      curl_mime_type(part, "application/octet-stream");
      curl_easy_setopt(curl, CURLOPT_MIMEPOST, transfer->mime);
    } else if (request.form) {
      for (auto& field : *request.form) {
        if (!transfer->fields.empty()) transfer->fields += '&';
        EscapeUrl(field.name, transfer->fields);
        transfer->fields += '=';
        EscapeUrl(field.value, transfer->fields);
      }
      curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(transfer->fields.size()));
      // libcurl does not copy these bytes, hence the string lives in the Transfer and is complete
      // before its address is taken.
      curl_easy_setopt(curl, CURLOPT_POSTFIELDS, transfer->fields.c_str());
    }
    transfer->headers = curl_slist_append(nullptr, "Expect:");   // no extra round trip before a large form
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, transfer->headers);

    if (curl_multi_add_handle(multi, curl) != CURLM_OK) return shared->End(HttpOutcome::NoConnection, "cannot start");
    transfers.emplace(curl, std::move(transfer));
    Run();   // on its way now, not only in the next frame
  }

  std::unique_ptr<SocketLink> Connect(const std::string& url) override { return ConnectSocket(url); }

  void Update() override {
    for (auto i = transfers.begin(); i != transfers.end();) {
      if (i->second->shared->IsWanted()) {
        ++i;
        continue;
      }
      // Taken out first, since erase destroys the Transfer and with it the handle.
      curl_multi_remove_handle(multi, i->first);
      i = transfers.erase(i);
    }
    if (!transfers.empty()) Run();
  }

  bool Wait(double seconds) override {
    // Comes back early when something happens on a connection: 0.25 waits up to 250 ms, 5 up to
    // 1000.
    curl_multi_poll(multi, nullptr, 0, static_cast<int>(std::min(seconds, 1.0) * 1000), nullptr);
    return true;
  }

private:
  void Run() {
    int running = 0, left = 0;
    curl_multi_perform(multi, &running);
    while (auto* message = curl_multi_info_read(multi, &left)) {
      if (message->msg != CURLMSG_DONE) continue;
      // Copied, since the message is no longer valid once its handle has been removed.
      auto result = message->data.result;
      auto found = transfers.find(message->easy_handle);
      auto& transfer = *found->second;
      if (result == CURLE_OK) transfer.Begin();   // an answer without a body
      // An answer that came whole is Done whatever its status, 404 too. A failure after the first
      // data is BrokenOff; a refused connection, which never got to Begin, is NoConnection.
      auto outcome = result == CURLE_OK                  ? HttpOutcome::Done
        : transfer.begun || result == CURLE_PARTIAL_FILE ? HttpOutcome::BrokenOff
                                                         : HttpOutcome::NoConnection;
      transfer.shared->End(outcome, result == CURLE_OK ? "" : transfer.problem[0] ? transfer.problem : curl_easy_strerror(result));
      curl_multi_remove_handle(multi, message->easy_handle);
      transfers.erase(found);
    }
  }

  CURLM* multi;
  // Keyed by handle, by which Run finds the Transfer a message is about. The pointers keep each
  // Transfer at its address when the map grows.
  std::unordered_map<CURL*, std::unique_ptr<Transfer>> transfers;
};

}

std::shared_ptr<NetworkBackend> MakeCurlBackend() { return std::make_shared<CurlBackend>(); }

}
