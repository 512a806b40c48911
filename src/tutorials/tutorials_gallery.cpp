/*
 * Brings the game to the moments at which lessons and teasers are to be seen, one gallery entry
 * for each. An entry starts in a level or at home with chosen lessons open, then plays or taps
 * until the wanted hint is up. Attend does this for hints that come from playing as taught.
 */
#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"

namespace tutorials {
namespace {

struct Pupil : app::ScriptedPlayer {
  // Plays as taught until that many hints have been followed, and the next is shown.
  void Attend(int32_t level, int hints = 0) {
    StartInLevel(level, {.lessons = {app::all}});
    // With hints at 1, the first hint seen lowers it to 0 and is followed by a move, and play goes
    // on until a hint shows again. With 0 the loop stops at the first.
    while (!SeesAHint() || hints > 0) {
      if (SeesAHint()) --hints;
      PlayAMove();
      Step(2);
    }
  }
};

GALLERY(Pupil, lesson_first_card) {
  StartInLevel(1, {.lessons = {app::all}});
  Await("the hint", SeesAHint);
}

GALLERY(Pupil, lesson_streak) {
  Attend(5);
}

GALLERY(Pupil, lesson_wildcard) {
  Attend(7);
}

GALLERY(Pupil, lesson_hold) {
  Attend(10, 1);
}

GALLERY(Pupil, lesson_two_kings) {
  Attend(10, 3);
}

GALLERY(Pupil, lesson_answers_a_locked_tap) {
  Attend(10, 7);
  PlayAMove();
  TapCard(Rules().StockPile().TopCard());
  Await("the answer", SeesAHint);
  Run(3);
}

GALLERY(Pupil, lesson_two_ranks) {
  Attend(12, 1);
}

GALLERY(Pupil, lesson_reminder) {
  Attend(13);
}

GALLERY(Pupil, lesson_color_streak) {
  StartInLevel(6, {.lessons = {app::all}});
  while (!RunUntil(SeesAHint, 1)) PlayAMove();
  Run(1.5f);
}

GALLERY(Pupil, lesson_gate_sign) {
  Attend(91, 1);
}

GALLERY(Pupil, lesson_free_cards) {
  StartInLevel(7, {.lessons = {"EgpTutorial"}});
  while (!Rules().StockPile().IsEmpty()) Draw();
  while (!RunUntil(SeesAHint, 1)) PlayAMove();
}

GALLERY(Pupil, lesson_bomb) {
  Attend(71);
}

GALLERY(Pupil, lesson_gate) {
  Attend(91);
}

GALLERY(Pupil, lesson_shifter) {
  Attend(94, 1);
}

GALLERY(Pupil, lesson_entry_fee) {
  StartAtHome(3, {.lessons = {app::all}, .coins = 5'400});
  Tap("Play/PlayButton");
}

GALLERY(Pupil, lesson_color_bomb) {
  StartAtHome(26, {.lessons = {"ColorBombIntroTutorial"}});
  Tap("Play/PlayButton");
}

GALLERY(Pupil, foreshadowing) {
  StartAtHome(18);
}

}  // namespace
}  // namespace tutorials
