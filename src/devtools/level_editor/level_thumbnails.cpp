/*
 * Registers the level manager's settings, photographs a loaded level and uploads the picture.
 * GenerateAndUploadThumbnail leads: it waits for the scene, has TakeScreenshot gather what the
 * cameras see, and has UploadOf wrap the picture into a request. The picture must be taken before
 * the meta scene is asked for, since that call leaves the level.
 */
#include "devtools/level_editor/level_thumbnails.h"

#include <fmt/core.h>

#include "base/digest.h"
#include "base/type.h"
#include "engine/core/frames.h"
#include "engine/drawing/camera.h"
#include "engine/platform/web_request.h"
#include "engine/raster/bitmap.h"
#include "framework/logging.h"
#include "scenes/scene_manager.h"

namespace devtools {

DESCRIBE(LevelManagerSettings) {
  type.FIELD(BaseURL).FIELD(ProjectId).FIELD(CachedLevelId).FIELD(ZuPublicGatewayUrl).FIELD(ZuPrivateGatewayUrl);
  type.FIELD(DulmarGatewayUrl).FIELD(FerraskURL).FIELD(ZuDefaultOutputGroup).FIELD(MainCollectionId).FIELD(ABTestId);
}
SETTINGS_SECTION(LevelManagerSettings);

namespace {

using engine::Bitmap;

constexpr int thumbnailWidth = 640;
constexpr int thumbnailHeight = 360;

// What all cameras of the screen see, in the middle of a clear square.
Bitmap TakeScreenshot() {
  Bitmap square(thumbnailWidth, thumbnailWidth);
  for (engine::Camera* camera : engine::Camera::All()) {
    // A camera that already draws into a target isn't on the screen. Skipping it also keeps its
    // target from being lost to the reset below.
    if (camera->Target()) continue;
    const auto target = engine::Sprite::Target(thumbnailWidth, thumbnailHeight);
    camera->SetTarget(target);
    camera->RenderOnce();
    camera->SetTarget({});
    // The offset is (640 - 360) / 2 = 140, which leaves 140 clear rows above and below.
    square.Lay(target->Pixels(thumbnailWidth, thumbnailHeight), 0, (thumbnailWidth - thumbnailHeight) / 2);
  }
  return square;
}

engine::WebRequest UploadOf(const Bitmap& picture, const LevelManagerSettings& settings, int32_t levelId) {
  // The same boundary must stand in the header and around the part, and must not occur in the
  // picture's bytes; a fresh GUID makes that practically certain.
  const std::string boundary = base::NewGuid();
  return {.method = "POST",
          .address = fmt::format("{0}/secure/levels/{1}/updateScreenshot?projectId={2}", settings.BaseURL, levelId,
                                 settings.ProjectId),
          .headers = {{"authorization", "Bearer " + settings.authToken},
                      {"Content-Type", "multipart/form-data; boundary=" + boundary}},
          .body = fmt::format("--{0}\r\nContent-Disposition: form-data; name=\"file\"; filename=\"imageName\"\r\n"
                              "Content-Type: image/png\r\n\r\n{1}\r\n--{0}--\r\n",
                              boundary, picture.ToPng()),
          .timeLimitSeconds = 2};
}

}  // namespace

// The settings come by value because the coroutine still needs them after it has been suspended,
// when a referenced object could be gone.
base::Task<> GenerateAndUploadThumbnail(LevelManagerSettings settings, int32_t levelId,
                                        framework::IAsync<> sceneLoading) {
  while (!sceneLoading.IsDone()) co_await engine::Frames::Next();
  // After a failed load no picture is taken, and the meta scene isn't asked for either.
  if (!sceneLoading.IsSuccess()) co_return;
  co_await engine::Frames::Delay(1);
  const engine::WebRequest upload = UploadOf(TakeScreenshot(), settings, levelId);
  // Not awaited, so the upload begins without waiting for the way home to finish.
  scenes::OSceneManager::LoadMetaAsync();
  const engine::WebAnswer answer = co_await upload.Send();
  if (answer.result == engine::WebAnswer::Success) co_return framework::ConsoleLog::Info("Thumbnail upload complete!");
  const char* kind = answer.result == engine::WebAnswer::ProtocolError ? "ProtocolError" : "ConnectionError";
  framework::ConsoleLog::Info(fmt::format("Error During Upload: {0}, Result: {1}", answer.error, kind));
}

}  // namespace devtools
