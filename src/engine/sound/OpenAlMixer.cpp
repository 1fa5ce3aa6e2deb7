// Short sounds lie decoded in OpenAL's buffers and start at once; long ones and loops are decoded while they play.
#include "SoundMixer.h"
#include <al.h>
#include <alc.h>
#include <alext.h>
#include <sys/mman.h>
#include <unistd.h>
#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>

namespace Engine {

namespace {

// In samples of one channel: 5 s are 240000, which takes 960000 bytes as 16-bit stereo.
constexpr int64_t longestFixed = 5 * soundRate;
constexpr size_t pieceLength = soundRate / 20;
constexpr size_t pieces = 12;              // 0.6 s may pass without a look from the feeding thread
constexpr size_t softStart = 96;
constexpr double fadeTime = 0.02;          // until OpenAL has brought a sound down to silence

LPALCLOOPBACKOPENDEVICESOFT openLoopback;
LPALCRENDERSAMPLESSOFT renderSamples;
LPALGETSOURCEI64VSOFT getSourceTimes;

ALint StateOf(ALuint source) {
  ALint state = 0;
  alGetSourcei(source, AL_SOURCE_STATE, &state);
  return state;
}

struct FixedBuffer {
  FixedBuffer(const std::shared_ptr<const CueSheet>& sheet, const Cue& cue) : sheet(sheet) {
    std::vector<int16_t> pcm(static_cast<size_t>(cue.length) * 2);
    pcm.resize(OpenCue(sheet, cue)->Read(pcm.data(), pcm.size() / 2) * 2);
    alGenBuffers(1, &id);
    alBufferData(id, AL_FORMAT_STEREO16, pcm.data(), static_cast<ALsizei>(pcm.size() * 2), soundRate);
  }
  // OpenAL refuses to delete a buffer that a source still holds, so Silence takes it off the
  // source before it lets go of this object.
  ~FixedBuffer() { alDeleteBuffers(1, &id); }
  FixedBuffer(const FixedBuffer&) = delete;
  std::shared_ptr<const CueSheet> sheet;   // the buffer is known by the address of its cue
  ALuint id = 0;
};

// Keeps the queue of one source full. Decoding happens outside the lock.
class Feed {
public:
  Feed(ALuint source, std::unique_ptr<SoundStream> sound, bool isSudden) : source(source), sound(std::move(sound)), isSudden(isSudden) {
    alGenBuffers(pieces, buffers.data());
    free.assign(buffers.begin(), buffers.end());
  }
  ~Feed() { alDeleteBuffers(pieces, buffers.data()); }

  // Adds up to `most` pieces of 50 ms. The lock is released while a piece is decoded, so that
  // pausing, looking and ending need not wait; this is why the source is checked again afterwards.
  // The stream and isSudden are used without the lock, so only one thread may be in here at a
  // time: Start fills before it lists the feed, then the feeding thread or Render takes over.
  void Fill(size_t most = pieces) {
    int16_t pcm[pieceLength * 2];
    for (size_t i = 0; i < most; ++i) {
      {
        std::lock_guard lock(guard);
        if (!source) return;
        TakeBack();
        if (free.empty() || exhausted) return;
      }
      size_t count = sound->Read(pcm, pieceLength);
      // Only the first piece is ramped, over 96 samples or 2 ms: a value of 1000 at sample 24
      // becomes 1000 * 24 / 96 = 250.
      if (std::exchange(isSudden, false))
        for (size_t sample = 0; sample < std::min(count, softStart) * 2; ++sample)
          pcm[sample] = static_cast<int16_t>(pcm[sample] * static_cast<int>(sample / 2) / static_cast<int>(softStart));
      std::lock_guard lock(guard);
      if (!source) return;
      // A short piece is the last. A sound that ends just on a piece is noticed one turn later,
      // when nothing comes.
      exhausted = count < pieceLength;
      if (count == 0) return;
      ALuint buffer = free.back();
      free.pop_back();
      alBufferData(buffer, AL_FORMAT_STEREO16, pcm, static_cast<ALsizei>(count * 4), soundRate);
      alSourceQueueBuffers(source, 1, &buffer);
      queued.push_back(static_cast<int64_t>(count));
      if (playing && State() != AL_PLAYING) alSourcePlay(source);    // it had run dry
    }
  }

