/*
 * Shows players' faces and lets the player pick another one. An icon gets its picture in two ways:
 * for the player from the avatar service's current choice, for anybody else from the
 * PlayerAvatarUpdatedEvent that answers a request. In the popup, a tap on a grid entry goes up to
 * `Choose`, which marks and previews the id but stores nothing. Closing hands the id to the avatar
 * service, whose event then makes the icons of the player draw themselves anew.
 */
#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "features/profile/player_avatar_icon.h"
#include "features/profile/player_avatar_popup.h"
#include "features/profile/player_avatar_service.h"
#include "features/profile/profile_settings.h"
#include "sdk/host/identity_provider.h"
#include "ui/controls/scrollable_list_view.h"
#include "ui/controls/state_root.h"

namespace profile {

DESCRIBE(PlayerAvatarIcon) {
  type.FIELD(face).FIELD(stateRoot).FIELD(isCurrentPlayerIcon);
}
COMPONENT(PlayerAvatarIcon);

void PlayerAvatarIcon::OnCreated() {
  Listen<&PlayerAvatarIcon::OnAvatarUpdated>(this);
  Own(Services::EventBus().Listen<PlayerProfileDataUpdatedEvent>([this] { ShowIfItIsThePlayers(); }));
}

void PlayerAvatarIcon::SetIcon(int32_t id) {
  // While the profile is inactive the face is hidden and iconId keeps its old value. If the
  // service has no picture at all, iconId changes but the face keeps its sprite.
  face->Owner().SetActive(IsProfileActive());
  if (!IsProfileActive()) return;
  iconId = id;
  if (const auto picture = Services::PlayerAvatar().GetPlayerAvatarIcon(id)) face->SetSprite(picture);
}

void PlayerAvatarIcon::SetLook(Look look) {
  // Indexed by the value of Look, so the order must match the enum: Look::Selector is 1 and gives
  // "AvatarSelector".
  constexpr std::array states{"DefaultAvatar", "AvatarSelector", "AvatarTeamMember"};
  stateRoot->SetState(states[static_cast<size_t>(look)]);
}

void PlayerAvatarIcon::RequestedAvatarIcon(int64_t user, Look look) {
  coreUserId = user;
  // Comes before ShowIfItIsThePlayers, which may turn the face on again at once. For others it
  // stays off until their answer arrives, so the face of an earlier user isn't taken for theirs.
  face->Owner().SetActive(false);
  SetLook(look);
  ShowIfItIsThePlayers();
}

void PlayerAvatarIcon::RequestAvatarIcon(int64_t user) {
  RequestedAvatarIcon(user, Look::Default);
  // Sent after coreUserId is set, because OnAvatarUpdated matches the answer by that id.
  Services::PlayerAvatar().RequestPlayersAvatars({user});
}

// The server hears of a new avatar only with the next save that is sent, so for the player the device knows better.
void PlayerAvatarIcon::OnAvatarUpdated(const PlayerAvatarUpdatedEvent& event) {
  if (event.CoreUserId == coreUserId && !IsThePlayers()) SetIcon(event.AvatarId);
}

bool PlayerAvatarIcon::IsThePlayers() const {
  // 0 means that no user was set; without this check such an icon would match an identity that is
  // 0 as well.
  return isCurrentPlayerIcon || (coreUserId != 0 && coreUserId == Services::Identity().GetCoreUserId());
}

void PlayerAvatarIcon::ShowIfItIsThePlayers() {
  if (IsThePlayers()) SetIcon(Services::PlayerAvatar().CurrentPlayerAvatar());
}

class PlayerAvatarIconListEntry final : public ui::ListItemOf<int32_t> {
 public:
  static void Describe(base::Describing<PlayerAvatarIconListEntry>& type);

  void Select(bool isSelected) override { selectedGfx->SetActive(isSelected); }

 private:
  void OnCreated() override {
    OnClick(button, [this] { Owner().Above<PlayerAvatarPopup>()->Choose(Data()); });
  }
  void OnDataChanged() override {
    Owner().SetName("Avatar" + std::to_string(Data()));
    icon->SetIcon(Data());
    icon->SetLook(PlayerAvatarIcon::Look::Selector);
  }

  engine::Ref<PlayerAvatarIcon> icon;
  engine::Ref<engine::SceneObject> selectedGfx;
  engine::Ref<engine::Button> button;
};

DESCRIBE(PlayerAvatarIconListEntry) {
  type.FIELD(icon).FIELD(selectedGfx).FIELD(button);
}
COMPONENT(PlayerAvatarIconListEntry);

DESCRIBE(PlayerAvatarPopup) {
  type.From<Popup>().FIELD(faces).FIELD(preview).FIELD(saveButton);
}
COMPONENT(PlayerAvatarPopup);

engine::Ref<PlayerAvatarPopup> PlayerAvatarPopup::Open(IPlayerAvatarTracking& tracking) {
  const auto settings = ui::PopupSettings::Default().WithAutoCloseOnBackground();
  const auto popup = ui::PopupManager::Instance().Open<PlayerAvatarPopup>(settings);
  // Only the address is kept, so the tracker must outlive the popup.
  popup->tracking = &tracking;
  return popup;
}

void PlayerAvatarPopup::OnOpened() {
  std::vector<int32_t> ids;
  for (const auto& [id, picture] : Services::PlayerAvatar().GetIconsDictionary()) ids.push_back(id);
  faces->SetDataSource(ids);
  SelectIcon(Services::PlayerAvatar().CurrentPlayerAvatar());
  Own(faces->Dragging.Subscribe([this] { OnScrolled(); }));
  Own(faces->Scrolling.Subscribe([this] { OnScrolled(); }));
  CloseOnClick(saveButton);
  tracking->TrackAvatarSelectionScreenOpened();
}

void PlayerAvatarPopup::Choose(int32_t avatarId) {
  SelectIcon(avatarId);
  preview->Get<engine::Animator>()->Play("Pop");
  tracking->TrackAvatarSelectedGUIInteraction(avatarId);
  tracking->TrackAvatarUpdated();
}

void PlayerAvatarPopup::SelectIcon(int32_t avatarId) {
  selectedIconId = avatarId;
  preview->SetIcon(avatarId);
  // Goes through the entries the list gives, not just the tapped one, so that the earlier mark
  // goes out.
  for (const auto& entry : faces->ItemViews<PlayerAvatarIconListEntry>()) entry->Select(entry->Data() == avatarId);
}

void PlayerAvatarPopup::OnScrolled() {
  // Dragging and Scrolling both end here; the exchange returns the old flag, so one popup reports
  // scrolling once.
  if (!std::exchange(scrollTracked, true)) tracking->TrackAvatarSelectionScrolled();
}

void PlayerAvatarPopup::OnClosing(bool /*isCloseButtonClicked*/) {
  IPlayerAvatarService& avatars = Services::PlayerAvatar();
  // Tapping 5 and then the current 3 again stores nothing and publishes no event.
  if (selectedIconId && *selectedIconId != avatars.CurrentPlayerAvatar()) avatars.SetPlayerAvatar(*selectedIconId);
  tracking->TrackAvatarSelectionScreenClosed();
}

}  // namespace profile
