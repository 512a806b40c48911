#include "hud/intro/on_fire_bag.h"

#include <fmt/core.h>

#include "board/cards/card_controller.h"
#include "contracts/session/level_session.h"
#include "engine/animation/timeline.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "engine/drawing/sprite.h"
#include "framework/logging.h"
#include "levels/data/level_data.h"
#include "levels/data/starting_game_options.h"
#include "ui/items/inventory_item_view.h"

namespace hud {
namespace {

using namespace engine;
using rules::CardType;
using rules::ItemType;

constexpr float secondsInTheBag = 2.25f;
constexpr float growSeconds = 0.2f;
constexpr float secondsOnShow = 1;
constexpr float flightSeconds = 0.3f;

void ShowStage(SpriteRenderer& renderer, const std::vector<Ref<Sprite>>& sprites, int stage, std::string_view what) {
  if (stage >= 1 && stage <= std::ssize(sprites)) return renderer.SetSprite(sprites[stage - 1]);
  framework::Log::Warning(fmt::format("Missing sprite for on fire rozaz {} stage {}", what, stage));
}

}  // namespace

DESCRIBE(OnFireRozazBagBoosterViewData) {
  type.FIELD(icon).FIELD(director).FIELD(cardSpawnTransform);
}

DESCRIBE(OnFireRozazBagIntroController) {
  type.FIELD(rozazBagDirector).FIELD(bagRenderer).FIELD(bagOpenRenderer).FIELD(bagSprites).FIELD(bagOpenSprites);
  type.FIELD(boostersViewData);
}
COMPONENT(OnFireRozazBagIntroController);

void OnFireRozazBagIntroController::OnLevelSetUp(session::IRunningLevel& level) {
  if (const auto& options = level.LevelData().StartingGameOptions) Init(options->OnFireStage);
}

void OnFireRozazBagIntroController::Play() {
  boosterTypeCounter.clear();
  boosterTypesIndices.clear();
  ShowStage(*bagRenderer, bagSprites, stage, "bag");
  ShowStage(*bagOpenRenderer, bagOpenSprites, stage, "bag open");
  Owner().SetActive(true);
  rozazBagDirector->Play();
}

Vec3 OnFireRozazBagIntroController::ShowBooster(ItemType booster) {
  const size_t index = boosterTypesIndices.try_emplace(booster, boosterTypesIndices.size()).first->second;
  const Vec3 aside(static_cast<float>(boosterTypeCounter[booster]++), 0, 0);
  if (index >= boostersViewData.size()) {
    framework::Log::Error(fmt::format("Missing content for on fire booster animation at stage {}", stage));
    return Place().Position() + aside;
  }
  const OnFireRozazBagBoosterViewData& view = boostersViewData[index];
  view.icon->Owner().SetActive(true);
  view.icon->DisplayIcon(booster);
  view.director->Play();
  return view.cardSpawnTransform->Position() + aside;
}

Tween OnFireRozazBagIntroController::AnimateBooster(const Ref<board::CardController>& card, Vec3 target) {
  const CardType type = card->Card()->Type();
  const ItemType item = rules::ToItemType(type);
  Transform& place = card->Place();
  const Vec3 scale = place.LocalScale();
  place.SetPosition(ShowBooster(item == ItemType::ExtraCards ? ItemType::Plus2PreGameBooster : item));
  place.SetLocalScale(0);
  if (type == CardType::RegularCard) card->View().SetTemporaryBack(CardType::PlusCard);
  return Tweens::Sequence()
      .Pause(secondsInTheBag)
      .Append(Tweens::Scale(place, scale, growSeconds).Ease(Easing::OutBounce))
      .Pause(secondsOnShow)
      .Call([card] { card->View().ReloadBack(); })
      .Append(Tweens::Move(place, target, flightSeconds).Ease(Easing::InOutSine))
      .Bind(card);
}

}  // namespace hud
