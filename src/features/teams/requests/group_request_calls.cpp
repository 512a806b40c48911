/*
 * Lists the fields of the group request messages for the serializer and sends the four calls. Each
 * call hands its method name, both callbacks and one message to Invoke, so whether it worked is
 * known only through the callbacks.
 */
#include "features/teams/requests/group_request_calls.h"

#include "base/type.h"

namespace teams {

// A field added to one of these structs needs a FIELD here as well, or its description leaves it
// out.
DESCRIBE(OstrelGroupRequestContextDto) {
  type.FIELD(domainId).FIELD(externalId);
}

DESCRIBE(OstrelCreateGroupRequestDto) {
  // The `type` before the dot is the description; the one inside FIELD is the struct's own member.
  type.FIELD(context).FIELD(type).FIELD(amount);
}

DESCRIBE(OstrelGroupRequestParamsDto) {
  type.FIELD(context).FIELD(id).FIELD(amount);
}

DESCRIBE(OstrelGroupRequestPropertyDto) {
  type.FIELD(name).FIELD(value);
}

DESCRIBE(OstrelGroupResponseDto) {
  type.FIELD(coreUserId).FIELD(amount).FIELD(properties);
}

DESCRIBE(OstrelGroupRequestDto) {
  type.FIELD(id).FIELD(coreUserId).FIELD(type).FIELD(target).FIELD(progress).FIELD(claimed).FIELD(statusId);
  type.FIELD(responses).FIELD(properties);
}

DESCRIBE(OstrelGroupRequestListResponseDto) {
  type.FIELD(resultCode).FIELD(requests);
}

DESCRIBE(OstrelGroupRequestResponseDto) {
  type.FIELD(resultCode).FIELD(groupRequestDto);
}

void OstrelGroupRequestApi::GetRequests(const OstrelGroupRequestContextDto& context,
                                        OnResponse<OstrelGroupRequestListResponseDto> onResponse, OnError onError) {
  // The context itself is the message here, while the other three calls carry it inside theirs.
  Invoke("OstrelGroupRequestApi.getRequests", onResponse, onError, context);
}

void OstrelGroupRequestApi::CreateRequest(const OstrelCreateGroupRequestDto& request,
                                          OnResponse<OstrelGroupRequestResponseDto> onResponse, OnError onError) {
  Invoke("OstrelGroupRequestApi.createRequest", onResponse, onError, request);
}

void OstrelGroupRequestApi::Claim(const OstrelGroupRequestParamsDto& request,
                                  OnResponse<OstrelGroupRequestResponseDto> onResponse, OnError onError) {
  // Claiming and fulfilling send the same struct, so the method name alone tells the server which
  // is meant.
  Invoke("OstrelGroupRequestApi.claim", onResponse, onError, request);
}

void OstrelGroupRequestApi::FulfillRequest(const OstrelGroupRequestParamsDto& request,
                                           OnResponse<OstrelGroupRequestResponseDto> onResponse, OnError onError) {
  Invoke("OstrelGroupRequestApi.fulfillRequest", onResponse, onError, request);
}

}  // namespace teams