  void Play() {
    std::lock_guard lock(guard);
    playing = true;
    if (State() == AL_INITIAL || State() == AL_PAUSED) alSourcePlay(source);
  }
  // Between the two it fades, and will go on from where it was.
  void BeginPause() {
    std::lock_guard lock(guard);
    playing = false;
    // The place is counted from the front of the queue, so TakeBack removes nothing until the
    // pause is complete or taken back.
    pausedAt = Offset();
  }
  void Pause() {
    std::lock_guard lock(guard);
    if (State() == AL_PLAYING) {
      alSourcePause(source);
      // The source ran on while it faded; set back, it loses none of that when it resumes.
      alSourcei(source, AL_SAMPLE_OFFSET, pausedAt);
    }
    pausedAt = -1;
  }
  // For a pause taken back before the fade was over: the source has not stood still and simply
  // goes on playing.
  void GoOn() {
    std::lock_guard lock(guard);
    playing = true;
    pausedAt = -1;
  }

  // Gives the source back to its channel. The feeding thread may still hold this feed in its own
  // list; the zero source makes its next Fill return at once.
  void End() {
    std::lock_guard lock(guard);
    alSourceStop(source);
    alSourcei(source, AL_BUFFER, 0);
    source = 0;
  }

  // Gives the time heard since the start of the feed. With 4800 samples taken back, an offset of
  // 1200 and 20 ms of delay it is 6000 / 48000 - 0.02 = 0.105 s. A stopped source reports offset
  // 0, so the lengths still queued are added instead. Running dry counts as the end only when the
  // stream has no more to give.
  SoundMixer::Report Look() {
    std::lock_guard lock(guard);
    ALint64SOFT times[2] = {};             // samples in 32.32, nanoseconds until they are heard
    getSourceTimes(source, AL_SAMPLE_OFFSET_LATENCY_SOFT, times);
    bool dry = State() == AL_STOPPED;
    int64_t waiting = 0;
    if (dry)
      for (auto length : queued) waiting += length;
    double seconds = (static_cast<double>(consumed + waiting) + static_cast<double>(times[0]) / 4294967296.0) / soundRate;
    return {seconds - static_cast<double>(times[1]) * 1e-9, (dry || queued.empty()) && exhausted};
  }

private:
  ALint State() const { return StateOf(source); }
  ALint Offset() const {
    ALint offset = 0;
    alGetSourcei(source, AL_SAMPLE_OFFSET, &offset);
    return offset;
  }
  void TakeBack() {
    if (pausedAt >= 0) return;             // it may still be heard again
    ALint done = 0;
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &done);
    for (; done > 0; --done) {
      ALuint buffer = 0;
      alSourceUnqueueBuffers(source, 1, &buffer);
      free.push_back(buffer);
      consumed += queued.front();
      queued.pop_front();
    }
  }

  std::mutex guard;
  ALuint source;
  std::unique_ptr<SoundStream> sound;
  bool isSudden;                           // begins in the middle: it would click
  std::array<ALuint, pieces> buffers{};
  std::vector<ALuint> free;
  std::deque<int64_t> queued;
  int64_t consumed = 0;
  ALint pausedAt = -1;                     // in what is queued, while it fades into a pause
  bool exhausted = false, playing = false;
};

// Works in two ways. Without a listener the device plays by itself and a feeding thread decodes;
// with one there is no thread, and Advance renders the samples and hands them over. The list of
// channels is used without a lock and so belongs to the calling thread; what both threads touch
// lies behind `guard`.
class OpenAlMixer : public SoundMixer {
public:
  OpenAlMixer(ALCdevice* device, ALCcontext* context, std::function<void(std::span<const float>)> listener)
    : device(device), context(context), listener(std::move(listener)) {
    if (!this->listener) feeder = std::jthread([this](std::stop_token stop) { FeedAll(stop); });
  }

  // The order matters: first the thread ends, as it calls OpenAL, then the sources let go of their
  // buffers, then the buffers are deleted, and only then does the context go that they belong to.
  ~OpenAlMixer() override {
    feeder.request_stop();
    wake.notify_all();
    if (feeder.joinable()) feeder.join();
    for (auto& channel : channels) Silence(channel);
    for (auto& channel : channels) alDeleteSources(1, &channel.source);
    channels.clear();
    feeds.clear();
    prepared.clear();
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(device);
  }

