#pragma once

#include <string_view>

#include "tutorials/postcard_hints.h"

namespace areas {

// The tutorials::TutorialTarget by which the collections popup offers its button for the postcards.
inline constexpr std::string_view postcardsButtonTarget = "CollectionsPopup.postcardsButton";

// For the first postcard only: a reminder when the energy pays for all that is left, and a walk through its last task.
class PostcardHints final : public tutorials::IPostcardHints {
 public:
  bool CanShowCompleteOrFinishPostcardTutorial() const override;
  base::Routine ShowCompleteOrFinishPostcardTutorial() override;
};

}  // namespace areas
