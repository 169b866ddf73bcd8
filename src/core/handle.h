// A Handle tells whether the object that it remembers still exists. Use one for everything that is remembered across a
// call, a frame or a timer.
#pragma once
#include <memory>

// Base class of everything that a Handle can remember. A copy counts as another object: handles to the original don't
// follow it.
class Tracked {
public:
	Tracked() = default;
	Tracked(const Tracked&) {}
	Tracked& operator=(const Tracked&) { return *this; }

	// True from the moment its removal was asked for until it is gone at the end of the frame.
	bool going() const { return _going; }
	void mark_going() { _going = true; }

	std::weak_ptr<void> life() const {
		if (!_life) _life = std::make_shared<char>();
		return _life;
	}

protected:
	~Tracked() = default;

private:
	mutable std::shared_ptr<void> _life;  // made when the first handle asks for it
	bool                          _going = false;
};

// May be gone by the next frame: get() answers null then.
template <class T>
class Handle {
public:
	Handle() = default;
	Handle(T& target) : _target(&target), _life(target.life()) {}
	Handle(T* target) : _target(target) {
		if (target) _life = target->life();
	}

	T*   get() const { return _life.expired() ? nullptr : _target; }
	T*   operator->() const { return get(); }
	T&   operator*() const { return *get(); }
	explicit operator bool() const { return get() != nullptr; }
	bool operator==(const Handle& other) const { return get() == other.get(); }
	bool operator==(const T* other) const { return get() == other; }

private:
	T*                  _target = nullptr;
	std::weak_ptr<void> _life;
};
