/*
 * Holds a level editor's key bindings, grid sizes, rotation limits and warning thresholds, with
 * their defaults, and the questions asked of some bindings. Modifiers are kept as AnyOfKeys and go
 * through IsAnyOfPressed, which takes either side of the keyboard; single keys are kept by name as
 * Key. Undo and redo have enums of their own, since each is a fixed letter with an optional
 * modifier. The GetHotkeyName overloads give the text for each of these kinds.
 */
#pragma once
// For a level editor, which the game doesn't have: its levels are text files.

#include <string>

#include "base/enum.h"
#include "contracts/settings.h"

namespace devtools {

// The values index the two name arrays in the source file, so a new one needs an entry in both, at
// the same place.
ENUM(AnyOfKeys, AnyShift = 0, AnyControl = 1, AnyAlt = 2, AnyCommand = 3)
ENUM(AllOfUndoKeys, Z = 0, ControlZ = 1, CommandZ = 2)
ENUM(AllOfRedoKeys, R = 0, ControlR = 1, CommandR = 2)

// As engine::Input names it.
using Key = std::string;

// What a binding is called on the screen.
std::string GetHotkeyName(const Key& key);
std::string GetHotkeyName(AnyOfKeys keys);
std::string GetHotkeyName(AllOfUndoKeys keys);
std::string GetHotkeyName(AllOfRedoKeys keys);

struct LevelEditorSettings : virtual base::Object {
  static void Describe(base::Describing<LevelEditorSettings>& type);

  // While one of the two is held.
  static bool IsAnyOfPressed(AnyOfKeys keys);
  static bool IsShowAllLayersPressed();
  // The mouse is a finger here, and has no second button.
  bool IsContextMenuPressed() const;
  bool AutoAdjustLayer() const;
  bool IsIncreasePrecisionPressed() const { return IsAnyOfPressed(increasePrecision); }
  bool IsMultiselectPressed() const { return IsAnyOfPressed(multiSelect); }
  bool IsCopyCardsPressed() const { return IsAnyOfPressed(copyCards); }
  bool IsAnyAxisXModifierPressed() const { return IsAnyOfPressed(mirrorXModifier); }
  bool IsAnyAxisYModifierPressed() const { return IsAnyOfPressed(mirrorYModifier); }
  bool IsInvertLayersCompressionModifierPressed() const { return IsAnyOfPressed(invertLayersCompressionModifier); }
  // For the frame in which the letter goes down.
  bool IsUndoKeysPressed() const;
  bool IsRedoKeysPressed() const;

  float cardsInPlayAreaHeight = 0.1f;

  bool autoAdjustLayerOnMovement = true;
  // One key by name, unlike an AnyOfKeys: the right Alt doesn't count.
  Key autoAdjustLayerFlipBehaviour = "Left Alt";
  float overlapDistanceWarningThreshold = 1;
  float overlapAreaWarningThreshold = 3;
  float distanceWarningThreshold = 1;
  int32_t defaultCellSize = 2;

  float x1GridCellSizeH = 4.375f;
  float x1GridCellSizeW = 3.125f;
  float gridCellSpacing = 0.03f;

  float rotationDeltaInDegrees = 15;
  float mouseRotationDeltaInDegrees = 5;
  float rotationPrecisionMultiplier = 5;
  float clampedRotationInDegrees = 60;
  float maxRotationInDegrees = 90;
  bool isRotationClamped = true;

  float matXmin = -46;
  float matXmax = 46;
  float matYmin = -5;
  float matYmax = 28;
  // With these defaults the safe area lies inside the mat on all sides: by 10.4 at either end of
  // x, by 0.495 at the lower end of y and by 5.475 at the upper.
  float matSafeXmin = -35.6f;
  float matSafeXmax = 35.6f;
  float matSafeYmin = -4.505f;
  float matSafeYmax = 22.525f;

  Key abortKey = "Escape";
  AllOfUndoKeys undo = AllOfUndoKeys::Z;
  AllOfRedoKeys redo = AllOfRedoKeys::R;
  AnyOfKeys increasePrecision = AnyOfKeys::AnyShift;
  // By default shift also stands for increasePrecision, mirrorYModifier and
  // invertLayersCompressionModifier, so holding it makes all four tests true together.
  AnyOfKeys multiSelect = AnyOfKeys::AnyShift;
  AnyOfKeys copyCards = AnyOfKeys::AnyControl;
  Key contextMenu = "Application";
  AnyOfKeys mirrorXModifier = AnyOfKeys::AnyControl;
  AnyOfKeys mirrorYModifier = AnyOfKeys::AnyShift;
  AnyOfKeys invertLayersCompressionModifier = AnyOfKeys::AnyShift;
  Key moveCardUp = "Up";
  Key moveCardDown = "Down";
  Key moveCardRight = "Right";
  Key moveCardLeft = "Left";
  Key shiftLayerUp = ">";
  Key shiftLayerDown = "<";
  Key gridSizeChange = "G";
  Key gridHighlight = "H";
  // The same key as gridHighlight by default, so one press of H fits both bindings.
  Key gridForceMoveTo = "H";
  Key collectLostCards = "C";
  Key addTop = "W";
  Key selectCard = "Q";
  Key deleteSelected = "Delete";
  Key groupSelected = "U";
  Key invertCardLayers = "I";
  Key forceFaceUp = "F";
  Key duplicate = "D";
  Key mirrorSelected = "O";
  // R is the redo letter too, so with the default redo one press fits both bindings.
  Key reloadLevel = "R";
  Key browsePalette = "P";
  Key exitGameToEditor = "Escape";

  std::string BrushesPath = "Assets/AddressableResources/_Shared/DevsMenus/LevelEditor/Brushes";

  Key showMousePosition = "M";
  bool ignoreSafetyChecks = false;
  bool ignoreValidationErrors = false;
  Key showOverlapDebug = "N";
  bool disableSyncLevelNameToId = false;
};

}  // namespace devtools
