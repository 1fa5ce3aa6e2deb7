#pragma once
// What the player sees while the game downloads: the idols, one by one or in a list, and how far it is.
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "ui/skin/Theme.h"
#include "ui/widgets/HyphenationJpn.h"
#include "ui/widgets/Panels.h"

ENUMERATION(DownloadPageType, int32_t, CharacterDetail = 0, CharacterList = 1)

class DownloadViewModel {
public:
  static constexpr int FirstCharaDetailIndex = 59;         // beyond the last page: the first
  explicit DownloadViewModel(DownloadPageType firstDisplayPageType) { UpdatePageType(firstDisplayPageType, FirstCharaDetailIndex); }
  void UpdatePageType(DownloadPageType type, std::optional<int> index = {});

  DownloadPageType CurrentPageType = DownloadPageType::CharacterDetail;
  int CurrentPageIndex = 0;
  Stream<> OnUpdatePageType() { return onUpdatePageType; }

private:
  Subject<> onUpdatePageType;
};

struct DownloadCharacter {
  RECORD(DownloadCharacter, NoBase)
  FIELD(Name, std::string);
  FIELD(EnglishName, std::string);
  FIELD(Color, Engine::Color);                  // of the whole page
  FIELD(CV, std::string);
  FIELD(Description, std::string);
  FIELD(CharacterId, int32_t) = 0;
  FIELD(IllustIndex, int32_t) = 0;
  FIELD(ExistsVoice, bool) = true;
  RECORD_END
};

class DownloadCharacterDetailView : public SlidePanel {
  COMPONENT(DownloadCharacterDetailView, SlidePanel)
  FIELD(theme, Ref<Theme>);
  FIELD(nameText, Ref<Text>);
  FIELD(englishName, Ref<Text>);
  FIELD(cv, Ref<Text>);
  FIELD(description, Ref<HyphenationJpn>);
  FIELD(profile, Ref<Object>);
  FIELD(charaImage, Ref<RawImage>);
  FIELD(figure, Ref<Canvas>);
  FIELD(progress, Ref<Canvas>);                 // before her feet
  FIELD(rider, Ref<RawImage>);                  // her face
  FIELD(aroundHer, std::vector<Ref<CanvasGroup>>);
  FIELD(place, Ref<RawImage>);                  // behind everything: where her group sings
  FIELD(playVoiceButton, Ref<Button>);
  FIELD(datas, std::vector<DownloadCharacter>);
  RECORD_END
public:
  void OnCreate() override;
  void SetData(int index) override;
  void PlayVoice();
  // She stands beside the message that the player is to read, behind the bar; both are as bright as it.
  void PresentMessage(bool isShown);
  const std::vector<DownloadCharacter>& Characters() const { return datas; }
  const DownloadCharacter& CurrentCharacter() const { return datas.at(currentIndex); }
  int CharacterPanelNum() const { return static_cast<int>(datas.size()); }

protected:
  Task<> loadAsync() override;

private:
  Task<> ShowPlaceAsync(int group);
  int shownGroup = 0;
};

// Tabs, each with a group of buttons. A button stands for the page of the same number.
class DownloadCharacterSelectListView : public Component {
  COMPONENT(DownloadCharacterSelectListView, Component)
  FIELD(tabs, std::vector<Ref<Toggle>>);
  FIELD(segments, std::vector<Ref<Object>>);
  FIELD(characterButtons, std::vector<Ref<Button>>);
  RECORD_END
public:
  void Initialize();
  // Portraits on the buttons, as far as they are on the device.
  void ShowPictures(const std::vector<DownloadCharacter>& characters);
  Stream<int> OnTapCharacterButton() { return onTapCharacterButton; }

private:
  Subject<int> onTapCharacterButton;
};

class DownloadView : public Component {
  COMPONENT(DownloadView, Component)
  FIELD(characterSelectListView, Ref<DownloadCharacterSelectListView>);
  FIELD(charaDetail, Ref<DownloadCharacterDetailView>);
  FIELD(titleText, Ref<Text>);
  FIELD(wait, Ref<Object>);
  FIELD(percentText, Ref<Text>);
  FIELD(barCoverTransform, Ref<Object>);
  FIELD(rider, Ref<Object>);                    // on the end of the bar
  FIELD(sparks, Ref<Object>);                   // once all is there
  FIELD(finishButton, Ref<Button>);             // hidden where the player cannot leave early
  FIELD(characterListButton, Ref<Button>);
  FIELD(androidBackButton, Ref<Button>);
  FIELD(newsButton, Ref<Button>);
  FIELD(comicButton, Ref<Button>);
  RECORD_END
public:
  static constexpr float BarCoverMaxSize = 502, UncompletedMaxPercent = 0.9999f;
  void OnCreate() override;
  void UpdateProgress(float progress, bool isFinish);
  void TogglePage(const DownloadViewModel& viewModel);
  // While there is one, the page makes room for what the player is to read.
  struct Presentation {
    explicit Presentation(const DownloadView& view) : page(view.charaDetail) { page->PresentMessage(true); }
    ~Presentation() {
      if (page) page->PresentMessage(false);
    }
    Presentation(const Presentation&) = delete;
    Ref<DownloadCharacterDetailView> page;
  };
  int CharacterPanelNum() const { return charaDetail->CharacterPanelNum(); }
  bool IsActiveFinishButton() const { return finishButton->Host().IsActive(); }

  Stream<> OnTapFinishButton();
  Stream<> OnTapCharacterListButton();
  Stream<> OnTapAndroidBackButton();
  Stream<> OnTapNewsButton();
  Stream<> OnTapComicButton();
  Stream<int> OnTapCharacterButton() { return characterSelectListView->OnTapCharacterButton(); }
};
