/*
 * Reads stories written as plain text and turns each into a script of pages, along with the files,
 * voices and poses it needs. Most commands only change a stage that is kept from line to line;
 * spoken and told lines, titles, films and pauses each add a page, on which that whole stage is
 * written out. What belongs to one page alone, such as a sound or the speaker, waits in fields
 * that are cleared once the page is made. A choice remembers the stage, so that each answer and
 * what follows them begin from it again. Finally each script is written as JSON, with a cue sheet
 * if it has voices.
 */
#include "Stories.h"
#include "engine/movie/MovieFile.h"
#include "engine/text/Utf8.h"
#include "storage/resources/ResourceManager.h"
#include "engine/files/Table.h"
#include "world/music/Effects.h"
#include "world/voices/Voices.h"
#include <algorithm>
#include <charconv>
#include <fmt/format.h>
#include <fstream>
#include <map>
#include <sstream>

namespace World {

using Engine::Json;

namespace {

constexpr size_t longestLine = 78;

// An empty text gives no parts at all, and a separator at the very end adds none. Two separators
// in a row give an empty part, so two spaces between words count as a word more.
std::vector<std::string> split(const std::string& text, char separator) {
  std::vector<std::string> parts;
  std::istringstream in(text);
  for (std::string part; std::getline(in, part, separator);) parts.emplace_back(Engine::Trim(part));
  return parts;
}

// Counts characters, not bytes: each byte of UTF-8 that continues a character is left out. A kana
// of three bytes counts as one.
size_t lengthOf(const std::string& text) {
  return static_cast<size_t>(std::ranges::count_if(text, [](char c) { return (c & 0xc0) != 0x80; }));
}

// Who stands where, and what is seen and heard. The script tells all of it on every page.
struct Stage {
  // The idol is a pointer into the cast, and PlaceOf compares these pointers, so the cast must
  // stay where it is while a story is read.
  struct Actor {
    const Idol* idol;
    Art::Outfit outfit;
    Feeling feeling;
    int lasts = 0;                              // for so many lines of others it is her own; then she feels with whoever speaks
    Art::Stance stance = Art::Stance::Stand, rest = Art::Stance::Stand;         // now, and when nothing else is asked of her
    std::string light;                          // "IsShadow", "IsNoise" or as usual
  };
  std::map<int, Actor> actors;                  // by place, 0 to 12
  std::string background, color, filter, music, loop, item, film;
};

// Made for a single story: pages, answers and the line number pile up, and Read moves the story
// out at the end.
class Reader {
public:
  // Lines written for the stories come first in voices. Speak takes the first that fits, so they
  // win over a general line with the same words.
  Reader(const std::filesystem::path& world, const Cast& cast) : world(world), cast(cast), voices(StoryLines(world)) {
    std::ranges::copy(VoiceLines(world), std::back_inserter(voices));
    // Cues that loop are known only to the command "loop", the others only to "sound". Either one
    // refuses the name of the other kind.
    for (auto& cue : EffectCues(world))
      if (cue.sheet == "AdvSE") (cue.loop > 0 ? loops : sounds).insert(cue.name);
  }

