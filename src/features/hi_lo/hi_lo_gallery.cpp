/*
 * Scripted visits that bring hi-lo to its start popup, a row in play, its info and a tier reward,
 * so that each can be looked at.
 */
#include "engine/testing/gallery.h"
#include "features/hi_lo/hi_lo_popups.h"
#include "features/hi_lo/testing/guesser.h"
#include "ui/localization/localization.h"

namespace hi_lo {
namespace {

using Visitor = Guesser<app::ScriptedPlayer>;

GALLERY(Visitor, hi_lo_start) {
  Arrive();
  WaitForPopup<VuDaZuzuroStartPopupController>();
}

GALLERY(Visitor, hi_lo_play) {
  Enter();
  GuessRight();
  GuessRight();
  WaitForTheRow();
}

GALLERY(Visitor, hi_lo_info) {
  Enter();
  Tap("InfoButton");
}

GALLERY(Visitor, hi_lo_tier) {
  Enter();
  // Three right guesses lead to the reward text awaited below.
  for (int guess = 0; guess < 3; ++guess) GuessRight();
  WaitToSee(std::string(ui::Localization::Get("General.RewardsPopup.TapToCollect")));
}

}  // namespace
}  // namespace hi_lo
