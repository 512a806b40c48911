#pragma once
// What a phone would show by itself: a store's question, an account's form, a reminder. Our library has no window, so
// it describes these, and the game shows them above all popups (device/screens/).

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace native {

// A text of the game's language files, and what fills its placeholders: {"Device.Store.Title", {{"price", "$0.99"}}}.
struct Words {
  // For what needs no translation.
  static Words Plain(std::string text) { return {"Device.Plain", {{"text", std::move(text)}}}; }
  bool operator==(const Words&) const = default;

  std::string key = {};
  std::map<std::string, std::string> values = {};
};

struct SheetButton {
  bool operator==(const SheetButton&) const = default;

  // What the answer says, and what its node is called.
  std::string name;
  // Without a key it is "Device.Button." and the name.
  Words caption = {};
  // A tap puts this on the clipboard, unless it is empty.
  std::string copies = {};
};

// It takes every touch until one of its buttons is tapped. Its parts stand in this order; empty ones are left out.
struct Sheet {
  bool operator==(const Sheet&) const = default;

  std::string icon = "device-icon-game";
  Words title = {};
  Words text = {};
  // A template of the game, for what moves.
  std::string show = {};
  // Only the show is seen, all over the window. A cross in its corner is the main button.
  bool fillsWindow = false;
  // The hint of a field to type in.
  std::optional<Words> field = {};
  // What stands in it at first.
  std::string typed = {};
  // Five, to choose from. The main button waits for a choice.
  bool hasStars = false;
  // Two to a row.
  std::vector<SheetButton> choices = {};
  // The last is the main one.
  std::vector<SheetButton> buttons = {};
};

struct SheetAnswer {
  std::string button;
  std::string typed = {};
  int32_t stars = 0;
};

// It hangs at the top of the window, and the game goes on below it.
struct Banner {
  std::string icon = "device-icon-game";
  Words title = {};
  Words text = {};
  // Of having the focus. With 0 it stays until it is tapped, and makes way for those that pass.
  float seconds = 4;
};

template <class Content>
struct Waiting {
  int64_t id = 0;
  Content content;
};

// The game's side of the door. One sheet and one banner are in front at a time; the others wait.
struct ISheetDoor {
  // Null for none. Good until the next call into the library.
  virtual const Waiting<Sheet>* FrontSheet() const = 0;
  virtual const Waiting<Banner>* FrontBanner() const = 0;

  // Each takes it away. One that has gone already is passed over.
  virtual void Answer(int64_t sheetId, const SheetAnswer& answer) = 0;
  virtual void Dismiss(int64_t bannerId, bool wasTapped) = 0;

  // For a sheet or a banner of the game's own, such as the store's review or an achievement.
  virtual void Ask(const Sheet& sheet, std::function<void(SheetAnswer)> onAnswer) = 0;
  virtual void Show(const Banner& banner) = 0;

  // For tests without a screen: from now on a sheet that has this button is answered with it at once.
  // The empty name ends that, and so does `IControl::Reset`.
  virtual void AlwaysAnswer(const std::string& button) = 0;

 protected:
  ~ISheetDoor() = default;
};

// The library's entry point that answers its `ISheetDoor*`.
inline constexpr char sheetDoorEntryPoint[] = "ystra_stand_in_sheets";

}  // namespace native
