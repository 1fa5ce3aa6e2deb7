#include "Stories.h"
#include "engine/text/Utf8.h"
#include "world/music/Effects.h"
#include "world/voices/Voices.h"
#include <algorithm>
#include <fmt/format.h>
#include <fstream>
#include <map>
#include <sstream>

namespace World {

using Engine::Json;

namespace {

constexpr size_t longestLine = 78;

std::vector<std::string> split(const std::string& text, char separator) {
  std::vector<std::string> parts;
  std::istringstream in(text);
  for (std::string part; std::getline(in, part, separator);) parts.emplace_back(Engine::Trim(part));
  return parts;
}

size_t lengthOf(const std::string& text) {
  return static_cast<size_t>(std::ranges::count_if(text, [](char c) { return (c & 0xc0) != 0x80; }));
}

// Who stands where, and what is seen and heard. The script tells all of it on every page.
struct Stage {
  struct Actor {
    const Idol* idol;
    Art::Outfit outfit;
    Art::Mood mood;
    bool isNew;
  };
  std::map<int, Actor> actors;                  // by place, 0 to 12
  std::string background, music;
};

class Reader {
public:
  Reader(const std::filesystem::path& world, const Cast& cast) : world(world), cast(cast), voices(VoiceLines(world)) {
    for (auto& cue : EffectCues(world))
      if (cue.sheet == "AdvSE") sounds.insert(cue.name);
  }

  Story Read(const std::filesystem::path& file) {
    story.name = file.stem().string();
    std::ifstream in(file);
    for (std::string line; std::getline(in, line);) {
      ++number;
      line = Engine::Trim(line);
      if (line.empty() || line[0] == '#') continue;
      try {
        ReadLine(line);
      } catch (const std::runtime_error& error) { throw std::runtime_error(fmt::format("{}:{}: {}", file.string(), number, error.what())); }
    }
    Json::List list;
    for (auto& page : pages) list.push_back(std::move(page));
    story.script.Set("ScriptVersion", 1);
    story.script.Set("Pages", std::move(list));
    return std::move(story);
  }

private:
  // Commands are written in Latin letters, everything else is said or told.
  void ReadLine(const std::string& line) {
    if (auto quote = line.find("「"); quote != line.npos && line.ends_with("」")) {
      auto start = quote + std::string_view("「").size();
      return Speak(
        std::string(Engine::Trim(line.substr(0, quote))), line.substr(start, line.size() - start - std::string_view("」").size()));
    }
    if (!std::isalpha(static_cast<unsigned char>(line[0]))) return Say("", line);
    auto gap = std::min(line.find(' '), line.size());
    auto command = line.substr(0, gap), rest = std::string(Engine::Trim(line.substr(gap)));
    if (command == "title") Title(split(rest, '|'));
    else if (command == "place") {
      stage.background = Needs("bg_" + rest + ".jpg");
      stage.actors.clear();
    } else if (command == "music") {
      Needs(rest + ".acb");
      stage.music = rest;
    } else if (command == "sound") {
      sound = "adv_" + rest;
      Expect(sounds.contains(sound), "there is no sound " + rest);
    } else if (command == "effect") {
      effect = "adv_" + rest;
      Expect(rest == "shake", "there is no effect " + rest);
    } else if (command == "enter") Enter(split(rest, ' '));
    else if (command == "leave") stage.actors.erase(PlaceOf(Find(rest)));
    else if (command == "choose") Choose(split(rest, '|'));
    else if (command == "if") {
      answer = std::stoi(rest);
      stage = before;
      Expect(answer >= 1 && answer <= static_cast<int>(answers.size()), "there is no such answer");
    } else if (command == "all") {
      answer = 0;
      stage = before;
    } else throw std::runtime_error("nothing is called " + command);
  }

  static void Expect(bool good, const std::string& otherwise) {
    if (!good) throw std::runtime_error(otherwise);
  }
  const std::string& Needs(const std::string& file) { return *story.files.insert(file).first; }
  const Idol& Find(const std::string& name) const {
    for (auto& idol : cast.idols)
      if (idol.FirstName() == name) return idol;
    throw std::runtime_error("nobody is called " + name);
  }
  int PlaceOf(const Idol& idol) const {
    for (auto& [place, actor] : stage.actors)
      if (actor.idol == &idol) return place;
    throw std::runtime_error(idol.FirstName() + " is not here");
  }

  void Enter(const std::vector<std::string>& words) {
    Expect(words.size() == 3, "enter somebody, her outfit, her place");
    auto outfit = Engine::EnumOf<Art::Outfit>().ValueOf(Capital(words[1]));
    int place = std::stoi(words[2]);
    Expect(outfit.has_value(), "there is no outfit " + words[1]);
    Expect(place >= 0 && place <= 12, "places are 0 to 12");
    stage.actors[place] = {&Find(words[0]), static_cast<Art::Outfit>(*outfit), Art::Mood::Calm, true};
  }

  static std::string Capital(std::string word) {
    if (!word.empty()) word[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(word[0])));
    return word;
  }

