#pragma once

#include <map>
#include <optional>
#include <string>

#include "app/testing/scripted_player.h"
#include "base/random.h"

namespace kit {
class HomeScreen;
}

namespace app {

// A player who gets nothing from the test: they begin with a new install, live on what the game pays them, and have
// the whims of a person. Whenever they come home they check their belongings. Features teach them more: habit.h.
class RegularPlayer : public Story {
 public:
  // The last leaves the game running behind other windows.
  enum class Break { RestartInPlace, Quit, Kill, LookAway };

  // As it stands, it is that of a short story: much happens in few levels.
  struct Temper {
    base::TimeSpan lengthOfABreak = base::TimeSpan::FromHours(7);
    // The clock moves on by this at each move.
    base::TimeSpan timeToThink{};
    // Breaks are so many times rarer,
    int steadiness = 1;
    // and boosters and stakes so many.
    int thrift = 1;
    // Now and then they undo a small purse away, down to the last coin.
    bool squanders = true;
    // They turn down what invites them by itself, and go there when they feel like it.
    bool declinesInvitations = false;
  };

  // One level's visit: from home or the first deal, through as many attempts as it takes, to the home screen.
  void WinTheNextLevel();
  // Both end at home, or in level 1 for one who has never won. Level and items must be as they were.
  void TakeABreak(Break how, bool comesBackOffline = false);
  void StayAway(base::TimeSpan span, Break how, bool comesBackOffline = false);
  // Looks in at home while the date is wrong by so many days, and again when it is right.
  void LookInOnAWrongDate(double daysOff);

  // Answers whatever the game shows in whichever scene, until only the home screen's own controls are left, or a lesson
  // has led into a level.
  void WaitUntilHomeIsFree();
  // From the play popup to the deal; an empty purse is filled by the gift, or by waiting for free coins.
  void PayTheEntry();
  // Every item's balance follows from its transactions in the library's ledger, and is the one that is shown.
  void ExpectTheBooksToBeRight();

  // Notes it in the diary if so.
  bool FeelsLike(std::string_view what, int onceIn);
  // If the control can be tapped and they feel like it. Whether they did.
  bool PerhapsTap(std::string_view control, std::string_view what, int onceIn = 1);
  // The same for an answer, which they always give.
  bool TapAndNote(std::string_view control, std::string_view what);
  bool CanAfford(rules::Currency price) const { return Coins() >= price.Amount(); }
  // By some feature: see habit.h.
  static bool IsGripped();
  // Since the last start.
  bool IsOffline() const { return isOffline; }
  // About something at home of their own accord.
  bool IsPottering() const { return visit.has_value(); }
  // The same, and still in that visit or where it has led them. What comes up after that comes by itself.
  bool IsFollowingAWhim() const;
  bool AcceptsInvitations() const { return !temper.declinesInvitations || IsFollowingAWhim(); }

  base::Random whims{1};
  Temper temper;
  // How often each thing has happened, so that a story can tell that it has met them all.
  std::map<std::string, int> diary;
  // All the time that they have spent waiting for free coins.
  base::TimeSpan waitedForCoins{};
  // A habit whose answer costs coins adds them here. Else the player takes them for lost.
  int64_t spentInAnswers = 0;

 protected:
  // Waits, and meanwhile deals with the rewards, popups and scenes that come in between.
  void GetOnUntil(const std::string& what, const std::function<bool()>& condition);
  // One look at the screen: taps rewards away, follows a hint, or lets a habit answer. Whether it did one of the last
  // two.
  bool AnswerWhatIsShown();
  // For a story that watches: before each answer, and whenever the home screen is free.
  virtual void LookAround() {}
  // From the tap on "Collect" to the next deal, unless they leave the game.
  bool IsOnTheWay() const { return isOnTheWay; }
  int WinsCollected() const { return winsCollected; }

 private:
  // Whether belongings may have changed by themselves since `answers` was that.
  bool MayFeaturesHavePaid(int answersBefore) const;

  void PotterAboutAtHome();
  void FollowTheHabits();
  void OpenTheChest();
  void EmptyTheJar();
  void ChangeASetting();
  static void TapPlay();
  void PressPlay();
  void ChooseBoosters();
  void CollectFreeCoins();
  bool PerhapsTakeABreak(std::string_view when, int onceIn);

  // In regular_player_in_a_level.cpp.
  bool MakeAnAttempt();
  void FollowAWhim();
  bool BuyAWayOn();
  void SquanderThePurse();
  void LeaveALostLevel();
  void LeaveAWonLevel();

  bool isOffline = false;
  int answers = 0;
  bool isOnTheWay = false;
  int winsCollected = 0;
  // Of their latest whim.
  std::optional<engine::Ref<kit::HomeScreen>> visit;
};

}  // namespace app
