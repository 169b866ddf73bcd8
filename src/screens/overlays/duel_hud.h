// Both fighters of a duel across the top of the screen: their hit points with a pale trail, the clock, rounds and combo,
// and a cheer at the beginning and after each round. Clicks go through it, and it knows no rules.
#pragma once
#include "core/colour.h"
#include "core/geometry.h"
#include "core/handle.h"
#include "rules/social/duel.h"

#include <string>

class Canvas;
class Layer;
class Painter;
class Ui;

class DuelHud : public Tracked {
public:
	static constexpr double KO_SEC = 1.6, VS_SEC = 1;  // s
	static constexpr double ROOM   = 86;               // px that it takes at the top

	explicit DuelHud(Ui& ui);

	struct Name {
		std::string name;
		int         level = 1;
	};
	void begin(const Name& me, const Name& foe);
	void push(const Duel& duel);
	void show_ko(bool i_won);
	void close();   // hides it once the last cheer has been shown, unless a new duel has begun by then
	void finish();  // at once
	void tick(double real_seconds);
	bool shown() const;

	static Colour      bar_color(double share);
	static std::string round_dots(int won, int need = Duel::ROUNDS_TO_WIN);  // "●○"

private:
	struct Side {
		std::string label;
		double      share = 1, ghost = 1;  // the ghost follows
	};

	Ui&         _ui;
	Layer&      _layer;
	Canvas&     _canvas;
	Side        _me, _foe;
	std::string _versus, _rounds;
	int         _seconds = 0, _combo = 0;
	double      _pop = 0, _ko = 0, _vs = 0;  // s left
	bool        _won = false, _closing = false;

	void paint(Painter& painter) const;
	void bar(Painter& painter, const Side& side, double left, double width, bool mirrored) const;
};
