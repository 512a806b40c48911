#pragma once

#include "contracts/economy/product.h"
#include "features/shop/tokens/event_token_service.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace engine {
class Image;
class Label;
}  // namespace engine
namespace ui {
class StateRoot;
}

namespace shop {

// Sells one pack of an event's tokens, and closes itself when that is bought.
class TokensUpsellPopup final : public ui::OstrelPopupController, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<TokensUpsellPopup>& type);

  static engine::Ref<TokensUpsellPopup> Open(TokensUpsellType type, const economy::Product& pack);

 private:
  void Init(TokensUpsellType type, const economy::Product& pack);

  engine::Ref<ui::StateRoot> stateRoot;
  engine::Ref<engine::Image> tokenIcon;
  engine::Ref<engine::Label> price;
  engine::Ref<engine::Label> quantity;
  engine::Ref<engine::Button> buyButton;
};

}  // namespace shop
