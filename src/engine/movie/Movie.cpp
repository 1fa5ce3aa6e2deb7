/*
 * Plays a movie onto a texture by keeping one clock, time, and showing the picture that belongs to
 * it. Update asks whether the file is open while Preparing and moves the clock while Playing, by
 * the sound where that is heard. Live, a Reader thread fills a short queue from which Update takes
 * what is due; in a stepped run the file is read only when the texture is about to be drawn. Clock
 * and thread both count the rounds of a loop and start again from 0 at a seek, so that their
 * places can be compared.
 */
#include "Movie.h"
#include "../core/Log.h"
#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace Engine {

class Movie::ScreenTexture : public Texture {
public:
  ScreenTexture(const MovieInfo& info, Movie& movie) : Texture(Picture(info.width, info.height), "movie"), movie(&movie) {
    mipmaps = false;
  }
  void BeforeDraw() override {
    if (movie) movie->ShowPicture();
  }
  Movie* movie;
};

// Decodes ahead of what is shown.
class Movie::Reader {
public:
  Reader(std::string path, int64_t firstFrame, bool loop)
    : seekTo(firstFrame), loop(loop), worker([this, path = std::move(path)](std::stop_token stop) { Run(path, stop); }) {}
  ~Reader() {
    worker.request_stop();
    change.notify_all();
  }

  // Set once the first picture is there, or none will come.
  enum class Opened { NotYet, Yes, Failed };
  Opened Look(MovieInfo& into) {
    std::lock_guard lock(guard);
    if (opened == Opened::Yes) into = info;
    return opened;
  }
  void Seek(int64_t frame) {
    std::lock_guard lock(guard);
    seekTo = frame;
    ready.clear();
    change.notify_all();
  }
  void SetLoop(bool value) {
    std::lock_guard lock(guard);
    if (std::exchange(loop, value) != value) change.notify_all();
  }
  // The last picture that is due; the first after a seek at once.
  bool Take(int64_t round, int64_t frame, Picture& screen) {
    std::lock_guard lock(guard);
    due = {round, frame};
    bool taken = false;
    // Runs through all that is due, so only the latest stays on screen. One marked first goes out
    // even when its number lies ahead of the clock; otherwise a seek while paused could show
    // nothing.
    while (!ready.empty() && (ready.front().place <= due || ready.front().first)) {
      // The old screen pixels come back through this swap and go to spare, for Run to decode into
      // instead of a new picture.
      std::swap(screen, ready.front().picture);
      spare.push_back(std::move(ready.front().picture));
      ready.pop_front();
      taken = true;
    }
    if (taken) change.notify_all();
    return taken;
  }

private:
  using Place = std::pair<int64_t, int64_t>;      // round and frame
  struct Decoded {
    Place place;
    bool first;
    Picture picture;
  };
  static constexpr size_t ahead = 3;

  void Run(const std::string& path, const std::stop_token& stop) {
    auto file = MovieFile::Open(path);
    std::unique_lock lock(guard);
    if (!file) {
      opened = Opened::Failed;
      return;
    }
    info = file->Info();
    int64_t round = 0;
    bool ended = false, first = true;
    while (!stop.stop_requested()) {
      if (seekTo) {
        int64_t frame = *std::exchange(seekTo, std::nullopt);
        round = 0;
        ended = false;
        first = true;
        // The file belongs to this thread alone, so the slow calls run unlocked; what other
        // threads may change meanwhile is looked at again after locking.
        lock.unlock();
        file->Seek(frame);
        lock.lock();
        continue;
      }
      // Rounds make places grow across the jump back: (1, 0) comes after (0, 99).
      if (ended && loop) {
        ++round;
        ended = false;
        lock.unlock();
        file->Seek(0);
        lock.lock();
        continue;
      }
      if (ended || ready.size() >= ahead) {
        change.wait(lock);
        continue;
      }
      Picture picture;
      if (!spare.empty()) {
        picture = std::move(spare.back());
        spare.pop_back();
      }
      lock.unlock();
      auto frame = file->Read(picture);
      lock.lock();
      if (!frame && opened == Opened::NotYet) {
        opened = Opened::Failed;
        return;
      }
      // A seek came in while decoding: this picture belongs to the old place.
      if (seekTo) continue;
      if (frame) ready.push_back({{round, *frame}, std::exchange(first, false), std::move(picture)});
      else ended = true;
      opened = Opened::Yes;
      // Too slow for this movie: leave out pictures nobody would see any more.
      while (frame && Place(round, *frame + 4) < due && !seekTo && !stop.stop_requested()) {
        // With picture 10 read and 15 due, (0, 14) < (0, 15) leaves out 11; then 15 < 15 ends it
        // and 12 is read next.
        lock.unlock();
        bool more = file->Skip();
        lock.lock();
        if (!more) break;
        ++*frame;
      }
    }
  }

  std::mutex guard;
  std::condition_variable change;
  std::optional<int64_t> seekTo;
  bool loop;
  Opened opened = Opened::NotYet;
  MovieInfo info;
  Place due{0, 0};
  std::deque<Decoded> ready;
  std::vector<Picture> spare;
  // Declared last, so that it starts when the other fields are there and is joined before they go.
  std::jthread worker;
};

Movie::Movie() : frames(App::At(FrameStep::Deliver, [this] { Update(); })) {}
Movie::~Movie() { Stop(); }

void Movie::SetFile(std::string value) {
  Stop();
  path = std::move(value);
  info = {};
}

