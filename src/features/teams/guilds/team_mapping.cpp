/*
 * Translates between the records of the guilds module and the server and the types that the teams
 * feature works with. Teams, requests and feed entries take player names from the users directory,
 * and coin requests in the feed come from the request service, so both should be filled before
 * anything is mapped. The results are copies and don't follow later changes there. Optional fields
 * that are missing become empty or 0, while a request or message that can't be shown gives no
 * value and is left out. For the feed, KindOf sorts each message by its operation, and ToTeamFeed
 * attaches the player whom it concerns.
 */
#include "features/teams/guilds/team_mapping.h"

#include "base/text.h"
#include "features/teams/guilds/duvedodoz_users.h"
#include "features/teams/requests/team_resource_request_service.h"
#include "features/teams/team_settings.h"
#include "rules/economy/item_type.h"

namespace teams {
namespace {

using native::GuildsMemberStatusType;
using native::GuildsProperty;
using Message = TeamActivityFeedMessageDto;
using Kind = decltype(TeamFeedActivity::Kind);
using enum TeamActivityOperationType;
using enum GuildsMemberStatusType;

// ToCreationParams writes the icon under this name and NamedAfter reads it back, so a change of
// the name would lose the icons of teams that exist already.
constexpr char GuildPropertyIcon[] = "icon";
constexpr char GuildPropertyChatId[] = "chatId";
constexpr char GroupRequestPropertyCreatedTime[] = "CREATED_TIME";
constexpr int daysOfAGift = 7;

// The first property of that name counts. A missing property and one without a value both give an
// empty text, which the number parsing of the callers then turns into 0.
std::string ValueOf(const std::vector<GuildsProperty>& properties, std::string_view name) {
  const auto found = std::ranges::find_if(properties, [&](const GuildsProperty& each) { return each.Name == name; });
  return found == properties.end() ? "" : found->Value.value_or("");
}

// Fills in what a guild and a search result have in common. An icon that is missing or isn't a
// number becomes 0.
template <class Guild>
Team NamedAfter(const Guild& guild) {
  return {.Id = {guild.GuildId},
          .Name = guild.Name.value_or(""),
          .Icon = base::ParseInt32(ValueOf(guild.Properties, GuildPropertyIcon)).value_or(0),
          .Description = guild.Description.value_or("")};
}

// Any status other than owner and officer counts as an ordinary member.
TeamMemberRole ToRole(GuildsMemberStatusType status) {
  if (status == YSTRA_GUILDS_MEMBER_STATUS_OWNER) return TeamMemberRole::Owner;
  return status == YSTRA_GUILDS_MEMBER_STATUS_OFFICER ? TeamMemberRole::Admin : TeamMemberRole::Member;
}

std::optional<base::DateTime> CreationTimeOf(const OstrelGroupRequestDto& dto) {
  if (!dto.properties) return {};
  for (const auto& property : *dto.properties) {
    if (property.name != GroupRequestPropertyCreatedTime) continue;
    const std::optional<int64_t> seconds = base::ParseInt64(property.value.value_or(""));
    // The text holds whole seconds since the Unix epoch: "86400" is one day after it. Text that
    // isn't a number, a negative one and one past the end of time are refused before the
    // conversion, and the request then counts as having no creation time.
    if (!seconds || *seconds < 0 || *seconds > base::endOfTime.ToUnixSeconds()) return {};
    return base::DateTime::FromUnixSeconds(*seconds);
  }
  return {};
}

std::optional<Kind> ToCoinRequest(const Message& message, const ITeamResourceRequestService& requests) {
  if (!Settings::CoinRequest().featureEnabled || !message.groupRequestFeedMessageDto) return {};
  // The message carries only the id, and the amounts and the status come from the request service.
  // A request that the service doesn't know yet is therefore missing from the feed until the feed
  // is mapped again.
  const auto request = requests.RequestById({message.groupRequestFeedMessageDto->groupRequestId});
  if (!request || request->RequestType != GroupRequestType::COINS) return {};
  // A request that is neither open nor completed has no entry.
  if (!request->IsOpen() && !request->IsCompleted()) return {};
  return TeamFeedActivityCoinRequest{*request};
}

std::optional<Kind> ToGift(const Message& message, base::DateTime now) {
  // The limit itself is included: a message exactly seven days old still offers the gift, and one
  // a millisecond older doesn't.
  const bool isFresh = message.timestampMs >= now.AddDays(-daysOfAGift).ToUnixMilliseconds();
  if (!Settings::TeamService().feedSeasonPassGiftEnabled || !isFresh) return {};
  return TeamFeedActivitySeasonPass{};
}

bool IsHiddenCardBack(int64_t id) {
  const auto cardBack = static_cast<rules::ItemType>(static_cast<int32_t>(id));
  return cardBack == rules::ItemType::CardBack55 || cardBack == rules::ItemType::CardBack56;
}

std::optional<Kind> ToMetaEventWithNumbers(TeamActivityOperationType operation,
                                           const CustomOperationParametersDto& given) {
  using Event = TeamFeedActivityMetaEvent;
  switch (operation) {
    case CUSTOM_MESSAGE_POSTCARD_COMPLETED:
      return Event{operation, given.operationPostcardCompletedId};
    case CUSTOM_MESSAGE_CARD_BACK_UNLOCKED:
      // The whole message is left out for these card backs, not just the title.
      if (IsHiddenCardBack(given.operationCardBackId)) return {};
      return Event{operation, given.operationCardBackId};
    case CUSTOM_MESSAGE_QUEST_COMPLETED:
      return Event{operation, given.operationQuestCompletedId};
    case CUSTOM_MESSAGE_EPISODE_RACE_COMPLETED:
      return Event{operation, given.operationEpisodeRaceId};
    case CUSTOM_MESSAGE_EPISODE_CHASE_COMPLETED:
      return Event{operation, given.operationEpisodeChaseRank};
    case CUSTOM_MESSAGE_TEAM_EVENT_MILESTONE_NEWS:
      // The event goes into Arg0 and the milestone into Arg1. The feed's texts and layout paths
      // compare Arg0 with the event's id, so the two must not be swapped.
      return Event{operation, given.operationTeamEventId, given.operationTeamEventMilestoneId};
    default:
      return {};
  }
}

std::optional<Kind> ToMetaEvent(TeamActivityOperationType operation, const Message& message) {
  // With the setting off, everything that KindOf doesn't handle itself disappears from the feed.
  if (!Settings::TeamService().feedMetaEventsEnabled) return {};
  const std::optional<CustomOperationParametersDto>& given = message.customOperationParametersDto;
  // The first group needs no parameters, so a message without them still counts. A sticker set
  // without them is kept with an empty name. The operations that carry numbers are dropped, since
  // a 0 would pass for a real id.
  switch (operation) {
    case CUSTOM_MESSAGE_DIGGING_COMPLETED:
    case CUSTOM_MESSAGE_DIGGING_HARD_COMPLETED:
    case CUSTOM_MESSAGE_DICE_ROLL_COMPLETED:
    case CUSTOM_MESSAGE_GLOBE_TROTTING_COMPLETED:
    case CUSTOM_MESSAGE_GLOBE_TROTTING_HARD_COMPLETED:
    case CUSTOM_MESSAGE_STICKER_COLLECTION_COMPLETED:
      return TeamFeedActivityMetaEvent{operation};
    case CUSTOM_MESSAGE_STICKER_COLLECTION_SET_COMPLETED:
      return TeamFeedActivityMetaEvent{operation, 0, 0,
                                       given ? given->operationStickerCollectionSetName.value_or("") : ""};
    default:
      return given ? ToMetaEventWithNumbers(operation, *given) : std::nullopt;
  }
}

std::optional<Kind> KindOf(const Message& message, const ITeamResourceRequestService& requests, base::DateTime now) {
  // The server's number is cast unchecked. One that no case knows runs through the defaults down
  // to ToMetaEventWithNumbers and gives no entry.
  const auto operation = static_cast<TeamActivityOperationType>(message.teamActivityOperation);
  switch (operation) {
    case KICKED:
    case REMOVED:
    case ADDED:
    case OWNERSHIP_CHANGED:
    case CUSTOM_MESSAGE_PLAYER_REACHES_LEVEL:
      return TeamFeedActivityNotification{operation, message.operationLevel};
    case GROUP_REQUEST_CREATED:
      return ToCoinRequest(message, requests);
    case CUSTOM_MESSAGE_PLAYER_PURCHASES_SEASON_PASS:
      return ToGift(message, now);
    default:
      return ToMetaEvent(operation, message);
  }
}

}  // namespace

// A search result tells only how many members there are, so the member list, the chat id and the
// score keep their defaults.
Team ToTeam(const native::GuildsGuildSearchResult& result) {
  Team team = NamedAfter(result);
  team.MemberCount = result.NumMembers;
  return team;
}

// Names and levels are those that the directory has now. A member whom it doesn't know appears
// without a name and adds 0 to the score.
Team ToTeam(const native::GuildsGuild& guild, const IDuvedodozUsers& users) {
  Team team = NamedAfter(guild);
  team.MemberCount = static_cast<int32_t>(guild.Members.size());
  team.ChatId = {base::ParseInt64(ValueOf(guild.Properties, GuildPropertyChatId)).value_or(0)};
  int64_t score = 0;
  for (const native::GuildsGuildMember& member : guild.Members) {
    const DuvedodozUser user = users.User({member.CoreUserId});
    team.Members.push_back({{member.CoreUserId}, user.Name, user.LevelIndex, ToRole(member.MemberStatus)});
    score += user.LevelIndex;
  }
  // The score is the sum of the members' levels: 120, 80 and one unknown member give 200. It is
  // added up in 64 bits and clamped, so that a large sum can't wrap round to a negative score.
  team.Score = static_cast<int32_t>(std::clamp<int64_t>(score, 0, INT32_MAX));
  return team;
}

native::GuildsCreationParams ToCreationParams(const TeamCreationData& data) {
  // The icon travels as text, because properties hold strings. It is the only property set here;
  // the chat id that ToTeam reads isn't among them.
  const GuildsProperty icon{GuildPropertyIcon, std::to_string(data.Icon),
                            native::GuildsPropertyType::YSTRA_GUILDS_PROPERTY_COMMON};
  return {.Name = data.TeamName,
          .Description = data.TeamDescription,
          .IsApplicationRequired = false,
          .MinMemberLevel = 1,
          .ExpirationTimestampMs = -1,
          .Properties = {icon}};
}

// The reverse of ToRole for the three roles, so a role that goes out and comes back is unchanged.
GuildsMemberStatusType ToGuildsMemberStatusType(TeamMemberRole role) {
  if (role == TeamMemberRole::Owner) return YSTRA_GUILDS_MEMBER_STATUS_OWNER;
  return role == TeamMemberRole::Admin ? YSTRA_GUILDS_MEMBER_STATUS_OFFICER : YSTRA_GUILDS_MEMBER_STATUS_MEMBER;
}

std::optional<TeamResourceRequest> ToTeamResourceRequest(const OstrelGroupRequestDto& dto, base::Id teamId,
                                                         const IDuvedodozUsers& users) {
  const std::optional<base::DateTime> created = CreationTimeOf(dto);
  // Without a usable creation time the whole request is dropped rather than given an invented
  // date.
  if (!created) return {};
  TeamResourceRequest request{.RequestId = {dto.id},
                              .RequestType = static_cast<GroupRequestType>(dto.type),
                              .TeamId = teamId,
                              .RequestingCoreUserId = {dto.coreUserId},
                              .RequestingUserName = users.User({dto.coreUserId}).Name,
                              .AmountTarget = dto.target,
                              .AmountProgress = dto.progress,
                              .AmountClaimed = dto.claimed,
                              .RequestDate = *created,
                              .Status = static_cast<RequestStatus>(dto.statusId)};
  if (dto.responses) {
    for (const auto& response : *dto.responses) request.Responders.push_back({{response.coreUserId}, response.amount});
  }
  return request;
}

TeamFeed ToTeamFeed(const std::vector<Message>& messages, const ITeamResourceRequestService& requests,
                    const IDuvedodozUsers& users, base::DateTime now) {
  TeamFeed feed;
  for (const Message& message : messages) {
    const std::optional<Kind> kind = KindOf(message, requests, now);
    if (!kind) continue;
    const auto* asked = std::get_if<TeamFeedActivityCoinRequest>(&*kind);
    // A coin request belongs to the player who asked, as the request service tells it. Every other
    // kind takes the member named in the message.
    const base::Id user = asked ? asked->Request.RequestingCoreUserId : base::Id{message.operationTeamMember};
    // Entries keep the order of the messages, so the caller has to pass them oldest first, as
    // TeamFeed promises. The name is copied now, and a name learned later shows only after the
    // feed has been mapped again.
    feed.Activities.push_back({{message.id}, user, users.User(user).Name, *kind});
  }
  return feed;
}

}  // namespace teams
