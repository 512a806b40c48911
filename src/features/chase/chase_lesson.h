#pragma once

#include "tutorials/meta_tutorial.h"

namespace chase {

// Comes with an arrival at home, or when the event begins during a visit.
class EpisodeChaseMetaButtonTutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun();

 private:
  base::Routine Flow() override;
};

}  // namespace chase
