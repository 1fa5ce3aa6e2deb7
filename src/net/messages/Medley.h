/*
 * Describes the lottery, start and unit calls of medley lives, and the lottery, start, extend and
 * item calls of the gala events. The start replies derive from ResLiveStageStart, and the extend
 * and item replies from shared bases, so several records here add nothing but a path. What such a
 * record takes, and whether it is a deed, comes from its base.
 */
#pragma once
// Medley lives and the two gala events.
#include "Acquisition.h"
#include "EventInfo.h"
#include "LiveStart.h"
#include "Message.h"
#include "Unit.h"

namespace NetworkModel {

struct UserStatusForMedley {
  RECORD(UserStatusForMedley, NoBase)
  FIELD(money, int64_t) = 0;
  RECORD_END
};

// isConsumeMoney is an int32_t so that it goes out as 1 or 0 rather than as True or False.
struct ReqMedleyLottery {
  RECORD(ReqMedleyLottery, NoBase)
  FIELD(isConsumeMoney, int32_t) = 0;
  FIELD(musicIds, std::vector<int32_t>);  // one 0: none picked
  RECORD_END
};
struct ResMedleyLottery : BaseResponse {
  using UserStatusForMedley = NetworkModel::UserStatusForMedley;

  DEED(ResMedleyLottery, BaseResponse, "medley/lottery")
  using Takes = ReqMedleyLottery;
  FIELD(musicIds, std::vector<int32_t>);
  FIELD(userStatus, std::optional<UserStatusForMedley>);
  FIELD(nextConsumeMoney, int64_t) = 0;
  FIELD(isMusicSelected, bool) = false;
  RECORD_END
};

// Still a deed that takes ReqLiveStageStart, although declared with RESPONSE: both come from the
// base.
struct ResMedleyStart : ResLiveStageStart {
  RESPONSE(ResMedleyStart, ResLiveStageStart, "medley/start")
  RECORD_END
};

struct OtherMedleyTeamNetworkModel : UserUnitBase<OtherUnitCardNetworkModel> {
  RECORD(OtherMedleyTeamNetworkModel, UserUnitBase<OtherUnitCardNetworkModel>)
  RECORD_END

  int32_t GroupCount() const override { return 4; }
  // Together with GroupCount this gives a team 4 * 3 = 12 places.
  int32_t PositionCount() const override { return 3; }
};

struct OtherMedleyUnitNetworkModel {
  RECORD(OtherMedleyUnitNetworkModel, NoBase)
  FIELD(teamList, OrderedMap<int32_t, OtherMedleyTeamNetworkModel>);
  RECORD_END
};

struct ReqMedleyUnit {
  RECORD(ReqMedleyUnit, NoBase)
  FIELD(userId, int64_t) = 0;
  RECORD_END
};
struct ResMedleyUnit : BaseResponse {
  RESPONSE(ResMedleyUnit, BaseResponse, "medley/unit")
  using Takes = ReqMedleyUnit;
  FIELD(userMedleyUnitList, std::vector<OtherMedleyUnitNetworkModel>);
  RECORD_END
};

// In atkPositions the leading 0 takes index 0, so the cards run from index 1 to 12.
struct ReqMedleyUnitEdit {
  RECORD(ReqMedleyUnitEdit, NoBase)
  FIELD(atkPositions, std::vector<int64_t>);  // 13 user card ids, the first one 0
  FIELD(tensionPositions, std::vector<int64_t>);
  FIELD(skillPositions, std::vector<int64_t>);
  RECORD_END
};
struct ResMedleyUnitEdit : BaseResponse {
  DEED(ResMedleyUnitEdit, BaseResponse, "medley/unit/edit")
  using Takes = ReqMedleyUnitEdit;
  FIELD(userMedleyUnitList, std::vector<UserMedleyUnitNetworkModel>);
  RECORD_END
};

// Names no Takes, so unlike ResMedleyLottery it sends neither picked songs nor a choice to pay.
struct ResGalamedleyLottery : BaseResponse {
  DEED(ResGalamedleyLottery, BaseResponse, "galamedley/lottery")
  FIELD(medleyInfo, std::optional<MedleyInfo>);
  FIELD(userStatus, std::optional<UserStatusForMedley>);
  RECORD_END
};

// The one start reply here with a field of its own; the rest is read as for an ordinary live.
struct ResGalamedleyStart : ResLiveStageStart {
  RESPONSE(ResGalamedleyStart, ResLiveStageStart, "galamedley/start")
  FIELD(guerrillaMedleyMusicIds, std::vector<int32_t>);
  RECORD_END
};

struct ResGalaliveStart : ResLiveStageStart {
  RESPONSE(ResGalaliveStart, ResLiveStageStart, "galalive/start")
  RECORD_END
};

struct ResGalaliveExtend : ResChangeCoinBase {
  RESPONSE(ResGalaliveExtend, ResChangeCoinBase, "galalive/extend")
  FIELD(eventInfo, std::optional<EventInfo>);
  RECORD_END
};

// Derives from the galalive reply rather than from ResChangeCoinBase, so eventInfo comes with it
// and the same handler can serve both.
struct ResGalamedleyExtend : ResGalaliveExtend {
  RESPONSE(ResGalamedleyExtend, ResGalaliveExtend, "galamedley/extend")
  RECORD_END
};

struct ResGalaliveItem : ResLiveItemBase {
  RESPONSE(ResGalaliveItem, ResLiveItemBase, "galalive/item")
  RECORD_END
};

}

// A new message needs a line here and a DEFINE_MESSAGE in Medley.cpp; with this one alone, code
// that uses the description fails to link.
DECLARE_RECORD(ResMedleyLottery)
DECLARE_RECORD(ResMedleyStart)
DECLARE_RECORD(ResMedleyUnit)
DECLARE_RECORD(ResMedleyUnitEdit)
DECLARE_RECORD(ResGalamedleyLottery)
DECLARE_RECORD(ResGalamedleyStart)
DECLARE_RECORD(ResGalaliveStart)
DECLARE_RECORD(ResGalaliveExtend)
DECLARE_RECORD(ResGalamedleyExtend)
DECLARE_RECORD(ResGalaliveItem)
