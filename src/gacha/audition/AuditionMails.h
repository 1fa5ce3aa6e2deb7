#pragma once
// Each idol of an audition has sent a letter. The letters of a group of eleven fly in and wait in a row; then one after the
// other comes forward. What its colour says may be too little: then it rises before it opens.
#include "engine/anim/Clip.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/core/Random.h"
#include "gacha/GachaResultModel.h"
#include "ui/widgets/Tweeners.h"

namespace ovo::Gacha {

// As what a letter comes, and what it rises to before it opens; the next step stands last.
struct Disguise {
  Rarity shown;
  std::vector<Rarity> raises;
};
Disguise DisguiseOf(Rarity rarity, Rarity lowest, Random& chance);

class ZenithAuditionMailBase : public Engine::Component {
  ABSTRACT_COMPONENT(ZenithAuditionMailBase, Engine::Component)
protected:
  FIELD(mailImage, Ref<Graphic>);
  FIELD(seal, Ref<Graphic>);
  FIELD(backFlare, Ref<TweenerAlpha>);
  FIELD(backFlareImage, Ref<Graphic>);
  FIELD(kirakiraParticle, Ref<ParticleSystem>);
  RECORD_END
public:
  ::Rarity Rarity() const { return rarity; }
  void SetRarity(::Rarity value);
  Color SealColor() const { return seal->GetColor(); }           // of her group
  void Transfer(Object& object, Vec2 position, float scale, float degrees, float seconds, Ease ease);
  void fadeoutBackFlare();

protected:
  ::Rarity rarity = ::Rarity::None;
};

// One that waits in its row, and shows whom it brought once it was read.
class ZenithAuditionOrderedMail : public ZenithAuditionMailBase {
  DECLARE_COMPONENT(ZenithAuditionOrderedMail, ZenithAuditionMailBase)
  FIELD(mailCharacterCardImage, Ref<CardImage>);
  FIELD(mailAlpha, Ref<TweenerAlpha>);
  FIELD(body, Ref<Object>);                     // it leans while all lie in their arcs
  RECORD_END
public:
  std::vector<::Rarity> RaiseStack;
  void Initialized(const GachaResultGetCardModel& card, bool ignoreRaising);
  Task<> PlayOrderAnimation(Vec2 targetPos, Vec2 centerPos, float lean, float size);
  void SetCharacterImage(const GachaResultGetCardModel& card);

private:
  void SetAndStartParticle();
};

// The one that has come forward.
class ZenithAuditionWaitingMail : public ZenithAuditionMailBase {
  DECLARE_COMPONENT(ZenithAuditionWaitingMail, ZenithAuditionMailBase)
  FIELD(mail, Ref<Object>);
  FIELD(flare, Ref<Graphic>);
  FIELD(circle, Ref<Object>);
  FIELD(raiseGold, Ref<Object>);
  FIELD(raisePlatinum, Ref<Object>);
  FIELD(trembling, Ref<ClipPlayer>);            // before it rises
  RECORD_END
public:
  static constexpr float InAnimationTime = 0.5f;
  void Initialize(::Rarity value, Color sealColor);
  Task<> PlayRaiseAnimation(::Rarity value);
  Task<> PlayOpenAnimation();

private:
  void ShowRarity(::Rarity value);
};

class ZenithAuditionMailAnimationManager : public Engine::Component {
  DECLARE_COMPONENT(ZenithAuditionMailAnimationManager, Engine::Component)
  FIELD(root, Ref<Object>);
  FIELD(fade, Ref<TweenerAlpha>);
  FIELD(orderMailBase, Ref<ZenithAuditionOrderedMail>);
  FIELD(mailOrderingTop, Ref<Object>);
  FIELD(mailOrderingBottom, Ref<Object>);
  FIELD(orderedMailPositions, Ref<Object>);     // the places of the row in which they wait
  FIELD(waitingMailBase, Ref<ZenithAuditionWaitingMail>);
  FIELD(mailGetMessageObject, Ref<Object>);
  FIELD(openButton, Ref<Button>);
  FIELD(autoButton, Ref<Button>);
  FIELD(autoAnimation, Ref<Object>);
  FIELD(tapToOpen, Ref<Object>);
  RECORD_END
public:
  static constexpr float FadeInDuration = 0.5f, FadeOutDuration = 0.3f;
  static constexpr float MoveCenterDuration = 0.5f, WaitCenterDuration = 0.6f, MoveTargetDuration = 0.4f;
  using Cards = std::span<const GachaResultGetCardModel>;

  void Initialize();
  bool IsAuto() const { return isAuto; }        // letters open and idols pass by themselves
  void SetActive(bool active);
  Task<> PlayOrderAnimation(Cards cards, bool isLastGroup, int group, bool ignoreRaising);
  // `isHush`: what comes next begins in the dark.
  Task<> PlayOpenAnimation(GachaResultGetCardModel card, size_t index, bool isHush);
  void SetMailCharacterImage(const GachaResultGetCardModel& card, size_t index);

private:
  void MakeRowPositions(int count);
  void Cover(Color color, float from, float to, float seconds);
  std::vector<Ref<Object>> mailOrderingPositions;
  std::vector<Ref<ZenithAuditionOrderedMail>> mails;    // of all groups
  bool isAuto = false, isTapped = false;
};

}
