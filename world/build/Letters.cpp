/*
 * Turns each idol's text file into a list of letters. A heading line starts a letter and the lines
 * after it become its body, until the next heading or the end of the file. Anything wrong in a
 * line stops the reading with an error that names file and line, while a file that cannot be
 * opened yields no letters.
 */
#include "Letters.h"
#include "engine/text/Utf8.h"
#include <fmt/format.h>
#include <fstream>
#include <sstream>

namespace World {

constexpr size_t longestLetterLine = 36;         // more do not fit on the sheet

static std::string LetterFileOf(const Idol& idol) {
  auto name = idol.english.substr(0, idol.english.find(' ')) + ".txt";
  name[0] = static_cast<char>(std::tolower(name[0]));
  return name;
}

static Server::Letter BeginLetter(std::string_view line) {
  auto bar = line.find('|');
  if (bar == line.npos) throw std::runtime_error("a letter needs an occasion and a subject, with a | between them");
  std::istringstream head{std::string(line.substr(0, bar))};
  std::string word, occasion;
  Server::Letter letter;
  head >> word >> occasion >> letter.level;
  auto known = Engine::ParseEnum<Server::LetterOccasion>(Engine::Capital(occasion));
  if (!known) throw std::runtime_error("nobody writes after " + occasion);
  letter.occasion = *known;
  letter.subject = Engine::Trim(line.substr(bar + 1));
  return letter;
}

Server::Letters ReadLetters(const Tables& tables) {
  Server::Letters letters;
  for (auto& idol : tables.cast.idols) {
    auto file = tables.world / "letters" / LetterFileOf(idol);
    std::ifstream in(file);
    int number = 0, count = 0;
    for (std::string line; std::getline(in, line);) try {
        ++number;
        if (line.starts_with("letter ")) {
          auto& letter = letters.list.emplace_back(BeginLetter(line));
          letter.idol = idol.id;
          // The first letter takes the idol's own id and later ones count up from a hundredfold of
          // it: idol 4 has 4, 401, 402. Level rewards refer to these ids, so inserting a letter
          // shifts those after it.
          letter.id = count ? idol.id * 100 + count : idol.id;
          ++count;
        } else if (Engine::CountCharacters(line) > longestLetterLine) throw std::runtime_error("this line is too long for the sheet");
        else if (count) letters.list.back().body += line + "\n";
      } catch (const std::runtime_error& error) { throw std::runtime_error(fmt::format("{}:{}: {}", file.string(), number, error.what())); }
  }
  for (auto& letter : letters.list) letter.body = Engine::Trim(letter.body);
  return letters;
}

}
