#pragma once

#include "features/teams/screens/team_popup.h"

namespace engine {
class ScrollView;
}
namespace ui {
class CurrencyView;
class FadeComponent;
}  // namespace ui

namespace teams {

class ITeamTrackingBase;
class TeamFeedListEntry;
struct TeamCoinsPaidEvent;

// The news of the player's team, where they ask, help and claim. Any failure closes it, after a message.
class TeamFeedPopup final : public TeamPopup {
 public:
  static void Describe(base::Describing<TeamFeedPopup>& type);
  // In place of all open popups. The team is fetched, unless that has just been done.
  static engine::Ref<TeamFeedPopup> Open(ITeamTrackingBase& tracking, bool forceRefresh = true);

  // Oldest first.
  const std::vector<engine::Ref<TeamFeedListEntry>>& Entries() const { return entries; }
  base::Task<> Help(TeamResourceRequest request, engine::Ref<TeamFeedListEntry> entry);
  void ClaimGift(TeamFeedListEntry& entry);

 private:
  void OnOpened() override;
  void OnUpdate(float seconds) override;
  void OnClosing(bool isCloseButtonClicked) override;
  base::Task<> RefreshFeed();
  base::Task<> Show(TeamPtr fetched);
  base::Routine ShowFeed(TeamFeed feed);
  void AddOlderEntries(const TeamFeed& feed, int count);
  void RequestAvatars() const;
  void SetCoinRequestButtonState();
  base::Task<> ClaimCompletedRequest();
  base::Task<> WaitForTheRewardsToClose();
  base::Task<> AskForCoins();
  void OpenDetails();
  void OnCoinsPaid(const TeamCoinsPaidEvent& event);
  base::Routine ShowCoinsWhile(framework::IAsync<> burst);
  void CountBursts(int change);

  engine::Ref<TeamSummary> summary;
  engine::Ref<engine::ScrollView> activities;
  engine::Ref<engine::Button> infoButton;
  engine::Ref<engine::Button> requestButton;
  engine::Ref<engine::SceneObject> requestTimer;
  engine::Ref<ui::CurrencyView> coinsWidget;
  engine::Ref<ui::FadeComponent> coinsFade;
  ITeamTrackingBase* tracking = nullptr;
  bool isOutdated = true;
  TeamPtr team;
  std::vector<engine::Ref<TeamFeedListEntry>> entries;
  engine::RoutineHandle filling;
  int bursts = 0;
};

}  // namespace teams
