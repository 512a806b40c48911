#include <gmock/gmock.h>

#include <filesystem>
#include <map>

#include "base/features.h"
#include "base/json.h"
#include "base/text.h"
#include "engine/platform/files.h"
#include "engine_support/testing/game_fixture.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/saves/ostrel_json_serializer.h"
#include "player_data/saves/player_data_service.h"
#include "player_data/sync/server_sections.h"

namespace whole_game {
namespace {

using base::Type;
using player_data::AllPlayerDataDto;
using player_data::ServerSection;

// Gives each member of a record a value of its own, none of them the default.
class Filler {
 public:
  void Fill(const Type& type, void* value) {
    ++number;
    if (type.key == base::TypeOf<base::DateTime>().key) {
      *static_cast<base::DateTime*>(value) = ADay();
    } else if (type.key == base::TypeOf<base::SerializableDateTimeUtc>().key) {
      *static_cast<base::SerializableDateTimeUtc*>(value) = ADay();
    } else {
      FillByKind(type, value);
    }
  }

 private:
  base::DateTime ADay() const { return base::DateTime::Utc(2025, 1, 1).AddDays(number); }

  void FillByKind(const Type& type, void* value) {
    switch (type.kind) {
      case Type::Kind::Bool:
        *static_cast<bool*>(value) = true;
        break;
      case Type::Kind::Float:
        *static_cast<float*>(value) = static_cast<float>(number);
        break;
      case Type::Kind::Double:
        *static_cast<double*>(value) = number;
        break;
      case Type::Kind::Text:
        *static_cast<std::string*>(value) = "text" + std::to_string(number);
        break;
      case Type::Kind::Integer:
        type.StoreInteger(value, number);
        break;
      case Type::Kind::Enum:
        type.StoreInteger(value, type.names->Values().at(1));
        break;
      case Type::Kind::Record:
        FillMembers(type, value);
        break;
      case Type::Kind::List:
        FillElements(type, value, 2);
        break;
      case Type::Kind::Optional:
      case Type::Kind::Shared:
        FillElements(type, value, 1);
        break;
      case Type::Kind::Map:
        FillEntry(type, value);
        break;
      case Type::Kind::Custom:
      case Type::Kind::Opaque:
        break;
    }
  }

  void FillMembers(const Type& type, void* record) {
    for (const base::Field& field : type.fields) {
      if (!field.IsWriteOnly()) Fill(field.type(), field.In(record));
    }
  }

  void FillElements(const Type& type, void* list, size_t count) {
    type.resize(list, count);
    for (size_t index = 0; index < count; ++index) {
      if (type.storeFlag) {
        type.storeFlag(list, index, true);
      } else {
        Fill(type.element(), type.at(list, index));
      }
    }
  }

  void FillEntry(const Type& type, void* map) {
    const std::shared_ptr<void> key = type.keyType().Create();
    Fill(type.keyType(), key.get());
    Fill(type.element(), type.entry(map, key.get()));
  }

  int number = 0;
};

// The features don't run, so nothing but the sections looks at these records.
class ServerRecord : public engine_support::GameTest {
 protected:
  ServerRecord() { base::Features::RunOnly({}); }
  ~ServerRecord() override { base::Features::RunAll(); }

  std::string Send(const ServerSection& section) {
    record = {};
    section.send(saves, record);
    return base::ToJson(record, base::serverJson);
  }

  player_data::OstrelJsonSerializer serializer;
  player_data::PlayerDataService saves{serializer};
  AllPlayerDataDto record;
};

// A line for each saved record: its name, and what is sent for it.
std::map<std::string, std::string> WrittenDown() {
  const auto project = std::filesystem::canonical(engine::Files::Shipped()).parent_path();
  const std::string text = engine::Files::Read(project / "src/features/whole_game/server_record.txt").value();
  std::map<std::string, std::string> lines;
  for (const std::string& line : base::Split(text, '\n')) {
    const size_t blank = line.find(' ');
    if (blank != std::string::npos) lines[line.substr(0, blank)] = line.substr(blank + 1);
  }
  return lines;
}

TEST_F(ServerRecord, EachSectionIsSentAsItIsWrittenDownAndReadWhole) {
  std::map<std::string, std::string> written = WrittenDown();
  for (const ServerSection* section : ServerSection::All()) {
    const std::string name = section->type().Name();
    const std::shared_ptr<void> data = section->type().description.Create();
    Filler().Fill(section->type().description, data.get());
    saves.Persister().Write(section->type(), data);
    const std::string sent = Send(*section);
    EXPECT_EQ(sent, written[name]) << name;

    // The team event merges the server's record into the running event, and a league's week that is too long is cut.
    if (name == "BubblegumEventUserData" || name == "LeaguesTournamentUserData") continue;
    const AllPlayerDataDto answer = record;
    saves.Persister().Erase(section->type());
    section->apply(answer, saves);
    EXPECT_EQ(Send(*section), sent) << name;
  }
}

}  // namespace
}  // namespace whole_game
