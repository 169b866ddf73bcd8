// The pets that follow the player: one for everybody, all of them for the owner of the game.
#pragma once
#include "actors/people/pet_follower.h"

struct Stage;

class PetScene : public Tracked {
public:
	explicit PetScene(Stage& stage);

	void refresh();  // when another one follows, or has got another name

private:
	Stage&                           _stage;
	std::vector<Handle<PetFollower>> _followers;
	std::string                      _shown;  // whom, and under which name

	double floor_below(const Vec3& at) const;
};
