// How many players one relay carries: relay_load [ROOMS 33] [SECONDS 10]. It starts a relay and fills its rooms with a host and
// 29 guests each. All tell a step twenty times a second; the hosts pass on what they heard, gathered in one frame, as the game does.
#include "relay_process.h"

#include "net/relay_rooms.h"
#include "net/room_code.h"

#include <libwebsockets.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <cstring>
#include <fstream>
#include <new>
#include <utility>

#include <sys/mman.h>

namespace {

constexpr int    WORKERS = 3;      // processes that play; each has a share of the rooms
constexpr size_t STEP    = 48;     // bytes that a step takes: when (8), whose (4), where
constexpr double EVERY   = 0.05;   // s

double now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

struct Tally {
	std::atomic<long> players, frames, longer_than[20001];  // ms
};

struct Room;
struct Player {
	Room*  room;
	lws*   socket = nullptr;
	PeerId me = 0;
	bool   due = false;
	std::string begun;  // the first parts of a message that comes in several
};
struct Room {
	std::string         code, gathered;
	std::array<Player, 1 + RelayRooms::GUESTS> players;
	double              next_step = 0;
	bool                invited = false;
};

struct Worker {
	Tally&            tally;
	int               port;
	lws_context*      context = nullptr;
	std::deque<Room>  rooms;
	bool              measuring = false;

	void connect(Player& player, bool host) {
		std::string path = RoomCode::url("", player.room->code, host);
		lws_client_connect_info where{};
		where.context = context;
		where.address = where.host = where.origin = "127.0.0.1";
		where.port    = port;
		where.path    = path.c_str();
		where.pwsi    = &player.socket;
		where.opaque_user_data = &player;
		lws_client_connect_via_info(&where);
	}
	void hear(Player& player, std::string_view bytes, bool binary) {
		if (!binary) {
			auto control = RelayFrames::parse_control(bytes);
			if (control && control->kind == RelayFrames::Control::You) player.me = control->id, tally.players++;
			return;
		}
		auto frame = RelayFrames::unpack(bytes);
		if (!frame) return;
		tally.frames++;
		if (player.me == HOST) player.room->gathered.append(frame->payload);
		else if (measuring) for (size_t at = 0; at + STEP <= frame->payload.size(); at += STEP) {
			double when;
			PeerId whose;
			std::memcpy(&when, frame->payload.data() + at, 8), std::memcpy(&whose, frame->payload.data() + at + 8, 4);
			if (whose != player.me) tally.longer_than[std::clamp(int((now() - when) * 1000), 0, 20000)]++;
		}
	}
	void write(Player& player) {
		if (!std::exchange(player.due, false)) return;
		std::string step(STEP, 's');
		double when = now();
		std::memcpy(step.data(), &when, 8), std::memcpy(step.data() + 8, &player.me, 4);
		if (player.me == HOST) step.append(player.room->gathered), player.room->gathered.clear();
		std::string bytes = std::string(LWS_PRE, '\0') + RelayFrames::pack(player.me == HOST ? 0 : HOST, player.me, 1, step);
		lws_write(player.socket, reinterpret_cast<unsigned char*>(bytes.data()) + LWS_PRE, bytes.size() - LWS_PRE, LWS_WRITE_BINARY);
		tally.frames++;
	}
	static int answer(lws* socket, lws_callback_reasons what, void*, void* in, size_t size) {
		auto* player = static_cast<Player*>(lws_get_opaque_user_data(socket));
		auto& worker = *static_cast<Worker*>(lws_context_user(lws_get_context(socket)));
		if (what == LWS_CALLBACK_CLIENT_RECEIVE) {
			player->begun.append(static_cast<char*>(in), size);
			if (lws_is_final_fragment(socket) && !lws_remaining_packet_payload(socket)) worker.hear(*player, std::exchange(player->begun, ""), lws_frame_is_binary(socket));
		}
		else if (what == LWS_CALLBACK_CLIENT_WRITEABLE) worker.write(*player);
		else if (what == LWS_CALLBACK_CLIENT_CLOSED) player->me = 0, worker.tally.players--;
		return 0;
	}
	void run(int share, double seconds) {
		const lws_protocols protocols[] = {{"load", answer, 0, 65536, 0, nullptr, 0}, {}};
		lws_context_creation_info about{};
		about.port      = CONTEXT_PORT_NO_LISTEN;
		about.protocols = protocols;
		about.user      = this;
		about.gid = about.uid = -1;
		lws_set_log_level(0, nullptr);
		context = lws_create_context(&about);
		for (int i = 0; i < share; i++) {
			Room& room = rooms.emplace_back();
			room.code  = RoomCode::fresh();
			room.next_step = now() + EVERY * i / share;
			for (Player& player : room.players) player.room = &room;
			connect(room.players[0], true);
		}
		lws_sorted_usec_list_t alarm{};
		for (double start = now(); now() < start + 10 + seconds;) {
			measuring = now() > start + 10;
			for (Room& room : rooms) {
				if (room.players[0].me && !std::exchange(room.invited, true))
					for (size_t i = 1; i < room.players.size(); i++) connect(room.players[i], false);
				if (now() < room.next_step) continue;
				room.next_step += EVERY;
				for (Player& player : room.players)
					if (player.me) player.due = true, lws_callback_on_writable(player.socket);
			}
			lws_sul_schedule(context, 0, &alarm, [](lws_sorted_usec_list_t*) {}, 2000);
			lws_service(context, 0);
		}
	}
};

}  // namespace

