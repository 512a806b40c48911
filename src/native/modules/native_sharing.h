/*
 * Describes how the game shares a text through the library and hears how that went. `share_text`
 * takes the text, a callback with its user data, and a record of optional extras that embeds the
 * tracking ids. The callback gets a NativeSharingResult, whose code tells success from the kinds
 * of failure.
 */
#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

// The numbers cross the library's boundary as they are, so they must stay in step with it.
ENUM(NativeSharingResultCode, YSTRA_NATIVE_SHARING_RESULT_CODE_OK = 0,
     YSTRA_NATIVE_SHARING_RESULT_CODE_NOT_IMPLEMENTED = 1, YSTRA_NATIVE_SHARING_RESULT_CODE_TEXT_IS_EMPTY = 2,
     YSTRA_NATIVE_SHARING_RESULT_CODE_FILE_PATH_IS_EMPTY = 3, YSTRA_NATIVE_SHARING_RESULT_CODE_FILE_DOES_NOT_EXIST = 4,
     YSTRA_NATIVE_SHARING_RESULT_CODE_FILE_CAN_NOT_BE_READ = 5,
     YSTRA_NATIVE_SHARING_RESULT_CODE_INVALID_IMAGE_EXTENSION = 6,
     YSTRA_NATIVE_SHARING_RESULT_CODE_INVALID_VIDEO_EXTENSION = 7,
     YSTRA_NATIVE_SHARING_RESULT_CODE_CANNOT_CREATE_CACHE_DIRECTORY = 8,
     YSTRA_NATIVE_SHARING_RESULT_CODE_CANNOT_COPY_FILE_INTO_CACHE_DIRECTORY = 9,
     YSTRA_NATIVE_SHARING_RESULT_CODE_CANNOT_OVERRIDE_FILE_IN_CACHE_DIRECTORY = 10,
     YSTRA_NATIVE_SHARING_RESULT_CODE_CANNOT_ACCESS_JVM = 11,
     YSTRA_NATIVE_SHARING_RESULT_CODE_JAVA_CLASS_NOT_INSTANTIATED = 12,
     YSTRA_NATIVE_SHARING_RESULT_CODE_FILE_CAN_NOT_BE_ATTACHED_TO_INTENT = 13,
     YSTRA_NATIVE_SHARING_RESULT_CODE_CANCELLED = 14, YSTRA_NATIVE_SHARING_RESULT_CODE_SHARE_ACTION_IN_PROGRESS = 15,
     YSTRA_NATIVE_SHARING_RESULT_CODE_SYSTEM_ERROR = 16, YSTRA_NATIVE_SHARING_RESULT_CODE_UNKNOWN_ERROR = 17)

struct NativeSharingTrackingParams {
  Text FunnelId;
  Text MessageId;
  NATIVE_RECORD(NativeSharingTrackingParams, FunnelId, MessageId)
};
static_assert(LaidOut<NativeSharingTrackingParams>(16, {0, 8}));

struct NativeSharingOptionalShareTextParams {
  Text Title;
  Text Subject;
  // Embedded, not behind a pointer: its two texts lie directly in the outer record, at 16 and 24.
  // It can't be absent as a whole, but each of its texts can.
  NativeSharingTrackingParams TrackingParams;
  NATIVE_RECORD(NativeSharingOptionalShareTextParams, Title, Subject, TrackingParams)
};
static_assert(LaidOut<NativeSharingOptionalShareTextParams>(32, {0, 8, 16}));

// The package is the app that the player shared to.
struct NativeSharingResult {
  // The default is 0, which is OK, so a record that nobody has filled in reads as a success.
  NativeSharingResultCode ResultCode = {};
  Text PackageName;
  Text AdditionalFailureInfo;
  NATIVE_RECORD(NativeSharingResult, ResultCode, PackageName, AdditionalFailureInfo)
};
// The code takes 4 bytes, and 4 of padding follow, because the pointer of PackageName must start
// at a multiple of 8.
static_assert(LaidOut<NativeSharingResult>(24, {0, 8, 16}));

struct NativeSharingApi : Api<ModuleId::NativeSharing> {
  using OnResult = Callback<NativeSharingResult, UserData>;
  SLOT(0, is_supported, bool());
  // The outcome comes through OnResult; the number returned here is not a NativeSharingResultCode.
  SLOT(1, share_text, int64_t(std::string text, OnResult, UserData, InOut<NativeSharingOptionalShareTextParams>));
};

}  // namespace native
