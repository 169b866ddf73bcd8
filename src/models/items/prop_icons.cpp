/*
 * Gives out icon pictures at once and fills them with photographs of models later. Asking for an
 * icon keeps an entry with a picture and a function that builds the model, and puts its key in a
 * queue. take() works off the queue and moves the pixels of each photograph into the picture that
 * was already handed out. All photographs share one studio scene and one camera, so a model has to
 * leave the scene before the next one comes in.
 */
#include "models/items/prop_icons.h"

#include "engine/scene/things.h"
#include "models/beings/monster.h"
#include "models/beings/monster_tint.h"
#include "models/bricks/pieces.h"
#include "models/items/item_prop.h"

#include <algorithm>
#include <chrono>

namespace {

const Vec3 FROM = glm::normalize(Vec3{0.42, 0.5, 0.92});  // from the prop to the eye
constexpr double MARGIN = 1.1;                             // × what is seen of the prop
constexpr double ASLANT = radians(38);

// What decides its looks.
bool looks_alike(const Item& a, const Item& b) {
	// A field that changes the model but is not compared here would leave the old photograph in
	// place.
	return a.type == b.type && a.slot == b.slot && a.shape == b.shape && a.held_tone == b.held_tone && a.gear_shape == b.gear_shape &&
	       a.gear_tone == b.gear_tone && a.name == b.name && a.grade == b.grade && a.crop == b.crop && a.heal == b.heal && a.mana == b.mana &&
	       a.atk == b.atk && a.def == b.def;
}

// Makes the first picture as large as the photograph that will replace it: some who show it asked for its size only once.
std::shared_ptr<Texture> enlarged(const Icons::Picture& from, int side) {
	auto out     = std::make_shared<Texture>(side, side);
	out->repeats = false;
	// Each pixel is copied from its place in the source by whole-number division: from 32 to 96
	// pixels, x = 95 reads 95 * 32 / 96 = 31, the last one. Without a source the texture stays as
	// it was made.
	if (from && from->width > 0 && from->height > 0)
		for (int y = 0; y < side; y++)
			for (int x = 0; x < side; x++) out->set(x, y, from->get(x * from->width / side, y * from->height / side));
	return out;
}

// Dark things would be hard to see in the bag, whose background is dark. So they get a pale rim, the paler the darker they
// are at that place.
void add_rim(Texture& picture) {
	constexpr Colour PALE{0.8, 0.85, 0.95};
	constexpr double DARK = 0.16, BRIGHT = 0.42, STRONGEST = 0.8;
	const int          wide = picture.width, tall = picture.height, reach = std::max(1, wide / 36);
	std::vector<float> rim(size_t(wide) * size_t(tall)), across(rim.size());
	auto at = [wide](int x, int y) { return size_t(y) * size_t(wide) + size_t(x); };
	for (int y = 0; y < tall; y++)
		for (int x = 0; x < wide; x++) {
			const Colour own = picture.get(x, y);
			// Strength of the rim that a pixel casts: 0.8 up to a luminance of 0.16, 0.4 at 0.29,
			// nothing from 0.42 on, each times its alpha.
			rim[at(x, y)]    = float(own.a * STRONGEST * clamp((BRIGHT - own.luminance()) / (BRIGHT - DARK), 0, 1));
		}
	// The largest value along the row here, then along the column below, gives the largest in a
	// square around the pixel. At 96 px the reach is 2, so 5 + 5 reads do the work of 25.
	for (int y = 0; y < tall; y++)
		for (int x = 0; x < wide; x++)
			for (int near = std::max(0, x - reach); near <= std::min(wide - 1, x + reach); near++) across[at(x, y)] = std::max(across[at(x, y)], rim[at(near, y)]);
	for (int y = 0; y < tall; y++)
		for (int x = 0; x < wide; x++) {
			const Colour own = picture.get(x, y);
			if (own.a >= 1) continue;
			double behind = 0;
			for (int near = std::max(0, y - reach); near <= std::min(tall - 1, y + reach); near++) behind = std::max(behind, double(across[at(x, near)]));
			// The rim lies behind the picture and shows only as far as the pixel lets it through.
			// With alpha 0.5 and a rim of 0.8 it adds 0.4, which makes 0.9. Where nothing is
			// added, the check below also avoids dividing 0 by 0.
			behind *= 1 - own.a;
			if (behind > 0) picture.set(x, y, own.mixed(PALE, behind / (own.a + behind)).with_alpha(own.a + behind));
		}
}

double seconds_now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

}  // namespace

PropIcons::PropIcons(Models& models, Icons& icons, Renderer& renderer) : _models(models), _icons(icons), _renderer(renderer) {
	Environment& air = _studio.environment;
	air.tone = Environment::Tone::Plain;
	air.fog = air.glow = air.ambient_occlusion = false;
	air.contrast = air.saturation = 1.08;
	air.ambient_energy = 0.95;
	air.ambient        = {0.86, 0.88, 0.95};
	_studio.root().make<LightNode>("Key", LightNode::Sun, Colour{1, 0.97, 0.9}, 1.2).turn({radians(-46), radians(30), 0});
	_studio.root().make<LightNode>("Fill", LightNode::Sun, Colour{0.8, 0.88, 1}, 1.1).turn({radians(-24), radians(146), 0});  // from behind: dark things, too, stand out from a dark bag
	_camera        = &_studio.root().make<CameraNode>("Eye");
	_studio.camera = _camera;
	icons.photographed         = [this](const std::string& id, const Item& item) { return icon_for(id, item); };
	icons.monster_photographed = [this](const Monster& monster) { return icon_for(monster); };
}

