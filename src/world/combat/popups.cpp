#include "world/combat/popups.h"

#include "engine/frame/frame.h"
#include "engine/scene/scene.h"
#include "engine/scene/things.h"
#include "rules/feel/juice.h"

namespace {

constexpr size_t NUMBERS = 24;
constexpr double RISE    = 1.6;  // m

constexpr struct {
	int    font_size;
	double peak;  // × size, when it is largest
} SIZES[] = {{54, 1.1}, {54, 1.3}, {86, 1.6}};  // plain, big, huge

void outline(LabelNode& label) {
	label.outline        = 11;
	label.outline_colour = {0.04, 0.02, 0.01};
}

}  // namespace

void Popups::damage(const Vec3& at, int64_t amount, const Colour& colour, Size size) {
	while (_numbers.size() < NUMBERS) {
		auto& label         = _scene.root().make<LabelNode>("DamageNumber");
		label.pixel         = 0.00085;
		label.constant_size = true;
		label.showing.visibility_end = 0;
		outline(label);
		_numbers.push_back(&label);
	}
	LabelNode& label = *_numbers[static_cast<size_t>(_shown++) % NUMBERS];
	Vec3       from  = at + Vec3{Juice::jitter_x(_shown), 1.4, 0};
	double     peak  = SIZES[size].peak;

	label.text      = std::to_string(amount);
	label.font_size = SIZES[size].font_size;
	label.colour    = colour;
	label.visible   = true;
	label.at(from);
	label.scale(0.4);
	_frame.tween(label, "popup")  // what it showed before ends here
		.run(0.75, [&label, from](double k) { label.at(from + Vec3{0, RISE * k, 0}); })
		.run(0.12, [&label, peak](double k) { label.scale(blend(0.4, peak, k)); }, Ease::BackOut)
		.run(0.4, [&label](double k) { label.colour.a = 1 - k; }, Ease::Linear, 0.35)
		.then().call([&label] { label.visible = false; });
}

void Popups::text(const Vec3& feet, const std::string& text, const Colour& colour) {
	constexpr double UP = 2.2, SECONDS = 1.6;  // m, s
	Vec3  from   = feet + Vec3{0, UP, 0};
	auto& label  = _scene.root().make<LabelNode>("PopupText", text, from);
	label.pixel  = 0.0042;
	label.colour = colour;
	outline(label);
	_frame.tween(label)
		.run(SECONDS, [&label, from](double k) {
			label.at(from + Vec3{0, RISE * k, 0});
			label.colour.a = 1 - k;
		}, Ease::Linear)
		.then().call([&label] { label.remove_later(); });
}
