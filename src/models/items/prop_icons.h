// Icons of items and monsters are photographs of their models. Code that asks for an icon gets a picture at once, which
// first shows the painted sign of the item's type. Some frames later the photograph is put into the same picture.
#pragma once
#include "engine/draw/renderer.h"
#include "models/items/icons.h"
#include "models/models.h"

#include <deque>

class PropIcons {
public:
	static constexpr int SIZE = 96, SIZE_LIGHT = 64;  // px
	static constexpr size_t MOST = 600;               // more items than these keep their painted signs

	PropIcons(Models& models, Icons& icons, Renderer& renderer);  // from now on `icons` shows photographs
	~PropIcons();

	Icons::Picture icon_for(const std::string& id, const Item& item);  // null for "" and when there are too many
	Icons::Picture icon_for(const Monster& monster);

	// Takes photographs for so many seconds, at least one, and returns how many it took. Call it where the frame is drawn.
	int take(double seconds = 0.004);
	int waiting() const { return static_cast<int>(_queue.size()); }

	// Makes the shader programs for everything that items are made of. It takes 170 ms: call it while a loading screen
	// covers the game.
	void warm_up();

	Texture photograph(const std::string& id, const Item& item, int side);  // at once
	Texture photograph(std::unique_ptr<Node> model, int side);

private:
	struct Kept {
		std::shared_ptr<Texture> picture;
		Item                     item;   // as it was photographed, or will be
		std::function<std::unique_ptr<Node>()> model;
		bool                     queued = false;
	};
	using Key = std::pair<char, std::string>;  // 'i' for items, 'm' for monsters, and the id

	Models&                     _models;
	Icons&                      _icons;
	Renderer&                   _renderer;
	Scene                       _studio;
	CameraNode*                 _camera;
	std::map<Key, Kept>         _kept;
	std::deque<Key>             _queue;
	double                      _cost = 0;  // s, of the last one
	bool                        _warm = false;

	Icons::Picture wait_for(const Key& key, Kept& kept);
	void           place_camera(Node& prop);
};
