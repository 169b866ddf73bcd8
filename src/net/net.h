// The other players: whether one is alone, a host or a guest, and what all tell each other.
#pragma once
#include "net/calls.h"

#include <functional>

class Net : public Tracked {
public:
	enum Role { Alone, Host, Guest };

	Role  role() const { return _role; }
	bool  alone() const { return _role == Alone; }
	Calls calls;

	// To one or to EVERYBODY else; who is alone is heard by nobody.
	template <class... Args, class... Given>
	void tell(const Call<Args...>& call, PeerId to, const Given&... args) {
		if (_role != Alone) send(call, to, call.bytes(Args(args)...));
	}

	// The line that carries bytes. `arrive` is its answer; the line knows who sent them, the message doesn't.
	using Line = std::function<void(PeerId to, Way way, const std::string& message)>;
	void open(Role role, Line line);
	void close() { open(Alone, nullptr); }
	void arrive(PeerId from, std::string_view message);

private:
	Role _role = Alone;
	Line _line;

	void send(const AnyCall& call, PeerId to, const std::string& bytes);
};
