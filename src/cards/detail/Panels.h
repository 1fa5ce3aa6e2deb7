/*
 * Declares the sheets and the small views they are made of. The owner hands a model to
 * UpdatePanel, and the sheet passes parts of it down through SetView, Render or SetGauge. The
 * views keep little between updates: the idol page its picture task, the potential node the
 * contents its buttons refer to. Buttons that are public get no handler from these classes, so
 * whoever owns the sheet has to subscribe to them. Ref fields are used without a test, so the
 * layout must supply them.
 */
#pragma once
// The sheets beside the picture: of a card that somebody has, and of one that is owned as a count; and the page of its idol.
#include "CardDetailModels.h"
#include "GrowthViews.h"
#include "SkillInfoView.h"
#include "cards/CardIcon.h"
#include "device/characters/LivingIdol.h"
#include "idols/characters/AuraStatusPanel.h"
#include "player/RewardIcon.h"
#include "ui/widgets/LoopTexts.h"

namespace Popup::CardDetail {

// Common part of the two card sheets. The idol's page is not derived from it, as it shows a
// character and has no profile button.
class CardDetailPopupPanelBase : public Component {
  ABSTRACT_COMPONENT(CardDetailPopupPanelBase, Component)
public:
  // Public for the owner's handler; StatusPanelView also disables it for an NFT card.
  FIELD(profileCardButton, Ref<Button>);
private:
  FIELD(cardNameText, Ref<LoopRichText>);
  FIELD(messageText, Ref<Text>);                // what she says
  FIELD(profileCardButtonText, Ref<Text>);
  RECORD_END
public:
  // An override must call this first and make its corrections afterwards, since it sets the
  // profile button anew each time.
  virtual void UpdatePanel(const CardDetailPopupModel& model);
};

// ---- a stock card

class StockCardPanelView : public CardDetailPopupPanelBase {
  // Uses the card's master data and a config text only. The rarity is drawn without a star, as no
  // level or state of a single card is shown here.
  DECLARE_COMPONENT(StockCardPanelView, CardDetailPopupPanelBase)
  FIELD(rarity, Ref<RarityMark>);
  FIELD(rarityText, Ref<Text>);
  FIELD(mainType, Ref<CardTypeMark>);
  FIELD(mainTypeNameText, Ref<Text>);
  FIELD(descriptionText, Ref<Text>);
  RECORD_END
public:
  void UpdatePanel(const CardDetailPopupModel& model) override;
};

// ---- the idol on it

class CardDetailPopupAuraPanelView : public Component {
  DECLARE_COMPONENT(CardDetailPopupAuraPanelView, Component)
public:
  FIELD(auraStatusPanel, Ref<AuraStatusPanel>);
  // Can be tapped only while the model allows a change of scene.
  FIELD(characterDetailButton, Ref<Button>);
private:
  FIELD(characterName, Ref<Text>);
  FIELD(charaImage, Ref<LivingIdol>);
  RECORD_END
public:
  // Leaves everything as it is when the card has no character or the character no aura.
  void UpdatePanel(const CardDetailPopupModel& model);

private:
  // Runs on after UpdatePanel has returned, so the texts are there before the picture.
  Task<> ShowPictureAsync(const CharacterMaster& character);
  Task<> picture;                               // the latest one alone is shown
};

// ---- any other

class CardDetailSubTypeIconView : public Component {
  DECLARE_COMPONENT(CardDetailSubTypeIconView, Component)
  FIELD(typeIcon, Ref<CardTypeMark>);
  // Lies over the type until the sub type is released; the type itself is set in either case.
  FIELD(lockCover, Ref<Object>);
  RECORD_END
public:
  void Render(const SubTypeModel& subType);
};

class StatusPanelBaseParametersView : public Component {
  // Attack and health come from the model and not from the card's parameters, because the model
  // takes the aura switch into account.
  DECLARE_COMPONENT(StatusPanelBaseParametersView, Component)
  FIELD(rarity, Ref<RarityMark>);
  FIELD(rarityText, Ref<Text>);
  FIELD(currentLvText, Ref<Text>);
  FIELD(maxLvText, Ref<Text>);
  FIELD(lvGauge, Ref<FillAmountGauge>);
  FIELD(atkText, Ref<Text>);
  FIELD(hpText, Ref<Text>);
  FIELD(mainTypeIcon, Ref<CardTypeMark>);
  FIELD(mainTypeNameText, Ref<Text>);
  // Their number in the layout is the most that can be shown.
  FIELD(subTypeIcons, std::vector<Ref<CardDetailSubTypeIconView>>);
  // Stands in for the icons when the list is empty.
  FIELD(noSubTypeObj, Ref<Object>);
  RECORD_END
public:
  void SetView(const CardDetailPopupModel& model);
};

// One gauge of intimacy, with what it brings when it is full.
class IntimateHeartWithRewardItem : public Component {
  DECLARE_COMPONENT(IntimateHeartWithRewardItem, Component)
  FIELD(gaugeBar, Ref<FillAmountGauge>);
  // Either this or maxObj is visible, never both.
  FIELD(rewardBalloon, Ref<Object>);
  FIELD(rewardIcon, Ref<RewardIconWithAmount>);
  FIELD(maxObj, Ref<Object>);
  RECORD_END
public:
  // The value is compared with the maximum of the master row, which also names the reward.
  void SetGauge(int64_t currentValue, const IntimateGaugeMaster& gauge);
};

class StatusPanelIntimateView : public Component {
  DECLARE_COMPONENT(StatusPanelIntimateView, Component)
  FIELD(hearts, std::vector<Ref<IntimateHeartWithRewardItem>>);              // inferior, superior
  // Current and greatest value in one text, such as "30/120".
  FIELD(intimateValue, Ref<Text>);
  RECORD_END
public:
  void SetView(const ovo::Idol::IntimateModel& intimate);
};

class StatusPanelItemProduceNode : public Component {
  // Shows a potential gauge for each content of the card and hides itself when there is none.
  DECLARE_COMPONENT(StatusPanelItemProduceNode, Component)
  FIELD(gauges, std::vector<Ref<ovo::Idol::PotentialGaugeView>>);
  RECORD_END
public:
  // Publishes the content behind the tapped gauge. It completes when the component is destroyed,
  // so subscribers get an end.
  Subject<const CardPotentialContentMaster*> OnTapPotentialDetailButton;
  void OnCreate() override;
  void OnDestroy() override { OnTapPotentialDetailButton.Complete(); }
  void SetView(const OneCardModel& card);

private:
  // Parallel to gauges: shown[i] is what gauges[i] displays. The pointers are not owned here.
  std::vector<const CardPotentialContentMaster*> shown;
};

class StatusPanelView : public CardDetailPopupPanelBase {
  // The full sheet. Its update runs from the base through the values and skills to the buttons,
  // and ends with growth, which is cut short for cards that have none.
  DECLARE_COMPONENT(StatusPanelView, CardDetailPopupPanelBase)
public:
  FIELD(protectionButton, Ref<Button>);         // the lock
  FIELD(switchSurfaceButton, Ref<Button>);
  FIELD(lessonButton, Ref<Button>);
  FIELD(auraSwitchButton, Ref<Button>);
  FIELD(skillInfoView, Ref<ovo::Idol::IdolSelectCardSkillInfoView>);
  // Public so that the owner can reach OnTapPotentialDetailButton.
  FIELD(itemProduce, Ref<StatusPanelItemProduceNode>);
  FIELD(scroll, Ref<ScrollView>);
private:
  FIELD(switchSurfaceLockedButton, Ref<Button>);               // over the other one
  FIELD(auraSwitchButtonText, Ref<Text>);
  FIELD(acquiredStateView, Ref<ovo::CardAcquiredStateView>);
  FIELD(baseStatus, Ref<StatusPanelBaseParametersView>);
  FIELD(intimate, Ref<StatusPanelIntimateView>);
  FIELD(idolSparkle, Ref<Object>);
  FIELD(currentAdditionalLevelLimitText, Ref<Text>);
  FIELD(maxAdditionalLevelLimitText, Ref<Text>);
  FIELD(sparkleInfoView, Ref<ovo::Idol::SparkleInfoView>);
  // The active flags of its children decide how much room the text gets, so a button added here
  // counts without further code.
  FIELD(actions, Ref<Object>);                  // all buttons below
  FIELD(fade, Ref<Object>);                     // between them and the text
  RECORD_END
public:
  void OnCreate() override;
  void UpdatePanel(const CardDetailPopupModel& model) override;

private:
  // Expects the base update to have run, because the profile button counts among the actions.
  void UpdateButtons(const CardDetailPopupModel& model);
  // Hides the parts that do not apply before filling the others.
  void UpdateGrowth(const OneCardModel& card);
};

}
