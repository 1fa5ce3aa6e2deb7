/*
 * Builds one jointed figure from file names and keeps a second skeleton, for an instrument that
 * moves by itself, in step with it. CreateWithInstrument only chooses the names; both ways of
 * creating end in CreateFromResource, which leaves the work to SkeletonAnimationManager and then
 * shows either the skeleton or the error image. Calls for animation, layer, colour and tempo act
 * on the own skeleton first and pass on to the instrument's controller, if there is one.
 */
#include "SkeletonAnimationController.h"

namespace SkeletonFileNames {
std::string Character(int32_t characterId, int32_t characterSubId) { return fmt::format("spine_{:02}", characterId + 2 * characterSubId); }
// Only the lowest bit of the category counts here: type 4 with category 3 gives
// "spineMotion_inst_4_1.enc", while attachments and instruments keep the 3.
std::string Motion(int32_t type, int32_t category) { return fmt::format("spineMotion_inst_{}_{}.enc", type, category & 1); }
std::string Attachment(int32_t type, int32_t category) { return fmt::format("spine_att_inst_{}_{}", type, category); }
std::string Instrument(int32_t type, int32_t category) { return fmt::format("spine_inst_{}_{}", type, category); }
}

Task<> SkeletonAnimationController::CreateWithInstrument(
  CharacterClientMaster master, std::string partsName, float scale, int32_t overrideInstrumentType) {
  // An override below 1 counts as none, and the type from the master is taken.
  InstrumentType = overrideInstrumentType >= 1 ? overrideInstrumentType : master.InstrumentType;
  int32_t category = master.InstrumentCategory;
  auto instrument = InstrumentMaster::GetByPK(InstrumentType);
  std::vector<std::string> parts{partsName};
  if (instrument && instrument->AttachPart != 0) parts.push_back(SkeletonFileNames::Attachment(InstrumentType, category));
  if (instrument && instrument->AdditionalPart > 0) {
    instrumentSkeleton = Layouts::Create<SkeletonAnimationController>(SkeletonTemplateName, &Host());
    instrumentSkeleton->SetLayer(skeletonComponent->sortingOrder + 1);
    co_await instrumentSkeleton->CreateFromResource(SkeletonFileNames::Instrument(InstrumentType, category), {}, scale);
  }
  co_await CreateFromResource(SkeletonFileNames::Character(master.CharacterId, master.CharacterSubId), std::move(parts), scale,
    SkeletonFileNames::Motion(InstrumentType, category));
}

Task<> SkeletonAnimationController::CreateFromResource(
  std::string skeletonName, std::vector<std::string> partNames, float scale, std::string motionFileName) {
  bool isThere = co_await SkeletonAnimationManager::Instance().CreateFromResource(
    skeletonComponent, std::move(skeletonName), std::move(partNames), scale, std::move(motionFileName));
  skeletonComponent->SetEnabled(isThere);
  if (errorImage) errorImage->SetActive(!isThere);
}

bool SkeletonAnimationController::SetAnim(std::string_view animName, int trackNo, bool loopFlag) {
  // Without data the instrument is left alone too, so it never plays by itself.
  if (!skeletonComponent->GetData()) return false;
  skeletonComponent->Play(animName, loopFlag, trackNo);
  if (instrumentSkeleton) instrumentSkeleton->SetAnim(animName, trackNo, loopFlag);
  return true;
}

void SkeletonAnimationController::SetTimeScaleFromBPM(float bpm) {
  // The motions take half a second for a beat: 120 bpm gives 120 / 60 * 0.5 = 1, their own speed,
  // and 60 bpm gives 0.5.
  skeletonComponent->timeScale = bpm / OneMinutesTime * OneBeatMotionTime;
  if (instrumentSkeleton) instrumentSkeleton->SetTimeScaleFromBPM(bpm);
}

void SkeletonAnimationController::SetLayer(int layer) {
  skeletonComponent->sortingOrder = layer;
  if (instrumentSkeleton) instrumentSkeleton->SetLayer(layer + 1);
}

void SkeletonAnimationController::SetColor(Color color) {
  skeletonComponent->color = color;
  if (instrumentSkeleton) instrumentSkeleton->SetColor(color);
}

DEFINE_COMPONENT(SkeletonAnimationController)
