/*
 * Turns the text of clip and timeline blocks into Clip objects. A ClipReader settles the length
 * first, then the options, and then goes down through tracks and sections, collecting cues,
 * markers and channels with times counted from the clip's start; a last step sorts them and
 * settles their tracks. The block actions give the finished clip to a node's player, animator or
 * timeline. Input that does not fit fails at the place in the text where it stands.
 */
#include "engine/animation/clip.h"

#include <algorithm>
#include <limits>
#include <set>

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/timeline.h"
#include "engine/assets/assets.h"
#include "engine/core/loop.h"
#include "engine/sound/sound.h"
#include "engine/templates/blocks.h"

namespace engine {
namespace {

constexpr float longestClip = 3600;
// Negative, so it cannot be mistaken for a time that SecondsOf accepts.
constexpr float notGiven = -1;
constexpr int mostLayers = 16;
// Marks lines outside a track until Settled gives them a real index.
constexpr size_t looseTrack = std::numeric_limits<size_t>::max();

std::function<void(std::string_view)> soundPlayer;

// An empty text is not a number, which lets LastTimeIn pass over items without a name.
bool IsNumber(std::string_view text) {
  return !text.empty() && text.find_first_not_of("-.0123456789") == text.npos;
}

// Keeps the place of the original item, so an error in a part of its text still points there.
Item WordAt(const Item& place, std::string text) {
  Item word;
  word.text = std::move(text);
  word.where = place.where;
  return word;
}

float SecondsOf(const Item& item) {
  const float seconds = item.AsFloat();
  // Written as a negation so that NaN, for which both comparisons are false, is refused too.
  if (!(seconds >= 0 && seconds <= longestClip)) item.where.Fail("expected a time from 0 to 3600 seconds");
  return seconds;
}

// Numbers and texts with a comma are values, so they are not tried as easings.
std::optional<Easing> EasingOf(const Item& item) {
  if (item.kind != Item::Word || IsNumber(item.text) || item.text.find(',') != std::string::npos) return {};
  return base::Parse<Easing>(item.text);
}

std::vector<Item> OneOrMany(const Item& item) {
  return item.kind == Item::List ? item.items : std::vector{item};
}

// The stretch of time and the track that the lines of a block belong to.
struct Stretch {
  // Counted from the start of the whole clip, not of the enclosing section.
  float start = 0;
  float length = 0;
  size_t track = looseTrack;
};

// The latest time that the lines name.
float LastTimeIn(const std::vector<Line>& lines) {
  float last = 0;
  for (const Line& line : lines) {
    const Item* at = line.Find("at");
    const float start = at ? SecondsOf(*at) : 0;
    // Times below a line count from its own start: with at=2, a child that ends at 3 gives 5.
    last = std::max(last, start + LastTimeIn(line.children));
    const std::string& word = line.items[0].text;
    const bool isTimed = word == "event" || word == "sound" || word == "signal" || word == "marker" || word == "clip";
    for (size_t i = 1; i < line.items.size(); ++i) {
      const Item& item = line.items[i];
      // A number as a name is the time of a key, so 0.5=10 names half a second.
      if (IsNumber(item.name)) last = std::max(last, SecondsOf(WordAt(item, item.name)));
      // The bare time follows the word in a cue line, but in a clip line it follows the clip's
      // name.
      const bool isTime = isTimed && i == (word == "clip" ? 2u : 1u) && item.name.empty();
      if (isTime || item.name == "length") last = std::max(last, start + SecondsOf(item));
    }
  }
  return last;
}

// The first item from `index` on that is a bare number or `length=`, else the latest time below the line.
float LengthOf(const Line& line, size_t index) {
  if (const Item* length = line.Find("length")) return SecondsOf(*length);
  const bool isGiven = index < line.items.size() && line.items[index].name.empty() && IsNumber(line.items[index].text);
  return isGiven ? SecondsOf(line.items[index]) : LastTimeIn(line.children);
}

// Keys without a time share the gap between their neighbours evenly.
void SpreadKeys(std::vector<Keyframe>& keys, float length) {
  if (keys.front().time == notGiven) keys.front().time = 0;
  if (keys.back().time == notGiven) keys.back().time = length;
  for (size_t i = 1; i < keys.size(); ++i) {
    // Stops at the last key at the latest, since that one has a time by now.
    size_t timed = i;
    while (keys[timed].time == notGiven) ++timed;
    const float before = keys[i - 1].time;
    // With times 0, none, none and 3, the second key gets 0 + 3 / 3 = 1 and the third 1 + 2 / 2 =
    // 2. Each step builds on the key just filled in.
    if (timed > i) keys[i].time = before + (keys[timed].time - before) / static_cast<float>(timed - i + 1);
    if (keys[i].time < before) keys[i].value.where.Fail("expected keys in the order of time");
  }
}

std::vector<Keyframe> KeysOf(const Line& line) {
  const Item* ease = line.Find("ease");
  if (ease && !EasingOf(*ease)) ease->where.Fail("expected an easing such as Linear or OutBack");
  std::vector<Keyframe> keys;
  for (const Item& item : std::span(line.items).subspan(1)) {
    if (&item == ease || item.IsWord("by")) continue;
    // An easing word after a value belongs to that key alone and overrides `ease`. Before the
    // first value it is read as a value itself.
    if (item.name.empty() && EasingOf(item) && !keys.empty()) {
      keys.back().easing = *EasingOf(item);
      continue;
    }
    const float time = item.name.empty() ? notGiven : SecondsOf(WordAt(item, item.name));
    keys.push_back({time, item, ease ? *EasingOf(*ease) : Easing::InOutSine});
    // The name has become the key's time, so the value must not carry it any longer.
    keys.back().value.name.clear();
  }
  if (keys.empty()) line.where.Fail("expected values after the address");
  return keys;
}

// Reads a single block: the clip and the loose track flag are kept from line to line and are not
// reset.
class ClipReader {
 public:
  Ref<Clip> Read(const Line& block) {
    const bool isTimeline = block.items[0].IsWord("timeline");
    clip->SetName(isTimeline ? "timeline" : block.At(1, "the clip's name").AsText());
    clip->key = clip->Name();
    clip->where = block.where;
    const size_t firstOption = isTimeline ? 1 : 2;
    // Comes before the lines, because their times are checked against it and cut to it.
    clip->length = LengthOf(block, firstOption);
    for (const Item& option : std::span(block.items).subspan(firstOption)) ReadOption(option);
    // Without an `on` option the clip answers to its own name: a trigger "Jump" enters the clip
    // "Jump".
    if (clip->entrances.empty()) clip->entrances.push_back({clip->key, {}});
    if (clip->loops && clip->length < 0.01f) block.where.Fail("expected a length for what loops");
    // The tolerance lets rounded times through; CueOf and ReadChannel then cut them to the length.
    if (LastTimeIn(block.children) > clip->length + 0.001f) block.where.Fail("expected every time within the length");
    ReadLines(block.children, {.length = clip->length});
    PutInOrder();
    return clip;
  }

