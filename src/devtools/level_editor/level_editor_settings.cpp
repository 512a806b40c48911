/*
 * Registers the editor's settings, names key bindings for the screen, and asks engine::Input
 * whether they are pressed. Undo and redo pass through ModifierOf, which turns the setting into an
 * optional modifier; ChordName and IsChordPressed both start from that result, so the name shown
 * and the keys tested agree. Nothing is remembered here between calls: each test reads the input
 * afresh.
 */
#include "devtools/level_editor/level_editor_settings.h"

#include <array>

#include "base/type.h"
#include "engine/input/input.h"

namespace devtools {

// A new member needs its own entry here; declaring it in the struct doesn't describe it.
DESCRIBE(LevelEditorSettings) {
  type.FIELD(cardsInPlayAreaHeight).FIELD(autoAdjustLayerOnMovement).FIELD(autoAdjustLayerFlipBehaviour);
  type.FIELD(overlapDistanceWarningThreshold).FIELD(overlapAreaWarningThreshold).FIELD(distanceWarningThreshold);
  type.FIELD(defaultCellSize).FIELD(x1GridCellSizeH).FIELD(x1GridCellSizeW).FIELD(gridCellSpacing);
  type.FIELD(rotationDeltaInDegrees).FIELD(mouseRotationDeltaInDegrees).FIELD(rotationPrecisionMultiplier);
  type.FIELD(clampedRotationInDegrees).FIELD(maxRotationInDegrees).FIELD(isRotationClamped).FIELD(matXmin);
  type.FIELD(matXmax).FIELD(matYmin).FIELD(matYmax).FIELD(matSafeXmin).FIELD(matSafeXmax).FIELD(matSafeYmin);
  type.FIELD(matSafeYmax).FIELD(abortKey).FIELD(undo).FIELD(redo).FIELD(increasePrecision).FIELD(multiSelect);
  type.FIELD(copyCards).FIELD(contextMenu).FIELD(mirrorXModifier).FIELD(mirrorYModifier);
  type.FIELD(invertLayersCompressionModifier).FIELD(moveCardUp).FIELD(moveCardDown).FIELD(moveCardRight);
  type.FIELD(moveCardLeft).FIELD(shiftLayerUp).FIELD(shiftLayerDown).FIELD(gridSizeChange).FIELD(gridHighlight);
  type.FIELD(gridForceMoveTo).FIELD(collectLostCards).FIELD(addTop).FIELD(selectCard).FIELD(deleteSelected);
  type.FIELD(groupSelected).FIELD(invertCardLayers).FIELD(forceFaceUp).FIELD(duplicate).FIELD(mirrorSelected);
  type.FIELD(reloadLevel).FIELD(browsePalette).FIELD(exitGameToEditor).FIELD(BrushesPath).FIELD(showMousePosition);
  type.FIELD(ignoreSafetyChecks).FIELD(ignoreValidationErrors).FIELD(showOverlapDebug);
  type.FIELD(disableSyncLevelNameToId);
}
SETTINGS_SECTION(LevelEditorSettings);

namespace {

using engine::Input;

// In the order of AnyOfKeys.
constexpr std::array shownModifiers{"Shift", "Ctrl", "Alt", "Cmd"};
// Indexed by the value of AnyOfKeys like the array above, but with the input's names: AnyCommand
// is shown as "Cmd" and read as "GUI".
constexpr std::array modifierKeys{"Shift", "Ctrl", "Alt", "GUI"};

// Undo and redo are a letter alone, with control, or with command.
template <class Keys>
std::optional<AnyOfKeys> ModifierOf(Keys keys) {
  // Works for both enums because they are numbered alike: 0 is the bare letter, 1 is control, and
  // whatever else counts as command.
  if (keys == Keys{}) return std::nullopt;
  return static_cast<int32_t>(keys) == 1 ? AnyOfKeys::AnyControl : AnyOfKeys::AnyCommand;
}

std::string ChordName(std::optional<AnyOfKeys> modifier, const Key& letter) {
  return modifier ? GetHotkeyName(*modifier) + "+" + letter : letter;
}

bool IsChordPressed(std::optional<AnyOfKeys> modifier, const Key& letter) {
  // Without a modifier in the setting, held ones aren't looked at: Z pressed with control down
  // still counts as a bare Z.
  return Input::KeyWentDown(letter) && (!modifier || LevelEditorSettings::IsAnyOfPressed(*modifier));
}

}  // namespace

std::string GetHotkeyName(const Key& key) {
  return key == "Escape" ? "Esc" : key;
}

std::string GetHotkeyName(AnyOfKeys keys) {
  return shownModifiers.at(static_cast<size_t>(keys));
}

std::string GetHotkeyName(AllOfUndoKeys keys) {
  return ChordName(ModifierOf(keys), "Z");
}

std::string GetHotkeyName(AllOfRedoKeys keys) {
  return ChordName(ModifierOf(keys), "R");
}

bool LevelEditorSettings::IsAnyOfPressed(AnyOfKeys keys) {
  const Key key = modifierKeys.at(static_cast<size_t>(keys));
  // AnyShift asks for "Left Shift" and "Right Shift", so the names in modifierKeys must fit behind
  // both words.
  return Input::IsKeyDown("Left " + key) || Input::IsKeyDown("Right " + key);
}

bool LevelEditorSettings::IsShowAllLayersPressed() {
  // These keys are fixed and not taken from the settings, so no instance is needed.
  return Input::KeyWentDown("~") || Input::KeyWentDown("`") || Input::KeyWentDown("\\");
}

bool LevelEditorSettings::IsContextMenuPressed() const {
  return Input::IsKeyDown(contextMenu);
}

bool LevelEditorSettings::AutoAdjustLayer() const {
  // While held, the key reverses the setting: on becomes off, and off becomes on. The two booleans
  // being unequal gives exactly that.
  return autoAdjustLayerOnMovement != Input::IsKeyDown(autoAdjustLayerFlipBehaviour);
}

bool LevelEditorSettings::IsUndoKeysPressed() const {
  return IsChordPressed(ModifierOf(undo), "Z");
}

bool LevelEditorSettings::IsRedoKeysPressed() const {
  return IsChordPressed(ModifierOf(redo), "R");
}

}  // namespace devtools
