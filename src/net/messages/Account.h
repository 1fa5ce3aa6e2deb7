/*
 * Describes the calls made between first start and purchase as pairs of records: a reply type
 * bound to its server path and, where the call has something to send, a request type named in the
 * reply's Takes. The inspection reply has to be handled first, because it supplies the address for
 * what follows. A new account goes through setup/first and setup/comp, a transferred one through
 * inheriting/first and inheriting/comp, and the second request of each pair has a field for an id
 * that the first reply returned. The reply types alone are listed again at the end.
 */
#pragma once
// Start, title, accounts, login, tutorial, options and purchases.
#include "Acquisition.h"
#include "DownloadConfig.h"
#include "Message.h"
#include "Unit.h"

namespace NetworkModel {

// downloadConfig is optional, so a missing configuration can be told from one that holds default
// values.
struct ResInspection : BaseResponse {
  RESPONSE(ResInspection, BaseResponse, "inspection")
  FIELD(review, bool) = false;
  FIELD(url, std::string);  // where all later requests go
  FIELD(downloadConfig, std::optional<DownloadConfig>);
  RECORD_END
};

// The two strings travel as one record, so ResTitleTop can leave out the whole title call with a
// single empty optional.
struct TitleCall {
  RECORD(TitleCall, NoBase)
  FIELD(acb, std::string);
  FIELD(cue, std::string);
  RECORD_END
};

struct ResTitleTop : BaseResponse {
  RESPONSE(ResTitleTop, BaseResponse, "title/top")
  FIELD(background, std::string);
  FIELD(logo, std::string);
  FIELD(bgm, std::string);
  FIELD(titleCall, std::optional<TitleCall>);
  RECORD_END
};

// ivs is text with two hexadecimal digits to the byte, so 32 characters give 16 bytes, and it has
// to be decoded before use. ResFirstInheriting returns the same two strings in the same form.
struct ResFirstSetup : BaseResponse {
  RESPONSE(ResFirstSetup, BaseResponse, "setup/first")
  FIELD(ivs, std::string);  // in hexadecimal
  FIELD(eud, std::string);  // enciphered
  FIELD(tpid, int64_t) = 0;
  RECORD_END
};

// tpid repeats the one received in ResFirstSetup, which therefore has to be kept until this
// request is made.
struct ReqSetupComp {
  RECORD(ReqSetupComp, NoBase)
  FIELD(tpid, int64_t) = 0;
  RECORD_END
};
struct ResSetupComp : BaseResponse {
  RESPONSE(ResSetupComp, BaseResponse, "setup/comp")
  using Takes = ReqSetupComp;
  RECORD_END
};

struct ReqFirstInheriting {
  RECORD(ReqFirstInheriting, NoBase)
  FIELD(id, std::string);  // as the player has typed it
  FIELD(password, std::string);
  RECORD_END
};
struct ResFirstInheriting : BaseResponse {
  RESPONSE(ResFirstInheriting, BaseResponse, "inheriting/first")
  using Takes = ReqFirstInheriting;
  FIELD(ivs, std::string);  // in hexadecimal
  FIELD(eud, std::string);  // enciphered
  // Called tpid in ResFirstSetup and in ReqInheritingComp, so code that reads the id by name
  // cannot serve both replies.
  FIELD(pid, int64_t) = 0;
  FIELD(requestId, int64_t) = 0;
  RECORD_END
};

// Second step of a transfer. requestId ties it to the first step, so the value from
// ResFirstInheriting has to be carried over.
struct ReqInheritingComp {
  RECORD(ReqInheritingComp, NoBase)
  FIELD(tpid, int64_t) = 0;
  FIELD(requestId, int64_t) = 0;
  RECORD_END
};
struct ResInheritingComp : BaseResponse {
  RESPONSE(ResInheritingComp, BaseResponse, "inheriting/comp")
  using Takes = ReqInheritingComp;
  RECORD_END
};

// The field stays empty on an ordinary login, which is not the same as holding 0.
struct ReqLoginIndex {
  RECORD(ReqLoginIndex, NoBase)
  FIELD(inheriting, std::optional<int32_t>);  // 1 after a transfer
  RECORD_END
};
struct ResLoginIndex : BaseResponse {
  RESPONSE(ResLoginIndex, BaseResponse, "login/index")
  using Takes = ReqLoginIndex;
  FIELD(needCardLockInfo, bool) = false;
  RECORD_END
};

// Adds no fields, yet the type is needed, since the path is bound to it. The tutorial's download,
// skip and end replies work the same way.
struct ResPlayerPurge : BaseResponse {
  RESPONSE(ResPlayerPurge, BaseResponse, "player/purge")
  RECORD_END
};

struct ReqValidateString {
  RECORD(ReqValidateString, NoBase)
  FIELD(text, std::string);
  RECORD_END
};
// resultText is the answer itself: this record adds no flag that says whether the text was
// accepted.
struct ResValidateString : BaseResponse {
  RESPONSE(ResValidateString, BaseResponse, "validate/string")
  using Takes = ReqValidateString;
  FIELD(resultText, std::string);
  RECORD_END
};

// The four strings are not optional, so an identifier that is not filled in stays an empty string
// rather than being absent.
struct ReqRegistDeviceToken {
  RECORD(ReqRegistDeviceToken, NoBase)
  FIELD(token, std::string);
  FIELD(adid, std::string);
  FIELD(os_adid, std::string);
  FIELD(os_idfv, std::string);
  RECORD_END
};
struct ResRegistDeviceToken : BaseResponse {
  RESPONSE(ResRegistDeviceToken, BaseResponse, "setup/device/token")
  using Takes = ReqRegistDeviceToken;
  RECORD_END
};

struct ReqUpdateResource {
  RECORD(ReqUpdateResource, NoBase)
  FIELD(userRev, int64_t) = 0;
  FIELD(downloadType, DownloadType) = DownloadType::Difference;
  RECORD_END
};
struct ResUpdateResource : BaseResponse {
  RESPONSE(ResUpdateResource, BaseResponse, "setup/resource/result")
  using Takes = ReqUpdateResource;
  // The reply states its own mode, separate from the requested one. Both start as Difference, so
  // an unset value reads as that mode.
  FIELD(downloadType, DownloadType) = DownloadType::Difference;
  FIELD(downloadConfig, std::optional<DownloadConfig>);
  FIELD(revision, int64_t) = 0;
  FIELD(masterRevision, int64_t) = 0;
  FIELD(imageRev, int32_t) = 0;
  FIELD(modified, std::vector<std::string>);
  FIELD(additional, std::vector<std::string>);  // only where there is a copy already
  FIELD(deleted, std::vector<std::string>);
  FIELD(zips, std::vector<std::string>);
  FIELD(devResources, std::vector<std::string>);  // only in the tutorial and for repairs
  FIELD(masterPath, std::string);
  // Sizes are 64-bit because an int32_t ends at 2147483647; a size of 3000000000 would not fit.
  FIELD(resourceSize, int64_t) = 0;
  FIELD(masterSize, int64_t) = 0;
  FIELD(metaPath, std::string);
  FIELD(metaSize, int64_t) = 0;
  FIELD(featureScenarios, std::vector<std::string>);
  RECORD_END
};

struct ResTutorialDownload : BaseResponse {
  RESPONSE(ResTutorialDownload, BaseResponse, "tutorial/download")
  RECORD_END
};

struct ReqTutorialPlayerName {
  RECORD(ReqTutorialPlayerName, NoBase)
  FIELD(content, std::string);
  RECORD_END
};
struct ResTutorialPlayerName : BaseResponse {
  RESPONSE(ResTutorialPlayerName, BaseResponse, "tutorial/name")
  using Takes = ReqTutorialPlayerName;
  RECORD_END
};

struct ResTutorialGacha : BaseResponse {
  RESPONSE(ResTutorialGacha, BaseResponse, "tutorial/gacha")
  FIELD(acquisition, std::optional<Acquisition>);
  FIELD(userUnit, std::optional<UserUnitNetworkModel>);
  RECORD_END
};

struct ResTutorialSkip : BaseResponse {
  RESPONSE(ResTutorialSkip, BaseResponse, "tutorial/skip")
  RECORD_END
};

struct ResTutorialEnd : BaseResponse {
  RESPONSE(ResTutorialEnd, BaseResponse, "tutorial/end")
  RECORD_END
};

// json has to be encoded before it is stored here. userName is optional so that options can be
// sent without a name, which differs from sending an empty one.
struct ReqOptionResult {
  RECORD(ReqOptionResult, NoBase)
  FIELD(json, std::string);  // in Base64
  FIELD(userName, std::optional<std::string>);
  RECORD_END
};
struct ResOptionResult : BaseResponse {
  RESPONSE(ResOptionResult, BaseResponse, "option/result")
  using Takes = ReqOptionResult;
  RECORD_END
};

struct ReqErrorLog {
  RECORD(ReqErrorLog, NoBase)
  FIELD(logs, std::vector<std::string>);
  RECORD_END
};
struct ResErrorLog : BaseResponse {
  RESPONSE(ResErrorLog, BaseResponse, "errorlog/store")
  using Takes = ReqErrorLog;
  RECORD_END
};

// Both strings are held in their encoded form, so whoever fills the record encodes them exactly
// once; a second pass would change the text. In form escaping a '+' becomes %2B, because a bare
// '+' is read there as a space.
struct ReqVerifyReceiptResult {
  RECORD(ReqVerifyReceiptResult, NoBase)
  FIELD(receipt, std::string);  // in Base64
  FIELD(receiptSignature, std::string);  // escaped as for a form
  RECORD_END
};
// The new coin totals arrive in the inherited userStatus, and IsDeed comes from the same base.
struct ResVerifyReceiptResult : ResChangeCoinBase {
  RESPONSE(ResVerifyReceiptResult, ResChangeCoinBase, "payment/result")
  using Takes = ReqVerifyReceiptResult;
  RECORD_END
};

}

// The lines stand after the namespace and give bare names. Request records have no line here.
DECLARE_RECORD(ResInspection)
DECLARE_RECORD(ResTitleTop)
DECLARE_RECORD(ResFirstSetup)
DECLARE_RECORD(ResSetupComp)
DECLARE_RECORD(ResFirstInheriting)
DECLARE_RECORD(ResInheritingComp)
DECLARE_RECORD(ResLoginIndex)
DECLARE_RECORD(ResPlayerPurge)
DECLARE_RECORD(ResValidateString)
DECLARE_RECORD(ResRegistDeviceToken)
DECLARE_RECORD(ResUpdateResource)
DECLARE_RECORD(ResTutorialDownload)
DECLARE_RECORD(ResTutorialPlayerName)
DECLARE_RECORD(ResTutorialGacha)
DECLARE_RECORD(ResTutorialSkip)
DECLARE_RECORD(ResTutorialEnd)
DECLARE_RECORD(ResOptionResult)
DECLARE_RECORD(ResErrorLog)
DECLARE_RECORD(ResVerifyReceiptResult)
