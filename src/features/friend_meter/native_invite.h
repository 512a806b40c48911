#pragma once
// The plain invitation, after a finished area and in the settings. Nothing is counted or paid for it.

#include "features/friend_meter/friend_o_meter_settings.h"
#include "framework/context/starting_service.h"
#include "framework/events/event_bus.h"
#include "kit/popup.h"

namespace friend_meter {

// Opens the sharing sheet with the message and the link, in the player's language. What isn't translated is left out.
void Share(const NativeInviteData& invite);

struct NativeInviteSettings : virtual base::Object {
  static void Describe(base::Describing<NativeInviteSettings>& type);

  const NativeInviteData& Get() const;

  bool enabled = true;
  NativeInviteData defaultData;
  // For the build of the other store.
  NativeInviteData quillantData;
};

class NativeInviteService final : public framework::StartingService {
 public:
  explicit NativeInviteService(framework::IEventBus& bus) : bus(bus) {}

  // After a busy arrival at home it waits for a later one.
  void ShowNativeInvite();

 private:
  base::Routine Start() override;

  framework::IEventBus& bus;
  base::Subscription finishedAreas;
  base::Task<> invitation;
};

// It stays open after a share.
class NativeInvitePopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<NativeInvitePopup>& type);
  static engine::Ref<NativeInvitePopup> Open();

 private:
  void OnOpened() override;

  engine::Ref<engine::Button> inviteButton;
};

}  // namespace friend_meter

SETTINGS_GETTER(NativeInvite, friend_meter::NativeInviteSettings)
