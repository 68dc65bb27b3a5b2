# What ./run and ./test share: they bring a bare machine to the point where the game builds and shows itself.
# Sourced, not started.
# shellcheck disable=SC2034 # what it names is used there

say() { printf '%s\n' "$*"; }

stop() {
    printf '%s\n' "$*" >&2
    exit 1
}

# What Debian may lack, as PACKAGE=PROOF: a file pattern that exists once the package is there.
# An SDK that was only unpacked lacks what it needs itself.
for_game="
    ca-certificates=/etc/ssl/certs/ca-certificates.crt
    libicu-dev=/usr/lib/*/libicuuc.so.*
    libfontconfig1=/usr/lib/*/libfontconfig.so.1
    fonts-dejavu-core=/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf
    fonts-noto-cjk=/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc
    fonts-symbola=/usr/share/fonts/truetype/ancient-scripts/Symbola*.ttf
    fonts-thai-tlwg=/usr/share/fonts/*/tlwg/Loma-Bold.*
    libspeex1=/usr/lib/*/libspeex.so.1"
for_window="
    libgl1=/usr/lib/*/libGL.so.1
    libgl1-mesa-dri=/usr/lib/*/dri/*_dri.so
    libx11-6=/usr/lib/*/libX11.so.6
    libxrandr2=/usr/lib/*/libXrandr.so.2
    libxinerama1=/usr/lib/*/libXinerama.so.1
    libxcursor1=/usr/lib/*/libXcursor.so.1
    libxi6=/usr/lib/*/libXi.so.6"
for_virtual_screen="xvfb=/usr/bin/Xvfb xauth=/usr/bin/xauth"

need_dotnet() {
    dotnet --list-sdks 2>/dev/null | grep -q '^10\.' ||
        stop "The .NET SDK 10 is missing: install it (package dotnet-sdk-10.0, or from the maker's page), then start this again."
    # Some machines come with such a variable, which a build would take for its own.
    unset Platform PLATFORM platform
    export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SKIP_FIRST_TIME_EXPERIENCE=1
}

# need_packages PACKAGE=PROOF ...: installs what is missing. The game runs without some of them, and says so itself where it doesn't.
need_packages() {
    # A Mac brings all of it.
    [ "$(uname)" != Darwin ] || return 0
    missing=""
    for pair in "$@"; do
        # shellcheck disable=SC2086 # the pattern is meant to expand
        ls ${pair#*=} >/dev/null 2>&1 || missing="$missing ${pair%%=*}"
    done
    [ -n "$missing" ] || return 0
    as_root="env"
    [ "$(id -u)" = 0 ] || as_root=sudo
    if command -v apt-get >/dev/null 2>&1 && say "Installing$missing" && $as_root true 2>/dev/null; then
        $as_root apt-get update -qq >/dev/null 2>&1 || true
        packages=$missing
        missing=""
        patience=300
        # One by one: where one can't be had, the others can. Another installation that never ends is waited for only once.
        for package in $packages; do
            $as_root env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=$patience install -y -qq --no-install-recommends "$package" >/dev/null 2>&1 ||
                { missing="$missing $package" patience=1; }
        done
    fi
    [ -z "$missing" ] || say "If something is missing below, install as root what Debian calls$missing"
}

# may_build: not in another user's folder, nor on a disk that only reads.
may_build() { (mkdir -p .build && : >>.build/lock) 2>/dev/null; }

# alone COMMAND ...: two builds at once would write the same files, so the second one waits.
alone() {
    # What was built there before can be used all the same.
    may_build || { "$@"; return; }
    {
        if command -v flock >/dev/null 2>&1; then
            flock -n 9 || { say "Waiting for another build"; flock 9; }
        fi
        # What stays running after the build must not hold the lock.
        "$@" 9>&-
    } 9>.build/lock
}

# build_all LAST_WORDS [COMMAND]: what to say when it fails, after the compiler's own words; and how to build, unless it is everything.
build_all() {
    say "Building"
    log=$(mktemp)
    # shellcheck disable=SC2086 # a list of words
    dotnet ${2:-build Runemarch.slnx} -c Release -v q --nologo >"$log" 2>&1
    code=$?
    # Tools that crash don't speak of errors: then all that they said counts.
    [ $code = 0 ] || { grep -E 'error|rror\(s\)' "$log" || cat "$log"; } | sort -u | head -n 40 >&2
    rm -f "$log"
    [ $code = 0 ] || stop "$1"
}

build_content() {
    dotnet run --project tools/Content -c Release || stop "The content has faults: each line above names the file and what to mend."
}

# sources [TESTS]: the files that the game is made of.
sources() {
    find src tools content Directory.*.props Directory.*.targets \( -name bin -o -name obj \) -prune -o -type f "$@" -print
}

# build_game PROGRAM: builds it and its content, unless no source was changed, added or removed since the last time.
build_game() {
    stamp=.build/game
    names=$(sources | cksum)
    if [ -f "$1" ] && [ -f out/content/built-in.bundle ] && [ "$(cat $stamp 2>/dev/null)" = "$names" ] && [ -z "$(sources -newer $stamp)" ]; then
        return 0
    fi
    may_build || stop "The game has to be built, but you may not write in $PWD: copy that folder, or make it yours."
    # What a build left half written, on a full disk or when it was broken off, would count as done.
    [ ! -f $stamp.next ] || rm -rf out/game src/*/obj/Release tools/Content/obj/Release
    # Dated before the build: what is changed while that runs counts as new.
    rm -f $stamp
    echo "$names" >$stamp.next
    build_all "The game doesn't build: see the lines above." "publish src/Desktop"
    build_content
    mv $stamp.next $stamp
}
