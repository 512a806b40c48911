/*
 * Turns published game events into sound cues by a fixed table from event type to cue. PostProcess
 * looks up an event by its type alone, never by its content, and passes the id of the cue to the
 * audio service. An event whose type is not in the table passes without a sound.
 */
#include "audio/audio_events_forwarder_service.h"

#include "contracts/audio/audio_events.h"
#include "contracts/board/card_in_hold_clicked_event.h"
#include "rules/events/booster_events.h"
#include "rules/events/card_events.h"
#include "rules/events/simulator_events.h"
#include "rules/events/special_card_events.h"

namespace audio {
namespace {

// The key is the address of the type's descriptor, so the lookup relies on there being one such
// object for each event type. An event is found only by its exact type.
template <class Event>
auto On(AudioCue cue) {
  return std::pair(&framework::EventType::Of<Event>(), cue);
}

}  // namespace

AudioEventsForwarderService::AudioEventsForwarderService(framework::IAudioService* audioService)
    : eventsToForward{
          On<rules::G_Com_Regular_Card_Cleared>(AudioEvents::CardClearedEvent),
          On<board::CardInHoldClickedEvent>(AudioEvents::CardInHoldClickedEvent),
          On<rules::CardUnHeldEvent>(AudioEvents::CardUnHeldEvent),
          On<rules::CardHeldEvent>(AudioEvents::CardHeldEvent),
          On<rules::CardDrawnEvent>(AudioEvents::CardDrawnEvent),
          On<rules::MissedOpportunityToPlayCardEvent>(AudioEvents::MissedOpportunityToPlayCardEvent),
          On<rules::WildcardReadyToBePlayedEvent>(AudioEvents::WildcardReadyToBePlayedEvent),
          On<rules::TableauCardFlippedEvent>(AudioEvents::TableauCardFlippedEvent),
          On<rules::UndoRegularCardClearedEvent>(AudioEvents::UndoRegularCardClearedEvent),
          On<rules::UndoActionExecutedEvent>(AudioEvents::MoveUndone),
          On<rules::CardsBoughtEvent>(AudioEvents::CardsBoughtEvent),
          On<rules::PlusCardClearedEvent>(AudioEvents::PlusCardClearedEvent),
          On<rules::KeyUsedEvent>(AudioEvents::KeyUsedEvent),
          On<rules::CardConsumedFromDiscardPileEvent>(AudioEvents::CardConsumedFromDiscardPileEvent),
      },
      audioService(audioService) {}

void AudioEventsForwarderService::PostProcess(framework::AnyEvent event) {
  const auto entry = eventsToForward.find(&event.type);
  // Without an audio service the event is dropped, so the forwarder may be built with a null
  // pointer.
  if (entry != eventsToForward.end() && IsInitialized()) audioService->TriggerEvent(entry->second.Id);
}

}  // namespace audio
