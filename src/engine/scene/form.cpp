#include "engine/scene/form.h"

Bounds MeshData::bounds() const {
	Bounds out;
	for (auto& p : points) out.add(Vec3{p});
	return out;
}

Form Form::ball(double radius, double height, int segments, int rings) {
	return {Ball, {radius * 2, height, radius * 2}, 0, static_cast<uint8_t>(segments), static_cast<uint8_t>(rings)};
}

Form Form::tube(double bottom, double top, double height, int segments) {
	return {Tube, {bottom, height, top}, 0, static_cast<uint8_t>(segments)};
}

Form Form::limb(double radius, double length, int segments, int rings) {
	return {Limb, {radius, length, 0}, 0, static_cast<uint8_t>(segments), static_cast<uint8_t>(rings)};
}

Form Form::square(double x, double z, int cells) { return {Square, {x, 0, z}, 0, 0, static_cast<uint8_t>(cells)}; }

Form Form::made(std::shared_ptr<const MeshData> mesh) {
	Form form{Made};
	form.mesh = std::move(mesh);
	return form;
}

Bounds Form::bounds() const {
	auto around = [](double x, double y, double z) {
		return Bounds{{-std::abs(x), -std::abs(y), -std::abs(z)}, {std::abs(x), std::abs(y), std::abs(z)}};
	};
	switch (kind) {
		case Tube: {
			double wide = std::max(size.x, size.z);
			return around(wide, size.y / 2, wide);
		}
		case Limb: return around(size.x, std::max(size.y / 2, size.x), size.x);
		case Made: return mesh ? mesh->bounds() : Bounds{};
		default: return around(size.x / 2, size.y / 2, size.z / 2);
	}
}
