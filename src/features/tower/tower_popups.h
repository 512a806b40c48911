/*
 * Declares three popups of one shape: a static Open sets the model, OnOpened fills the widgets,
 * and private handlers answer the clicks. The intro is the entrance and can open the other two.
 * All three hold a shared pointer to the model, so it lives at least as long as they do.
 */
#pragma once
// The way into the tower, at home or after a climb: the intro, the rules and the sale of tickets.

#include "kit/popup.h"

namespace card_backs {
class CardBackIcon;
}
namespace engine {
class Label;
}
namespace kit {
class RewardView;
class TimeTag;
}  // namespace kit
namespace ui {
class StateRoot;
}

namespace tower {

class DeredIrUravediModel;

class DeredIrUravediIntroPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<DeredIrUravediIntroPopup>& type);
  static engine::Ref<DeredIrUravediIntroPopup> Open(std::shared_ptr<DeredIrUravediModel> tower, bool isTutorial);

  // Lets the lesson point at the button and listen for its click.
  engine::Ref<engine::Button> Button() const { return enterButton; }

 private:
  void OnOpened() override;
  void OnUpdate(float seconds) override;
  void OnClosing(bool isCloseButtonClicked) override;
  base::OptionalText TrackingDetails() const override;

  void ShowTickets();
  void ShowJackpot();
  void ShowEntry();
  void Enter();

  engine::Ref<kit::TimeTag> eventTimer;
  // Counts down to midnight UTC, when the next free entry comes.
  engine::Ref<kit::TimeTag> entryTimer;
  // Its states are Continue, FreeEntryTicket and DefaultTicket.
  engine::Ref<ui::StateRoot> entryRoot;
  engine::Ref<engine::Label> coins;
  engine::Ref<engine::Label> ticketsAmount;
  engine::Ref<engine::SceneObject> rewardContainer;
  // A template, copied into rewardContainer for rewards other than coins and the card back.
  engine::Ref<kit::RewardView> rewardItem;
  engine::Ref<card_backs::CardBackIcon> cardback;
  engine::Ref<engine::Button> enterButton;
  engine::Ref<engine::Button> infoButton;
  std::shared_ptr<DeredIrUravediModel> tower;
  // Goes on to the model's Enter and into the tracking.
  bool isTutorial = false;
};

// Two pages; a tap anywhere turns them.
class DeredIrUravediInfoPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<DeredIrUravediInfoPopup>& type);
  static engine::Ref<DeredIrUravediInfoPopup> Open(std::shared_ptr<DeredIrUravediModel> tower, bool isTutorial);

 private:
  void OnOpened() override;
  base::OptionalText TrackingDetails() const override;
  void OnTap();

  // Page1 or Page2; the state tells OnTap whether to turn the page or close.
  engine::Ref<ui::StateRoot> root;
  engine::Ref<kit::TimeTag> timer;
  engine::Ref<engine::Button> tapArea;
  std::shared_ptr<DeredIrUravediModel> tower;
  bool isTutorial = false;
};

// Sells one product, the ticket pack, and closes when the event is over.
class DeredIrUravediPurchasePopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<DeredIrUravediPurchasePopup>& type);
  static engine::Ref<DeredIrUravediPurchasePopup> Open(std::shared_ptr<DeredIrUravediModel> tower);

 private:
  void OnOpened() override;
  void OnUpdate(float seconds) override;
  base::OptionalText TrackingDetails() const override;
  void Buy();

  engine::Ref<engine::Label> count;
  engine::Ref<engine::Label> price;
  engine::Ref<engine::Button> buyButton;
  std::shared_ptr<DeredIrUravediModel> tower;
};

}  // namespace tower
