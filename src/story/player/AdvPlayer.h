#pragma once
// Plays a story, page by page. Whatever leads to another page (the end of this one, an answer, a line picked in the log) puts it
// into one place, where the player waits; the page before ends there and then. So there is always one page, and one end.
//
//   auto player = co_await AdvCreator::CreateAdvPlayerAsync(parent);
//   co_await player->InitializeAsync(model, true);
//   player->Play();
//   co_await model->WaitEndAsync();                           // the player may be gone then
#include "AdvPlayerMenu.h"
#include "engine/scene/graphics/Canvas.h"
#include "story/components/CharaManager.h"
#include "story/components/Choice.h"
#include "story/components/Effects.h"
#include "story/components/Movie.h"
#include "story/components/TextArea.h"
#include "story/components/Title.h"

namespace ovo::Adv {

class AdvPlayer : public Engine::Component {
  DECLARE_COMPONENT(AdvPlayer, Component)
  FIELD(advCamera, OptionalRef<Camera>);
  FIELD(over3dCanvases, std::vector<Ref<Canvas>>);
  FIELD(maskObject, Ref<Object>);                // around the story, unless it fills the screen
  FIELD(movie, Ref<Movie>);
  FIELD(charaManager, Ref<CharaManager>);
  FIELD(effect, Ref<Effect>);
  FIELD(filter, Ref<Filter>);
  FIELD(title, Ref<Title>);
  FIELD(sound, Ref<Sound>);
  FIELD(textArea, Ref<TextArea>);
  FIELD(choice, Ref<Choice>);
  FIELD(screen, Ref<Screen>);
  FIELD(menuPresenter, Ref<AdvPlayerMenuPresenter>);
  FIELD(singleSkipButton, Ref<Button>);
  FIELD(speedIcons, std::vector<Ref<Object>>);   // by mode: that it goes on by itself, or fast
  FIELD(frontButton, Ref<Button>);               // over the whole screen
  FIELD(hidableObjects, std::vector<Ref<Object>>);
  RECORD_END
public:
  Task<> InitializeAsync(std::shared_ptr<AdvPlayerModel> model, bool withDownload);
  void Play();

  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;

private:
  using NextPage = TaskSource<AdvPageJsonModel*>;
  struct Ending {
    bool didSkip = false, isInterruption = false;
  };
  Task<> PlayAsync();
  Task<> PlayPageAsync(AdvPageJsonModel& page, NextPage next);
  Task<> ShowPageAsync(AdvPageJsonModel& page);
  Task<> WaitPageEndAsync(AdvPageJsonModel& page);
  void End(Ending how);
  static Task<> FinishAsync(Ref<AdvPlayer> player, std::shared_ptr<AdvPlayerModel> model, Ending ending, int64_t secondsRead);
  static Task<> GoHomeAsync();

  void ListenToPlayer();
  void OnTap();
  void OnMenu(AdvPlayerMenuPresenter::NotifyType type);
  void ShowMode(AdvPlayMode mode);
  void SetUpSound();
  Task<> AskSkipAsync();
  Task<> AskInterruptAsync();
  Task<> ShowLogAsync();
  void RunCommand(const AdvPageJsonModel& page);

  std::shared_ptr<AdvPlayerModel> advPlayerModel;
  std::shared_ptr<AdvBgm> bgm;
  SoundManager::Sheet effects, voices;
  std::optional<NextPage> nextPage;              // none: no page is played
  std::optional<Ending> ending;
  const AdvChoiceJsonModel* answer = nullptr;    // to the question at this page's end
  double secondsRead = 0;
  bool isShowLogMenu = false, isOver = false;
  int openQuestions = 0;                         // the last page waits for their answers
};

}
