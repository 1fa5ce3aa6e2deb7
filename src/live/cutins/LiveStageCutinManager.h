#pragma once
// Shows who acts: a picture for each skill, and now and then two of the unit who talk with each other. No score depends on
// it. Everything is loaded before the song begins.
#include "LiveStageCutinDialog.h"
#include "LiveStageCutins.h"
#include "device/sound/SoundManager.h"
#include "live/stage/LiveStageCardModel.h"
#include "live/stage/SkillManager.h"

namespace LiveStage::Main {

class LiveStageCutinManager : public Component {
  DECLARE_COMPONENT(LiveStageCutinManager, Component)
  FIELD(skillCutins, std::vector<Ref<LiveStageCutinSkill>>);      // left and right, in turn
  FIELD(unitCutin, Ref<LiveStageCutinOneImage>);
  FIELD(leaderBonusCutin, Ref<LiveStageCutinOneImage>);
  FIELD(dialogCutin, Ref<LiveStageCutinDialog>);
  RECORD_END
public:
  // Skills flash up on the right alone. Before they are made ready.
  void LeaveOutLeft() { skillCutins.erase(skillCutins.begin()); }
  // The skills must outlive the live.
  Task<> InitSkillAsync(LiveStageCardModel cardModel, const SkillManager& skillManager, bool isShowingSkills, CancelToken token);
  Task<> InitDialogAsync(std::vector<const CardMaster*> unit, int32_t maxPlayableCount, CancelToken token);
  void PlaySkill(const CardMaster& card);
  void PlayDialog();
  void StopDialog();
  void DestroyDialog() {
    if (dialogCutin) dialogCutin->Host().Destroy();
  }
  bool IsPlayingDialog() const { return dialogCutin && dialogCutin->IsPlaying(); }

private:
  enum class Kind { Character, Unit, Leader };
  using Sprites = std::map<int32_t, TextureRef>;
  Kind KindOf(const CardMaster& card) const;
  Task<> CacheAsync(Kind kind, int32_t key, std::string fileName, CancelToken token);
  Task<> createDialogDataAsync(size_t index, std::vector<const CardMaster*> cards, CancelToken token);
  std::optional<DialogCharaData> createCharaData(const CharacterVoiceMaster& line, const std::string& cueSheetName);
  Task<> loadCharaNameTextureAsync(int32_t characterId, CancelToken token);

  const SkillManager* skills = nullptr;
  Sprites sprites[3];                            // by kind: of the card, the artist, the card
  std::map<int32_t, std::string> figures;        // names of the pictures, by card
  int32_t skillCount = 0, dialogQueueCount = 0;
  std::vector<SoundManager::Sheet> voices;
  std::vector<DialogData> dialogDatas;
  size_t dialogIndex = 0;
  bool isShowingSkills = false;
};

}
