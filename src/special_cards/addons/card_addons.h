#pragma once

namespace engine {
class ClipPlayer;
}

// An addon's view is a small object on its card, made from the template of the addon's type.

#include <memory>
#include <string_view>

#include "board/cards/card_controller.h"
#include "rules/addons/addon.h"

namespace special_cards {

class AddonBaseController : public engine::Component {
 public:
  void Init(const std::shared_ptr<rules::IAddon>& addon, board::CardController& carrier);

 protected:
  virtual void OnInit(const std::shared_ptr<rules::IAddon>& addon) = 0;
  virtual void OnCardAnimationStarted(board::CardAnimationId /*id*/, bool /*playBackwards*/) {}
  virtual void OnCardAnimationFinished(board::CardAnimationId /*id*/, bool /*playBackwards*/) {}

  // Of the card that carries the addon.
  const engine::Ref<board::CardController>& CardController() const { return cardController; }

 private:
  engine::Ref<board::CardController> cardController;
};

// A sign that comes and goes with its card's face, and hops when the card can't be played.
// Fields: animationPlayer (with the clips Appear, Disappear and Jump), container.
class BadgeAddonController : public AddonBaseController {
 public:
  static void Describe(base::Describing<BadgeAddonController>& type);

 protected:
  // A subclass calls it last.
  void OnInit(const std::shared_ptr<rules::IAddon>& addon) override;
  virtual bool IsDue() const = 0;
  void ShowIfDue();

 private:
  void OnCardAnimationStarted(board::CardAnimationId id, bool playBackwards) override;
  void OnCardAnimationFinished(board::CardAnimationId id, bool playBackwards) override;
  void Appear();

  engine::Ref<engine::ClipPlayer> animationPlayer;
  engine::Ref<engine::SceneObject> container;
};

// Stands on a card's template. Fields: cardController, addOnContainer.
class CardAddonFactoryController final : public engine::Component {
 public:
  static void Describe(base::Describing<CardAddonFactoryController>& type);

  // A template in assets/templates/cards/addons/.
  static std::string_view GetAddonPath(rules::AddonType type);
  engine::Ref<engine::SceneObject> InstantiateAddon(const std::shared_ptr<rules::IAddon>& cardAddon);

 private:
  engine::Ref<board::CardController> cardController;
  engine::Ref<engine::Transform> addOnContainer;
};

}  // namespace special_cards
