/*
 * Builds shelves of card backs by category and keeps the tabs in step with the scroll position.
 * Init walks the filtered and sorted list, and SectionOf makes a shelf and its tab the first time
 * a category turns up. A tap on a tab glides to its shelf, while scrolling by hand lights the tab
 * of the nearest one. Inspect events open the info popup, and the event that its button publishes
 * comes back here to equip the back and refresh the views.
 */
#include "features/card_backs/popups/card_back_popup.h"

#include <algorithm>

#include "contracts/economy/inventory_service.h"
#include "contracts/features/feature_events.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/scroll_view.h"
#include "features/card_backs/card_back_tracking.h"
#include "features/card_backs/popups/card_back_info_popup.h"
#include "ui/controls/state_root.h"

namespace card_backs {
namespace {

using engine::Ref;
using engine::UiTransform;

constexpr float glideSeconds = 0.5f;

// Lower ranks stand further forward. Ownership is asked first, so an owned back gets 0 whatever
// its status, one in progress gets 1 and the rest get 2.
int RankOf(CardBackType cardBack) {
  if (Services::CardBacks().Owns(cardBack)) return 0;
  return Services::CardBacks().Status(cardBack) == CardBackStatus::InProgress ? 1 : 2;
}

std::vector<CardBackSetting> ListedBacks() {
  std::vector<CardBackSetting> listed = Services::CardBacks().Settings().cardBacksSettings;
  std::erase_if(listed, [](const CardBackSetting& back) {
    return !back.IsEnabled && !Services::Inventory().Item(back.Id).HasAny();
  });
  // Category comes before rank, and the stable sort keeps the order of the settings among equals:
  // locked A, owned B and locked C of one category become B, A, C.
  std::ranges::stable_sort(listed, {},
                           [](const CardBackSetting& back) { return std::pair(back.Category, RankOf(back.Id)); });
  return listed;
}

}  // namespace

DESCRIBE(CardBackCategoryContainer) {
  type.FIELD(cardsContainer);
}
COMPONENT(CardBackCategoryContainer);

Ref<CardBackView> CardBackCategoryContainer::AddCard(const Ref<CardBackView>& prototype) const {
  return engine::Instantiate(prototype, cardsContainer);
}

DESCRIBE(CardBackPopup) {
  type.From<Popup>().FIELD(cardBackViewTemplet).FIELD(cardBackCategoryContainerTemplet).FIELD(categoryTagTemplet);
  type.FIELD(navigationContainer).FIELD(scrollRect);
}
COMPONENT(CardBackPopup);

Ref<CardBackPopup> CardBackPopup::Open() {
  const auto popup = ui::PopupManager::Instance().Open<CardBackPopup>();
  popup->Init();
  return popup;
}

void CardBackPopup::Init() {
  for (const CardBackSetting& back : ListedBacks()) {
    const Ref<CardBackView> view = SectionOf(back.Category).shelf->AddCard(cardBackViewTemplet);
    view->SetName(base::TextOf(back.Id));
    view->Init(back.Id);
    cardBackViews[back.Id] = view;
  }
  if (!sections.empty()) LightTab(sections.begin()->first);
  Own(scrollRect->Scrolled.Subscribe([this](engine::Vec2) { OnScrolled(); }));
  Listen<&CardBackPopup::OnInspected>(this);
  Listen<&CardBackPopup::OnEquipped>(this);
  TrackCardBackPopup();
  MarkCardBacksAsSeen();
}

void CardBackPopup::OnClosing(bool /*isCloseButtonClicked*/) {
  card_backs::TrackClosing(telemetry::GuiPlace::CardBackPopup);
}

CardBackPopup::Section& CardBackPopup::SectionOf(CardBackCategory category) {
  Section& section = sections[category];
  if (section.shelf) return section;
  section.shelf = engine::Instantiate(cardBackCategoryContainerTemplet, &scrollRect->Content().Owner());
  MarkAllBelow(section.shelf->Owner(), category);

  const Ref<engine::Button> tab = engine::Instantiate(categoryTagTemplet, navigationContainer);
  tab->SetName(base::TextOf(category));
  MarkAllBelow(tab->Owner(), category);
  OnClick(tab, [this, category] { ScrollToCategory(category); });
  section.tab = tab->Get<ui::StateRoot>();
  return section;
}

Ref<CardBackView> CardBackPopup::ViewOf(CardBackType cardBack) const {
  return cardBackViews.contains(cardBack) ? cardBackViews.at(cardBack) : nullptr;
}

Ref<engine::Button> CardBackPopup::CardBack2Button() const {
  const Ref<CardBackView> view = ViewOf(CardBackType::CardBack2);
  return view ? view->Button() : nullptr;
}

void CardBackPopup::SetScrollEnabled(bool isEnabled) {
  scrollRect->SetAxes(isEnabled, false);
}

// Where to scroll, from 0 to 1, for the shelf to start at the left edge of the view. With content
// 3000 wide in a viewport of 1000 the travel is 2000; a shelf at x 1500, 1000 wide with pivot 0.5,
// starts at 1000 and gives 0.5. One that starts beyond the travel is clamped to 1, and content
// that fits gives 0.
float CardBackPopup::ScrollPositionOf(const Section& section) const {
  const float travel = scrollRect->Content().Size().x - scrollRect->Viewport().Size().x;
  if (travel <= 0) return 0;
  const UiTransform& shelf = UiTransform::Of(*section.shelf);
  return engine::Clamp01((shelf.LocalPosition().x - shelf.Size().x * shelf.Pivot().x) / travel);
}

void CardBackPopup::ScrollToCategory(CardBackCategory category) {
  if (!sections.contains(category)) return;
  // An earlier glide or leftover movement would go on changing the position against the new glide.
  glide.Kill();
  scrollRect->StopMovement();
  const auto moveTo = [this](float position) { scrollRect->SetHorizontalPosition(position); };
  glide = engine::Tweens::Value(scrollRect->Position().x, ScrollPositionOf(sections.at(category)), glideSeconds, moveTo)
              .Bind(&scrollRect->Content());
  LightTab(category);
  TrackCardBackPopupScrollNavigation(category);
}

void CardBackPopup::LightTab(CardBackCategory category) const {
  for (const auto& [each, section] : sections) section.tab->SetState(each == category ? "Chosen" : "default");
}

void CardBackPopup::OnScrolled() {
  // The view also reports its first layout.
  if (!glide.IsPlaying() && !scrollRect->IsDragged() && scrollRect->Position().x < 0.001f) return;
  // Tracked once per popup: exchange hands back the old flag and sets it.
  if (!std::exchange(scrollTracked, true)) TrackCardBackPopupScroll();
  // During a glide the tab that ScrollToCategory lit stays lit, instead of those passed on the
  // way. An empty map has no nearest shelf to dereference.
  if (glide.IsPlaying() || sections.empty()) return;
  const auto distance = [this](const auto& entry) {
    return std::abs(ScrollPositionOf(entry.second) - scrollRect->Position().x);
  };
  // With shelves at 0, 0.5 and 1, position 0.3 lights the second. On a tie the earlier category
  // wins.
  LightTab(std::ranges::min_element(sections, {}, distance)->first);
}

void CardBackPopup::OnInspected(const CardBackInspectEvent& event) {
  if (ui::PopupManager::Instance().HasPopupOfType<CardBackInfoPopup>()) return;
  CardBackInfoPopup::Open(event.CardBackType);
}

void CardBackPopup::OnEquipped(const CardBackEquippedEvent& event) {
  Services::CardBacks().Equip(event.CardBackType);
  // Every view is refreshed, since the back equipped until now changes its status as well.
  for (const auto& [cardBack, view] : cardBackViews) view->Init(cardBack);
}

}  // namespace card_backs
