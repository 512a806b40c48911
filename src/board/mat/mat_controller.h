#pragma once

#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "board/cards/card_collect_vfx.h"
#include "board/cards/card_controller.h"
#include "board/mat/event_stalling.h"
#include "board/mat/mat_part.h"
#include "contracts/levels/level_difficulty.h"

namespace engine {
class Camera;
}

namespace board {

class DiscardPileController;
class MatCursorController;
class MatHoldCardController;
class StockPileController;
class TableauController;

// The game that a mat shows. The simulator publishes on the stalling's SimulatorBus.
struct MatGame {
  std::shared_ptr<EventStalling> stalling;
  std::shared_ptr<rules::DuvedodozSimulator> simulator;
  levels::LevelDifficulty difficulty{};
};

// The root of the board. It wires the parts to a game, deals, and knows which object shows which card.
// The board is the plane y = 0: a slot's (x, y) is the world's (x, 0, y). Field: camera.
class MatController : public engine::Component {
 public:
  static void Describe(base::Describing<MatController>& type);

  // Destroys all cards; for before a game.
  void Reset();
  void Initialize(MatGame newGame, bool startGame);
  void PlayIntroAndStartGame();
  bool IsPlayingIntro() const;
  static void TryTriggerGameplayStartSound(levels::LevelDifficulty difficulty);

  bool HasGame() const { return game.simulator != nullptr; }
  rules::DuvedodozSimulator& Simulator() const;
  EventStalling& Stalling() const;
  // Holds the events back until that card has come to rest or is gone, however its flight ends.
  void StallWhileAnimating(engine::Ref<CardController> card);
  // The game runs, no card moves and no event waits.
  bool IsAtRest() const;

  TableauController& Tableau() const { return *tableau; }
  StockPileController& StockPile() const { return *stockPile; }
  DiscardPileController& DiscardPile() const { return *discardPile; }
  MatHoldCardController& HoldCard() const { return *holdCard; }
  MatCursorController& Cursor() const { return *cursor; }
  // Any other part or module, by its class or an interface; absent if the mat has none. It searches the tree.
  template <class T>
  engine::Ref<T> Find() const {
    return Owner().FirstBelow<T>(engine::Which::All);
  }
  // An ArgumentOutOfRangeError for a location that no part serves.
  IMatSubController& GetSubController(CardMatLocation location) const;

  // Answers the one that is there, if there is one.
  template <class T>
  engine::Ref<T> AddModule() {
    if (engine::Ref<T> found = GetModule<T>()) return found;
    const engine::Ref<T> added = Owner().Add<T>();
    moduleControllers.emplace_back(added);
    return added;
  }
  template <class T>
  engine::Ref<T> GetModule() const {
    for (const engine::Ref<ModuleController>& module : moduleControllers) {
      if (engine::Ref<T> found = module.template As<T>()) return found;
    }
    return {};
  }
  template <class T>
  bool HasModule() const {
    return GetModule<T>() != nullptr;
  }

  // From the template that GetTempletFileName names. An error for a card that has an object already.
  engine::Ref<CardController> InstantiateNewCard(const rules::CardPtr& card, CardMatLocation location);
  // A KeyNotFoundError for a card without an object.
  engine::Ref<CardController> GetCardController(rules::CardRef card) const;
  // Both answer an absent one instead.
  engine::Ref<CardController> TryGetCardController(rules::CardRef card) const;
  engine::Ref<CardController> GetCardController(rules::CardId cardId) const;
  engine::Ref<CardController> FindFirstOrDefault(const std::function<bool(const CardController&)>& predicate) const;
  // In the order of the cards' ids.
  std::vector<engine::Ref<CardController>> GetAllCardControllers() const;
  template <class T>
  std::vector<engine::Ref<T>> GetCardControllers() const {
    std::vector<engine::Ref<T>> found;
    for (const auto& [id, controller] : cardControllers) {
      if (engine::Ref<T> typed = controller.template As<T>()) found.push_back(typed);
    }
    return found;
  }
  // The object stays, but the mat forgets it.
  void UnregisterCardController(const engine::Ref<CardController>& controller);
  void DestroyCardController(engine::Ref<CardController> controller);
  void DestroyCardController(rules::CardRef card) { DestroyCardController(GetCardController(card)); }

  // The parent for effects that belong to no card.
  engine::SceneObject& VfxRoot();
  CardCollectVfx& CollectVfx() { return collectVfx; }
  // Plays a template there, and destroys it after that time.
  engine::Ref<engine::SceneObject> ShowEffect(std::string_view templet, engine::Vec3 position, float seconds = 2);

  engine::Camera& MatCamera() const { return *camera; }
  // Between the board's world and that of the HUD: the two points cover each other on the screen.
  engine::Vec3 ToUiSpace(engine::Vec3 boardPoint) const;
  engine::Vec3 ToBoardSpace(engine::Vec3 uiPoint, float height = 0) const;
  // Absent where the HUD is an overlay.
  static engine::Ref<engine::Camera> UiCamera();

 protected:
  void OnCreated() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  friend class MatComponent;

  void InitParts();
  void ListenToCardOps();
  base::Routine IntroFlow();

  engine::Ref<engine::Camera> camera;
  engine::Ref<TableauController> tableau;
  engine::Ref<StockPileController> stockPile;
  engine::Ref<DiscardPileController> discardPile;
  engine::Ref<MatHoldCardController> holdCard;
  engine::Ref<MatCursorController> cursor;

  MatGame game;
  CardCollectVfx collectVfx;
  std::vector<engine::Ref<IMatSubController>> subControllers;
  std::vector<engine::Ref<ModuleController>> moduleControllers;
  std::map<rules::CardId, engine::Ref<CardController>> cardControllers;
  std::vector<base::Subscription> gameSubscriptions;
  engine::RoutineHandle introFlowCoroutine;
  engine::Ref<engine::SceneObject> vfxRoot;
};

// The name of a card's template, in assets/templates/cards/.
std::string_view GetTempletFileName(rules::CardRef card);

}  // namespace board
