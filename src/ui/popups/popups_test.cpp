#include <gmock/gmock.h>

#include <random>
#include <set>
#include <thread>

#include "contracts/audio/testing/heard_cues.h"
#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "engine/input/ui_events.h"
#include "engine/platform/app.h"
#include "engine/testing/finger.h"
#include "engine/widgets/image.h"
#include "engine_support/resources/resources.h"
#include "framework/flows/action_flow.h"
#include "sdk/testing/mocked_device_info_service.h"
#include "ui/popups/confirmation_popup.h"
#include "ui/popups/error_popup.h"
#include "ui/popups/generic_popups.h"
#include "ui/popups/granted_rewards_popup.h"
#include "ui/popups/internet_dependent.h"
#include "ui/popups/popup_base.h"
#include "ui/popups/waits.h"
#include "ui/testing/ui_world.h"

namespace ui {
namespace {

using base::TaskStatus;
using engine::Ref;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

// A point beside the popup's content: a tap here lands on the overlay, and IsOver tells whether
// anything there takes input.
constexpr engine::Vec2 background{30, 30};

struct Ping {};

struct TrialPopup : ConfirmationPopup {
  void OnCreated() override {
    Listen<&TrialPopup::OnPing>(this);
    Load<engine::TextAsset>("trial_note");
    // The condition stays false, so this routine can end only by being stopped from outside, which
    // is what the tests look for.
    routine = Start(base::Until([] { return false; }));
  }
  bool IsCloseButtonAllowed() const override { return mayClose; }
  void OnPing(const Ping&) { ++pings; }

  engine::RoutineHandle routine;
  bool mayClose = true;
  int pings = 0;
};
COMPONENT(TrialPopup);

// Has no Close and no tasks of its own, so a test has to close it through the manager.
struct PopupWithoutLifecycle : engine::Component {};
COMPONENT(PopupWithoutLifecycle);

class Popups : public UiTest {
 protected:
  Popups() {
    // OnCreated of TrialPopup loads this note, so it has to be there before the first popup opens.
    // The templates' file names are the class names in snake case, which lets Open<T>() find them
    // without a path.
    AddAsset("trial_note.txt", "");
    AddAsset("popup_without_lifecycle.templet", "Trial +PopupWithoutLifecycle");
    AddAsset("trial_popup.templet", "Trial : kit/popup +TrialPopup");
  }

  Ref<TrialPopup> Open(PopupSettings settings = {}, int order = -1) {
    return manager.Open<TrialPopup>(settings, order);
  }

  // Works even if no popup was opened or the canvas was destroyed, since GetPopupCanvas makes one
  // when there is none. 10 is the manager's order before any popup has changed it.
  void ExpectNothingLeft() {
    EXPECT_FALSE(manager.HasActivePopups());
    EXPECT_THAT(manager.GetPopupCanvas()->Owner().Children(), IsEmpty());
    EXPECT_FALSE(engine::UiEvents::IsOver(background));
    EXPECT_EQ(manager.SortingOrder(), 10);
  }

