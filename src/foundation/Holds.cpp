/*
 * Keeps the count of holds in rounds shared with the objects that hold them. A forced release
 * detaches the rounds, and Restore puts them back.
 */
#include "Holds.h"

int Holds::Count() const {
  int sum = 0;
  for (auto& round : rounds) sum += round->count;
  return sum;
}

std::shared_ptr<Holds::Round> Holds::Add(int count) {
  if (rounds.empty()) rounds.push_back(std::make_shared<Round>());
  auto round = rounds.back();
  round->count += count;
  OnHoldsChanged(false);
  return round;
}

void Holds::Remove() {
  for (auto round = rounds.rbegin(); round != rounds.rend(); ++round) {
    if ((*round)->count == 0) continue;
    --(*round)->count;
    break;
  }
  OnHoldsChanged(true);
}

void Holds::GiveBack(Round& round) {
  // Lowered even in a detached round, so that Restore brings back only what is still held.
  if (round.count > 0) --round.count;
  if (round.counts) OnHoldsChanged(true);
}

Holds::Released Holds::RemoveAll() {
  Released released;
  released.rounds = std::exchange(rounds, {});
  for (auto& round : released.rounds) round->counts = false;
  OnHoldsChanged(true);
  return released;
}

void Holds::Restore(const Released& released) {
  for (auto& round : released.rounds) {
    // The flag keeps a round from being inserted, and so counted, twice.
    if (std::exchange(round->counts, true)) continue;      // restored before
    rounds.insert(rounds.begin(), round);
  }
  OnHoldsChanged(false);
}