  // Takes a free channel or makes one. When OpenAL gives no more sources, a channel that is only
  // fading out is cut off and reused; if there is none, the answer is -1. Channels are not removed
  // while the mixer lives, so the index stays valid when the list grows.
  int Start(SoundStart what) override {
    auto at = std::ranges::find(channels, Use::Free, &Channel::use);
    if (at == channels.end()) {
      Channel made;
      alGetError();
      alGenSources(1, &made.source);
      if (alGetError() == AL_NO_ERROR) {
        alSourcei(made.source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
        at = channels.insert(at, std::move(made));
      } else {
        at = std::ranges::find(channels, Use::Fading, &Channel::use);
        if (at == channels.end()) return -1;
        Silence(*at);
      }
    }
    at->use = Use::Sounding;
    at->start = 0;
    at->volume = what.volume;
    at->isPaused = true;
    at->isFading = false;
    alSourcef(at->source, AL_GAIN, what.volume);
    if (what.cue && !what.loop && !what.cue->Loops() && what.cue->length <= longestFixed) {
      at->start = what.start;
      at->fixed = FixedOf(what.sheet, *what.cue);
      alSourcei(at->source, AL_BUFFER, static_cast<ALint>(at->fixed->id));
      // A start behind the end is no offset to OpenAL, which would begin at the beginning.
      at->over = what.start >= what.cue->length;
      if (!at->over) alSourcei(at->source, AL_SAMPLE_OFFSET, static_cast<ALint>(what.start));
    } else {
      at->over = false;
      at->feed = std::make_shared<Feed>(at->source, what.Open(), what.start > 0);
      // Three pieces are 150 ms, decoded here before the feeding thread knows the feed.
      at->feed->Fill(3);                   // the rest follows while these sound
      std::lock_guard lock(guard);
      feeds.push_back(at->feed);
      wake.notify_all();
    }
    if (!what.paused) SetPaused(static_cast<int>(at - channels.begin()), false);
    return static_cast<int>(at - channels.begin());
  }

  // While a channel fades the volume is only remembered, as setting it would make the sound
  // audible again; SetPaused applies it on return.
  void SetVolume(int channel, float volume) override {
    auto& at = At(channel);
    at.volume = volume;
    if (!at.isFading) alSourcef(at.source, AL_GAIN, volume);
  }

  // A sound that breaks off clicks: it fades before it stands still, and comes back as softly.
  void SetPaused(int channel, bool paused) override {
    auto& at = At(channel);
    if (at.over || paused == at.isPaused) return;
    at.isPaused = paused;
    if (paused) {
      if (at.feed) at.feed->BeginPause();
      else alGetSourcei(at.source, AL_SAMPLE_OFFSET, &at.pausedAt);
      return Fade(at);
    }
    bool isFading = std::exchange(at.isFading, false);
    alSourcef(at.source, AL_GAIN, at.volume);
    if (at.feed) isFading ? at.feed->GoOn() : at.feed->Play();
    else if (auto state = StateOf(at.source); state == AL_INITIAL || state == AL_PAUSED)
      alSourcePlay(at.source);      // or it has come to its end
  }

  void Stop(int channel) override {
    auto& at = At(channel);
    at.use = Use::Fading;
    Fade(at);
  }

  double Advance(double seconds) override {
    double passed = listener ? Render(seconds) : PassedSinceLast();
    for (auto& channel : channels) {
      // The time is added only for fading channels. At 60 frames a second one frame is 16.7 ms, so
      // a fade ends with the second Advance.
      if (!channel.isFading || (channel.fadedFor += passed) < fadeTime) continue;
      channel.isFading = false;
      if (channel.use == Use::Fading) {
        Silence(channel);
        channel.use = Use::Free;
      } else Pause(channel);
    }
    return passed;
  }
  Report Look(int channel) override {
    auto& at = At(channel);
    if (at.over) return {0, true};
    if (at.feed) return at.feed->Look();
    ALint64SOFT times[2] = {};
    getSourceTimes(at.source, AL_SAMPLE_OFFSET_LATENCY_SOFT, times);
    double samples = static_cast<double>(times[0]) / 4294967296.0 - static_cast<double>(at.start);
    return {samples / soundRate - static_cast<double>(times[1]) * 1e-9, StateOf(at.source) == AL_STOPPED};
  }

  bool IsLost() override {
    if (listener) return false;
    // Stays 1 if the device cannot answer, so a device without this query does not count as lost.
    ALCint connected = 1;
    alcGetIntegerv(device, ALC_CONNECTED, 1, &connected);
    return !connected;
  }

  // With a listener no thread would take up the list; there FixedOf decodes at the first start.
  void Prepare(const std::shared_ptr<const CueSheet>& sheet) override {
    if (listener) return;
    std::lock_guard lock(guard);
    toPrepare.push_back(sheet);
    wake.notify_all();
  }

  // Sounds that still play keep their buffer through the channel. One that is being decoded right
  // now is in neither list, so `forgotten` tells PrepareNext to drop it.
  void Forget(const CueSheet& sheet) override {
    std::lock_guard lock(guard);
    for (auto& cue : sheet.Cues()) prepared.erase(&cue);
    std::erase_if(toPrepare, [&](auto& waiting) { return waiting.get() == &sheet; });
    forgotten = &sheet;
  }

private:
  enum class Use { Free, Sounding, Fading };
  struct Channel {
    ALuint source = 0;
    Use use = Use::Free;
    bool isPaused = true, isFading = false;
    double fadedFor = 0;
    float volume = 1;
    bool over = false;
    int64_t start = 0;
    ALint pausedAt = 0;
    std::shared_ptr<FixedBuffer> fixed;    // one of the two
    std::shared_ptr<Feed> feed;
  };
  Channel& At(int channel) { return channels[channel]; }

  void Fade(Channel& channel) {
    channel.isFading = true;
    channel.fadedFor = 0;
    alSourcef(channel.source, AL_GAIN, 0);
  }

  static void Pause(Channel& channel) {
    if (channel.feed) return channel.feed->Pause();
    if (StateOf(channel.source) != AL_PLAYING) return;
    alSourcePause(channel.source);
    alSourcei(channel.source, AL_SAMPLE_OFFSET, channel.pausedAt);
  }

  double PassedSinceLast() {
    auto now = std::chrono::steady_clock::now();
    return std::chrono::duration<double>(now - std::exchange(lastAdvance, now)).count();
  }

  double Render(double seconds) {
    // Whole samples; the rest is kept for the next frame.
    owed += seconds * soundRate;
    // A frame of 1/144 s is 333.33 samples: 333 are rendered now and a third of one is carried
    // over.
    auto count = static_cast<size_t>(owed);
    owed -= static_cast<double>(count);
    heard.resize(count * 2);
    // The queues are filled before each 50 ms, so that even a long step cannot drain them. No lock
    // is needed for the list, as no thread runs in this mode.
    for (size_t done = 0; done < count;) {
      for (auto& feed : feeds) feed->Fill();
      size_t piece = std::min(count - done, pieceLength);
      renderSamples(device, heard.data() + done * 2, static_cast<ALCsizei>(piece));
      done += piece;
    }
    if (count) listener(heard);
    return seconds;
  }

  void Silence(Channel& channel) {
    if (channel.feed) {
      channel.feed->End();
      std::lock_guard lock(guard);
      std::erase(feeds, channel.feed);
      channel.feed = nullptr;
    }
    alSourceRewind(channel.source);        // so that the next sound begins as a new one
    alSourcei(channel.source, AL_BUFFER, 0);
    channel.fixed = nullptr;
  }

  // Both threads may decode the same cue at once, since neither holds the lock meanwhile; the
  // first to come in is kept and the other copy dropped.
  std::shared_ptr<FixedBuffer> FixedOf(const std::shared_ptr<const CueSheet>& sheet, const Cue& cue) {
    {
      std::lock_guard lock(guard);
      if (auto found = prepared.find(&cue); found != prepared.end()) return found->second;
    }
    auto buffer = std::make_shared<FixedBuffer>(sheet, cue);
    std::lock_guard lock(guard);
    return prepared.try_emplace(&cue, buffer).first->second;
  }

  void FeedAll(const std::stop_token& stop) {
    std::vector<std::shared_ptr<Feed>> now;
    std::unique_lock lock(guard);
    while (!stop.stop_requested()) {
      // A copy of the list lets the decoding run without the lock. It is cleared before the wait,
      // or feeds that have ended would live on through it.
      now = feeds;
      lock.unlock();
      for (auto& feed : now) feed->Fill();
      now.clear();
      lock.lock();
      if (!toPrepare.empty()) PrepareNext(lock);
      else wake.wait_for(lock, std::chrono::milliseconds(50));
    }
  }

  // One sound at a time, so that the music never waits for a large sheet.
  void PrepareNext(std::unique_lock<std::mutex>& lock) {
    // This copy keeps the sheet and its cues alive while the lock is open, even if Forget drops it
    // from the list.
    auto sheet = toPrepare.front();
    forgotten = nullptr;
    auto next = std::ranges::find_if(
      sheet->Cues(), [&](auto& cue) { return !cue.Loops() && cue.length <= longestFixed && !prepared.contains(&cue); });
    if (next == sheet->Cues().end()) {
      toPrepare.pop_front();
      return;
    }
    lock.unlock();
    auto buffer = std::make_shared<FixedBuffer>(sheet, *next);
    lock.lock();
    // A buffer entered after Forget would hold on to its sheet until the mixer goes.
    if (forgotten != sheet.get()) prepared.try_emplace(&*next, buffer);
  }

  ALCdevice* device;
  ALCcontext* context;
  std::function<void(std::span<const float>)> listener;
  std::vector<Channel> channels;
  std::vector<float> heard;
  double owed = 0;
  std::chrono::steady_clock::time_point lastAdvance = std::chrono::steady_clock::now();

  std::mutex guard;                        // of what follows
  std::condition_variable wake;
  std::vector<std::shared_ptr<Feed>> feeds;
  std::unordered_map<const Cue*, std::shared_ptr<FixedBuffer>> prepared;
  std::deque<std::shared_ptr<const CueSheet>> toPrepare;
  const CueSheet* forgotten = nullptr;     // while one of its sounds was being decoded
  std::jthread feeder;
};

// Takes over the device, and closes it when no context can be had. The attributes must end with a
// zero.
std::unique_ptr<SoundMixer> Open(
  ALCdevice* device, std::span<const ALCint> attributes, std::function<void(std::span<const float>)> listener) {
  if (!device) return nullptr;
  auto* context = alcCreateContext(device, attributes.data());
  if (!context || !alcMakeContextCurrent(context)) {
    if (context) alcDestroyContext(context);
    alcCloseDevice(device);
    return nullptr;
  }
  getSourceTimes = reinterpret_cast<LPALGETSOURCEI64VSOFT>(alGetProcAddress("alGetSourcei64vSOFT"));
  return std::make_unique<OpenAlMixer>(device, context, std::move(listener));
}

// OpenAL Soft holds back 64 ms by default, too long for a tap. Its settings come from a file only; the user's own one wins.
// Only what can sound is asked, and quietly: without a sound card ALSA would write a page of complaints.
void ChooseSettings() {
  // Also true on a second call in the same process, as the first one sets the variable.
  if (std::getenv("ALSOFT_CONF")) return;
  // 480 samples are 10 ms at 48 kHz, three of them 30 ms.
  std::string settings = "[general]\nperiod_size = 480\nperiods = 3\ndrivers = pulse";
  if (Files::IsDirectory("/dev/snd")) settings += ",alsa";
  settings += "\n[pulse]\nallow-moves = true\n";           // to headphones, in the desktop's own settings
  setenv("ALSOFT_LOGLEVEL", "0", 0);
  int file = memfd_create("sound-settings", MFD_CLOEXEC);
  if (file < 0 || write(file, settings.data(), settings.size()) < 0) return;
  // The file exists only in memory and is reached through its descriptor, which therefore stays
  // open.
  setenv("ALSOFT_CONF", ("/proc/self/fd/" + std::to_string(file)).c_str(), 1);
}

}

// Without OpenAL's limiter, which some devices get and others don't: it presses even soft sounds together.
std::unique_ptr<SoundMixer> OpenSpeakers() {
  ChooseSettings();
  static constexpr ALCint attributes[] = {ALC_FREQUENCY, soundRate, ALC_HRTF_SOFT, ALC_FALSE, ALC_OUTPUT_LIMITER_SOFT, ALC_FALSE, 0};
  return Open(alcOpenDevice(nullptr), attributes, {});
}

std::unique_ptr<SoundMixer> OpenLoopback(std::function<void(std::span<const float>)> listener) {
  openLoopback = reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
  renderSamples = reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
  static constexpr ALCint attributes[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY,
    soundRate, ALC_HRTF_SOFT, ALC_FALSE, ALC_OUTPUT_LIMITER_SOFT, ALC_FALSE, 0};
  return openLoopback ? Open(openLoopback(nullptr), attributes, std::move(listener)) : nullptr;
}

}
