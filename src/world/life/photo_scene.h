// Takes photos for the album: draws the world once without anything that lies over it, and saves that picture.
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

	void shoot();  // does nothing while another photo is being taken
	void tick();

private:
	struct Film;

	Stage&                  _stage;
	std::shared_ptr<Film>   _film;    // while one is being taken
	std::unique_ptr<Worker> _worker;  // must be the last member: its thread has to end before the things to which it writes

	void develop(std::shared_ptr<Texture> picture);
};
