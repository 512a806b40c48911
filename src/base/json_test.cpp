/*
 * Tests reading and writing JSON through descriptions, as well as JsonValue, Quoted and
 * JsonObjectBuilder. The tests of described records share Offer, whose fields range over an enum,
 * an optional, a map, lists and a pointer to a base type. FullOffer fills the fields that are
 * empty by default, except the note. Errors are checked by their type and by parts of their
 * message.
 */
#include "base/json.h"

#include <gmock/gmock.h>

#include "base/errors.h"
#include "base/json_value.h"
#include "base/ordered_map.h"
#include "base/time.h"

namespace base {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

ENUM(Status, Open = 0, Closed = 1);

struct Prize : virtual Object {
  static void Describe(Describing<Prize>& type);
  int32_t amount = 1;
};

struct Chest : Prize {
  static void Describe(Describing<Chest>& type);
  std::string lid = "oak";
};

struct Stranger : virtual Object {
  static void Describe(Describing<Stranger>& type);
};

struct Offer {
  static void Describe(Describing<Offer>& type);

  void AddTags(const std::vector<std::string>& more) { tags.insert(tags.end(), more.begin(), more.end()); }

  // Starts at something other than zero, so a test can tell a kept default from a cleared member.
  int64_t GameID = 7;
  Status status = Status::Closed;
  float share = 1;
  std::optional<std::string> note;
  UnixTimestamp since{5};
  std::vector<std::string> tags{"new"};
  // std::vector<bool> packs its bits, so an element has no address of its own to hand out.
  std::vector<bool> days;
  OrderedMap<Status, uint8_t> counts;
  std::shared_ptr<Prize> prize;
};

DESCRIBE(Prize) {
  type.FIELD(amount);
}

DESCRIBE(Chest) {
  type.From<Prize>().FIELD(lid);
}

DESCRIBE(Stranger) {}

DESCRIBE(Offer) {
  type.FIELD(GameID, {.key = "id", .alias = "i"}).FIELD(status).FIELD(share).FIELD(note).FIELD(since, {.bare = true});
  // tagsAppend has only a setter: it can be read from JSON but doesn't appear in what is written.
  type.FIELD(tags).FIELD(days).FIELD(counts).FIELD(prize).Set<&Offer::AddTags>("tagsAppend");
}

Offer FullOffer() {
  Offer offer;
  offer.days = {true, false};
  offer.counts[Status::Closed] = 200;
  offer.prize = std::make_shared<Prize>();
  return offer;
}

TEST(Json, EachStyleHasItsFormAndReadsItBack) {
  const std::pair<JsonStyle, std::string> cases[] = {
      {savedJson,
       R"({"GameID":7,"status":1,"share":1.0,"note":null,"since":{"_seconds":5},"tags":["new"],"days":[true,false],)"
       R"("counts":{"keys":[{"value":1}],"values":[{"value":200}]},"prize":{"amount":1}})"},
      {mappedJson, R"({"id":7,"status":"Closed","share":1.0,"note":null,"since":5,"tags":["new"],"days":[true,false],)"
                   R"("counts":{"Closed":200},"prize":{"amount":1}})"},
      {serverJson, R"({"gameID":7,"status":"Closed","share":1.0,"since":{"_seconds":5},"tags":["new"],)"
                   R"("days":[true,false],"counts":{"Closed":200},"prize":{"amount":1}})"}};
  for (const auto& [style, text] : cases) {
    EXPECT_EQ(ToJson(FullOffer(), style), text);
    EXPECT_TRUE(Equal(FromJson<Offer>(text, style), FullOffer())) << text;
    // A byte order mark and indentation must make no difference to the reader.
    EXPECT_TRUE(Equal(FromJson<Offer>("\xEF\xBB\xBF" + ToJson(FullOffer(), style, true), style), FullOffer()));
  }
}

TEST(Json, WhatIsMissingKeepsItsDefaultExceptFromTheServer) {
  // `gameid` counts as unknown here, since the default style minds case: GameID stays 7.
  EXPECT_TRUE(Equal(FromJson<Offer>(R"({"unknown": [{"a": 1}], "gameid": 3})"), Offer{}));
  const Offer offer = FromJson<Offer>("{}", serverJson);
  // The server style clears what is missing, so the defaults 7 and "new" are gone.
  EXPECT_EQ(offer.GameID, 0);
  EXPECT_TRUE(offer.tags.empty());
}

TEST(Json, OverridesFillInPlaceReplaceListsAndAddToMaps) {
  Offer offer = FullOffer();
  // A second hold on the same object shows that it is filled in place, not replaced.
  const std::shared_ptr<Prize> prize = offer.prize;
  ReadJson(TypeOf<Offer>(), &offer, R"({
    // Any case will do.
    "PRIZE": {"amount": 9}, "days": [true], "counts": {"open": 1}, "tagsAppend": ["hot"],
    "id": 1, "i": 2, "since": 1700000000999
  })",
           mappedJson);
  EXPECT_EQ(prize->amount, 9);
  EXPECT_EQ(offer.days, std::vector{true});
  EXPECT_EQ(offer.counts.size(), 2u);
  EXPECT_EQ(offer.tags, (std::vector<std::string>{"new", "hot"}));
  // The key wins over the alias, though the alias comes later in the text.
  EXPECT_EQ(offer.GameID, 1);
  // 1700000000999 counts as milliseconds, and the 999 are cut off; the 5 of the style test counts
  // as seconds.
  EXPECT_EQ(offer.since.Seconds(), 1700000000);
}

