/*
 * Lets the game engine run inside this process, one call at a time, and turns single layout
 * templates into canvases. The constructor starts the app and makes two layout folders known; each
 * Draw then builds one object around a template, lets the app play, captures the screen and
 * destroys the object. The small components are there for those templates: they take values from
 * the layout text and put real views of the game into a chosen state when they start. The folder
 * of paintings is shared through a static, as the layout creates the components and the
 * constructor can't hand them anything.
 */
#include "GamePictures.h"
#include "cards/CardIcon.h"
#include "engine/files/Files.h"
#include "engine/scene/Layout.h"
#include "engine/scene/graphics/Image.h"
#include "live/select/SongSelectList.h"
#include "live/stage/AutoPlayer.h"
#include "live/view/Hud.h"
#include "live/view/LaneView.h"
#include "live/view/SkillEffects.h"
#include "world/charts/ChartWriter.h"

using namespace Engine;

namespace World {

// Set before the app starts, so that it is there when the first PaintedPicture is created. One
// value serves the whole process.
static std::filesystem::path paintings;

// Shows one of the world's own pictures.
class PaintedPicture : public Component {
  COMPONENT(PaintedPicture, Component)
  FIELD(file, std::string);
  RECORD_END
  void OnCreate() override {
    auto path = (paintings / file).string();
    auto picture = Files::Read(path);
    // A file that can't be read and one that can't be decoded both end as nullopt, and so in the
    // same exception.
    auto decoded = picture ? DecodePicture(*picture) : std::nullopt;
    if (!decoded) throw std::runtime_error("cannot read " + path);
    Get<RawImage>()->SetTexture(std::make_shared<Texture>(std::move(*decoded), file));
  }
};

struct LaneMomentNote {
  RECORD(LaneMomentNote, NoBase)
  FIELD(beat, float) = 0;                       // half a second each
  // Cast to ChartNoteType by its number below, so both enums have to agree in their values.
  FIELD(type, NoteType) = NoteType::Tap;
  FIELD(lane, int32_t) = 3;
  FIELD(size, int32_t) = 1;
  FIELD(hand, int32_t) = 0;
  RECORD_END
};

// A lane on which somebody has played these notes well until now.
class LaneMoment : public Component {
  COMPONENT(LaneMoment, Component)
  FIELD(lane, Ref<LaneView>);
  FIELD(notes, std::vector<LaneMomentNote>);
  FIELD(now, float) = 2;                        // seconds
  RECORD_END
  void OnStart() override {
    constexpr int ticksPerBeat = 48;
    Chart chart;
    // Beats are rounded to the nearest tick: 1.5 becomes 72, a third becomes 16.
    for (auto& note : notes)
      chart.notes.push_back({.tick = static_cast<int>(std::lround(note.beat * ticksPerBeat)),
        .type = static_cast<ChartNoteType>(note.type),
        .lane = note.lane,
        .size = note.size,
        .hand = note.hand});
    // Without them there are no notes for skills.
    std::vector<const CardMaster*> unit;
    // The first nine cards with a live skill are taken, or fewer if there aren't so many.
    for (auto& card : CardMaster::Load())
      if (unit.size() < 9 && card.LiveSkillMemberMaster()) unit.push_back(&card);
    play.emplace(Live::Setup{.Chart = {WriteChart(chart), 1, 120}, .Unit = unit, .Atk = 20'000, .Tension = 300, .ScoreRankSBorder = 1e6f});
    // Subscribed before the loop, or the lane would miss the hits that are played in it.
    play->OnJudged.Subscribe(*this, [this](auto& judged) { lane->Hit(judged.Note, judged.Evaluation); });
    Live::AutoPlayer player(*play);
    Touches fingers;
    // The live is played ahead within OnStart, in steps of a sixtieth of a second: about 119 of
    // them for `now` = 2. In each step the player moves the fingers first, because Update judges
    // the touches of that same frame.
    constexpr float step = 1 / 60.f;
    for (float time = step; time < now; time += step) {
      player.Play(fingers, time);
      play->Update(time, fingers.NextFrame(step));
    }
    // The lane gets the play only when it has arrived at `now`. Nothing here updates it
    // afterwards, so the notes stand still for the picture.
    lane->Follow(&*play);
  }
  // The lane was given a pointer into this component, so it has to let go before `play` is
  // destroyed.
  void OnDestroy() override { lane->Follow(nullptr); }
  std::optional<Live::Play> play;
};

class SkillMoment : public Component {
  COMPONENT(SkillMoment, Component)
  FIELD(type, LiveSkillType) = LiveSkillType::ScoreUp;
  RECORD_END
  void OnStart() override { Get<SkillBadge>()->Initialize(type); }
};

// A card's frame, type and rarity; its face is a painted picture.
class CardMoment : public Component {
  COMPONENT(CardMoment, Component)
  FIELD(type, ::CardType) = ::CardType::Vocalist;
  FIELD(rarity, ::Rarity) = ::Rarity::GoldS;
  RECORD_END
  void OnStart() override {
    GetBelow<CardTypeFrame>()->SetCardType(type);
    GetBelow<CardTypeIcon>()->SetCardMainType(type);
    GetBelow<RarityMark>()->SetRarity(rarity, false);
  }
};

class TypeMoment : public Component {
  COMPONENT(TypeMoment, Component)
  FIELD(type, ::CardType) = ::CardType::Vocalist;
  RECORD_END
  void OnStart() override { Get<CardTypeMark>()->SetType(type); }
};

class LevelMoment : public Component {
  COMPONENT(LevelMoment, Component)
  FIELD(difficulty, ::Difficulty) = ::Difficulty::Easy;
  RECORD_END
  void OnStart() override {
    ChartModel chart(1, difficulty, ChartCategory::Normal, ChartOpenType::Released);
    Get<SongDifficultyButton>()->Render(difficulty, &chart, true);
  }
};

// The displays of a live that goes well.
class DisplaysMoment : public Component {
  COMPONENT(DisplaysMoment, Component)
  RECORD_END
  void OnStart() override {
    using namespace LiveStage::Main;
    // All views below are asked for, so a template may hold just some of these displays and the
    // others are passed over.
    for (auto* view : Host().GetAllBelow<HpView>()) view->UpdateView(186, 300);
    for (auto* view : Host().GetAllBelow<ScoreView>()) view->UpdateScore(846'210, ScoreRank::A, 0.86f);
    for (auto* view : Host().GetAllBelow<ComboView>()) view->UpdateNumber(128, ComboStatus::FullCombo);
  }
};

GamePictures::GamePictures(const std::filesystem::path& painted) {
  paintings = painted;
  App::Start({.stepped = true});
  // Both folders are relative: the process has to run in the root of the sources.
  Layouts::AddFolder("src");
  Layouts::AddFolder("world/help");
}

GamePictures::~GamePictures() {
  App::End();
  Layouts::Forget();
}

Art::Canvas GamePictures::Draw(const std::string& piece, Color main) {
  // Split at the first blank: "Button おまかせ" uses the template Help/Button with text="おまかせ", while
  // "Tap" gets no text attribute. The word goes into the markup as it is, so it must not contain a
  // quotation mark.
  auto blank = piece.find(' ');
  auto text = blank == piece.npos ? std::string() : fmt::format(" text=\"{}\"", piece.substr(blank + 1));
  auto object = Layouts::CreateFromText(fmt::format("<template name=\"Piece\" anchor=\"stretch\"><Camera size=\"60\"/><Theme main=\"{}\"/>"
                                                    "<Canvas/><use template=\"Help/{}\" size=\"214,120\"{}/></template>",
    main.ToText(), piece.substr(0, blank), text));
  App::Play(1);
  auto picture = Drawing::Capture(Width, Height);
  object->Destroy();
  App::Frame(0.1);

  Art::Canvas canvas(Width, Height);
  for (int y = 0; y < Height; ++y)
    for (int x = 0; x < Width; ++x) {
      // The capture has its lowest row first: row 0 of the canvas comes from row 359.
      auto* p = picture.At(x, Height - 1 - y);
      // Red, green and blue are packed below a full alpha, whatever alpha was captured: 255, 128,
      // 0 becomes 0xFFFF8000.
      canvas.Pixels()[y * Width + x] = 0xFF000000u | static_cast<uint32_t>(p[0] << 16 | p[1] << 8 | p[2]);
    }
  return canvas;
}

}
