#pragma once
// Lets no touch through to the screen while something must not be interrupted: a scene change, a request, a download.
#include "Holds.h"
#include "SingletonComponent.h"

class InputBlocker : public Orrery::Common::SingletonComponent<InputBlocker, Holds> {
  DECLARE_COMPONENT(InputBlocker, Holds)
  FIELD(loading, OptionalRef<Object>);        // seen while a download is among the reasons
  RECORD_END
public:
  bool IsBlocking() const { return Count() > 0; }

  // An InputBlock object does the same and cannot be forgotten.
  void Block(int count = 1);
  void Release();
  void BlockWithDownLoading();
  Hold<InputBlocker> HoldWithDownLoading();   // the same as an object
  // Ends every block. Give the result to Block to have them back.
  Released ForceRelease();
  void Block(const Released& released);

  void OnCreate() override;

private:
  void OnHoldsChanged(bool fewer) override;
  void BeginDownload();
  void ShowLoading(bool shown) {
    if (loading) loading->SetActive(shown);
  }
  std::vector<int> downloadLevels;            // how many blocks there were before each running download
};

using InputBlock = Hold<InputBlocker>;
