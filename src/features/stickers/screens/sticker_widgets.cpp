// The collection on other screens: at home, beside the play popup, and in a level.

#include "features/stickers/screens/sticker_widgets.h"

#include <fmt/core.h>

#include "board/mat/mat_controller.h"
#include "board/mat/mat_part.h"
#include "contracts/audio/audio_events.h"
#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "engine/widgets/label.h"
#include "engine_support/resources/required_resource.h"
#include "features/stickers/screens/album_popups.h"
#include "features/stickers/sticker_tracker.h"
#include "framework/logging.h"
#include "hud/counters/reward_view.h"
#include "kit/found_pack.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "rewards/hand_out/collection_targets.h"
#include "rules/cards/regular_card.h"
#include "rules/events/reward_events.h"
#include "rules/events/view_events.h"
#include "rules/modules/hidden_item_modules.h"
#include "ui/bursts/reward_presentation_settings.h"
#include "ui/header/notifications.h"
#include "ui/items/item_icons.h"

namespace stickers {

using economy::SingleReward;
using engine::Ref;

// Asks for the running collection at every call and keeps none, so the button follows a collection
// that starts or ends while the screen is open. Without one it has no look and no tracking
// details, and a press does nothing.
class StickerCollectionWidget final : public kit::HomeButton {
 private:
  std::optional<Look> CurrentLook() const override {
    const Model model = StickerCollectionModel::Running();
    if (!model) return {};
    return Look{.timeLeft = model->Countdown(), .hasNews = model->HasNewStickers()};
  }

  void OnPressed() override {
    if (const Model model = StickerCollectionModel::Running()) StickerCollectionMainPopup::Open(model);
  }

  base::OptionalText TrackingDetails() const override {
    const Model model = StickerCollectionModel::Running();
    return model ? base::OptionalText(StickerCollectionTracker::GenerateGameDetails(*model)) : std::nullopt;
  }
};
COMPONENT(StickerCollectionWidget);

DESCRIBE(StickerCollectionPlayWidget) {
  type.FIELD(packs).FIELD(stake).FIELD(stakeNumber).FIELD(animator);
}
COMPONENT(StickerCollectionPlayWidget);

void StickerCollectionPlayWidget::UpdateRewards(int32_t multiplier, const std::vector<SingleReward>& rewards) {
  // The owner is switched on before the swing is played below. With no packs it goes off, and the
  // old list and stake stay as they were until the next call with rewards.
  Owner().SetActive(!rewards.empty());
  if (rewards.empty()) return;
  packs->SetDataSource(rewards);
  // The stake shows only from 2 upwards. At 1 the text is still set to "x1", but on a hidden
  // object.
  stake->SetActive(multiplier > 1);
  stakeNumber->SetText(fmt::format("x{0}", multiplier));
  animator->Play("Swing");
  audio::AudioEvents::StickerCollectionPlayWidgetSwing.Trigger();
}

// The packs that have been found in the level, the plainest first.
class StickerCollectionStickerPackListView final : public ui::ListView {
 public:
  static void Describe(base::Describing<StickerCollectionStickerPackListView>& type);

 private:
  void OnCreated() override { Listen<&StickerCollectionStickerPackListView::OnPackShown>(this); }

  // Runs once the picture's flight is over, because the controller below publishes the event only
  // then. Each pack becomes an entry of its own with amount 1, so finding the same pack twice
  // gives two entries and not one with a 2.
  void OnPackShown(const rules::StickerPackShownEvent& event) {
    found.push_back(economy::ToReward({event.Pack, 1}));
    // Sorted again after every find, since a plainer pack may turn up later than a better one.
    std::ranges::sort(found, {}, &SingleReward::type);
    SetDataSource(found);
    placeholder->SetActive(false);
    notification->Show({event.Pack, 1}, Settings::RewardPresentation().coinsAddedNotificationSettings);
  }

  Ref<ui::CoreUINotificationController> notification;
  Ref<engine::SceneObject> placeholder;
  std::vector<SingleReward> found;
};

DESCRIBE(StickerCollectionStickerPackListView) {
  // Describes the fields of the base list along with these two.
  type.From<ui::ListView>().FIELD(notification).FIELD(placeholder);
}
COMPONENT(StickerCollectionStickerPackListView);

// Shows the pack that a cleared card has hidden. A win pays all of the level's packs, found or not.
class StickersModuleController final : public board::ModuleController {
 public:
  // The collection is looked up once, and this model then serves the whole level. Without one
  // nothing is listened for, so found packs are neither flown nor counted on screen.
  void OnInitialized() override {
    model = StickerCollectionModel::Current();
    if (!model) return;
    Listen<rules::StickerPackFoundEvent>([this](const rules::StickerPackFoundEvent& found) { Start(Show(found)); });
  }

 private:
  // Takes the event by value, because the routine goes on over several frames after the handler
  // has returned, and a reference would dangle by then.
  base::Routine Show(rules::StickerPackFoundEvent found) {
    const StickerPack* pack = model->Config().GetPackView(economy::ToReward({found.Pack, 1}).type);
    const auto counter = engine::SceneObject::FindFirst<rewards::StickerCollectionTarget>();
    // Three things are needed: a pack in the config, a template name for it and a target in the
    // scene to fly to. If one is missing, the routine ends with a warning and
    // StickerPackShownEvent isn't published, so the list doesn't gain the pack.
    if (!pack || pack->reference.empty() || !counter) {
      co_return framework::Log::Warning(fmt::format(
          "[StickerCollection] Sticker Pack Asset for {0} NOT found or not loaded!", base::TextOf(found.Pack)));
    }
    // Created under this controller's own object. The template is chosen by the pack, and the icon
    // is set on it afterwards.
    const auto picture = engine_support::InstantiateResource<engine::SpriteRenderer>(pack->reference, &Owner());
    picture->SetSprite(ui::LoadIconSprite(found.Pack).LoadedAsset());
    const kit::FoundPack show{&picture->Owner(), found.Card, counter->CollectionPosition(), sideways};
    co_yield kit::ShowFoundPack(Mat(), show);
    // Comes after the yield on purpose: the list adds the pack when the picture has arrived.
    // Published earlier, the pack would be in the list while still in flight.
    EventBus().Publish(rules::StickerPackShownEvent{found.Pack});
  }

  static constexpr float sideways = 2.5f;
  Model model;
};
COMPONENT(StickersModuleController);

namespace {

// This and the two hooks below do their work in their constructors as the program starts, so
// nothing needs to call them by name.
const kit::HomeWidget homeButton(kit::HomePlace::Stickers, "stickers/sticker_button");

// Only levels whose rules include the stickers module get the controller. This doesn't ask whether
// a collection is current; the controller checks that itself in OnInitialized.
const board::MatModuleHook matModule(60, [](board::MatController& mat) {
  if (mat.Simulator().HasModule<rules::StickersModule>()) mat.AddModule<StickersModuleController>();
});

// Looks for the controller and not for the rules module, so the hook above must have run for this
// mat first. Without the controller the counters get no list of packs.
const hud::FeatureCounterHook counter(40, [](hud::CoreUIRewardView& counters, board::MatController& mat) {
  if (!mat.GetModule<StickersModuleController>()) return;
  engine_support::InstantiateResource<StickerCollectionStickerPackListView>("stickers/found_packs",
                                                                            &counters.FeatureDisplayContainer());
});

}  // namespace
}  // namespace stickers
