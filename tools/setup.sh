# Sourced by ./play and ./test: installs what is missing, configures and builds.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

say() { printf '\033[1m%s\033[0m\n' "$*"; }
fail() { printf '%s\n' "$*" >&2; exit 1; }

install_packages() {
  local wanted missing
  wanted=$(grep -v '^#' tools/packages.txt)
  missing=$(export LC_ALL=C; comm -23 <(sort <<<"$wanted") <(dpkg-query -W -f '${Package} ${db:Status-Abbrev}\n' 2>/dev/null | awk '$2 == "ii" { print $1 }' | sort))
  [ -n "$missing" ] || return 0
  local sudo=()
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null || fail "These Debian packages are missing, install them as root: apt-get install" $missing
    sudo=(sudo)
  fi
  say "Installing" $missing
  export DEBIAN_FRONTEND=noninteractive
  "${sudo[@]}" apt-get update -qq || true
  "${sudo[@]}" apt-get install -y -qq --no-install-recommends $missing >build/packages.log 2>&1 \
    || fail "Debian's packages could not be installed (build/packages.log says why). Needed: apt-get install" $missing
}

# build PRESET TARGET...
build() {
  local preset=$1; shift
  mkdir -p build
  install_packages
  [ -f "build/$preset/build.ninja" ] || { say "Configuring"; cmake --preset "$preset" >"build/$preset.log" 2>&1 || { cat "build/$preset.log"; exit 1; }; }
  ninja -C "build/$preset" "$@" | { grep --line-buffered -vE 'no work to do|Entering directory' || true; }
}

each_file() { find src server tests world bench tools -name "$1" -print0 | xargs -0 -P "$(nproc)" -n 40 "${@:2}"; }

# format [--check]: sets code and layouts in their one form, or only names those that are not.
format() {
  local layouts=build/format-layouts
  mkdir -p build
  [ "$layouts" -nt tools/format/layouts.cpp ] || clang++-19 -std=c++23 -O1 tools/format/layouts.cpp -o "$layouts"
  if [ "${1:-}" = --check ]; then
    local found
    found=$(each_file '*.[ch]*' clang-format-19 --dry-run -Werror 2>&1 | sed -n 's/:[0-9]*:[0-9]*: error: .*/ is not formatted/p' | sort -u
            each_file '*.xml' "$layouts" --check) || true
    [ -z "$found" ] || fail "$found"$'\n'"./test --format mends that."
  else
    each_file '*.[ch]*' clang-format-19 -i
    each_file '*.xml' "$layouts"
  fi
}
