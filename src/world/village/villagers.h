// The people of the village, each at its place.
#pragma once
#include <map>

#include "actors/people/npc_body.h"
class Models;

struct Stage;

class Villagers {
public:
	explicit Villagers(Stage& stage) : _stage(stage) {}

	void     build();
	NpcBody* find(const std::string& id) const;
	const std::map<std::string, Handle<NpcBody>>& all() const { return _bodies; }

private:
	Stage&                                _stage;
	std::map<std::string, Handle<NpcBody>> _bodies;
};

// Makes a person to whom one can talk, with a name above their head. The caller still has to place them.
std::unique_ptr<NpcBody> make_npc(Models& models, const std::string& id, const std::string& name, const std::string& role, const Persona& persona,
                                  const std::string& label, const std::string& model_seed);
