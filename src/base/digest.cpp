/*
 * Computes digests, hashes and random identifiers as text or numbers. The MD5 and SHA-256
 * functions share one path, from Digest's raw bytes to Hex's digits, while the two 32-bit hashes
 * do their own arithmetic and rely on unsigned overflow wrapping around.
 */
#include "base/digest.h"

#include <fmt/core.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <span>
#include <vector>

#include "base/errors.h"
#include "base/text.h"

namespace base {
namespace {

std::string Hex(std::span<const uint8_t> bytes, std::string_view separator = {}) {
  std::vector<std::string> pairs;
  for (const uint8_t byte : bytes) pairs.push_back(fmt::format("{:02x}", byte));
  return Join(pairs, separator);
}

std::vector<uint8_t> Digest(std::string_view text, const EVP_MD* method) {
  // OpenSSL writes the whole digest without asking for the buffer's size, so the size must come
  // from the same method.
  std::vector<uint8_t> digest(EVP_MD_get_size(method));
  if (!EVP_Digest(text.data(), text.size(), digest.data(), nullptr, method, nullptr)) {
    throw Error("The digest could not be computed.");
  }
  return digest;
}

}  // namespace

std::string Md5Pairs(std::string_view text) {
  return ToUpper(Hex(Digest(text, EVP_md5()), "-"));
}

std::string Sha256(std::string_view text) {
  return Hex(Digest(text, EVP_sha256()));
}

// Units at even and odd positions feed separate halves: of "abc" the first takes a and c, the
// second b.
int32_t StableHash(std::string_view text) {
  uint32_t halves[] = {352654597, 352654597};
  const std::u16string units = ToUnits(text);
  for (size_t i = 0; i < units.size(); ++i) halves[i % 2] = (halves[i % 2] * 33) ^ units[i];
  return static_cast<int32_t>(halves[0] + halves[1] * 1566083941u);
}

uint32_t Fnv1(std::string_view text) {
  uint32_t hash = 2166136261u;
  // Multiplies before the XOR; the other order would be FNV-1a. Without the cast, a byte above 127
  // would be sign-extended where char is signed.
  for (const char byte : text) hash = (hash * 16777619u) ^ static_cast<uint8_t>(byte);
  return hash;
}

std::string NewGuid() {
  uint8_t bytes[16];
  if (RAND_bytes(bytes, sizeof bytes) != 1) throw Error("The system has no random bytes to give.");
  bytes[6] = (bytes[6] & 0x0F) | 0x40;  // version 4
  bytes[8] = (bytes[8] & 0x3F) | 0x80;  // the standard variant
  std::string guid = Hex(bytes);
  // Ascending positions in the finished text, each counting the dashes before it.
  for (const size_t dash : {8, 13, 18, 23}) guid.insert(dash, 1, '-');
  return guid;
}

}  // namespace base
