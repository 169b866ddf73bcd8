#include "world/village/signs.h"

#include "models/bricks/pieces.h"

LabelNode& add_sign(Node& on, const std::string& text, const Vec3& at, double pixel) {
	auto& sign  = on.make<LabelNode>("Sign", text, at);
	sign.pixel     = pixel;
	sign.gives_way = true;
	sign.colour = {1.0, 0.975, 0.93};
	return sign;
}

LabelNode& add_title(Node& on, const std::string& text, const Vec3& at, int font_size) {
	auto& title     = add_sign(on, text, at);
	title.font_size = font_size;
	title.outline   = std::max(6, int(std::lround(font_size * 0.17)));
	title.colour    = {1.0, 0.86, 0.42};
	return title;
}

MeshNode& add_block(Models& models, Node& on, const Vec3& at, const Vec3& size, const Colour& colour) {
	return Bricks(models, on).box(size, models.mat(colour, 0.9), at);
}

StaticBody& add_solid_block(Models& models, Node& on, const Vec3& at, const Vec3& size, const Colour& colour) {
	auto& body = on.make<StaticBody>("Block", std::vector{Collider::box(size)}, at);
	add_block(models, body, Vec3{0}, size, colour);
	return body;
}
