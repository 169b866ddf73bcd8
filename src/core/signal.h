// A Signal announces what happened. Its listeners are called at once, in the order in which they connected.
#pragma once
#include "core/handle.h"

#include <functional>
#include <memory>
#include <utility>
#include <vector>

template <class... Args>
class Signal {
public:
	using Listener = std::function<void(Args...)>;

	Signal() = default;
	Signal(const Signal&) = delete;
	Signal& operator=(const Signal&) = delete;

	// Never ends by itself: for listeners that outlive the sender.
	int connect(Listener listener) { return add({}, false, std::move(listener), false); }
	// Ends with its owner.
	int connect(const Tracked& owner, Listener listener) { return add(owner.life(), true, std::move(listener), false); }
	template <class T>
	int connect(T& receiver, void (T::*method)(Args...)) {
		return connect(receiver, [&receiver, method](Args... args) { (receiver.*method)(args...); });
	}
	int once(const Tracked& owner, Listener listener) { return add(owner.life(), true, std::move(listener), true); }
	void disconnect(int connection) {
		for (auto& wire : *_wires)
			if (wire->number == connection) wire->cut = true;
	}

	// While a signal calls its listeners, a listener may connect another one, disconnect, emit the signal again or destroy
	// its sender. A listener that was added meanwhile is first called the next time.
	void emit(Args... args) {
		auto   wires = _wires;  // keeps the list when a listener destroys us
		size_t count = wires->size();
		for (size_t i = 0; i < count; i++) {
			auto wire = (*wires)[i];  // keeps the listener when the list grows
			if (wire->cut || wire->ended()) continue;
			if (wire->one_shot) wire->cut = true;
			wire->listener(args...);
		}
		// Two owners: the signal and this call, so ended connections can be swept out now. One owner: a listener has
		// destroyed the signal. More: another emission of the same signal is still running further out, and needs the list
		// as it is.
		if (wires.use_count() == 2) std::erase_if(*wires, [](auto& wire) { return wire->cut || wire->ended(); });
	}
	void operator()(Args... args) { emit(args...); }

private:
	struct Wire {
		int                 number;
		std::weak_ptr<void> owner;
		bool                owned, one_shot, cut = false;
		Listener            listener;

		bool ended() const { return owned && owner.expired(); }
	};
	using Wires = std::vector<std::shared_ptr<Wire>>;

	std::shared_ptr<Wires> _wires = std::make_shared<Wires>();
	int                    _next  = 1;

	int add(std::weak_ptr<void> owner, bool owned, Listener listener, bool one_shot) {
		_wires->push_back(std::make_shared<Wire>(Wire{_next, std::move(owner), owned, one_shot, false, std::move(listener)}));
		return _next++;
	}
};
