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

# missing_packages LIST: its lines of which no package is installed. Whoever has clang-21 has a clang(>=1:19).
missing_packages() {
  dpkg-query -W -f='${db:Status-Status} ${Package}\n' | awk -F '[ |]' '
    /^installed / { installed[$2] }
    /^installed .*-(19|[2-9][0-9])(-dev)?$/ { sub(/-[0-9]+/, "", $2); installed[$2 "(>=1:19)"] }
    !/ / { for (i = 1; i <= NF; i++) if ($i in installed) next; print }' - <(listed_packages "$1")
}

# unavailable_packages LINE...: those that apt-get can't install. Each question takes a second, so the first is about all.
unavailable_packages() {
  local line
  if apt-get satisfy --simulate "$@" &> /dev/null; then return; fi
  for line in "$@"; do
    apt-get satisfy --simulate "$line" &> /dev/null || echo "$line"
  done
}

install_by_apt() {
  local unavailable as_root=()
  [ "$(id -u)" = 0 ] || as_root=(sudo)
  echo "Some packages are missing: asking apt-get for them." >&2
  if ! "${as_root[@]}" env true 2> /dev/null; then
    await_root "$@"
    return
  fi
  "${as_root[@]}" apt-get update -qq >&2 || true  # The source that fails may be one that isn't needed.
  unavailable=$(unavailable_packages "$@" | xargs)
  [ -z "$unavailable" ] || fail "Ostrel needs these packages, which apt-get can't install here: $unavailable"
  echo "Installing: $*" >&2
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get satisfy -y -qq --no-install-recommends "$@" >&2
}

# await_root LINE...: for who has no sudo, or may not use it.
await_root() {
  echo "Ostrel goes on by itself as soon as root has installed them with this command:" >&2
  echo "  apt-get update; PATH=/usr/sbin:/usr/bin:/sbin:/bin apt-get satisfy -y$(printf ' %q' "$@")" >&2
  [ -z "${CI:-}" ] || exit 1  # Nobody reads it there.
  while [ -n "$(missing_packages <(printf '%s\n' "$@"))" ]; do sleep 1; done
}

# install_packages [LIST]
install_packages() {
  local list=${1:-$root/packages.txt} missing
  if command -v dpkg-query > /dev/null; then
    missing=$(missing_packages "$list" | xargs)
  elif command -v clang++-{19..99} clang++ > /dev/null; then
    return  # Another kind of system that somebody has prepared: CMake will name what is still missing.
  else
    missing=$(listed_packages "$list" | xargs)
  fi
  [ -n "$missing" ] || return 0
  command -v apt-get > /dev/null || fail "Ostrel needs these packages, or what your system calls them: $missing"
  # shellcheck disable=SC2086
  install_by_apt $missing
}

# forget_the_future FOLDER: after a clock that was ahead. Sources from then would be compiled anew at every start, and what
# was built then would pass for newer than any edit. A minute's grace is for another start, which may be building now.
forget_the_future() {
  [ -z "$(find "$1/.ninja_log" -newermt '1 minute' 2> /dev/null)" ] || rm -rf "$1"
  find "$root"/{CMake*,cmake,src,tools} -newermt '1 minute' -exec touch {} + 2> /dev/null || true
}

# cached FOLDER NAME: what CMake has noted there.
cached() { sed -n "s/^$2:[A-Z]*=//p" "$1/CMakeCache.txt" 2> /dev/null || true; }

# configure PRESET: anew if the checkout was moved or copied, its presets were edited, or its compiler has gone.
configure() {
  local folder=$root/build/$1
  [ "$(cached "$folder" CMAKE_HOME_DIRECTORY)" -ef "$root" ] &&
    command -v "$(cached "$folder" CMAKE_CXX_COMPILER)" > /dev/null || rm -rf "$folder"
  forget_the_future "$folder"
  [ "$folder/build.ninja" -nt "$root/CMakePresets.json" ] ||
    cmake --fresh -S "$root" --preset "$1" --log-level=WARNING > /dev/null
}

# build PRESET [TARGET...]: all that it prints goes to the error stream, so that a tool's output stays its own.
build() {
  local preset=$1
  shift
  install_packages
  configure "$preset"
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
