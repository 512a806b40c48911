/*
 * Keeps a material's named values and textures and applies them to a Paint. The setters for whole
 * maps pass through Set, which warns of names that nothing draws but stores them anyway. A getter
 * answers a default for an absent name, so Applied needs no checks of its own.
 */
#include "engine/drawing/material.h"

#include <algorithm>
#include <set>

#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/drawing/painter.h"
#include "engine/platform/console.h"

namespace engine {
namespace {

// A name listed here raises no warning; one that new drawing code reads must be added.
constexpr Key drawnProperties[] = {"_MainTex", "_BaseMap",  "_Color",   "_BaseColor",
                                   "_Tint",    "_Alpha",    "_Opacity", "_Overbright",
                                   "_Grey",    "_Additive", "_Cutoff",  "_Enable_on_Disable_off"};

// Shared by all materials, so a name is warned of once until the reset hook clears the set.
std::set<Key> warnedOf;
const ResetHook forgetWarnings([] { warnedOf.clear(); });

void WarnUnlessDrawn(std::string_view name) {
  if (std::ranges::count(drawnProperties, Key(name)) == 0 && warnedOf.insert(name).second) {
    Console::Write(Console::Warning, "Nothing draws the material property " + std::string(name));
  }
}

}  // namespace

DATA_ASSET(Material);

DESCRIBE(Material) {
  type.Set<&Material::SetNumbers>("numbers").Set<&Material::SetColors>("colors").Set<&Material::SetTextures>(
      "textures");
}

void Material::Set(std::string_view name, Vec4 value) {
  WarnUnlessDrawn(name);
  values[name] = value;
}

void Material::Set(std::string_view name, Ref<Sprite> texture) {
  WarnUnlessDrawn(name);
  textures[name] = std::move(texture);
}

Vec4 Material::GetVector(Key name, Vec4 otherwise) const {
  const auto found = values.find(name);
  return found == values.end() ? otherwise : found->second;
}

Color Material::GetColor(Key name) const {
  // White when absent, which leaves a colour multiplied by it unchanged.
  const Vec4 value = GetVector(name, Vec4(1));
  return {value.x, value.y, value.z, value.w};
}

Ref<Sprite> Material::GetTexture(Key name) const {
  const auto found = textures.find(name);
  return found == textures.end() ? nullptr : found->second;
}

Ref<Sprite> Material::MainTexture() const {
  const Ref<Sprite> main = GetTexture("_MainTex");
  // _BaseMap counts when _MainTex is absent or null.
  return main ? main : GetTexture("_BaseMap");
}

Paint Material::Applied(Paint paint) const {
  paint.color = paint.color * GetColor("_Color") * GetColor("_BaseColor") * GetColor("_Tint");
  // The two multiply: 0.5 and 0.5 leave a quarter of the alpha.
  paint.color.a *= Get("_Alpha", 1) * Get("_Opacity", 1);
  // Numbers serve as switches from 0.5 up; below that the paint keeps the filter it came with.
  if (Get("_Grey") >= 0.5f) {
    paint.filter = Filter::Grey;
  }
  if (Get("_Additive") >= 0.5f) {
    paint.blend = Blend::Add;
  }
  return paint;
}

void Material::SetNumbers(std::map<std::string, float> numbers) {
  // Adds to what is stored; names that are not in the map keep their values.
  for (const auto& [name, number] : numbers) {
    Set(name, number);
  }
}

void Material::SetColors(std::map<std::string, Color> colors) {
  for (const auto& [name, color] : colors) {
    Set(name, color);
  }
}

void Material::SetTextures(std::map<std::string, Ref<Sprite>> pictures) {
  for (const auto& [name, picture] : pictures) {
    Set(name, picture);
  }
}

}  // namespace engine
