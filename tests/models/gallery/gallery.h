// Everything the game can build, by name and group, and a place with daylight to look at it.
#pragma once
#include "engine/draw/renderer.h"
#include "engine/scene/things.h"
#include "engine/text/font.h"
#include "models/models.h"

#include <functional>

namespace Gallery {

struct Exhibit {
	const char*                                     group;
	std::string                                     name;
	std::function<std::unique_ptr<Node>(Models&)>   build;
};
std::vector<Exhibit> exhibits();
std::unique_ptr<Node> line_up(Models& models);  // a man and a woman, in armour of levels 2, 50 and 90

// Every item as the bag shows it, in the order of the tables, its name beneath.
Texture item_sheet(Models& models, Renderer& renderer, Font& font, int across = 24);

class Room {
public:
	explicit Room(Models& models, bool light = false);

	void    hour(double hour);                                       // sun, sky and air as in the game
	void    show(std::unique_ptr<Node> model);                       // alone, standing on the ground
	void    street();                                                // a piece of village with everything in it
	void    crowd(int houses, int monsters, int people);             // as full as it gets; prints how long building took
	Texture picture(double yaw, double pitch, int size);             // what stands here, seen from this direction in degrees
	Texture view(const Vec3& from, const Vec3& at, int width, int height);
	std::string outline(std::unique_ptr<Node> model);                // what the model covers of a picture, as 16 rows of 16 signs, seen half from the side
	int     draw_calls() const { return _renderer.last().draw_calls; }

private:
	Models&     _models;
	Scene       _scene;
	Quality     _quality;
	Renderer    _renderer;
	LightNode*  _sun;
	CameraNode* _camera;
	Node       *_ground, *_shown;
};

}  // namespace Gallery
