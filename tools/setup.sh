# What ./play and ./test share: find out what is missing, install it, build. To be sourced in bash.
set -euo pipefail

DESKTOP="g++ cmake ninja-build ccache pkg-config libsdl2-dev libopenal-dev libgles-dev libgl1-mesa-dri libglm-dev
	nlohmann-json3-dev libenet-dev libstb-dev libwebsockets-dev nodejs npm"
BROWSER="emscripten dpkg-dev libdeflate-tools"
TESTING="libgtest-dev libbenchmark-dev xvfb xauth chromium ibus-hangul xdotool dbus haproxy iproute2"

say()  { printf '%s\n' "$*" >&2; }
fail() { say "$*"; exit 1; }

# What was built as root belongs to root: the player couldn't change it later.
locked=$(find * ! -user "$(id -u)" ! -writable ! -type l -print -quit)
[ -z "$locked" ] || fail "$locked isn't yours, perhaps because ./play was started as root once.
Make it yours, then try again: sudo chown -R $(id -un) ${PWD@Q}"

# npm comes with Debian's package of that name, or with a nodejs from elsewhere, which conflicts with that package.
have() {
	if [ "$1" = npm ]; then command -v npm > /dev/null; return; fi
	[ "$(dpkg-query -W -f '${db:Status-Status}' "$1" 2> /dev/null)" = installed ]
}

# Shows apt's progress in one line that is written anew each time; prints nothing when the output isn't a terminal.
show_percent() {
	local kind percent
	while IFS=: read -r kind _ percent _; do
		if [ -t 2 ] && [[ $kind = ??status ]]; then printf '\r%3d %% ' "${percent%%.*}" >&2; fi
	done
	if [ -t 2 ]; then printf '\r      \r' >&2; fi
}

need() {  # packages
	local missing=() name root=()
	command -v dpkg-query > /dev/null || { say "This is no Debian: have these at hand yourself: $*"; return; }
	for name in "$@"; do have "$name" || missing+=("$name"); done
	if [ ${#missing[@]} = 0 ]; then return; fi

	if [ "$(id -u)" != 0 ]; then
		command -v sudo > /dev/null || fail "Some packages are missing. Install them as root: apt-get install ${missing[*]}"
		root=(sudo)
		if [ "${CI:-}" = true ] || [ ! -t 0 ]; then root+=(-n); fi  # nobody there to type a password
	fi
	say "Installing ${missing[*]} …"
	local log; log=$(mktemp)
	local apt=("${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get -q -y -o DPkg::Lock::Timeout=600 -o APT::Status-Fd=1)
	if ! { "${apt[@]}" update; "${apt[@]}" install --no-install-recommends "${missing[@]}"; } 2>&1 | tee "$log" | show_percent; then
		grep -v -E '^(dl|pm)status:' "$log" | tail -n 5 >&2 || :
		fail "Could not install that: see above. You can do it yourself as root: apt-get install ${missing[*]}"
	fi
	rm -f "$log"
}

# A compiler for each core, but each may take 0.7 GB: with more than fit, a small computer stands still, or ends them.
jobs=${JOBS:-$(awk -v cores="$(nproc)" '/^MemAvailable/ { fit = int($2 / 700000); print fit < 1 ? 1 : fit < cores ? fit : cores }' /proc/meminfo)}

# A build names its folder in full: after a move it would find nothing, and a copy would build the files of the other one.
is_set_up() {
	[ -e "$1/build.ninja" ] && [ "$(sed -n 's/^CMAKE_CACHEFILE_DIR:INTERNAL=//p' "$1/CMakeCache.txt")" -ef "$1" ]
}
configure() {  # the build's folder, then options for cmake
	is_set_up "$1" || { say "Setting up the build …"; cmake --fresh -S . -B "$1" -G Ninja "${@:2}"; }
}
build_game() {  # takes options for ninja; builds only what ./play needs
	configure build > /dev/null && ninja -C build -j "$jobs" "$@" morakan
}
configure_browser() {
	is_set_up "$1" || { say "Setting up the build for browsers …"; emcmake cmake --fresh -S . -B "$1" -G Ninja; }
}
