# What ./play and ./check share: everything between a bare Debian 12 and a finished build in build/play.
# Read by bash, in the repository's folder.

say() { echo "$*" >&2; }
stop() { say "$*"; exit 1; }

# Else build/ and the saved games would belong to root.
leave_sudo() {
    if [ "$EUID" = 0 ] && [ -n "$SUDO_USER" ] && [ "$SUDO_USER" != root ]; then
        exec sudo -H -u "$SUDO_USER" "$PWD/$(basename "$0")" "$@"
    fi
}

find_home() {
    [ -n "$HOME" ] || HOME=$(getent passwd "$(id -u)" | cut -d: -f6)
    export HOME
}

# What has to be built needs a folder that the player may write to, under a path that CMake and ninja can take.
need_folder() {
    local LC_ALL=C   # elsewhere letters of other scripts may pass for control signs
    local opening=${PWD//[^\[]/} closing=${PWD//[^\]]/}
    if ! mkdir -p build 2>/dev/null || [ ! -w build ]; then
        stop "You may not write to $PWD, and there is something to build. Copy the folder to a place of your own and start there."
    fi
    if [[ $PWD == *[\"\$\#\;\\*?\|\<\>[:cntrl:]]* || ${#opening} != ${#closing} ]]; then
        stop "Nothing can be built in $PWD: the tools take no path with \" \$ # ; \\ * ? | < > or a single square bracket. Please rename the folder."
    fi
}

# Behind "# hosting" stands what players never need.
wanted_packages() { sed "${1:-/^# hosting/,\$d}; s/#.*//" packages.txt | tr -s ' \n' '\n\n' | sed '/^$/d' | sort -u; }

missing_packages() {
    comm -23 <(wanted_packages "$1") <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u)
}

install_packages() {
    local as=() install=(apt-get install -y --no-install-recommends -o DPkg::Lock::Timeout=600 "$@")
    if [ "$EUID" != 0 ]; then
        as=(sudo)
        if ! { command -v sudo && { sudo -n true || { [ -t 0 ] && sudo -v -p "Your password, to install them: " 2>&3; }; }; } \
            3>&2 >/dev/null 2>&1; then
            say "You may not install packages here. Ask an administrator to run this, then start again:"
            stop "apt-get update; ${install[*]}"
        fi
    fi
    "${as[@]}" apt-get update -q >&2   # may fail while another one updates: go on with the lists that are there
    "${as[@]}" env DEBIAN_FRONTEND=noninteractive "${install[@]}" >&2 || stop "The packages were not installed; apt-get says why above."
}

# need_packages [hosting]
need_packages() {
    local done=build/packages-complete${1:+-$1} missing
    if [ "$done" -nt packages.txt ] && [ "$done" -nt /var/lib/dpkg/status ]; then return; fi
    missing=$(missing_packages ${1:+"/^# hosting/d"})
    if [ -n "$missing" ]; then
        say "Debian packages still missing: $(wc -w <<<"$missing")."
        install_packages $missing
    fi
    mkdir -p build && touch "$done"
}

# The package of all cuts would put 1,540 files into every program's font menu; the game uses 20 of them.
need_fonts() {
    local fonts=${XDG_CACHE_HOME:-$HOME/.cache}/quarrix/fonts list=$PWD/assets/fonts/extra-cuts.txt work
    if cmp -s "$list" "$fonts/complete"; then return; fi
    work=$(mktemp -d) || return
    if mkdir -p "$fonts" && (cd "$work" && apt-get download -o Acquire::Retries=0 fonts-noto-extra && dpkg-deb --fsys-tarfile ./*.deb |
            tar -x --strip-components=6 -C "$fonts" --wildcards $(sed 's|^|*/|' "$list")) >"$work/log" 2>&1; then
        cp "$list" "$fonts/complete"
    else
        say "The narrow heavy fonts could not be fetched; headings appear in Noto Sans Bold until the next start finds them."
    fi
    rm -rf "$work"
}

# build PRESET [TARGET...]
build() {
    local folder=build/$1 preset=$1 quiet=() log
    shift
    if [ ! -f "$folder/build.ninja" ] || ! grep -qxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "$folder/CMakeCache.txt"; then
        if [ "$preset" = play ]; then say "Building the game. The first time takes a few minutes."; fi
        log=$(cmake --fresh --preset "$preset" 2>&1) || stop "$log"
    fi
    [ -t 2 ] || quiet=(--quiet)
    (cd "$folder" && NINJA_STATUS="Building %p " ninja "${quiet[@]}" "$@") >&2 || exit 1
}
