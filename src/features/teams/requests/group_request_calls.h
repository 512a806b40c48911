/*
 * Holds the messages of the group request service, an interface for its four calls, and the
 * implementation that sends them over JSON-RPC. A call returns at once with nothing and reports
 * through one of its two callbacks. Structs mirror the wire, with plain numbers for enums and
 * optionals for what may be missing; the rest of the feature works with TeamResourceRequest
 * instead.
 */
#pragma once
// The calls with which a team's members ask each other for help.

#include "player_data/api/calls.h"

namespace teams {

using player_data::OnError;
using player_data::OnResponse;
using player_data::WireList;

ENUM(GroupRequestType, COINS = 1);
// Messages carry these as plain integers, so the numbers are part of the protocol and must not be
// renumbered.
ENUM(OstrelGroupRequestStatusType, OPEN = 1, COMPLETED = 2, EXPIRED = 3);

// Says which group a call is about, and goes with all four calls.
struct OstrelGroupRequestContextDto {
  static void Describe(base::Describing<OstrelGroupRequestContextDto>& type);

  int32_t domainId = 0;
  int64_t externalId = 0;
};

struct OstrelCreateGroupRequestDto {
  static void Describe(base::Describing<OstrelCreateGroupRequestDto>& type);

  std::optional<OstrelGroupRequestContextDto> context{};
  int32_t type = 0;  // A GroupRequestType
  int32_t amount = 0;
};

// Used both to claim and to fulfil. For a claim the amount is what is being collected, for a
// fulfilment what is being given.
struct OstrelGroupRequestParamsDto {
  static void Describe(base::Describing<OstrelGroupRequestParamsDto>& type);

  std::optional<OstrelGroupRequestContextDto> context{};
  int64_t id = 0;
  int32_t amount = 0;
};

// A loose name and value, either of which may be absent. Requests carry a list of them, and so do
// the single responses.
struct OstrelGroupRequestPropertyDto {
  static void Describe(base::Describing<OstrelGroupRequestPropertyDto>& type);

  base::OptionalText name{};
  base::OptionalText value{};
};

// One member's help towards a request; coreUserId is the helper here, but the asker in
// OstrelGroupRequestDto.
struct OstrelGroupResponseDto {
  static void Describe(base::Describing<OstrelGroupResponseDto>& type);

  int64_t coreUserId = 0;
  int32_t amount = 0;
  // Starts as a present, empty list rather than an absent one.
  WireList<OstrelGroupRequestPropertyDto> properties{std::in_place};
};

struct OstrelGroupRequestDto {
  static void Describe(base::Describing<OstrelGroupRequestDto>& type);

  int64_t id = 0;
  int64_t coreUserId = 0;
  int32_t type = 0;  // A GroupRequestType
  int32_t target = 0;
  // Counts towards target: with a target of 5 and a progress of 3, two more helps fill the
  // request.
  int32_t progress = 0;
  int32_t claimed = 0;
  // As a plain integer it can also hold a status that the enum doesn't know.
  int32_t statusId = 0;  // An OstrelGroupRequestStatusType
  WireList<OstrelGroupResponseDto> responses{std::in_place};
  WireList<OstrelGroupRequestPropertyDto> properties{std::in_place};
};

struct OstrelGroupRequestListResponseDto {
  static void Describe(base::Describing<OstrelGroupRequestListResponseDto>& type);

  int32_t resultCode = 0;
  WireList<OstrelGroupRequestDto> requests{std::in_place};
};

struct OstrelGroupRequestResponseDto {
  static void Describe(base::Describing<OstrelGroupRequestResponseDto>& type);

  // Zero means that the server has done it. Other codes arrive through onResponse too, so an
  // answer alone is no proof of success.
  int32_t resultCode = 0;
  // May be absent although resultCode is 0. TeamResourceRequestService takes that as accepted and
  // carries on with what it knows.
  std::optional<OstrelGroupRequestDto> groupRequestDto{};
};

// Kept apart from the JSON-RPC class so that callers can be given another implementation.
class IOstrelGroupRequestApi : public virtual base::Object {
 public:
  virtual void GetRequests(const OstrelGroupRequestContextDto& context,
                           OnResponse<OstrelGroupRequestListResponseDto> onResponse, OnError onError) = 0;
  virtual void CreateRequest(const OstrelCreateGroupRequestDto& request,
                             OnResponse<OstrelGroupRequestResponseDto> onResponse, OnError onError) = 0;
  virtual void Claim(const OstrelGroupRequestParamsDto& request, OnResponse<OstrelGroupRequestResponseDto> onResponse,
                     OnError onError) = 0;
  virtual void FulfillRequest(const OstrelGroupRequestParamsDto& request,
                              OnResponse<OstrelGroupRequestResponseDto> onResponse, OnError onError) = 0;
};

// The RPC base is private, so users of this class reach the four calls and not the raw Invoke.
class OstrelGroupRequestApi : public IOstrelGroupRequestApi, private sdk::JsonRpcApiBase {
 public:
  using JsonRpcApiBase::JsonRpcApiBase;

  void GetRequests(const OstrelGroupRequestContextDto& context,
                   OnResponse<OstrelGroupRequestListResponseDto> onResponse, OnError onError) override;
  void CreateRequest(const OstrelCreateGroupRequestDto& request, OnResponse<OstrelGroupRequestResponseDto> onResponse,
                     OnError onError) override;
  void Claim(const OstrelGroupRequestParamsDto& request, OnResponse<OstrelGroupRequestResponseDto> onResponse,
             OnError onError) override;
  void FulfillRequest(const OstrelGroupRequestParamsDto& request, OnResponse<OstrelGroupRequestResponseDto> onResponse,
                      OnError onError) override;
};

}  // namespace teams
