// Letters as the player reads them, and when they come.
#include "tests/support/AtScreen.h"
#include "cards/Character.h"
#include "foundation/SceneBase.h"
#include "idols/letters/AuraMailSelectMenu.h"
#include "net/messages/CardBattle.h"
#include "world/build/Letters.h"

// Lets the server hand out letters made from the tables and checks when they come, how the list
// shows them and that reading is counted once. The constructor writes the letters and points the
// server at them before a test can ask for any. Screen tests open the menu through OpenLetters,
// tap, and then compare the screen with Unread, which looks at the server's state and not at the
// player's copy.
struct LetterTest : AtScreen {
  LetterTest() {
    Files::Write(directory + "/letters.json", Json::Stringify(World::ReadLetters(tables)));
    server.content = Server::Content(directory + "/");
  }
  void OpenLetters(int64_t characterId) {
    ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolAdmin));
    Forget(Character::CharacterRepository::Instance().FetchAsync());
    // Neither call is waited for; the three seconds that follow cover both the fetch and the
    // opening of the menu.
    Forget(AuraMailSelectMenu::ShowAsync(&ObjectWorld::Find<SceneBase>()->Host(), characterId));
    App::Play(3);
  }
  int64_t Unread(int64_t characterId) {
    return std::ranges::count_if(State<Server::Idols>().mails, [=](auto& mail) { return mail.unread && mail.characterId == characterId; });
  }
};

TEST_F(LetterTest, ComeWhenSomethingHasHappened) {
  using namespace NetworkModel;
  auto lettersOf = [&](int32_t idol) {
    auto her = Ask<ResCharacter>().list.at(idol);
    EXPECT_EQ(her.mails, 4);
    return *her.acquiredMails;
  };
  // Changes the server's record directly and returns the new count, since asking for the idols is
  // what lets a due letter arrive.
  auto change = [&](int32_t idol, auto what) {
    what(server.players.Find(id)->Get<Server::Idols>().list[idol]);
    return lettersOf(idol);
  };
  EXPECT_EQ(lettersOf(1), 1);
  EXPECT_EQ(change(1, [](auto& her) { her.auraPoint = 20; }), 2);
  EXPECT_EQ(change(1, [](auto& her) { her.auraLevel = 3; }), 3);
  EXPECT_EQ(lettersOf(2), 1);
  time = 1'808'000'000;                          // the 17th of April 2027 in Japan
  // Asks once a day for 366 days, so every date of a year passes and what depends on a date gets
  // its chance.
  for (int days = 0; days < 366; ++days, time += 86400) Ask<ResMail>();
  EXPECT_EQ(lettersOf(1), 4);
  EXPECT_EQ(lettersOf(12), 2);                   // a birthday each year, its letter once
}

// She writes below a short list, not behind a longer one.
TEST_F(LetterTest, TheDeskIsSeenWholeOrNotAtAll) {
  // Points and level as in the test before give her three letters, a list too long for the desk.
  // The second idol has only her first one.
  auto& koharu = server.players.Find(id)->Get<Server::Idols>().list[1];
  koharu.auraPoint = 20;
  koharu.auraLevel = 3;
  ASSERT_NO_FATAL_FAILURE(OpenLetters(1));
  auto isDesk = [] { return ObjectWorld::Find<AuraMailListManager>()->Host().FindBelow("AtDesk")->Get<RawImage>()->IsActive(); };
  EXPECT_FALSE(isDesk());
  Tap("Device/Menu", 1.5);
  Tap("Writers/Character2MailMenu", 1.5);
  EXPECT_TRUE(isDesk());
}

TEST_F(LetterTest, IsReadOnceAndStaysRead) {
  ASSERT_NO_FATAL_FAILURE(OpenLetters(7));
  Shot("letters");
  EXPECT_TRUE(Walks::Shows("果たし状！！"));
  EXPECT_EQ(Unread(7), 1);
  int requests = 0;
  server.onRequest = [&](auto& request) { requests += request.path == "mail/read"; };
  Tap("MailNode7", 2.5);
  Shot("letter");
  EXPECT_EQ(Unread(7), 0);
  EXPECT_EQ(Character::CharacterRepository::Instance().Get(7)->NewAcquiredMails, 0);
  EXPECT_TRUE(Walks::Shows("負けたほうが、激辛おごり。逃げんなよ！"));
  Tap("MailNode7", 1);
  Tap("MailNode7", 1);
  // The letter was tapped three times, but only the first opening may tell the server.
  EXPECT_EQ(requests, 1);
  Tap("Device/Menu", 1.5);
  Shot("writers");
  Tap("Writers/Character1MailMenu", 1.5);
  EXPECT_TRUE(Walks::Shows("はじめましてのつづき！"));
  Tap("Device/Close", 1.5);
  EXPECT_FALSE(Walks::Shows("はじめましてのつづき！"));
  EXPECT_TRUE(Startup::IsInputFree());
}

TEST_F(LetterTest, StaysUnreadWhenTheServerDoesNotKnow) {
  ASSERT_NO_FATAL_FAILURE(OpenLetters(7));
  server.faults.Add("mail/read", Server::Fault::Status, 1, 500);
  Tap("MailNode7", 2);
  // The refused request must leave the server's mark as it was.
  EXPECT_EQ(Unread(7), 1);
}
