// Sets layouts in their one form: an element a line, its attributes on further lines where they would go beyond the margin.
//
//   layouts FILE...          rewrites what differs
//   layouts --check FILE...  only names it, and fails
#include <algorithm>
#include <fstream>
#include <iostream>
#include <sstream>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// In characters as Length counts them, not in bytes.
constexpr size_t margin = 160;

// Skips the bytes that continue a UTF-8 character, so "é" counts as 1 though it takes two bytes.
static size_t Length(std::string_view text) {
  size_t length = 0;
  for (char c : text) length += (c & 0xC0) != 0x80;
  return length;
}

// The end of what begins with '<': a bracket inside quotes doesn't count.
static size_t EndOfTag(std::string_view xml, size_t at) {
  if (xml.substr(at, 4) == "<!--") return xml.find("-->", at) + 3;
  for (char quote = 0; at < xml.size(); ++at) {
    if (quote) quote = xml[at] == quote ? 0 : quote;
    else if (xml[at] == '"' || xml[at] == '\'') quote = xml[at];
    else if (xml[at] == '>') return at + 1;
  }
  return at;
}

// A tag's name and its attributes, each as it was written.
static std::vector<std::string_view> Words(std::string_view tag) {
  std::vector<std::string_view> words;
  for (size_t at = 0; (at = tag.find_first_not_of(" \t\n", at)) != tag.npos;) {
    size_t end = at;
    for (char quote = 0; end < tag.size() && (quote || !std::isspace(static_cast<unsigned char>(tag[end]))); ++end) {
      if (tag[end] == '"' || tag[end] == '\'') quote = !quote ? tag[end] : quote == tag[end] ? 0 : quote;
    }
    words.push_back(tag.substr(at, end - at));
    at = end;
  }
  return words;
}

// Where a long list of values may go on in the next line.
static std::string Joined(std::string_view text) {
  std::string joined;
  for (size_t at = 0; at < text.size(); ++at) {
    if (text[at] != '\n') {
      joined += text[at];
      continue;
    }
    joined += ' ';
    // One less, because the loop steps on by itself; with nothing left, this ends it.
    at = std::min(text.find_first_not_of(" \n", at), text.size()) - 1;
  }
  return joined;
}

// Cuts a line that is too long behind the last "; " or ", " that fits, drops the blank there and
// goes on at the indent.
static void Write(std::string& out, std::string line, size_t indent) {
  while (Length(line) > margin) {
    size_t end = 0;
    for (size_t at = indent; at < line.size() && Length(std::string_view(line).substr(0, at + 1)) <= margin; ++at) {
      if ((line[at] == ';' || line[at] == ',') && line[at + 1] == ' ') end = at + 1;
    }
    // A cut within the indent would leave the rest as long as before and never end, so a line with
    // no place to cut stays too long.
    if (end <= indent) break;
    out.append(line, 0, end) += '\n';
    line = std::string(indent, ' ').append(line, end + 1);
  }
  out += line + '\n';
}

// Attributes that don't fit go on 4 further in than the tag, and values that are cut 6 further in,
// so the two can be told apart.
static void WriteTag(std::string& out, std::string_view tag, size_t indent) {
  std::string_view end = tag.ends_with("/>") ? "/>" : ">";
  std::string line(indent, ' ');
  auto words = Words(tag.substr(0, tag.size() - end.size()));
  for (auto& word : words) {
    auto text = Joined(word);
    // The bracket joins the last word before it is measured, so it can't be pushed over the
    // margin.
    if (&word == &words.back()) text += end;
    if (&word != &words.front()) {
      // With 150 characters in the line, an attribute of 9 still fits, blank included; one of 10
      // starts a new line.
      if (Length(line) + 1 + Length(text) > margin) {
        Write(out, line, indent + 6);
        line = std::string(indent + 4, ' ');
      } else {
        line += ' ';
      }
    }
    line += text;
  }
  Write(out, line, indent + 6);
}

// Goes from tag to tag, looking at what lies between them. depth counts the elements that are open
// and sets the indent.
static std::string Formatted(std::string_view xml) {
  std::string out;
  size_t depth = 0;
  for (size_t at = 0; at < xml.size();) {
    size_t begin = xml.find('<', at);
    auto between = xml.substr(at, begin - at);
    auto text = between.find_first_not_of(" \t\r\n");
    if (text != between.npos) {                 // words stay beside their element
      if (xml.substr(begin, 2) != "</") throw std::runtime_error("text between elements: " + std::string(between.substr(text, 60)));
      at = EndOfTag(xml, begin);
      // The opening tag has been written already, so its last line is taken back and joined with
      // the words and the closing tag: "<a>", "hi" and "</a>" become "<a>hi</a>". The search
      // starts before the final line break, which would otherwise be found first.
      size_t line = out.rfind('\n', out.size() - 2) + 1;
      auto whole = out.substr(line, out.size() - line - 1).append(Joined(between)).append(xml.substr(begin, at - begin));
      out.resize(line);
      Write(out, whole, --depth * 2 + 4);
      continue;
    }
    if (begin == xml.npos) break;
    // Two line breaks or more mean an empty line. One is kept, but not at the top nor before a
    // closing tag.
    bool hasGap = std::count(between.begin(), between.end(), '\n') > 1;
    at = EndOfTag(xml, begin);
    auto tag = xml.substr(begin, at - begin);
    if (tag.starts_with("</")) {
      --depth;
      out += std::string(depth * 2, ' ').append(tag) + '\n';
      continue;
    }
    if (hasGap && !out.empty()) out += '\n';
    if (tag.starts_with("<!--")) {
      out += std::string(depth * 2, ' ').append(tag) + '\n';
      continue;
    }
    WriteTag(out, tag, depth * 2);
    // Elements that close themselves and declarations open nothing.
    if (!tag.ends_with("/>") && !tag.starts_with("<?")) ++depth;
  }
  return out;
}

int main(int count, char** words) {
  bool isCheck = count > 1 && std::string_view(words[1]) == "--check";
  int status = 0;
  for (int i = isCheck ? 2 : 1; i < count; ++i) {
    std::stringstream read;
    read << std::ifstream(words[i]).rdbuf();
    try {
      // The whole file is in memory by now, so it can be written over below.
      auto formatted = Formatted(read.view());
      if (formatted == read.view()) continue;
      if (isCheck) {
        std::cout << words[i] << " is not formatted\n";
        status = 1;
      } else {
        std::ofstream(words[i]) << formatted;
      }
    } catch (const std::exception& error) {
      // The file stays as it was and the others still get their turn; only the exit status
      // remembers it.
      std::cout << words[i] << ": " << error.what() << '\n';
      status = 1;
    }
  }
  return status;
}
