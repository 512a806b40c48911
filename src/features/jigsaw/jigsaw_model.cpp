/*
 * Applies the rules of one occurrence to its record and configuration: which puzzle is current,
 * whether a piece can be paid, which prizes are due. Progress is derived from the uncovered pieces
 * and claimed prizes in the record. Tokens and prizes go through Spend and Owe, and the record is
 * changed in the mark passed along with them. At the end, unclaimed prizes become owed and a
 * single note asks for leftover tokens to be exchanged, which JigsawService sees to.
 */
#include "features/jigsaw/jigsaw_model.h"

#include <fmt/core.h>

#include "base/digest.h"
#include "base/json_text.h"
#include "base/lists.h"
#include "contracts/economy/catalog_service.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "features/jigsaw/jigsaw_tracking.h"
#include "liveops/liveops_persister.h"
#include "liveops/liveops_service.h"
#include "liveops/liveops_type.h"

namespace jigsaw {
namespace {

using economy::Product;
using framework::Log;
using rules::ItemType;

const liveops::LiveopsTypeOf<ZuradiZorodModel, ZuradiZorodData> jigsawType("ZuradiZorod");

rules::ItemTransactionContext ContextOf(std::string occasion, const base::JsonObjectBuilder& details) {
  return economy::TransactionContext::For(economy::GameFeature::ZuradiZorod)
      .FeatureDetails(std::move(occasion))
      .Details(details.ToString())
      .Progression(std::to_string(Services::LevelProgression().LevelOrdinal()))
      .Build();
}

std::optional<Product> FindProduct(const std::string& name) {
  const auto products = Services::Catalog().GetProductGroupUnresolved(economy::CatalogGroupId::ZuradiZorodProductGroup);
  // FindBy points into the local list, so the product is copied out before the list goes.
  const Product* found = base::FindBy(products, &Product::Id, name);
  return found ? std::optional(*found) : std::nullopt;
}

void OweTheExchange(std::string occurrence = {}) {
  // One note is enough, since an exchange takes the whole balance. A note that is already there
  // keeps its own occurrence.
  if (economy::FindOwed(owedExchange)) return;
  economy::Owe({.kind = owedExchange, .details = std::move(occurrence)}, economy::noMark);
}

// Ids begin with the date.
bool HasMetALaterOneThan(const std::string& id) {
  const auto data = Services::LiveopsPersister().Fetch(jigsawType.DataName());
  return std::ranges::any_of(static_cast<const ZuradiZorodData&>(*data).Records(),
                             [&id](const auto& record) { return record->ID() > id; });
}

}  // namespace

int32_t GetTokenBalance() {
  return static_cast<int32_t>(Services::Inventory().Item(ItemType::ZuradiZorodJigsawToken).RealBalance());
}

std::shared_ptr<ZuradiZorodModel> ZuradiZorodModel::CurrentModel() {
  const auto* liveops = Services::TryGetService<liveops::ILiveopsService>();
  if (!liveops) return nullptr;
  return liveops->GetModel<ZuradiZorodModel>(
      [](const auto& model) { return !model.IsCompleted() && !model.IsExpired(); });
}

bool ZuradiZorodModel::AreTokensSpendable() {
  const auto model = CurrentModel();
  return model && !model->IsZuradiZorodCompleted();
}

base::Task<bool> ZuradiZorodModel::OnInitialize(base::CancelToken) {
  if (const auto fault = Config().FindFault()) {
    Log::Warning("[ZuradiZorod] The configuration is refused. " + *fault);
    co_return false;
  }
  // Only a faulty configuration refuses the occurrence; missing prizes are logged and it runs all
  // the same.
  VerifyRewards();
  KeepTheTokens();
  Log::Info("[ZuradiZorod] LiveOp initialized.");
  co_return true;
}

// It goes on, if a wrong date has ended it. What was not exchanged by then is of use again.
void ZuradiZorodModel::KeepTheTokens() const {
  const auto exchange = economy::FindOwed(owedExchange);
  // A note of another occurrence stays, as its tokens are still to be exchanged. So does this
  // one's own if all puzzles are paid, since nothing is left to spend tokens on.
  const bool isOwn = exchange && exchange->details == ID();
  if (isOwn && !IsZuradiZorodCompleted()) economy::Settle(*exchange, economy::noMark);
}

// Whoever was away for months has tokens of an occurrence that never ended. Those of a later one, which a wrong date
// has interrupted, are put away for it: see JigsawService.
void ZuradiZorodModel::OnActivate() {
  if (GetTokenBalance() > 0 && !HasMetALaterOneThan(ID())) OweTheExchange();
}

void ZuradiZorodModel::OnComplete(liveops::LiveopsStatus /*status*/) {
  OweUnpaidPrizes();
  // The note is left even at a balance of 0; BringItsTokens settles it then.
  OweTheExchange(ID());
}

void ZuradiZorodModel::Track(const std::string& eventName) {
  tracking::StartOrEnd(*this, eventName);
}

int32_t ZuradiZorodModel::CountUnlockedPieces(int32_t puzzle) const {
  int32_t count = 0;
  for (int32_t piece = 0; piece < Puzzle(puzzle).pieceCount; ++piece) count += Record().IsPieceUnlocked(puzzle, piece);
  return count;
}

int32_t ZuradiZorodModel::CountCompletePuzzles() const {
  int32_t count = 0;
  for (int32_t puzzle = 0; puzzle < PuzzleCount(); ++puzzle) count += IsComplete(puzzle);
  return count;
}

int32_t ZuradiZorodModel::GetCurrentPuzzleIndex() const {
  // Stops at the last, complete or not. With 4 puzzles, 0 and 1 complete gives 2, and all complete
  // gives 3.
  int32_t puzzle = 0;
  while (!IsLast(puzzle) && IsComplete(puzzle)) ++puzzle;
  return puzzle;
}

JigsawIconState ZuradiZorodModel::GetJigsawState(int32_t puzzle) const {
  // Asked first, because once all are complete the last puzzle is still the current one and would
  // otherwise show as InProgress.
  if (IsComplete(puzzle)) return JigsawIconState::Completed;
  return puzzle == GetCurrentPuzzleIndex() ? JigsawIconState::InProgress : JigsawIconState::Locked;
}

std::optional<int32_t> ZuradiZorodModel::FindUnpaidPuzzle() const {
  for (int32_t puzzle = 0; puzzle < PuzzleCount(); ++puzzle) {
    if (IsComplete(puzzle) && !Record().HasClaimedReward(puzzle)) return puzzle;
  }
  return {};
}

// Looks at the current puzzle alone. With covered pieces at 5 and 8, a balance of 6 makes it true
// and one of 4 false. It is also false when no piece is left covered.
bool ZuradiZorodModel::CanAffordAPiece() const {
  const int32_t puzzle = GetCurrentPuzzleIndex();
  for (int32_t piece = 0; piece < Puzzle(puzzle).pieceCount; ++piece) {
    if (!Record().IsPieceUnlocked(puzzle, piece) && Puzzle(puzzle).pieceCosts[piece] <= GetTokenBalance()) return true;
  }
  return false;
}

bool ZuradiZorodModel::IsTutorialPending() const {
  return !Services::Tutorials().HasFinishedTutorial(ZuradiZorodTutorialId);
}

economy::RewardBundle ZuradiZorodModel::RewardsForPuzzle(int32_t puzzle) const {
  const std::optional<Product> product = FindProduct(Puzzle(puzzle).rewardProductName);
  if (!product || !product->HasDeliverables(Product::DefaultCandidate)) return {};
  return economy::RewardBundle::CreateItemBundle(economy::ToInventoryItems(*product->GetDeliverables()));
}

void ZuradiZorodModel::VerifyRewards() const {
  for (int32_t puzzle = 0; puzzle < PuzzleCount(); ++puzzle) {
    const std::string& name = Puzzle(puzzle).rewardProductName;
    if (name.empty()) {
      Log::Warning(fmt::format("[ZuradiZorod] No reward product specified for puzzle index {}", puzzle));
    } else if (!FindProduct(name)) {
      Log::Warning(
          fmt::format("[ZuradiZorod] Missing reward product '{}' in catalog for puzzle index {}", name, puzzle));
    }
  }
  // A name found in the catalog can still bring no items, so the last prize is also checked by its
  // contents.
  if (!GrandPrizeRewards().Rewards.empty()) return;
  Log::Warning(fmt::format("[ZuradiZorod] Last puzzle (index {}) has no rewards configured — grand prize will be empty",
                           PuzzleCount() - 1));
}

rules::ItemTransactionContext ZuradiZorodModel::ContextOfPrize(int32_t puzzle) const {
  rules::ItemTransactionContext context =
      ContextOf("puzzle_reward", base::JsonObjectBuilder().Add("puzzle", puzzle + 1));
  // Each call makes a new reference, so two prizes don't share one.
  context.TxnRef = base::NewGuid();
  return context;
}

void ZuradiZorodModel::MarkRewardClaimed(int32_t puzzle) {
  Record().MarkRewardClaimed(puzzle);
  // The last prize to be marked leaves the tokens without a use, so they are noted for exchange
  // even if the occurrence still runs.
  if (IsZuradiZorodCompleted()) OweTheExchange(ID());
}

void ZuradiZorodModel::OweUnpaidPrizes() {
  // Ends because each mark claims the puzzle just found; without it the same one would be found
  // again. If 1 and 3 are unpaid, it goes round twice.
  while (const std::optional<int32_t> puzzle = FindUnpaidPuzzle()) {
    economy::Owe({owedPrize, RewardsForPuzzle(*puzzle), ContextOfPrize(*puzzle)}, [&] { MarkRewardClaimed(*puzzle); });
  }
}

bool ZuradiZorodModel::BuyPiece(int32_t puzzle, int32_t piece) {
  if (Record().IsPieceUnlocked(puzzle, piece)) return false;
  const ZuradiZorodJigsawGrid grid = Puzzle(puzzle).Grid();
  base::JsonObjectBuilder details;
  details.Add("puzzle", puzzle + 1).Add("row", grid.RowOf(piece)).Add("col", grid.ColumnOf(piece));
  // Handed to Spend as its mark, so a piece is uncovered only if it is paid for.
  const auto uncover = [&] {
    Record().UnlockPiece(puzzle, piece);
    // A puzzle that was open at the end may be finished, but no later start would find its record.
    if (IsCompleted()) OweUnpaidPrizes();
  };
  // The at() throws on a piece beyond the price list, before any token is spent.
  const rules::InventoryItem price{ItemType::ZuradiZorodJigsawToken, Puzzle(puzzle).pieceCosts.at(piece)};
  if (!economy::Spend({price}, ContextOf("piece_uncovered", details), uncover)) return false;
  tracking::PieceUncovered(*this, puzzle, piece);
  return true;
}

}  // namespace jigsaw
