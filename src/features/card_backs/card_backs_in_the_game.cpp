/*
 * Connects the card backs to the rest of the game: the board asks for a picture, the achievements
 * check what is equipped, and the registrations supply the services behind both.
 */
#include "board/cards/card_view.h"
#include "features/card_backs/card_back_resolver.h"
#include "features/card_backs/card_back_view.h"
#include "features/card_backs/popups/card_back_reveals.h"
#include "framework/context/registration.h"
#include "kit/achievements.h"

namespace card_backs {
namespace {

class BoardCardBack final : public board::ICardBackProvider {
 public:
  engine::Ref<engine::Sprite> EquippedCardBack() const override {
    // Asked afresh on each call, so a back equipped between two calls shows in the second.
    return PictureOf(Services::CardBacks().EquippedCardBack());
  }
};

const kit::EarnedAchievements achievements([] {
  // The default back needs no choice by the player, so it earns nothing.
  if (Services::CardBacks().EquippedCardBack() == CardBackUserData::DefaultCardBack) return;
  kit::GooglePlayGamesAchievements::Unlock(kit::Achievement::NewDeckWhodis);
});

const framework::ServiceGroup services("card_backs", [](framework::Registration& game) {
  game.Add<ICardBackService, CardBackService>(game.Saved<CardBackUserData>(), Settings::CardBackSettings());
  game.Add<board::ICardBackProvider, BoardCardBack>();
});

const framework::ServiceGroup resolver("card_backs/resolver", [](framework::Registration& game) {
  // Takes the service that the group above adds.
  game.Add<CardBackResolver>(game.Get<ICardBackService>());
  game.Add<PartsReveal>();
  game.Add<CardBacksReveal>();
});

}  // namespace
}  // namespace card_backs
