/*
 * Brings the offered pack into the play, lose and win popups: a teaser before the level, a loss if
 * it fails, a reward and an opening if it is won. The class keeps no pack of its own but asks the
 * albums service each time, so its answers follow the offer as it stands at that moment. Loss,
 * reward and opening stay empty while no pack is offered.
 */
#include "features/crown_cards/level/pack_in_level.h"

#include <algorithm>

#include "contracts/audio/audio_events.h"
#include "contracts/levels/level_progression_service.h"
#include "engine/widgets/image.h"
#include "features/crown_cards/collections_service.h"
#include "features/crown_cards/crown_card_view.h"
#include "features/crown_cards/opening/pack_opening.h"
#include "kit/views/feature_tile.h"
#include "levels/data/level_data.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/win/level_win_popup_controller.h"
#include "ui/localization/localization.h"

namespace crown_cards {
namespace {

constexpr int orderAmongLevelFeatures = 40;

economy::SingleReward OfferedPackAsReward() {
  return {Albums().GetRarityRewardTypeOfPackOffered(), 1};
}

}  // namespace

PackInLevel::PackInLevel()
    : PlayFeature(rewards::PlayPlace::CrownCards),
      LevelFeature(orderAmongLevelFeatures),
      LoseFeature(rewards::LosePlace::CardPack),
      WinFeature(rewards::WinPlace::CardPack) {}

void PackInLevel::ShowCollection(PlayFeature::Popup popup) {
  auto& progression = Services::CurrentLevelProgression();
  if (!Albums().CanOfferPack(progression.LevelOrdinal(), progression.LevelData()->Type)) return;
  // Keeps the picture and the text key within 1 to 3: a rarity of 0 shows as 1, and 5 shows as 3.
  const int32_t rarity = std::clamp(Albums().OfferedPack().rarity, 1, 3);
  const auto teaser = kit::FeatureTile::Add("crown_cards/pack_teaser", *popup->CollectionsRoot());
  teaser->Owner().Find("Icon")->Get<engine::Image>()->SetSpriteNamed(PackPicture(rarity));
  teaser->SetWords(
      std::string(ui::Localization::Get("General.PreLevelPopup.PackTeaserRarity" + std::to_string(rarity))));
  audio::AudioEvents::DaradevezPackRareTeaser.Trigger();
}

bool PackInLevel::OffersCardPack() const {
  return Albums().IsAPackOffered();
}

std::optional<rewards::Loss> PackInLevel::LossOf(const session::EndGameData& /*data*/) const {
  if (!OffersCardPack()) return {};
  return rewards::Loss{.picture = PackPicture(Albums().OfferedPack().rarity), .text = "1"};
}

std::optional<rewards::WinReward> PackInLevel::RewardOf(const session::EndGameData& /*data*/) {
  if (!OffersCardPack()) return {};
  return rewards::WinReward{.reward = OfferedPackAsReward(), .isMultiplied = false};
}

base::Routine PackInLevel::AfterHandOut(economy::SingleReward reward, WinFeature::Popup /*popup*/) {
  // Compares types because the win may hand out other rewards too, and those must not open the
  // pack. The vector below holds its own copy of the pack, so the show keeps its cards even after
  // the record has been emptied.
  if (!OffersCardPack() || reward.type != OfferedPackAsReward().type) return {};
  return OpenPacks({Albums().OfferedPack()}, true);
}

}  // namespace crown_cards
