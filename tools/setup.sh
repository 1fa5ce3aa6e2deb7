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

configure() {
  mkdir -p build
  local foreign
  foreign=$(find build "build/$1" "build/$1/.ninja_log" -maxdepth 0 ! -writable 2>/dev/null | head -n 1 || true)
  [ -z "$foreign" ] || fail "$foreign belongs to $(stat -c %U "$foreign"), who has built the game here. Take it over: sudo chown -R $(id -un) build"
  install_packages
  [ -f "build/$1/build.ninja" ] || { say "Configuring"; cmake --preset "$1" >"build/$1.log" 2>&1 || { cat "build/$1.log"; exit 1; }; }
}
run_ninja() { ninja -C "build/$1" "${@:2}" | { grep --line-buffered -vE 'no work to do|Entering directory' || true; }; }

# build PRESET TARGET...
build() {
  configure "$1"
  [ ! -s "build/$1/worked-on.txt" ] || : >"build/$1/worked-on.txt"
  run_ninja "$@"
}

# The same for somebody who waits: what is out of date is compiled source by source, without optimizing, as long as it is little. So is
# what is being changed, however much else is out of date.
build_soon() {
  configure "$1"
  local folder=build/$1 parts changed
  local list=$folder/worked-on.txt
  run_ninja "$1" build.ninja                   # finds sources that came or went
  sed '/^build build.ninja:/,/^$/d' "$folder/build.ninja" >"$folder/look.ninja"       # or it would only look at itself
  parts=$({ cat "$list"; ninja -C "$folder" -f look.ninja -n "${@:2}" | sed -n 's,.*/joined/\(\(src\|server\)/.*\)\.cpp\.o$,\1,p' || true; } | sort -u)
  if [ "$(wc -l <<<"$parts")" -gt 6 ]; then
    changed=$({ git diff --name-only HEAD; git ls-files --others --exclude-standard; } 2>/dev/null | grep '\.cpp$' || true)
    parts=$(for part in $parts; do ! grep -sqF "${changed:-none}" "$folder/joined/$part.cpp" || echo "$part"; done)
  fi
  [ "$parts" = "$(cat "$list")" ] || printf '%s' "${parts:+$parts$'\n'}" >"$list"
  run_ninja "$@" | tee "$folder/soon.log" && return
  lacks_include "$folder/soon.log" || return 1
  say "Perhaps only an #include is missing. Once more, with the sources of each folder together:"
  build "$@"
}

# Whether each source that failed, compiled for itself, lacks first of all what some header has: a neighbour in its folder may have
# brought that along. All other mistakes stay mistakes among neighbours.
lacks_include() {
  local error name
  while read -r error; do
    case $error in
      *"incomplete type"* | *"incomplete return type"* | *"undefined template"* | *"expected class name"*) continue ;;
      *"undeclared identifier '"* | *"unknown type name '"* | *"no template named '"* | *" named '"*"' in namespace"*) ;;
      *) return 1 ;;
    esac
    name=$(cut -d "'" -f 2 <<<"$error")
    [[ $name = [A-Z]* || $error = *"in namespace"* ]] && name+='\b' || name+='::'         # a variable's name stands in some header, too
    grep -rqE --include='*.h' "\b$name" src server || return 1
  done < <(awk '/^FAILED: / { if (isOpen || !/apart\.dir/) print "?"; isOpen = /apart\.dir/; any = 1 }
                isOpen && / error: / { print; isOpen = 0 }
                END { if (isOpen || !any) print "?" }' "$1")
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
