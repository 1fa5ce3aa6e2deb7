#pragma once
// The letters that idols have written to the player, on her handheld: those of one idol or all of them, newest first. A tap opens a
// letter in its place.
//
//   co_await AuraMailSelectMenu::ShowAsync(page, characterId);       // lies over the page until it is closed
#include "cards/Autograph.h"
#include "cards/Mail.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Groups.h"
#include "ui/lists/LayoutGroupListManager.h"
#include "ui/widgets/DidarovMenuBase.h"

class AuraMailListManager;
class Theme;

// Lines to write on, from the top down.
class LetterLines : public Graphic {
  DECLARE_COMPONENT(LetterLines, Graphic)
  FIELD(distance, float) = 24;
  RECORD_END
public:
  void Draw(DrawBuffer& buffer, const Placement& at, float opacity) override;
};

// One letter: its envelope, and below it what is written.
class AuraMailNode : public LayoutGroupListNode<Mail::MailModel> {
  DECLARE_COMPONENT(AuraMailNode, LayoutGroupListNode<Mail::MailModel>)
  FIELD(theme, Ref<Theme>);
  FIELD(frame, Ref<Object>);                     // all that is seen
  FIELD(envelope, Ref<Button>);
  FIELD(charImage, Ref<RawImage>);
  FIELD(newMark, Ref<Object>);
  FIELD(title, Ref<Text>);
  FIELD(recieveTime, Ref<Text>);
  FIELD(closed, Ref<CanvasGroup>);               // how it begins, and that there is more
  FIELD(preBody, Ref<Text>);
  FIELD(opened, Ref<CanvasGroup>);
  FIELD(body, Ref<Text>);
  FIELD(autograph, Ref<Autograph>);
  FIELD(profileButton, Ref<Button>);
  FIELD(liveButton, Ref<Button>);
  RECORD_END
public:
  static constexpr float BodyTextSingleRowHeight = 24, InfoTotalHeight = 230;
  static constexpr size_t MaxPreStringLength = 38;
  static std::string BeginningOf(std::string_view body);
  void OnCreate() override;
  void SetData(const Mail::MailModel& mail, int dataId) override;
  float ExtraHeight() const;                     // that an open letter takes
  Object& Frame() const { return *frame; }

private:
  Task<> TapAsync();
  Task<> TurnAsync(bool open);
  Task<> SignAsync();
  AuraMailListManager& List() const { return *GetAbove<AuraMailListManager>(); }
  const Mail::MailModel* mail = nullptr;
  bool isOpen = false;
  Task<> turning;
};

// Whose letters are shown: all of them, or an idol's.
class AuraMailMenuNode : public Component {
  DECLARE_COMPONENT(AuraMailMenuNode, Component)
public:
  FIELD(button, Ref<Button>);
private:
  FIELD(theme, Ref<Theme>);
  FIELD(frame, Ref<Object>);
  FIELD(icon, Ref<RawImage>);
  FIELD(sign, Ref<Object>);                      // of all, in place of a face
  FIELD(badge, Ref<Object>);                     // there are unread ones
  FIELD(newMailNum, Ref<Text>);
  RECORD_END
public:
  int64_t CharacterId = 0;                       // 0: all
  void Initialize(int64_t characterId);
  void UpdateNewMailNum(int64_t count);
  Object& Frame() const { return *frame; }
};

class AuraMailListManager : public VerticalListManager<AuraMailNode, const Mail::MailModel> {
  DECLARE_COMPONENT(AuraMailListManager, VerticalListManager<AuraMailNode, const Mail::MailModel>)
  FIELD(menuButton, Ref<Button>);                // from one list to the other
  FIELD(mailHeader, Ref<Text>);
  FIELD(photo, Ref<RawImage>);                   // of who wrote, or wrote last
  FIELD(writer, Ref<RawImage>);                  // she at her desk, seen below a short list
  FIELD(mailPage, Ref<CanvasGroup>);
  FIELD(menuPage, Ref<CanvasGroup>);
  FIELD(menuNodeBase, Ref<AuraMailMenuNode>);
  RECORD_END
public:
  void OnCreate() override;
  // Of an idol who has not written yet, the way to the letters of the others.
  void SetData(Items mails, int64_t characterId);
  Task<> ShowAsync();                            // the current list comes in, one entry after the other
  Task<> HideAsync();
  void UpdateMailStatus();                       // something was read
  void ChangeContentHeight();
  void BringIntoView(const Object& node);

private:
  void MakeMenu();
  void Select(int64_t characterId);              // 0: all
  Task<> ToggleAsync();
  std::vector<Ref<Object>> Entries() const;      // of the current list, as far as they are seen
  CanvasGroup& Page() const { return isShowMenu ? *menuPage : *mailPage; }
  Items mails;
  std::vector<Ref<AuraMailMenuNode>> menuNodeList;
  bool isShowMenu = false;
};

class AuraMailSelectMenu : public DidarovMenuBase {
  DECLARE_COMPONENT(AuraMailSelectMenu, DidarovMenuBase)
  FIELD(time, Ref<Text>);
  FIELD(listManager, Ref<AuraMailListManager>);
  RECORD_END
public:
  static Task<> ShowAsync(Ref<Object> page, int64_t characterId);
  void OnCreate() override { Forget(TellTimeAsync()); }

protected:
  Task<> EnterAsync() override { return listManager->ShowAsync(); }
  Task<> LeaveAsync() override { return listManager->HideAsync(); }

private:
  Task<> TellTimeAsync();
};
