/*
 * Keeps its host active while at least one block is held. The base class counts the blocks, and
 * OnHoldsChanged follows that count; a download also notes the count it started from, which helps
 * decide when the loading sign goes.
 */
#include "InputBlocker.h"

void InputBlocker::OnCreate() { ForceRelease(); }

void InputBlocker::Block(int count) {
  if (count > 0) Add(count);
}
void InputBlocker::Block(const Released& released) {
  if (released > 0) Restore(released);
}
void InputBlocker::Release() { Remove(); }
InputBlocker::Released InputBlocker::ForceRelease() { return RemoveAll(); }

// Must run before the block itself is added. With one block already held, 1 is noted and the count
// rises to 2; when it falls back to 1, the loading sign goes while the screen stays blocked.
void InputBlocker::BeginDownload() {
  ShowLoading(true);
  downloadLevels.push_back(Count());
}

void InputBlocker::BlockWithDownLoading() {
  BeginDownload();
  Block(1);
}

InputBlock InputBlocker::HoldWithDownLoading() {
  BeginDownload();
  return {};
}

void InputBlocker::OnHoldsChanged(bool fewer) {
  int count = Count();
  Host().SetActive(count > 0);
  if (!fewer) return;
  if (count == 0) {
    downloadLevels.clear();
    ShowLoading(false);
  } else if (!downloadLevels.empty() && count == downloadLevels.back()) {
    downloadLevels.erase(downloadLevels.begin());
    if (downloadLevels.empty()) ShowLoading(false);
  }
}

DEFINE_COMPONENT(InputBlocker)
