#include "Phrases.h"
#include <algorithm>
#include <memory>
#include <unicode/ubrk.h>

namespace Engine {

// The dictionary takes these for words of their own.
static bool BelongsToWordBefore(std::u16string_view rest) {
  constexpr std::u16string_view endings[]{u"さん", u"ちゃん", u"ちゃ", u"くん", u"たち", u"しょ", u"まし", u"ませ", u"へん", u"かも",
    u"ます", u"です", u"けど", u"よね", u"なあ", u"なぁ", u"ねえ", u"ねぇ", u"じゃ", u"すぎ", u"たよ", u"たね", u"たんだ", u"たんで",
    u"てる", u"てい", u"てくれ", u"てくだ", u"てきた", u"てみ", u"しまう", u"しまっ", u"しまい", u"たか", u"たら"};
  return std::ranges::any_of(endings, [&](auto ending) { return rest.starts_with(ending); });
}

static bool IsKanji(std::u16string_view rest) { return !rest.empty() && rest[0] >= 0x4E00 && rest[0] <= 0x9FFF; }
// 懐中|電灯: a word of several, as long as it is one.
static bool IsInsideCompound(std::u16string_view text, size_t place) {
  constexpr size_t longest = 4;
  size_t first = place, end = place;
  while (first > 0 && IsKanji(text.substr(first - 1))) --first;
  while (IsKanji(text.substr(end))) ++end;
  return first < place && place < end && end - first <= longest;
}

// 誕生|日の, 十二|人: one sign that ends a word. A verb goes on in kana that are no particle.
static bool IsLastSign(std::u16string_view text, size_t place) {
  constexpr std::u16string_view numbers = u"一二三四五六七八九十百千万", particles = u"のはにをがでともへだかや";
  if (place >= text.size() || !IsKanji(text.substr(place)) || !IsKanji(text.substr(place - 1))) return false;
  if (numbers.contains(text[place - 1])) return true;
  auto next = place + 1 < text.size() ? text[place + 1] : u'。';
  bool isHiragana = next >= u'ぁ' && next <= u'ん';
  return !IsKanji({&next, 1}) && (!isHiragana || particles.contains(next));
}

// Where the word begins that the dictionary tears apart at this place: いちばんか|わいい.
static size_t BeginOfWord(std::u16string_view text, size_t place) {
  constexpr std::u16string_view words[]{u"かわい", u"くださ", u"うれし", u"おいし", u"おもしろ", u"はんぶん", u"いっしょ", u"いっしゅん",
    u"さみし", u"すっごく", u"ひみつ", u"ようこそ", u"うなず", u"おかわり", u"まちがえ", u"ごほうび", u"しおり", u"しおん", u"くつひも",
    u"お誕生日", u"お茶会", u"親密度"};
  for (auto word : words)
    for (size_t inside = 1; inside < word.size() && inside <= place; ++inside)
      if (text.substr(place - inside).starts_with(word)) return place - inside;
  return place;
}

// すぐお|返事: a polite お belongs to the word that it adorns.
static bool HasPoliteEnd(std::u16string_view phrase) { return phrase.size() > 1 && (phrase.ends_with(u'お') || phrase.ends_with(u'ご')); }
static bool IsKatakana(char16_t c) { return (c >= u'ァ' && c <= u'ヺ') || c == u'ー'; }

// マロング|ラッセ: what the dictionary lacks.
static bool IsInsideWord(std::u16string_view text, size_t place) {
  return place < text.size() && IsKatakana(text[place - 1]) && IsKatakana(text[place]);
}

// パン|屋さん.
static bool IsShop(std::u16string_view text, size_t place) { return text.substr(place).starts_with(u'屋') && IsKatakana(text[place - 1]); }

// いいよ。……|またね: the silence belongs to what follows it.
static size_t BeginOfSilence(std::u16string_view text, size_t place) {
  size_t first = place;
  while (first > 0 && text[first - 1] == u'…') --first;
  return first > 0 && first < place && std::u16string_view(u"。！？").contains(text[first - 1]) ? first : place;
}

// 『返事の|場所』: a short name.
static bool IsInsideName(std::u16string_view text, size_t place) {
  constexpr size_t longest = 8;
  auto quote = text.substr(0, place).find_last_of(u"『』");
  return quote != text.npos && text[quote] == u'『' && place - quote <= longest;
}

void FindPhrases(std::u16string_view text, const std::function<void(size_t place, bool torn)>& found) {
  struct Close {
    void operator()(UBreakIterator* iterator) const { ubrk_close(iterator); }
  };
  static const std::unique_ptr<UBreakIterator, Close> phrases = [] {
    UErrorCode error = U_ZERO_ERROR;
    return std::unique_ptr<UBreakIterator, Close>(ubrk_open(UBRK_LINE, "ja-u-lw-phrase", nullptr, 0, &error));
  }();
  UErrorCode error = U_ZERO_ERROR;
  if (phrases) ubrk_setText(phrases.get(), text.data(), static_cast<int32_t>(text.size()), &error);
  if (!phrases || U_FAILURE(error)) return;                // lines then break at any character
  size_t last = 0;
  ubrk_first(phrases.get());
  for (int32_t next; (next = ubrk_next(phrases.get())) != UBRK_DONE;) {
    auto place = static_cast<size_t>(next);
    place = BeginOfWord(text, place);
    if (place <= last) continue;
    if (size_t silence = BeginOfSilence(text, place); silence < place) {
      found(silence, false);
      found(place, true);
      last = place;
      continue;
    }
    if (HasPoliteEnd(text.substr(last, place - last)) && IsKanji(text.substr(place))) --place;
    // A letter alone belongs to what follows it.
    if (place - last == 1 || BelongsToWordBefore(text.substr(place)) || IsLastSign(text, place) || IsInsideWord(text, place) ||
      IsInsideName(text, place))
      continue;
    bool torn = IsInsideCompound(text, place) || IsShop(text, place);
    found(place, torn);
    if (!torn) last = place;
  }
}

}
