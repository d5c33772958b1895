# What ./run, ./test and .ci/run share: packages, configuring, building.

top=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

say() { printf '== %s\n' "$*"; }

install_packages() {
    local missing=() package
    while read -r package; do
        [[ -z $package || $package == \#* ]] && continue
        dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null | grep -qx installed || missing+=("$package")
    done < "$top/packages.txt"
    ((${#missing[@]} == 0)) && return
    say "Installing ${missing[*]}"
    local root=()
    if ((EUID != 0)); then
        command -v sudo >/dev/null || { say "Install these packages as root, then start again."; exit 1; }
        root=(sudo)
    fi
    "${root[@]}" apt-get update -q
    "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends "${missing[@]}"
}

# build PRESET [TARGET...]: configures when needed, builds everything or the targets named. With CI set,
# warnings are errors.
build() {
    local preset=$1 log
    shift
    log=$top/build/$preset/configure.log
    mkdir -p "$top/build/$preset"
    if [[ ! -f $top/build/$preset/build.ninja || -n ${CI:-} ]]; then
        say "Configuring build/$preset"
        (cd "$top" && cmake --preset "$preset" ${CI:+-DKETTRIC_WERROR=ON}) > "$log" 2>&1 || { cat "$log"; exit 1; }
    fi
    say "Building build/$preset"
    cmake --build "$top/build/$preset" ${1:+--target "$@"}
}
