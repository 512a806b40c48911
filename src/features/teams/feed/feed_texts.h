#pragma once

#include <string>

#include "features/teams/feed/team_feed.h"

namespace teams {

// Empty for an operation that has no text. It holds a typed name, so its label must not read tags.
std::string LocalizeNotification(const TeamFeedActivityNotification& notification, const std::string& userName);
// Empty for a postcard that this game doesn't have.
std::string LocalizeMetaEvent(const TeamFeedActivityMetaEvent& event);
std::string TempletPathOf(const TeamFeedActivityMetaEvent& event);

}  // namespace teams
