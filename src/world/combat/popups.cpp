#include "world/combat/popups.h"

#include "engine/frame/frame.h"
#include "engine/scene/scene.h"
#include "engine/scene/things.h"

void Popups::damage(const Vec3& at, int64_t amount, const Colour& colour, Size) { text(at, std::to_string(amount), colour); }

void Popups::text(const Vec3& feet, const std::string& text, const Colour& colour) {
	constexpr double UP = 2.2, RISE = 1.6, SECONDS = 1.6;  // m, m, s
	auto& label  = _scene.root().make<LabelNode>("PopupText", text, feet + Vec3{0, UP, 0});
	label.pixel  = 0.0042;
	label.colour = colour;
	label.outline_colour = {0.04, 0.02, 0.01};
	label.outline        = 11;
	Vec3 from    = label.at();
	_frame.tween(label)
		.run(SECONDS, [&label, from](double k) {
			label.at(from + Vec3{0, RISE * k, 0});
			label.colour.a = 1 - k;
		}, Ease::Linear)
		.then().call([&label] { label.remove_later(); });
}
