#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/templates/text.h"

namespace ui {

// Switches a piece of the screen between named looks, which its template lists:
//
//   Task  +StateRoot state=Open
//     state Done Claimed
//       Tick:active=true  Words:Label.color=#149f9b
//     state Locked
//       Words:Localized.key=Tasks.Locked
//       click Go ExplainLock      # the button Go now calls only this registered method
//
// A field that the present state doesn't mention takes its value from `state default`, or else the one that the
// template gave it. Names are compared exactly.
class StateRoot : public engine::Component {
 public:
  static void Describe(base::Describing<StateRoot>& type);

  const std::string& State() const { return state; }
  void SetState(std::string_view name);
  const std::vector<std::string>& States() const { return states; }

  // For the reader of `state` blocks.
  void AddState(const engine::Line& block);

 protected:
  void OnCreated() override;
  // Its views hold components, which may hold this one.
  void OnDestroyed() override;
  void OnFieldsChanged() override { SetState(state); }
  void OnCheck(engine::Problems& problems) const override;

 private:
  struct Entry {
    std::vector<std::string> states;
    std::function<void()> apply;
  };
  // One field, and its values by state.
  struct StateView {
    std::string address;
    std::vector<Entry> entries = {};
    std::function<void()> fallback = {};
  };

  void AddLine(const std::vector<std::string>& names, const engine::Line& line);
  void AddValue(const std::vector<std::string>& names, const engine::Item& value);
  void AddClick(const std::vector<std::string>& names, const engine::Line& line);
  void AddEntry(StateView& view, Entry entry);
  StateView& ViewOf(const std::string& address);

  std::string state;
  std::vector<std::string> states;
  std::vector<StateView> views;
};

}  // namespace ui
