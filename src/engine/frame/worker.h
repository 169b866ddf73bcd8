// Work that no frame waits for, cut into slices of a few milliseconds. On a thread of its own where there are
// threads; in a browser a slice now and then between frames.
#pragma once
#include <functional>
#include <memory>

class Worker {
public:
	// `slice` does a little and answers whether there is more. It must touch only what is its own,
	// and hand over results under a lock.
	explicit Worker(std::function<bool()> slice);
	~Worker();  // waits for the running slice, drops the rest

	void tick();  // once a frame

private:
	struct Thread;
	std::unique_ptr<Thread> _thread;
	std::function<bool()>   _slice;
};
