/*
 * Describes the Braze promotions module: its two configurations, the placements the game triggers
 * and the events it hears back. Metadata travels in both directions as a list of keys with typed
 * values, passed to `trigger_placement` and received by the listener. The funnel id that
 * `trigger_placement` answers links a later event to its placement. A subscription lasts under a
 * handle, which `unsubscribe_listener` takes.
 */
#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

// NONE is the last number here, not 0. A zeroed event therefore reads as MUTE_SOUND, unlike the
// orientation below, where 0 is NONE.
ENUM(PromotionsBrazeEvent, YSTRA_PROMOTIONS_BRAZE_EVENT_MUTE_SOUND = 0, YSTRA_PROMOTIONS_BRAZE_EVENT_UNMUTE_SOUND = 1,
     YSTRA_PROMOTIONS_BRAZE_EVENT_PROMOTION_SHOWN = 2, YSTRA_PROMOTIONS_BRAZE_EVENT_PROMOTION_CLICKED = 3,
     YSTRA_PROMOTIONS_BRAZE_EVENT_PROMOTION_CLOSED = 4, YSTRA_PROMOTIONS_BRAZE_EVENT_PROMOTION_NONE = 5)
ENUM(PromotionsBrazeIgpOrientation, YSTRA_PROMOTIONS_BRAZE_IGP_ORIENTATION_NONE = 0,
     YSTRA_PROMOTIONS_BRAZE_IGP_ORIENTATION_PORTRAIT = 1, YSTRA_PROMOTIONS_BRAZE_IGP_ORIENTATION_LANDSCAPE = 2)
ENUM(PromotionsBrazeTypedParamType, YSTRA_PROMOTIONS_BRAZE_TYPED_PARAM_STRING = 0,
     YSTRA_PROMOTIONS_BRAZE_TYPED_PARAM_LONG = 1, YSTRA_PROMOTIONS_BRAZE_TYPED_PARAM_DOUBLE = 2,
     YSTRA_PROMOTIONS_BRAZE_TYPED_PARAM_BOOL = 3)
ENUM(PromotionsBrazePlacement, YSTRA_PROMOTIONS_BRAZE_PLACEMENT_FORWARD_TO_MENU = 0,
     YSTRA_PROMOTIONS_BRAZE_PLACEMENT_BACK_TO_MENU = 1, YSTRA_PROMOTIONS_BRAZE_PLACEMENT_FORWARD_TO_MAP = 2,
     YSTRA_PROMOTIONS_BRAZE_PLACEMENT_BACK_TO_MAP = 3, YSTRA_PROMOTIONS_BRAZE_PLACEMENT_PRE_LEVEL = 4,
     YSTRA_PROMOTIONS_BRAZE_PLACEMENT_POST_LEVEL = 5, YSTRA_PROMOTIONS_BRAZE_PLACEMENT_ENTER_FEATURE = 6,
     YSTRA_PROMOTIONS_BRAZE_PLACEMENT_EXPERIMENTAL_1 = 7, YSTRA_PROMOTIONS_BRAZE_PLACEMENT_EXPERIMENTAL_2 = 8,
     YSTRA_PROMOTIONS_BRAZE_PLACEMENT_IAM_PROMOTION = 9)

struct PromotionsBrazeAndroidConfig {
  Text FirebaseSenderId;
  uint32_t NotificationAccentColor = 0;
  Text NotificationSmallIconDrawable;
  Text NotificationBigIconDrawable;
  bool EnableHtmlPushNotifications = false;
  NATIVE_RECORD(PromotionsBrazeAndroidConfig, FirebaseSenderId, NotificationAccentColor, NotificationSmallIconDrawable,
                NotificationBigIconDrawable, EnableHtmlPushNotifications)
};
// The colour ends at 12, so 4 bytes of padding bring the next pointer to 16. The flag ends at 33,
// and the size rounds up to 40.
static_assert(LaidOut<PromotionsBrazeAndroidConfig>(40, {0, 8, 16, 24, 32}));

