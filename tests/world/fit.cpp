// The game is for all ages: what its idols wear, and what is said about them.
#include <gtest/gtest.h>

#include <atomic>
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <mutex>
#include <thread>

#include "world/cast/Cast.h"
#include "world/form/ClothesKit.h"

using namespace World;
using namespace World::Art;

namespace {

// Every idol in all she wears, and in every dress of the shop.
std::vector<std::pair<std::string, std::pair<Look, Pose>>> worn(const Cast& cast) {
  std::vector<std::pair<std::string, std::pair<Look, Pose>>> all;
  for (auto& idol : cast.idols) {
    for (auto outfit : {Outfit::Stage, Outfit::Uniform, Outfit::Casual, Outfit::Lesson, Outfit::Festival, Outfit::Winter})
      for (int dress = 0; dress < (outfit == Outfit::Stage ? 3 : 1); dress++)
        all.push_back({fmt::format("{} {} {}", idol.name, Engine::NameOf(outfit), dress), {idol, {.outfit = outfit, .dress = dress}}});
  }
  for (auto& dress : cast.dresses) all.push_back({dress.name, {dress, {.dress = dress.coloring}}});
  return all;
}

}

TEST(Clothes, CoverHerHoweverSheMoves) {
  Cast cast = LoadCast("world/cast");
  auto all = worn(cast);
  std::atomic<size_t> next = 0;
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
  std::vector<std::jthread> threads;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
    threads.emplace_back([&] {
      for (size_t k; (k = next++) < all.size();) {
        auto [name, who] = all[k];
        auto& stances = Engine::EnumOf<Stance>().Items();
        // Each in another eighth of all ways to stand, and everybody in those that lift a skirt.
        for (size_t s = 0; s < stances.size(); s++) {
          auto stance = who.second.stance = static_cast<Stance>(stances[s].value);
          bool isWild = stance == Stance::Jump || stance == Stance::Run || stance == Stance::Twirl || stance == Stance::Cheer;
          if (s % 8 == k % 8 || isWild)
            for (bool isSmall : {false, true}) look(name, who.first, who.second, stances[s].name, isSmall);
        }
      }
    });
}

TEST(Clothes, DoNotPassForSkin) {
  Cast cast = LoadCast("world/cast");
  for (auto& [name, who] : worn(cast)) {
    auto c = Form::Tailor::ColorsOf(who.first, who.second);
    for (auto cloth : {c.bodice, c.panel, c.over, c.hem, c.middle, c.under}) EXPECT_FALSE(Form::Tailor::PassesForSkin(cloth)) << name;
  }
}

// Nobody owns an idol, touches her or wishes to be hers.
TEST(Texts, AreFitForAllAges) {
  for (std::filesystem::path folder : {"world", "server", "src"})
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      auto type = entry.path().extension();
      if (type != ".txt" && type != ".xml" && type != ".song" && (type != ".cpp" || folder == "src")) continue;
      std::ifstream file(entry.path());
      int number = 0;
      for (std::string line; std::getline(file, line);) {
        number++;
        for (auto word :
          {"下僕", "奴隷", "ご主人様", "下着", "裸", "脱が", "脱げない縫製", "帯をほど", "布団に入りたい", "怒られたい", "叱られたい",
            "くすぐったい", "大胆だ", "いたずらな指", "さわらないで", "もっとなで", "全角度", "浮気", "あーん！", "もっと見ていい"})
          EXPECT_EQ(line.find(word), line.npos) << entry.path() << ":" << number << ": " << word;
      }
    }
}
