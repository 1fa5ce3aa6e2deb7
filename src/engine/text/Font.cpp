/*
 * Finds, measures and shapes the glyphs of named fonts and hands out their outlines. Font::Shape
 * has HarfBuzz shape a word with the face of its first character and fills the gaps through
 * Weight::Find, which tries the substitutes for a single character; both keep their answers. A
 * glyph id carries the face's number in its upper 16 bits and the index within the face in the
 * lower ones, which is how LoadOutline gets back to the face. The list of open faces is shared by
 * all fonts and only grows, so ids stay valid.
 */
#include "Font.h"
#include "../core/Log.h"
#include "DistanceField.h"
#include "Utf8.h"
#include <filesystem>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ft.h>
#include <hb.h>
#include <memory>
#include <stdexcept>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Engine {

namespace {

// Also the key by which Open finds a face again: the same file with another rounding or swell is a
// face of its own, with its own ids and so its own outlines.
struct FaceSource {
  std::string_view file, package;
  float rounding = 0;       // radius of the corners: one family of plain gothics gives the whole game its rounded type
  float swell = 0;          // makes a light face as strong as its neighbours
  bool operator==(const FaceSource&) const = default;
};
constexpr std::string_view mplus = "fonts-mplus";

constexpr std::string_view folders[] = {
  "/usr/share/fonts/opentype/",
  "/usr/share/fonts/truetype/",
  "/usr/local/share/fonts/",
  "/usr/share/fonts/",
};

struct Face {
  FaceSource source;
  uint16_t number;
  hb_blob_t* blob = nullptr;
  FT_Face face = nullptr;
  hb_font_t* shaper = nullptr;
  float unit = 1;                      // one font unit, as a part of the font size
};

std::vector<std::unique_ptr<Face>>& Faces() {
  static auto& faces = *new std::vector<std::unique_ptr<Face>>;      // they stay open until the process ends
  return faces;
}

FT_Library Library() {
  static FT_Library library = [] {
    FT_Library made;
    if (FT_Init_FreeType(&made)) throw std::runtime_error("FreeType does not start");
    return made;
  }();
  return library;
}

Face& Open(const FaceSource& source) {
  for (auto& face : Faces())
    if (face->source == source) return *face;
  for (auto folder : folders) {
    std::string path = std::string(folder) + std::string(source.file);
    if (!std::filesystem::exists(path)) continue;
    auto face = std::make_unique<Face>();
    face->source = source;
    face->number = static_cast<uint16_t>(Faces().size());
    // FreeType reads from this memory as long as the face lives and makes no copy, so the blob is
    // kept with it.
    face->blob = hb_blob_create_from_file_or_fail(path.c_str());
    unsigned length = 0;
    const char* data = face->blob ? hb_blob_get_data(face->blob, &length) : nullptr;
    if (!data || FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(data), length, 0, &face->face))
      throw std::runtime_error("The font file " + path + " cannot be read: reinstall the package " + std::string(source.package));
    // With 1000 units to the em, an advance of 500 becomes 0.5. The shaper's scale is left at font
    // units, so its numbers need the same factor.
    face->unit = 1.f / face->face->units_per_EM;
    hb_face_t* shape = hb_face_create(face->blob, 0);
    face->shaper = hb_font_create(shape);
    hb_face_destroy(shape);
    Faces().push_back(std::move(face));
    return *Faces().back();
  }
  throw std::runtime_error("The font " + std::string(source.file) + " is missing: install the package " + std::string(source.package));
}

}

// A face, and how much its substitutes swell to match it.
struct FontWeight {
  FaceSource face;
  float swell;
};
struct FontRole {
  std::string_view name;
  FontWeight regular, bold;
};

namespace {
constexpr FontWeight bold{{"mplus/Mplus1-Bold.otf", mplus, 0.05f}, 0.022f}, heavy{{"mplus/Mplus1-ExtraBold.otf", mplus, 0.06f}, 0.03f},
  heaviest{{"mplus/Mplus1-Black.otf", mplus, 0.07f}, 0.036f};
// The first role also serves for names that are not in the list.
const FontRole roles[] = {
  {"main", {{"mplus/Mplus1-Medium.otf", mplus, 0.04f}, 0.01f}, {{"mplus/Mplus1-Bold.otf", mplus, 0.05f}, 0.022f}},
  {"title", bold, heavy},
  {"number", heavy, heaviest},
  {"hand", {{"seto/setofont.ttf", "fonts-seto"}, 0}, {{"seto/setofont.ttf", "fonts-seto"}, 0.02f}},
};

// Rare kanji and signs; hearts and notes; little pictures, in one colour.
constexpr FaceSource substitutes[] = {
  {"motoya-l-maruberi/MTLmr3m.ttf", "fonts-motoya-l-maruberi"},
  {"dejavu/DejaVuSans.ttf", "fonts-dejavu-core"},
  {"ancient-scripts/Symbola_hint.ttf", "fonts-symbola"},
};
}

