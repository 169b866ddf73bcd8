// A pet that hops behind its master. When there are several, each has a place in the formation.
#pragma once
#include "engine/scene/node.h"

#include <functional>
#include <string>

class Models;

class PetFollower : public Node {
public:
	struct Master {
		Vec3 feet{0};
		Vec3 facing{0, 0, -1};
	};
	struct Links {
		std::function<Master()>                   master;
		std::function<double(const Vec3& at)>     floor;  // height of what is below a point
	};

	// `model` looks to -z and stands on its soles. It has number `place` of the `count` pets that follow.
	PetFollower(Links links, std::unique_ptr<Node> model, int place = 0, int count = 1);

	static std::unique_ptr<Node> model(Models& models, const std::string& species);

	static Vec2 formation(int place, int count);  // m to the right and back, counted from the place where a single pet walks

protected:
	void enter() override;
	void update(double seconds) override;

private:
	Links  _links;
	Node&  _model;
	Vec2   _offset;
	double _hop = 0;  // phase

	Vec3 place() const;
};
