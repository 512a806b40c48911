# What ./play, ./test and the tools share. Source it from bash.
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/../.." && pwd)

# Lets the compiler cache keep files that use a precompiled header.
export CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime

fail() {
  echo "$*" >&2
  exit 1
}

listed_packages() { grep -vE '^(#|$)' "$1"; }

missing_packages() {
  local installed
  installed=$(dpkg-query -W -f='${db:Status-Status} ${Package}\n' | awk '$1 == "installed" { print $2 }')
  listed_packages "$1" | grep -vxFf <(echo "$installed") || true
}

is_debian_12() { grep -qsx 'ID=debian' /etc/os-release && grep -qsx 'VERSION_ID="12"' /etc/os-release; }

# install_packages [LIST]
install_packages() {
  local list=${1:-$root/packages.txt} missing as_root=()
  if command -v dpkg-query > /dev/null; then
    missing=$(missing_packages "$list" | xargs)
  elif command -v clang++-19 > /dev/null; then
    return  # Another kind of system that somebody has prepared: CMake will name what is still missing.
  else
    missing=$(listed_packages "$list" | xargs)
  fi
  [ -n "$missing" ] || return 0
  is_debian_12 || fail "Ostrel needs these Debian 12 packages, or what your system calls them: $missing"
  echo "Installing: $missing" >&2
  [ "$(id -u)" = 0 ] || as_root=(sudo)
  "${as_root[@]}" apt-get update -qq >&2
  # shellcheck disable=SC2086
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >&2
}

# build PRESET [TARGET...]: all that it prints goes to the error stream, so that a tool's output stays its own.
build() {
  local preset=$1
  shift
  install_packages
  [ -f "$root/build/$preset/build.ninja" ] || cmake -S "$root" --preset "$preset" --log-level=WARNING > /dev/null
  cmake --build "$root/build/$preset" --target "${@:-all}" >&2
}

# run PRESET PROGRAM [ARGUMENT...]: builds the program and becomes it.
run() {
  build "$1" "$2"
  exec "$root/build/$1/bin/$2" "${@:3}"
}

# on_all_cores COMMAND...: a program of tests or of pictures, whose processes share its work.
on_all_cores() {
  seq 0 $(($(nproc) - 1)) | GTEST_TOTAL_SHARDS=$(nproc) xargs -P 0 -I {} env GTEST_SHARD_INDEX={} "$@"
}

# folder_with PATTERN GLOB: the folders under src/ or src/features/ in which a file of that kind matches the pattern.
folder_with() {
  (cd "$root/src" && grep -rlE --include="$2" "$1" . | sed 's#^\./features/#./#' | cut -d/ -f2 | sort -u) || true
}