struct Font::Weight {
  Face* face;
  float swell;
  std::vector<std::unique_ptr<FontGlyph[]>> pages;      // 256 characters each
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  std::unordered_map<std::string, std::vector<ShapedGlyph>, Hash, std::equal_to<>> words;

  explicit Weight(const FontWeight& weight) : face(&Open(weight.face)), swell(weight.swell) {}

  static bool IsMissing(FontGlyph glyph) { return (glyph.id & 0xffff) == 0; }
  static FontGlyph Look(Face& face, char32_t character) {
    auto index = FT_Get_Char_Index(face.face, character);
    return {static_cast<GlyphId>(face.number) << 16 | index, hb_font_get_glyph_h_advance(face.shaper, index) * face.unit};
  }
  // Tries the face itself, then the plain form of a wide letter, then the substitutes in order.
  // When all fail, the face's own missing sign is returned, and Find keeps it.
  FontGlyph Choose(char32_t character) {
    auto glyph = Look(*face, character);
    if (character == U'…' && glyph.advance < 1) {        // Japanese dots stand in the middle of a full place
      glyph.x = (1 - glyph.advance) / 2;
      glyph.y = 0.315f;
      glyph.advance = 1;
    }
    if (!IsMissing(glyph)) return glyph;
    bool wideLetter = (character >= U'０' && character <= U'９') || (character >= U'Ａ' && character <= U'Ｚ') ||
      (character >= U'ａ' && character <= U'ｚ') || std::u32string_view(U"＋＝＜＞＆＊＠＃＄％／＼").contains(character);
    // U+FF21 less 0xfee0 is U+0041, the plain A. The narrow letter keeps a full place: with an
    // advance of 0.6 it moves right by 0.2.
    if (wideLetter)
      if (auto narrow = Look(*face, character - 0xfee0); !IsMissing(narrow)) return {narrow.id, 1, (1 - narrow.advance) / 2};
    for (auto substitute : substitutes) try {
        // Part of the face's key, so weights with different swell open substitutes of their own.
        substitute.swell = swell;
        if (auto other = Look(Open(substitute), character); !IsMissing(other)) return other;
      } catch (const std::exception& error) {
        static std::string told;
        // A missing font file is asked for again with each new character that needs it; a message
        // equal to the last one is not repeated.
        if (std::exchange(told, error.what()) != error.what()) LogWarning("{}", error.what());
      }
    return glyph;
  }
  FontGlyph Find(char32_t character) {
    size_t page = character >> 8;
    if (page >= pages.size()) pages.resize(page + 1);
    if (!pages[page]) {
      pages[page] = std::make_unique<FontGlyph[]>(256);
      // An advance below zero means not looked up yet; zero is a real answer, as marks may have
      // it. U+3042 is entry 66 of page 48.
      std::fill_n(pages[page].get(), 256, FontGlyph{0, -1});
    }
    auto& glyph = pages[page][character & 255];
    if (glyph.advance < 0) glyph = Choose(character);
    return glyph;
  }
};

Font::Font(const FontRole& role) : role(role.name), weights{new Weight(role.regular), new Weight(role.bold)} {}
Font::~Font() {
  delete weights[0];
  delete weights[1];
}

bool Font::Exists(std::string_view name) {
  for (auto& role : roles)
    if (role.name == name) return true;
  return false;
}

Font& Font::Named(std::string_view name) {
  static std::unique_ptr<Font> fonts[std::size(roles)];
  size_t at = 0;
  for (size_t i = 0; i < std::size(roles); ++i)
    if (roles[i].name == name) at = i;
  if (!fonts[at]) fonts[at] = std::make_unique<Font>(roles[at]);
  return *fonts[at];
}

FontGlyph Font::Find(char32_t character, bool bold) { return weights[bold]->Find(character); }