  PopupManager& manager = PopupManager::Instance();
};

TEST_F(Popups, CanBeWaitedForOnceTheyAreOnTopAndSoCanTheirButtons) {
  WaitForPopup<TrialPopup> forPopup;
  EXPECT_TRUE(forPopup.MoveNext());
  const auto popup = Open();
  // Twelve frames end the show animation; the wait looks for its popup when MoveNext is called.
  Step(12);
  forPopup.MoveNext();
  EXPECT_TRUE(forPopup.IsDone());
  EXPECT_EQ(forPopup.Popup, popup);

  const auto button = engine::SceneObject::Create("Button")->Add<OstrelButton>();
  WaitForOstrelButtonClick forClick(button);
  EXPECT_TRUE(forClick.MoveNext());
  button->OnOstrelButtonClick.Emit();
  // The signal itself ends the wait, with no further MoveNext.
  EXPECT_TRUE(forClick.IsDone());
}

// ShowInitiation is done as soon as Open returns, ShowCompletion on the twelfth frame,
// HideInitiation within Close, and HideCompletion twelve frames after that.
TEST_F(Popups, GoThroughTheirFourMomentsAndTakeTheirBelongingsAlong) {
  bool shown = false;
  const auto popup = manager.Open<TrialPopup>({}, -1, [&] { shown = true; });
  EXPECT_TRUE(popup->ShowInitiation().IsDone());
  Step(11);
  EXPECT_FALSE(shown || popup->ShowCompletion().IsDone());
  Step();
  EXPECT_TRUE(shown && popup->ShowCompletion().IsDone());

  const auto closing = WaitToBeClosedAsync(popup);
  popup->Close();
  // Sent while the popup is hiding: it still listens and still counts as open. The Ping after the
  // twelve frames reaches nobody, so pings stays at 1.
  context.Publish(Ping{});
  EXPECT_TRUE(closing.IsDone() && popup->HideInitiation().IsDone() && manager.HasPopup(popup));
  Step(12);
  context.Publish(Ping{});
  EXPECT_EQ(popup->HideCompletion().Status(), TaskStatus::Succeeded);
  EXPECT_EQ(popup->pings, 1);
  // The Ref turns false once its popup is destroyed, though the lines above can still read the
  // tasks and the counter through it.
  EXPECT_FALSE(popup || popup->routine.IsRunning());
  ExpectNothingLeft();
}

// The two opened without a frame between them share one cue. The third opens twelve frames later
// and is heard again, so the silence doesn't last.
TEST_F(Popups, OfTwoThatOpenTogetherOnlyTheFirstIsHeard) {
  AddAsset("loud_popup.templet", "Loud : kit/popup +TrialPopup shownSound=PLAY_FULLSCREEN_POPUP_IN");
  const audio::HeardCues& heard = audio::HeardCues::AddTo(context);
  const auto open = [this] { return manager.Open<TrialPopup>("loud_popup"); };
  open();
  open();
  Step(12);
  EXPECT_THAT(heard.cues, ElementsAre("PLAY_FULLSCREEN_POPUP_IN"));
  open();
  Step(12);
  EXPECT_THAT(heard.cues, ElementsAre("PLAY_FULLSCREEN_POPUP_IN", "PLAY_FULLSCREEN_POPUP_IN"));
}

TEST_F(Popups, OpenedAndClosedInAnyOrderLeaveNothingBehindAndEachEndsItsHideCompletion) {
  // The fixed seed gives the same 600 moves in each run, so a failure can be repeated.
  std::mt19937 random(7);
  std::vector<Ref<TrialPopup>> all{Open()};
  for (int i = 0; i < 600; ++i) {
    // Picks one of the last four opened, or fewer while there are fewer: with 10 in the list and a
    // remainder of 3 it is index 9 - 3 = 6. It may be closed already, so closing twice is covered
    // as well.
    const Ref<TrialPopup> some = all[all.size() - 1 - random() % std::min<size_t>(all.size(), 4)];
    const auto bits = random();
    // The whole table is built in each round but one entry runs. The low four bits of `bits` are
    // the four settings, `bits % 13` gives orders from 0 to 12, and steps of 0 to 8 frames are too
    // short for a whole animation, so moves often land in the middle of one.
    const std::function<void()> moves[] = {
        [&] { all.push_back(Open({(bits & 1) != 0, (bits & 2) != 0, (bits & 4) != 0, (bits & 8) != 0}, bits % 13)); },
        [&] { some->Close(); },
        [&] { manager.Close(some->Owner()); },
        [&] { manager.CloseAll(); },
        [&] { some->HideCompletion().Then([this] { manager.CloseAll(); }); },
        [&] { Step(bits % 9); }};
    moves[random() % std::size(moves)]();
  }
  manager.CloseAll();
  Run(0.3f);
  for (const auto& popup : all) EXPECT_EQ(popup->HideCompletion().Status(), TaskStatus::Succeeded);
  ExpectNothingLeft();
}

// The first popup goes before it has seen a frame, the second with its canvas three frames into
// its show animation. Neither reaches the end of showing or hiding, so both tasks count as
// cancelled, not succeeded.
TEST_F(Popups, DestroyedFromOutsideTheyCancelWhatIsLeftEvenBeforeTheirFirstFrame) {
  // The order of 12 makes the check below also prove that a popup destroyed this way gives its
  // sorting order back.
  const auto alone = Open({}, 12);
  alone->Owner().DestroyNow();
  Step();
  ExpectNothingLeft();
  const auto withCanvas = Open();
  Step(3);
  manager.GetPopupCanvas()->Owner().Destroy();
  Run(0.3f);
  for (const auto& popup : {alone, withCanvas}) {
    EXPECT_EQ(popup->ShowCompletion().Status(), TaskStatus::Cancelled);
    EXPECT_EQ(popup->HideCompletion().Status(), TaskStatus::Cancelled);
  }
  ExpectNothingLeft();
}

// The order goes from 10 to 8 to 12, which leaves 10 and 8 to return to. The first close takes the
// last of these, 8, although it is the older popup that goes.
TEST_F(Popups, SortingOrdersAreUndoneLastInFirstOutAndQueriesNameTheOldest) {
  const auto older = Open({}, 8);
  const auto newer = Open({}, 12);
  EXPECT_EQ(manager.SortingOrder(), 12);
  EXPECT_EQ(manager.Find<ConfirmationPopup>(), older);
  EXPECT_EQ(manager.TopMostPopupRoot().Get(), &older->Owner());
  EXPECT_EQ(manager.BottomMostPopupRoot().Get(), &newer->Owner());
  older->Close();
  // This popup is hiding already, so the call must not undo a second order; otherwise the result
  // would be 10.
  manager.Close(older->Owner());
  EXPECT_EQ(manager.SortingOrder(), 8);
}

TEST_F(Popups, OneThatCannotBeOpenedChangesNothing) {
  // No template bears this name, so the lookup itself throws.
  EXPECT_THAT([&] { manager.Open<ConfirmationPopup>(); },
              ::testing::ThrowsMessage<base::Error>(HasSubstr("No UIDefinition found for ConfirmationPopup")));
  // Here the template exists but holds a TrialPopup, not an ErrorPopup; whatever was made on the
  // way must be gone again.
  EXPECT_THROW(manager.Open<ErrorPopup>("trial_popup"), base::InvalidOperationError);
  ExpectNothingLeft();
}

TEST_F(Popups, TheBackgroundAndTheCloseButtonCancelOnlyWhereAllowed) {
  const auto plain = Open();
  Run(0.6f);
  // Background clicks are off by default, so this tap does nothing.
  engine::Finger::Tap(background);
  plain->mayClose = false;
  Tap("CloseButton");
  EXPECT_FALSE(plain->IsClosingInProgress() || plain->Model()->Status);

  const auto tappable = Open(PopupSettings().WithAutoCloseOnBackground());
  Step();
  engine::Finger::Tap(background);
  EXPECT_EQ(tappable->Model()->Status, ConfirmationStatus::Canceled);
  // mayClose is still false: it holds back the close button, not an answer.
  plain->Accept();
  EXPECT_EQ(plain->Model()->Status, ConfirmationStatus::Accepted);
}

// Has another template in place of the popup's, and knows which assets are out.
struct SkinnedProvider : engine_support::IResourceProvider {
  using Asset = engine_support::AnyReleasableAsset;

