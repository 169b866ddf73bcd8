// Takes photos for the album: one picture is drawn without anything that lies over the world, and kept.
#pragma once
#include "core/handle.h"

#include <memory>
#include <string>

class  Worker;
struct Stage;
struct Texture;

class PhotoScene : public Tracked {
public:
	explicit PhotoScene(Stage& stage);
	~PhotoScene();

	void shoot();  // nothing while one is being taken
	void tick();

private:
	struct Film;

	Stage&                  _stage;
	std::shared_ptr<Film>   _film;    // while one is being taken
	std::unique_ptr<Worker> _worker;  // last: it must end before what it writes to

	void develop(std::shared_ptr<Texture> picture);
};
