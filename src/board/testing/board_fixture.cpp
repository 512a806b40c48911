/*
 * Builds a whole board in a test world with mock services, and plays it much as a player would.
 * Open builds the mat and hands it a simulator, and Play also waits until the board rests. Taps go
 * through the finger to the mat, and its click events come back to the listeners of AnswerTaps,
 * which call the rules. MakeAnyMove chooses among such moves at random, and Settle waits for calm
 * and collects what is wrong.
 */
#include "board/testing/board_fixture.h"

#include <fmt/core.h>

#include <sstream>

#include "board/mat/mat_cursor_controller.h"
#include "board/piles/mat_hold_card_controller.h"
#include "board/piles/stock_pile_controller.h"
#include "board/scenery/background_mat_controller.h"
#include "economy/inventory/cache_service.h"
#include "economy/inventory/in_memory_inventory.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/testing/mock_scaled_coins_conversion_service.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"
#include "engine/testing/finger.h"
#include "levels/level_converter.h"
#include "levels/level_provider.h"
#include "levels/progression/level_progression_settings.h"
#include "levels/testing/mock_services.h"
#include "player_data/settings/simulator_settings.h"

namespace board {
namespace {

using namespace engine;
using namespace rules;

std::string NodesFrom(const std::string& templates, std::string_view indentation) {
  std::string lines;
  std::istringstream names(templates);
  // The number is the length of the text so far, which grows with each line and so keeps the names
  // distinct. With two spaces of indentation, "a b" gives Part0 for a and Part12 for b.
  for (std::string name; names >> name;) lines += fmt::format("{}Part{} : {}\n", indentation, lines.size(), name);
  return lines;
}

}  // namespace

BoardTable::BoardTable(TestWorld& world, framework::GameContext& context)
    : heard(audio::HeardCues::AddTo(context)), gameContext(context) {
  levels::AddMockLevelServices(context);
  context.Add<ICacheService, economy::CacheService>(context);
  context.Add<economy::IInventoryService, economy::InMemoryInventoryService>(true);
  context.Add<economy::IScaledCoinsConversionService, economy::MockScaledCoinsConversionService>();
  context.Add<ITransactionContextProvider, economy::TransactionContextProviderMock>();
  // The boosters' controllers belong to the HUD, which not every test program has.
  if (!ObjectClass::Find("WildCardController")) world.AddAsset("pre_wild_card.templet", "WildCard : wild_card_look");
  if (!ObjectClass::Find("LollipopCardController"))
    world.AddAsset("pre_lollipop_card.templet", "Lollipop : lollipop_card_look");
  AnswerTaps();
}

BoardTable::~BoardTable() {
  if (root) root->DestroyNow();
}

levels::LevelData BoardTable::ShippedLevel(int ordinal) {
  // Ordinals begin at 1 and the list at 0. An ordinal outside the list makes `at` throw.
  return *levels::LevelProvider::LoadAsset(Settings::LevelProgression().allLevels.at(ordinal - 1));
}

void BoardTable::BuildMat() {
  // The former board goes first, so that two do not stand side by side. References to its mat or
  // cards end here.
  if (root) root->DestroyNow();
  // The indentation decides the parent: the spots go below the counter, the mechanics below the
  // mat, and the camera beside the mat. Without spots the counter's line is left out.
  const std::string counter = spots.empty() ? "" : "    @Counter\n" + NodesFrom(spots, "      ");
  root = TestWorld::Build("Table world\n  Mat : level/board\n" + counter + NodesFrom(mechanics, "    ") +
                          "  UiCamera : level/ui_camera\n");
  mat = root->FirstBelow<MatController>();
}

void BoardTable::Open(levels::LevelData level, int seed) {
  BuildMat();
  // A level with a fixed seed keeps it, and the caller's seed then has no effect.
  if (!level.FixedSeed) level.SetSeed(seed);
  // A level without a place of its own, with an ordinal of 0, counts as the first.
  const int ordinal = std::max(level.ordinalWhenSolving, 1);
  mat->Find<BackgroundMatController>()->SetMatType(false, level.Type, level.Difficulty);

  // Comes before the setup, because the simulator is given the bus that belongs to the stalling.
  MatGame game{std::make_shared<EventStalling>(gameContext), nullptr, level.Difficulty};
  const SimulatorSetup setup{game.stalling->SimulatorBus(), Services::Cache(), Services::Inventory(),
                             Services::GetService<ITransactionContextProvider>(), ordinal};
  game.simulator = std::make_shared<DuvedodozSimulator>(
      levels::LevelConverter::Convert(level, Settings::Simulator().Shared(), ordinal), setup);
  mat->Initialize(std::move(game), true);
}

void BoardTable::Play(levels::LevelData level, int seed) {
  Open(std::move(level), seed);
  TestWorld::RunUntil([this] { return mat->IsAtRest(); });
}

void BoardTable::AnswerTaps() {
  // The listeners use `this`, so they are kept in a member of the table.
  answers.push_back(gameContext.Listen<CardInTableauClickedEvent>(
      [this](const CardInTableauClickedEvent& event) { ClearCard(*event.FoundCard); }));
  answers.push_back(gameContext.Listen<CardInDeckClickedEvent>([this] {
    // Done before the rules act, here and in ClearCard, so that it concerns only what earlier
    // moves have left waiting.
    mat->Stalling().FastForwardStallingEvent();
    if (Rules().HasStarted()) Rules().DrawACard();
  }));
  answers.push_back(gameContext.Listen<CardInDiscardPileClickedEvent>([this] { MoveBetweenPileAndHold(); }));
  answers.push_back(gameContext.Listen<CardInHoldClickedEvent>([this] { MoveBetweenPileAndHold(); }));
}

void BoardTable::ClearCard(CardController& card) {
  const CardPtr tapped = card.Card();
  // Taps are ignored before the game has started, and so are cards that the rules no longer count
  // to the tableau.
  if (!Rules().HasStarted() || !Rules().Tableau().Contains(tapped)) return;
  if (Rules().CanBeActivated(tapped)) {
    mat->Stalling().FastForwardStallingEvent();
    Rules().ClearACard(tapped);
  } else if (Rules().Tableau().IsOnTop(tapped)) {
    card.TriggerCannotPlayACard();
  }
}

void BoardTable::MoveBetweenPileAndHold() {
  const CardPtr top = Rules().DiscardPile().TopCard();
  // The same tap serves both ways: an empty slot takes a card, and a full one gives its card back.
  if (Rules().HoldSlot().IsEmpty()) return Rules().Hold();
  // A wild card on top blocks the way back, and only the refusal is shown. The pile may have no
  // top card, hence the check.
  if (top && top->Type() == CardType::WildCard) return mat->HoldCard().AnimateCannotUnHoldCard();
  Rules().UnHold();
}

std::optional<Vec2> BoardTable::PointOn(CardRef card) const {
  const Ref<CardController> controller = mat->TryGetCardController(card);
  // Gives no point if the card has no controller, or if the cursor finds no spot on it.
  return controller ? mat->Cursor().PointOn(*controller) : std::nullopt;
}

bool BoardTable::Tap(CardRef card) {
  const std::optional<Vec2> point = PointOn(card);
  if (point) Finger::Tap(*point);
  // Tells whether the finger came down, not whether the rules accepted the move.
  return point.has_value();
}

bool BoardTable::Undo() {
  // Returns before the stalling is touched, so a refused undo changes nothing.
  if (mat->StockPile().IsPlayingIntro() || Rules().UndoModel().Count() == 0) return false;
  mat->Stalling().UndoStallingEvent();
  return Rules().UndoLastAction();
}

bool BoardTable::MakeAnyMove(base::IRandom& random) {
  // False comes back only after a win. True does not promise that anything has moved.
  if (Rules().State() == SimulatorState::Won) return false;
  // Out of 100, 18 rolls undo, 8 tap the discard pile, 4 the held card, 8 a card on top, and the
  // other 62 play a card or turn to the stock. A roll whose condition fails falls through to the
  // next branch: where undo is not allowed, a 5 taps the discard pile.
  const int roll = random.Next(100);
  const Cards playable = Playable();
  const Cards onTop = Rules().Tableau().GetCardsOnTop();
  if (roll < 18 && Rules().LevelData().IsUndoAllowed()) {
    Undo();
  } else if (roll < 26) {
    TapDiscardPile();
  } else if (roll < 30) {
    TapHeldCard();
  } else if (roll < 38 && !onTop.empty()) {
    Tap(onTop[random.Next(static_cast<int>(onTop.size()))]);
  } else if (!playable.empty()) {
    Tap(playable[random.Next(static_cast<int>(playable.size()))]);
  } else if (!TapStock() && Rules().StockPile().IsEmpty()) {
    // Reached with no playable card and an empty stock, so five more cards keep the game going. If
    // the stock still has cards but could not be tapped, this move does nothing.
    mat->Stalling().FastForwardStallingEvent();
    Rules().AddMoreCards(5);
  }
  return true;
}

std::vector<std::string> BoardTable::Settle() {
  // What ends one show may begin the next a frame later.
  constexpr int calmFrames = 3;
  int calm = 0;
  const bool rests = TestWorld::RunUntil([&] {
    // Any unrest sets the count back to 0, so the calm must be unbroken: calm, calm, moving, calm,
    // calm, calm ends at the sixth look.
    calm = mat->IsAtRest() ? calm + 1 : 0;
    return calm >= calmFrames;
  });
  // Checked even if the wait ran out, so that the list can also tell what is wrong with a restless
  // board. An empty list means that all is well.
  std::vector<std::string> problems = CheckAtRest(*mat);
  if (!rests) problems.emplace_back("The board does not come to rest");
  return problems;
}

}  // namespace board
