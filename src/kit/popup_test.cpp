/*
 * Drives a small popup through opening, closing and asking the server, where the test itself plays
 * the server. Call keeps the two callbacks of a pending call, and the test answers or refuses when
 * it chooses. Run lets time pass between the steps, and Tap presses a node by its name. The last
 * test checks table texts instead.
 */
#include "kit/popup.h"

#include <gmock/gmock.h>

#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "kit/server_call.h"
#include "kit/text_table.h"
#include "ui/popups/generic_popups.h"
#include "ui/testing/ui_world.h"

namespace kit {

class AskingPopup final : public Popup {
 public:
  using Popup::AskServer;

  bool failsToOpen = false;

 private:
  void OnOpened() override {
    if (failsToOpen) throw base::InvalidDataError("No such team");
  }
  base::OptionalText TrackingDetails() const override { return "mine"; }
};
COMPONENT(AskingPopup);

namespace {

using engine::Ref;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

class KitPopup : public ui::UiTest {
 protected:
  KitPopup() { AddAsset("asking_popup.templet", "Asking : kit/popup  +AskingPopup place=EpisodeRacePopup"); }

  static Ref<AskingPopup> Open() {
    const auto popup = ui::PopupManager::Instance().Open<AskingPopup>("asking_popup");
    Run(0.6f);
    return popup;
  }

  base::Task<int> Call() {
    // The task stays pending until one of the two callbacks is used. A further call replaces both,
    // so they belong to the latest one.
    return ServerCall<int>([this](auto onResponse, auto onError) {
      answer = onResponse;
      refuse = onError;
    });
  }

  static bool ShowsAMessage() { return ui::PopupManager::Instance().HasPopupOfType<ui::GenericButtonPopup>(); }

  std::function<void(const int&)> answer;
  sdk::ErrorCallback refuse;
};

TEST_F(KitPopup, TracksThatItWasShownAndOnlyTheCloseThatThePlayerChose) {
  Open()->Close();
  Run(0.5f);
  Open();
  Tap("CloseButton");
  const auto shown = AllOf(HasSubstr("54015"), HasSubstr("mine"));
  // The popup closed by code leaves one event and the one closed by its button leaves two, which
  // makes three.
  ASSERT_THAT(tracking.events, ElementsAre(shown, shown, AllOf(HasSubstr("54015,2,"), HasSubstr("mine"))));
}

TEST_F(KitPopup, MayTrackNoCloseButton) {
  AddAsset("quiet_popup.templet", "Quiet : kit/popup  +AskingPopup place=EpisodeRacePopup untrackedClose");
  ui::PopupManager::Instance().Open<AskingPopup>("quiet_popup");
  Run(0.6f);
  Tap("CloseButton");
  // The one event is that the popup was shown, as untrackedClose holds back the press.
  EXPECT_EQ(tracking.events.size(), 1u);
}

TEST_F(KitPopup, OneThatFailsToOpenCloses) {
  const auto popup = ui::PopupManager::Instance().Open<AskingPopup>("asking_popup");
  // This still takes effect after Open has returned, because OnOpened runs later, once the opener
  // has handed everything over.
  popup->failsToOpen = true;
  Run(0.6f);
  EXPECT_FALSE(popup);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("No such team")));
}

TEST_F(KitPopup, OneThatIsClosedInTheFrameInWhichItOpensNeverBegins) {
  // Two ways to close it in the same frame: by its own method, and through the manager.
  for (const auto& close : std::vector<void (*)(AskingPopup&)>{
           [](AskingPopup& popup) { popup.Close(); }, [](AskingPopup&) { ui::PopupManager::Instance().CloseAll(); }}) {
    const auto popup = ui::PopupManager::Instance().Open<AskingPopup>("asking_popup");
    // Would leave an error if OnOpened ran, so the empty list of errors below shows that it
    // didn't.
    popup->failsToOpen = true;
    close(*popup);
    Run(0.6f);
    EXPECT_FALSE(popup);
  }
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
  EXPECT_THAT(tracking.events, testing::IsEmpty());
}

TEST_F(KitPopup, TakesNoTouchUntilTheServerHasAnswered) {
  const auto popup = Open();
  const auto asked = popup->AskServer(Call());
  Run(0.1f);
  EXPECT_TRUE(engine::SceneObject::FindNamed("Spinner"));
  // The input blocker keeps this tap from the button. The same tap works further down, once the
  // answer has come.
  Tap("CloseButton");
  EXPECT_FALSE(popup->IsClosingInProgress());

  answer(7);
  EXPECT_EQ(asked.Result(), 7);
  EXPECT_FALSE(engine::SceneObject::FindNamed("Spinner"));
  Run(0.1f);
  Tap("CloseButton");
  EXPECT_TRUE(popup->IsClosingInProgress());
}

TEST_F(KitPopup, AFailureIsToldBeforeTheCallerGoesOn) {
  const auto asked = Open()->AskServer(Call());
  refuse({});
  Run(0.6f);
  EXPECT_TRUE(ShowsAMessage());
  // The call has failed already, but the task waits until the player has closed the message.
  EXPECT_FALSE(asked.IsDone());
  Tap("ActionButton");
  Run(0.5f);
  EXPECT_EQ(asked.Result(), std::nullopt);
}

TEST_F(KitPopup, AnAnswerToAPopupThatHasGoneReachesNobodyAndBlocksNothing) {
  const auto asked = Open()->AskServer(Call());
  ui::PopupManager::Instance().CloseAll();
  Run(0.5f);
  // The wait ends with the popup's life, so the caller sees a cancellation and no empty answer.
  EXPECT_EQ(asked.Status(), base::TaskStatus::Cancelled);

  const auto next = Open();
  // Refuses the call of the popup that has gone. The tap that follows must reach the new popup,
  // which shows that the old blocker was released, and no message may appear.
  refuse({});
  Tap("CloseButton");
  EXPECT_TRUE(next->IsClosingInProgress());
  EXPECT_FALSE(ShowsAMessage());
}

TEST_F(KitPopup, ATextFromATableStaysTrue) {
  int rank = 3;
  const TextTable texts("Race", {{"Rank", [&] { return std::to_string(rank); }}});
  const auto root = Build("Street +Canvas\n  Rank +Label +TableText row=Race.Rank");
  EXPECT_EQ(TextOf("Rank"), "3");
  rank = 2;
  // Long enough for the label to read its row again by itself. RefreshAllBelow does so at once,
  // which is why no time passes before the last check.
  Run(1.1f);
  EXPECT_EQ(TextOf("Rank"), "2");
  rank = 1;
  TableText::RefreshAllBelow(*root);
  EXPECT_EQ(TextOf("Rank"), "1");
}

}  // namespace
}  // namespace kit
