/*
 * Notices refused writes, repeats them until they succeed, and keeps the player from starting
 * something while the disk is full. Tick polls three sources of refusal and calls TryAgain at
 * intervals, while HasRoomToBegin does so at once when asked. Both lead to the same popup through
 * Tell. When nothing is refused any more, TryAgain publishes DiskHasRoomEvent and lets the next
 * full disk be told anew.
 */
#include "device/full_disk_service.h"

#include "contracts/services.h"
#include "engine/core/time.h"
#include "engine/platform/preferences.h"
#include "engine_support/highlights/lesson_behind.h"
#include "framework/persistence/disk_reserve.h"
#include "framework/persistence/save_together.h"
#include "scenes/connecting_screen_controller.h"
#include "scenes/scene_manager.h"
#include "ui/localization/localization.h"
#include "ui/popups/generic_popups.h"
#include "ui/popups/unasked.h"

namespace device {
namespace {

using framework::DiskReserve;
using framework::SaveSteps;
using ui::Localization;

constexpr float secondsBetweenAttempts = 1;

bool IsAnythingRefused() {
  return DiskReserve::IsDiskFull() || !SaveSteps::IsAllOnTheDisk() || engine::Preferences::IsAnyRefused();
}

// The start of a scene closes all popups.
bool IsBetweenScenes() {
  return scenes::OSceneManager::IsLoadingSceneInProgress() || scenes::ConnectingScreenController::Instance()->IsShown();
}

}  // namespace

bool HasRoomToBegin() {
  auto* service = Services::TryGetService<FullDiskService>();
  return !service || service->HasRoomToBegin();
}

bool FullDiskService::HasRoomToBegin() {
  if (IsAnythingRefused()) TryAgain();
  if (!DiskReserve::IsDiskFull()) return true;
  // Tells even a player who has already closed the popup, since isTold holds back Tick alone.
  Tell();
  return false;
}

void FullDiskService::Tick() {
  if (!IsAnythingRefused()) return;
  // Waits out scene changes, as a popup shown then would be closed with the others. One closed by
  // a scene leaves isTold false, so it can come back.
  if (DiskReserve::IsDiskFull() && !isTold && !IsBetweenScenes()) Tell();
  if (engine::Time::RealNow() >= nextAttempt) TryAgain();
}

void FullDiskService::TryAgain() {
  // Set first, so an attempt from HasRoomToBegin also puts off the next one in Tick.
  nextAttempt = engine::Time::RealNow() + secondsBetweenAttempts;
  SaveSteps::TryAgain();
  engine::Preferences::TryAgain();
  if (DiskReserve::IsDiskFull()) DiskReserve::TryToTakeBack();
  if (IsAnythingRefused()) return;
  isTold = false;
  bus.PublishToAll(DiskHasRoomEvent{});
}

void FullDiskService::Tell() {
  if (popup) return;
  const auto close = [this] {
    isTold = true;
    popup->Close();
  };
  popup = ui::ShowGenericButtonPopup(Localization::Get("General.DiskFull.Title"),
                                     Localization::Get("General.DiskFull.Message"),
                                     Localization::Get("General.Button.Ok"), close, /*enableCloseButton=*/false);
  ui::MarkAsUnasked(popup->Owner());
  engine_support::HideTheLessonBehind(popup->Owner());
}

}  // namespace device
