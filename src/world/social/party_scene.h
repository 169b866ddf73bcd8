// Hunting together: who asks whom, who said yes, and who has left. An invitation is taken without a question.
#pragma once
#include "core/signal.h"
#include "net/lines/line.h"

#include <string>

struct Stage;

class PartyScene : public Tracked {
public:
	explicit PartyScene(Stage& stage);

private:
	Stage& _stage;

	void hear(PeerId from, const std::string& kind);
	void warn_of_gap();
};
