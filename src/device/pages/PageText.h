#pragma once
// What is to be read in a web page: its texts, links and fields in their order. Scripts and styles are passed over.
#include <string>
#include <string_view>
#include <vector>

enum class PageBlockKind { Title, Heading, Text, Item, Link, Field, Send, Line, Picture };

struct PageBlock {
  PageBlockKind kind;
  std::string text;                // of a field: what it holds at first
  std::string target;              // a link's address, a form's for its fields and button
  std::string name{};              // of a field
  std::string picture{};           // its address; of an item or a link, of what is shown beside it
  int limit = 0;                   // characters that a field takes; 0: any number
  bool operator==(const PageBlock&) const = default;
};

std::vector<PageBlock> ReadPage(std::string_view html);
// A link's whole address, as seen from a page.
std::string ResolveLink(std::string_view page, std::string_view link);
// What an address after "game:" says: key, colon and value. A browser makes "inherit?id=1&password=x" of a form.
std::string ReadMessage(std::string_view address);
