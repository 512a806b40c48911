#pragma once

#include "base/random.h"
#include "features/end_of_content/end_of_content_settings.h"
#include "kit/competition/bots.h"

namespace end_of_content {

// The timelines of the bots 1 to `botCount`. Each draws its crowns day by day, and wins them evenly over its hours.
// Without a setting there can be no bot, which is an error.
kit::BotEntries GenerateEntries(const std::vector<EndOfContentBotSetting>& settings, int32_t botCount,
                                base::TimeSpan length, base::IRandom& random);

}  // namespace end_of_content
