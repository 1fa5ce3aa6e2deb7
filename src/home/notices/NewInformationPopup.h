#pragma once
// What is new for this player, each entry with a way to it.
#include "engine/scene/text/Text.h"
#include "net/messages/Home.h"
#include "ui/popups/PopupCreator.h"

class NewInformationPopup : public PopupBase<NewInformationPopup> {
  DECLARE_COMPONENT(NewInformationPopup, PopupBase<NewInformationPopup>)
  FIELD(entryBase, Ref<Object>);                // is copied for each entry
  RECORD_END
public:
  static Task<> OpenAsync();                    // asks the server; says so when there is nothing

private:
  void Initialize(const std::vector<NetworkModel::NewInformationNetworkModel>& entries);
};
