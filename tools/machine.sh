# What ./run and ./test share: they bring a bare machine to the point where the game builds and shows itself.
# Sourced, not started.

say() { printf '%s\n' "$*"; }

stop() {
    printf '%s\n' "$*" >&2
    exit 1
}

need_dotnet() {
    command -v dotnet >/dev/null 2>&1 || stop "The .NET SDK 10 is missing: install it (package dotnet-sdk-10.0, or from the maker's page), then start this again."
    case "$(dotnet --list-sdks 2>/dev/null)" in
        *10.*) ;;
        *) stop "The .NET SDK here is older than 10: install version 10, then start this again." ;;
    esac
    export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SKIP_FIRST_TIME_EXPERIENCE=1
}

# need_packages PACKAGE=PROOF ...: a proof is a file pattern that exists once the package is there.
need_packages() {
    missing=""
    for pair in "$@"; do
        package=${pair%%=*}
        proof=${pair#*=}
        # shellcheck disable=SC2086 # the pattern is meant to expand
        ls $proof >/dev/null 2>&1 || missing="$missing $package"
    done
    [ -n "$missing" ] || return 0
    command -v apt-get >/dev/null 2>&1 || stop "These packages are missing:$missing. Install them with this system's package manager, then start this again."
    as_root=""
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null 2>&1 || stop "These packages are missing:$missing. Install them as root with: apt-get install$missing"
        as_root=sudo
    fi
    say "Installing$missing"
    $as_root apt-get update -qq >/dev/null 2>&1
    # shellcheck disable=SC2086 # a list of words
    $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null 2>&1 ||
        stop "Installing$missing failed. Try by hand: apt-get install$missing"
}

need_fonts() {
    need_packages \
        "libfontconfig1=/usr/lib/*/libfontconfig.so.1" \
        "fonts-dejavu-core=/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf" \
        "fonts-noto-cjk=/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc" \
        "fonts-thai-tlwg=/usr/share/fonts/*/tlwg/Loma-Bold.*"
}

need_window() {
    need_packages \
        "libgl1=/usr/lib/*/libGL.so.1" \
        "libgl1-mesa-dri=/usr/lib/*/dri/swrast_dri.so" \
        "libx11-6=/usr/lib/*/libX11.so.6" \
        "libxrandr2=/usr/lib/*/libXrandr.so.2" \
        "libxinerama1=/usr/lib/*/libXinerama.so.1" \
        "libxcursor1=/usr/lib/*/libXcursor.so.1" \
        "libxi6=/usr/lib/*/libXi.so.6"
}

need_screen() {
    if [ -z "${DISPLAY:-}" ] && [ -z "${WAYLAND_DISPLAY:-}" ]; then
        need_packages "xvfb=/usr/bin/Xvfb" "xauth=/usr/bin/xauth"
    fi
}

build_content() {
    dotnet run --project tools/Content -c Release --no-build || stop "The content has faults: each line above names the file and what to mend."
}
