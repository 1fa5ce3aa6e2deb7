// What a device has to fetch to reach today's revisions.
#include "net/messages/Account.h"
#include "net/messages/Home.h"
#include "server/State.h"
#include "storage/crypt/Manager.h"

namespace Server {

using namespace NetworkModel;
using Orrery::Crypt::EncVersion;

OPERATION(ResUpdateResource) {
  auto& plan = call.server.content.Plan();
  auto held = asked.userRev;
  auto type = asked.downloadType;
  if (type != DownloadType::Difference) held = 0;       // the small part of a new player has the same revision

  answer.downloadType = type;
  answer.downloadConfig = DownloadFrom(call);
  answer.revision = plan.revision;
  answer.masterRevision = plan.masterRevision;
  answer.metaPath = plan.metaPath;
  answer.metaSize = plan.metaSize;
  answer.masterPath = plan.masterPath;
  answer.masterSize = plan.masterSize;
  answer.deleted = plan.deleted;
  if (call.fault == Fault::Withdrawn)
    answer.deleted.push_back(Orrery::Crypt::Manager::ConvertFileName("home_banner_001.jpg", EncVersion::NoEnc, EncVersion::Ver2));

  // A new player starts with a small part; the rest follows while the prologue runs.
  bool isFirstStep = type == DownloadType::Tutorial && call.IsKnown() && StepOf(call) == TutorialId::TutorialResourceDownload;
  for (auto& archive : plan.archives) {
    if (archive.revision <= held || (isFirstStep && !archive.tutorial)) continue;
    answer.zips.push_back(archive.path);
    answer.resourceSize += archive.size;
  }
}

OPERATION(ResOnDemandDownloadInfo) { answer.targetRegexList = call.server.content.Plan().onDemand; }

}
