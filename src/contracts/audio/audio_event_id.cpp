/*
 * Passes sound events on to the audio service, and reads and checks the references that name them
 * in described data. A reference triggers only when it is valid, by way of an AudioEventId, and
 * the service is looked up anew for each trigger.
 */
#include "contracts/audio/audio_event_id.h"

#include "base/type.h"
#include "contracts/audio/audio_service.h"
#include "engine/sound/sound.h"
#include "engine/templates/values.h"
#include "framework/logging.h"

namespace audio {
namespace {

IOstrelAudioService* ServiceOrWarning() {
  auto* service = Services::TryGetService<IOstrelAudioService>();
  if (service == nullptr) framework::ConsoleLog::Warning("Audio service is null.");
  return service;
}

SoundEventReference ReadReference(const engine::Item& item) {
  // Comes before the check below, which would otherwise look for a sound event called "none".
  if (item.IsWord("none")) return {};
  if (!engine::Sound::Knows(item.AsText())) item.where.Fail("expected a sound event, found '" + item.text + "'");
  return item.text;
}

const engine::ValueReader references(&ReadReference);

}  // namespace

void AudioEventId::Trigger() const {
  if (auto* service = ServiceOrWarning()) service->TriggerEvent(*this);
}

void AudioEventId::Trigger(const engine::SceneObject& on) const {
  if (auto* service = ServiceOrWarning()) service->TriggerEvent(*this, on);
}

DESCRIBE(SoundEventReference) {
  type.Plain().FIELD(name);
}

bool SoundEventReference::IsValid() const {
  // An empty name is settled here without asking the sound engine.
  return !IsEmpty() && engine::Sound::Knows(name);
}

void SoundEventReference::Trigger() const {
  if (IsValid()) AudioEventId(name).Trigger();
}

void SoundEventReference::Trigger(const engine::SceneObject& on) const {
  if (IsValid()) AudioEventId(name).Trigger(on);
}

}  // namespace audio
