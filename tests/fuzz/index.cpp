// The resource index and the lists of a movie's pieces.
#include "Fuzz.h"
#include "storage/LocalPath.h"
#include "storage/Meta.h"
#include "storage/download/MovieCoupler.h"

using namespace OvoSystem::Resource;

void Try(ByteView data) {
  // Runs once per process, since the paths stay the same for all inputs. No App plays frames here,
  // so the loop itself finishes pool work until the preparation is done.
  static const bool ready = [] {
    auto preparing = LocalPath::Initialize(Place(), "/none", "");
    while (!preparing.IsDone()) Scheduler::FinishPool();
    return true;
  }();
  if (!ready) return;
  Put(LocalPath::Instance().ResourceMetaDir() + MetaFinder::MetaFileName("b"), data);
  // A runtime_error is a proper answer to a damaged list.
  try {
    MetaFinder::Find("b");
  } catch (const std::runtime_error&) {}
  Put(LocalPath::Instance().ResourceDir() + "m.acb.list", data);
  try {
    MovieCoupler({"m.acb"});
  } catch (const std::runtime_error&) {}
}
std::vector<Bytes> Seeds() { return {CopyBytes(AsBytes("a,d,0123,1\nb,d,4567,22\nc,d,89ab,333\n"))}; }
