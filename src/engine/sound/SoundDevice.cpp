/*
 * Plays sounds for players and keeps the books on them. A player asks for a cue or a stream, a
 * voice is given to it, and a mixer channel makes the sound; the Playback handed back finds its
 * voice by index and id. Update must run once a frame: it replaces a lost mixer, moves the mixer
 * on, follows the clocks of the voices and ends what has ended. Volumes and pauses are stored in
 * the device, player or voice and reach the mixer through Apply. Where no device can be had, a
 * mixer that only counts time keeps everything going.
 */
#include "SoundDevice.h"
#include "../core/Log.h"
#include "SoundMixer.h"
#include <algorithm>

namespace Engine {

namespace {

// Only time passes.
class SilentMixer : public SoundMixer {
public:
  SilentMixer() { channels.reserve(128); }
  int Start(SoundStart what) override {
    auto free = std::ranges::find(channels, false, &Channel::used);
    if (free == channels.end()) free = channels.insert(free, Channel{});
    int64_t length = what.stream       ? what.stream->Length()
      : what.loop || what.cue->Loops() ? -1
                                       : std::max<int64_t>(what.cue->length - what.start, 0);
    *free = {true, what.paused, 0, length < 0 ? -1.0 : static_cast<double>(length) / soundRate};
    return static_cast<int>(free - channels.begin());
  }
  void SetVolume(int, float) override {}
  void SetPaused(int channel, bool paused) override { At(channel).paused = paused; }
  void Stop(int channel) override { At(channel).used = false; }
  double Advance(double seconds) override {
    for (auto& channel : channels)
      if (!channel.paused) channel.seconds += seconds;
    return seconds;
  }
  Report Look(int channel) override {
    auto& at = At(channel);
    bool ended = at.length >= 0 && at.seconds >= at.length;
    return {ended ? at.length : at.seconds, ended};
  }

private:
  struct Channel {
    bool used = false, paused = false;
    double seconds = 0, length = -1;
  };
  Channel& At(int channel) { return channels[channel]; }
  std::vector<Channel> channels;
};

SoundDevice* current = nullptr;
uint32_t lastId = 0;

}

SoundDevice& SoundDevice::Current() {
  // The constructor enters the silent device as the current one, so code that plays before any
  // device was made still gets an answer.
  if (!current) static SoundDevice silence(SoundOutput::Silent);
  return *current;
}

SoundDevice::SoundDevice(SoundOutput output) : output(output), previous(current) {
  current = this;
  Use(Open());
  if (silent && output != SoundOutput::Silent) LogWarning("No sound device was found: the game plays on silently.");
}

SoundDevice::~SoundDevice() {
  for (auto& voice : voices)
    if (voice.id) Finish(voice, SoundStatus::Stopped);
  if (current == this) current = previous;
}

std::unique_ptr<SoundMixer> SoundDevice::Open() {
  untilNextTry = 5;
  if (output == SoundOutput::Speakers) return OpenSpeakers();
  if (output == SoundOutput::Silent) return nullptr;
  return OpenLoopback([this](std::span<const float> pcm) {
    if (listener) listener(pcm);
  });
}

// What sounds goes on from where it was.
void SoundDevice::Use(std::unique_ptr<SoundMixer> next) {
  silent = !next;
  mixer = next ? std::move(next) : std::make_unique<SilentMixer>();
  for (auto& sheet : sheets) mixer->Prepare(sheet);
  for (auto& voice : voices) {
    if (!voice.id) continue;
    // The old number belongs to the mixer that is gone; kept, Finish below would stop a strange
    // channel of the new one.
    voice.channel = -1;
    // A stream was handed to the old mixer and cannot be opened again, so it ends here.
    if (!voice.cue) {
      Finish(voice, SoundStatus::Ended);
      continue;
    }
    // What was heard moves from the clock into the start, so the time told by Milliseconds stays
    // the same: a start of 48000 and 2.5 s heard become 168000 and 0, both 3500 ms.
    voice.start += static_cast<int64_t>(voice.clock.Seconds() * soundRate);
    voice.clock.Start();
    voice.channel = mixer->Start({voice.sheet, voice.cue, voice.start, voice.loop, nullptr, 0, true});
    Apply(voice);
  }
}

void SoundDevice::Update(double seconds) {
  if (mixer->IsLost()) {
    // The old mixer has to go first: its destructor sets the current OpenAL context to none, which
    // would hit the new one.
    mixer.reset();
    Use(Open());
  } else if (silent && output == SoundOutput::Speakers && (untilNextTry -= seconds) <= 0) {
    if (auto speakers = Open()) Use(std::move(speakers));
  }
  // Also called while suspended, as fades still have to end; the silent mixer, which counts these
  // seconds, stands still.
  double passed = mixer->Advance(suspended ? 0 : seconds);
  for (auto& voice : voices) {
    if (!voice.id || voice.channel < 0) continue;
    if (suspended || voice.paused || voice.player->paused) continue;
    auto report = mixer->Look(voice.channel);
    voice.status = SoundStatus::Playing;
    // The silent mixer reports exactly; a real device in steps, which the clock smooths. The time
    // of an ended report is not used, as it may have jumped back.
    if (silent) voice.clock.Set(report.seconds);
    else if (!report.ended) voice.clock.Follow(report.seconds, passed);
    if (report.ended) Finish(voice, SoundStatus::Ended);
  }
}

void SoundDevice::SetSuspended(bool value) {
  suspended = value;
  for (auto& voice : voices)
    if (voice.id) Apply(voice);
}

std::shared_ptr<const CueSheet> SoundDevice::AddSheet(const std::string& path, const std::string& wavePath) {
  auto sheet = CueSheet::Load(path, wavePath);
  if (!sheet) return nullptr;
  sheets.push_back(sheet);
  mixer->Prepare(sheet);
  return sheet;
}

void SoundDevice::RemoveSheet(const std::shared_ptr<const CueSheet>& sheet) {
  if (std::erase(sheets, sheet)) mixer->Forget(*sheet);
}

void SoundDevice::PreferSheet(const std::shared_ptr<const CueSheet>& sheet) {
  auto known = std::ranges::find(sheets, sheet);
  // Find looks from the back, so the preferred sheet moves there: A, B, C with A preferred becomes
  // B, C, A.
  if (known != sheets.end()) std::rotate(known, known + 1, sheets.end());
}

SoundDevice::Found SoundDevice::Find(std::string_view name) const {
  for (auto sheet = sheets.rbegin(); sheet != sheets.rend(); ++sheet)
    if (auto* cue = (*sheet)->Find(name)) return {*sheet, cue};
  return {};
}

// Once: nobody hears that something is missing.
void SoundDevice::TellMissing(std::string_view cue) {
  if (missing.contains(cue)) return;            // asks for no memory, also in the middle of a song
  missing.emplace(cue);
  LogWarning("there is no cue {}", cue);
}

std::vector<std::string> SoundDevice::Heard() const {
  std::vector<std::string> names;
  for (auto& voice : voices)
    if (voice.id && voice.cue && !voice.paused && !voice.player->paused && VolumeOf(voice) > 0) names.push_back(voice.cue->name);
  return names;
}

void SoundDevice::SetVolume(float value) {
  volume = value;
  for (auto& voice : voices)
    if (voice.id) Apply(voice);
}

void SoundDevice::SetCategoryVolume(std::string_view category, float volume) {
  auto known = std::ranges::find(categories, category, &std::pair<std::string, float>::first);
  if (known != categories.end()) known->second = volume;
  else categories.emplace_back(category, volume);
  for (auto& voice : voices)
    if (voice.id) Apply(voice);
}

Playback SoundDevice::Start(SoundPlayer& player, Found found, std::unique_ptr<SoundStream> stream) {
  if (!found.cue && !stream) return {};
  Voice* voice = FreeVoice(player.priority);
  if (!voice) return {};
  *voice = {};
  voice->id = ++lastId;
  voice->player = &player;
  voice->loop = player.loop;
  // Milliseconds to samples: 1500 become 72000. In 32 bits the product would overflow from 44740
  // ms on.
  voice->start = stream ? 0 : int64_t{player.startTime} * soundRate / 1000;
  voice->sheet = std::move(found.sheet);
  voice->cue = found.cue;
  // Started standing still, so that it does not sound before its volume is set.
  voice->channel = mixer->Start({voice->sheet, voice->cue, voice->start, voice->loop, std::move(stream), 0, true});
  if (voice->channel < 0) {
    voice->id = 0;
    return {};
  }
  Apply(*voice);
  if (onStart) onStart(voice->cue, VolumeOf(*voice));
  Playback playback;
  playback.id = voice->id;
  playback.voice = static_cast<uint32_t>(voice - voices.data());
  return playback;
}

// Gives a free voice, or takes one away: of the lowest priority the oldest, as ids grow. Of (1,
// 7), (0, 9) and (0, 5) that is (0, 5). Equal priority is enough to take it; if even the weakest
// ranks higher than the new sound, the new one is refused.
SoundDevice::Voice* SoundDevice::FreeVoice(int priority) {
  Voice* weakest = nullptr;
  for (auto& voice : voices) {
    if (!voice.id) return &voice;
    auto rank = [](const Voice& of) { return std::pair(of.player->priority, of.id); };
    if (!weakest || rank(voice) < rank(*weakest)) weakest = &voice;
  }
  if (weakest->player->priority > priority) return nullptr;
  Finish(*weakest, SoundStatus::Stopped);
  return weakest;
}

SoundDevice::Voice* SoundDevice::Get(Playback playback) {
  auto& voice = voices[playback.voice];
  // The voice may serve another sound by now; then the ids differ and the old Playback reaches
  // nothing.
  return playback.id && voice.id == playback.id ? &voice : nullptr;
}

float SoundDevice::VolumeOf(const Voice& voice) const {
  float product = volume * voice.volume * voice.player->volume;
  if (voice.cue) {
    product *= voice.cue->volume;
    for (auto& [category, its] : categories)
      if (category == voice.cue->category) product *= its;
  }
  return std::max(product, 0.f);
}

void SoundDevice::Apply(Voice& voice) {
  if (voice.channel < 0) return;
  mixer->SetVolume(voice.channel, VolumeOf(voice));
  mixer->SetPaused(voice.channel, voice.paused || voice.player->paused || suspended);
}

// The zero id makes each Playback of this voice void, while the player remembers how it ended.
void SoundDevice::Finish(Voice& voice, SoundStatus status) {
  if (voice.channel >= 0) mixer->Stop(voice.channel);
  voice.id = 0;
  voice.sheet = nullptr;
  voice.player->rest = status;
}

// ---- playbacks and players

SoundStatus Playback::Status() const {
  // A finished sound answers Stopped here, even if it played to its end; only the player tells the
  // two apart.
  auto* voice = current ? current->Get(*this) : nullptr;
  return voice ? voice->status : SoundStatus::Stopped;
}

double Playback::Milliseconds() const {
  auto* voice = current ? current->Get(*this) : nullptr;
  if (!voice) return -1;
  double time = static_cast<double>(voice->start) * 1000 / soundRate + voice->clock.Seconds() * 1000;
  return current->reportedTime ? current->reportedTime(time) : time;
}

void Playback::SetVolume(float volume) {
  if (auto* voice = current ? current->Get(*this) : nullptr) {
    voice->volume = volume;
    current->Apply(*voice);
  }
}

void Playback::SetPaused(bool paused) {
  if (auto* voice = current ? current->Get(*this) : nullptr) {
    voice->paused = paused;
    current->Apply(*voice);
  }
}

void Playback::Stop() {
  if (auto* voice = current ? current->Get(*this) : nullptr) current->Finish(*voice, SoundStatus::Stopped);
}

SoundPlayer::~SoundPlayer() {
  // Voices point to their player, so they must end before it goes. Without a device there are
  // none, and Stop would make a silent one just to ask it.
  if (current) Stop();
}

Playback SoundPlayer::Play(std::string_view cue) {
  auto& device = SoundDevice::Current();
  auto found = device.Find(cue);
  if (!found.cue && !cue.empty()) device.TellMissing(cue);
  return device.Start(*this, std::move(found), nullptr);
}

Playback SoundPlayer::Play(std::unique_ptr<SoundStream> stream) { return SoundDevice::Current().Start(*this, {}, std::move(stream)); }

void SoundPlayer::Stop() {
  auto& device = SoundDevice::Current();
  device.EachOf(*this, [&](auto& voice) { device.Finish(voice, SoundStatus::Stopped); });
  // Also without a voice: a sound that had ended by itself counts as stopped from now on.
  rest = SoundStatus::Stopped;
}

void SoundPlayer::SetVolume(float value) {
  volume = value;
  auto& device = SoundDevice::Current();
  device.EachOf(*this, [&](auto& voice) { device.Apply(voice); });
}

void SoundPlayer::SetPaused(bool value) {
  paused = value;
  auto& device = SoundDevice::Current();
  device.EachOf(*this, [&](auto& voice) { device.Apply(voice); });
}

SoundStatus SoundPlayer::Status() const {
  SoundStatus status = rest;
  SoundDevice::Current().EachOf(*this, [&](auto& voice) {
    // One playing voice decides the answer; without one, the last voice looked at counts, and
    // without voices the rest.
    if (status != SoundStatus::Playing) status = voice.status;
  });
  return status;
}

}
