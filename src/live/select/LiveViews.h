#pragma once
// What the screens before a live share: a card that glows when its type suits the song, the song in one line, and what
// leaders add.
#include "cards/CardIcon.h"
#include "live/stage/Chart.h"
#include "ui/popups/PopupBase.h"
#include "ui/skin/Icon.h"
#include "ui/skin/Theme.h"

class LiveStageIcon : public Component {
  DECLARE_COMPONENT(LiveStageIcon, Component)
  FIELD(cardIcon, Ref<CardIcon>);
  FIELD(blink, OptionalRef<Graphic>);
  RECORD_END
public:
  Task<> SetDataAsync(std::shared_ptr<const Card::UserCard> card, bool withLevel, MusicType musicType);
  void SetData(std::shared_ptr<const Card::UserCard> card, bool withLevel, MusicType musicType) {
    Forget(SetDataAsync(std::move(card), withLevel, musicType));
  }
  void OnUpdate() override;

private:
  bool isBlinking = false;
};

// The chosen song beside guests and units; the theme takes its colour.
class ChartInfoView : public Component {
  DECLARE_COMPONENT(ChartInfoView, Component)
  FIELD(jacket, Ref<RawImage>);
  FIELD(medleyJackets, std::vector<Ref<RawImage>>);            // in its place
  FIELD(name, Ref<Text>);
  FIELD(difficulty, Ref<Text>);
  FIELD(plate, Ref<Panel>);
  FIELD(typeIcon, Ref<Icon>);
  FIELD(typePlate, Ref<Panel>);
  RECORD_END
public:
  void Render(const NetworkModel::Chart& chart);
};

class LiveSkillPopupItem : public Component {
  DECLARE_COMPONENT(LiveSkillPopupItem, Component)
  FIELD(icon, Ref<LiveStageIcon>);
  FIELD(cardName, Ref<Text>);
  FIELD(skillName, Ref<Text>);
  FIELD(description, Ref<Text>);
  RECORD_END
public:
  void SetData(std::shared_ptr<const Card::UserCard> leader, MusicType musicType);
};

class LiveSkillPopup : public PopupBase<LiveSkillPopup> {
  DECLARE_COMPONENT(LiveSkillPopup, PopupBase<LiveSkillPopup>)
  FIELD(meTitle, Ref<Object>);
  FIELD(guestTitle, Ref<Object>);
  FIELD(items, std::vector<Ref<LiveSkillPopupItem>>);
  RECORD_END
public:
  using Leaders = std::vector<std::shared_ptr<Card::UserCard>>;
  static void CreateInstance(Leaders leaders, MusicType musicType, bool isMe);    // not in the tutorial

private:
  static Task<> OpenAsync(Leaders leaders, MusicType musicType, bool isMe);
};
