#pragma once

#include <optional>
#include <string>

#include "stand_ins/storage/database.h"

namespace stand_ins {

// The e-mail addresses that accounts are bound to. Whoever knows one can log in: accounts never leave this machine.
class Addresses {
 public:
  explicit Addresses(Database& database);

  // In lower case and without blanks around it. Absent for what is no address.
  static std::optional<std::string> Tidied(std::string_view typed);

  std::optional<std::string> Of(int64_t coreUserId);
  std::optional<int64_t> OwnerOf(const std::string& address);
  void Bind(const std::string& address, int64_t coreUserId);
  void Release(int64_t coreUserId);

 private:
  Database& database;
};

}  // namespace stand_ins
