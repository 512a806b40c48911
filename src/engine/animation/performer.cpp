/*
 * Turns a clip's channels and cues into writes to fields and calls of methods, and moves a play
 * position through the clip. A Performer binds a clip on first use: it finds the properties, reads
 * the keys and remembers the fields' first values, and later poses reuse that. A Playhead knows
 * nothing of nodes; it calls back to pose, and then once for each cue that it passed. Both allow
 * for callbacks that change them: bindings are held by shared pointer, and a move counter shows
 * that a move was interrupted.
 */
#include "engine/animation/performer.h"

#include <algorithm>

#include "base/errors.h"
#include "engine/animation/animated.h"
#include "engine/core/loop.h"
#include "engine/core/rest.h"
#include "engine/sound/sound.h"
#include "engine/templates/property.h"

namespace engine {
namespace {

// Bounds the loop in Playhead::Move, which a looping clip of length 0 would otherwise never leave.
constexpr int mostRoundsInOneMove = 8;

// A node is looked for below `node`, then below its parent, and so on: a player may move its siblings.
SceneObject& StartOfSearch(SceneObject& node, std::string_view path) {
  for (SceneObject* start = &node; start != nullptr; start = start->Parent().Get()) {
    if (start->Find(path)) return *start;
  }
  // Nothing matched up to the root, so the lookup that follows fails from the node itself.
  return node;
}

Property FindProperty(SceneObject& node, std::string_view address) {
  // In "Coin:angle" the part before the colon names the node to search for; an address without a
  // colon belongs to the node itself.
  const size_t colon = address.find(':');
  return Property::Find(colon == address.npos ? node : StartOfSearch(node, address.substr(0, colon)), address);
}

// Without a name it is the nearest node, from this one upwards, that has the method.
Ref<SceneObject> ReceiverOf(const Cue& event, SceneObject& node) {
  if (!event.node.empty()) return StartOfSearch(node, event.node).Find(event.node);
  Ref<SceneObject> receiver = &node;
  while (receiver && !HasMethod(*receiver, event.name)) receiver = receiver->Parent();
  return receiver;
}

bool IsFlag(const Item& value) {
  return value.IsWord("true") || value.IsWord("false");
}

// The last key whose time has come, or else the first.
size_t KeyAt(const std::vector<Keyframe>& keys, double time) {
  // With keys at 0, 1 and 2 s, a time of 1.5 gives index 1. The list must not be empty, as callers
  // use the index unchecked.
  size_t index = 0;
  while (index + 1 < keys.size() && HasReached(time, keys[index + 1].time)) ++index;
  return index;
}

}  // namespace

struct Performer::BoundChannel {
  void Pose(double time) {
    const std::vector<Keyframe>& keys = channel->keys;
    const size_t index = KeyAt(keys, time);
    if (values.empty()) return JumpTo(index, time);
    // The last key holds its value, and flags switch at their key because there is nothing between
    // true and false.
    if (index + 1 == keys.size() || IsFlag(keys[index].value)) return property.Set(values[index]);
    // Between 0 at 0 s and 90 at 0.3 s, a time of 0.15 gives progress 0.5. The easing is that of
    // the key being approached.
    const float progress = InverseLerp(keys[index].time, keys[index + 1].time, static_cast<float>(time));
    property.Set(LerpUnclamped(values[index], values[index + 1], Eased(keys[index + 1].easing, progress)));
  }

  // Looking a picture up is too dear for every frame, so it is written when its key comes, or the clip begins anew.
  void JumpTo(size_t index, double time) {
    // After key 1 was written at 0.5 s, a pose at 0.6 s writes nothing, but one at the same or an
    // earlier time writes again. The infinite start value of shownAt makes the first pose write.
    const bool isShown = index == shownKey && time > shownAt;
    shownKey = index;
    shownAt = time;
    if (!isShown) property.Set(channel->keys[index].value);
  }

