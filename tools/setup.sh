# Shared by ./play, ./test, .ci/run and tools/render: installs what is missing and builds. Sourced by
# bash scripts that stand in the project's folder.

set -uo pipefail
started=$SECONDS

boost=libboost-dev
grep -qs '^VERSION_ID="12"$' /etc/os-release && boost=libboost1.81-dev  # libboost-dev is too old there
packages=(
    clang-19 clang-format-19 clang-tidy-19 lld-19 llvm-19 libclang-rt-19-dev cmake ninja-build ccache pkgconf
    libsdl2-dev libepoxy-dev libegl1 libgles2 libgl1-mesa-dri libharfbuzz-dev libpng-dev libvorbis-dev
    libssl-dev libsodium-dev libsqlite3-dev libicu-dev libpcre2-dev libzip-dev liblz4-dev libzstd-dev
    nlohmann-json3-dev libprotobuf-dev protobuf-compiler librsvg2-dev
    libcurl4-openssl-dev $boost ca-certificates
    libgtest-dev libbenchmark-dev python3-socketio python3-aiohttp openssl
    fonts-cherrybomb fonts-dosis fonts-noto-core fonts-noto-cjk fonts-noto-color-emoji
    python3-numpy sox csound fluidsynth abcmidi libebur128-1
    musescore-general-soundfont fluid-soundfont-gs sonic-pi-samples
)

say() { echo "$*" >&2; }
fail() { say "Stopped: $*"; exit 1; }

# Between these two, no other script installs packages or builds in this folder. The lock is on the folder itself, since
# a file in it could belong to another user.
lock() {
    mkdir -p build && exec 8<build || fail "the folder build can't be used."
    flock --timeout 1 8 2>/dev/null
    [ $? = 1 ] || return 0  # any other code than 1: locked, or the file system has no locks
    say "Waiting for another script that installs packages or builds here"
    flock 8
}
unlock() { exec 8>&-; }

install_packages() {
    if ! command -v apt-get dpkg-query >/dev/null; then
        # Only what a missing build folder cannot tell by itself.
        [ -e build/release/build.ninja ] || [ -e build/test/build.ninja ] ||
            say "This is not Debian. Needed here, by their names there: ${packages[*]}"
        return
    fi
    lock
    local installed missing
    installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' "${packages[@]}" 2>/dev/null | sed -n 's/^installed //p')
    missing=$(comm -23 <(printf '%s\n' "${packages[@]}" | sort) <(sort -u <<<"$installed"))
    [ -z "$missing" ] || apt_install $missing
    unlock
}

apt_install() {  # package...
    say "Installing: $*"
    local as_root=()
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || fail "packages are missing and there is no sudo. As root: apt-get install $*"
        as_root=(sudo)
    fi
    as_root+=(env LC_ALL=C DEBIAN_FRONTEND=noninteractive apt-get -qq)
    retry_while_locked "${as_root[@]}" update || fail "the list of packages could not be fetched."
    retry_while_locked "${as_root[@]}" install -y --no-install-recommends "$@" || fail "packages could not be installed."
}

# The system's own updates often run after a start, and apt-get fails meanwhile.
retry_while_locked() {  # apt-get command
    local errors notice="Waiting for another program that installs packages"
    until errors=$("$@" 2>&1 >/dev/null </dev/null 8>&-); do
        [[ $errors == *"Could not get lock"* ]] || { say "$errors"; return 1; }
        [ -z "$notice" ] || say "$notice"
        notice=
        sleep 5
    done
}

# build release|test|dev target...; JOBS limits the number of compilers.
build() {
    local kind=$1 log
    shift
    lock
    if [ ! -e "build/$kind/build.ninja" ]; then
        say "Preparing build/$kind"
        log=$(tools/configure "$kind" 2>&1) || { say "$log"; fail "the build could not be prepared."; }
    fi
    say "Building ($kind)"
    local quiet=(--quiet)
    [ -t 1 ] && quiet=()
    ninja "${quiet[@]}" ${JOBS:+-j "$JOBS"} -C "build/$kind" "$@" >&2 || fail "it does not build: see above."
    unlock
}