void Movie::Prepare() {
  if (state == MovieState::Preparing || state == MovieState::Ready) return;
  if (state == MovieState::Playing || state == MovieState::Ended) {
    // Read before Stop, which sets time and wish back.
    auto wish = Frame();
    Stop();
    wishedFrame = wish;
  }
  state = MovieState::Preparing;
  if (!App::IsStepped()) reader = std::make_unique<Reader>(path, wishedFrame.value_or(0), loop);
}

void Movie::Play() {
  if (state == MovieState::Ready) {
    state = MovieState::Playing;
    StartSound();
  } else if (state == MovieState::Playing) SetPaused(false);
  else {
    // Stop drops the place, so an ended movie begins at frame 0; from Stopped a wished frame is
    // kept.
    if (state == MovieState::Ended) Stop();
    Prepare();
    playWhenReady = true;
  }
}

void Movie::SetPaused(bool value) {
  paused = value;
  sound.SetPaused(value);
}

void Movie::Stop() {
  sound.Stop();
  sound.SetPaused(false);
  reader = nullptr;
  file = nullptr;
  if (screen) screen->movie = nullptr;       // whoever still shows it keeps the last picture
  screen = nullptr;
  state = MovieState::Stopped;
  paused = playWhenReady = false;
  wishedFrame.reset();
  time = 0;
  round = 0;
  shownFrame = -1;
}

void Movie::SetSpeed(float value) {
  value = std::max(value, 0.f);
  if (value == speed) return;
  speed = value;
  if (speed != 1) sound.Stop();
  else if (state == MovieState::Playing) StartSound();
}

void Movie::SeekFrame(int64_t frame) {
  frame = std::max<int64_t>(frame, 0);
  if (state == MovieState::Stopped || state == MovieState::Preparing) {
    wishedFrame = frame;
    if (reader) reader->Seek(frame);
    return;
  }
  if (state == MovieState::Error) return;
  // Before opening, the end is unknown, and Open applies this bound to the wish.
  frame = std::min(frame, info.frames - 1);
  time = static_cast<double>(frame) / info.Rate();
  Sought();
}

void Movie::SeekSeconds(double seconds) {
  if (info.frames == 0) {
    // The rate is not known yet: open the file for it, which takes a moment.
    if (auto opened = MovieFile::Open(path)) info = opened->Info();
    else return;
  }
  SeekFrame(static_cast<int64_t>(seconds * info.Rate() + 1e-6));
}

void Movie::Sought() {
  round = 0;
  shownFrame = -1;
  if (state == MovieState::Ended) state = MovieState::Playing;
  if (reader) reader->Seek(Frame());
  if (state == MovieState::Playing) StartSound();
}

int64_t Movie::Frame() const {
  if (info.frames == 0) return wishedFrame.value_or(0);
  // The small addition catches rounding: time may come from frame / rate, and the product may fall
  // just short of the whole number, as 28.9999999999 for 29. At the very end time is the full
  // length and the clamp gives the last frame.
  return std::clamp<int64_t>(static_cast<int64_t>(time * info.Rate() + 1e-6), 0, info.frames - 1);
}

TextureRef Movie::Screen() const { return screen; }

void Movie::Open() {
  auto opened = Reader::Opened::Yes;
  if (reader) opened = reader->Look(info);
  else if ((file = MovieFile::Open(path))) info = file->Info();
  else opened = Reader::Opened::Failed;
  if (opened == Reader::Opened::NotYet) return;
  if (opened == Reader::Opened::Failed) {
    LogWarning("no movie: {}", path);
    reader = nullptr;
    state = MovieState::Error;
    return;
  }
  time = static_cast<double>(std::min(wishedFrame.value_or(0), info.frames - 1)) / info.Rate();
  wishedFrame.reset();
  screen = std::make_shared<ScreenTexture>(info, *this);
  state = MovieState::Ready;
  if (std::exchange(playWhenReady, false)) Play();
}

void Movie::Update() {
  if (state == MovieState::Preparing) Open();
  else if (state == MovieState::Playing && !paused && !App::IsPaused()) Move(Time::UnscaledDelta());
  if (reader && screen) {
    reader->SetLoop(loop);
    if (reader->Take(round, Frame(), *screen->Pixels())) screen->Changed();
  }
}

void Movie::Move(double seconds) {
  double heard = playback.Milliseconds();
  // Sound leads the clock: begun at 12.5 with 400 ms heard gives 12.9. The maximum keeps time from
  // running back.
  if (heard >= 0) time = std::max(time, soundStart + heard / 1000);
  else time += seconds * speed;
  if (time < info.Length()) return;
  if (!loop) {
    time = info.Length();
    state = MovieState::Ended;
    return;
  }
  // At 25 pictures a second and 100 frames, 4.1 s becomes 0.1 s of the next round, frame 2. The
  // sound is started after this, as it begins at time.
  time = std::fmod(time, info.Length());
  ++round;
  StartSound();
}

void Movie::StartSound() {
  sound.Stop();
  if (!withSound || !info.hasSound || speed != 1) return;
  soundStart = time;
  if (auto stream = OpenMovieSound(path, time)) playback = sound.Play(std::move(stream));
}

// In a stepped run, when somebody looks.
void Movie::ShowPicture() {
  // Live there is no file here, as the Reader has its own. The number kept saves decoding again
  // when the same picture is drawn twice.
  if (!file || shownFrame == Frame()) return;
  shownFrame = Frame();
  file->Seek(shownFrame);
  if (file->Read(*screen->Pixels())) screen->Changed();
}

}
