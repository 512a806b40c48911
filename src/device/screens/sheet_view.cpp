/*
 * Fills and animates the two views that the device's screens use. A sheet can be shown again with
 * changed content: Show compares it with what is on display and rebuilds only the parts that
 * differ, then reports the player's choice through Answered. A banner is filled once and reports
 * through Ended whether it was tapped or ran out of time. Both play their exit in Leave and
 * destroy their own object after it.
 */
#include "device/screens/sheet_view.h"

#include "base/text.h"
#include "contracts/audio/audio_event_id.h"
#include "engine/animation/tween.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/platform/app.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/text_field.h"
#include "ui/localization/localization.h"

namespace device {
namespace {

using engine::Tweens;

constexpr float fadeSeconds = 0.2f;
constexpr float rise = 40;
constexpr float slideSeconds = 0.3f;
// The second tap of a double click must not answer the sheet that follows.
constexpr float secondsBeforeAnAnswer = 0.4f;

// Not a tween's callback: the end of a level kills all tweens, and these views outlive it.
base::Routine After(float seconds, std::function<void()> action) {
  // In real seconds, to keep pace with the unscaled tweens that it accompanies.
  co_yield engine::Wait::RealSeconds(seconds);
  action();
}

// Nobody sees it before they are back.
base::Routine AfterSecondsInFocus(float seconds, std::function<void()> action) {
  // Focus is checked only before the countdown. Losing it later doesn't stop the clock.
  co_yield engine::Wait::Until([] { return engine::App::HasFocus(); });
  co_yield After(seconds, std::move(action));
}

std::string Localized(const native::Words& words) {
  // No key gives an empty text, by which Show recognizes that the words are to be hidden.
  return words.key.empty() ? "" : base::Fill(ui::Localization::Get(words.key), words.values);
}

}  // namespace

DESCRIBE(SheetView) {
  type.FIELD(group).FIELD(panel).FIELD(icon).FIELD(title).FIELD(words).FIELD(stage).FIELD(field).FIELD(placeholder);
  type.FIELD(starRow).FIELD(stars).FIELD(choices).FIELD(buttons).FIELD(plainModel).FIELD(mainModel);
  type.FIELD(wholeWindow).FIELD(wholeStage).FIELD(cross);
}
COMPONENT(SheetView);

void SheetView::OnCreated() {
  for (int32_t count = 1; count <= std::ssize(stars); ++count) {
    // Each star passes on its own place counted from 1, so a click on the third chooses three.
    OnClick(stars[count - 1], [this, count] { ChooseStars(count); });
  }
  Own(field->Submitted.Subscribe([this](const std::string&) {
    // Submitting the field acts as a click on the last button. That button is looked up at this
    // moment because MakeButtons replaces it.
    if (mainButton) mainButton->Click();
  }));
  // Closes the sheet with the name of the last button, but without the field's text or the stars.
  OnClick(cross, [this] { Answered.Emit({shown.buttons.back().name}); });
  // The starting point of the two tweens: transparent, and 40 units below the resting place.
  group->SetAlpha(0);
  panel->SetAnchoredPosition({0, -rise});
  Tweens::Fade(*group, 1, fadeSeconds).Unscaled();
  Tweens::MoveAnchored(*panel, {0, 0}, fadeSeconds).Unscaled();
  const auto answers = buttons->Get<engine::CanvasGroup>();
  // Locks the row of buttons until the delay below has passed.
  answers->SetInteractable(false);
  Start(After(secondsBeforeAnAnswer, [this, answers] {
    answers->SetInteractable(true);
    // That second tap took the focus away.
    if (shown.field) field->Focus();
  }));
}

void SheetView::Show(const native::Sheet& content) {
  if (content == shown) return;
  icon->SetSpriteNamed(content.icon);
  title->SetText(Localized(content.title));
  words->SetText(Localized(content.text));
  words->Owner().SetActive(!words->Text().empty());
  starRow->SetActive(content.hasStars);
  field->Owner().SetActive(content.field.has_value());
  if (content.field) placeholder->SetText(Localized(*content.field));
  // Only when the field first appears. Later content must not overwrite what the player has typed
  // since.
  if (content.field && !shown.field) {
    field->SetText(content.typed);
    field->Focus();
  }
  ShowStage(content);
  choices->SetActive(!content.choices.empty());
  buttons->SetActive(!content.buttons.empty());
  // Buttons that haven't changed are kept, so an update of the text alone doesn't replace them
  // under the player's finger.
  if (content.choices != shown.choices || content.buttons != shown.buttons) MakeButtons(content);
  // Only now, since the comparisons above and in ShowStage need the previous content.
  shown = content;
  // Repeated after the buttons and the content are in place: a new main button has to be enabled
  // or disabled according to the stars, and ChooseStars reads that from the content just stored.
  ChooseStars(chosenStars);
  engine::LayoutGroup::RebuildBelow(Owner());
}

void SheetView::ShowStage(const native::Sheet& content) {
  panel->Owner().SetActive(!content.fillsWindow);
  wholeWindow->SetActive(content.fillsWindow);
  stage->SetActive(!content.show.empty());
  // The same template stays as it is, so its state survives an update of the other parts.
  if (content.show == shown.show) return;
  const auto& place = content.fillsWindow ? wholeStage : stage;
  place->DestroyAllChildren();
  if (!content.show.empty()) Load<engine::Template>(content.show)->Instantiate(place);
}

void SheetView::Leave() {
  field->Unfocus();
  Tweens::Fade(*group, 0, fadeSeconds).Unscaled();
  // Waits as long as the fade takes, so that the object doesn't vanish in the middle of it.
  Start(After(fadeSeconds, [this] { Owner().Destroy(); }));
}

void SheetView::MakeButtons(const native::Sheet& content) {
  choices->DestroyAllChildren();
  buttons->DestroyAllChildren();
  // Cleared because the button it refers to has just been destroyed. Without buttons in the new
  // content it stays null.
  mainButton = nullptr;
  for (const native::SheetButton& choice : content.choices) MakeButton(choice, plainModel, choices);
  for (const native::SheetButton& button : content.buttons) {
    // Compares addresses and not contents, so an equal button earlier in the list isn't taken for
    // the last one. The loop must go by reference for this.
    const bool isMain = &button == &content.buttons.back();
    // Overwritten on each pass, which leaves the last button in it.
    mainButton = MakeButton(button, isMain ? mainModel : plainModel, buttons);
  }
}

engine::Ref<engine::Button> SheetView::MakeButton(const native::SheetButton& content,
                                                  const engine::Ref<engine::Button>& model,
                                                  const engine::Ref<engine::SceneObject>& parent) {
  const auto button = engine::Instantiate(model, parent);
  button->Owner().SetName(content.name);
  button->Owner().SetActive(true);
  // A button named "Ok" without a caption of its own gets the text under "Device.Button.Ok".
  const native::Words usual{"Device.Button." + content.name};
  button->Owner().FirstBelow<engine::Label>()->SetText(
      Localized(content.caption.key.empty() ? usual : content.caption));
  // The content is copied, as the handler outlives the sheet it was passed with. The field's text
  // and the stars are read at the click, so they are up to date.
  OnClick(button, [this, content] {
    if (!content.copies.empty()) engine::App::SetClipboard(content.copies);
    Answered.Emit({content.name, field->Text(), chosenStars});
  });
  return button;
}

void SheetView::ChooseStars(int32_t count) {
  chosenStars = count;
  for (int32_t index = 0; index < std::ssize(stars); ++index) {
    // A count of 3 fills the places 0, 1 and 2 and empties the rest.
    stars[index]->Face()->SetSpriteNamed(index < count ? "star" : "star-empty");
  }
  // Where stars are asked for, the main button waits for at least one. Sheets without stars aren't
  // held up by this.
  if (mainButton) mainButton->SetInteractable(!shown.hasStars || count > 0);
}

DESCRIBE(BannerView) {
  type.FIELD(button).FIELD(panel).FIELD(icon).FIELD(title).FIELD(words);
}
COMPONENT(BannerView);

// Makes no comparison with earlier content, so each call plays the sound and starts the slide
// again.
void BannerView::Show(const native::Banner& content) {
  audio::AudioEventId("PLAY_NOTIFICATION").Trigger();
  icon->SetSpriteNamed(content.icon);
  title->SetText(Localized(content.title));
  words->SetText(Localized(content.text));
  OnClick(button, [this] { Ended.Emit(true); });
  // Slides by the panel's own height: a panel 120 high goes to -120. Leave takes it back to 0.
  Tweens::MoveAnchored(*panel, {0, -panel->Size().y}, slideSeconds).Unscaled();
  // At 0 seconds the banner doesn't end by itself and stays until it is tapped or sent away.
  if (content.seconds > 0) Start(AfterSecondsInFocus(content.seconds, [this] { Ended.Emit(false); }));
}

void BannerView::Leave() {
  // A tap during the slide out must not report an end once more.
  button->SetInteractable(false);
  Tweens::MoveAnchored(*panel, {0, 0}, slideSeconds).Ease(engine::Easing::InQuad).Unscaled();
  Start(After(slideSeconds, [this] { Owner().Destroy(); }));
}

}  // namespace device
