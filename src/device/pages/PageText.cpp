/*
 * Turns HTML into a flat list of blocks and works out the addresses met in it. Reader goes through
 * the text once and builds no tree. Text gathers in a buffer until a tag that begins or ends a
 * block closes it, and the kind, link, form and picture set by earlier tags decide what the block
 * becomes. Fields, lines and lone pictures are added directly, after the text before them.
 * ResolveLink and ReadMessage need no Reader and work on addresses alone.
 */
#include "PageText.h"
#include "engine/crypt/Encoding.h"
#include "engine/text/Utf8.h"
#include <algorithm>
#include <charconv>
#include <cstdlib>

namespace {

// Changes ASCII letters only and keeps the length, so a position found in the result also holds in
// the original.
std::string Lower(std::string_view text) {
  std::string lower(text);
  for (auto& letter : lower)
    if (letter >= 'A' && letter <= 'Z') letter += 32;
  return lower;
}
bool IsBlank(char letter) { return letter == ' ' || letter == '\n' || letter == '\r' || letter == '\t' || letter == '\f'; }

// Gives an empty string for whatever it doesn't know, and Unescape then leaves the "&" as it
// stands.
std::string ReadEntity(std::string_view name) {
  for (auto [known, text] : {std::pair("amp", "&"), {"lt", "<"}, {"gt", ">"}, {"quot", "\""}, {"apos", "'"}, {"nbsp", "\u00a0"}})
    if (name == known) return text;
  if (!name.starts_with('#')) return {};
  bool isHex = name.size() > 1 && (name[1] == 'x' || name[1] == 'X');
  auto digits = name.substr(isHex ? 2 : 1);
  uint32_t code = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), code, isHex ? 16 : 10);
  // All digits must be used up, and control characters, surrogates and numbers beyond Unicode are
  // refused: "#65" and "#x41" give A, "#10" and "#65a" nothing.
  bool isText =
    error == std::errc{} && end == digits.data() + digits.size() && code >= 32 && code < 0x110000 && (code < 0xd800 || code > 0xdfff);
  std::string text;
  if (isText) Engine::AppendCharacter(text, static_cast<char32_t>(code));
  return text;
}

std::string Unescape(std::string_view text) {
  std::string plain;
  for (size_t i = 0; i < text.size(); ++i) {
    // The semicolon must be among the 12 characters from the "&" on. For "&amp;" end is 4 and the
    // name is the 3 characters between; adding 4 to i then lands on the semicolon, which the loop
    // steps over. What was put in isn't read again, so "&amp;lt;" becomes "&lt;".
    auto end = text[i] == '&' ? text.substr(i, 12).find(';') : text.npos;
    auto entity = end == text.npos ? std::string() : ReadEntity(text.substr(i + 1, end - 1));
    if (entity.empty()) plain += text[i];
    else {
      plain += entity;
      i += end;
    }
  }
  return plain;
}

struct Tag {
  std::string name;                // with "/" before it at an end
  // A view into the page's text, so a Tag must not outlive it.
  std::string_view attributes;
  std::string Attribute(std::string_view wanted) const;
};

// The wanted name must be in lower case. The first match counts, and an attribute that is missing
// or has no value gives an empty string.
std::string Tag::Attribute(std::string_view wanted) const {
  for (size_t at = 0; at < attributes.size();) {
    while (at < attributes.size() && (IsBlank(attributes[at]) || attributes[at] == '/')) ++at;
    size_t start = at;
    while (at < attributes.size() && !IsBlank(attributes[at]) && attributes[at] != '=') ++at;
    auto key = attributes.substr(start, at - start);
    std::string_view value;
    if (at < attributes.size() && attributes[at] == '=') {
      char quote = ++at < attributes.size() ? attributes[at] : ' ';
      if (quote == '"' || quote == '\'') {
        // Without a closing quote the value runs to the end of the tag.
        auto end = std::min(attributes.find(quote, at + 1), attributes.size());
        value = attributes.substr(at + 1, end - at - 1);
        at = end + 1;
      } else {
        start = at;
        while (at < attributes.size() && !IsBlank(attributes[at])) ++at;
        value = attributes.substr(start, at - start);
      }
    }
    if (Lower(key) == wanted) return Unescape(value);
    if (key.empty()) ++at;
  }
  return {};
}

