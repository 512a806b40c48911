#pragma once

#include "tutorials/meta_tutorial.h"

namespace stake {

// Until the play popup and the widgets in it have sprung into place.
inline constexpr float entranceSeconds = 0.55f;

// Has no row in the table: the first play popup that offers a stake runs it.
class BetupTutorial final : public tutorials::MetaTutorial {
 private:
  base::Routine Flow() override;
};

}  // namespace stake
