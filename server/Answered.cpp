#include "Answered.h"
#include <algorithm>
#include <cstddef>

namespace Server {

constexpr std::ptrdiff_t remembered = 64, withAnswer = 8, spans = 16;
constexpr int64_t ahead = 1000;                // a client that asks for much at once dates its requests up to so many seconds later

const AnsweredRequest* Answered::Find(std::string_view signature) const {
  auto found = std::ranges::find(requests, signature, &AnsweredRequest::signature);
  return found == requests.end() ? nullptr : &*found;
}

// A clock that was set back runs through a span once more: what is new then cannot be told from what is old.
bool Answered::IsClosed(int64_t time, int64_t now) const {
  return std::ranges::any_of(
    forgotten, [=](auto& span) { return span.from <= time && time <= span.to && (span.to < now || time > now + ahead); });
}

void Answered::Add(std::string signature, int64_t time, std::string answer) {
  requests.push_back({std::move(signature), time, std::move(answer)});
  if (std::ssize(requests) > withAnswer) requests.end()[-withAnswer - 1].answer.clear();
  if (std::ssize(requests) <= remembered) return;
  auto gone = requests.front().time;
  requests.erase(requests.begin());
  bool isNear = !forgotten.empty() && gone >= forgotten.back().to - ahead && gone <= forgotten.back().to + ahead;
  if (isNear) forgotten.back().to = std::max(forgotten.back().to, gone);
  else forgotten.push_back({gone, gone});
  if (std::ssize(forgotten) <= spans) return;
  forgotten[1] = {std::min(forgotten[0].from, forgotten[1].from), std::max(forgotten[0].to, forgotten[1].to)};
  forgotten.erase(forgotten.begin());
}

}
