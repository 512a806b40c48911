#pragma once

#include <map>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/assets/assets.h"
#include "engine/core/key.h"
#include "engine/drawing/sprite.h"

namespace engine {

class Painter;
struct Paint;

// Values by name. Any can be set and read back, but all others than these draw nothing, and log one warning a name:
//   _MainTex, _BaseMap          the picture
//   _Color, _BaseColor, _Tint   multiply it
//   _Alpha, _Opacity            fade it
//   _Overbright                 lights it up, 0 to 1
//   _Grey, _Additive            from 0.5: without colour; added as light
//   _Cutoff                     dissolves it: the height of the edge, 0 to 1, which is soft for 0.03 either way
//   _Enable_on_Disable_off      1: what lies below the edge is seen, so it appears; 0: what lies above, so it goes
// As an .asset file:  Material  numbers={_Grey=1} colors={_Tint=#fcd} textures={_MainTex=coin}
class Material : public DataAsset {
 public:
  static void Describe(base::Describing<Material>& type);

  Ref<Material> Copy() const { return New<Material>(*this); }

  void Set(std::string_view name, float value) { Set(name, Vec4(value, 0, 0, 0)); }
  void Set(std::string_view name, Vec4 value);
  void Set(std::string_view name, Color value) { Set(name, Vec4(value.r, value.g, value.b, value.a)); }
  void Set(std::string_view name, Ref<Sprite> texture);
  bool Has(Key name) const { return values.contains(name) || textures.contains(name); }
  float Get(Key name, float otherwise = 0) const { return GetVector(name, Vec4(otherwise)).x; }
  Vec4 GetVector(Key name, Vec4 otherwise = {}) const;
  // White when it isn't set.
  Color GetColor(Key name) const;
  Ref<Sprite> GetTexture(Key name) const;
  Ref<Sprite> MainTexture() const;

  Paint Applied(Paint paint) const;

 private:
  void SetNumbers(std::map<std::string, float> numbers);
  void SetColors(std::map<std::string, Color> colors);
  void SetTextures(std::map<std::string, Ref<Sprite>> pictures);

  std::unordered_map<Key, Vec4> values;
  std::unordered_map<Key, Ref<Sprite>> textures;
};

}  // namespace engine
