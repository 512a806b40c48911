/*
 * Describes the event's requests and answers field by field, and sends the two calls by their
 * method names through the shared JSON-RPC base.
 */
#include "features/bubblegum/bubblegum_calls.h"

#include "base/believable.h"
#include "base/type.h"

namespace bubblegum {

DESCRIBE(BubbleGumEventDataRequestDto) {
  type.FIELD(guildId);
}

DESCRIBE(BubbleGumEventDto) {
  type.FIELD(eventId).FIELD(guildId).FIELD(teamIds);
}

DESCRIBE(BubbleGumEventsDto) {
  type.FIELD(teamMembersEvents).FIELD(serverTime);
}
// At the very end of all dates no event can be planned.
LIMITS(BubbleGumEventsDto, {"serverTime", 0, 253'370'764'800'000});

void OstrelBubbleGumApi::GetBubbleGumDataByGuildId(const BubbleGumEventDataRequestDto& request,
                                                   OnResponse<BubbleGumEventsDto> onResponse, OnError onError) {
  // Invoke takes the callbacks before the request, the reverse of this method's own order. The
  // name must match the server's method exactly.
  Invoke("OstrelBubbleGumApi.getBubbleGumDataByGuildId", onResponse, onError, request);
}

void OstrelBubbleGumApi::SetBubbleGumEvent(const BubbleGumEventDto& eventData, OnResponse<VoidResult> onResponse,
                                           OnError onError) {
  Invoke("OstrelBubbleGumApi.setBubbleGumEvent", onResponse, onError, eventData);
}

}  // namespace bubblegum
