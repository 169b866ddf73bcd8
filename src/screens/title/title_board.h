// A framed board over the darkened title screen, for credits, addresses or the list of servers. Only one is open at a
// time.
#pragma once
#include "engine/ui/ui.h"

class Platform;

class TitleBoard : public Tracked {
public:
	TitleBoard(Ui& ui, const Platform& platform);
	~TitleBoard();

	Signal<> closed;

	// Takes the place of what was open. What is added to the list scrolls when the window is low.
	Scroll& open(const std::string& title, double width, bool with_x = false);
	void    close();
	bool    is_open() const { return _layer; }
	void    place();  // after its content has changed

private:
	Ui&             _ui;
	const Platform& _platform;
	Layer*          _layer = nullptr;
	Panel*          _panel = nullptr;
	Row*            _head  = nullptr;
	Scroll*         _list  = nullptr;
	double          _width = 0;  // px
};
