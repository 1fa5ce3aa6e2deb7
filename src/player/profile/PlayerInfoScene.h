/*
 * Lays out the types of the profile: the scene, the panel with its pages, and the popup in which
 * players choose what others may see. The scene gets a PlayerInfoModel from the server and passes
 * it to the panel, which passes it to each page and then covers the hidden parts. Pages hold a Ref
 * back to the panel, so that it can light the right dot when one of them is picked up. A tap on a
 * card of the unit goes through the card's Subject to the page, which opens the details.
 */
#pragma once
// A player's profile: her idol, and beside her the pages to leaf through.
//
//   SceneManager::Instance().LoadScene(Scene::PlayerInfo, std::make_shared<PlayerInfoLoadParameter>(userId));       // without: her own
#include "PlayerInfoModel.h"
#include "cards/CardIcon.h"
#include "device/characters/LivingIdol.h"
#include "device/options/OptionItems.h"
#include "foundation/Buttons.h"
#include "foundation/SceneBase.h"
#include "friends/CommentButton.h"
#include "friends/FriendRelationButton.h"
#include "live/log/LiveLogMenu.h"
#include "live/rating/TotalRateView.h"
#include "player/HonorIcon.h"
#include "ui/lists/Carousel.h"
#include "ui/popups/PopupBase.h"

