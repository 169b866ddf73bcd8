#include "engine/frame/worker.h"

#ifdef __EMSCRIPTEN__

struct Worker::Thread {};

Worker::Worker(std::function<bool()> slice) : _slice(std::move(slice)) {}
Worker::~Worker() = default;

void Worker::tick() {
	if (_slice && !_slice()) _slice = nullptr;
}

#else

#include <atomic>
#include <thread>

struct Worker::Thread {
	std::atomic<bool> stop = false;
	std::thread       thread;
};

Worker::Worker(std::function<bool()> slice) : _thread(std::make_unique<Thread>()) {
	_thread->thread = std::thread([&stop = _thread->stop, slice = std::move(slice)] {
		while (!stop && slice()) {}
	});
}

Worker::~Worker() {
	_thread->stop = true;
	_thread->thread.join();
}

void Worker::tick() {}

#endif
