#pragma once
// The row of cards of one floor. What is dealt face down is only a disguise: a reveal moves the drawn reward onto the
// tapped card.

#include "base/task.h"
#include "features/tower/tower_settings.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Animator;
class Image;
class Label;
}  // namespace engine

namespace tower {

class DeredIrUravediGameCard final : public ui::UiControl {
 public:
  static void Describe(base::Describing<DeredIrUravediGameCard>& type);

  // Face down, and ready for a tap.
  void Initialize(int32_t newId, const FloorEntry& dealt);
  void SetReward(const FloorEntry& newEntry);
  base::Task<> PlayFlip(base::CancelToken token);
  base::Task<> PlayShake(base::CancelToken token);
  void Unselect() { isSelected = false; }

  int32_t ID() const { return id; }
  const FloorEntry& Entry() const { return entry; }
  bool IsFaceUp() const { return face->IsActive(); }
  bool IsSelected() const { return isSelected; }

 private:
  void OnCreated() override;
  void ShowFace(bool isUp);

  engine::Ref<engine::Button> button;
  engine::Ref<engine::SceneObject> body;
  engine::Ref<engine::SceneObject> back;
  engine::Ref<engine::SceneObject> face;
  engine::Ref<engine::Image> icon;
  engine::Ref<engine::Label> amountText;
  int32_t id = 0;
  FloorEntry entry;
  bool isSelected = false;
};

// Each of its shows locks the input while it lasts. A tap speeds up the intro and the outro.
class DeredIrUravediGameTableau final : public engine::Component {
 public:
  using Card = engine::Ref<DeredIrUravediGameCard>;

  static void Describe(base::Describing<DeredIrUravediGameTableau>& type);

  // An entry for each card; further ones are left out.
  void Setup(const std::vector<FloorEntry>& entries);
  Card GetCard(int32_t index) const { return cards.at(index); }
  // The first that was tapped, if any.
  Card TestSelection() const;

  base::Task<> PlayIntro(base::CancelToken token);
  // Turns the rest of the row, and clears it away.
  base::Task<> PlayOutro(base::CancelToken token);
  base::Task<> PlayReveal(Card target, FloorEntry drawn, base::CancelToken token);
  base::Task<> PlayShake(Card card, base::CancelToken token);
  void ShowAll() { SetShown(true); }
  void HideAll() { SetShown(false); }

 private:
  void SetShown(bool areShown);

  std::vector<Card> cards;
  engine::Ref<engine::Animator> animator;
};

}  // namespace tower