 private:
  void ReadOption(const Item& option) {
    if (option.name.empty()) return ReadFlag(option);
    if (option.name == "speed") return ReadSpeed(option);
    if (option.name == "then") {
      clip->next = option.AsText();
    } else if (option.name == "layer") {
      clip->layer = option.AsInt();
      if (clip->layer < 0 || clip->layer >= mostLayers) option.where.Fail("expected a layer from 0 to 15");
    } else if (option.name == "on") {
      for (const Item& condition : OneOrMany(option)) ReadEntrance(condition);
    } else if (option.name == "from") {
      for (const Item& state : OneOrMany(option)) clip->enteredFrom.push_back(state.AsText());
    } else if (option.name != "length") {
      option.where.Fail("expected length, then, on, from, layer or speed, found '" + option.name + "'");
    }
  }

  void ReadFlag(const Item& flag) {
    if (flag.IsWord("loop")) {
      clip->loops = true;
    } else if (flag.IsWord("hold")) {
      clip->holds = true;
    } else if (flag.IsWord("start")) {
      clip->startsByItself = true;
    } else if (flag.IsWord("reset")) {
      clip->resets = true;
    } else if (!IsNumber(flag.text)) {
      // Numbers pass without effect here, as LengthOf has read the length already.
      flag.where.Fail("expected a length, loop, hold, start or reset, found '" + flag.text + "'");
    }
  }

