// The field on one's own land: sowing and harvesting at the player's feet, and plants that show how far they have grown.
#pragma once
#include "world/home/plots.h"

struct Stage;

class FarmingScene : public Tracked {
public:
	FarmingScene(Stage& stage, Plots& plots);

	void tick(double dt);

private:
	struct Plant {
		Handle<Node> bed;
		std::string  look;  // kind, growth and ripeness as a text: when it changes, the plant gets a new model
	};
	struct Field {
		Handle<Node>                 ground;
		std::map<std::string, Plant> plants;   // by cell
		std::vector<std::string>     waiting;  // cells of a plot that has just come into view; some of them are planted each frame
	};

	Stage&                       _stage;
	Plots&                       _plots;
	std::map<std::string, Field> _fields;  // by land
	size_t                       _seed = 0;
	double                       _wait = 0;
	// true until the key is released: a held key presses again and again
	bool                         _held = false;
	bool                         _told = false;  // true when the player has been told why it can't be done: once is enough
	std::string                  _worked;        // the cell that was just sown

	double  rate() const;
	int64_t now() const;
	void    act(bool swap_seed);
	void    swap_seed(const Texts& seeds);
	bool    is_ripe(const Land& land, const std::string& cell) const;
	std::string ripe_beside(const Land& land, const std::string& cell) const;  // "" for none
	void    refuse(const std::string& why);
	void    reap(const Plots::Here& here, const std::string& cell);
	void    sow(const Plots::Here& here, const std::string& cell, const Texts& seeds);
	void    show(Field& field, const std::string& cell, const Crop& crop);
	void    save_soon();
};
