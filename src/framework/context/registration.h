#pragma once
// How a folder adds its services to the game. At namespace level:
//
//   const framework::ServiceGroup services("dice", [](framework::Registration& game) {
//     game.Add<IDiceRollService, DiceRollService>(game.Saved<DiceRollUserData>(), game.bus, game.Get<ITimeProvider>());
//   });
//
// app/service_registration.cpp says when each group has its turn. A group is named after its folder; a folder whose
// services stand at several places has further ones, such as "teams/feed".

#include <string_view>
#include <vector>

#include "base/registry.h"
#include "framework/context/context.h"
#include "framework/persistence/persisted.h"

namespace framework {

// Lets a line say no more than what it makes, and of what.
class Registration {
 public:
  explicit Registration(GameContext& context) : context(context) {}
  virtual ~Registration() = default;

  // Under Key and under its own class.
  template <class Key, class Service = Key, class... Arguments>
  Service& Add(Arguments&&... arguments) {
    return context.Add<Key, Service>(std::forward<Arguments>(arguments)...);
  }
  // One that has had its turn. It is made, but not yet initialized.
  template <class Key>
  Key& Get() const {
    return context.GetService<Key>();
  }
  template <class Record>
  Persisted<Record> Saved() const {
    return Persisted<Record>(Saves());
  }

  GameContext& context;
  IEventBus& bus = context;

 protected:
  virtual IDataPersister& Saves() const = 0;

  // Gives a group its turn. None need be there, unless a feature of that very name runs.
  void AddGroup(std::string_view name);
  // Fails if a group was given none.
  void CheckThatAllGroupsHadTheirTurn() const;

 private:
  std::vector<std::string_view> turns;
};

struct ServiceGroup : base::Registry<ServiceGroup> {
  ServiceGroup(std::string_view name, void (*add)(Registration&), base::Origin origin = base::Origin::current())
      : Registry(origin), name(name), add(add) {}

  std::string_view name;
  void (*add)(Registration&);
};

}  // namespace framework