  void ReadSpeed(const Item& option) {
    // A word names the parameter that sets the speed, and the clip's own factor stays as it was.
    if (!IsNumber(option.AsText())) {
      clip->speedParameter = option.text;
      return;
    }
    clip->speed = option.AsFloat();
    if (clip->speed == 0) option.where.Fail("expected a speed other than 0: the clip would never end");
  }

  // "weapon:2" asks for exactly 2 and "open:true" for 1. Without a colon there is no value, and
  // whatever is not 0 fits.
  void ReadEntrance(const Item& condition) {
    const size_t colon = condition.AsText().find(':');
    Entrance& entrance = clip->entrances.emplace_back();
    entrance.parameter = condition.text.substr(0, colon);
    if (colon == std::string::npos) return;
    const Item value = WordAt(condition, condition.text.substr(colon + 1));
    entrance.value = IsNumber(value.text) ? value.AsFloat() : static_cast<float>(value.AsBool());
  }

  void ReadLines(const std::vector<Line>& lines, const Stretch& scope) {
    for (const Line& line : lines) ReadLine(line, scope);
  }

  void ReadLine(const Line& line, const Stretch& scope) {
    const Item& first = line.items[0];
    if (first.IsWord("track")) return ReadTrack(line, scope);
    if (first.IsWord("clip")) return ReadSection(line, scope);
    // Tracks and sections were handled above; no other line may have lines below it.
    if (!line.children.empty()) line.children[0].where.Fail("expected nothing below this line");
    if (first.IsWord("event")) return ReadEvent(line, scope);
    if (first.IsWord("marker")) return ReadMarker(line, scope);
    if (first.IsWord("sound")) return clip->cues.push_back(CueOf(line, Cue::Kind::Sound, scope));
    if (first.IsWord("signal")) return clip->cues.push_back(CueOf(line, Cue::Kind::Signal, scope));
    // Whatever is none of the known words is taken as a channel's address.
    ReadChannel(line, scope);
  }

  void ReadTrack(const Line& line, Stretch scope) {
    // The scope is a copy, so the track holds for the lines below this one and not for those after
    // it. The index is taken before the track is added.
    scope.track = clip->tracks.size();
    clip->tracks.push_back({line.At(1, "the track's name").AsText(), line.HasWord("muted"), line.HasWord("bound")});
    ReadLines(line.children, scope);
  }

  void ReadSection(const Line& line, Stretch scope) {
    // Starts add up: at=2 inside a section that starts at 3 begins at 5.
    if (const Item* at = line.Find("at")) scope.start += SecondsOf(*at);
    scope.length = LengthOf(line, 2);
    clip->sections.push_back({line.At(1, "the clip's name").AsText(), scope.start, scope.length});
    ReadLines(line.children, scope);
  }

  Cue CueOf(const Line& line, Cue::Kind kind, const Stretch& scope) const {
    Cue cue;
    cue.kind = kind;
    cue.time = std::min(clip->length, scope.start + SecondsOf(line.At(1, "a time")));
    cue.name = line.At(2, "a name after the time").AsText();
    if (line.items.size() > 3) cue.argument = line.items[3].AsText();
    cue.track = scope.track;
    cue.where = line.where;
    return cue;
  }

  void ReadEvent(const Line& line, const Stretch& scope) {
    Cue& cue = clip->cues.emplace_back(CueOf(line, Cue::Kind::Event, scope));
    const size_t colon = cue.name.find(':');
    if (colon == std::string::npos) return;
    // "door:Open" becomes the event Open on the node "door"; without a colon the node stays empty.
    cue.node = cue.name.substr(0, colon);
    cue.name.erase(0, colon + 1);
  }

  void ReadMarker(const Line& line, const Stretch& scope) {
    const Cue cue = CueOf(line, Cue::Kind::Pause, scope);
    clip->markers.push_back({cue.name, cue.time});
    // Each marker is listed, but only one with the argument "pause" also becomes a cue.
    if (cue.argument == "pause") clip->cues.push_back(cue);
  }