  Story Read(const std::filesystem::path& file) {
    story.name = file.stem().string();
    std::ifstream in(file);
    for (std::string line; std::getline(in, line);) {
      // Empty lines and remarks are counted too, so that an error names the line as an editor
      // shows it.
      ++number;
      line = Engine::Trim(line);
      if (line.empty() || line[0] == '#') continue;
      try {
        ReadLine(line);
      } catch (const std::runtime_error& error) { throw std::runtime_error(fmt::format("{}:{}: {}", file.string(), number, error.what())); }
    }
    // Pages are put into the script only now, because later lines still reach back: Choose adds to
    // the last page and GoTo to the title.
    Json::List list;
    for (auto& page : pages) list.push_back(std::move(page));
    story.script.Set("ScriptVersion", 1);
    story.script.Set("Pages", std::move(list));
    return std::move(story);
  }

private:
  // Commands are written in Latin letters, everything else is said or told.
  void ReadLine(const std::string& line) {
    if (!std::isalpha(static_cast<unsigned char>(line[0]))) {
      // Speech is a name, then 「, with 」 at the very end. あなた「はい」 is spoken, but そして、「はい」 is told
      // as a whole, since a stop comes before the quote. A missing stop is npos, the greatest
      // number, and so never comes first.
      auto quote = line.find("「"), stop = std::min(line.find("。"), line.find("、"));
      if (quote == line.npos || stop < quote || !line.ends_with("」")) return Say("", line);
      auto start = quote + std::string_view("「").size();
      return Speak(
        std::string(Engine::Trim(line.substr(0, quote))), line.substr(start, line.size() - start - std::string_view("」").size()));
    }
    // A command without anything behind it has no space, and npos would make substr throw; the
    // size gives an empty rest instead.
    auto gap = std::min(line.find(' '), line.size());
    auto command = line.substr(0, gap), rest = std::string(Engine::Trim(line.substr(gap)));
    if (command == "title") Title(split(rest, '|'));
    else if (command == "name") Name(split(rest, '|'));
    else if (command == "banner") AddPage().Set("SubTitleSingle", Json(Json::Map{}).Set("EpisodeName", rest)).Set("AutoMoveFrame", 1);
    else if (command == "place") GoTo(split(rest, ' '));
    else if (command == "fade") {
      // The old picture has to be kept before GoTo replaces it. A fade to the same picture is only
      // a change of place.
      auto from = stage.background;
      GoTo(split(rest, ' '));
      if (from != stage.background) fadeFrom = from;
    } else if (command == "pause") AddPage().Set("AutoMoveFrame", NumberOf(rest, 1, 600));
    else if (command == "music") stage.music = rest == "none" ? "" : MusicOf(rest);
    else if (command == "loop") stage.loop = rest == "none" ? "" : SoundOf(loops, rest);
    else if (command == "sound") sound = SoundOf(sounds, rest);
    else if (command == "item") {
      stage.item = rest == "none" ? "" : "adv_item_" + rest;
      if (!stage.item.empty()) Needs(stage.item + ".png");
    } else if (command == "effect") effect = rest == "shake" ? "adv_shake" : SpectacleOf(rest);
    else if (command == "filter") stage.filter = rest == "none" ? "" : SpectacleOf(rest);
    else if (command == "movie") PlayMovie(split(rest, ' '));
    else if (command == "cinema") {
      Needs(ResourceManager::GetHashedMp4FileName(rest, false));
      AddPage().Set("Movie", Json(Json::Map{}).Set("FileName", rest)).Set("AutoMoveFrame", 1);
    } else if (command == "film") {
      // Unlike "cinema", which makes a page of its own, this runs in a loop behind all pages until
      // the next place.
      stage.film = rest;
      Needs(ResourceManager::GetHashedMp4FileName(rest, false));
    } else if (command == "live") {
      // An easy one, in which nothing can be lost: the story goes on in any case.
      AddPage().Set("CommandModel", Json(Json::Map{}).Set("Command", fmt::format("LiveStage,{},1,1,20,0", NumberOf(rest, 1, 999))));
    } else if (command == "enter") Enter(split(rest, ' '));
    else if (command == "leave") {
      int place = PlaceOf(Find(rest));
      // She is kept for one more page, on which People lets her fade out.
      leaving[place] = stage.actors.at(place);
      stage.actors.erase(place);
    } else if (command == "look") {
      auto words = split(rest, ' ');
      Expect(words.size() == 2 || words.size() == 3, "look: who, and how, and how she stands");
      auto& actor = stage.actors[PlaceOf(Find(words[0]))];
      // Act picks a stance to go with the mood, so a stance named in the script has to be set
      // after it.
      Act(actor, MoodOf(words[1]), "");
      if (words.size() == 3) actor.stance = StanceOf(words[2]);
    } else if (command == "choose") Choose(split(rest, '|'));
    else if (command == "if") {
      answer = NumberOf(rest, 1, 99);
      // Every answer starts from the stage at the choice, whatever the answer written above it has
      // changed.
      stage = before;
      Expect(answer <= static_cast<int>(answers.size()), "there is no such answer");
    } else if (command == "all") {
      answer = 0;
      // What changed within the answers is dropped here. Music or people that should stay must be
      // set again after "all".
      stage = before;
    } else throw std::runtime_error("nothing is called " + command);
  }

