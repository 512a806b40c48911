#pragma once

// Where the buttons of the header, the level and the settings lead. Each is a service, and a button whose service the
// game doesn't have is not offered.

#include <functional>
#include <string>

#include "base/object.h"
#include "base/routine.h"
#include "engine/core/object.h"

namespace engine {
class Transform;
}

namespace hud {

class IShopEntrance : public virtual base::Object {
 public:
  // Offline it only shows a tooltip above or below the button.
  virtual base::Routine OpenShopIfAvailable(engine::Ref<engine::Transform> button, bool showFreeGift) = 0;
};

class ITasksEntrance : public virtual base::Object {
 public:
  virtual void OpenTasksPopup() = 0;
};

class IStreaksInformation : public virtual base::Object {
 public:
  virtual void OpenStreaksPopup() = 0;
};

class IPlayerNameEditor : public virtual base::Object {
 public:
  // Empty while the player has none.
  virtual std::string GetPlayerName() const = 0;
  // Asks for a name, and calls back if one was set.
  virtual void EditPlayerName(std::function<void()> onNameSet) = 0;
};

class IAccountEntrance : public virtual base::Object {
 public:
  // Whether player data still waits to be sent.
  virtual bool IsAnythingDirty() const = 0;
  virtual bool IsStrongAccount() const = 0;
  virtual void ShowAccount() = 0;
};

class IHelpPages : public virtual base::Object {
 public:
  virtual void ShowMainPage(std::function<void()> onClosed) = 0;
  virtual bool HasCommunity() const { return true; }
  virtual void ShowCommunity() = 0;
  // The page on which the player has the account deleted.
  virtual void TriggerRTBF(std::function<void()> onClosed) = 0;
};

class IHapticsSwitch : public virtual base::Object {
 public:
  virtual bool Enabled() const = 0;
  virtual void SetEnabled(bool isEnabled) = 0;
};

// Past the last level the game counts rounds.
class IEndOfContentRounds : public virtual base::Object {
 public:
  virtual int32_t CurrentRound() const = 0;
  // Of the tournament that counts them, from 1 in each.
  virtual int64_t WeekOfTheRounds() const { return 0; }
  // Their tournament is about to end, and the play button says "coming soon" already.
  virtual bool IsEndOfContentEnding() const { return false; }
};

// What an ad is worth once the stock has run out.
class IMoreCardsAdOffer : public virtual base::Object {
 public:
  virtual int32_t EgpMoreCardsAmount() const = 0;
};

}  // namespace hud
