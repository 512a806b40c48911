#include "native/marshalling.h"

#include <gmock/gmock.h>

#include "base/errors.h"
#include "native/commerce/catalog.h"
#include "native/crossing.h"
#include "native/modules/ads.h"
#include "native/modules/device_info.h"
#include "native/modules/guild_records.h"
#include "native/modules/help_center.h"
#include "native/modules/identity_info.h"
#include "native/modules/privacy.h"
#include "native/record_hash.h"

namespace native {
namespace {

using testing::ElementsAre;
using testing::StrEq;
using testing::ThrowsMessage;
using Words = std::vector<std::string>;

// The block, eight bytes at a time: "@16" points into it, a quoted text is pointed to, all else is a number.
Words WordsOf(const MultiLevelStructAllocator& allocator) {
  constexpr uint64_t lowestAddress = 1ull << 36;
  const std::span<const std::byte> block = allocator.Block();
  const auto start = reinterpret_cast<uint64_t>(block.data());
  Words words;
  for (size_t offset = 0; offset + 8 <= block.size(); offset += 8) {
    const auto word = Read<uint64_t>(&block[offset]);
    if (word >= start && word <= start + block.size()) {
      words.push_back("@" + std::to_string(word - start));
    } else {
      words.push_back(word >= lowestAddress ? "'" + Read<std::string>(&block[offset]) + "'" : std::to_string(word));
    }
  }
  return words;
}

template <class R>
Words Marshalled(const R& record) {
  MultiLevelStructAllocator allocator;
  EXPECT_EQ(Read<R>(allocator.Marshal(record)), record);
  EXPECT_EQ(allocator.Block().size() % 8, 0u);
  return WordsOf(allocator);
}

template <class R>
std::vector<int> BytesOf(const R& record) {
  MultiLevelStructAllocator allocator;
  allocator.Marshal(record);
  std::vector<int> bytes;
  for (std::byte each : allocator.Block()) bytes.push_back(static_cast<int>(each));
  return bytes;
}

TEST(Marshalling, SectionsFollowDepthFirstAlsoInARecordThatBeginsWithItsList) {
  const CatalogClientStateDescriptor two{
      {{"p1", CatalogDataProviderInfo{"d1", {"a", "b", "c"}}}, {"p2", CatalogDataProviderInfo{"d2"}}}};
  EXPECT_EQ(Marshalled(two), (Words{"@16", "2", "'p1'", "@48", "'p2'", "@96", "'d1'", "@72", "3", "'a'", "'b'", "'c'",
                                    "'d2'", "@120", "0"}));

  const CatalogClientStateDescriptor one{{{"p", CatalogDataProviderInfo{"d", {"a", std::nullopt}}}}};
  EXPECT_EQ(Marshalled(one), (Words{"@16", "1", "'p'", "@32", "'d'", "@56", "2", "'a'", "0"}));

  const CatalogClientStateDescriptor equalAndBare{{{""}, {""}}};
  EXPECT_EQ(Marshalled(equalAndBare), (Words{"@16", "2", "''", "0", "''", "0"}));
}

TEST(Marshalling, AnEmptyListSharesItsPlaceWithTheNext) {
  CatalogResolvedProduct product;
  product.Displays.resize(2);
  product.InternalPrices.resize(1);
  product.Contents.resize(3);
  product.BonusContents.resize(1);
  const Words words = Marshalled(product);
  ASSERT_EQ(words.size(), 272u / 8);
  EXPECT_THAT(words, testing::IsSupersetOf({"@120", "@152", "@176", "@248", "@248"}));

  EXPECT_EQ(Marshalled(HelpCenterOptionalParams{"41", 250}),
            (Words{"'41'", "250", "@64", "0", "@64", "0", "@64", "0"}));
}

TEST(Marshalling, TheElementsOfAnArrayComeBeforeWhatTheyPointTo) {
  const auto int32 = AdsSignalType::YSTRA_ADS_SIGNAL_TYPE_INT32;
  MultiLevelStructAllocator allocator;
  allocator.MarshalArray<AdsGameSignal>({{"a", int32, {5, 0, 0, 0}}, {"b", int32, {1, 0, 0, 0}}});
  EXPECT_EQ(WordsOf(allocator),
            (Words{"'a'", "1", "@64", "4", "'b'", "1", "@68", "4", std::to_string(5 + (1ll << 32))}));
}

TEST(Marshalling, FlagsAreOneByteAndPaddingIsZero) {
  EXPECT_THAT(BytesOf(IdentityInfoProviderLogicFilter{true, false, true, true}), ElementsAre(1, 0, 1, 1, 0, 0, 0));
  EXPECT_THAT(BytesOf(OtConsentConfig{{}, {}, {1, 1, -1, 1, 1}}),
              ElementsAre(0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 1, 0xFF, 1, 1, 0, 0, 0));
  EXPECT_EQ(Marshalled(IdentityConfig{.RetryInterval = 200}), (Words{"0", "200", "0", "0", "0"}));
  EXPECT_EQ(Marshalled(PopupGuardConfig{"m", {}, "b", true}), (Words{"'m'", "0", "'b'", "1"}));

  const uint8_t flags[] = {2, 0};
  EXPECT_EQ(Read<IdentityInfoProviderExternalInfo>(flags), (IdentityInfoProviderExternalInfo{true, false}));
}

TEST(Marshalling, CountsOutOfRangeAreRefusedByName) {
  std::byte zeros[sizeOf<GuildsGuild>] = {};
  EXPECT_EQ(Read<GuildsGuild>(zeros), GuildsGuild{});

  std::fill_n(zeros + 80, 4, std::byte{0xFF});
  EXPECT_THAT([&] { Read<GuildsGuild>(zeros); },
              ThrowsMessage<base::IndexOutOfRangeError>(
                  StrEq("Array members length is out of range. Length: -1, max length: 2147483647")));
  EXPECT_THAT([&] { Read<HelpCenterOptionalParams>(zeros + 24); },
              ThrowsMessage<base::IndexOutOfRangeError>(
                  StrEq("Array options length is out of range. Length: 4294967295, max length: 2147483647")));

  using Token = Arguments<Array<uint8_t, "token">, Count<uint64_t>>;
  EXPECT_THAT([&] { Token::Receive([](auto) {}, zeros, 1ull << 31); },
              ThrowsMessage<base::IndexOutOfRangeError>(
                  StrEq("Array token is out of range. Length 2147483648, max length 2147483647")));
}

TEST(RecordHash, MixesThePresentFieldsInTheOrderOfDeclaration) {
  EXPECT_EQ(Hash(GuildsMinMaxConstraints{1, 5}), ((794 ^ 1) * 397) ^ 5);
  EXPECT_EQ(Hash(HelpCenterAbTest{{}, 3}), 794 ^ 3);
  EXPECT_EQ(Hash(GuildsCoreUserIds{{(1ll << 32) + 2, 4}}), ((794 ^ 3) * 397) ^ 4);
  // Its avatars lie before the time stamp in native memory, but are declared after it.
  EXPECT_EQ(Hash(PlayerInfo{.CoreUserId = 1, .LastSignInTimestampMs = 9, .Avatars = {{}}}),
            ((((794 ^ 1) * 397) ^ 9) * 397) ^ 2);

  EXPECT_EQ(Hash(DeviceSimInfo{"a", ""}), Hash(DeviceSimInfo{"a", ""}));
  EXPECT_NE(Hash(DeviceSimInfo{"a", ""}), Hash(DeviceSimInfo{"a"}));
}

}  // namespace
}  // namespace native
