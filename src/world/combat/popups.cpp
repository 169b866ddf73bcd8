#include "world/combat/popups.h"

#include "engine/frame/frame.h"
#include "engine/scene/scene.h"
#include "engine/scene/things.h"
#include "rules/feel/juice.h"

#include <algorithm>

namespace {

constexpr size_t NUMBERS = 24;
constexpr double RISE    = 1;    // m: higher up it would cross the monster's name
constexpr double UP      = 0.2;  // m over the middle of the body
constexpr double BESIDE  = 1;    // m at least from the middle of the monster: above it are its name and its health bar
constexpr double NAME    = 0.19; // half the width of a long name, seen from 1 m away
constexpr double PIXEL   = 0.00085;  // m a font pixel, 1 m away

constexpr struct {
	int    font_size;
	double peak;  // × its size at its largest
} SIZES[] = {{54, 1.1}, {54, 1.3}, {86, 1.6}};  // plain, big, huge

void outline(LabelNode& label, int thick) {
	label.outline        = thick;
	label.outline_colour = {0.04, 0.02, 0.01};
}

}  // namespace

void Popups::build() {
	while (_numbers.size() < NUMBERS) {
		auto& label         = _scene.root().make<LabelNode>("DamageNumber");
		label.pixel         = PIXEL;
		label.constant_size = true;
		label.visible       = false;
		label.showing.visibility_end = 0;
		_numbers.push_back({&label});
	}
}

void Popups::damage(const Vec3& middle, int64_t amount, const Colour& colour, Size size, Side side) {
	build();
	Number&      number = _numbers[static_cast<size_t>(_shown++) % NUMBERS];
	LabelNode&   label  = *number.label;
	const double peak   = SIZES[size].peak;
	label.visible   = false;
	label.text      = std::to_string(amount);
	label.font_size = SIZES[size].font_size;
	label.colour    = colour;
	outline(label, label.font_size * 2 / 5);  // with an outline that can be read on sunny sand, too
	const Vec3   right = _scene.camera ? Vec3{_scene.camera->world()[0]} : Vec3{1, 0, 0};
	const double far   = _scene.camera ? glm::distance(_scene.camera->world_at(), middle) : 0;
	number.from     = middle + right * (int(side) * (std::max(BESIDE, NAME * far) + std::abs(Juice::jitter_x(_shown)))) + Vec3{0, UP, 0};
	number.tall     = label.font_size * PIXEL * peak;
	place(number);

	label.visible = true;
	label.at(number.from);
	label.scale(0.4);
	_frame.tween(label, "popup")  // replaces what this label was showing before
		.run(0.75, [&label, from = number.from](double k) { label.at(from + Vec3{0, RISE * k, 0}); })
		.run(0.12, [&label, peak](double k) { label.scale(blend(0.4, peak, k)); }, Ease::BackOut)
		.run(0.4, [&label](double k) { label.colour.a = 1 - k; }, Ease::Linear, 0.35)
		.then().call([&label] { label.visible = false; });
}

// Moves a number up if it would cover another one that can still be read.
void Popups::place(Number& number) const {
	if (!_scene.camera) return;
	const Mat4& eye  = _scene.camera->world();
	const auto  seen = [&](const Vec3& at) {  // across and up at a distance of 1 m, and the distance
		Vec3   way = at - Vec3{eye[3]};
		double far = std::max(-glm::dot(way, Vec3{eye[2]}), 0.1);
		return Vec3{glm::dot(way, Vec3{eye[0]}) / far, glm::dot(way, Vec3{eye[1]}) / far, far};
	};
	const auto covers = [&](const Number& other) {
		constexpr double LETTER = 0.6;  // width of a digit, × its height
		if (!other.label->visible || other.label->colour.a < 0.5) return false;
		Vec3   apart = glm::abs(seen(other.from) - seen(number.from));
		double wide  = LETTER / 2 * (static_cast<double>(other.label->text.size()) * other.tall + static_cast<double>(number.label->text.size()) * number.tall);
		return apart.x < wide && apart.y < (other.tall + number.tall) * 0.45;
	};
	for (size_t tries = 0; tries < NUMBERS && std::any_of(_numbers.begin(), _numbers.end(), covers); tries++) number.from.y += number.tall * seen(number.from).z / 2;
}

void Popups::text(const Vec3& at, const std::string& text, const Colour& colour) {
	constexpr double SECONDS = 1.6;
	auto& label  = _scene.root().make<LabelNode>("PopupText", text, at);
	label.pixel  = 0.006;  // readable from a distance of 8 m, which is usual in a fight
	label.colour = colour;
	outline(label, 14);
	_frame.tween(label)
		.run(SECONDS, [&label, at](double k) {
			label.at(at + Vec3{0, RISE * k, 0});
			label.colour.a = 1 - k * k;
		}, Ease::Linear)
		.then().call([&label] { label.remove_later(); });
}
