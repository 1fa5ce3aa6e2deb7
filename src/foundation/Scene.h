#pragma once
// Every screen of the game by name: the name is that of its layout. What one scene tells the next travels in a parameter.
#include "Basics.h"

// Their numbers are sent and stored: gaps stay gaps.
ENUMERATION(Scene, int32_t, None = 0, Friend = 1, UnitEdit = 2, Present = 3, Item = 4, LiveStageMain = 5, Map = 6, Option = 7, Credit = 8,
  Dress = 9, BirthdayCampaign = 10, Shop = 11, CoinPurchase = 12, PrizeShop = 13, DressShop = 14, PlayerInfo = 15, Honor = 17,
  BattleLog = 18, PreBossBattle = 19, BattleResult = 20, SongSelect = 23, GuestSelect = 24, LiveStageUnitSelect = 25, LiveResult = 26,
  LiveStageUnitEdit = 27, EventBoxGacha = 29, ScoutCaravan = 30, ZenithAudition = 31, GachaResult = 32, EventBoxGachaResult = 33,
  PvpTop = 34, PvpUnitSelect = 35, PvpPreLive = 36, PvpResult = 37, ParadeMatchEntry = 38, ParadeMatchTeamSelect = 39, ParadeMatchTop = 40,
  ParadeMatchUnit = 41, ParadeMatchAttackSelect = 42, ParadeMatchBattle = 43, ParadeMatchBattleAnimation = 44, ParadeMatchBattleResult = 45,
  GalaliveTop = 46, Gacha = 49, Mission = 50, PrivateLessonGame01 = 51, PrivateLessonGame02 = 52, PrivateLessonGame03 = 53,
  PrivateLessonGame04 = 54, PrivateLessonGame05 = 55, PrivateLessonGameSelectChar = 56, PrivateLessonGameMenu = 57,
  PrivateLessonGameTest = 58, PrivateLessonResult = 59, AuraHome = 60, CharacterSelect = 61, CharacterDetail = 62, Download = 63,
  LoginBonus = 64, EpisodeTop = 65, Episode = 66, Title = 67, MyPage = 68, Battle = 69, LiveStage = 70, Tutorial = 71, LiveBattle = 72,
  JackTop = 73, JackCharacterSelect = 74, JackMap = 75, JackBattlePreparation = 76, JackBattleResult = 77, ScoutSelect = 78,
  ScoutBoard = 79, RaidTop = 80, RaidBossList = 81, RaidBattleDetail = 82, LiveFestaTop = 83, EpliveTop = 84, EpliveEpisode = 85,
  MedleyTop = 86, MedleyUnitEdit = 87, MedleySongConfirm = 88, MedleyUnitConfirm = 89, GalamedleyTop = 90, EventAward = 92,
  CoopLiveTop = 93, CoopLiveWaitingMember = 94, CoopLiveDifficultySelect = 95, CoopLiveUnitSelect = 96, CoopLiveResult = 97, CardAdmin = 98,
  BattleStageSelect = 99, Ornament = 101, ShopTop = 102, QstLiveTop = 103, VsliveTop = 104, VsliveWaitingMember = 105,
  VsliveMusicAndDifficultySelect = 106, VsliveUnitSelect = 107, VslivePreparingBattle = 108, VsliveFinish = 109, Adv = 110, IdolAdmin = 111,
  IdolSelect = 112, LessonSelect = 113, IdolMove = 114, IdolSell = 115, Home = 116, HomeCustom = 117, DmgracePreBattle = 118,
  DmgraceTop = 119, GiftHall = 120)

// Overlays over the current scene.
ENUMERATION(SubScene, int32_t, None = 0, Map = 1, TemplateLikeDownload = 2)

namespace SceneExtension {
// Whether the player may come back to the scene after leaving it.
bool CanBack(Scene scene);
}

// What a scene is given when it is loaded. A parameter is a record, so that the server can name one in a jump command:
//
//   struct GachaLoadParameter : ISceneLoadParameter {
//     LOAD_PARAMETER(GachaLoadParameter, ISceneLoadParameter)
//     FIELD(FirstSelectGachaId, int64_t) = 0;
//     RECORD_END
//   };
struct ISceneLoadParameter {
  static constexpr std::string_view recordName = "ISceneLoadParameter";
  using Self = ISceneLoadParameter;
  using BaseRecord = NoBase;
  static constexpr int recordEnd = 0;
  virtual ~ISceneLoadParameter() = default;
};
using SceneParameter = std::shared_ptr<ISceneLoadParameter>;

struct SceneLoadOptions {
  bool discardParam = false;     // coming back to the present scene gives it no parameter
  bool forceReload = false;      // also when it is the current one
  bool includeBack = true;       // the present scene is remembered
};

// The parameter types by their full names, parts separated by points.
struct LoadParameterType {
  std::string name;
  SceneParameter (*read)(std::string_view json);      // none when the text says nothing; JsonError when it does not fit
  static const LoadParameterType* Find(std::string_view name);

  struct Registration {
    explicit Registration(LoadParameterType (*describe)());
  };
  template<class T> static LoadParameterType Describe() {
    return {std::string(Detail::PlainName<T>()), [](std::string_view json) -> SceneParameter {
              auto made = std::make_shared<T>();
              return ReadFields(json, TypeOf<T>(), made.get()) ? made : nullptr;
            }};
  }

private:
  static bool ReadFields(std::string_view json, const TypeInfo& type, void* parameter);
};

#define LOAD_PARAMETER(Type, Base)                                                                                                         \
  RECORD(Type, Base)                                                                                                                       \
  static inline const ::LoadParameterType::Registration registration{&::LoadParameterType::Describe<Type>};

// What an overlay hands back when it closes.
struct ISubSceneUnloadParameter {
  virtual ~ISubSceneUnloadParameter() = default;
};
using SubSceneResult = std::shared_ptr<ISubSceneUnloadParameter>;

// Whether the scene's first request offers to try again when there is no connection.
struct RetryableSceneLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(RetryableSceneLoadParameter, ISceneLoadParameter)
  FIELD(CanRetry, bool) = false;
  RECORD_END
  RetryableSceneLoadParameter() = default;
  explicit RetryableSceneLoadParameter(bool canRetry) : CanRetry(canRetry) {}
};
