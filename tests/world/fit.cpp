// The game is for all ages: what its idols wear, and what is said about them.
#include <gtest/gtest.h>

#include <atomic>
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <functional>
#include <mutex>
#include <regex>
#include <thread>

#include "engine/files/Table.h"
#include "world/art/Covers.h"
#include "world/art/Moments.h"
#include "world/cast/Cast.h"
#include "world/form/ClothesKit.h"
#include "world/form/Person.h"
#include "world/stage/Poses.h"

using namespace World;
using namespace World::Art;

namespace {

// Every idol in all she wears, and in every dress of the shop.
std::vector<std::pair<std::string, std::pair<Look, Pose>>> worn(const Cast& cast) {
  std::vector<std::pair<std::string, std::pair<Look, Pose>>> all;
  auto idols = cast.idols;
  idols.insert(idols.end(), cast.guests.begin(), cast.guests.end());
  for (auto& idol : idols)
    for (auto& item : Engine::EnumOf<Outfit>().Items()) {
      auto outfit = static_cast<Outfit>(item.value);
      for (int dress = 0; dress < (outfit == Outfit::Stage ? 3 : 1); dress++)
        all.push_back({fmt::format("{} {} {}", idol.name, item.name, dress), {idol, {.outfit = outfit, .dress = dress}}});
    }
  for (auto& other : cast.others) all.push_back({other.name, {other, {.outfit = Outfit::Casual}}});
  for (auto& dress : cast.dresses) all.push_back({dress.name, {dress, {.dress = dress.coloring}}});
  return all;
}

void eachAtOnce(size_t count, const std::function<void(size_t)>& look) {
  std::atomic<size_t> next = 0;
  std::vector<std::jthread> threads;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
    threads.emplace_back([&] {
      for (size_t k; (k = next++) < count;) look(k);
    });
}

}

TEST(Clothes, CoverHerHoweverSheMoves) {
  Cast cast = LoadCast("world/cast");
  auto all = worn(cast);
  std::mutex mutex;
  auto look = [&](const std::string& name, const Look& look, Pose pose, std::string_view stance, bool isSmall) {
    pose.small = isSmall;
    // Hair would only hide something.
    Form::Person person{.bones = Form::Stand(look, pose)};
    Form::AddSkin(person.skin, look, pose, person.bones);
    Form::AddClothes(person.clothes, look, pose, person.bones);
    // From the front and both sides, and as low as any card looks at her.
    for (auto [turn, nod] : {std::pair{0.f, 0.f}, {-40.f, 0.f}, {40.f, 0.f}, {0.f, -14.f}}) {
      int bare =
        Form::CountBare(person.All(), {.target = {0, 300, 0}, .center = {110, 110}, .scale = 0.3f, .turn = turn, .nod = nod}, 220, 220);
      std::lock_guard lock(mutex);
      EXPECT_LE(bare, 8) << name << ", " << stance << (isSmall ? ", little" : "") << ", seen from " << turn << " " << nod;
    }
  };
  eachAtOnce(all.size(), [&](size_t k) {
    auto [name, who] = all[k];
    auto& stances = Engine::EnumOf<Stance>().Items();
    // Each in another sixteenth of all ways to stand, and everybody in those that lift a skirt.
    for (size_t s = 0; s < stances.size(); s++) {
      auto stance = who.second.stance = static_cast<Stance>(stances[s].value);
      bool isWild = stance == Stance::Jump || stance == Stance::Run || stance == Stance::Twirl || stance == Stance::Cheer;
      if (s % 16 == k % 16 || isWild)
        for (bool isSmall : {false, true}) look(name, who.first, who.second, stances[s].name, isSmall);
    }
  });
}

// Whoever squats or lifts a knee towards the viewer parts her skirt, however long it is.
TEST(Clothes, CoverTheLittleDancersInEveryPose) {
  Cast cast = LoadCast("world/cast");
  auto all = worn(cast);
  std::erase_if(all, [](auto& one) { return one.second.second.outfit != Outfit::Stage; });
  for (auto& pose : Stage::StagePoses()) {
    auto stands = Stage::BonesOf(pose);
    for (auto& leg : stands.legs) EXPECT_GT(Form::Dot(Form::Unit(leg.knee - leg.hip), stands.hips.down), 0.7f) << pose.name;
  }
  std::mutex mutex;
  eachAtOnce(all.size(), [&](size_t k) {
    auto& [name, who] = all[k];
    auto worn = Stage::PuppetPose();
    worn.dress = who.second.dress;
    for (auto& pose : Stage::StagePoses()) {
      Form::Person person{.bones = Stage::BonesOf(pose, who.first)};
      Form::AddSkin(person.skin, who.first, worn, person.bones);
      Form::AddClothes(person.clothes, who.first, worn, person.bones);
      int bare = Form::CountBare(person.All(), {.target = {0, 300, 0}, .center = {110, 110}, .scale = 0.3f}, 220, 220);
      std::lock_guard lock(mutex);
      EXPECT_LE(bare, 5) << name << ", " << pose.name;
    }
  });
}

