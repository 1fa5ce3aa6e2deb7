#pragma once
// The small animation that says the game is talking to the server or loading, while anybody wants it.
#include "Holds.h"
#include "SingletonComponent.h"

class ConnectingManager : public Orrery::Common::SingletonComponent<ConnectingManager, Holds> {
  COMPONENT(ConnectingManager, Holds)
  FIELD(connectSsa, OptionalRef<Object>);     // the indicator
  RECORD_END
public:
  // A Connecting object does the same and cannot be forgotten.
  void Activate() { Add(1); }
  void Deactivate() { Remove(); }
  void ForceDeactivate() { RemoveAll(); }

private:
  void OnHoldsChanged(bool) override {
    if (connectSsa) connectSsa->SetActive(Count() > 0);
  }
};

using Connecting = Hold<ConnectingManager>;
