/*
 * Reads a jointed figure from JSON, plays its motions and draws it. Parse goes through bones,
 * slots, skins, events and animations in that order, because the later parts look up the earlier
 * ones. SetData hands the result to the component, Play puts a motion on a track, and OnAnimate
 * moves the tracks on and tells the listeners. Draw then builds the pose afresh with MakePose,
 * finds the picture of each slot through Worn and fills the buffer; it moves no time on.
 */
#include "Skeleton.h"
#include "../core/Clock.h"
#include "../core/Log.h"

namespace Engine {

// ---- data

SkeletonPictureRef Skin::Find(int slot, std::string_view picture) const {
  auto found = pictures.find(std::pair<int, std::string>(slot, picture));
  return found == pictures.end() ? nullptr : found->second;
}

// Gives -1 for an unknown name. FindPicture passes that straight on, and as Parse adds no picture
// under a negative slot, the search there ends in nothing.
int SkeletonData::FindSlot(std::string_view name) const {
  auto found = std::ranges::find(slots, name, &Slot::name);
  return found == slots.end() ? -1 : static_cast<int>(found - slots.begin());
}
SkinRef SkeletonData::FindSkin(std::string_view name) const {
  auto found = std::ranges::find(skins, name, [](auto& skin) -> std::string_view { return skin->name; });
  return found == skins.end() ? nullptr : *found;
}
// Takes "skin/slot/picture". Only the first two slashes divide, so the picture's own name may hold
// more: "a/b/c/d" is picture "c/d" in slot "b" of skin "a".
SkeletonPictureRef SkeletonData::FindPicture(std::string_view path) const {
  auto first = path.find('/'), second = path.find('/', first + 1);
  if (first == path.npos || second == path.npos) return nullptr;
  auto worn = FindSkin(path.substr(0, first));
  return worn ? worn->Find(FindSlot(path.substr(first + 1, second - first - 1)), path.substr(second + 1)) : nullptr;
}

static float Number(const Json& json, const char* key, float otherwise = 0) { return static_cast<float>(json[key].Number(otherwise)); }

SkeletonPictureRef SkeletonData::ReadPicture(const std::string& name, const Json& json, const Atlas& atlas) const {
  auto& path = json["path"].Text();
  // The picture's name serves as its name in the atlas unless a path is given.
  auto region = atlas.Find(path.empty() ? name : path);
  if (!region) return nullptr;                                 // the figure goes without it
  auto made = std::make_shared<SkeletonPicture>();
  made->region = *region;
  made->texture = atlas.pages[region->page].texture;
  // With triangles it is a mesh of any shape, otherwise a rectangle of four corners. Draw tells
  // the two apart by whether triangles is empty.
  if (json.Has("triangles")) {
    auto& uvs = json["uvs"].Items();
    // The coordinates come in pairs, and 1 minus the second turns its direction round. An odd
    // number at the end is left out.
    for (size_t i = 0; i + 1 < uvs.size(); i += 2)
      made->coordinates.push_back(region->Coordinates({static_cast<float>(uvs[i].Number()), 1 - static_cast<float>(uvs[i + 1].Number())}));
    auto number = [](const Json& value) { return static_cast<float>(value.Number()); };
    for (size_t i = 0; i < made->coordinates.size(); ++i) {
      auto& corner = made->corners.emplace_back();
      if (!json.Has("weights")) {
        // Bone -1 stands for the bone of whichever slot shows the picture; Draw puts that in.
        corner.push_back({-1, Vec2{number(json["vertices"][i * 2]), number(json["vertices"][i * 2 + 1])} * scale, 1});
        continue;
      }
      // Each entry is a bone, a place as seen from that bone, and a weight. Draw adds the weighted
      // places up as they are, so the weights of a corner have to sum to 1 or it is pulled towards
      // the origin or away from it.
      for (auto& held : json["weights"][i].Items()) {
        auto bone = held[0].Integer(-1);
        // Draw uses these numbers as indices without asking again, so a bad one ends the reading
        // of the whole figure; Parse catches the exception.
        if (bone < 0 || bone >= static_cast<int64_t>(bones.size())) throw std::runtime_error("a vertex hangs on no bone");
        corner.push_back({static_cast<int>(bone), Vec2{number(held[1]), number(held[2])} * scale, number(held[3])});
      }
    }
    for (auto& index : json["triangles"].Items()) {
      auto corner = index.Integer(-1);
      if (corner < 0 || corner >= static_cast<int64_t>(made->corners.size())) throw std::runtime_error("a triangle names no vertex");
      made->triangles.push_back(static_cast<uint16_t>(corner));
    }
    // Drops an incomplete last triangle: 8 indices become 6.
    made->triangles.resize(made->triangles.size() / 3 * 3);
    return made;
  }
  // The size is that of the whole picture; of it only what was not cut away is there.
  float originalWidth = static_cast<float>(std::max(region->originalWidth, 1)),
        originalHeight = static_cast<float>(std::max(region->originalHeight, 1));
  Vec2 size{Number(json, "width", originalWidth), Number(json, "height", originalHeight)};
  Vec2 unit{size.x / originalWidth, size.y / originalHeight};
  // low and high are the corners of what is left after cutting, measured from the middle of the
  // whole picture. For a picture of 100 by 50 with 80 by 40 left at offset 10, 5, they are -40,
  // -20 and 40, 20.
  Vec2 low = Vec2{region->offsetX, region->offsetY} * unit - size / 2;
  Vec2 high = low + Vec2{static_cast<float>(region->width), static_cast<float>(region->height)} * unit;
  auto turn = Placement::Make(
    {Number(json, "x"), Number(json, "y")}, {0, 0, Number(json, "rotation")}, {Number(json, "scaleX", 1), Number(json, "scaleY", 1), 1});
  // The order of the corners must match places in Draw, which pairs them by index. The scale comes
  // last, so it covers the picture's own offset as well.
  for (Vec2 place : {Vec2{0, 0}, {0, 1}, {1, 1}, {1, 0}}) {
    made->corners.push_back({{-1, Vec2(turn.Apply(Vec3(low + (high - low) * place))) * scale, 1}});
    made->coordinates.push_back(region->Coordinates(place));
  }
  return made;
}

// Reads one number per key, at most four, into a list that rises in time. A missing key counts as
// otherwise, and factor applies to that too.
SkeletonData::Points SkeletonData::ReadPoints(const Json& list, std::initializer_list<const char*> keys, float otherwise, float factor) {
  Points points;
  for (auto& item : list.Items()) {
    // An unknown or missing ease means an even change.
    auto ease = ParseEnum<Ease>(item["ease"].Text());
    Point point{Number(item, "time"), ease.value_or(Ease::Linear), {}, item["name"].Text()};
    int i = 0;
    for (auto key : keys) point.numbers[i++] = Number(item, key, otherwise) * factor;
    // A colour fills all four numbers at once, so the colour tracks pass no keys.
    if (item.Has("color"))
      if (Engine::Color color; Engine::Color::FromText(color, item["color"].Text())) std::copy_n(&color.r, 4, point.numbers);
    // A point that is not later than the one before is skipped, because Apply divides by the time
    // between two points.
    if (!points.empty() && point.time <= points.back().time) continue;
    points.push_back(std::move(point));
  }
  return points;
}

void SkeletonData::AddAnimations(const Json& given) {
  for (auto& [name, json] : given.Entries()) {
    Motion motion;
    auto add = [&](int target, auto kind, Points points) {
      if (target < 0 || points.empty()) return;                // shared motions may move what this figure does not have
      // The length has to be read before the points are moved into the track. It ends up as the
      // latest moment of the tracks and events.
      motion.length = std::max(motion.length, points.back().time);
      motion.tracks.push_back({target, kind, std::move(points)});
    };
    for (auto& [bone, parts] : json["bones"].Entries()) {
      auto found = std::ranges::find(bones, bone, &Bone::name);
      int target = found == bones.end() ? -1 : static_cast<int>(found - bones.begin());
      add(target, Track::Rotate, ReadPoints(parts["rotate"], {"angle"}, 0, 1));
      // Moves are lengths and take the same scale as the bones. In the scale track a missing
      // number must be 1, as Apply multiplies by it.
      add(target, Track::Translate, ReadPoints(parts["translate"], {"x", "y"}, 0, scale));
      add(target, Track::Scale, ReadPoints(parts["scale"], {"x", "y"}, 1, 1));
    }
    for (auto& [slot, parts] : json["slots"].Entries()) {
      // These points carry no numbers, just the name of the picture in their text.
      add(FindSlot(slot), Track::Picture, ReadPoints(parts["attachment"], {}, 0, 1));
      add(FindSlot(slot), Track::Color, ReadPoints(parts["color"], {}, 0, 1));
    }
    motion.events = ReadPoints(json["events"], {}, 0, 1);
    // Only events that the skeleton itself declares are kept, so the declared names must be there
    // before this runs.
    std::erase_if(motion.events, [&](auto& point) { return !events.contains(point.text); });
    if (!motion.events.empty()) motion.length = std::max(motion.length, motion.events.back().time);
    // A motion of the same name is replaced.
    animations.insert_or_assign(name, std::move(motion));
  }
}

// Any exception on the way is logged and gives nullptr, so there is no half-read figure.
SkeletonDataRef SkeletonData::Parse(std::string_view text, std::shared_ptr<const Atlas> atlas, float scale) {
  try {
    auto json = Json::Parse(text);
    if (!atlas) throw std::runtime_error("it has no pictures");
    auto data = std::make_shared<SkeletonData>();
    data->scale = scale;
    // Finds only bones that have already been read. A parent therefore has the lower index, which
    // MakePose needs to work out the bones in one pass.
    auto boneOf = [&](const std::string& name) {
      auto found = std::ranges::find(data->bones, name, &Bone::name);
      if (found == data->bones.end()) throw std::runtime_error("there is no bone " + name + " yet");
      return static_cast<int>(found - data->bones.begin());
    };
    for (auto& bone : json["bones"].Items()) {
      int parent = bone.Has("parent") ? boneOf(bone["parent"].Text()) : -1;
      data->bones.push_back({bone["name"].Text(), parent,
        {Vec2{Number(bone, "x"), Number(bone, "y")} * scale, {Number(bone, "scaleX", 1), Number(bone, "scaleY", 1)},
          Number(bone, "rotation")}});
    }
    for (auto& slot : json["slots"].Items()) {
      Engine::Color color;
      if (slot.Has("color")) Engine::Color::FromText(color, slot["color"].Text());
      data->slots.push_back({slot["name"].Text(), boneOf(slot["bone"].Text()), slot["attachment"].Text(), color});
    }
    for (auto& [name, slots] : json["skins"].Entries()) {
      auto skin = std::make_shared<Skin>(name);
      for (auto& [slot, pictures] : slots.Entries()) {
        int number = data->FindSlot(slot);
        if (number < 0) throw std::runtime_error("there is no slot " + slot);
        // A picture that the atlas lacks is left out of the skin, while an unknown slot breaks the
        // whole skeleton.
        for (auto& [picture, settings] : pictures.Entries())
          if (auto made = data->ReadPicture(picture, settings, *atlas)) skin->Add(number, picture, std::move(made));
      }
      data->skins.push_back(std::move(skin));
    }
    for (auto& [name, unused] : json["events"].Entries()) data->events.insert(name);
    data->AddAnimations(json["animations"]);
    return data;
  } catch (const std::exception& error) {
    LogError("a skeleton is broken: {}", error.what());
    return nullptr;
  }
}

// ---- playing

void SkeletonAnimation::SetData(SkeletonDataRef given, std::string_view name) {
  data = std::move(given);
  // The tracks point into the motions of the former data and must not outlive it. The chosen skin
  // goes with them.
  tracks.clear();
  skin = base = nullptr;
  if (!data) return;
  // Room for the second pose that mixing needs, so the first blend doesn't have to allocate.
  other.reserve(data->bones.size());
  otherSlots.reserve(data->slots.size());
  base = data->FindSkin(name);
  // An unknown skin name falls back on the first skin.
  if (!base && !data->skins.empty()) base = data->skins.front();
}

void SkeletonAnimation::SetSkin(SkinRef worn) { skin = std::move(worn); }

void SkeletonAnimation::Play(std::string_view animation, bool loop, int track) {
  if (!data || track < 0) return;
  auto found = data->animations.find(animation);
  if (found == data->animations.end()) return;
  // Tracks skipped over on the way stay without a motion, and the loops over the tracks pass them
  // by.
  if (track >= static_cast<int>(tracks.size())) tracks.resize(track + 1);
  auto& playing = tracks[track];
  // The former motion is kept to blend from. On a fresh track it is empty, and the new one then
  // shows at once.
  playing.before = playing.now;
  playing.now = {&found->second, found->first, 0, loop};
  playing.mixed = 0;
  // Lets a running Advance notice that a listener has changed this track.
  ++playing.version;
  // OnAnimate sits out this frame, for the other tracks as well, so the new motion is first seen
  // at its beginning.
  born = Time::Frame();
}

void SkeletonAnimation::Stop(int track) {
  if (track < 0 || track >= static_cast<int>(tracks.size())) return;
  // Everything is reset but the version, which has to go on counting for the same reason as in
  // Play.
  tracks[track] = {.version = tracks[track].version + 1};
}

std::string_view SkeletonAnimation::Playing(int track) const {
  return track >= 0 && track < static_cast<int>(tracks.size()) ? tracks[track].now.name : std::string_view{};
}

void SkeletonAnimation::OnAnimate() {
  if (!data || born == Time::Frame()) return;
  float step = Time::Delta() * timeScale;
  // Goes by index because a listener called in Advance may Play on a new track, and the resize
  // would leave a reference dangling.
  for (size_t i = 0; i < tracks.size(); ++i) {
    if (!tracks[i].now.motion) continue;
    // Without timeScale, so a blend takes equally long at any speed. The former motion runs on
    // beneath it.
    tracks[i].mixed += Time::Delta();
    tracks[i].before.time += step;
    if (step > 0 && !Advance(i, step)) return;
  }
}

// Tells the events and ends that lie between, pass by pass. False when a listener put another figure in this one's place.
bool SkeletonAnimation::Advance(size_t index, float step) {
  constexpr float rounding = 1e-5f;
  // Holds the data while listeners run: motion refers into it, and one of them may call SetData.
  auto kept = data;
  auto& motion = *tracks[index].now.motion;
  auto version = tracks[index].version;
  auto replaced = [&] { return !IsAlive() || data != kept; };
  // replaced comes first because SetData empties the tracks, and the index might then no longer
  // exist.
  auto changed = [&] { return replaced() || tracks[index].version != version; };
  float length = motion.length;
  // A motion without length can't loop, as a pass would use up none of the step.
  bool loops = tracks[index].now.loop && length > rounding;
  // After a very long pause the whole passes are dropped along with their events: with length 1, a
  // step of 25.3 becomes 0.3.
  if (loops && step > length * 10) step = std::fmod(step, length);
  while (true) {
    float from = tracks[index].now.time, until = std::min(from + step, length);
    // A motion that had already ended before this step returns early below, so completed is not
    // told again each frame.
    bool over = until >= length - rounding, wasOver = !loops && tracks[index].now.over;
    // Written before any listener is called, so that Play from inside one isn't overwritten
    // afterwards.
    tracks[index].now.time = loops && over ? 0 : until;
    tracks[index].now.over = over;
    if (wasOver) return true;
    for (auto& point : motion.events) {
      // The end of the stretch counts and its start does not: an event at 0.6 is told in the step
      // from 0.5 to 0.6 and not in the next. An event at 0 is the exception and is told as each
      // pass begins.
      if (point.time <= until + rounding && (point.time > from + rounding || (from == 0 && point.time == 0))) event.Invoke(point.text);
      if (changed()) return !replaced();
    }
    if (over) completed.Invoke(static_cast<int>(index));
    // The rest goes into the next pass: with length 1, a step of 0.3 from 0.9 uses 0.1, and the
    // loop goes on from 0 with 0.2.
    step -= until - from;
    if (changed() || !over || !loops || step < rounding) return !replaced();
  }
}

void SkeletonAnimation::Apply(const Playback& playback, std::vector<Pose>& bones, std::vector<SlotPose>& slots) const {
  if (!playback.motion) return;
  float length = playback.motion->length;
  // The motion being blended out is moved on without wrapping, so its time may lie beyond the
  // length and is brought back here.
  float time = playback.loop && length > 0 ? std::fmod(playback.time, length) : std::min(playback.time, length);
  for (auto& track : playback.motion->tracks) {
    auto next = std::ranges::upper_bound(track.points, time, {}, &SkeletonData::Point::time);
    // Before its first point a track uses the numbers of that point. There is at least one, since
    // AddAnimations drops empty tracks.
    auto& before = next == track.points.begin() ? *next : *(next - 1);
    float n[4];
    std::copy_n(before.numbers, 4, n);
    if (next != track.points.begin() && next != track.points.end()) {
      float progress = Evaluate(next->ease, (time - before.time) / (next->time - before.time));
      for (int i = 0; i < 4; ++i) n[i] = Lerp(n[i], next->numbers[i], progress);
    }
    using Kind = SkeletonData::Track;
    switch (track.kind) {
      // Numbers are relative to the resting pose: angles and places are added, scales multiplied.
      // They start from data and not from bones, so a higher track replaces what a lower one set
      // instead of adding to it.
      case Kind::Rotate: bones[track.target].rotation = data->bones[track.target].pose.rotation + n[0]; break;
      case Kind::Translate: bones[track.target].position = data->bones[track.target].pose.position + Vec2{n[0], n[1]}; break;
      case Kind::Scale: bones[track.target].scale = data->bones[track.target].pose.scale * Vec2{n[0], n[1]}; break;
      case Kind::Picture:
        // Until the first point is reached the slot keeps the picture it had. This is a pointer
        // into the data, not a copy.
        if (next != track.points.begin()) slots[track.target].picture = &before.text;
        break;
      case Kind::Color: slots[track.target].color = {n[0], n[1], n[2], n[3]}; break;
    }
  }
}

void SkeletonAnimation::MakePose() {
  pose.clear();
  slotPose.clear();
  // Starts again from the resting pose at every call, then lays the tracks over it from the lowest
  // up.
  for (auto& bone : data->bones) pose.push_back(bone.pose);
  for (auto& slot : data->slots) slotPose.push_back({&slot.picture, slot.color});
  for (auto& track : tracks) {
    if (!track.now.motion) continue;
    bool mixing = track.before.motion && track.mixed < mix;
    if (mixing) {
      // The former motion is laid over what the lower tracks have made so far, the same ground the
      // new one gets.
      other = pose;
      otherSlots = slotPose;
      Apply(track.before, other, otherSlots);
    }
    Apply(track.now, pose, slotPose);
    if (!mixing) continue;
    // Mixing implies mix is above mixed, so it isn't 0 here. With mix 0.2 and mixed 0.05, a
    // quarter of the new motion shows.
    float part = track.mixed / mix;
    for (size_t i = 0; i < pose.size(); ++i) {
      pose[i].position = Lerp(other[i].position, pose[i].position, part);
      pose[i].scale = Lerp(other[i].scale, pose[i].scale, part);
      // Takes the shorter way round: from 350 to 10 degrees the remainder is 20, so a quarter of
      // the way is 355 and not 265.
      pose[i].rotation = other[i].rotation + std::remainder(pose[i].rotation - other[i].rotation, 360.f) * part;
    }
    // Colours blend, but a picture changes at once to that of the new motion.
    for (size_t i = 0; i < slotPose.size(); ++i) slotPose[i].color = Lerp(otherSlots[i].color, slotPose[i].color, part);
  }
  world.resize(pose.size());
  for (size_t i = 0; i < pose.size(); ++i) {
    float angle = pose[i].rotation * (pi / 180), c = std::cos(angle), s = std::sin(angle);
    Turned own{Vec2{c, s} * pose[i].scale.x, Vec2{-s, c} * pose[i].scale.y, pose[i].position};
    // The parent has the lower index and is already done. Under a parent at the origin turned by
    // 90 degrees, a bone at 10, 0 lands at 0, 10.
    if (int parent = data->bones[i].parent; parent >= 0) {
      auto& outer = world[parent];
      world[i] = {outer.x * own.x.x + outer.y * own.x.y, outer.x * own.y.x + outer.y * own.y.y, outer.Apply(own.origin)};
    } else world[i] = own;
  }
}

// Upside down, and weaker with every step away from the ground.
void SkeletonAnimation::DrawMirrored(DrawBuffer& buffer, const SkeletonPicture& picture, Color shade) {
  // Nothing to mirror when even the lowest point is above the depth. points can't be empty here:
  // Draw calls this for pictures with triangles, whose indices were checked against the corners.
  if (std::ranges::min(points, {}, &Vec3::y).y > mirrorDepth) return;
  colors.clear();
  for (auto& point : points) {
    // With a mirrorDepth of 100, a point at height 25 keeps 0.75 of the mirrored alpha. Draw has
    // made sure that the depth isn't 0.
    colors.push_back(shade.WithAlpha(shade.a * mirrored * std::clamp(1 - point.y / mirrorDepth, 0.f, 1.f)).Packed());
    point.y = -point.y;
  }
  buffer.AddTriangles(Host().World(), points, picture.coordinates, colors, picture.triangles, {picture.texture.get()});
  // Turned back because Draw goes on to use the same points for the figure itself.
  for (auto& point : points) point.y = -point.y;
}

SkeletonPictureRef SkeletonAnimation::Worn(int slot, std::string_view picture) const {
  auto worn = skin ? skin->Find(slot, picture) : nullptr;
  // What the chosen skin lacks is taken from the base skin.
  return worn || !base ? worn : base->Find(slot, picture);
}

// Twice the furthest reach to either side of the bone, as if the picture were centred there:
// corners at -30 and 50 give 100. It takes the slot's picture from the data, not the one a motion
// shows, and leaves pose and object scale aside. Without a picture it is 0.
float SkeletonAnimation::WidthOf(std::string_view slot) const {
  int number = data ? data->FindSlot(slot) : -1;
  auto picture = number < 0 ? nullptr : Worn(number, data->slots[static_cast<size_t>(number)].picture);
  if (!picture) return 0;
  float reach = 0;
  for (auto& corner : picture->corners)
    for (auto& held : corner) reach = std::max(reach, std::abs(held.place.x));
  return 2 * reach;
}

void SkeletonAnimation::Draw(DrawList& list) {
  if (!shown || !data || color.a <= 0) return;
  MakePose();
  auto& at = Host().World();
  auto& buffer = list.At(sortingOrder, list.Camera().Depth(at.origin));
  for (size_t i = 0; i < slotPose.size(); ++i) {
    // An empty name means that the slot shows nothing at the moment.
    if (slotPose[i].picture->empty()) continue;
    auto picture = Worn(static_cast<int>(i), *slotPose[i].picture);
    if (!picture || !picture->texture) continue;
    auto& bone = world[data->slots[i].bone];
    points.clear();
    for (auto& corner : picture->corners) {
      Vec2 place;
      // A corner held half by a bone that puts it at 0, 0 and half by one that puts it at 10, 0
      // lands at 5, 0.
      for (auto& held : corner) place += (held.bone < 0 ? bone : world[held.bone]).Apply(held.place) * held.weight;
      points.push_back(Vec3(place));
    }
    // The slot named by plainSlot is drawn without the material.
    QuadLook look{picture->texture.get(), data->slots[i].name == plainSlot ? nullptr : material.get(), false};
    auto shade = color * slotPose[i].color;
    // Heights are those of the figure, before the object is placed: groundColor tints fully at 0
    // and fades out up to groundHeight.
    auto shadeAt = [&](Vec3 p) { return Lerp(shade * groundColor, shade, std::clamp(p.y / groundHeight, 0.f, 1.f)).Packed(); };
    if (!picture->triangles.empty()) {
      // The mirror image goes into the buffer before the picture. It fills colors with its own
      // shades, so they are cleared again below.
      if (mirrored > 0 && mirrorDepth > 0) DrawMirrored(buffer, *picture, shade);
      colors.clear();
      for (auto& point : points) colors.push_back(shadeAt(point));
      buffer.AddTriangles(at, points, picture->coordinates, colors, picture->triangles, look);
      continue;
    }
    auto v = buffer.Quads(look, Surface::Picture, 1);
    static constexpr Vec2 places[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    // Without triangles there are exactly the four corners from ReadPicture, in the order of
    // places.
    for (int corner = 0; corner < 4; ++corner)
      v[corner] = {at.Apply(points[corner]), picture->coordinates[corner], shadeAt(points[corner]), places[corner], {0, 1024, 1024},
        Surface::Picture, 0, 0, 0};
  }
}

}

DEFINE_COMPONENT(Engine::SkeletonAnimation)