TEST(Json, ATypeNameCreatesOnlyWhatFitsTheMember) {
  Offer offer;
  offer.prize = std::make_shared<Chest>();
  const std::string text = ToJson(offer, mappedJson);
  EXPECT_THAT(text, HasSubstr(R"("prize":{"$type":"Chest","amount":1,"lid":"oak"})"));
  EXPECT_TRUE(Equal(FromJson<Offer>(text, mappedJson), offer));
  // Stranger is an Object but no Prize, Offer is no Object at all, and Nobody names no type here.
  for (const std::string name : {"Stranger", "Offer", "Nobody"}) {
    EXPECT_THROW(FromJson<Offer>(R"({"prize": {"$type": ")" + name + "\"}}", mappedJson), JsonError) << name;
  }
}

TEST(Json, AnErrorNamesTheFileTheLineAndWhatWasExpected) {
  const std::pair<const char*, const char*> cases[] = {
      {"{\n\"id\": true}", "offer.json, line 2: expected a whole number, but found true}"},
      {"{\n\n\"counts\": {\"Open\": 256}}", "line 3: expected a whole number of 8 bits, but found 256"},
      {R"({"status": "Ajar"})", "expected a value of Status, but found Ajar"},
      {R"({"share": null})", "expected a number"},
      {R"({"share": 1e99})", "expected a number"},
      {R"({"id": 1 "share": 2})", "expected a comma or }"},
      {"{} {}", "expected the end of the text"}};
  for (const auto& example : cases) {
    EXPECT_THAT([&] { FromJson<Offer>(example.first, mappedJson, "offer.json"); },
                ThrowsMessage<JsonError>(HasSubstr(example.second)));
  }
}

TEST(Json, CutOffAndBottomlessTextsAreErrors) {
  Offer offer = FullOffer();
  offer.note = "\"Ö\" \U0001F36C\x01";
  const std::string text = ToJson(offer);
  for (size_t length = 0; length < text.size(); ++length) {
    // A copy of the exact length has nothing after the cut, so a memory checker can catch a reader
    // that runs on. The whole text ends with the offer's closing brace, so every shorter one is
    // incomplete.
    const std::vector<char> cut(text.begin(), text.begin() + length);
    EXPECT_THROW(FromJson<Offer>({cut.data(), cut.size()}), JsonError) << length;
  }
  // Skipping an unknown member must also limit its depth, or a million open lists could exhaust
  // the stack.
  EXPECT_THROW(FromJson<Offer>(R"({"unknown":)" + std::string(1'000'000, '[')), JsonError);
}

TEST(Json, TextsAndNumbersSurvive) {
  EXPECT_EQ(Quoted("a\"\n\x01é\U0001F36C", true), R"("a\"\n\u0001\u00E9\uD83C\uDF6C")");
  EXPECT_EQ(FromJson<std::string>(R"("\u00e9\ud83c\udf6c\/")"), "é\U0001F36C/");
  // 0.1f has to be formatted as a float: as a double it would give 0.10000000149011612.
  EXPECT_EQ(ToJson(std::vector<float>{0.1f, -60, 1e20f, INFINITY}), "[0.1,-60.0,1e+20,0.0]");
  EXPECT_EQ(FromJson<uint64_t>(ToJson(UINT64_MAX)), UINT64_MAX);
  EXPECT_EQ(FromJson<int64_t>(ToJson(INT64_MIN)), INT64_MIN);
}

TEST(JsonValue, KeepsOrderAndDigits) {
  JsonValue value = JsonValue::Parse(R"({"b": 1.50, "a": [null, "x"], "c": true})");
  EXPECT_EQ(value["a"][1].AsText(), "x");
  // The missing member reads as null, and null is not a number.
  EXPECT_THROW(value["missing"].AsInteger(), JsonError);
  value.Remove("a");
  // With "a" gone from the middle, "c" must still find its own value.
  EXPECT_EQ(value.Set("d", 4).ToString(), R"({"b":1.50,"c":true,"d":4})");
}

TEST(JsonObjectBuilder, PutsItsBlanks) {
  const auto build = [](Blanks blanks) { return JsonObjectBuilder(blanks).Add("a", 1).Add("b", "\"").ToString(); };
  EXPECT_EQ(build(Blanks::Both), R"({"a": 1, "b": "\""})");
  EXPECT_EQ(build(Blanks::AfterColon), R"({"a": 1,"b": "\""})");
  EXPECT_EQ(build(Blanks::None), R"({"a":1,"b":"\""})");
}

}  // namespace
}  // namespace base
