// The field on one's own land: sowing and reaping where one stands, and plants that show how far they are.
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
		std::string  look;  // crop, stage, ripe: it is modelled anew when that changes
	};
	struct Field {
		Handle<Node>                 ground;
		std::map<std::string, Plant> plants;   // by cell
		std::vector<std::string>     waiting;  // cells of a plot that has just come into view: a few each frame
	};

	Stage&                       _stage;
	Plots&                       _plots;
	std::map<std::string, Field> _fields;  // by land
	size_t                       _seed = 0;
	double                       _wait = 0;
	// Until the key is let go: held, it presses again and again.
	bool                         _held = false;
	bool                         _told = false;  // why something can't be: once is enough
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