  static void Expect(bool good, const std::string& otherwise) {
    if (!good) throw std::runtime_error(otherwise);
  }
  // The whole text must be the number: "12a" fails as much as an empty text or a number out of
  // range.
  static int NumberOf(const std::string& text, int least, int most) {
    int number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    Expect(error == std::errc() && end == text.data() + text.size() && number >= least && number <= most,
      fmt::format("{} is no number from {} to {}", text, least, most));
    return number;
  }
  static Feeling MoodOf(const std::string& word) {
    auto feeling = FeelingOf(word);
    Expect(feeling.has_value(), "there is no mood " + word);
    return *feeling;
  }
  static Art::Stance StanceOf(const std::string& word) {
    auto stance = Engine::ParseEnum<Art::Stance>(Engine::Capital(word));
    Expect(stance.has_value(), "nobody stands like " + word);
    return *stance;
  }
  // Notes a file the story cannot do without and hands its name back, so that it can go straight
  // into a page. A picture or film named without this call would be missing from story.files.
  const std::string& Needs(const std::string& file) { return *story.files.insert(file).first; }
  const std::string& MusicOf(const std::string& name) {
    Needs(name + ".acb");
    return name;
  }
  std::string SpectacleOf(const std::string& name) {
    // What is checked is the source of the effect; the story then asks for the .and file of the
    // same name.
    Expect(std::filesystem::exists(world / "stage/effects" / ("adv_" + name + ".xml")), "there is no effect " + name);
    Needs("adv_" + name + ".and");
    return "adv_" + name;
  }
  static std::string SoundOf(const std::set<std::string>& known, const std::string& name) {
    Expect(known.contains("adv_" + name), "there is no sound " + name);
    return "adv_" + name;
  }
  // Idols are searched before the others, so an idol wins if two share a first name.
  const Idol& Find(const std::string& name) const {
    for (auto people : {&cast.idols, &cast.others})
      for (auto& idol : *people)
        if (idol.FirstName() == name) return idol;
    throw std::runtime_error("nobody is called " + name);
  }

  // Everybody is gone there, until they enter.
  void GoTo(const std::vector<std::string>& words) {
    Expect(!words.empty() && words.size() <= 2, "a place has a number, and a light if it is not the usual one");
    bool isDark = words[0] == "dark";
    auto background = isDark ? "" : Needs("bg_" + words[0] + ".jpg");
    // Trees in blossom lose petals, and in the snow it snows.
    static const std::map<std::string, std::string, std::less<>> airs{{"008", "petals"}, {"012", "snow"}, {"026", "snow"}, {"027", "snow"}};
    // Only another picture changes the filter. Staying at the same one keeps what the command
    // "filter" has set; going elsewhere drops it, or puts the petals or snow of the new place
    // there.
    if (background != stage.background) {
      auto air = airs.find(words[0]);
      stage.filter = air == airs.end() ? "" : SpectacleOf(air->second);
    }
    // The title lies on the picture of where the story begins.
    bool opens = stage.background.empty() && pages.size() == 1 && (pages[0].Has("SubTitle") || pages[0].Has("Title")) && !isDark;
    stage.background = background;
    stage.color = isDark ? "#000000" : words.size() > 1 ? words[1] : "";
    // The title page was made before there was a place, so its ground is added afterwards. Ground
    // reads the stage, so background and colour must be set by now, whereas opens had to be worked
    // out while the old background was still there.
    if (opens) pages[0].Set("BackGround", Ground());
    // They do not pass through leaving, so nobody fades out on a change of place.
    stage.actors.clear();
    stage.item.clear();
    stage.film.clear();
    toldOfNobody.clear();
  }
  int PlaceOf(const Idol& idol) const {
    for (auto& [place, actor] : stage.actors)
      if (actor.idol == &idol) return place;
    throw std::runtime_error(idol.FirstName() + " is not here");
  }

