/*
 * Connects the cup to the rest of the game: the tokens in a level's win and lose popups, the icon
 * for what is at stake, and stage rewards that are paid late. The token displays ask
 * IsAStageRunning each time, so they fall silent as soon as the stage ends. The service group at
 * the end registers the parts with the game.
 */
#include "contracts/economy/game_feature.h"
#include "features/cup/cup_model.h"
#include "features/cup/cup_tracking.h"
#include "framework/context/registration.h"
#include "kit/late_prizes.h"
#include "rewards/lose/lose_feature.h"
#include "rewards/play/stake_icon.h"
#include "session/level_feature.h"

namespace cup {
namespace {

constexpr economy::RewardType token = economy::RewardType::RavUriroTournamentToken;
constexpr int orderAmongWinTokens = 40;

// False also while no model is current, which spares the callers their own null check.
bool IsAStageRunning() {
  const ModelPtr model = RavUriroTournamentModel::CurrentModel();
  return model && model->IsStageOngoingRightNow();
}

// Shows a level's tokens in the win and lose popups. It is the model that posts them.
class TokensInLevels final : public virtual base::Object, session::LevelFeature, rewards::LoseFeature {
 public:
  TokensInLevels() : LevelFeature(orderAmongWinTokens), LoseFeature(rewards::LosePlace::RavUriroTournament) {}

 private:
  // The multiplier is left out: the amount is what the token collection counts for this round.
  void AddWinTokens(session::EndGameData& data, int32_t /*multiplier*/) const override {
    if (!IsAStageRunning()) return;
    const ModelPtr model = RavUriroTournamentModel::CurrentModel();
    session::SetReward(data.LevelWonRewards, token, model->TokenCollection().GameRoundTokensCalculation(data));
  }

  // Reads the amount that AddWinTokens stored in the same data, so it depends on that having run
  // before. With 0 tokens there is no loss to show.
  std::optional<rewards::Loss> LossOf(const session::EndGameData& data) const override {
    const int32_t tokens = session::AmountOf(data.LevelWonRewards, token);
    if (!IsAStageRunning() || tokens < 1) return {};
    return rewards::Loss{.reward = economy::SingleReward(token, tokens)};
  }
};

// A function rather than a fixed value, because whether a stage runs changes during a session.
const rewards::StakeIcon stakeIcon(rewards::StakeIconOrder::Cup, []() -> std::optional<economy::RewardType> {
  return IsAStageRunning() ? std::optional(token) : std::nullopt;
});

class LateStageRewards final : public framework::ITickable {
 public:
  void Tick() override { rewards.Check(); }

 private:
  // The kind must be the one that RewardFor puts on an owed reward, hence the shared constant.
  kit::LatePrizes rewards{economy::GameFeature::RavUriroTournament, owedStageReward};
};

const framework::ServiceGroup services("cup", [](framework::Registration& game) {
  game.Add<RavUriroTournamentTrackingService>(game.bus);
  game.Add<TokensInLevels>();
  game.Add<LateStageRewards>();
});

}  // namespace
}  // namespace cup
