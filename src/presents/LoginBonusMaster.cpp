#include "LoginBonusMaster.h"
#include "foundation/text/Format.h"
#include "net/messages/Home.h"

namespace NetworkModel {

const LoginBonusCoordinateMaster* LoginBonus::Master() const { return LoginBonusCoordinateMaster::GetByPK(loginBonusId, loginCount); }

// The whole sheet, stamps not included. A day without a row has sheet 0.
std::string LoginBonus::GetFileName() const {
  auto day = Master();
  return Format("login_bonus_{0:D3}_{1:D2}.jpg.enc", loginBonusId, day ? day->SheetId : 0);
}

}
