// What a phone shows by itself and a desktop doesn't have: notifications and the share sheet.

#include "native/modules/native_sharing.h"
#include "native/modules/notifications.h"
#include "stand_ins/sdk/sheets.h"
#include "stand_ins/sdk/subscribers.h"

namespace stand_ins {
namespace {

// There is no push service. The command "token" delivers its argument as a token all the same.
struct NotificationTokenProvider : Module {
  using Api = NotificationTokenProviderApi;
  using enum NotificationTokenProviderPermissionInteractionResult;

  void Start(const Text&) {
    Serve(Api::register_callback, [this](Api::OnToken callback) { return tokenListeners.Add(callback); });
    Serve(Api::register_permission_dialog_callback,
          [this](Api::OnPermission callback) { return permissionListeners.Add(callback); });
    Serve(Api::unregister_callback_handle, [this](int64_t handle) {
      tokenListeners.Remove(handle);
      permissionListeners.Remove(handle);
    });
    Serve(Api::enable_notifications, [this](bool) {
      permissionListeners.Notify(YSTRA_NOTIFICATION_TOKEN_PROVIDER_PERMISSION_INTERACTION_RESULT_GRANTED);
    });
    Serve(Api::is_push_available, [] { return false; });
    Serve(Api::is_push_enabled, [] { return false; });
    AddCommand("token", [this](const std::string& token) {
      tokenListeners.Notify(std::vector<uint8_t>(token.begin(), token.end()));
      return "";
    });
  }

  Subscribers<Api::OnToken> tokenListeners{*this};
  Subscribers<Api::OnPermission> permissionListeners{*this};
};

struct LocalNotification : Module {
  using Api = LocalNotificationApi;

  void Start(const Text&) {
    Serve(Api::schedule_local_notification,
          [this](int32_t seconds, const Text& title, const Text& body, const Text&, const Text&) {
            const Banner banner{.title = Words::Plain(title.value_or("")), .text = Words::Plain(body.value_or(""))};
            planned.emplace(world->NowMs() + int64_t{seconds} * 1000, banner);
            if (!std::exchange(isWatching, true)) Watch();
          });
    Serve(Api::cancel_all_notification, [this] { planned.clear(); });
  }

  // Nothing is stored, so a closed game shows no reminder.
  void Watch() {
    while (!planned.empty() && planned.begin()->first <= world->NowMs()) {
      // Whoever has been away for days wants to read only the last.
      Sheets::Instance().Withdraw(shown);
      shown = Announce(planned.extract(planned.begin()).mapped());
    }
    isWatching = !planned.empty();
    if (isWatching) NextFrame([this] { Watch(); });
  }

  // By the time at which they are due.
  std::multimap<int64_t, Banner> planned;
  int64_t shown = 0;
  bool isWatching = false;
};

// The clipboard is the one app to share to.
struct NativeSharing : Module {
  using Api = NativeSharingApi;
  using enum NativeSharingResultCode;

  void Start() {
    Serve(Api::is_supported, [] { return true; });
    Serve(Api::share_text, [this](const std::string& text, Api::OnResult onResult, const auto& parameters) {
      Share(text, parameters ? parameters->TrackingParams.MessageId.value_or("") : "", onResult);
      return NewHandle();
    });
  }

  void Share(const std::string& text, const std::string& id, Api::OnResult onResult) {
    if (text.empty()) return Answer(onResult, NativeSharingResult{YSTRA_NATIVE_SHARING_RESULT_CODE_TEXT_IS_EMPTY});
    Ask({.icon = "device-icon-share",
         .title = {"Device.Share.Title"},
         .text = Words::Plain(text),
         .buttons = {{"Cancel"}, {.name = "Copy", .copies = text}}},
        [this, id, onResult](const SheetAnswer& answer) {
          if (answer.button == "Copy") TellTheServer(id);
          Answer(onResult, answer.button == "Copy"
                               ? NativeSharingResult{YSTRA_NATIVE_SHARING_RESULT_CODE_OK, "clipboard"}
                               : NativeSharingResult{YSTRA_NATIVE_SHARING_RESULT_CODE_CANCELLED});
        });
  }

  void TellTheServer(const std::string& id) {
    if (world->IsOffline() || !world->session.IsValid()) return;
    world->CallServer("SharingApi.noteShare", "[" + base::JsonValue(id).ToString() + "]");
  }
};

}  // namespace

EXPORT_ANDROID_MODULE(NotificationTokenProvider, notification_token_provider)
EXPORT_ANDROID_MODULE(LocalNotification, local_notification)
EXPORT_ANDROID_MODULE(NativeSharing, native_sharing)

}  // namespace stand_ins