PropIcons::~PropIcons() {
	// The hooks hold `this`, so they must go before the object does, and `icons` must outlive it.
	_icons.photographed         = nullptr;
	_icons.monster_photographed = nullptr;
}

Icons::Picture PropIcons::icon_for(const std::string& id, const Item& item) {
	if (id.empty()) return nullptr;
	const Key key{'i', id};
	auto      found = _kept.find(key);
	if (found == _kept.end()) {
		// Only new keys are turned away. Items that already have an entry can still get a new
		// photograph.
		if (_kept.size() >= MOST) return nullptr;
		found = _kept.try_emplace(key).first;
		found->second.picture = enlarged(_icons.legacy_icon(id, item), _models.light ? SIZE_LIGHT : SIZE);
	} else if (looks_alike(found->second.item, item)) {
		return found->second.picture;
	}
	found->second.item  = item;
	// Runs later, in take(), so it keeps copies: the caller's item may be gone by then. Until then
	// a changed item still shows its old photograph.
	found->second.model = [this, id, item] { return item_prop(_models, id, item); };
	return wait_for(key, found->second);
}

Icons::Picture PropIcons::icon_for(const Monster& monster) {
	const Key key{'m', monster.id};
	auto      found = _kept.find(key);
	if (found != _kept.end()) return found->second.picture;
	if (_kept.size() >= MOST) return nullptr;
	Kept& kept   = _kept[key];
	kept.picture = enlarged(nullptr, _models.light ? SIZE_LIGHT : SIZE);
	kept.model   = [this, id = monster.id, tint = monster_tint(monster.id, monster.difficulty)] {
		// The parameter hides the function of the same name, hence the "::".
		auto model = ::monster(_models, id, tint);
		model->turn_y(PI);  // its face to the eye
		return model;
	};
	return wait_for(key, kept);
}

Icons::Picture PropIcons::wait_for(const Key& key, Kept& kept) {
	// A key waits in the queue once at most. If its item changes meanwhile, only the newest model
	// is photographed.
	if (!kept.queued) _queue.push_back(key);
	kept.queued = true;
	return kept.picture;
}

int PropIcons::take(double seconds) {
	int          taken = 0;
	const double began = seconds_now();
	// Goes on only if another photograph as long as the last one would still fit. With 4 ms and
	// 1.5 ms for each, the second starts (1.5 + 1.5 < 4), the third doesn't (3 + 1.5 > 4).
	for (double now = began; !_queue.empty() && (taken == 0 || now - began + _cost < seconds); taken++) {
		Kept& kept  = _kept.at(_queue.front());
		kept.queued = false;
		Texture photo = photograph(kept.model(), kept.picture->width);
		_queue.pop_front();
		// Only the pixels are replaced, not the texture, so everyone who holds the picture gets
		// the photograph. It was taken at the picture's own width, so the sizes agree.
		kept.picture->rgba = std::move(photo.rgba);
		kept.picture->revision++;
		const double then = std::exchange(now, seconds_now());
		_cost             = now - then;
	}
	return taken;
}

Texture PropIcons::photograph(const std::string& id, const Item& item, int side) {
	return photograph(item_prop(_models, id, item), side);
}

Texture PropIcons::photograph(std::unique_ptr<Node> model, int side) {
	Node& prop = _studio.root().add(std::move(model));
	place_camera(prop);
	Texture out = _renderer.portrait(_studio, side, 2);
	// Otherwise the next photograph would show this model, too.
	prop.remove_now();
	add_rim(out);
	return out;
}

void PropIcons::place_camera(Node& prop) {
	glm::dmat3 eye;
	Bounds     seen;
	for (double roll : {0.0, ASLANT}) {  // a long thin thing lies from corner to corner of the picture, where it can be larger
		_camera->turn({std::asin(-FROM.y), std::atan2(FROM.x, FROM.z), roll});
		eye  = turn_matrix(_camera->turn());
		// The transpose of a rotation is its inverse, so this turns the world into the camera's
		// axes: x and y are then the picture's width and height, z the depth.
		seen = {};
		// Measures each piece by itself: one box round a whole sword that lies across the picture would be far larger than
		// the sword.
		const Mat4 to_eye{glm::transpose(eye)};
		prop.each([&](Node& node) {
			if (auto* mesh = node.as<MeshNode>()) seen.add(mesh->form.bounds().moved(to_eye * node.world()));
		});
		// Without meshes there is nothing to measure, and the camera keeps its former place and
		// height.
		if (seen.empty()) return;
		// Upright is tried first. Only a prop at least 2.4 times as tall as wide gets the second,
		// slanted try, which then stands.
		if (seen.size().y < seen.size().x * 2.4) break;
	}
	// Back from the centre by the whole depth and 1 more: with a depth of 0.4 the eye is 1.4 from
	// the centre and 1.2 before the nearest point.
	_camera->at(eye * (seen.centre() + Vec3{0, 0, seen.size().z + 1}));
	_camera->tall = std::max({seen.size().x, seen.size().y, 0.06}) * MARGIN;
}

void PropIcons::warm_up() {
	if (std::exchange(_warm, true)) return;
	constexpr Colour ANY{0.5, 0.5, 0.5};
	Node&  all = _studio.root().make<Node>("Samples");
	Bricks on(_models, all);
	on.small = true;
	// One box for each sort of ink. In the braces `ink` is still the function, as the loop's
	// variable begins only in the body.
	for (const Ink& ink : {ink(ANY), ink(ANY, 0.3, 0.6), glow(ANY, 1), glass({0.5, 0.5, 0.5, 0.5})}) on.box(Vec3{0.1}, on.material(ink));
	place_camera(all);
	_renderer.portrait(_studio, 8, 1);
	all.remove_now();
}
