/*
 * Shows card backs on the screen: picture, state, texts and progress. CardBackView::Init sets the
 * first two and then calls MarkAllBelow, which hands the back to the nodes below through their
 * marks. Texts and bars hold no back of their own; each reads the mark on its own node and asks
 * the service anew at every refresh. A press leaves as a CardBackInspectEvent. The season
 * functions stand apart and find a picture for the part in a list of rewards.
 */
#include "features/card_backs/card_back_view.h"

#include <fmt/core.h>

#include <algorithm>
#include <map>

#include "contracts/economy/item_kinds.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/slider.h"
#include "engine_support/resources/required_resource.h"
#include "framework/logging.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/share_format.h"
#include "ui/items/item_icons.h"

namespace card_backs {
namespace {

using engine::Ref;
using engine::Sprite;
using engine::Which;
using framework::Log;
using rules::InventoryItem;
using ui::Localization;

const std::map<LocKey, std::string_view> plainTexts{
    {LocKey::CardBackTitle, "Meta.CardBacks.Title"},
    {LocKey::MetaIcon, "Meta.CardBacks.Icon"},
    {LocKey::CardBackPopupEquip, "Meta.CardBacks.Equip"},
    {LocKey::CardBackPopupEquipped, "Meta.CardBacks.Equipped"},
    {LocKey::CardBackPopupLocked, "Meta.CardBacks.Locked"},
    {LocKey::RewardPopupNewPartTitle, "Meta.CardBacks.RewardPopup.NewPart.Title"},
    {LocKey::RewardPopupNewPartSubTitle, "Meta.CardBacks.RewardPopup.NewPart.Subtitle"},
    {LocKey::RewardPopupNewCardBackTitle, "Meta.CardBacks.RewardPopup.NewDeck.Title"},
    {LocKey::RewardPopupNewCardBackSubTitle, "Meta.CardBacks.RewardPopup.NewDeck.Subtitle"},
    {LocKey::CardBackPopupCategoryRegular, "Meta.CardBacks.Sections.Regular"},
    {LocKey::CardBackPopupCategorySeasonal, "Meta.CardBacks.Sections.Seasonal"},
    {LocKey::CardBackPopupCategoryClassic, "Meta.CardBacks.Sections.Classic"},
    {LocKey::InfoComingSoon, "Meta.CardBacks.CardBackClassic02.Hint"},
};

// Pointers to members, so that one lookup in TextOn can read whichever text the key asks for. A
// key found neither here nor in plainTexts, other than CardBackCategory, is taken for a progress
// text.
const std::map<LocKey, std::string CardBackSetting::*> textsOfASetting{
    {LocKey::CardBackInfoTitle, &CardBackSetting::locTitle},
    {LocKey::CardBackInfoDescription, &CardBackSetting::locDescription},
    {LocKey::CardBackInfoHint, &CardBackSetting::locHint},
};

std::string ProgressText(LocKey key, CardBackType cardBack) {
  const int64_t collected = Services::CardBacks().CardBackPartsCollected(cardBack);
  const int64_t needed = Services::CardBacks().PartsNeeded(cardBack);
  if (key == LocKey::CardBackPartProgress) return ui::FormatProgress(collected, needed);
  // For 2 parts out of 5, parameter 0 is 2 and parameter 1 is 5.
  return Localization::Get("Meta.CardBacks.Parts").WithParameter("0", collected).WithParameter("1", needed);
}

// None where the node lacks the mark that the text needs.
std::optional<std::string> TextOn(const engine::SceneObject& node, LocKey key) {
  // Fixed texts come first because they need no mark on the node.
  if (plainTexts.contains(key)) return Localization::Get(plainTexts.at(key));
  if (key == LocKey::CardBackCategory) {
    const auto mark = node.Get<CardBackCategoryComponent>();
    if (!mark) return {};
    // The name of the enumerator is part of the key: Seasonal gives
    // Meta.CardBacks.Sections.Seasonal. Renaming a category breaks its text unless the
    // localization key follows.
    return Localization::Get("Meta.CardBacks.Sections." + base::TextOf(mark->CardBackCategory));
  }
  const auto mark = node.Get<CardBackTypeComponent>();
  // A progress text answers even without a mark, with n/a, while the texts of a setting answer
  // none.
  if (!textsOfASetting.contains(key)) return mark ? ProgressText(key, mark->CardBackType) : "n/a";
  const CardBackSetting* setting = mark ? Settings::CardBackSettings().CardBackSetting(mark->CardBackType) : nullptr;
  if (!setting) return {};
  const std::string& textKey = setting->*textsOfASetting.at(key);
  // An empty string blanks the label. None would leave the old text standing, since Refresh then
  // sets nothing.
  return textKey.empty() ? std::string() : std::string(Localization::Get(textKey));
}

void RefreshTexts(const engine::SceneObject& root) {
  for (const auto& text : root.Below<CardBackLocalization>(Which::All)) text->Refresh();
}

std::string PicturePathOf(CardBackType type) {
  const CardBackSetting* setting = Settings::CardBackSettings().CardBackSetting(type);
  // A type without a setting gets one fixed picture, so callers need not check first.
  return setting ? setting->Asset.Path() : "card-back-peppermint";
}

}  // namespace

Ref<Sprite> PictureOf(CardBackType type) {
  return engine_support::Resource<Sprite>(PicturePathOf(type));
}

// Takes the first part in the list and ignores later ones. The log line is written even if there
// is none, and part is then the end iterator, which must not be read; hence the two checks inside
// it.
std::optional<InventoryItem> GetCardBackPart(const std::vector<InventoryItem>& premiumRewards) {
  const auto part = std::ranges::find_if(premiumRewards, economy::IsCardBackPart, &InventoryItem::Type);
  const bool isFound = part != premiumRewards.end();
  Log::Info(fmt::format("[CARD_BACK.GetCardBackPart] cardBackPart: {}, amount: {}",
                        isFound ? base::TextOf(part->Type) : "", isFound ? part->Amount : 0));
  return isFound ? std::optional(*part) : std::nullopt;
}

// Gives the picture of the whole back, as the part is looked up in the settings just like a back.
// Without a part, or with an amount below 1, the reference is empty, and callers have to expect
// that.
Ref<Sprite> GetSeasonCardBackSprite(const std::vector<InventoryItem>& premiumRewards) {
  const std::optional<InventoryItem> part = GetCardBackPart(premiumRewards);
  if (!part || part->Amount < 1) return {};
  const std::string path = PicturePathOf(part->Type);
  const Ref<Sprite> sprite = engine_support::Resource<Sprite>(path);
  Log::Info(fmt::format("[CARD_BACK.GetSeasonCardBackSprite] cardBackType: {}, cardBackPath: {}, sprite: {}",
                        base::TextOf(part->Type), path, sprite->Name()));
  return sprite;
}

// Searches as GetSeasonCardBackSprite does, but gives the icon of the part itself.
Ref<Sprite> GetSeasonCardBackPartSprite(const std::vector<InventoryItem>& premiumRewards) {
  const std::optional<InventoryItem> part = GetCardBackPart(premiumRewards);
  if (!part || part->Amount < 1) return {};
  const std::string path = ui::GetIconPath(part->Type).Path();
  const Ref<Sprite> sprite = engine_support::Resource<Sprite>(path);
  Log::Info(
      fmt::format("[CARD_BACK.GetSeasonCardBackPartSprite] cardBackTypePath: {}, sprite: {}", path, sprite->Name()));
  return sprite;
}

COMPONENT(CardBackTypeComponent);
COMPONENT(CardBackCategoryComponent);

void MarkAllBelow(const engine::SceneObject& root, CardBackType cardBack) {
  // The marks are written before anything refreshes; in the other order the bars and texts would
  // show the previous back.
  for (const auto& mark : root.Below<CardBackTypeComponent>(Which::All)) mark->CardBackType = cardBack;
  for (const auto& bar : root.Below<CardBackProgressBar>(Which::All)) bar->Refresh();
  RefreshTexts(root);
}

void MarkAllBelow(const engine::SceneObject& root, CardBackCategory category) {
  // Bars are left out, as they depend on the back and not on its category.
  for (const auto& mark : root.Below<CardBackCategoryComponent>(Which::All)) mark->CardBackCategory = category;
  RefreshTexts(root);
}

DESCRIBE(CardBackLocalization) {
  type.From<ui::Localized>().FIELD(cardBackKey);
}
COMPONENT(CardBackLocalization);

LocKey CardBackLocalization::CardBackKey() const {
  // The key is kept as text and parsed on each call. An unknown name is logged and shown as the
  // title, so it gives a wrong text and not a failure; OnCheck lists the same case as a problem.
  if (const std::optional<LocKey> key = base::Parse<LocKey>(cardBackKey)) return *key;
  Log::Warning("No key '" + cardBackKey + "' in card back localization enum.");
  return LocKey::CardBackTitle;
}

void CardBackLocalization::SetCardBackKey(LocKey key) {
  cardBackKey = base::TextOf(key);
  Refresh();
}

void CardBackLocalization::Refresh() {
  if (const std::optional<std::string> text = TextOn(Owner(), CardBackKey())) SetText(*text);
}

void CardBackLocalization::OnCheck(engine::Problems& problems) const {
  ui::Localized::OnCheck(problems);
  if (!base::Parse<LocKey>(cardBackKey)) problems.push_back("Card backs have no text " + cardBackKey + ".");
}

DESCRIBE(CardBackProgressBar) {
  type.FIELD(bar);
}
COMPONENT(CardBackProgressBar);

void CardBackProgressBar::Refresh() {
  const auto mark = Get<CardBackTypeComponent>();
  if (!mark) return;
  if (!Services::CardBacks().ComesInParts(mark->CardBackType)) Owner().SetActive(false);
  // Both counts become floating-point before the division, which in whole numbers would give 0 for
  // 2 out of 5 and not 0.4.
  const auto collected = static_cast<float>(Services::CardBacks().CardBackPartsCollected(mark->CardBackType));
  const auto needed = static_cast<float>(Services::CardBacks().PartsNeeded(mark->CardBackType));
  // Nothing is needed for a back without parts or without a setting. The bar then keeps its share,
  // which avoids a division by zero.
  if (needed > 0) bar->SetShare(collected / needed);
}

DESCRIBE(CardBackIcon) {
  type.FIELD(image);
}
COMPONENT(CardBackIcon);

void CardBackIcon::Init(CardBackType cardBack) {
  // PictureOf would give an unknown back the fixed fallback picture; the check leaves the image as
  // it is.
  if (Settings::CardBackSettings().HasSetting(cardBack)) image->SetSprite(PictureOf(cardBack));
}

DESCRIBE(CardBackView) {
  type.FIELD(root).FIELD(cardBackImage).FIELD(cardBackImage2).FIELD(button);
}
COMPONENT(CardBackView);

void CardBackView::OnCreated() {
  // Reads the back at the moment of the press, so one handler serves whatever back the view is
  // given later.
  OnClick(button, [this] { Services::EventBus().Publish(CardBackInspectEvent{shown}); });
}

void CardBackView::Init(CardBackType cardBack, Options options) {
  SetCardBack(cardBack);
  if (button) button->SetInteractable(options.buttonInteractable);
  // With showAsUnlocked the real status is not asked, so a locked or an equipped back appears as
  // Unlocked too. Texts and bars still tell the real number of parts.
  SetState(options.showAsUnlocked ? CardBackStatus::Unlocked : Services::CardBacks().Status(cardBack));
  MarkAllBelow(Owner(), cardBack);
}

void CardBackView::SetCardBack(CardBackType cardBack) {
  shown = cardBack;
  cardBackImage->SetSprite(PictureOf(cardBack));
  // The second picture is optional, and so is the button in Init; the first picture has to be
  // there.
  if (cardBackImage2) cardBackImage2->SetSprite(PictureOf(cardBack));
}

void CardBackView::SetState(CardBackStatus status) {
  // The state is chosen by the name of the status, so the root needs states called Locked,
  // Unlocked, InProgress and Equipped, and a renamed enumerator would no longer find its own.
  root->SetState(base::TextOf(status));
}

Ref<engine::Button> CardBackView::Button() const {
  return button;
}

}  // namespace card_backs