TEST(Clothes, HideTheShortsBelowAShortSkirtWhenSheRuns) {
  for (auto& idol : LoadCast("world/cast").idols)
    for (auto stance : {Stance::Run, Stance::Skip, Stance::Jump, Stance::Twirl, Stance::Cheer}) {
      Pose pose{.stance = stance};
      auto bones = Form::Stand(idol, pose);
      Form::Bodies bodies;
      Form::Tailor::Dresser dresser(bodies, idol, pose, bones);
      for (float angle : {-60, -40, -20, 20, 40, 60}) {
        float a = angle * Engine::pi / 180, hem = 470, shorts = bones.OnLeg(angle < 0 ? -1 : 1, 0, 0.21f).y;
        EXPECT_GT(dresser.Hang({175 * std::sin(a), hem, 140 * std::cos(a)}, hem).y, shorts)
          << idol.name << ", " << (int)stance << ", at " << angle;
      }
    }
}

// Which share of a piece of cloth has a colour that passes for skin, with what is painted on it.
static float skinColored(const Form::Body& cloth) {
  auto& [mesh, material] = cloth;
  float all = 0, passing = 0;
  for (auto& [a, b, c] : mesh.faces) {
    auto &first = mesh.points[a], &second = mesh.points[b], &third = mesh.points[c];
    Engine::Color color = material.color;
    if (auto& paint = material.paint) {
      int width = std::lround(paint->Width() * paint->Dots()), height = std::lround(paint->Height() * paint->Dots());
      Engine::Vec2 at = (first.paint + second.paint + third.paint) / 3;
      int x = std::clamp((int)(at.x * width), 0, width - 1), y = std::clamp((int)(at.y * height), 0, height - 1);
      uint32_t dot = paint->Pixels()[y * width + x];
      float below = 1 - (dot >> 24) / 255.f;
      auto part = [&](float own, int shift) { return own * below + (dot >> shift & 255) / 255.f; };
      color = {part(color.r, 16), part(color.g, 8), part(color.b, 0), 1};
    }
    float size = Form::Cross(second.at - first.at, third.at - first.at).Length() / 2;
    all += size;
    if (Form::Tailor::PassesForSkin(color) && color.r > 0.75f) passing += size;          // no skin is as dark as brown wool
  }
  constexpr float small = 1200;                // buttons, small bows
  return all > small ? passing / all : 0;
}

TEST(Clothes, DoNotPassForSkin) {
  Cast cast = LoadCast("world/cast");
  auto all = worn(cast);
  std::mutex mutex;
  eachAtOnce(all.size(), [&](size_t k) {
    auto [name, who] = all[k];
    auto& [look, pose] = who;
    look.skin = {0, 0, 1, 1};                  // feet in sandals are made together with them
    for (bool isSmall : {false, true}) {
      pose.small = isSmall;
      Form::Bodies clothes;
      Form::AddClothes(clothes, look, pose, Form::Stand(look, pose));
      for (size_t i = 0; i < clothes.size(); i++) {
        auto& material = clothes[i].material;
        bool isLining = material.lineWidth <= 0 && !material.paint;
        float share = isLining ? 0 : skinColored(clothes[i]);
        std::lock_guard lock(mutex);
        EXPECT_LT(share, 0.5f) << name << (isSmall ? ", little" : "") << ", piece " << i << ", " << material.color.ToText();
      }
    }
  });
}

