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

# Runs apt-get, once more while the machine installs something itself, as a new one does.
apt_get() {
    local waited=0
    until "${root[@]}" env LC_ALL=C DEBIAN_FRONTEND=noninteractive apt-get -q "$@" 2> "$log"; do
        if ! grep -q 'Could not get lock' "$log" || ((SECONDS > 600)); then
            cat "$log" >&2
            exit 1
        fi
        ((waited++)) || say "Waiting for another installation on this machine" >&2
        sleep 5
    done
}

install_packages() {
    local missing=() package root=() reached log=$top/build/apt.log
    while read -r package; do
        [[ -z $package || $package == \#* ]] && continue
        dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null | grep -qx installed || missing+=("$package")
    done < "$top/packages.txt"
    ((${#missing[@]} == 0)) && return
    if ((EUID != 0)); then
        # `sudo -v` would ask for a password also where commands need none.
        if ! command -v sudo >/dev/null || ! sudo true; then
            say "Packages are missing. Run this as root, then start again as yourself:"
            echo "apt-get install ${missing[*]}"
            exit 1
        fi
        root=(sudo)
    fi
    say "Installing ${missing[*]}"
    mkdir -p "$top/build"
    # Without a network this succeeds, and the installation would complain about each package.
    reached=$(apt_get update)
    if ! grep -qE '^(Hit|Get):' <<< "$reached"; then
        say "No package can be downloaded: $(sed -n '1s/^W: //p' "$log")"
        exit 1
    fi
    apt_get install -y --no-install-recommends "${missing[@]}"
}

# alone NAME COMMAND...: runs the command when no other start does anything of that name. What it starts and leaves
# running would keep the lock, so a program that stays is started elsewhere.
alone() {
    mkdir -p "$top/build"
    (
        flock -n 8 || { say "Waiting for another start in this clone"; flock 8; }
        "${@:2}"
    ) 8> "$top/build/$1.lock"
}

# build PRESET [TARGET...]: configures when needed, builds everything or the targets named. With CI set,
# warnings are errors.
build() { alone "build-$1" build_preset "$@"; }

build_preset() {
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