struct PromotionsBrazeConfig {
  // One byte wide, so it holds 0 to 255; a larger number wraps when it is converted.
  uint8_t MinIgpTriggerInterval = 0;
  int32_t SessionTimeoutDuration = 0;
  // The default, 0, is NONE, so no orientation is forced unless one is set.
  PromotionsBrazeIgpOrientation ForcedIgpOrientation = {};
  bool EnableAnimation = false;
  int64_t TriggerResponseTimeout = 0;
  bool DebugLogsEnabled = false;
  bool ForegroundPushAllowed = false;
  bool EnableHtmlErrorMonitor = false;
  bool EnableHtmlBridge = false;
  NATIVE_RECORD(PromotionsBrazeConfig, MinIgpTriggerInterval, SessionTimeoutDuration, ForcedIgpOrientation,
                EnableAnimation, TriggerResponseTimeout, DebugLogsEnabled, ForegroundPushAllowed,
                EnableHtmlErrorMonitor, EnableHtmlBridge)
};
// The byte at 0 is followed by 3 of padding, as the next field aligns to 4. EnableAnimation ends
// at 13, which moves the 8-byte timeout to 16. The four flags fill 24 to 27, and the end, 28,
// rounds up to 32.
static_assert(LaidOut<PromotionsBrazeConfig>(32, {0, 4, 8, 12, 16, 24, 25, 26, 27}));

// The type says which of the four holds the value.
struct PromotionsBrazeTypedValue {
  // The default is STRING with an absent text, since STRING is 0.
  PromotionsBrazeTypedParamType Type = {};
  // These four lie side by side and don't share room as in a union. Equality and hash count them
  // all, so a leftover in a member that the type doesn't select makes two values differ.
  Text S;
  int64_t L = 0;
  double D = 0;
  bool B = false;
  NATIVE_RECORD(PromotionsBrazeTypedValue, Type, S, L, D, B)
};
static_assert(LaidOut<PromotionsBrazeTypedValue>(40, {0, 8, 16, 24, 32}));

struct PromotionsBrazeMetadataKeyvalue {
  Text Key;
  // Embedded, so its 40 bytes follow the key's pointer directly: 8 + 40 = 48.
  PromotionsBrazeTypedValue Value;
  NATIVE_RECORD(PromotionsBrazeMetadataKeyvalue, Key, Value)
};
static_assert(LaidOut<PromotionsBrazeMetadataKeyvalue>(48, {0, 8}));

struct PromotionsBrazeMetadata {
  std::vector<PromotionsBrazeMetadataKeyvalue> Keyvalues;
  NATIVE_RECORD(PromotionsBrazeMetadata, Keyvalues)
};
// A list is a pointer and a 32-bit count, 8 + 4 = 12 bytes, which rounds up to 16 however many
// elements it has.
static_assert(LaidOut<PromotionsBrazeMetadata>(16, {0}));

// Takes, between its two configurations, the app's version, the API key and the endpoint.
struct PromotionsBrazeApi
    : Api<ModuleId::PromotionsBraze, PromotionsBrazeAndroidConfig, Text, Text, Text, PromotionsBrazeConfig> {
  // The text is the funnel id that `trigger_placement` answered.
  using OnEvent = Callback<UserData, PromotionsBrazeEvent, Text, std::optional<PromotionsBrazeMetadata>>;
  SLOT(0, enable, void());
  SLOT(1, disable, void());
  SLOT(2, is_enabled, bool());
  // The answer is a Text, so a caller must expect it to be absent.
  SLOT(3, trigger_placement, Text(PromotionsBrazePlacement, InOut<PromotionsBrazeMetadata>));
  // OnEvent gets its user data as the first argument, though this slot takes it last. A handler
  // written in the order of the other modules' callbacks won't match.
  SLOT(4, subscribe_listener, int64_t(OnEvent, UserData));
  SLOT(5, unsubscribe_listener, void(int64_t handle));
};

}  // namespace native