class Reader {
public:
  std::vector<PageBlock> Read(std::string_view html) {
    while (!html.empty()) {
      auto open = std::min(html.find('<'), html.size());
      AddText(html.substr(0, open));
      html.remove_prefix(open);
      if (html.empty()) break;
      if (html.starts_with("<!--")) {
        // A comment that isn't closed takes the rest of the page with it.
        auto end = html.find("-->");
        html.remove_prefix(end == html.npos ? html.size() : end + 3);
        continue;
      }
      // Without a ">" the last character stands in for it, so the rest is used up and the loop
      // ends.
      auto close = std::min(html.find('>'), html.size() - 1);
      auto inside = html.substr(1, close - 1);
      // The search starts at 1 so that the slash of an end tag stays in its name: "/p" remains
      // "/p", while "br/" gives "br".
      auto nameEnd = std::min(inside.find_first_of(" \n\r\t/", 1), inside.size());
      Tag tag{Lower(inside.substr(0, nameEnd)), inside.substr(nameEnd)};
      html.remove_prefix(close + 1);
      if (tag.name == "script" || tag.name == "style" || tag.name == "title") {
        // Skips to the end tag, which the next round takes like any other tag.
        auto end = Lower(html).find("</" + tag.name);
        html.remove_prefix(std::min(end, html.size()));
      } else Take(tag);
    }
    Finish();
    return std::move(blocks);
  }

private:
  // Blanks shrink to one, even across tags, because the end of the gathered text is looked at: "a
  // <b> b</b>" gives "a b". Non-breaking spaces are kept.
  void AddText(std::string_view piece) {
    for (char letter : Unescape(piece)) {
      if (!IsBlank(letter)) text += letter;
      else if (!text.empty() && !IsBlank(text.back())) text += ' ';
    }
  }
  void Finish() {
    while (!text.empty() && IsBlank(text.back())) text.pop_back();
    if (!text.empty()) blocks.push_back({kind, std::move(text), link, {}, std::move(picture)});
    // A string that was moved from has no certain content, so both are cleared before new text
    // comes in.
    text.clear();
    picture.clear();
  }
  // The target is empty unless given, so the next block loses the link. "See <a>here</a> now"
  // becomes a text, a link and a text.
  void Begin(PageBlockKind next, std::string target = {}) {
    Finish();
    kind = next;
    link = std::move(target);
  }
  // Inline styling such as "b" leaves the block open. A tag without a case of its own, "p" or
  // "/h1" for instance, ends it and goes on as plain text.
  void Take(const Tag& tag) {
    auto& name = tag.name;
    if (name == "br") {
      if (!text.empty()) text += '\n';
    } else if (name == "h1") Begin(PageBlockKind::Title);
    else if (name == "h2" || name == "h3" || name == "h4") Begin(PageBlockKind::Heading);
    else if (name == "li") Begin(PageBlockKind::Item);
    else if (name == "img") {
      if (kind == PageBlockKind::Item || kind == PageBlockKind::Link) picture = tag.Attribute("src");
      else {
        Finish();
        blocks.push_back({PageBlockKind::Picture, {}, {}, {}, tag.Attribute("src")});
      }
    } else if (name == "a") Begin(PageBlockKind::Link, tag.Attribute("href"));
    else if (name == "button") Begin(PageBlockKind::Send, form);
    else if (name == "hr") {
      Begin(PageBlockKind::Text);
      blocks.push_back({PageBlockKind::Line, {}, {}});
    } else if (name == "form") {
      Begin(PageBlockKind::Text);
      form = tag.Attribute("action");
    } else if (name == "/form") {
      Begin(PageBlockKind::Text);
      form.clear();
    } else if (name == "input") {
      Begin(PageBlockKind::Text);
      // A submit input is a button with its value as the label. Without a maxlength atoi gives 0,
      // which means no limit.
      bool isButton = tag.Attribute("type") == "submit";
      blocks.push_back({isButton ? PageBlockKind::Send : PageBlockKind::Field, tag.Attribute("value"), form, tag.Attribute("name"), {},
        std::atoi(tag.Attribute("maxlength").c_str())});
    } else if (name != "b" && name != "/b" && name != "span" && name != "/span" && name != "strong" && name != "/strong" && name != "em" &&
      name != "/em")
      Begin(PageBlockKind::Text);
  }
  std::vector<PageBlock> blocks;
  PageBlockKind kind = PageBlockKind::Text;
  std::string text, link, form, picture;
};

}

std::vector<PageBlock> ReadPage(std::string_view html) { return Reader().Read(html); }

std::string ResolveLink(std::string_view page, std::string_view link) {
  auto colon = link.find(':');
  // A colon before any slash, question mark or hash ends a scheme, so "game:x" is whole already
  // but "a/b:c" isn't.
  if (colon != link.npos && colon < link.find_first_of("/?#")) return std::string(link);
  auto host = page.find("://");
  auto path = std::min(host == page.npos ? page.npos : page.find('/', host + 3), page.size());
  if (link.starts_with("//")) return std::string(page.substr(0, page.find(':') + 1)).append(link);
  if (link.starts_with('/')) return std::string(page.substr(0, path)).append(link);
  // Cut off first, so that a slash inside the query isn't taken for the end of a folder.
  auto plain = page.substr(0, page.find_first_of("?#"));
  if (link.starts_with('?')) return std::string(plain).append(link);
  auto slash = plain.rfind('/');
  // From /a/b?q=1 the link "c" leads to /a/c. A last slash before path belongs to "://": the page
  // is a bare host and gets a slash of its own.
  return (slash == plain.npos || slash < path ? std::string(page.substr(0, path)) + "/" : std::string(plain.substr(0, slash + 1)))
    .append(link);
}

// A question mark before any colon shows that a browser put the form together, and
// "inherit?id=1&password=x" becomes "inherit:1,x". Other addresses are only unescaped.
std::string ReadMessage(std::string_view address) {
  auto question = address.find('?');
  if (question == address.npos || question > address.find(':')) return Engine::UnescapeUrl(address);
  std::string message(address.substr(0, question));
  for (char sign = ':'; question != address.npos; sign = ',') {
    address.remove_prefix(question + 1);
    question = address.find('&');
    auto field = address.substr(0, question);
    // Unescaped after the split, so an escaped "&" in a value doesn't divide it. A field without
    // "=" gives an empty value; for an empty field the position wraps round to 0, which does too.
    message += sign + Engine::UnescapeUrl(field.substr(std::min(field.find('='), field.size() - 1) + 1), true);
  }
  return message;
}