int main(int count, char** words) {
	const int    rooms   = count > 1 ? std::atoi(words[1]) : 33;
	const double seconds = count > 2 ? std::atof(words[2]) : 10;
	RelayProcess relay("15", 0, true);  // true: it counts no sockets by address, because here all players have the same one
	auto of_relay = [&](const char* file, const char* what) {
		std::ifstream in(fill("/proc/%d/%s", int(relay.id), file));
		std::string   word;
		double        value = 0;
		while (in >> word) if (word == what) in >> value;
		return value;
	};
	double empty = of_relay("status", "VmRSS:");
	void*  shared = mmap(nullptr, sizeof(Tally), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
	Tally& tally  = *new (shared) Tally{};
	pid_t  workers[WORKERS];
	for (int i = 0; i < WORKERS; i++)
		if ((workers[i] = fork()) == 0) {
			Worker{tally, relay.port}.run(rooms / WORKERS + (i < rooms % WORKERS), seconds);
			_exit(0);
		}
	auto busy = [&] {  // s of a core
		std::ifstream in(fill("/proc/%d/stat", int(relay.id)));
		std::string   word;
		double        ticks = 0, all = 0;
		for (int i = 1; i <= 15 && in >> word; i++) if (i >= 14) ticks = std::atof(word.c_str()), all += ticks;
		return all / double(sysconf(_SC_CLK_TCK));
	};
	sleep(10);
	double busy_before = busy();
	long   frames_before = tally.frames;
	usleep(useconds_t(seconds * 0.9e6));
	std::printf("%ld players, %.0f frames/s, %.0f %% of a core, %.1f KB a player\n", long(tally.players), double(tally.frames - frames_before) / (seconds * 0.9),
	            100 * (busy() - busy_before) / (seconds * 0.9), (of_relay("status", "VmRSS:") - empty) / double(std::max(1l, long(tally.players))));
	for (pid_t worker : workers) waitpid(worker, nullptr, 0);

	long all = 0, heard = 0;
	for (auto& steps : tally.longer_than) all += steps;
	std::printf("%ld steps:", all);
	for (int ms = 0, next = 0; ms <= 20000; ms++) {
		heard += tally.longer_than[ms];
		for (constexpr double SHARES[] = {0.5, 0.9, 0.99, 0.999}; next < 4 && double(heard) >= SHARES[next] * double(all); next++) std::printf(" %.1f %% within %d ms", 100 * SHARES[next], ms + 1);
	}
	std::printf("\n");
	return 0;
}
