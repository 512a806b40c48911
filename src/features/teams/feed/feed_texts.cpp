/*
 * Turns feed activities into the words that a list entry shows, and into the path of the entry's
 * layout. The two public text functions switch on the operation, fetch a localized format by its
 * key and fill in at most two arguments. Titles that belong to other features come from the
 * registered FeedTitle entries or from settings. Nothing is kept between calls. An operation
 * without a case gives an empty text from either function, but still a path, that of the Base
 * entry.
 */
#include "features/teams/feed/feed_texts.h"

#include "contracts/features/feed_titles.h"
#include "contracts/player_data/card_back_settings.h"
#include "features/areas/area_progression_settings.h"
#include "ui/localization/localization.h"

namespace teams {
namespace {

using ui::Localization;
using enum TeamActivityOperationType;

// The arguments fill the places named 0 and 1 of the format. One that the caller leaves out goes
// in as an empty text.
std::string Text(std::string_view key, const framework::TextArgument& first = "",
                 const framework::TextArgument& second = "") {
  return Localization::Get(key).ApplyWithDictionary({{"0", first}, {"1", second}});
}

// The first entry with this subject answers, even if its title for the id is empty. Without such
// an entry the title is empty.
std::string TitleOf(FeedTitle::Subject subject, int64_t id) {
  for (const FeedTitle* entry : FeedTitle::All()) {
    if (entry->subject == subject) return entry->title(id);
  }
  return {};
}

// The index comes out of a feed message, so both ends are checked before the cast to size_t. With
// 10 areas, 0 to 9 give a text, while -1 and 10 give an empty one.
std::string PostcardText(int64_t areaIndex) {
  const std::vector<areas::AreaSettings>& all = Settings::AreaProgression().areas;
  if (areaIndex < 0 || areaIndex >= std::ssize(all)) return {};
  return Text("Meta.Teams.TeamFeed.PostcardCompleted1P",
              Text(all[static_cast<size_t>(areaIndex)].NameTranslationKey()));
}

std::string CardBackTitle(int64_t id) {
  const auto* setting = Settings::CardBackSettings().CardBackSetting(static_cast<player_data::CardBackType>(id));
  return setting ? Text(setting->locTitle) : "";
}

std::string StickerCollectionText() {
  // A registered entry supplies the whole sentence here, not just a name to put into one. It is
  // asked with 0, because the operation carries no number.
  const std::string own = TitleOf(FeedTitle::StickerCollection, 0);
  return own.empty() ? Text("Meta.Teams.TeamFeed.Stickers.CollectionCompleted1P") : own;
}

std::string_view NameOfTemplet(const TeamFeedActivityMetaEvent& event) {
  switch (event.OperationType) {
    case CUSTOM_MESSAGE_POSTCARD_COMPLETED:
      return "Postcard";
    case CUSTOM_MESSAGE_CARD_BACK_UNLOCKED:
      return "CardBacks";
    case CUSTOM_MESSAGE_QUEST_COMPLETED:
      return "Quest";
    case CUSTOM_MESSAGE_EPISODE_RACE_COMPLETED:
      return "PellarRace";
    case CUSTOM_MESSAGE_EPISODE_CHASE_COMPLETED:
      return "BalloonChase";
    case CUSTOM_MESSAGE_DIGGING_COMPLETED:
    case CUSTOM_MESSAGE_DIGGING_HARD_COMPLETED:
      return "ChocolateHunt";
    case CUSTOM_MESSAGE_TEAM_EVENT_MILESTONE_NEWS:
      // Arg0 is the id of the team event: 4 gets an entry of its own, and other ids share the Base
      // one.
      return event.Arg0 == bubblegumTeamEventId ? "BubblegumBuddies" : "Base";
    case CUSTOM_MESSAGE_DICE_ROLL_COMPLETED:
      return "DiceRoll";
    case CUSTOM_MESSAGE_GLOBE_TROTTING_COMPLETED:
    case CUSTOM_MESSAGE_GLOBE_TROTTING_HARD_COMPLETED:
      return "GlobeTrotting";
    case CUSTOM_MESSAGE_STICKER_COLLECTION_COMPLETED:
    case CUSTOM_MESSAGE_STICKER_COLLECTION_SET_COMPLETED:
      return "StickerCollection";
    default:
      return "Base";
  }
}

}  // namespace

std::string LocalizeNotification(const TeamFeedActivityNotification& notification, const std::string& userName) {
  // The name is always argument 0 and Arg0 always argument 1, whether or not the format uses them.
  const auto text = [&](std::string_view key) { return Text(key, userName, notification.Arg0); };
  switch (notification.OperationType) {
    case ADDED:
      return text("Meta.Teams.TeamFeed.PlayerJoined");
    case REMOVED:
    case KICKED:
      return text("Meta.Teams.TeamFeed.PlayerLeft");
    case OWNERSHIP_CHANGED:
      return text("Meta.Teams.TeamFeed.LeadershipTransferred");
    case CUSTOM_MESSAGE_PLAYER_REACHES_LEVEL:
      return text("Meta.Teams.TeamFeed.PlayerLevel");
    case CUSTOM_MESSAGE_PLAYER_PURCHASES_SEASON_PASS:
      return text("Meta.Teams.TeamFeed.SeasonPassPurchased");
    case CUSTOM_MESSAGE_PLAYER_PLAYER_REACHES_END_OF_CONTENT:
      return text("Meta.Teams.TeamFeed.PlayerLevelEndOfContent");
    default:
      return {};
  }
}

std::string LocalizeMetaEvent(const TeamFeedActivityMetaEvent& event) {
  switch (event.OperationType) {
    case CUSTOM_MESSAGE_POSTCARD_COMPLETED:
      return PostcardText(event.Arg0);
    case CUSTOM_MESSAGE_CARD_BACK_UNLOCKED:
      return Text("Meta.Teams.TeamFeed.CardbackUnlocked1P", CardBackTitle(event.Arg0));
    case CUSTOM_MESSAGE_QUEST_COMPLETED:
      return Text("Meta.Teams.TeamFeed.QuestCompleted1P", TitleOf(FeedTitle::Quest, event.Arg0));
    case CUSTOM_MESSAGE_EPISODE_RACE_COMPLETED:
      return Text("Meta.Teams.TeamFeed.EpisodeRaceCompleted1P", event.Arg0);
    case CUSTOM_MESSAGE_EPISODE_CHASE_COMPLETED:
      return Text("Meta.Teams.TeamFeed.EpisodeChaseCompleted1P", event.Arg0);
    case CUSTOM_MESSAGE_DIGGING_COMPLETED:
      return Text("Meta.Teams.TeamFeed.DiggingCompleted1P");
    case CUSTOM_MESSAGE_DIGGING_HARD_COMPLETED:
      return Text("Meta.Teams.TeamFeed.WhiteChocolateDiggingCompleted1P");
    case CUSTOM_MESSAGE_TEAM_EVENT_MILESTONE_NEWS:
      // The order is the reverse of the fields: the milestone in Arg1 fills place 0, and the title
      // of the event in Arg0 fills place 1. That title is empty for an event other than 4.
      return Text("Meta.Teams.TeamFeed.TeamEventNews1P", event.Arg1,
                  event.Arg0 == bubblegumTeamEventId ? Text("Meta.TeamEvent.Title") : "");
    case CUSTOM_MESSAGE_DICE_ROLL_COMPLETED:
      return Text("Meta.Teams.TeamFeed.DiceGame1P");
    case CUSTOM_MESSAGE_GLOBE_TROTTING_COMPLETED:
      return Text("Meta.Teams.TeamFeed.GlobeTrotting1P");
    case CUSTOM_MESSAGE_GLOBE_TROTTING_HARD_COMPLETED:
      return Text("Meta.Teams.TeamFeed.SpaceTrotting1P");
    case CUSTOM_MESSAGE_STICKER_COLLECTION_COMPLETED:
      return StickerCollectionText();
    case CUSTOM_MESSAGE_STICKER_COLLECTION_SET_COMPLETED:
      // The set's name is itself a localization key that came with the message, so its form is
      // checked before it is looked up. A malformed or empty one leaves the sentence without a
      // name.
      return Text("Meta.Teams.TeamFeed.Stickers.SetCompleted1P",
                  Localization::ValidateKeyFormat(event.Arg2) ? Text(event.Arg2) : "");
    default:
      return {};
  }
}

// A completed quest gives "teams/feed/ui_TeamFeedListEntryQuestAchievement". The names chosen in
// NameOfTemplet are thus parts of paths, and can't be changed without what lies at those paths.
std::string TempletPathOf(const TeamFeedActivityMetaEvent& event) {
  return "teams/feed/ui_TeamFeedListEntry" + std::string(NameOfTemplet(event)) + "Achievement";
}

}  // namespace teams
