# What ./play and ./test share: find out what is missing, install it, build. To be sourced in bash.
set -euo pipefail

DESKTOP="g++ cmake ninja-build ccache pkg-config libsdl2-dev libopenal-dev libgles-dev libgl1-mesa-dri libglm-dev
	nlohmann-json3-dev libenet-dev libstb-dev libwebsockets-dev nodejs npm"
BROWSER="emscripten dpkg-dev libdeflate-tools"
TESTING="libgtest-dev libbenchmark-dev xvfb xauth chromium ibus-hangul xdotool dbus haproxy iproute2"

say()  { printf '%s\n' "$*" >&2; }
fail() { say "$*"; exit 1; }

# What was built as root belongs to root: the player couldn't change it later.
locked=$(find * -ignore_readdir_race ! -user "$(id -u)" ! -writable ! -type l -print -quit)
[ -z "$locked" ] || fail "$locked isn't yours, perhaps because ./play was started as root once.
Make it yours, then try again: sudo chown -R $(id -un) ${PWD@Q}"

# What came here while the clock was ahead is from the future: ninja would never be done with such sources, and would take what it
# built then for newer than any change. Without its log it builds anew.
future=$(find * -ignore_readdir_race -newermt '1 minute' ! -type l -print -exec touch {} +)
[ -z "$future" ] || rm -f build*/.ninja_log

# The build makes links. Most USB sticks can't hold any.
ln -sfn . .link 2> /dev/null || fail "The game can't be built on this disk, perhaps a USB stick.
Copy ${PWD@Q} into your home folder, and start it there."
rm -f .link

# npm comes with Debian's package of that name, or with a nodejs from elsewhere, which conflicts with that package.
have() {
	if [ "$1" = npm ]; then command -v npm > /dev/null; return; fi
	[ "$(dpkg-query -W -f '${db:Status-Status}' "$1" 2> /dev/null)" = installed ]
}

# Shows apt's progress in one line that is written anew each time; prints nothing when the output isn't a terminal.
show_percent() {
	local kind percent
	while IFS=: read -r kind _ percent _; do
		if [ ! -t 2 ] || [[ $kind != ??status ]]; then continue; fi
		if [ "$kind" = dlstatus ]; then kind=Downloading; else kind=Installing; fi  # each counts from 0 to 100
		printf '\r%-11s %3d %% ' "$kind" "${percent%%.*}" >&2
	done
	if [ -t 2 ]; then printf '\r%20s\r' >&2; fi
}

need() {  # packages
	local missing=() name root=()
	command -v dpkg-query > /dev/null || { say "This is no Debian: have these at hand yourself: $*"; return; }
	for name in "$@"; do have "$name" || missing+=("$name"); done
	if [ ${#missing[@]} = 0 ]; then return; fi

	local free; free=$(df --output=avail / | tail -n 1)  # kB; apt may hang on a full disk, or not tell why it stopped
	[ "$free" -gt 2000000 ] || say "The disk has only $((free / 1000)) MB left. That may be too little."
	say "Installing ${missing[*]} …"
	local by_hand="type this, which asks for root's password: su - -c 'apt-get install ${missing[*]}'"
	if [ "$(id -u)" != 0 ]; then
		root=(sudo)
		if [ "${CI:-}" = true ] || [ ! -t 0 ]; then root+=(-n); fi  # nobody there to type a password
		# Debian lets nobody use sudo when root got a password at the installation.
		command -v sudo > /dev/null && "${root[@]}" true || fail "Please $by_hand"
	fi
	root+=(env DEBIAN_FRONTEND=noninteractive)
	local log; log=$(mktemp)
	local apt=("${root[@]}" apt-get -q -y --no-install-recommends -o DPkg::Lock::Timeout=600 -o APT::Status-Fd=1)
	if ! {
		"${apt[@]}" update  # may fail for a source that isn't needed
		# An installation may have been cut off, say by a power failure: apt does nothing else until that one is finished.
		"${root[@]}" dpkg --configure -a
		"${apt[@]}" --no-remove --fix-broken install
		"${apt[@]}" install "${missing[@]}"
	} 2>&1 | tee "$log" | show_percent; then
		{ grep -m 1 '^W: ' "$log"; grep -v -E '^(dl|pm)status:' "$log" | tail -n 5; } >&2 || :  # the first warning tells when the line is down
		fail "Could not install that: see above. Try again later, or $by_hand"
	fi
	rm -f "$log"
}

# A compiler for each core, but each may take 0.9 GB: with more than fit, a small computer stands still, or ends them.
jobs=${JOBS:-$(awk -v cores="$(nproc)" '/^MemAvailable/ { fit = int($2 / 900000); print fit < 1 ? 1 : fit < cores ? fit : cores }' /proc/meminfo)}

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
