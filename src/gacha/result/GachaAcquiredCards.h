#pragma once
// The cards of a draw: up to four in a row, up to eleven in two, more in two rows that scroll. They fly in one after the other.
#include "cards/CardImage.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/scene/ui/ScrollView.h"
#include "gacha/GachaResultModel.h"
#include "player/RewardIcon.h"
#include "ui/widgets/Tweeners.h"

namespace ovo::Gacha {

class GachaResultCard : public Engine::Component {
  DECLARE_COMPONENT(GachaResultCard, Engine::Component)
  FIELD(nodeButton, Ref<Button>);
  FIELD(cardImage, Ref<CardImage>);
  FIELD(newIcon, Ref<Object>);
  FIELD(soldIcon, Ref<Object>);
  FIELD(reflectImage, Ref<Object>);
  FIELD(particle, Ref<ParticleSystem>);
  FIELD(frameImage, Ref<Panel>);
  FIELD(flareImage, Ref<Panel>);
  FIELD(circleImage, Ref<Graphic>);
  FIELD(tween, Ref<TweenerScale>);
  FIELD(appearing, Ref<TweenerAlpha>);          // along with it
  RECORD_END
public:
  static constexpr int InScreenCardNum = 12;    // the ones after it are there at once
  void SetData(const GachaResultGetCardModel& cardInfo, int index);
  Stream<> OnTap();                             // or held
  Task<> PlayTweenAsync();
  void Glow();

private:
  Rarity rarity = Rarity::None;
  bool isNew = false, isSold = false, isThere = false;
};

class GachaAcquiredCardsScrollList : public Engine::Component {
  DECLARE_COMPONENT(GachaAcquiredCardsScrollList, Engine::Component)
  FIELD(cardBase, Ref<GachaResultCard>);
  FIELD(upperCardContainer, Ref<Object>);
  FIELD(centerCardContainer, Ref<Object>);
  FIELD(lowerCardContainer, Ref<Object>);
  FIELD(scrollRect, Ref<ScrollView>);
  FIELD(scrollBarTween, Ref<TweenerAlpha>);
  FIELD(arrowLeft, Ref<Object>);
  FIELD(arrowRight, Ref<Object>);
  RECORD_END
public:
  static constexpr int OneLineLayoutCardsNum = 4, TwoLineLayoutCardsNum = 11, AfterCardAnimationWaitTimeMs = 300;
  void Initialize(const std::vector<GachaResultGetCardModel>& getCards);
  float RowsWidth() const { return upperCardContainer->IsActiveSelf() ? scrollRect->content->Size().x : 0; }        // 0: a single line
  Task<> PlayCardAnimationAsync();              // nothing can be touched meanwhile

private:
  std::vector<Ref<GachaResultCard>> resultCards;
  bool hasRareCard = false;
};

// What came besides the cards.
class GachaAcquiredFreebiesView : public Engine::Component {
  DECLARE_COMPONENT(GachaAcquiredFreebiesView, Engine::Component)
  FIELD(rewardItemContainer, Ref<Object>);
  FIELD(rewardItemBase, TemplateName) = { "Reward/IconWithAmount" };
  FIELD(scrollRect, Ref<ScrollView>);
  FIELD(arrow, Ref<Object>);
  RECORD_END
public:
  Task<> RenderAsync(std::vector<::RewardData> acquiredFreebiesList);
};

}
