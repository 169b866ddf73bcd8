// The pets that follow the player: usually one; for the owner of the game, all.
#pragma once
#include "actors/people/pet_follower.h"

struct Stage;

class PetScene : public Tracked {
public:
	explicit PetScene(Stage& stage);

	void refresh();  // call it when another pet is to follow, or the pet has a new name

private:
	Stage&                           _stage;
	std::vector<Handle<PetFollower>> _followers;
	std::string                      _shown;  // the pet that is shown, and its name

	double floor_below(const Vec3& at) const;
};
