/*
 * Creates help buttons from layout text and checks when they are visible and whether a press opens
 * a popup or a web page.
 */
#include "tests/support/AtClient.h"
#include "device/information/HelpOpener.h"
#include "device/pages/WebView.h"
#include "net/TutorialManager.h"

struct Information : AtClient {};

TEST_F(Information, HelpButtonsKnowTheirPlace) {
  HelpClientMaster::Provide({{.Id = 8, .CategoryId = 3, .SubId = 1}});
  int popups = 0;
  Hooks::showHelpPopup = [&](HelpPopupId, int) { ++popups; };
  struct Case {
    const char* settings;
    bool inTutorial, isShown;
    int popups;
    size_t pages;
  };
  // Without a location the button hides itself, and during the tutorial it hides even with one. A
  // popup id takes the place of the web page, so a press never opens both.
  for (auto& item : {Case{"", false, false, 0, 0}, {"helpClientLocationId=\"Shop\"", false, true, 0, 1},
         {"helpClientLocationId=\"Shop\" helpPopupId=\"HelpPopupShop\"", false, true, 1, 0},
         {"helpClientLocationId=\"Shop\"", true, false, 0, 0}}) {
    SCOPED_TRACE(item.settings);
    popups = 0;
    Hooks::inTutorial = [&] { return item.inTutorial; };
    auto object = Layouts::CreateFromText(fmt::format(R"(<template name="T"><Button/><HelpOpener {}/></template>)", item.settings));
    EXPECT_EQ(object->IsActive(), item.isShown);
    if (item.isShown) object->Get<Button>()->Press();
    App::Frame(0.03);
    EXPECT_EQ(popups, item.popups);
    auto pages = ObjectWorld::FindAll<FullSizeWebViewPopup>();
    EXPECT_EQ(pages.size(), item.pages);
    // Pages and button are removed and one more frame is run, so that the next row counts from
    // none.
    for (auto page : pages) page->Hide();
    object->Destroy();
    App::Frame(0.03);
  }
}