namespace Profile {

class PlayerInfoPanel;

class PlayerInfoPage : public CarouselNode {
  ABSTRACT_COMPONENT(PlayerInfoPage, CarouselNode)
  RECORD_END
public:
  // The panel calls it for each page before the carousel gets them. A page has to set panel here,
  // as Pickup reaches the panel through it.
  virtual void Initialize(const PlayerInfoModel& model, PlayerInfoPanel& panel) = 0;
  void Pickup() override;

protected:
  Ref<PlayerInfoPanel> panel;
};

// ---- who she is

class PlayerStatusHonorIcon : public Component {
  DECLARE_COMPONENT(PlayerStatusHonorIcon, Component)
  FIELD(icon, Ref<HonorIcon>);
  FIELD(emptyImage, Ref<Object>);
  FIELD(changeButton, Ref<Button>);
  RECORD_END
public:
  void SetData(const NetworkModel::HonorRewardInfoNetworkModel* honor, bool isMe, int index);
};

class PlayerStatusNode : public PlayerInfoPage {
  DECLARE_COMPONENT(PlayerStatusNode, PlayerInfoPage)
  FIELD(typeMark, Ref<CardTypeMark>);
  FIELD(nameText, Ref<Text>);
  FIELD(nameButton, Ref<Engine::Button>);
  FIELD(commentText, Ref<Text>);
  FIELD(commentButton, Ref<Engine::Button>);
  FIELD(lastLoginText, Ref<Text>);
  FIELD(relation, Ref<Object>);
  FIELD(relationText, Ref<Text>);
  FIELD(others, Ref<Object>);                   // what can be done with somebody else
  FIELD(relationButton, Ref<FriendRelationButton>);
  FIELD(greetingButton, Ref<CommentButton>);
  FIELD(honors, std::vector<Ref<PlayerStatusHonorIcon>>);
  FIELD(levelText, Ref<Text>);
  FIELD(nextExpTitle, Ref<Text>);
  FIELD(nextExpText, Ref<Text>);
  FIELD(auraLevelText, Ref<Text>);
  FIELD(auraNextExpText, Ref<Text>);
  FIELD(friendText, Ref<Text>);
  FIELD(friendButton, Ref<Engine::Button>);
  FIELD(codeText, Ref<Text>);
  FIELD(copyButton, Ref<Engine::Button>);
  RECORD_END
public:
  static constexpr int MaxCommentLength = 30;
  void Initialize(const PlayerInfoModel& model, PlayerInfoPanel& panel) override;

private:
  void ShowRelation(RelationType type);
  void ShowLevel(const PlayerInfoModel& model);
  void EditComment(std::string comment);
  void ConfirmComment(std::string comment);
  // The text comes by value, since a coroutine may still run after its caller has returned and a
  // reference could then point at nothing.
  Task<> SendCommentAsync(std::string comment);
  Task<> SendNameAsync(std::string name);
};

// ---- with whom she sings

class PlayerUnitCard : public Component {
  DECLARE_COMPONENT(PlayerUnitCard, Component)
  FIELD(icon, Ref<CardIcon>);
  FIELD(button, Ref<Engine::Button>);
  FIELD(longTap, Ref<LongTapController>);
  RECORD_END
public:
  // Carries no place; the page binds the number of each card when it subscribes.
  Subject<> OnTapped;                           // or held
  void SetData(std::shared_ptr<Card::UserCard> card);
  void OnCreate() override;
  void OnDestroy() override { OnTapped.Complete(); }
};

class PlayerAppealUnitNode : public PlayerInfoPage {
  DECLARE_COMPONENT(PlayerAppealUnitNode, PlayerInfoPage)
  FIELD(unitNameText, Ref<Text>);
  FIELD(cards, std::vector<Ref<PlayerUnitCard>>);
  FIELD(groupAttackTexts, std::vector<Ref<Text>>);             // from group 1
  FIELD(attackText, Ref<Text>);
  FIELD(hpText, Ref<Text>);
  FIELD(leaderSkillButton, Ref<Engine::Button>);
  FIELD(medleyUnitButton, Ref<Engine::Button>);                // of others, while an event has medleys
  RECORD_END
public:
  void Initialize(const PlayerInfoModel& model, PlayerInfoPanel& panel) override;

private:
  void ShowDetail(size_t place);
  // As long as cards, with the same index; ShowDetail closes the gaps for the popup and keeps the
  // way back.
  std::vector<std::shared_ptr<Card::UserCard>> members;        // by place, none where nobody stands
};

// ---- what she has reached

class PlayerRecordNode : public PlayerInfoPage {
  DECLARE_COMPONENT(PlayerRecordNode, PlayerInfoPage)
  FIELD(totalRate, Ref<LiveStage::TotalRateView>);
  FIELD(songCountText, Ref<Text>);
  // Index 0 belongs to Difficulty 1, index 1 to 2, and so on.
  FIELD(records, std::vector<Ref<LiveStageRecordPresenter>>);  // from the easiest difficulty
  FIELD(replay, Ref<LiveLogNodeBase>);
  FIELD(replayButton, Ref<Engine::Button>);
  RECORD_END
public:
  void Initialize(const PlayerInfoModel& model, PlayerInfoPanel& panel) override;
};

class PlayerOtherAchievementView : public Component {
  DECLARE_COMPONENT(PlayerOtherAchievementView, Component)
  FIELD(currentText, Ref<Text>);
  // Optional: without it only the count is written.
  FIELD(maxText, OptionalRef<Text>);
  RECORD_END
public:
  void Render(const PlayerOtherAchievementModel& model);
};

class PlayerOtherAchievementNode : public PlayerInfoPage {
  DECLARE_COMPONENT(PlayerOtherAchievementNode, PlayerInfoPage)
  using Views = OrderedMap<OtherAchieveType, Ref<PlayerOtherAchievementView>>;
  // The key picks which pair of numbers the view gets, so a kind without an entry here is not
  // drawn.
  FIELD(views, Views);
  RECORD_END
public:
  void Initialize(const PlayerInfoModel& model, PlayerInfoPanel& panel) override;
};

// ---- the whole

// What is seen of one thing that can be kept secret.
struct HideTarget {
  // Texts stay and get the message, in the colour that they had before the pages were filled;
  // objects are switched off.
  RECORD(HideTarget, NoBase)
  FIELD(texts, std::vector<Ref<Text>>);         // say so instead
  FIELD(objects, std::vector<Ref<Object>>);
  RECORD_END
};

class PlayerInfoPanel : public Component {
  DECLARE_COMPONENT(PlayerInfoPanel, Component)
  FIELD(carousel, Ref<Carousel>);
  FIELD(pages, std::vector<Ref<PlayerInfoPage>>);
  FIELD(dots, std::vector<Ref<Object>>);        // one for each, lit while it is seen
  FIELD(arrowLeft, Ref<Button>);
  FIELD(arrowRight, Ref<Button>);
  // Matched by index, up to the shorter of the two lists. Another order would cover the wrong part
  // and leave the secret one in view.
  FIELD(hideTargets, std::vector<HideTarget>);  // in the order of PlayerInfoHideFlag
  RECORD_END
public:
  void Initialize(const PlayerInfoModel& model, LiveLogMenu& menu);
  void ShowPlace(const PlayerInfoPage& page);
  // Set before the pages are initialized, as the record page takes it from here.
  Ref<LiveLogMenu> ReplayMenu;                  // of the scene
};

class PlayerInfoScene : public SceneBase {
  DECLARE_COMPONENT(PlayerInfoScene, SceneBase)
  FIELD(titleText, Ref<Text>);
  FIELD(idol, Ref<LivingIdol>);
  FIELD(panel, Ref<PlayerInfoPanel>);
  FIELD(replayMenu, Ref<LiveLogMenu>);
  FIELD(idolButton, Ref<Button>);
  FIELD(hideButton, Ref<Button>);
  FIELD(favoriteButton, Ref<Button>);
  FIELD(favoriteMark, Ref<Object>);
  FIELD(relationButton, Ref<FriendRelationButton>);
  FIELD(playerOnly, std::vector<Ref<Object>>);  // on one's own profile
  RECORD_END

protected:
  Task<> LoadAsync() override;
  BackgroundId backgroundId() const override { return BackgroundId::Office; }
  bool hasCover() const override { return true; }
  // Until the reply is there, model is empty and no help page is named.
  HelpPopupId firstViewId() const override { return model && model->IsMyStatus ? HelpPopupId::HelpPopupPlayerInfo : HelpPopupId::None; }

private:
  Task<> ShowIdolAsync(int64_t cardId);
  Task<> ChangeIdolAsync();
  Task<> HideAsync();
  Task<> SetFavoriteAsync();
  void ShowFavorite(RelationType relation, bool isFavorite);     // who is no friend is none
  // Empty until LoadAsync has its answer; the buttons are bound only after that, so what they
  // start may use it without asking.
  std::optional<PlayerInfoModel> model;
};

// Its value: the new flags, or CancelValue.
class PlayerInfoHideSettingPopup : public ValuePopupBase<PlayerInfoHideSettingPopup, int32_t> {
  DECLARE_COMPONENT(PlayerInfoHideSettingPopup, ValuePopupBase<PlayerInfoHideSettingPopup, int32_t>)
  FIELD(switches, std::vector<Ref<OptionItemOnOff>>);          // in the order of PlayerInfoHideFlag
  FIELD(okButton, Ref<Button>);
  RECORD_END
public:
  // No set of flags can be -1: they are single bits from 1 to 256, together 511 at most.
  static constexpr int32_t CancelValue = -1;
  void Initialize(int32_t hideFlag);

protected:
  int32_t cancelValue() const override { return CancelValue; }

private:
  // Starts from 0, so only bits that have a switch are kept.
  Task<> SaveAsync();
};

}
