/*
 * Answers the game's HTTP transfers and chat links straight from a GameServer in the same process.
 * Start only queues a transfer; Update answers the queue, turning URL and form into a Request and
 * the Reply into calls on the transfer, faults included. A LocalLink joins the chat and collects
 * what happens as events, which its holder fetches with Next.
 */
#include "LocalNetwork.h"

namespace Server {

using namespace Engine;

void LocalNetwork::Update() {
  // The list is taken out first: a transfer started while another is answered waits for the next
  // Update.
  for (auto& transfer : std::exchange(waiting, {}))
    if (transfer->IsWanted()) Answer(*transfer);
}

void LocalNetwork::Answer(HttpTransfer& transfer) {
  if (!isOnline) return transfer.End(HttpOutcome::NoConnection, "offline");
  auto& asked = transfer.request;
  std::string_view url = asked.url;
  // The host begins two characters after "//": with that at 5, as behind "http:", the search for
  // the path starts at 7.
  auto start = url.find('/', std::min(url.find("//"), url.size() - 1) + 2);
  if (!url.starts_with("http") || start == url.npos) return transfer.End(HttpOutcome::NoConnection, "not an address");
  auto target = url.substr(start + 1);
  auto query = target.find('?');

  Request request;
  request.path = std::string(target.substr(0, query));
  request.address = std::string(url.substr(0, start + 1));
  if (asked.form)
    for (auto& field : *asked.form) request.fields.push_back({field.name, field.value});
  else if (query != target.npos) request.fields = ParseQuery(target.substr(query + 1));
  if (asked.file) request.file = asked.file->contents;

  auto reply = server.Handle(request);
  // The transfer is let go without an End, so it hears nothing more from here.
  if (reply.fault == Fault::Stall) return;
  if (reply.fault == Fault::Lost) return transfer.End(HttpOutcome::NoConnection, "the answer was lost");
  transfer.Begin(reply.status, reply.fault == Fault::NoLength ? std::nullopt : std::optional<uint64_t>(reply.body.size()));
  bool isShort = reply.fault == Fault::Short;
  transfer.Receive(AsBytes(reply.body).first(reply.body.size() / (isShort ? 2 : 1)));
  transfer.End(isShort ? HttpOutcome::BrokenOff : HttpOutcome::Done, isShort ? "the connection broke off" : "");
}

namespace {
class LocalLink : public SocketLink {
public:
  explicit LocalLink(Chat& chat) : chat(chat) {
    events->push_back({SocketEvent::Opened, ""});
    // The chat holds the queue weakly, so a text that comes after the link is gone is dropped.
    number = chat.Enter([weak = std::weak_ptr(events)](const std::string& text) {
      if (auto open = weak.lock()) open->push_back({SocketEvent::Text, text});
    });
  }
  ~LocalLink() override { chat.Leave(number); }
  void Send(std::string text) override {
    // Queued first, so that it stands before whatever the chat sends back within Receive.
    events->push_back({SocketEvent::Sent, ""});
    chat.Receive(number, text);
  }
  void Close() override {
    chat.Leave(number);
    events->push_back({SocketEvent::Closed, ""});
  }
  std::optional<SocketEvent> Next() override {
    if (events->empty()) return std::nullopt;
    auto event = std::move(events->front());
    events->pop_front();
    return event;
  }

private:
  Chat& chat;
  std::shared_ptr<std::deque<SocketEvent>> events = std::make_shared<std::deque<SocketEvent>>();
  int number;
};
}

std::unique_ptr<SocketLink> LocalNetwork::Connect(const std::string&) { return std::make_unique<LocalLink>(server.chat); }

}
