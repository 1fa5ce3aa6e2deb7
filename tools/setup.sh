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