  void Speak(const std::string& who, const std::string& text) {
    if (who == "あなた") return Say("PLAYER", text);
    auto words = split(who, ' ');
    auto& idol = Find(words[0]);
    speaker = PlaceOf(idol);
    if (words.size() > 1) {
      auto mood = Engine::EnumOf<Art::Mood>().ValueOf(Capital(words.back()));
      Expect(mood.has_value(), "there is no mood " + words.back());
      stage.actors[speaker].mood = static_cast<Art::Mood>(*mood);
    }
    auto line = std::ranges::find_if(voices, [&](auto& known) { return known.idol == idol.id && known.text == text; });
    if (line != voices.end()) {
      voice = line->cue;
      if (std::ranges::find(story.voices, voice, &Engine::CueSource::name) == story.voices.end())
        story.voices.push_back(
          {.name = voice, .file = (world / "sound/voices" / (line->recording + ".opus")).string(), .category = "voice"});
    }
    Say(idol.FirstName(), text);
  }

  void Say(const std::string& name, const std::string& text) {
    Expect(lengthOf(text) <= longestLine, fmt::format("{} characters do not fit into the box", lengthOf(text)));
    auto& page = AddPage();
    Json area;
    area.Set("Name", name).Set("Dialogue", text);
    page.Set("TextArea", std::move(area));
  }

  void Title(const std::vector<std::string>& texts) {
    Expect(texts.size() == 2, "a title has a number and a name");
    Json title;
    title.Set("EpisodeNumber", texts[0]).Set("EpisodeName", texts[1]);
    AddPage().Set("SubTitle", std::move(title)).Set("AutoMoveFrame", 1);
  }

  void Choose(const std::vector<std::string>& labels) {
    Expect(!pages.empty() && labels.size() > 1, "a choice follows a line and has two answers or more");
    ++group;
    answers = labels;
    before = stage;
    Json::List choices;
    for (size_t i = 0; i < labels.size(); ++i) choices.push_back(Answer(static_cast<int>(i) + 1));
    pages.back().Set("Choices", std::move(choices));
  }
  Json Answer(int index) const {
    Json choice;
    choice.Set("Group", group).Set("Number", index).Set("Label", answers[index - 1]);
    return choice;
  }

  Json& AddPage() {
    auto& page = pages.emplace_back(Json::Map{});
    if (!stage.background.empty()) page.Set("BackGround", Json(Json::Map{}).Set("FileName", stage.background));
    Json::List people(stage.actors.empty() ? 0 : static_cast<size_t>(stage.actors.rbegin()->first) + 1);
    for (auto& [place, actor] : stage.actors) {
      // Uniform, casual, stage, lesson: 1 to 4, as the pictures are numbered.
      static constexpr int outfits[] = {3, 1, 2, 4};
      auto body = fmt::format("adv_chara_{:03}_{:02}", actor.idol->id, outfits[static_cast<int>(actor.outfit)]),
           face = fmt::format("{}_{:02}", body, static_cast<int>(actor.mood) + 1);
      Needs(body + ".png");
      Needs(face + ".png");
      Json person;
      person.Set("FileName", face);
      if (std::exchange(actor.isNew, false)) person.Set("FadeInSpeed", 1);
      if (place == speaker) person.Set("IsSpeaker", true).Set("IsFront", true);
      people[place] = std::move(person);
    }
    if (!people.empty()) page.Set("Charas", std::move(people));
    Json heard;
    if (!stage.music.empty()) heard.Set("BgmFileName", stage.music);
    if (!voice.empty()) heard.Set("VoiceFileName", voice);
    if (!sound.empty()) heard.Set("Se", Json(Json::Map{}).Set("SeFileName", sound));
    if (!heard.IsNull()) page.Set("Sound", std::move(heard));
    if (!effect.empty()) page.Set("Effect", Json(Json::Map{}).Set("Name", effect));
    if (answer) page.Set("ChoiceGroup", Answer(answer));
    speaker = -1;
    voice.clear();
    sound.clear();
    effect.clear();
    return page;
  }

  const std::filesystem::path& world;
  const Cast& cast;
  std::vector<VoiceLine> voices;
  std::set<std::string> sounds;
  Story story;
  std::vector<Json> pages;
  Stage stage, before;
  std::string voice, sound, effect;             // of the next page alone
  std::vector<std::string> answers;
  int number = 0, speaker = -1, group = 0, answer = 0;
};

}

Story ReadStory(const std::filesystem::path& world, const Cast& cast, const std::filesystem::path& file) {
  return Reader(world, cast).Read(file);
}

std::vector<Story> ReadStories(const std::filesystem::path& world, const Cast& cast) {
  std::vector<std::filesystem::path> files;
  for (auto& entry : std::filesystem::directory_iterator(world / "stories"))
    if (entry.path().extension() == ".txt") files.push_back(entry.path());
  std::ranges::sort(files);
  std::vector<Story> stories;
  for (auto& file : files) stories.push_back(ReadStory(world, cast, file));
  return stories;
}

void BuildStories(const std::filesystem::path& world, const Cast& cast, const std::filesystem::path& to) {
  std::filesystem::create_directories(to);
  for (auto& story : ReadStories(world, cast)) {
    std::ofstream out(to / (story.name + ".json"), std::ios::binary);
    if (!(out << Json::Stringify(story.script)).flush()) throw std::runtime_error("cannot write " + (to / story.name).string());
    if (!story.voices.empty()) Engine::WriteCueSheet(story.voices, (to / (story.name + ".acb")).string());
  }
}

}