  void Enter(const std::vector<std::string>& words) {
    Expect(words.size() == 3 || words.size() == 4, "enter somebody, her outfit, her place");
    auto outfit = Engine::ParseEnum<Art::Outfit>(Engine::Capital(words[1]));
    Expect(outfit.has_value(), "there is no outfit " + words[1]);
    auto& idol = Find(words[0]);
    // Whoever is told of is there to be seen.
    Expect(!toldOfNobody.contains(idol.FirstName()), idol.FirstName() + " enters after she is told of");
    Stage::Actor actor{.idol = &idol, .outfit = *outfit};
    // The fourth word is either a light or a stance: "shadow" becomes "IsShadow", anything else
    // must be a stance, which she then takes whenever nothing else is asked of her.
    if (words.size() == 4 && (words[3] == "shadow" || words[3] == "noise")) actor.light = "Is" + Engine::Capital(words[3]);
    else if (words.size() == 4) actor.rest = StanceOf(words[3]);
    // Whoever stood at this place is replaced without a word.
    stage.actors[NumberOf(words[2], 0, 12)] = actor;
  }

  void Speak(const std::string& who, const std::string& text) {
    // A quote without a name is told like any other line and keeps its brackets.
    if (who.empty()) return Say("", "「" + text + "」");
    if (who == "あなた") return Say("PLAYER", text);
    auto words = split(who, ' ');
    auto& idol = Find(words[0]);
    // Where nothing is seen, or something held up hides it, anybody may be heard.
    bool isHidden = stage.background.empty() || !stage.item.empty();
    // PlaceOf throws if she has not entered. With nobody on a hidden stage it is not asked:
    // speaker stays -1, and she is heard but not drawn.
    if (!stage.actors.empty() || !isHidden) speaker = PlaceOf(idol);
    if (speaker >= 0) {
      auto& actor = stage.actors[speaker];
      // Without a mood in the script she keeps the one she had, but it counts as new: Act starts
      // its time again and picks a stance for this line.
      Act(actor, words.size() > 1 ? MoodOf(words[1]) : actor.feeling, text);
      if (words.size() > 2) actor.stance = StanceOf(words[2]);
    }
    // The words must be the same to the letter. A line without a recording is no error, it just
    // stays silent.
    auto line = std::ranges::find_if(voices, [&](auto& known) { return known.idol == idol.id && known.text == text; });
    if (line != voices.end()) {
      voice = line->cue;
      // The same recording may be heard several times in a story but goes into its cue sheet once.
      if (std::ranges::find(story.voices, voice, &Engine::CueSource::name) == story.voices.end())
        story.voices.push_back(
          {.name = voice, .file = (world / "sound/voices" / (line->recording + ".opus")).string(), .category = "voice"});
    }
    ++story.lines[idol.id];
    Say(idol.FirstName(), text);
  }

  static void Act(Stage::Actor& actor, Feeling feeling, std::string_view line) {
    actor.feeling = feeling;
    bool isDeep = feeling.eyes == Art::Mood::Angry || feeling.eyes == Art::Mood::Sad;
    // AddPage counts this down with each line that somebody else speaks; at 0 People gives her a
    // reaction to the speaker instead. A happy face thus outlasts one line of others, an angry one
    // four. Her stance goes as soon as the count is below 2, so anger keeps it for three lines. 99
    // keeps closed eyes through nearly any scene.
    actor.lasts = feeling.eyes == Art::Mood::Blink ? 99 : isDeep ? 4 : 1;
    actor.stance = StanceFor(*actor.idol, feeling, line);
  }