  Asset LoadAs(const std::string& path, engine::AssetType type) override {
    held.insert(path);
    // Swaps the popup's template alone. The entry in `held` keeps the requested path and is erased
    // when the returned asset lets go of its subscription.
    const auto asset = engine::Assets::Get(path == "TrialPopup" ? "winter_trial" : path, type);
    return {path, asset, base::Subscription([this, path] { held.erase(path); })};
  }
  framework::IAsync<Asset> LoadAsyncAs(const std::string&, engine::AssetType) override { return {}; }

  std::set<std::string> held;
};

TEST_F(Popups, TakeTheirAssetsFromTheProviderAndGiveThemBackHoweverTheyGo) {
  AddAsset("winter_trial.templet", "Winter +TrialPopup");
  // Made before the provider is in place, so that nothing the canvas may load is counted among the
  // popup's assets.
  manager.CreateCanvas();
  framework::TestContext skinned;
  const auto& provider = skinned.Add<engine_support::IResourceProvider, SkinnedProvider>();
  const std::function<void(TrialPopup&)> ends[] = {[](TrialPopup& popup) { popup.Close(); },
                                                   [this](TrialPopup&) { manager.CloseAll(); },
                                                   [](TrialPopup& popup) { popup.Owner().Destroy(); }};
  for (const auto& end : ends) {
    const auto popup = Open();
    EXPECT_THAT(popup->Name(), HasSubstr("Winter"));
    // A std::set is sorted, capitals first, so this is not the order of loading.
    EXPECT_THAT(provider.held, ElementsAre("TrialPopup", "trial_note", "ui/popup_base"));
    end(*popup);
    Run(0.3f);
    EXPECT_THAT(provider.held, IsEmpty());
  }
}

struct ImmediateQueue : framework::IActionQueue {
  // A popup has to run its flow at once; waiting in line would be a failure.
  void Enqueue(std::string_view, std::shared_ptr<framework::ActionFlow>) override { ADD_FAILURE(); }
  void Execute(std::string_view priority, std::shared_ptr<framework::ActionFlow> given) override {
    EXPECT_EQ(priority, "PopupDisplay");
    flow = std::move(given);
    run = flow->Run({});
  }
  std::shared_ptr<framework::ActionFlow> flow;
  // Declared after `flow` and so destroyed before it, while the flow that the task runs in is
  // still alive.
  base::Task<> run;
};

TEST_F(Popups, HoldTheActionQueueUntilTheyHaveGone) {
  const auto& queue = context.Add<framework::IActionQueue, ImmediateQueue>();
  const auto popup = Open(PopupSettings().WithNoAnimations());
  Run(1);
  EXPECT_FALSE(queue.run.IsDone());
  // Without animations the hiding ends within Close, so the queue is free again with no frame in
  // between.
  popup->Close();
  EXPECT_TRUE(queue.run.IsDone());
}

TEST_F(Popups, APanelShowsNothingBehindAnotherOrASheetButStaysForAWait) {
  const auto isSeen = [](const Ref<TrialPopup>& popup) {
    Run(0.5f);
    // The fade works on the CanvasGroup of the holder around the popup, not on the popup's own
    // object. Half a second is enough for it to finish, so the value is near 0 or near 1.
    return popup->Owner().Parent()->Get<engine::CanvasGroup>()->Alpha() > 0.5f;
  };
  const auto popup = Open();
  EXPECT_TRUE(isSeen(popup));
  // A loading popup stands in front too, but it is the one kind that StepsAside doesn't count as
  // covering.
  const auto wait = ShowGenericLoadingPopup(false);
  EXPECT_TRUE(isSeen(popup));
  wait->Close();

  const auto other = Open();
  EXPECT_FALSE(isSeen(popup));
  EXPECT_TRUE(isSeen(other));
  other->Close();
  EXPECT_TRUE(isSeen(popup));

  const auto plain = manager.Open<PopupWithoutLifecycle>();
  EXPECT_FALSE(isSeen(popup));
  manager.Close(plain->Owner());
  EXPECT_TRUE(isSeen(popup));

  // Not a popup at all: its SystemOverlay is what makes the popup step aside.
  const Ref<engine::SceneObject> sheet = Build("Sheet +Canvas +Image +SystemOverlay");
  EXPECT_FALSE(isSeen(popup));
  sheet->Destroy();
  EXPECT_TRUE(isSeen(popup));
}

// Two full overlays of 0.6 would let 0.4 * 0.4 = 0.16 of the light through instead of 0.4, so the
// overlays have to share the darkness, also while one takes over from the other.
TEST_F(Popups, TheScreenStaysAsDarkBehindSeveralAsBehindOne) {
  const auto light = [] {
    float share = 1;
    for (const auto& frame : engine::SceneObject::FindAll<PopupBase>()) {
      const engine::Ref<engine::Image> overlay = frame->BackgroundOverlayImage();
      const float fading = frame->Owner().Get<engine::CanvasGroup>()->Alpha();
      // An overlay's real opacity is its image's alpha times its own group's and the frame's; what
      // passes several overlays is the product of what passes each.
      share *= 1 - overlay->Alpha() * overlay->Owner().Get<engine::CanvasGroup>()->Alpha() * fading;
    }
    return share;
  };
  const auto expectAShareOf = [&](float expected) {
    // Looks at each frame, as a flicker in mid-fade would be missed by a look at the end.
    for (int frame = 0; frame < 30; ++frame) {
      Step();
      EXPECT_NEAR(light(), expected, 0.03f) << "in frame " << frame;
    }
  };
  const auto popup = Open();
  Run(0.5f);
  const float behindOne = light();
  // Makes sure there is darkness to compare; with invisible overlays the rest would pass for
  // nothing.
  EXPECT_LT(behindOne, 0.5f);
  const auto other = Open();
  expectAShareOf(behindOne);
  other->Close();
  expectAShareOf(behindOne);

  const Ref<engine::SceneObject> sheet = Build("Sheet +Canvas +Image color=#000000ff +SystemOverlay");
  // Behind the black sheet the overlays must be clear from the first frame, and dark again without
  // a fade once it has gone.
  expectAShareOf(1);
  sheet->Destroy();
  Step();
  expectAShareOf(behindOne);
}

TEST_F(Popups, ADoubleTapConfirmsOnce) {
  std::string answers;
  ShowGenericConfirmationPopup("T", "M", "Yes", "No", [&] { answers += "yes"; }, [&] { answers += "no"; });
  Run(0.6f);
  Tap("ConfirmButton");
  // The popup is already on its way out; a second answer would make this "yesyes".
  Tap("ConfirmButton");
  EXPECT_EQ(answers, "yes");
}

TEST_F(Popups, GrantedRewardsAreListedAndTracked) {
  GenericGrantedRewardsPopupController::Open(GenericGrantedRewardsPopupType::Claim, {{rules::ItemType::WildCard, 2}});
  Run(0.6f);
  EXPECT_EQ(TextOf("Title"), "A parcel!");
  EXPECT_EQ(TextOf("Amount"), "+2");
  Tap("AcknowledgeButton");
  const auto names = ::testing::AllOf(HasSubstr("54032"), HasSubstr("Claim"));
  // Two events are expected, and one matcher serves for both.
  EXPECT_THAT(tracking.events, ElementsAre(names, names));
  Run(0.3f);
  ExpectNothingLeft();
}

struct ReportSource : IErrorReportSource {
  std::string SceneName() const override { return "Core"; }
  int64_t CoreUserId() const override { return 42; }
  bool IsLoadingSceneInProgress() const override { return loading; }
  std::optional<std::string> JsonReplayOfCurrentGame() const override { return moves; }
  void ReplayGame(std::string_view json) override { replayed = json; }
  bool loading = true;
  // A whole level's moves are more than the popup shows.
  const std::string moves = "{" + std::string(6000, 'm') + "}";
  std::string replayed;
};

TEST_F(Popups, ErrorsAreShownOneAfterTheOtherOnceTheSceneStands) {
  auto& source = context.Add<IErrorReportSource, ReportSource>();
  context.Add<ErrorPopupWatcherService>();
  InitializeServices();
  engine::Console::Write(engine::Console::Warning, "harmless");
  engine::Console::Write(engine::Console::Error, "first");
  // An error may come from another thread. The join keeps the order fixed: "second" is written
  // before "third".
  std::thread([] { engine::Console::Write(engine::Console::Error, "second"); }).join();
  engine::Console::Write(engine::Console::Error, "third");
  Run(0.6f);
  // Nothing opens while a scene is loading; the errors are kept until it has ended.
  EXPECT_FALSE(manager.HasActivePopups());

  source.loading = false;
  Run(0.6f);
  EXPECT_THAT(TextOf("MessageLabel"),
              ::testing::AllOf(::testing::StartsWith("first\n\n----- Context ----\n"), HasSubstr("42")));
  Tap("AddReplay");
  Tap("CopyStackTrace");
  ErrorPopup::StartReplayFromClipboardContent();
  // The replay comes back whole from the clipboard, although the popup shows just a part of it.
  EXPECT_EQ(source.replayed, "\n" + source.moves);

  Tap("CloseButton");
  Run(1);
  EXPECT_THAT(TextOf("MessageLabel"), ::testing::StartsWith("second"));
  // From here on errors get no popup: "third" was written like the others but isn't shown.
  Tap("DeactivateButton");
  Tap("CloseButton");
  Run(1);
  EXPECT_FALSE(manager.HasActivePopups());
  EXPECT_EQ(TakeErrors().size(), 3u);
}

TEST_F(Popups, AScreenThatWaitsForTheServerBlocksInputAndHearsOfAFailureAfterTheMessage) {
  const auto screen =
      Build(R"(Screen +Canvas +InternetDependentController stateObjects={Idle=List AwaitingServerResponse=Wait}
  List
  Wait)");
  const auto internet = screen->Get<InternetDependentController>();
  sdk::MockedDeviceInfoService device;
  std::string heard;
  internet->OnInternetDependentControllerServerResponseFail = [&] { heard += "failed "; };
  internet->OnInternetDependentControllerNoInternetConnection = [&] { heard += "offline "; };
  internet->Init(context, device);
  internet->SetStateAwaitingServerResponse();
  // Asking twice must not leave a second block on input behind; the check at the end would find
  // it.
  internet->SetStateAwaitingServerResponse();
  Step();
  EXPECT_TRUE(engine::UiEvents::IsOver(background) && screen->Child("Wait")->IsActive());
  EXPECT_FALSE(screen->Child("List")->IsActive());

  internet->SetStateServerResponseFail("General.NoInternet.Text", "General.NoInternet.Description");
  Run(0.6f);
  // The failure is reported after the player has dismissed the message, not when it appears.
  EXPECT_EQ(heard, "");
  Tap("ActionButton");
  Run(0.3f);
  device.SetHasInternetAccess(false);
  context.Publish(sdk::InternetAccessChanged{false});
  EXPECT_EQ(heard, "failed offline ");

  internet->SetStateAwaitingServerResponse2();
  // Switching the screen off in the middle of a wait has to lift the block on input as well.
  screen->SetActive(false);
  Step();
  ExpectNothingLeft();
}

}  // namespace
}  // namespace ui
