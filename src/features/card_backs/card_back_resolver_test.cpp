/*
 * Checks how the resolver splits an item into what is kept and what is exchanged, against a mock
 * with three backs of five parts each. The results are compared as text, such as "CardBackPart3*3
 * FreeEntry*6 ", with a space after each entry. In these tests a surplus part is worth 3 free
 * entries and a surplus back 10.
 */
#include "features/card_backs/card_back_resolver.h"

#include <gtest/gtest.h>

#include "features/card_backs/testing/mock_card_back_service.h"

namespace card_backs {
namespace {

using enum rules::ItemType;

// Back 3 lacks three parts and back 4 two; 5 is owned. Only 4 can be drawn.
class CardBackResolving : public testing::Test {
 protected:
  CardBackResolving() {
    Add(CardBack3, CardBackPart3);
    Add(CardBack4, CardBackPart4).RandomlyRewardable = true;
    Add(CardBack5, CardBackPart5);
    backs.parts = {{CardBack3, 2}, {CardBack4, 3}};
    backs.owned = {CardBack5};
  }

  CardBackSetting& Add(CardBackType cardBack, CardBackType part) {
    // The reference is good only until the next Add, which may move the elements of the vector.
    CardBackSetting& setting = backs.settings.cardBacksSettings.emplace_back();
    setting.Id = cardBack;
    setting.PartsId = part;
    setting.Parts = 5;
    return setting;
  }

  static std::string TextOf(const CardBackResolver::Items& items) {
    std::string text;
    for (const auto& item : items) text += base::TextOf(item.Type) + "*" + std::to_string(item.Amount) + " ";
    return text;
  }
  std::string Resolve(const rules::InventoryItem& item) {
    // Nothing is deposited in the mock, so each call starts from the same missing parts. The
    // replacements do pile up within a test.
    return TextOf(CardBackResolver(backs).Resolve(item, replacements));
  }

  MockCardBackService backs;
  economy::InventoryItemReplacements replacements;
};

TEST_F(CardBackResolving, WhatThePlayerHasNoUseForIsExchanged) {
  EXPECT_EQ(Resolve({CardBackPart3, 5}), "CardBackPart3*3 FreeEntry*6 ");
  // Checked before the cases below, which add further originals for FreeEntry.
  EXPECT_EQ(TextOf(replacements.OriginalsReplacedBy(FreeEntry)), "CardBackPart3*2 ");

  // Of three generic parts, two fill back 4; the third finds no candidate and becomes 3 entries.
  // Types 22 have no setting, so they are exchanged like owned ones.
  const std::pair<rules::InventoryItem, std::string> cases[] = {
      {{CardBackPart5, 2}, "FreeEntry*6 "},
      {{CardBack5, 1}, "FreeEntry*10 "},
      {{CardBack3, 2}, "CardBack3*1 FreeEntry*10 "},
      {{CardBackPartGeneric, 3}, "CardBackPart4*2 FreeEntry*3 "},
      {{CardBackPart22, 1}, "FreeEntry*3 "},
      {{CardBack22, 1}, "FreeEntry*10 "},
      {{CardBack3, 0}, ""},
      {{Coins, 5}, ""},
  };
  for (const auto& [item, expected] : cases) EXPECT_EQ(Resolve(item), expected) << base::TextOf(item.Type);
}

TEST_F(CardBackResolving, OnlyAMysteryPartMayLandOnAnOwnedBack) {
  // Index 2 is back 5, the owned one.
  backs.settings.cardBacksSettings[2].RandomlyRewardable = true;
  std::set<std::string> mysteries;
  // Two parts can be drawn, so 60 tries make it practically certain that both outcomes turn up.
  for (int draw = 0; draw < 60; ++draw) {
    mysteries.insert(Resolve({CardBackPartMystery, 1}));
    EXPECT_EQ(Resolve({CardBackPartGeneric, 1}), "CardBackPart4*1 ");
  }
  EXPECT_EQ(mysteries, (std::set<std::string>{"CardBackPart4*1 ", "FreeEntry*3 "}));

  for (CardBackSetting& setting : backs.settings.cardBacksSettings) setting.RandomlyRewardable = false;
  // Without a single back to draw, even mystery parts are exchanged: 2 times 3.
  EXPECT_EQ(Resolve({CardBackPartMystery, 2}), "FreeEntry*6 ");
}

}  // namespace
}  // namespace card_backs