  void Say(const std::string& name, const std::string& text) {
    Expect(lengthOf(text) <= longestLine, fmt::format("{} characters do not fit into the box", lengthOf(text)));
    // Must be set before AddPage, where People looks into these words to see whether they are
    // shouted.
    spoken = text;
    // Enter checks this: if a told line names somebody while the stage is empty, she cannot come
    // in right after it. Any other line, or a new place, clears it.
    toldOfNobody = name.empty() && stage.actors.empty() ? text : "";
    auto& page = AddPage();
    story.length += lengthOf(text);
    Json area;
    area.Set("Name", name).Set("Dialogue", text);
    page.Set("TextArea", std::move(area));
  }

  void Name(const std::vector<std::string>& texts) {
    Expect(texts.size() == 2, "a title has a number and a name");
    story.title = texts[0];
    story.subtitle = texts[1];
  }

  // Taken by value, because the third word is removed before Name, which wants exactly two.
  void Title(std::vector<std::string> texts) {
    story.isLettered = texts.size() == 3 && texts[2] == "lettered";
    if (story.isLettered) texts.pop_back();
    Name(texts);
    Json title;
    if (story.isLettered) {
      title.Set("EpisodeNumberFileName", Needs(story.TitlePicture("number"))).Set("EpisodeNameFileName", Needs(story.TitlePicture("name")));
      AddPage().Set("Title", std::move(title)).Set("AutoMoveFrame", 1);
      return;
    }
    title.Set("EpisodeNumber", texts[0]).Set("EpisodeName", texts[1]);
    AddPage().Set("SubTitle", std::move(title)).Set("AutoMoveFrame", 1);
  }

  void PlayMovie(const std::vector<std::string>& words) {
    Expect(words.size() == 2 || words.size() == 3, "a movie needs its music");
    Needs(ResourceManager::GetHashedMp4FileName(words[0], false));
    auto film = Engine::MovieFile::Open((world / "movies" / (words[0] + ".mp4")).string());
    Expect(film != nullptr, "there is no such film");
    // The film is opened only for its length, so that the music ends with it: 92.5 seconds give
    // 92500.
    Json music, movie;
    music.Set("BgmFileName", MusicOf(words[1]))
      .Set("EndTimeMilSec", static_cast<int64_t>(film->Info().Length() * 1000))
      .Set("FadeOutTimeMilSec", 1500);           // whichever bar it is in
    movie.Set("FileName", words[0]).Set("IsBlocking", true).Set("BgmInfo", Json::List{std::move(music)});
    if (words.size() == 3) {
      Needs(words[2] + ".json");
      movie.Set("VideoVoiceFileName", words[2]);
    }
    AddPage().Set("InlineMovie", std::move(movie)).Set("AutoMoveFrame", 1);
  }

  void Choose(const std::vector<std::string>& labels) {
    Expect(!pages.empty() && labels.size() > 1, "a choice follows a line and has two answers or more");
    ++group;
    answers = labels;
    // Both "if" and "all" go back to this copy. The choice itself makes no page, it hangs on the
    // line before it.
    before = stage;
    Json::List choices;
    for (size_t i = 0; i < labels.size(); ++i) choices.push_back(Answer(static_cast<int>(i) + 1));
    pages.back().Set("Choices", std::move(choices));
  }
  // Written the same way into the list of choices and, by AddPage, onto each page under an answer,
  // so that Group and Number match. Answers count from 1, the labels from 0.
  Json Answer(int index) const {
    Json choice;
    choice.Set("Group", group).Set("Number", index).Set("Label", answers[index - 1]);
    return choice;
  }