  void ReadChannel(const Line& line, const Stretch& scope) {
    if (!line.items[0].name.empty()) line.where.Fail("expected an address, then a blank, then its values");
    Channel& channel = clip->channels.emplace_back();
    channel.address = line.items[0].AsText();
    channel.keys = KeysOf(line);
    channel.isRelative = line.HasWord("by");
    channel.takesOverAt = scope.start;
    channel.track = scope.track;
    channel.where = line.where;
    // Spreading works with times inside the stretch, so it has to come before the shift by its
    // start.
    SpreadKeys(channel.keys, scope.length);
    for (Keyframe& key : channel.keys) key.time = std::min(clip->length, key.time + scope.start);
  }

  // Lines outside every track make a last one.
  size_t Settled(size_t track) {
    if (track != looseTrack) return track;
    // The extra track is added once, when first needed. As PutInOrder runs after the lines are
    // read, it lands behind the named ones.
    if (!std::exchange(hasLooseTrack, true)) clip->tracks.emplace_back();
    return clip->tracks.size() - 1;
  }

  void PutInOrder() {
    // Stable, so cues with the same time keep the order in which they were written.
    std::ranges::stable_sort(clip->cues, {}, &Cue::time);
    std::ranges::stable_sort(clip->channels, {}, &Channel::takesOverAt);
    for (Cue& cue : clip->cues) cue.track = Settled(cue.track);
    std::set<std::pair<size_t, std::string>> seen;
    for (Channel& channel : clip->channels) {
      channel.track = Settled(channel.track);
      // The earliest channel for an address on a track holds from 0. With sections at 1 and 4 that
      // move the same address, the first gets 0 and the second takes over at 4, which relies on
      // the sorting above.
      if (seen.emplace(channel.track, channel.address).second) channel.takesOverAt = 0;
    }
  }

  Ref<Clip> clip = New<Clip>();
  bool hasLooseTrack = false;
};

void GiveClip(SceneObject& node, const Ref<Clip>& clip) {
  const Ref<ClipPlayer> player = node.Get<ClipPlayer>();
  if (player) player->Add(clip);
  // A node with just a ClipPlayer does not get an animator; one with neither does, and one with
  // both gives the clip to both.
  if (!player || node.Get<Animator>()) node.GetOrAdd<Animator>()->Add(clip);
}

BlockAction ReadClipBlock(const Line& block) {
  // The block is read once, and the nodes that the action is run on share the clip.
  return [clip = Clip::Read(block)](SceneObject& node) { GiveClip(node, clip); };
}

BlockAction ReadClipsBlock(const Line& block) {
  std::vector<Ref<Clip>> clips;
  for (const Item& path : std::span(block.items).subspan(1)) {
    // Checked before loading, so that the error names the place of the path in the block.
    if (!Assets::Knows<Clip>(path.AsText())) path.where.Fail("expected a .clip file, found '" + path.text + "'");
    clips.push_back(Assets::Get<Clip>(path.text));
  }
  return [clips](SceneObject& node) {
    for (const Ref<Clip>& clip : clips) GiveClip(node, clip);
  };
}

BlockAction ReadTimelineBlock(const Line& block) {
  return [clip = Clip::Read(block)](SceneObject& node) { node.GetOrAdd<Timeline>()->SetScore(clip); };
}

Ref<Clip> LoadClip(const AssetFile& file) {
  const std::vector<Line> lines = ParseLines(file.Read(), file.name);
  if (lines.size() != 1 || !lines[0].items[0].IsWord("clip")) {
    // Points at the first line, since an empty file has no line of its own to point at.
    Location{std::make_shared<const std::string>(file.name), 1}.Fail("expected one clip block");
  }
  return Clip::Read(lines[0]);
}

const BlockKind clipBlock("clip", &ReadClipBlock);
const BlockKind clipsBlock("clips", &ReadClipsBlock);
const BlockKind timelineBlock("timeline", &ReadTimelineBlock);
const AssetLoader clipFiles(".clip", &LoadClip);
// Sounds go to Sound::Post again after a reset.
const ResetHook forgetSoundPlayer([] { soundPlayer = {}; });

}  // namespace

Ref<Clip> Clip::Read(const Line& block) {
  return ClipReader().Read(block);
}

void Clip::SetSoundPlayer(std::function<void(std::string_view)> player) {
  soundPlayer = std::move(player);
}

void Clip::PlaySound(std::string_view event) {
  soundPlayer ? soundPlayer(event) : Sound::Post(event);
}

}  // namespace engine
