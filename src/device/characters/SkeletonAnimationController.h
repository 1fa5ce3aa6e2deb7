#pragma once
// One jointed idol, with her instrument where she has one.
//
//   co_await idol->CreateFromResource("skeleton_01", {"skeleton_att_0000_01"}, 120, "skeletonMotion_M001.enc");
//   idol->SetAnim("idle", 0, true);
#include "SkeletonAnimationManager.h"
#include "cards/CharacterMaster.h"

struct InstrumentMaster : MasterBase<InstrumentMaster> {
  RECORD(InstrumentMaster, Engine::NoBase)
  FIELD(Type, int32_t) = 0;
  FIELD(Name, std::string);
  FIELD(AttachPart, int32_t) = 0;            // not 0: she wears something for it
  FIELD(AdditionalPart, int32_t) = 0;        // above 0: it moves by itself
  FIELD(MissFaceEventName, std::string);
  RECORD_END
  static constexpr auto PrimaryKey = &InstrumentMaster::Type;
};

namespace SkeletonFileNames {
std::string Character(int32_t characterId, int32_t characterSubId);
std::string Motion(int32_t instrumentType, int32_t instrumentCategory);
std::string Attachment(int32_t instrumentType, int32_t instrumentCategory);
std::string Instrument(int32_t instrumentType, int32_t instrumentCategory);
}

class SkeletonAnimationController : public Component {
  DECLARE_COMPONENT(SkeletonAnimationController, Component)
protected:
  FIELD(skeletonComponent, Ref<SkeletonAnimation>);
  FIELD(errorImage, OptionalRef<Object>);    // in her place when she could not be put together
  RECORD_END
public:
  static constexpr std::string_view SkeletonTemplateName = "spineChar";
  static constexpr float OneMinutesTime = 60, OneBeatMotionTime = 0.5f;
  int32_t InstrumentType = 0;

  Task<> CreateWithInstrument(CharacterClientMaster master, std::string partsName, float scale, int32_t overrideInstrumentType = 0);
  Task<> CreateFromResource(std::string skeletonName, std::vector<std::string> partNames, float scale, std::string motionFileName = {});
  bool SetAnim(std::string_view animName, int trackNo, bool loopFlag);       // false while she is not there
  void SetTimeScaleFromBPM(float bpm);
  void SetLayer(int layer);                  // her instrument one above her
  void SetColor(Color color);                // the light that falls on her

private:
  Ref<SkeletonAnimationController> instrumentSkeleton;
};
