// Controls for forms, made of the plain ones.
#pragma once
#include "engine/ui/widgets.h"

// "예 / 아니오" with a box to tick.
class Check : public Button {
public:
	Check(Element* parent, std::string text, bool on);
	bool     on;
	Signal<> picked;

protected:
	void paint(Painter& painter) override;
};

// A number to write or to step with - and +.
class NumberBox : public Row {
public:
	NumberBox(Element* parent, double value, double low, double high, double step = 1);
	double   value() const { return _value; }
	void     set(double value);          // kept between low and high, and on a step
	Signal<> picked;

private:
	double _value = 0, _low, _high, _step;
	Field* _field;
	void read();
	void pick(double value);
};

// Chooses one entry from a list that opens below (or above) it. When there are many entries, the list has a search field.
class Choice : public Button {
public:
	Choice(Element* parent, std::vector<std::string> options, int chosen = 0, std::string when_empty = "");
	int      chosen() const { return _chosen; }  // -1 when there is nothing to choose
	void     set(int chosen);
	const std::vector<std::string>& options() const { return _options; }
	Signal<> picked;

private:
	std::vector<std::string> _options;
	int                      _chosen = -1;
	Handle<Layer>            _list;
	void open();
	void close();
};
