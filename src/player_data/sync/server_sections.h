#pragma once
// The saved records that the game server keeps. The folder that owns one adds it, in any .cpp:
//
//   const player_data::ServerSectionOf<BetupData> betup(&AllPlayerDataDto::betupDataDto);
//
// This copies the members of the same name: see `CopySameMembers`. Where there is more to do, write the conversions:
//
//   std::optional<BetupDataDto> ToDto(const BetupData& data);         // absent: the server keeps what it has
//   BetupData FromDto(const BetupDataDto& section, BetupData local);  // `local` is what the device has now
//   const player_data::ServerSectionOf betup(&AllPlayerDataDto::betupDataDto, &ToDto, &FromDto);

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "player_data/saves/player_data_service.h"
#include "player_data/sync/same_members.h"

namespace player_data {

struct AllPlayerDataDto;

struct ServerSection {
  // For a record that ServerSectionOf doesn't fit. Its type must stand in the order of applying.
  static void Add(ServerSection section);
  // Null for a type that the server doesn't keep.
  static const ServerSection* Find(const std::string& typeName);
  // In the order in which a fetched record is applied, whichever was added first.
  static std::vector<const ServerSection*> All();
  // The records that have a place in that order, with or without a section.
  static std::vector<std::string> TypeNames();

  // Not the type itself: descriptions aren't ready while sections are added.
  const framework::DataType& (*type)();
  std::function<void(PlayerDataService& saves, AllPlayerDataDto& record)> send;
  // Changes files only with the Force operations, so that nothing becomes dirty.
  std::function<void(const AllPlayerDataDto& record, PlayerDataService& saves)> apply;
  // For progress that must never go back. If such a save is lost, the one that is begun in its place isn't sent until
  // the server's has been fetched, and then this says whether it has come further.
  std::function<bool(PlayerDataService& saves, const AllPlayerDataDto& record)> isAhead = {};
};

// Adds the ordinary kind of section: present it replaces the local record, and absent it deletes it.
template <class Data>
struct ServerSectionOf {
  template <class Dto>
  using IsAhead = bool (*)(const Data&, const Dto&);

  // What the server doesn't keep of the record stays as it is.
  template <class Record, class Dto>
  explicit ServerSectionOf(std::optional<Dto> Record::* section, IsAhead<Dto> isAhead = nullptr)
      : ServerSectionOf(section, &ToDto<Dto>, &FromDto<Dto>, isAhead) {}

  template <class Record, class Dto>
  ServerSectionOf(std::optional<Dto> Record::* section, std::optional<Dto> (*toDto)(const Data&))
      : ServerSectionOf(section, toDto, &FromDto<Dto>) {}

  template <class Record, class Dto>
  ServerSectionOf(std::optional<Dto> Record::* section, std::optional<Dto> (*toDto)(const Data&),
                  Data (*fromDto)(const Dto&, Data), IsAhead<Dto> isAhead = nullptr) {
    const auto send = [=](PlayerDataService& saves, Record& record) {
      record.*section = toDto(saves.GetPersistedData<Data>().Value());
    };
    const auto apply = [=](const Record& record, PlayerDataService& saves) {
      const Data local = saves.GetPersistedData<Data>().Value();
      if (record.*section) {
        saves.ForceOverrideLocalData(fromDto(*(record.*section), local));
      } else {
        saves.ForceDeleteLocalData<Data>();
      }
    };
    ServerSection added{&framework::DataType::Of<Data>, send, apply};
    if (isAhead) {
      added.isAhead = [=](PlayerDataService& saves, const Record& record) {
        return isAhead(saves.GetPersistedData<Data>().Value(), (record.*section).value_or(Dto()));
      };
    }
    ServerSection::Add(std::move(added));
  }

 private:
  template <class Dto>
  static std::optional<Dto> ToDto(const Data& data) {
    return AllMembers<Dto>(data, {});
  }

  template <class Dto>
  static Data FromDto(const Dto& section, Data local) {
    return AllMembers<Data>(section, std::move(local));
  }
};

}  // namespace player_data