  // Everything that holds for one page must be set before this call and is gone after it. The
  // reference is good only until the next page is added, since the vector may then move.
  Json& AddPage() {
    auto& page = pages.emplace_back(Json::Map{});
    if (auto ground = Ground(); !ground.IsNull()) page.Set("BackGround", std::move(ground));
    if (auto people = People(); !people.empty()) page.Set("Charas", std::move(people));
    if (!stage.film.empty()) page.Set("InlineMovie", Json(Json::Map{}).Set("FileName", stage.film).Set("IsLoop", true));
    if (!stage.item.empty()) page.Set("Item", Json(Json::Map{}).Set("FileName", stage.item));
    // Both stay null until something is set, so a silent page gets no Sound at all.
    Json heard, sounds;
    if (!stage.music.empty()) heard.Set("BgmFileName", stage.music);
    if (!voice.empty()) heard.Set("VoiceFileName", voice);
    if (!sound.empty()) sounds.Set("SeFileName", sound);
    if (!stage.loop.empty()) sounds.Set("LoopSeFileName", stage.loop);
    if (!sounds.IsNull()) heard.Set("Se", std::move(sounds));
    if (!heard.IsNull()) page.Set("Sound", std::move(heard));
    if (!effect.empty()) page.Set("Effect", Json(Json::Map{}).Set("Name", effect).Set("SameEffectContinuousPlayMode", 1));
    if (!stage.filter.empty()) page.Set("Filter", Json(Json::Map{}).Set("Name", stage.filter));
    // 0 means that the page belongs to no answer and is seen by everybody.
    if (answer) page.Set("ChoiceGroup", Answer(answer));
    // Kept as it was drawn, so that People can tell on the next page who is new.
    shown = stage;
    // A gesture lasts until it is answered, unless she is angry or sad.
    for (auto& [place, actor] : stage.actors) {
      if (place == speaker) continue;
      // A told line has no speaker and does not use up a mood, yet a gesture with a count below 2
      // still ends after it.
      if (speaker >= 0 && actor.lasts > 0) --actor.lasts;
      if (actor.lasts < 2) actor.stance = Art::Stance::Stand;
    }
    leaving.clear();
    speaker = -1;
    for (auto once : {&voice, &sound, &effect, &fadeFrom}) once->clear();
    return page;
  }

  Json Ground() const {
    Json ground;
    // On the page of a fade the old picture is the ground and the new one its goal. From the next
    // page on fadeFrom is empty and the new one is simply there.
    if (!stage.background.empty()) ground.Set("FileName", fadeFrom.empty() ? stage.background : fadeFrom);
    if (!fadeFrom.empty()) ground.Set("CrossFadeToFileName", stage.background);
    if (!stage.color.empty()) ground.Set("Color", stage.color);
    return ground;
  }

  Json::List People() {
    int last = std::max(stage.actors.empty() ? -1 : stage.actors.rbegin()->first, leaving.empty() ? -1 : leaving.rbegin()->first);
    // The index in the list is the place, so gaps stay null: people at 2 and 5 make six entries,
    // four of them empty.
    Json::List people(static_cast<size_t>(last + 1));
    // Those who leave are put in first, so that somebody who has taken the place in the meantime
    // overwrites them.
    for (auto& [place, actor] : leaving) people[place] = PersonOf(actor).Set("FadeOutSpeed", 1);
    for (auto& [place, actor] : stage.actors) {
      // Her reaction is stored on the stage and so stays on told lines as well, until somebody
      // speaks again. The speaker is known to be there, as PlaceOf has found her.
      if (place != speaker && speaker >= 0 && actor.lasts == 0) actor.feeling = Reaction(stage.actors[speaker].feeling);
      auto person = PersonOf(actor, place == speaker && Shouts(actor.feeling, spoken));
      // She fades in if this place held nobody, someone else or another outfit on the last page,
      // or if the picture behind has changed.
      auto same = shown.actors.find(place);
      if (same == shown.actors.end() || same->second.idol != actor.idol || same->second.outfit != actor.outfit ||
        shown.background != stage.background)
        person.Set("FadeInSpeed", 1);
      if (place == speaker) person.Set("IsSpeaker", true);
      people[place] = std::move(person);
    }
    return people;
  }

  // Anger and grief are shouted.
  static bool Shouts(const Feeling& feeling, std::string_view line) {
    // Eyes and mouth must show the same mood, and the line needs a full-width ！; an ordinary !
    // does not count.
    return feeling.eyes == feeling.mouth && (feeling.eyes == Art::Mood::Angry || feeling.eyes == Art::Mood::Sad) && line.contains("！");
  }

