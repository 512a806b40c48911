#pragma once

#include <string>
#include <vector>

namespace engine {

struct Overtone {
  float ratio = 1;
  float level = 1;
  float haste = 1;  // how many times faster than the note it dies away
};

// What a note sounds like. Times are seconds, pitches semitones.
struct Instrument {
  std::vector<Overtone> overtones = {Overtone{}};
  float noise = 0;      // level of a band of noise around the pitch
  float sharpness = 1;  // of that band
  float attack = 0.004f;
  float decay = 0.3f;
  float release = 0;  // above 0 a note is held for its length and then let go
  float bend = 0;     // the note begins this far off and snaps to its pitch
  float glide = 0;    // the note travels this far while it sounds
  float vibrato = 0;
  float vibratoRate = 5.5f;
};

struct Note {
  float start = 0;
  float length = 0;
  float pitch = 69;  // 69 is A4
};

// What one instrument plays in a recipe.
struct Phrase {
  Instrument instrument;
  std::vector<Note> notes;
  float gain = 1;
  float pan = 0;
};

struct Recipe {
  std::string name;
  std::string bus;
  std::vector<Phrase> phrases;
  float loopSeconds = 0;  // 0: it plays once
  float level = 0;        // decibels against the common loudness
  float room = 0.15f;     // share of reverberation
};

}  // namespace engine
