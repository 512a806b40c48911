#pragma once

#include <optional>
#include <string>

#include "framework/context/game_service.h"

namespace framework {

// In which scene the player is: "Boot", "Meta" (the home screen), "Core" (a level) and so on.
// The scene manager writes it; both are absent until it has.
class IGameScopeHolder : public virtual base::Object {
 public:
  // The scene that was shown when the latest load began.
  std::optional<std::string> PrevScope;
  // The scene that the latest finished load brought up.
  std::optional<std::string> CurrScope;
};

class OstrelGameScopeHolder final : public IGameScopeHolder, public IGameService {
 public:
  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { co_yield base::nextFrame; }
};

}  // namespace framework