  Json PersonOf(const Stage::Actor& actor, bool isShouting = false) {
    Acting acting{actor.idol->id, actor.outfit, actor.stance};
    // A stance asked for by the line comes first, then the one she entered with, and in a stage
    // outfit her own ease if both leave her just standing.
    if (acting.stance == Art::Stance::Stand) acting.stance = actor.rest;
    // On stage she stands for those who watch; here she talks.
    if (acting.outfit == Art::Outfit::Stage && acting.stance == Art::Stance::Stand) acting.stance = actor.idol->ease;
    // Moods count from 0 but pictures from 1, with two digits: the first mood is "_01".
    auto body = acting.PictureName(), face = fmt::format("_{:02}", static_cast<int>(actor.feeling.eyes) + 1);
    Needs(body + ".png");
    if (acting.stance != Art::Stance::Stand) story.acts.insert(acting);
    // Only the body is drawn anew for a stance. The face comes from the picture in which she
    // stands, so it is that file the story needs, while FileName below still joins the body with
    // the face.
    acting.stance = Art::Stance::Stand;
    Needs(acting.PictureName() + face + ".png");
    Json person;
    person.Set("FileName", body + face);
    // Written only where the mouth differs from the eyes; otherwise the face already has the right
    // one. It counts from 1 like the face.
    if (auto mouth = isShouting ? Art::Mood::Shout : actor.feeling.mouth; mouth != actor.feeling.eyes)
      person.Set("Mouth", static_cast<int>(mouth) + 1);
    if (!actor.light.empty()) person.Set(actor.light, true);
    return person;
  }

  // World and cast are only referred to and must outlive the Reader.
  const std::filesystem::path& world;
  const Cast& cast;
  std::vector<VoiceLine> voices;
  std::set<std::string> sounds, loops;
  Story story;
  std::vector<Json> pages;
  Stage stage, before, shown;                   // now, at the last choice, and on the last page
  std::map<int, Stage::Actor> leaving;
  std::string voice, sound, effect, fadeFrom, spoken;      // of the next page alone
  std::string toldOfNobody;                     // the last line, if nobody said it and nobody was to be seen
  std::vector<std::string> answers;
  // The line being read, the place of the speaker or -1, the number of the last choice, and the
  // answer that pages belong to now or 0.
  int number = 0, speaker = -1, group = 0, answer = 0;
};

}

// A new Reader each time, so that nothing of one story gets into the next.
Story ReadStory(const std::filesystem::path& world, const Cast& cast, const std::filesystem::path& file) {
  return Reader(world, cast).Read(file);
}

std::vector<Story> ReadStories(const std::filesystem::path& world, const Cast& cast) {
  std::vector<std::filesystem::path> files;
  for (auto& entry : std::filesystem::directory_iterator(world / "stories"))
    if (entry.path().extension() == ".txt") files.push_back(entry.path());
  // The disk lists files in no fixed order; sorted by name, the stories come out the same on every
  // machine.
  std::ranges::sort(files);
  std::vector<Story> stories;
  for (auto& file : files) stories.push_back(ReadStory(world, cast, file));
  return stories;
}

void BuildStories(const std::filesystem::path& world, const Cast& cast, const std::filesystem::path& to) {
  std::filesystem::create_directories(to);
  // All stories are read before the first is written, so a mistake in any script leaves the files
  // in this folder untouched.
  for (auto& story : ReadStories(world, cast)) {
    std::ofstream out(to / (story.name + ".json"), std::ios::binary);
    // Without the flush a full disk might show only when the file is closed, after the check.
    if (!(out << Json::Stringify(story.script)).flush()) throw std::runtime_error("cannot write " + (to / story.name).string());
    if (!story.voices.empty()) Engine::WriteCueSheet(story.voices, (to / (story.name + ".acb")).string());
  }
}

}