// The result points into the stored words and holds until the store is full and cleared, so use it
// before shaping further words.
std::span<const ShapedGlyph> Font::Shape(std::string_view word, bool bold) {
  auto& weight = *weights[bold];
  if (auto known = weight.words.find(word); known != weight.words.end()) return known->second;
  constexpr size_t mostWords = 8192;       // a long session with a chat: forget rather than grow
  if (weight.words.size() >= mostWords) weight.words.clear();

  size_t start = 0;
  auto first = weight.Find(NextCharacter(word, start));
  auto& face = *Faces()[first.id >> 16];
  static hb_buffer_t* buffer = hb_buffer_create();
  hb_buffer_clear_contents(buffer);
  hb_buffer_add_utf8(buffer, word.data(), static_cast<int>(word.size()), 0, static_cast<int>(word.size()));
  hb_buffer_guess_segment_properties(buffer);
  // Set after the guess, which would choose right to left for some scripts; this way the glyphs
  // follow the order of the text.
  hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
  // One glyph for each character, so that texts can grow and be edited character by character.
  static const hb_feature_t features[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, ~0u}, {HB_TAG('c', 'l', 'i', 'g'), 0, 0, ~0u}};
  hb_shape(face.shaper, buffer, features, std::size(features));

  unsigned count = 0;
  auto* infos = hb_buffer_get_glyph_infos(buffer, &count);
  auto* places = hb_buffer_get_glyph_positions(buffer, &count);
  std::vector<ShapedGlyph> glyphs(count);
  for (unsigned i = 0; i < count; ++i) {
    glyphs[i] = {{static_cast<GlyphId>(face.number) << 16 | infos[i].codepoint, places[i].x_advance * face.unit,
                   places[i].x_offset * face.unit, places[i].y_offset * face.unit},
      infos[i].cluster};
    // After shaping this is a glyph index, and zero means that the face lacks the character.
    if (infos[i].codepoint) continue;
    size_t position = infos[i].cluster;
    unsigned first = i;
    // A letter and its marks can share one cluster, the byte where the letter begins. Stepping
    // over one character for each earlier glyph of the cluster leads to this glyph's own: for a
    // mark right behind its letter, one step.
    for (; first > 0 && infos[first - 1].cluster == infos[i].cluster; --first) NextCharacter(word, position);
    auto glyph = weight.Find(NextCharacter(word, position));
    if (first < i) {                       // a mark on the letter before it
      // A mark that no face has becomes a space without width rather than a missing sign over the
      // letter.
      if (Weight::IsMissing(glyph)) glyph = weight.Find(' ');
      glyph.advance = 0;
    }
    static_cast<FontGlyph&>(glyphs[i]) = glyph;
  }
  return weight.words.emplace(word, std::move(glyphs)).first->second;
}

// Leaves the outline empty when the face is unknown or the glyph can't be loaded or isn't made of
// curves; MakeDistanceField then gives an empty picture.
void LoadOutline(GlyphId glyph, GlyphOutline& outline) {
  outline.Clear();
  if ((glyph >> 16) >= Faces().size()) return;
  auto& face = *Faces()[glyph >> 16];
  if (FT_Load_Glyph(face.face, glyph & 0xffff, FT_LOAD_NO_SCALE | FT_LOAD_NO_BITMAP)) return;
  if (face.face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return;

  struct Pen {
    GlyphOutline& outline;
    float unit;
    Vec2 operator()(const FT_Vector* v) const { return {v->x * unit, v->y * unit}; }
  } pen{outline, face.unit};
  constexpr float tolerance = 0.0008f;
  static const FT_Outline_Funcs funcs = {
    .move_to =
      [](const FT_Vector* to, void* user) {
        auto& p = *static_cast<Pen*>(user);
        p.outline.Close();
        p.outline.Line(p(to));
        return 0;
      },
    .line_to =
      [](const FT_Vector* to, void* user) {
        auto& p = *static_cast<Pen*>(user);
        p.outline.Line(p(to));
        return 0;
      },
    .conic_to =
      [](const FT_Vector* control, const FT_Vector* to, void* user) {
        auto& p = *static_cast<Pen*>(user);
        p.outline.Quadratic(p(control), p(to), tolerance);
        return 0;
      },
    .cubic_to =
      [](const FT_Vector* control1, const FT_Vector* control2, const FT_Vector* to, void* user) {
        auto& p = *static_cast<Pen*>(user);
        p.outline.Cubic(p(control1), p(control2), p(to), tolerance);
        return 0;
      },
    .shift = 0,
    .delta = 0,
  };
  FT_Outline_Decompose(&face.face->glyph->outline, &funcs, &pen);
  outline.Close();
  // Reads closed curves, so it comes after the last Close. It takes the inside to be on the left,
  // as PostScript curves usually run; TrueType ones run the other way, and the ttf faces named
  // here have no rounding.
  if (face.source.rounding > 0) outline.RoundCorners(face.source.rounding);
  outline.swell = face.source.swell;
}

}
