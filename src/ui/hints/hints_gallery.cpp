/*
 * Fills one gallery scene with three text hints that differ in place, confirm mark and look.
 */
#include "engine/core/routines.h"
#include "engine/testing/gallery.h"
#include "ui/hints/text_hint.h"
#include "ui/localization/localization.h"
#include "ui/testing/ui_world.h"

namespace ui {
namespace {

// The routine runs with no other wait beside it to end it, so the hint stays up.
void ShowHint(std::string_view key, TextHint::ScreenPos place, bool showConfirm, bool useReskin) {
  engine::StartRoutine(ShowTutorialTextAndWaitCoroutine(Localization::Get(key), place, showConfirm, useReskin));
}

GALLERY(UiWorld, text_hints) {
  using enum TextHintScreenPos;
  ShowTown();
  // The three boxes are centred 2000, 1200 and 400 units from the right, so 800 apart.
  ShowHint("General.NoInternet.Description", Left, true, false);
  ShowHint("Meta.ClaimPopup.Description", Bottom, false, false);
  ShowHint("Meta.CompensationPopup.Description", Right, true, true);
}

}  // namespace
}  // namespace ui
