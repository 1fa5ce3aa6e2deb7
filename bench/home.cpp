// What the pictures of home cost, and those of a popup over it, drawn by whatever draws here. CPU: all cores together.
#include "Game.h"
#include "ui/popups/DevuPopupCreator.h"

static void Measure(benchmark::State& state, Game& game) {
  RenderTexture corner(1, 1);
  for (auto _ : state) {
    game.Frame();
    Renderer::Get().Blit(game.screen, corner);
    Renderer::Get().Read(corner);          // waits until all is there
  }
  state.SetLabel(std::string(Renderer::Get().DeviceName()));
}

static void Home(benchmark::State& state) {
  Game game(Scene::Home);
  Measure(state, game);
}
BENCHMARK(Home)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

static void APopupOverIt(benchmark::State& state) {
  Game game(Scene::Home);
  Drawing::Capture(game.screen.Width(), game.screen.Height());         // somebody looks: the screen behind goes out of focus
  Forget(DevuPopupCreator::OkPopupAsync("またあとでね！"));
  game.SlowestOf(60);
  Measure(state, game);
}
BENCHMARK(APopupOverIt)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

BENCHMARK_MAIN();
