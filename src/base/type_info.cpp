#include "base/type_info.h"

#include <bit>
#include <cstring>
#include <mutex>
#include <unordered_map>

#include "base/digest.h"
#include "base/errors.h"
#include "base/json_value.h"
#include "base/numbers.h"
#include "base/text.h"

namespace base {
namespace {

using Kind = Type::Kind;

struct Registry {
  std::mutex mutex;
  std::unordered_map<TypeKey, TypeGetter> byKey;
  std::vector<TypeGetter> inOrder;
};

Registry& TheRegistry() {
  static auto* registry = new Registry;
  return *registry;
}

// Drops the module after a comma, and the namespace before the last dot.
std::string_view SimpleName(std::string_view qualified) {
  const std::string_view name = Trim(qualified.substr(0, qualified.find(',')));
  return name.substr(name.find_last_of(".:+") + 1);
}

bool IsCalled(const Type& type, std::string_view name) {
  return type.name == name || type.name == SimpleName(name);
}

bool EqualMaps(const Type& type, const void* a, const void* b) {
  size_t matches = 0;
  type.forEach(a, [&](const void* keyA, const void* valueA) {
    type.forEach(b, [&](const void* keyB, const void* valueB) {
      if (Equal(type.keyType(), keyA, keyB) && Equal(type.element(), valueA, valueB)) ++matches;
    });
  });
  return matches == type.count(a) && matches == type.count(b);
}

bool EqualElements(const Type& type, const void* a, const void* b) {
  if (type.count(a) != type.count(b)) return false;
  for (size_t i = 0; i < type.count(a); ++i) {
    if (!Equal(type.element(), type.at(a, i), type.at(b, i))) return false;
  }
  return true;
}

bool EqualRecords(const Type& type, const void* a, const void* b) {
  if (type.key == typeid(JsonValue)) return *static_cast<const JsonValue*>(a) == *static_cast<const JsonValue*>(b);
  for (const Field& field : type.fields) {
    if (!field.IsWriteOnly() && !Equal(field.type(), field.In(a), field.In(b))) return false;
  }
  return true;
}

bool EqualPointees(TypedPointer a, TypedPointer b) {
  if (!a.object || !b.object) return a.object == b.object;
  return a.type->key == b.type->key && Equal(*a.type, a.object, b.object);
}

template <class Number>
bool EqualNumbers(const void* a, const void* b) {
  const Number first = *static_cast<const Number*>(a);
  const Number second = *static_cast<const Number*>(b);
  return first == second || (first != first && second != second);
}

int32_t Fold(int64_t value) {
  return Low32(value ^ (value >> 32));
}

// Equal numbers with different bits (the zeros, the not-a-numbers) share a hash.
int32_t HashNumber(double number) {
  return number == 0 || number != number ? 0 : Fold(std::bit_cast<int64_t>(number));
}

int32_t Mix(int32_t hash, const Type& type, const void* value) {
  const bool absent = (type.kind == Kind::Optional || type.kind == Kind::Shared) && type.count(value) == 0;
  return absent ? hash : WrapMultiply(hash, 397) ^ Hash(type, value);
}

template <class Signed>
int64_t Load(const void* value, bool isSigned) {
  Signed number;
  std::memcpy(&number, value, sizeof number);
  return isSigned ? number : static_cast<int64_t>(static_cast<std::make_unsigned_t<Signed>>(number));
}

template <class Signed>
bool Store(void* value, int64_t number, bool isSigned) {
  const auto narrow = static_cast<Signed>(number);
  if (Load<Signed>(&narrow, isSigned) != number) return false;
  std::memcpy(value, &narrow, sizeof narrow);
  return true;
}

}  // namespace

Type::Type(const std::type_info& id, size_t size) : key(id), name(NameOf(id)), size(size) {}

std::shared_ptr<void> Type::Create() const {
  if (makeShared) return makeShared();
  if (!make) throw InvalidOperationError("Cannot create an object of type " + FullNameOf(key));
  return std::shared_ptr<void>(make(), destroy);
}

int64_t Type::LoadInteger(const void* value) const {
  if (size == 4) return Load<int32_t>(value, isSigned);
  if (size == 8) return Load<int64_t>(value, isSigned);
  return size == 2 ? Load<int16_t>(value, isSigned) : Load<int8_t>(value, isSigned);
}

bool Type::StoreInteger(void* value, int64_t number) const {
  if (size == 4) return Store<int32_t>(value, number, isSigned);
  if (size == 8) return Store<int64_t>(value, number, isSigned);
  return size == 2 ? Store<int16_t>(value, number, isSigned) : Store<int8_t>(value, number, isSigned);
}

const Field* Type::FindField(std::string_view fieldName, bool anyCase) const {
  for (const Field& field : fields) {
    if (field.name == fieldName) return &field;
  }
  for (const Field& field : fields) {
    if (anyCase && EqualsAnyCase(field.name, fieldName)) return &field;
  }
  return nullptr;
}

bool Type::DerivesFrom(const Type& other) const {
  for (const Base& base : bases) {
    if (base.type().DerivesFrom(other)) return true;
  }
  return key == other.key;
}

void* Type::Upcast(void* object, const Type& target) const {
  if (key == target.key) return object;
  for (const Base& base : bases) {
    if (void* part = base.type().Upcast(base.cast(object), target)) return part;
  }
  return toObject && target.fromObject ? target.fromObject(toObject(object)) : nullptr;
}

const Type* FindType(TypeKey key) {
  Registry& registry = TheRegistry();
  std::unique_lock lock(registry.mutex);
  const auto found = registry.byKey.find(key);
  if (found == registry.byKey.end()) return nullptr;
  const TypeGetter type = found->second;
  lock.unlock();
  return &type();
}

const Type* FindType(std::string_view storedName) {
  for (const Type* type : DescribedTypes()) {
    if (IsCalled(*type, storedName)) return type;
  }
  return nullptr;
}

std::vector<const Type*> DescribedTypes() {
  Registry& registry = TheRegistry();
  std::unique_lock lock(registry.mutex);
  const std::vector<TypeGetter> getters = registry.inOrder;
  lock.unlock();
  std::vector<const Type*> types;
  for (const TypeGetter type : getters) types.push_back(&type());
  return types;
}

TypedPointer CreateInto(const Type& shared, void* member, std::string_view storedName) {
  const Type& declared = shared.element();
  std::vector<const Type*> candidates = DescribedTypes();
  candidates.insert(candidates.begin(), &declared);
  for (const Type* type : candidates) {
    const bool mayFit = type->DerivesFrom(declared) || (type->toObject && declared.fromObject);
    if (!IsCalled(*type, storedName) || !mayFit || !type->CanCreate()) continue;
    const std::shared_ptr<void> object = type->Create();
    void* part = type->Upcast(object.get(), declared);
    if (!part) continue;
    shared.point(member, std::shared_ptr<void>(object, part));
    return {type, object.get()};
  }
  return {};
}

bool Equal(const Type& type, const void* a, const void* b) {
  switch (type.kind) {
    case Kind::Bool:
    case Kind::Integer:
    case Kind::Enum:
      return type.LoadInteger(a) == type.LoadInteger(b);
    case Kind::Float:
      return EqualNumbers<float>(a, b);
    case Kind::Double:
      return EqualNumbers<double>(a, b);
    case Kind::Text:
      return *static_cast<const std::string*>(a) == *static_cast<const std::string*>(b);
    case Kind::Record:
      return EqualRecords(type, a, b);
    case Kind::List:
    case Kind::Optional:
      return EqualElements(type, a, b);
    case Kind::Map:
      return EqualMaps(type, a, b);
    case Kind::Shared:
      return EqualPointees(type.pointee(a), type.pointee(b));
    default:
      return type.toText ? type.toText(a) == type.toText(b) : a == b;
  }
}

int32_t Hash(const Type& type, const void* value) {
  int32_t hash = 2;
  switch (type.kind) {
    case Kind::Bool:
    case Kind::Integer:
    case Kind::Enum:
      return type.size == 8 ? Fold(type.LoadInteger(value)) : Low32(type.LoadInteger(value));
    case Kind::Float:
      return HashNumber(*static_cast<const float*>(value));
    case Kind::Double:
      return HashNumber(*static_cast<const double*>(value));
    case Kind::Text:
      return StableHash(*static_cast<const std::string*>(value));
    case Kind::Record:
      for (const Field& field : type.fields) {
        if (!field.IsWriteOnly()) hash = Mix(hash, field.type(), field.In(value));
      }
      return hash;
    case Kind::List:
      for (size_t i = 0; i < type.count(value); ++i) hash = Mix(hash, type.element(), type.at(value, i));
      return hash;
    case Kind::Map:
      type.forEach(value, [&](const void* key, const void*) { hash ^= Hash(type.keyType(), key); });
      return hash;
    case Kind::Optional:
    case Kind::Shared:
      return type.count(value) == 0 ? 0 : Hash(type.element(), type.at(value, 0));
    default:
      return type.toText ? StableHash(type.toText(value)) : 0;
  }
}

void Blank(const Type& type, void* value) {
  if (type.resize) {
    type.resize(value, 0);
  } else if (type.kind == Kind::Text) {
    static_cast<std::string*>(value)->clear();
  } else if (type.kind == Kind::Record) {
    for (const Field& field : type.fields) {
      if (!field.IsWriteOnly() && !field.hidden) Blank(field.type(), field.In(value));
    }
  } else if (type.kind != Kind::Custom && type.kind != Kind::Opaque) {
    std::memset(value, 0, type.size);
  }
}

namespace detail {

bool RegisterType(const std::type_info& id, TypeGetter type) {
  Registry& registry = TheRegistry();
  const std::lock_guard lock(registry.mutex);
  if (registry.byKey.emplace(id, type).second) registry.inOrder.push_back(type);
  return true;
}

void AddField(Type& record, std::string_view name, const Member& member, TypeGetter type, Cast address) {
  record.fields.push_back({member, name, type, address, nullptr, {}});
}

void AddSetter(Type& record, std::string_view name, TypeGetter type, void (*set)(void*, void*)) {
  record.fields.push_back({{}, name, type, nullptr, set, {}});
}

void AddBase(Type& record, TypeGetter base, Cast cast) {
  record.bases.push_back({base, cast});
  for (Field field : base().fields) {
    field.toOwner.insert(field.toOwner.begin(), cast);
    record.fields.push_back(std::move(field));
  }
}

TypedPointer AsOwnClass(TypedPointer declared, const std::type_info& id, const void* whole) {
  const Type* own = declared.type->key == id ? nullptr : FindType(id);
  return own ? TypedPointer{own, const_cast<void*>(whole)} : declared;
}

}  // namespace detail
}  // namespace base
