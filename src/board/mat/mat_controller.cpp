#include "board/mat/mat_controller.h"

#include <algorithm>

#include "board/mat/card_shown_event.h"
#include "board/mat/mat_cursor_controller.h"
#include "board/piles/discard_pile_controller.h"
#include "board/piles/mat_hold_card_controller.h"
#include "board/piles/stock_pile_controller.h"
#include "board/piles/tableau_controller.h"
#include "contracts/audio/audio_settings.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/renderer.h"
#include "engine/drawing/sprite.h"
#include "engine/templates/template.h"
#include "engine_support/resources/required_resource.h"
#include "framework/logging.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "ui/ui_camera_controller.h"

namespace board {
namespace {

using namespace engine;

// The face gets its pixels while the card still lies face down, so that no flip has to wait for them.
void PrepareFront(const CardView& view, const Camera& camera) {
  const float pixelsPerUnit = camera.PixelSize().y / camera.HeightAt(camera.Place().Position().y);
  if (const Ref<Sprite> front = view.Mesh().Front()) front->Prepare(CardView::size.x * pixelsPerUnit);
}

base::Routine KeepWhileAnimating(Ref<CardController> card, base::Subscription hold) {
  do {
    co_yield base::nextFrame;
  } while (card && card->HasAnimationPending());
  hold.Dispose();
}

}  // namespace

DESCRIBE(MatController) {
  type.FIELD(camera).FIELD(tableau).FIELD(stockPile).FIELD(discardPile).FIELD(holdCard).FIELD(cursor);
}
COMPONENT(MatController);

void MatController::OnCreated() {
  subControllers = Owner().Below<IMatSubController>(Which::All);
  moduleControllers = Owner().Below<ModuleController>(Which::All);
}

// Only the end of the scene switches the mat off. The holds of its dying views must deliver nothing.
void MatController::OnDisabled() {
  if (game.stalling) game.stalling->Close();
}

void MatController::OnDestroyed() {
  gameSubscriptions.clear();
  for (const Ref<CardController>& card : GetAllCardControllers()) card->Deactivate();
  cardControllers.clear();
  subControllers.clear();
  moduleControllers.clear();
  // Parts and cards refer back to the mat.
  tableau = {};
  stockPile = {};
  discardPile = {};
  holdCard = {};
  cursor = {};
  vfxRoot = {};
}

void MatController::Reset() {
  introFlowCoroutine.Stop();
  if (game.stalling) game.stalling->Close();
  gameSubscriptions.clear();
  for (const Ref<CardController>& card : GetAllCardControllers()) DestroyCardController(card);
  cardControllers.clear();
}

void MatController::Initialize(MatGame newGame, bool startGame) {
  gameSubscriptions.clear();
  // The old simulator must go before the bus that it uses.
  game.simulator = nullptr;
  game = std::move(newGame);
  collectVfx = {};
  ListenToCardOps();
  InitParts();
  cursor->Init();
  MatModuleHook::RunAll(*this);
  for (const Ref<ModuleController>& module : std::vector(moduleControllers)) module->OnInitialized();
  if (startGame) PlayIntroAndStartGame();
}

void MatController::InitParts() {
  std::vector<Ref<MatPart>> parts{tableau, holdCard, stockPile, discardPile};
  for (const Ref<MatPart>& part : Owner().Below<MatPart>(Which::All)) {
    if (std::ranges::find(parts, part) == parts.end()) parts.push_back(part);
  }
  for (const Ref<MatPart>& part : parts) part->Init(Simulator());
}

void MatController::ListenToCardOps() {
  framework::IEventBus& bus = Services::EventBus();
  gameSubscriptions.push_back(
      bus.Listen<rules::TableauCardFlippedEvent>([this](const rules::TableauCardFlippedEvent& event) {
        const Ref<CardController> card = TryGetCardController(event.Card);
        if (!card || !Simulator().HasStarted() || event.Card->Type() == rules::CardType::MysteryCard) return;
        card->FlipCard(event.Card->IsFacingUp(), true);
      }));
  gameSubscriptions.push_back(bus.Listen<rules::CardFlippedEvent>([this](const rules::CardFlippedEvent& event) {
    if (const Ref<CardController> card = TryGetCardController(event.Card)) card->TriggerCardFlipped();
  }));
  using Missed = rules::MissedOpportunityToPlayCardEvent;
  gameSubscriptions.push_back(bus.Listen<Missed>([this](const Missed& event) {
    if (const Ref<CardController> card = TryGetCardController(event.Card))
      card->PlayAnimation(CardAnimationId::CantMove);
  }));
}

void MatController::PlayIntroAndStartGame() {
  introFlowCoroutine.Stop();
  introFlowCoroutine = Start(IntroFlow());
}

base::Routine MatController::IntroFlow() {
  tableau->PlayIntro();
  stockPile->PlayIntro();
  for (const Ref<ModuleController>& module : std::vector(moduleControllers)) module->OnGameStarting();
  TryTriggerGameplayStartSound(game.difficulty);

  while (IsPlayingIntro()) co_yield base::nextFrame;
  if (Simulator().HasStarted()) co_return;
  Simulator().StartGame(true);
  for (const Ref<ModuleController>& module : std::vector(moduleControllers)) module->OnGameStarted();
}

bool MatController::IsPlayingIntro() const {
  return stockPile->IsPlayingIntro() || tableau->IsPlayingIntro();
}

void MatController::TryTriggerGameplayStartSound(levels::LevelDifficulty difficulty) {
  Settings::AudioSettings().TryGetGameplayStartSound(difficulty).Trigger();
}

rules::DuvedodozSimulator& MatController::Simulator() const {
  if (!game.simulator) throw base::InvalidOperationError("The mat has no game yet.");
  return *game.simulator;
}

EventStalling& MatController::Stalling() const {
  if (!game.stalling) throw base::InvalidOperationError("The mat has no game yet.");
  return *game.stalling;
}

void MatController::StallWhileAnimating(Ref<CardController> card) {
  Start(KeepWhileAnimating(std::move(card), Stalling().StartStallingSimulatorEvents()));
}

bool MatController::IsAtRest() const {
  if (!HasGame() || !Simulator().HasStarted() || Stalling().IsEventStallingActivated()) return false;
  if (IsPlayingIntro() || stockPile->IsSliding()) return false;
  return !FindFirstOrDefault([](const CardController& card) {
    return card.HasAnimationPending() || card.HasQueuedAnimations() || Tweens::AnyOf(card.Place());
  });
}

IMatSubController& MatController::GetSubController(CardMatLocation location) const {
  for (const Ref<IMatSubController>& part : subControllers) {
    if (location != CardMatLocation::Nowhere && part->Location() == location) return *part;
  }
  throw base::ArgumentOutOfRangeError("location: " + base::TextOf(location));
}

Ref<CardController> MatController::InstantiateNewCard(const rules::CardPtr& card, CardMatLocation location) {
  SceneObject& parent = GetSubController(location).ContentRoot().Owner();
  if (TryGetCardController(card)) throw base::DuplicateKeyError("The mat already shows " + card->ToString());
  const Ref<Template> templet = engine_support::Resource<Template>(GetTempletFileName(card));
  const Ref<CardController> controller = templet->Instantiate<CardController>(&parent);
  cardControllers[card->Id()] = controller;
  controller->Activate(card, location, *this);
  Services::EventBus().Publish(CardShownEvent{controller});
  PrepareFront(controller->View(), *camera);
  return controller;
}

Ref<CardController> MatController::GetCardController(rules::CardRef card) const {
  if (const Ref<CardController> found = TryGetCardController(card)) return found;
  throw base::KeyNotFoundError("The mat does not show " + rules::TextOf(card));
}

Ref<CardController> MatController::TryGetCardController(rules::CardRef card) const {
  return card ? GetCardController(card->Id()) : nullptr;
}

Ref<CardController> MatController::GetCardController(rules::CardId cardId) const {
  const auto found = cardControllers.find(cardId);
  return found != cardControllers.end() && found->second ? found->second : nullptr;
}

Ref<CardController> MatController::FindFirstOrDefault(
    const std::function<bool(const CardController&)>& predicate) const {
  for (const auto& [id, controller] : cardControllers) {
    if (controller && predicate(*controller)) return controller;
  }
  return {};
}

std::vector<Ref<CardController>> MatController::GetAllCardControllers() const {
  std::vector<Ref<CardController>> all;
  for (const auto& [id, controller] : cardControllers) {
    if (controller) all.push_back(controller);
  }
  return all;
}

void MatController::UnregisterCardController(const Ref<CardController>& controller) {
  const void* identity = controller.Identity();
  std::erase_if(cardControllers, [identity](const auto& entry) { return entry.second.Identity() == identity; });
}

void MatController::DestroyCardController(Ref<CardController> controller) {
  if (!controller) return;
  controller->Deactivate();
  controller->View().StopAnimation();
  UnregisterCardController(controller);
  controller->Owner().Destroy();
}

SceneObject& MatController::VfxRoot() {
  if (!vfxRoot) vfxRoot = SceneObject::Create("VfxRoot", &Owner());
  return *vfxRoot;
}

Ref<SceneObject> MatController::ShowEffect(std::string_view templet, Vec3 position, float seconds) {
  const Ref<SceneObject> effect = engine_support::Resource<Template>(templet)->Instantiate(&VfxRoot());
  effect->Place().SetPosition(position);
  effect->Destroy(seconds);
  return effect;
}

Ref<Camera> MatController::UiCamera() {
  const auto controller = SceneObject::FindFirst<ui::UICameraController>();
  return controller ? controller->Camera() : nullptr;
}

Vec3 MatController::ToUiSpace(Vec3 boardPoint) const {
  const Vec3 onScreen = camera->WorldToScreen(boardPoint);
  const Ref<Camera> uiCamera = UiCamera();
  return uiCamera ? uiCamera->ScreenToWorld(onScreen) : Vec3(onScreen.x, onScreen.y, 0);
}

Vec3 MatController::ToBoardSpace(Vec3 uiPoint, float height) const {
  const Ref<Camera> uiCamera = UiCamera();
  const Ray ray = camera->Through(Vec2(uiCamera ? uiCamera->WorldToScreen(uiPoint) : uiPoint));
  return ray.At((height - ray.origin.y) / ray.direction.y);
}

}  // namespace board
