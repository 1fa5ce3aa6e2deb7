// The player meets others: she finds, asks, answers, greets and lets go.
#include "tests/support/AtScreen.h"
#include "foundation/InputFieldEvent.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/text/MessageManager.h"
#include "server/People.h"
#include "storage/SaveManager.h"

// Sets up the server's record of the player directly and then works the Friend screen through
// taps, so tests can compare what is kept with what is shown.
struct FriendTest : AtScreen {
  using Relations = std::initializer_list<RelationType>;
  // The first neighbour without hours. The search result is dereferenced unchecked, so the list
  // must hold one.
  const Server::Neighbour& pea = *std::ranges::find_if(Server::Neighbours(), [](auto& one) { return one.hours.empty(); });
  Server::Friends& Kept() { return server.players.Find(id)->Get<Server::Friends>(); }
  // Replaces the whole record, so nothing of an earlier case remains. The other player stands in
  // one list at most, and in none for NoRelation. An open request carries the id 7, the same as
  // lastId, while a friendship carries 0.
  void Know(RelationType relation) {
    auto& all = Kept();
    all = {.lastId = 7, .until = time, .told = time};
    Server::Friendship one{.userId = pea.id, .requestId = relation == RelationType::Friend ? 0 : 7, .since = time};
    if (relation == RelationType::Friend) all.friends = {one};
    if (relation == RelationType::Requesting) all.asked = {one};
    if (relation == RelationType::Receiving) all.asking = {one};
  }
  void Search(std::string_view text) {
    ObjectWorld::Find<InputFieldEvent>()->SetText(text);
    Tap("Search/Go", 1);
  }
  // A failed ASSERT only leaves this helper, so callers wrap it in ASSERT_NO_FATAL_FAILURE to stop
  // as well.
  void Jump(const std::string& command) {
    ServerCallbackAnalyzer::Analyze("sceneto", command);
    // From the second command on, the Friend scene is already open. Without this short play the
    // condition below could hold before the jump has begun.
    App::Play(0.2);
    ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Friend) && Startup::IsInputFree(); }, 10));
    App::Play(1);
  }
};

TEST_F(FriendTest, EveryRelationLeadsOnAsSheAnswers) {
  using enum RelationType;
  // One walk through the dialogs: the relation at the start, the buttons pressed in order, and the
  // relation the server must keep at the end.
  struct Case {
    RelationType before;
    std::vector<std::string_view> answers;
    RelationType after;
  };
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Friend));
  Tap("Tabs/\"探す\"", 1);
  // Refusing at any stage keeps the relation. Accepting or declining a request takes a choice and
  // then a confirmation, and ending a friendship asks twice before the closing OK.
  for (auto& [before, answers, after] :
    std::vector<Case>{{NoRelation, {"いいえ"}, NoRelation}, {NoRelation, {"はい", "OK"}, Requesting}, {Requesting, {"いいえ"}, Requesting},
      {Requesting, {"はい", "OK"}, NoRelation}, {Receiving, {"キャンセル"}, Receiving}, {Receiving, {"承認する", "いいえ"}, Receiving},
      {Receiving, {"承認する", "はい", "OK"}, Friend}, {Receiving, {"お断りする", "はい", "OK"}, NoRelation},
      {Friend, {"はい", "いいえ"}, Friend}, {Friend, {"はい", "はい", "OK"}, NoRelation}}) {
    SCOPED_TRACE(fmt::format("{} {}", NameOf(before), answers.back()));
    // The record changes before the search, so the row that is found belongs to this case and not
    // to the one before.
    Know(before);
    Search(pea.name);
    Tap("Search/Relation");
    for (auto answer : answers) Tap(fmt::format("\"{}\"", answer), 1);
    EXPECT_EQ(Kept().RelationTo(pea.id), after);
    // The button's object is named after the relation, except that NoRelation appears as "None".
    EXPECT_TRUE(Walks::Has("Search/Relation/" + std::string(after == NoRelation ? "None" : NameOf(after))))
      << testing::PrintToString(Walks::Texts());
  }
}

TEST_F(FriendTest, WhatOthersWriteIsNothingButWords) {
  Know(RelationType::Friend);
  // The name holds a tag and a placeholder, the words a tag and a backslash followed by n. Each
  // must appear as written, neither styled, filled in nor turned into a line break.
  std::string name = "<size=90>{0}", words = "<color=#f00>#OK</color>\\n";
  Server::Greeting greeting;
  greeting.userId = pea.id;
  greeting.userName = name;
  greeting.comment = words;
  greeting.greetingHistoryId = 8;
  Kept().greetings = {greeting, greeting};
  // A second id, so that one greeting with these words is left after 8 is deleted.
  Kept().greetings[1].greetingHistoryId = 9;
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Friend));
  Tap("Tabs/\"あいさつ\"", 1);
  Shot("friends-comments");
  EXPECT_TRUE(Walks::Shows(name));
  EXPECT_TRUE(Walks::Shows(words));
  EXPECT_FALSE(Walks::Find("Comments/Words").Get<Text>()->IsRich());

  // Greeted back, with words that are remembered.
  Tap("Comments/Greet");
  Tap("\"送信\"", 1);
  Tap("OK");
  SaveManager::ReadAgain();                       // as after a restart
  // The text was sent unchanged, so the default message is what gets remembered.
  EXPECT_EQ(SaveManager::GetString(SaveKey::greetingMessage, ""), MessageManager::GetMessage(MessageID::DefaultComment));
  EXPECT_EQ(Kept().greetings.front().comment, pea.answer);

  Tap("Comments/Delete");
  Tap("\"はい\"", 1);
  EXPECT_EQ(std::ranges::count(Kept().greetings, 8, &Server::Greeting::greetingHistoryId), 0);
  Tap("Comments/Row");
  EXPECT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::PlayerInfo) && Startup::IsInputFree(); }, 10));
  EXPECT_TRUE(Walks::Shows(pea.name));
  SceneManager::Instance().Back();
  EXPECT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Friend) && Startup::IsInputFree(); }, 10));
  EXPECT_TRUE(Walks::Shows(words));               // where she was
}

TEST_F(FriendTest, JumpCommandsLeadToEveryList) {
  Know(RelationType::Receiving);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  // The same screen is reached by short commands and by JSON with a nested JSON string;
  // RelationType 3 there leads to the same list as "Friend,0,3". Numbers that name no tab or list,
  // such as 7 and 9, fall back to the list of friends, which is empty here because the other
  // player is only asking.
  for (auto& [command, seen] :
    std::vector<std::pair<std::string, std::string>>{{"Friend", "フレンドはまだいません。"}, {"Friend,0", "フレンドはまだいません。"},
      {"Friend,0,2", "申請中のユーザーはいません。"}, {"Friend,0,3", pea.name}, {"Friend,0,9", "フレンドはまだいません。"},
      {"Friend,2,1", "コメントはまだありません。"}, {"Friend,7", "フレンドはまだいません。"}, {"Friend,1", "なまえ、またはユーザーID"},
      {R"({"SceneName":"Friend","LoadParamType":"FriendTopLoadParameter","LoadParamJson":"{\"SubParam\":{\"RelationType\":3}}"})",
        pea.name}}) {
    ASSERT_NO_FATAL_FAILURE(Jump(command));
    EXPECT_TRUE(Walks::Shows(seen)) << command << testing::PrintToString(Walks::Texts());
  }
}
