/*
 * Fills the event's popups from the model and turns taps into Choice values. Each Open gets its
 * popup from the manager, sets the fields, and reports the screen as shown. The buttons that lead
 * somewhere end in Choose, which settles the task last handed out by NextChoice, and closing does
 * the same with Kind::Close. InitScreen has to come first on the two full screens, since it stores
 * the model that the later steps read. Nothing here unlocks a piece or pays a prize; the views
 * catch up when told to, save for the token count, which is polled in OnUpdate.
 */
#include "features/jigsaw/jigsaw_popups.h"

#include <fmt/core.h>

#include "base/culture.h"
#include "contracts/economy/rewards_service.h"
#include "engine/animation/animator.h"
#include "engine/assets/assets.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/frames.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "features/jigsaw/jigsaw_tracking.h"
#include "kit/views/reward_views.h"
#include "kit/views/time_tag.h"
#include "ui/bursts/reward_presentation_settings.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/share_format.h"
#include "ui/header/notifications.h"
#include "ui/tooltips/tooltip.h"

namespace jigsaw {
namespace {

using engine::Animator;
using engine::Image;
using engine::Label;
using engine::Ref;
using engine::SceneObject;
using engine::UiTransform;
using engine::Vec2;
using telemetry::GuiElement;
using telemetry::GuiPlace;
using ui::PopupManager;

// A screen takes the place of the last at a stroke, so that the town never shows between them.
constexpr auto asAScreen = ui::PopupSettings::WithNoOverlayAndNotAnimated();
constexpr auto asAPanel = ui::PopupSettings::Default().WithNoAnimateOut();
// The most width and height the easel may take. BuildPieces fits square cells into it, so the
// picture fills it in one direction at least.
constexpr Vec2 roomForThePicture{1140, 840};
// The pause after a piece is lifted, before CheatSpeedMultiplier is applied. It does not depend on
// the length of the "Lift" clip.
constexpr float UnlockRevealDurationSeconds = 0.1f;

economy::RewardBundle::Items ToDisplay(const economy::RewardBundle& bundle) {
  return Services::Rewards().ResolveToDisplay(bundle, {}, true).Rewards;
}

// One that is missing leaves the template's.
void ShowPicture(Image& image, const JigsawPuzzleSpec& puzzle) {
  if (engine::Assets::Knows<engine::Sprite>(puzzle.assetName)) image.SetSpriteNamed(puzzle.assetName);
}

// The total must not be zero, as the share is done / all. The casts come before the division, or 3
// of 4 would be cut to 0 instead of 0.75.
void ShowProgress(engine::Slider& bar, Label& words, int32_t done, int32_t all) {
  bar.SetShare(static_cast<float>(done) / static_cast<float>(all));
  words.SetText(ui::FormatProgress(done, all));
}

// The covers interlock, so each has the shape of its place.
std::string CoverOf(int32_t piece, ZuradiZorodJigsawGrid layout) {
  const int32_t row = layout.RowOf(piece);
  const int32_t column = layout.ColumnOf(piece);
  // The first row is tested before the last, so a grid of a single row has only top covers;
  // columns likewise. Row 0, column 2 of a grid with 4 columns gives "jigsaw-cover-top-centre",
  // since only column 3 counts as right.
  const char* height = row == 0 ? "top" : row == layout.rows - 1 ? "bottom" : "middle";
  const char* side = column == 0 ? "left" : column == layout.columns - 1 ? "right" : "centre";
  return fmt::format("jigsaw-cover-{}-{}", height, side);
}

}  // namespace

// Replaces the source, so from here on taps settle this task and no longer one from an earlier
// call.
base::Task<Choice> ChoicePopup::NextChoice() {
  answer = {};
  // A popup already on its way out may get no further tap, and the new task could wait for ever.
  // Choice{} has Kind::Close, so it is answered as closed at once.
  if (IsClosingInProgress()) answer.TrySetResult(Choice{});
  return answer.GetTask();
}

void ChoicePopup::Choose(Choice choice) {
  // Whoever waits may ask again from inside the call.
  const base::TaskSource<Choice> asked = answer;
  // The source may have been settled before, as when a tapped piece is followed by closing with no
  // new question between them. The first answer then stands.
  asked.TrySetResult(choice);
}

// Closing counts as an answer, so whoever waits is released. If a tap has already answered, this
// changes nothing.
void ChoicePopup::OnClosing(bool /*isCloseButtonClicked*/) {
  Choose({Choice::Kind::Close});
}

DESCRIBE(ZuradiZorodEventBeginsPopup) {
  type.From<Popup>().FIELD(rewardIcon).FIELD(claimButton).FIELD(timeTag);
}
COMPONENT(ZuradiZorodEventBeginsPopup);

Ref<ZuradiZorodEventBeginsPopup> ZuradiZorodEventBeginsPopup::Open(const Model& model) {
  const auto popup =
      PopupManager::Instance().Open<ZuradiZorodEventBeginsPopup>(model->Config().UI().eventBeginsPopup, asAPanel);
  popup->rewardIcon->Show(
      rules::InventoryItem{rules::ItemType::ZuradiZorodJigsawToken, model->Config().InitialTokens()});
  popup->timeTag->CountDownTo(model->Schedule().till.ToDateTime());
  // Claiming only answers the question; the tokens on the icon are not granted here.
  popup->OnClick(popup->claimButton, [&opened = *popup] { opened.Choose({Choice::Kind::Claim}); });
  tracking::FreebiScreenShown(*model);
  return popup;
}

DESCRIBE(ZuradiZorodInfoPopup) {
  type.From<InfoPopup>().FIELD(tokensPerWin);
}
COMPONENT(ZuradiZorodInfoPopup);

// Gives no Choice, so it can lie over a jigsaw screen without settling the question that is
// pending there.
Ref<ZuradiZorodInfoPopup> ZuradiZorodInfoPopup::Open(const Model& model) {
  const auto popup = PopupManager::Instance().Open<ZuradiZorodInfoPopup>(model->Config().UI().infoPopup, asAPanel);
  popup->tokensPerWin->SetText(fmt::format("+{}", model->Config().TokensPerLevel()));
  tracking::InfoPopupShown(*model);
  return popup;
}

void ZuradiZorodInfoPopup::OnClosing(bool isCloseButtonClicked) {
  if (isCloseButtonClicked) tracking::Tapped(GuiPlace::ZuradiZorodInfoPopup, GuiElement::CloseButton);
}

DESCRIBE(ZuradiZorodGrandPrizeBillboard) {
  type.FIELD(prizes).FIELD(progressBar).FIELD(progressText).FIELD(won);
}
COMPONENT(ZuradiZorodGrandPrizeBillboard);

// Can be called again to catch up with the model, as the reveal does. The won mark is set either
// way, so nothing lingers from the call before.
void ZuradiZorodGrandPrizeBillboard::Init(const ZuradiZorodModel& model) {
  prizes->Show(ToDisplay(model.GrandPrizeRewards()));
  ShowProgress(*progressBar, *progressText, model.CountCompletePuzzles(), model.PuzzleCount());
  won->SetActive(model.IsZuradiZorodCompleted());
}

DESCRIBE(JigsawScreen) {
  type.From<Popup>().FIELD(billboard).FIELD(tokenCountText).FIELD(notifications).FIELD(timeTag).FIELD(infoButton);
}
COMPONENT(JigsawScreen);

// Must run before AddIcon or Init, which read the model. The count is stored along with its label,
// so that the tokens the player already has are not announced as a gain by the next OnUpdate.
void JigsawScreen::InitScreen(Model shown, GuiPlace place) {
  model = std::move(shown);
  trackedAs = place;
  tokensShown = GetTokenBalance();
  tokenCountText->SetText(base::Culture::Current().Grouped(tokensShown));
  billboard->Init(*model);
  timeTag->CountDownTo(model->Schedule().till.ToDateTime());
  OnClick(infoButton, [this] {
    tracking::Tapped(trackedAs, GuiElement::InfoButton);
    ZuradiZorodInfoPopup::Open(model);
  });
}

// Compares the balance with what is on show, so whoever spends or grants tokens need not tell the
// screen. From 5 to 3 the change is -2: the label becomes 3, the notification uses the settings
// for removal, and the next update finds 0 and returns. Several changes between two updates appear
// as one.
void JigsawScreen::OnUpdate(float /*seconds*/) {
  const int32_t change = GetTokenBalance() - tokensShown;
  if (change == 0) return;
  tokensShown += change;
  tokenCountText->SetText(base::Culture::Current().Grouped(tokensShown));
  const auto& looks = Settings::RewardPresentation();
  notifications->Show({rules::ItemType::ZuradiZorodJigsawToken, change},
                      change > 0 ? looks.coinsAddedNotificationSettings : looks.coinsRemovedNotificationSettings);
}

// The tap is tracked first, because the base call may run the waiting code at once. Without that
// base call nobody would learn of the closing.
void JigsawScreen::OnClosing(bool isCloseButtonClicked) {
  if (isCloseButtonClicked) tracking::Tapped(trackedAs, GuiElement::CloseButton);
  ChoicePopup::OnClosing(isCloseButtonClicked);
}

DESCRIBE(ZuradiZorodMainPopup) {
  type.From<JigsawScreen>().FIELD(icons).FIELD(iconTemplet).FIELD(advice);
}
COMPONENT(ZuradiZorodMainPopup);

Ref<ZuradiZorodMainPopup> ZuradiZorodMainPopup::Open(const Model& model) {
  const auto popup = PopupManager::Instance().Open<ZuradiZorodMainPopup>(model->Config().UI().mainPopup, asAScreen);
  popup->InitScreen(model, GuiPlace::ZuradiZorodAllPuzzlesScreen);
  // The icons go in by puzzle order, and ExplainLock finds them by child index, so no other child
  // may be put before them.
  for (int32_t puzzle = 0; puzzle < model->PuzzleCount(); ++puzzle) popup->AddIcon(puzzle);
  if (model->IsZuradiZorodCompleted()) popup->advice->Localize("ZuradiZorod.AllCompleted");
  tracking::AllPuzzlesScreenShown(*model);
  return popup;
}

void ZuradiZorodMainPopup::AddIcon(int32_t puzzle) {
  const Ref<SceneObject> icon = engine::Instantiate(iconTemplet, icons);
  // Icon names count from one while indices count from zero: puzzle 0 is "Puzzle1". Pieces keep
  // their index in the name.
  icon->SetName(fmt::format("Puzzle{}", puzzle + 1));
  icon->SetActive(true);
  // The template needs a state named after each text this can give.
  icon->Get<ui::StateRoot>()->SetState(base::TextOf(model->GetJigsawState(puzzle)));
  ShowPicture(*icon->Find("Picture")->Get<Image>(), model->Puzzle(puzzle));
  icon->Find("Covers/Rest")->SetActive(model->CountUnlockedPieces(puzzle) == 0);
  icon->Find("Number")->FirstBelow<ui::Localized>(engine::Which::All)->Localize("Meta.Puzzle.Number", puzzle + 1);
  ShowProgress(*icon->Find("Progress")->Get<engine::Slider>(), *icon->Find("Progress/Words")->Get<Label>(),
               model->CountUnlockedPieces(puzzle), model->Puzzle(puzzle).pieceCount);
  // Locked puzzles answer too. Whoever receives the choice has to refuse it, and shows that with
  // ExplainLock.
  OnClick(icon->Get<engine::Button>(), [this, puzzle] { Choose({Choice::Kind::Puzzle, puzzle}); });
}

// Leaves the popup open and settles no question, so the next tap is heard only after another
// NextChoice.
void ZuradiZorodMainPopup::ExplainLock(int32_t puzzle) {
  const Ref<SceneObject> icon = icons->Children().at(puzzle);
  icon->Get<Animator>()->Play("Refuse");
  ui::TooltipHelper::Explain(icon->Place(), "Meta.Puzzle.LockedTooltip", "ZuradiZorodLockedJigsaw");
}

DESCRIBE(ZuradiZorodJigsawPopup) {
  type.From<JigsawScreen>().FIELD(easel).FIELD(grid).FIELD(pieceTemplet).FIELD(picture).FIELD(puzzlePrizes);
  type.FIELD(puzzleNumber).FIELD(allPuzzlesButton).FIELD(tapToContinue).FIELD(stateRoot);
}
COMPONENT(ZuradiZorodJigsawPopup);

Ref<ZuradiZorodJigsawPopup> ZuradiZorodJigsawPopup::Open(const Model& model, int32_t puzzle) {
  const auto popup = PopupManager::Instance().Open<ZuradiZorodJigsawPopup>(model->Config().UI().jigsawPopup, asAScreen);
  popup->InitScreen(model, GuiPlace::ZuradiZorodPuzzleScreen);
  popup->Init(puzzle);
  tracking::PuzzleScreenShown(*model, puzzle);
  // The flag is cleared as it is read, so the rules open by themselves once for each time it is
  // set. They come last, to lie over a finished screen.
  if (std::exchange(model->ShowInfoWhenOpeningPopup, false)) ZuradiZorodInfoPopup::Open(model);
  return popup;
}

void ZuradiZorodJigsawPopup::Init(int32_t shown) {
  // Comes first, because BuildPieces, AddPiece and RefreshState all read it.
  puzzle = shown;
  ShowPicture(*picture, model->Puzzle(puzzle));
  BuildPieces();
  puzzleNumber->Localize("Meta.Puzzle.NumberOf", puzzle + 1, model->PuzzleCount());
  puzzlePrizes->Show(ToDisplay(model->RewardsForPuzzle(puzzle)));
  RefreshState();
  OnClick(tapToContinue, [this] { Choose({Choice::Kind::Continue}); });
  OnClick(allPuzzlesButton, [this] {
    tracking::Tapped(GuiPlace::ZuradiZorodPuzzleScreen, GuiElement::ZuradiZorodAllPuzzlesButton);
    Choose({Choice::Kind::AllPuzzles});
  });
}

void ZuradiZorodJigsawPopup::BuildPieces() {
  const int32_t count = model->Puzzle(puzzle).pieceCount;
  ZuradiZorodJigsawGrid layout = model->Puzzle(puzzle).Grid();
  if (layout.PieceCount() != count) {
    framework::Log::Error(fmt::format("[ZuradiZorod] Invalid jigsaw piece count {}. Valid sizes: {}", count,
                                      ZuradiZorodJigsawGrid::ValidPieceCounts()));
    // An odd count is logged but still shown: the rows are made to reach the last piece, whose row
    // may be partly empty. If that piece falls in row 2, there are 3 rows.
    layout.rows = layout.RowOf(count - 1) + 1;
  }
  const Vec2 cells(static_cast<float>(layout.columns), static_cast<float>(layout.rows));
  // Cells are square, so the tighter direction decides. For 4 columns and 3 rows, 1140 / 4 is 285
  // and 840 / 3 is 280; the side is 280 and the easel 1120 by 840.
  const float side = std::min(roomForThePicture.x / cells.x, roomForThePicture.y / cells.y);
  UiTransform::Of(*easel).SetSize(cells * side);
  // Has a place for each piece, covered or not, so that the index stays the piece's number. Places
  // of pieces already unlocked stay empty, and the methods that take a piece must not be called
  // for those.
  pieces.resize(count);
  for (int32_t piece = 0; piece < count; ++piece) {
    if (!model->Record().IsPieceUnlocked(puzzle, piece)) AddPiece(piece, layout, side);
  }
}

void ZuradiZorodJigsawPopup::AddPiece(int32_t piece, ZuradiZorodJigsawGrid layout, float side) {
  const Ref<SceneObject> made = engine::Instantiate(pieceTemplet, grid);
  made->SetName(fmt::format("Piece{}", piece));
  made->SetActive(true);
  const Vec2 cell(static_cast<float>(layout.ColumnOf(piece)), static_cast<float>(layout.RowOf(piece)));
  UiTransform::Of(*made).SetSize(Vec2(side));
  // The centre of the cell, reckoned from the top left corner with rows going down, hence the
  // minus. Column 2, row 1 with a side of 280 lies at (700, -420).
  UiTransform::Of(*made).SetAnchoredPosition(Vec2(cell.x + 0.5f, -cell.y - 0.5f) * side);
  made->Find("Cover")->Get<Image>()->SetSpriteNamed(CoverOf(piece, layout));
  // Counts on the puzzle having a cost for each piece, as this index is not checked.
  made->Find("Cost")->Get<Label>()->SetText(std::to_string(model->Puzzle(puzzle).pieceCosts[piece]));
  // The price is not compared with the balance here; a piece that is too dear is refused through
  // ExplainPrice.
  OnClick(made->Get<engine::Button>(), [this, piece] { Choose({Choice::Kind::Piece, piece}); });
  pieces[piece] = made;
}

void ZuradiZorodJigsawPopup::RefreshState() {
  const bool isComplete = model->IsComplete(puzzle);
  // Once the final puzzle is complete, each earlier one counts as last too. With four puzzles all
  // done, reopening the first gives "CompletedLastJigsaw".
  const bool isLast = model->IsLast(puzzle) || model->IsComplete(model->PuzzleCount() - 1);
  stateRoot->SetState(fmt::format("{}{}", isComplete ? "Completed" : "InProgress", isLast ? "LastJigsaw" : ""));
}

void ZuradiZorodJigsawPopup::ExplainPrice(int32_t piece) {
  pieces.at(piece)->Get<Animator>()->Play("Refuse");
  ui::TooltipHelper::Explain(pieces.at(piece)->Place(), "Meta.Puzzle.ErrorTooltip", "ZuradiZorodPiece");
}

base::Task<> ZuradiZorodJigsawPopup::PlayUnlockAnimationAsync(int32_t piece) {
  const Ref<SceneObject> cover = pieces.at(piece);
  // Siblings drawn later lie on top, so the cover passes over its neighbours as it lifts.
  cover->SetAsLastSibling();
  // The cover stays in place during its animation, and a second tap would choose the same piece
  // again.
  cover->Get<engine::Button>()->SetInteractable(false);
  cover->Get<Animator>()->Play("Lift");
  return engine::Frames::Delay(UnlockRevealDurationSeconds * CheatSpeedMultiplier, Life());
}

base::Task<> ZuradiZorodJigsawPopup::PlayRevealAnimationAsync() {
  // Both ways out are shut before the first wait, and nothing here opens them again.
  ShowCloseButton(false);
  allPuzzlesButton->SetInteractable(false);
  const Ref<Animator> show = easel->Get<Animator>();
  show->Play("Reveal");
  co_await engine::Frames::Delay(show->ClipLength(), Life());
  // State and billboard change only after the clip has ended. The model must count the puzzle as
  // complete by then, or both would show the old progress.
  RefreshState();
  billboard->Init(*model);
}

void ZuradiZorodJigsawPopup::ShowTapToContinue() {
  ShowCloseButton(false);
  // The handler was set in Init, so switching the object on is enough for a tap to give
  // Kind::Continue.
  tapToContinue->Owner().SetActive(true);
}

}  // namespace jigsaw
