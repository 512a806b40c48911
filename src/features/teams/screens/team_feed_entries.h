#pragma once
// The rows of the feed, one class for each kind of activity.

#include "features/teams/feed/team_feed.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Label;
}
namespace profile {
class PlayerAvatarIcon;
}
namespace ui {
class CoreUIAnimatedTextNotificationView;
class StateRoot;
}  // namespace ui

namespace teams {

class TeamFeedListEntry : public ui::UiControl {
 public:
  static void Describe(base::Describing<TeamFeedListEntry>& type);
  // From the template of its kind.
  static engine::Ref<TeamFeedListEntry> Make(const TeamFeedActivity& activity, engine::SceneObject& parent);

  const TeamFeedActivity& Activity() const { return activity; }
  // Draws it anew, after a help or a claim.
  virtual void Refresh() = 0;
  // Lets the amount float up, and answers where the coins come from.
  engine::Vec3 ShowCoinNotification(int64_t amount);

 protected:
  bool IsYou() const;
  // The template has each state a second time, for a player who sees no avatars yet.
  void SetState(const std::string& stem);

  TeamFeedActivity activity;
  engine::Ref<engine::Label> words;
  engine::OptionalRef<engine::Label> userName;

 private:
  engine::Ref<profile::PlayerAvatarIcon> avatar;
  engine::Ref<ui::StateRoot> stateRoot;
  engine::OptionalRef<ui::CoreUIAnimatedTextNotificationView> coinSpawn;
};

}  // namespace teams
