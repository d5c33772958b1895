# What ./run, ./test and .ci/run share: packages, configuring, building.

top=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

say() { printf '== %s\n' "$*"; }

# Tells at once what would stop the build with a riddle.
check_place() {
    local others
    if [[ $top == *[][\(\)\&\$\;\'\"\`\#]* ]]; then
        say "No build is possible in $top: the path must have no brackets and none of & \$ ; ' \" \` #"
        exit 1
    fi
    others=$(find "$top/build" -maxdepth 2 ! -writable ! -user "$EUID" -print -quit 2>/dev/null || true)
    if [[ -n $others ]]; then
        say "$top/build has files of another user, as after a start with sudo. Run this as root, then start again:"
        printf 'chown -R %q %q\n' "$(id -un)" "$top/build"
        exit 1
    fi
}
check_place

install_packages() {
    local missing=() package
    while read -r package; do
        [[ -z $package || $package == \#* ]] && continue
        dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null | grep -qx installed || missing+=("$package")
    done < "$top/packages.txt"
    ((${#missing[@]} == 0)) && return
    local root=()
    if ((EUID != 0)); then
        if ! command -v sudo >/dev/null; then
            say "Packages are missing. Run this as root, then start again as yourself:"
            echo "apt-get install ${missing[*]}"
            exit 1
        fi
        root=(sudo)
    fi
    say "Installing ${missing[*]}"
    "${root[@]}" apt-get update -q
    "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends "${missing[@]}"
}

# build PRESET [TARGET...]: configures when needed, builds everything or the targets named. With CI set,
# warnings are errors.
build() {
    local preset=$1 folder=$top/build/$1 log configured
    shift
    log=$folder/configure.log
    mkdir -p "$folder"
    # What was configured before the clone was moved has its old paths.
    configured=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null || true)
    [[ $configured -ef $top ]] || rm -f "$folder/CMakeCache.txt" "$folder/build.ninja"
    if [[ ! -f $folder/build.ninja || -n ${CI:-} ]]; then
        say "Configuring build/$preset"
        (cd "$top" && cmake --preset "$preset" ${CI:+-DKETTRIC_WERROR=ON}) > "$log" 2>&1 || { cat "$log"; exit 1; }
    fi
    say "Building build/$preset"
    cmake --build "$folder" ${1:+--target "$@"}
}
