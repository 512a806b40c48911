/*
 * Offers the plain invitation in a popup, which is queued after a finished area or opened by a
 * button, and hands the text to the device's sharing. Both ways in depend on CanInvite, and the
 * popup's button ends in Share. The friend meter calls Share as well, with texts from its own
 * settings.
 */
#include "features/friend_meter/native_invite.h"

#include "base/text.h"
#include "device/sharing/native_sharing_service.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "features/areas/area_events.h"
#include "framework/context/build_flags.h"
#include "framework/logging.h"
#include "hud/menu/settings_button.h"
#include "kit/flows.h"
#include "ui/localization/localization.h"

namespace friend_meter {
namespace {

const hud::SettingsButton settingsButton("friend_meter/settings_button");

bool CanInvite() {
  return Settings::NativeInvite().enabled && Services::NativeSharing().IsAvailable();
}

// Empty for a blank key, and none for a key without a text.
std::optional<std::string> Translated(const std::string& key) {
  if (base::Trim(key).empty()) return "";
  try {
    std::string text = ui::Localization::Get(key).Value;
    // A text equal to its key is taken as a missing translation. An error thrown by the lookup is
    // logged and ends the same way, so sharing goes on without that text.
    if (text != key) return text;
  } catch (const base::Error&) {
    framework::Log::Error(std::current_exception());
  }
  return {};
}

}  // namespace

void Share(const NativeInviteData& invite) {
  const std::optional<std::string> title = Translated(invite.title);
  const std::optional<std::string> subject = Translated(invite.subject);
  // Title and subject go together: if either key lacks a text, both are sent empty. A blank key
  // yields an empty text and doesn't hold back the other.
  const bool hasHeading = title && subject;
  // Trimming removes the joining space when the message or the link is empty.
  const std::string text(base::Trim(Translated(invite.message).value_or("") + " " + invite.link));
  Services::NativeSharing().ShareText(invite.id, text, hasHeading ? *title : "", hasHeading ? *subject : "");
}

SETTINGS_SECTION(NativeInviteSettings);

DESCRIBE(NativeInviteSettings) {
  type.FIELD(enabled).FIELD(defaultData).FIELD(quillantData);
}

const NativeInviteData& NativeInviteSettings::Get() const {
  return framework::BuildFlags::IsQuillant ? quillantData : defaultData;
}

base::Routine NativeInviteService::Start() {
  finishedAreas = bus.Listen<areas::AreaCompletedAnimationDoneEvent>([this] { ShowNativeInvite(); });
  co_return;
}

void NativeInviteService::ShowNativeInvite() {
  // While an earlier invitation is not done, another finished area doesn't queue a second one.
  if (!CanInvite() || !invitation.IsDone()) return;
  invitation =
      kit::QueueAtHome("NativeInvite", [] { return std::make_shared<kit::PopupFlow>(NativeInvitePopup::Open); });
}

DESCRIBE(NativeInvitePopup) {
  type.From<Popup>().FIELD(inviteButton);
}
COMPONENT(NativeInvitePopup);

engine::Ref<NativeInvitePopup> NativeInvitePopup::Open() {
  return ui::PopupManager::Instance().Open<NativeInvitePopup>(ui::PopupSettings::Default().WithAutoCloseOnBackground());
}

void NativeInvitePopup::OnOpened() {
  OnClick(inviteButton, [] { Share(Settings::NativeInvite().Get()); });
}

class NativeInviteButtonController final : public ui::UiControl {
  void OnCreated() override {
    OnClick(Get<engine::Button>(), [] { NativeInvitePopup::Open(); });
  }
  // Decided once at the start, so a later change in CanInvite doesn't show or hide the button by
  // itself.
  void OnStarted() override { Owner().SetActive(CanInvite()); }
};
COMPONENT(NativeInviteButtonController);

}  // namespace friend_meter
