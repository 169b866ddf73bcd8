// A relay of its own for a test: the real program, on any free port of this machine, ended with the test.
#pragma once
#include "core/text.h"

#include <csignal>
#include <cstdio>
#include <string>

#include <sys/wait.h>
#include <unistd.h>

struct RelayProcess {
	pid_t       id   = -1;
	int         port = 0;
	std::string url;  // "ws://127.0.0.1:40123"

	explicit RelayProcess(const char* silence = "15", int at = 0, bool behind_proxy = false, const std::string& site = "") {  // s; port, 0 for any
		int out[2];
		if (pipe(out)) return;
		id = fork();
		if (id == 0) {
			dup2(out[1], 1);
			execl(PACKAGE_DIR "/relay", "relay", "--port", std::to_string(at).c_str(), "--only-here", "yes", "--silence", silence, "--proxy", behind_proxy ? "yes" : "no",
			      site.empty() ? nullptr : "--site", site.c_str(), nullptr);
			_exit(1);
		}
		::close(out[1]);
		FILE* lines = fdopen(out[0], "r");
		if (std::fscanf(lines, "http://127.0.0.1:%d/", &port) == 1) url = fill("ws://127.0.0.1:%d", port);
		std::fclose(lines);
	}
	RelayProcess(const RelayProcess&) = delete;
	~RelayProcess() { end(SIGTERM); }

	void end(int signal) {
		if (id <= 0) return;
		::kill(id, signal);
		waitpid(id, nullptr, 0);
		id = -1;
	}
};
