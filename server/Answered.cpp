#include "Answered.h"
#include <algorithm>
#include <cstddef>

namespace Server {

constexpr std::ptrdiff_t remembered = 64, withAnswer = 8;

const AnsweredRequest* Answered::Find(std::string_view signature) const {
  auto found = std::ranges::find(requests, signature, &AnsweredRequest::signature);
  return found == requests.end() ? nullptr : &*found;
}

void Answered::Add(std::string signature, int64_t time, std::string answer) {
  requests.push_back({std::move(signature), time, std::move(answer)});
  if (std::ssize(requests) > withAnswer) requests.end()[-withAnswer - 1].answer.clear();
  if (std::ssize(requests) <= remembered) return;
  auto oldest = std::ranges::min_element(requests, {}, &AnsweredRequest::time);
  closed = std::max(closed, oldest->time + 1);
  requests.erase(oldest);
}

}
