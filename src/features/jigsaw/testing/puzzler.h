#pragma once

#include "app/testing/scripted_player.h"
#include "features/jigsaw/jigsaw_popups.h"

namespace jigsaw {

// The second of an occurrence's five days.
inline const base::DateTime puzzleDay = base::DateTime::Utc(2026, 1, 8, 12);

inline std::string NameOfPiece(int32_t piece) {
  return "Piece" + std::to_string(piece);
}

template <class Player>
class Puzzler : public Player {
 public:
  static ZuradiZorodModel& Jigsaw() {
    Player::Await("the jigsaw", [] { return ZuradiZorodModel::CurrentModel() != nullptr; });
    return *ZuradiZorodModel::CurrentModel();
  }

  // The free gift comes by itself.
  void Arrive(std::vector<std::string> lessons = {}) {
    this->StartAtHome(49,
                      {.features = {"jigsaw"}, .activities = {"ZuradiZorod"}, .lessons = lessons, .date = puzzleDay});
    Player::template WaitForPopup<ZuradiZorodEventBeginsPopup>();
  }

  // At home, with the gift taken and so many puzzles finished and paid.
  void ArriveHavingFinished(int32_t puzzles, uint32_t tokens) {
    Arrive();
    Jigsaw().Record().SetHasSeenEventBeginsPopup(true);
    Player::Tap("JigsawGift/CloseButton");
    for (int32_t puzzle = 0; puzzle < puzzles; ++puzzle) {
      UncoverAllBut(puzzle, 0);
      Jigsaw().Record().MarkRewardClaimed(puzzle);
    }
    Player::Give(rules::ItemType::ZuradiZorodJigsawToken, tokens);
  }

  // The first pieces stay.
  static void UncoverAllBut(int32_t puzzle, int32_t pieces) {
    for (int32_t piece = pieces; piece < Jigsaw().Puzzle(puzzle).pieceCount; ++piece) {
      Jigsaw().Record().UnlockPiece(puzzle, piece);
    }
  }

  static void Visit() { Player::Tap("JigsawButton/Dish"); }
};

}  // namespace jigsaw
