// Long work for which no frame waits, cut into slices of a few milliseconds. It runs on a thread of its own; in a browser,
// which has none, a slice runs now and then between two frames.
#pragma once
#include <functional>
#include <memory>

class Worker {
public:
	// `slice` does a little of the work and returns whether there is more to do. It runs on another thread: it may only
	// touch its own data, and must hand over its results under a lock.
	explicit Worker(std::function<bool()> slice);
	~Worker();  // waits for the running slice, drops the rest

	void tick();  // once a frame

private:
	struct Thread;
	std::unique_ptr<Thread> _thread;
	std::function<bool()>   _slice;
};
