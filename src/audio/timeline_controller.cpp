/*
 * Thin steps over an engine timeline and over cues, for components that play, stop or mute them.
 * The methods hold no state; what counts is the order of their calls on the timeline.
 */
#include "audio/timeline_controller.h"

#include "contracts/audio/audio_event_id.h"
#include "engine/core/registry.h"
#include "framework/logging.h"

namespace audio {

COMPONENT(AudioEventListener).Method<&AudioEventListener::TriggerEvent>("TriggerEvent");

void AudioEventListener::TriggerEvent(std::string_view value) {
  AudioEventId(std::string(value)).Trigger();
}

void TimelineController::StopAtEnd(engine::Timeline& director) {
  // The initial time is the duration only while Stop runs; it must be 0 again before the next
  // play.
  director.SetInitialTime(director.Duration());
  director.Stop();
  director.SetInitialTime(0);
}

void TimelineController::PlayDirectorFromStart(engine::Timeline& director) {
  director.SetTime(0);
  director.Stop();
  director.Evaluate();
  director.Play();
}

void TimelineController::MuteTrackByIndex(engine::Timeline& director, int index, bool mute) {
  // A negative index becomes a huge one here, so the single comparison refuses both ends.
  const auto track = static_cast<size_t>(index);
  if (track >= director.Tracks().size()) return framework::ConsoleLog::Error("Invalid track index or timeline.");
  director.MuteAt(track, mute);
}

}  // namespace audio
