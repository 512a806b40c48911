/*
 * Labels and small views that mostly fill themselves from services or settings. The FactLabel
 * family fetches its fact in OnStarted and passes it to Show, which sets text and tint together.
 * CoreUserIdMetaLabel and NoInternetView can also follow later changes through a subscription; the
 * other fact labels read their source once.
 */
#include "ui/widgets/labels.h"

#include "contracts/player_data/localization_settings.h"
#include "engine/core/registry.h"
#include "engine/platform/app.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "framework/context/global_context.h"
#include "sdk/host/device_info_service.h"
#include "sdk/host/identity_provider.h"
#include "ui/localization/localization.h"
#include "ui/localization/localization_service.h"

namespace ui {

COMPONENT(LabelControl);
COMPONENT(AppVersionLabel);
COMPONENT(CoreUserIdMetaLabel);
COMPONENT(LanguageLabel);
COMPONENT(TextAssetOverrideView);
COMPONENT(AvatarView);
COMPONENT(NoInternetView);

void LabelControl::Describe(base::Describing<LabelControl>& type) {
  type.FIELD(label);
}

const std::string& LabelControl::Text() const {
  return label->Text();
}

void LabelControl::SetText(std::string_view text) {
  label->SetText(text);
}

void FactLabel::Describe(base::Describing<FactLabel>& type) {
  type.FIELD(label).FIELD(color);
}

void FactLabel::Show(std::string_view text) {
  label->SetText(text);
  label->SetTint(color);
}

void AppVersionLabel::OnStarted() {
  Show(Localization::Get("General.Settings.ClientVersion").WithParameter("clientVersion", engine::App::Version()));
}

void CoreUserIdMetaLabel::OnStarted() {
  sdk::IIdentityProvider& identity = Services::Identity();
  ShowId(identity.GetCoreUserId());
  // The id known so far is shown first, and a login is awaited only if it is still to come. Own
  // keeps the subscription with this component.
  if (!identity.IsLoggedIn()) Own(identity.OnLoggedIn.Subscribe(base::Bind<&CoreUserIdMetaLabel::ShowId>(this)));
}

void CoreUserIdMetaLabel::ShowId(int64_t coreUserId) {
  Show(coreUserId == 0 ? "?" : std::to_string(coreUserId));
}

void LanguageLabel::OnStarted() {
  // Outside development builds this hides the whole node, not just the words.
  Owner().SetActive(framework::GlobalContext::IsDevelopmentBuild);
  const auto& service = Services::GetService<LocalizationService>();
  Show(service.UserPreferredLocale() + " ⇨ " + service.SelectedLocale());
}

void TextAssetOverrideView::Describe(base::Describing<TextAssetOverrideView>& type) {
  // From brings in the base's label and color, so a template can set them here as well.
  type.From<FactLabel>().FIELD(assetKey);
}

void TextAssetOverrideView::OnStarted() {
  const auto& overrides = Settings::TextAssetsOverride();
  // Without an override neither text nor tint is touched, and the template's own stay.
  if (overrides.ContainsAsset(assetKey)) Show(overrides.Asset(assetKey));
}

void AvatarView::Describe(base::Describing<AvatarView>& type) {
  type.FIELD(button);
}

// Hands out the button's own signal, so nothing has to be forwarded.
base::Signal<>& AvatarView::Clicked() const {
  return button->Clicked;
}

void NoInternetView::Describe(base::Describing<NoInternetView>& type) {
  type.FIELD(withInternetObjects).FIELD(noInternetObjects);
}

void NoInternetView::OnEnabled() {
  // OnDisabled drops the subscription, so changes are missed while disabled. Reading the service
  // on each enabling makes up for that, and events take over from there.
  Show(Services::DeviceInfoService().GetHasInternetAccess());
  changes = Services::EventBus().Listen<sdk::InternetAccessChanged>(
      [this](const sdk::InternetAccessChanged& event) { Show(event.HasInternetAccess); });
}

void NoInternetView::Show(bool hasInternetAccess) const {
  for (const auto& object : withInternetObjects) object->SetActive(hasInternetAccess);
  for (const auto& object : noInternetObjects) object->SetActive(!hasInternetAccess);
}

}  // namespace ui
