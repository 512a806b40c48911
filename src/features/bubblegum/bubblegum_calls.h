/*
 * Declares the two server calls of the bubblegum event and the data they carry. One asks for a
 * team's data by guild id and answers with its members' records and the server's time, and the
 * other sends an event. Both report through a response or an error callback instead of a return
 * value.
 */
#pragma once

#include "player_data/api/calls.h"
#include "player_data/api/sections/team_sections.h"

namespace bubblegum {

using player_data::OnError;
using player_data::OnResponse;
using player_data::VoidResult;
using player_data::WireList;

struct BubbleGumEventDataRequestDto {
  static void Describe(base::Describing<BubbleGumEventDataRequestDto>& type);

  int64_t guildId = 0;
};

struct BubbleGumEventDto {
  static void Describe(base::Describing<BubbleGumEventDto>& type);

  int64_t eventId = 0;
  int64_t guildId = 0;
  // Constructed in place, so that the list is there from the start, though empty.
  WireList<int64_t> teamIds{std::in_place};
};

struct BubbleGumEventsDto {
  static void Describe(base::Describing<BubbleGumEventsDto>& type);

  WireList<player_data::BubbleGumPlayerDataDto> teamMembersEvents{std::in_place};
  int64_t serverTime = 0;
};

class IOstrelBubbleGumApi : public virtual base::Object {
 public:
  virtual void GetBubbleGumDataByGuildId(const BubbleGumEventDataRequestDto& request,
                                         OnResponse<BubbleGumEventsDto> onResponse, OnError onError) = 0;
  virtual void SetBubbleGumEvent(const BubbleGumEventDto& eventData, OnResponse<VoidResult> onResponse,
                                 OnError onError) = 0;
};

// The RPC base is inherited privately, so callers see only the two calls and can't invoke other
// methods through this class.
class OstrelBubbleGumApi : public IOstrelBubbleGumApi, private sdk::JsonRpcApiBase {
 public:
  using JsonRpcApiBase::JsonRpcApiBase;

  void GetBubbleGumDataByGuildId(const BubbleGumEventDataRequestDto& request, OnResponse<BubbleGumEventsDto> onResponse,
                                 OnError onError) override;
  void SetBubbleGumEvent(const BubbleGumEventDto& eventData, OnResponse<VoidResult> onResponse,
                         OnError onError) override;
};

}  // namespace bubblegum
