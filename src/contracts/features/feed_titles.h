#pragma once

#include <cstdint>
#include <string>

#include "base/registry.h"

namespace teams {

// How a feature tells the team's feed what its things are called, in the player's language; empty for one that it
// doesn't know. At namespace level:
//
//   const teams::FeedTitle questTitle(teams::FeedTitle::Quest, [](int64_t id) { return TitleOfQuest(id); });
struct FeedTitle : base::Registry<FeedTitle> {
  enum Subject {
    // By its numeric id.
    Quest,
    // The whole sentence for having completed the collection that runs. It has no id.
    StickerCollection,
  };

  FeedTitle(Subject subject, std::string (*title)(int64_t id), base::Origin origin = base::Origin::current())
      : Registry(origin), subject(subject), title(title) {}

  Subject subject;
  std::string (*title)(int64_t id);
};

}  // namespace teams