  // Points into the clip's own list, so it holds only while that list stays in place.
  const Channel* channel;
  Property property;
  Vec4 rest{};
  std::vector<Vec4> values = {};  // none for a field that can't be blended
  // Set when a later channel takes over the same field; from then on this one no longer writes.
  float endsAt = std::numeric_limits<float>::infinity();
  size_t shownKey = 0;
  double shownAt = std::numeric_limits<double>::infinity();
};

struct Performer::BoundClip {
  Ref<const Clip> clip;
  std::vector<BoundChannel> channels;
};

Performer::Performer() = default;
Performer::~Performer() = default;

void Performer::Check(const Clip& clip, SceneObject& node, Problems& problems) {
  const auto isBoundByCode = [&](size_t track) { return clip.tracks[track].isBoundByCode; };
  for (const Channel& channel : clip.channels) {
    try {
      // A temporary Performer does the binding, so no rest values or bindings outlive the check.
      // Tracks bound by code are skipped because their origin is not known yet.
      if (!isBoundByCode(channel.track)) Performer().BindChannel(channel, node);
    } catch (const base::Error& error) {
      problems.push_back(channel.where.Text() + ": " + error.what());
    }
  }
  for (const Cue& cue : clip.cues) {
    if (cue.kind == Cue::Kind::Sound && !Sound::Knows(cue.name)) {
      problems.push_back(cue.where.Text() + ": there is no sound event '" + cue.name + "'");
    }
    if (cue.kind != Cue::Kind::Event || isBoundByCode(cue.track)) continue;
    const Ref<SceneObject> receiver = ReceiverOf(cue, node);
    if (!receiver || !HasMethod(*receiver, cue.name)) {
      problems.push_back(cue.where.Text() + ": no component has the method '" + cue.name + "'");
    }
  }
}

void Performer::Pose(const Clip& clip, SceneObject& node, double time) {
  // This copy of the pointer keeps the bindings alive if setting a property leads to Bind, which
  // empties the list.
  const std::shared_ptr<BoundClip> bound = Bound(clip, node);
  for (BoundChannel& each : bound->channels) {
    // The start counts and the end does not, so at the moment of takeover just the later channel
    // writes.
    const bool rules = HasReached(time, each.channel->takesOverAt) && !HasReached(time, each.endsAt);
    if (rules && !IsMuted(clip, each.channel->track)) each.Pose(time);
  }
}

void Performer::Restore(const Clip& clip, SceneObject& node) {
  const std::shared_ptr<BoundClip> bound = Bound(clip, node);
  for (const BoundChannel& each : bound->channels) {
    // Fields that can't be blended have no rest value and stay as they are.
    if (!each.values.empty()) each.property.Set(each.rest);
  }
}

void Performer::Fire(const Cue& cue, SceneObject& node) const {
  if (cue.kind == Cue::Kind::Sound) Guarded([&] { Clip::PlaySound(cue.name); }, &node);
  if (cue.kind != Cue::Kind::Event) return;
  const Ref<SceneObject> receiver = ReceiverOf(cue, OriginOf(cue.track, node));
  if (!receiver || !CallMethod(*receiver, cue.name, cue.argument)) {
    Console::Write(Console::Warning, cue.where.Text() + ": nobody receives the event '" + cue.name + "'", &node);
  }
}

bool Performer::IsMuted(const Clip& clip, size_t track) const {
  const auto setByCode = mutedTracks.find(track);
  // A choice made by code wins over the clip's own flag, but unmuting does not help a code-bound
  // track that has no origin.
  if (setByCode != mutedTracks.end() ? setByCode->second : clip.tracks[track].isMuted) return true;
  if (!clip.tracks[track].isBoundByCode) return false;
  return !trackOrigins.contains(track) || !trackOrigins.at(track);
}

void Performer::Bind(size_t track, Ref<SceneObject> origin) {
  trackOrigins[track] = std::move(origin);
  // Existing bindings hold properties found from the old origin, so they are made anew at the next
  // use.
  boundClips.clear();
}

// A channel that leads nowhere is reported once and left out: the clip still lasts its time.
std::shared_ptr<Performer::BoundClip> Performer::Bound(const Clip& clip, SceneObject& node) {
  // The node is not compared, so one Performer must be used with one node.
  for (const std::shared_ptr<BoundClip>& bound : boundClips) {
    if (bound->clip.Get() == &clip) return bound;
  }
  const auto bound = std::make_shared<BoundClip>();
  bound->clip = &clip;
  for (const Channel& channel : clip.channels) {
    if (clip.tracks[channel.track].isBoundByCode && !trackOrigins[channel.track]) continue;
    for (BoundChannel& earlier : bound->channels) {
      const bool isSameField = earlier.channel->address == channel.address && earlier.channel->track == channel.track;
      // With takeovers at 0, 1 and 2 s, the first channel ends at 1: the minimum keeps the third
      // from prolonging it.
      if (isSameField) earlier.endsAt = std::min(earlier.endsAt, channel.takesOverAt);
    }
    Guarded([&] { bound->channels.push_back(BindChannel(channel, OriginOf(channel.track, node))); }, &node);
  }
  return boundClips.emplace_back(bound);
}

Performer::BoundChannel Performer::BindChannel(const Channel& channel, SceneObject& origin) {
  BoundChannel bound{&channel, FindProperty(origin, channel.address)};
  if (bound.property.Width() == 0) return bound;
  // try_emplace keeps the value first seen, so a second clip on the same field, or a new binding,
  // does not take a posed value for the rest.
  bound.rest = restValues.try_emplace({&origin, channel.address}, bound.property.Get()).first->second;
  for (const Keyframe& key : channel.keys) {
    // With a rest of 10, a relative key of 5 becomes 15, while the word "rest" stays 10.
    const Vec4 offset = channel.isRelative ? bound.rest : Vec4(0);
    bound.values.push_back(key.value.IsWord("rest") ? bound.rest : offset + bound.property.Read(key.value));
  }
  return bound;
}

SceneObject& Performer::OriginOf(size_t track, SceneObject& node) const {
  const auto origin = trackOrigins.find(track);
  return origin != trackOrigins.end() && origin->second ? *origin->second : node;
}

void Playhead::JumpTo(double newTime) {
  // A Move that is setting off cues sees the changed count and stops without overwriting the new
  // time.
  Interrupt();
  time = newTime;
  rounds = 0;
  includesStart = true;
}

bool Playhead::Move(const Clip& clip, double seconds, double end, const std::function<void()>& pose,
                    const Passed& passed) {
  double to = time + seconds;
  const bool loops = clip.loops && end >= clip.length;
  if (!loops && !clip.channels.empty()) Rest::Disturb();
  const double length = clip.length;
  for (int round = 0; loops && round < mostRoundsInOneMove && (to > length || to < 0); ++round) {
    const bool isForwards = to > 0;
    // With length 1, a step of 0.3 from 0.9 first travels to 1, then from 0 to 0.2. The pose is
    // empty here because only the final place is shown.
    if (!Travel(clip, isForwards ? length : 0, [] {}, passed)) return false;
    time = isForwards ? 0 : length;
    to += isForwards ? -length : length;
    includesStart = true;
    ++rounds;
  }
  // Lands on exactly 0, which IsAtEnd compares with when the pace is negative.
  if (HasReached(0, to) && seconds < 0) to = 0;
  return Travel(clip, HasReached(to, end) ? end : std::max(0.0, to), pose, passed);
}

bool Playhead::Travel(const Clip& clip, double to, const std::function<void()>& pose, const Passed& passed) {
  // The time is set before the callbacks run, so they read the new one and a jump made by them
  // stands.
  const double from = std::exchange(time, to);
  const bool withStart = std::exchange(includesStart, false);
  const unsigned move = ++moveCount;
  const bool isBackwards = to < from;
  pose();
  for (size_t i = 0; i < clip.cues.size() && move == moveCount; ++i) {
    const Cue& cue = clip.cues[isBackwards ? clip.cues.size() - 1 - i : i];
    const auto hasPassed = [&](double now) {
      return isBackwards ? HasReached(cue.time, now) : HasReached(now, cue.time);
    };
    const bool isAtStart = withStart && HasReached(from, cue.time) && HasReached(cue.time, from);
    // The start is left out and the end counts: going from 0.1 to 0.2 fires a cue at 0.2, and the
    // next move does not repeat it. After a jump or a new round the start counts too.
    if (isAtStart || (hasPassed(to) && !hasPassed(from))) passed(cue);
  }
  return move == moveCount;
}

}  // namespace engine
