#pragma once

#include <map>
#include <string>

#include "app/testing/scripted_player.h"
#include "base/random.h"

namespace app {

// A player who gets nothing from the test: they begin with a new install, live on what the game pays them, and have
// the whims of a person. Whenever they come home they check their belongings. Features teach them more: habit.h.
class RegularPlayer : public Story {
 public:
  enum class Break { RestartInPlace, Quit, Kill };

  // One level's visit: from home or the first deal, through as many attempts as it takes, to the home screen.
  void WinTheNextLevel();
  // Ends at home, or in level 1 for one who has never won. Level and items must be as they were.
  void TakeABreak(Break how, bool comesBackOffline = false);

  // Answers whatever the game shows in whichever scene, until only the home screen's own controls are left, or a lesson
  // has led into a level.
  void WaitUntilHomeIsFree();
  // From the play popup to the deal; an empty purse is filled by the gift, or by waiting for free coins.
  void PayTheEntry();
  // Every item's balance is the sum of its transactions in the library's journal, and is the one that is shown.
  void ExpectTheBooksToBeRight();

  // Notes it in the diary if so.
  bool FeelsLike(std::string_view what, int onceIn);
  bool CanAfford(rules::Currency price) const { return Coins() >= price.Amount(); }

  base::Random whims{1};
  // How often each thing has happened, so that a story can tell that it has met them all.
  std::map<std::string, int> diary;

 protected:
  // Waits, and meanwhile deals with the rewards, popups and scenes that come in between.
  void GetOnUntil(const std::string& what, const std::function<bool()>& condition);

 private:
  bool AnswerAFeature();
  // Whether belongings may have changed by themselves since `answers` was that.
  bool MayFeaturesHavePaid(int answersBefore) const;

  void PotterAboutAtHome();
  void ChangeASetting();
  void ChooseBoosters();
  void CollectFreeCoins();
  bool MakeAnAttempt();
  void FollowAWhim();
  bool BuyAWayOn();
  void SquanderThePurse();
  void LeaveALostLevel();
  void LeaveAWonLevel();
  bool PerhapsTakeABreak(std::string_view when, int onceIn);

  bool isOffline = false;
  int answers = 0;
};

}  // namespace app