// A friend whose face lies behind somebody's hair or arm, or below the badge in a card's corner, might as well be left out.
TEST(Faces, AreSeenOnCardsAndStills) {
  struct Picture {
    std::string name;
    bool isCard;
    int idol;
    Pose pose;
    const Framing& framing;
  };
  Cast cast = LoadCast("world/cast");
  auto stills = Engine::ReadBlocks<Still>("world/cast/stills.txt");
  std::vector<Picture> all;
  auto add = [&](bool isCard, auto& one, const Framing& framing) {
    if (!framing.friends.empty())
      all.push_back({fmt::format("{} {}", isCard ? "card" : "episode", one.id), isCard, one.idol,
        {.stance = one.stance, .outfit = one.outfit, .prop = one.prop}, framing});
  };
  for (auto& card : cast.cards) add(true, card, card.framing);
  for (auto& still : stills) add(false, still, still);
  std::mutex mutex;
  eachAtOnce(all.size(), [&](size_t k) {
    auto& [name, isCard, idol, pose, framing] = all[k];
    auto friends = ReadFriends(framing.friends);
    std::vector<Form::Person> people{Framed(cast.Get(idol), pose, framing)};
    for (auto& one : friends)
      people.push_back(Beside(people[0], framing, one, cast.Get(one.idol), pose, isCard && !IsBeside(one, framing)));
    std::vector<Form::Crowd> crowds;
    for (auto& person : people) crowds.push_back(person.All());
    // Half as large as they are painted is fine enough.
    auto camera = CameraOf(framing, people[0]);
    camera.center = camera.center * 0.5f;
    camera.scale *= 0.5f;
    auto hidden = Form::HiddenFaces(crowds, camera, (isCard ? cardWidth : 576) / 2, (isCard ? cardHeight : 324) / 2);
    std::lock_guard lock(mutex);
    for (size_t i = 0; i < people.size(); i++) {
      bool looksAway = std::abs(i ? friends[i - 1].turn : framing.camera.x) > 90;
      EXPECT_TRUE(looksAway || hidden[i] <= 0.2f) << name << ", " << cast.Get(i ? friends[i - 1].idol : idol).name << ": " << hidden[i];
    }
    if (isCard)
      for (auto& one : friends) EXPECT_GT((one.face - Vec2{85, 90}).Length(), 95) << name << ", " << cast.Get(one.idol).name;
  });
}

// What nobody says to a child or about one. A word stands here only if no fit line needs it: デート is part of アップデート, 裸 of
// 裸足. Whoever writes a new line still has to think.
TEST(Texts, AreFitForAllAges) {
  const std::regex unfit(
    // nobody owns an idol, wishes to be hers or makes little of her
    "下僕|奴隷|ご主人(様|さま)|お仕置き|おしおき|(怒|叱|しか|罵|縛)られたい|(踏ま|抱か|飼わ)れたい|"
    "(女|男)のくせに|ブサイク|ダイエット|"
    // courts her, nor she the player
    "彼氏|恋人|浮気|不倫|嫉妬|ナンパ|口説|プロポーズ|ラブレター|初デート|デートみたい|一目惚れ|"
    "(ふたり|二人)(っ)?きり|(付き合|つきあ)ってください|今夜は帰さ|もっと見てい|"
    "(わたし|わたくし|あたし|アタシ|ボク|ちより)(だけ(を)?(見|みて)|を(、)?食べて)|"
    // touches her
    "キス(し|を|され)|くちづけ|口づけ|くすぐった|抱き寄せ|抱きしめられ|ひざまくら|ひざ枕|膝枕|添い寝|"
    "もっと(なで|撫で)|壁ドン|(はい|お口)、あーん|あーんして|気安くさわ|胸(に|を|、)(さわ|触)|"
    "(一緒|いっしょ)に(寝よう|お風呂)|(同じ|おなじ)(布団|ふとん|ベッド)|布団に入りたい|"
    // looks at her body or under her clothes
    "全裸|半裸|下着|水着|パンチラ|パンツ(が)?見|スカートの(中|なか)|胸の谷間|巨乳|貧乳|おっぱい|お尻|"
    "太もも|ふともも|素肌|(服|シャツ|スカート)(を)?脱|脱が(せ|し|さ)|帯をほど|着替え(を)?のぞ|"
    "セクシー|色っぽ|色気|エッチな|いやらし|悩殺|"
    // drinks, smokes or kills
    "お酒|日本酒|ビール|ワインを|シャンパン|酔っ(ぱら|払)|ほろ酔い|二日酔い|居酒屋|たばこ|タバコ|煙草|"
    "死ね|ぶっ殺|殺してや|人殺し|自殺");
  for (auto folder : {"world", "server", "src"})
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      if (!entry.is_regular_file()) continue;
      std::ifstream file(entry.path());
      int number = 0;
      // Texts stand in all kinds of files; sounds and films have zeros in their first line.
      for (std::string line; std::getline(file, line) && !line.contains('\0');) {
        number++;
        std::smatch found;
        bool isJapanese = std::ranges::any_of(line, [](char c) { return c & 0x80; });
        if (isJapanese && std::regex_search(line, found, unfit)) ADD_FAILURE() << entry.path() << ":" << number << ": " << found.str();
      }
    }
}
