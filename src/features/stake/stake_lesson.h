#pragma once

#include "tutorials/meta_tutorial.h"

namespace stake {

// Has no row in the table: the first play popup that offers a stake runs it.
class BetupTutorial final : public tutorials::MetaTutorial {
 private:
  void OnTutorialStarted() override { FtueFlags().HasMetaTutorial = true; }
  base::Routine Flow() override;
};

}  // namespace stake
