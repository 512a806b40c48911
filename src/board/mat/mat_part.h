#pragma once

// What plugs into the mat. Put the component on any node below the mat, and the mat finds it.

#include <functional>

#include "board/cards/card_animation.h"
#include "contracts/services.h"
#include "engine/core/component.h"
#include "engine/core/transform.h"
#include "rules/cards/card_fwd.h"

namespace board {

class MatController;

class MatComponent : public engine::Component {
 public:
  // The mat that it stands on or under; known from OnCreated on.
  MatController& Mat() const;
  rules::DuvedodozSimulator& Simulator() const;
  static framework::IEventBus& EventBus() { return Services::EventBus(); }

 protected:
  // Listen<&Spot::OnPlayed>(this) lasts until the next game begins or the mat goes. Call it in Init or OnInitialized.
  template <auto Method, class Self>
  void Listen(Self* self) {
    KeepForThisGame(EventBus().Listen<Method>(self));
  }
  template <class Event, class Function>
  void Listen(Function function) {
    KeepForThisGame(EventBus().Listen<Event>(std::move(function)));
  }
  void KeepForThisGame(base::Subscription subscription);

 private:
  mutable engine::Ref<MatController> mat;
};

// A pile, a spot, or the view of a family of cards. The tableau, the hold spot, the stock pile and the discard pile are
// initialized first, then all others in the order of the tree.
class MatPart : public MatComponent {
 public:
  virtual void Init(rules::DuvedodozSimulator& simulator) = 0;
};

// A part in which cards lie.
class IMatSubController : public virtual base::Object {
 public:
  virtual CardMatLocation Location() const = 0;
  // The parent of its cards. Its scale is their size.
  virtual engine::Transform& ContentRoot() const = 0;
};

// A mechanic or a feature that follows the game. Modules come after the parts.
class ModuleController : public MatComponent {
 public:
  virtual void OnInitialized() {}
  // The deal has begun.
  virtual void OnGameStarting() {}
  virtual void OnGameStarted() {}
};

// Adds a module that no template holds to every game, or to some. Lower numbers come first. At namespace level:
//   const board::MatModuleHook quests(30, [](board::MatController& mat) { if (IsOn()) mat.AddModule<Quests>(); });
struct MatModuleHook {
  MatModuleHook(int order, std::function<void(MatController&)> addModules);

  static void RunAll(MatController& mat);
};

}  // namespace board
