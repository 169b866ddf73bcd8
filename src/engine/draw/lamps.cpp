#include "engine/draw/lamps.h"

#include "engine/draw/look.h"
#include "engine/draw/programs.h"

#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>
#include <cmath>

namespace {

constexpr double LAMP_CELL = 3;  // m; the map reaches 96 m to each side

constexpr double NEAR = 0.5;    // m from the lamp: what is nearer casts no shadow, or its own glass would darken everything
constexpr double WIDE = 0.268;  // 1 / tan 75°: a shadow map looks down from the lamp, and 75° to each side
constexpr int    SIDE = 512;    // px of a shadow map

struct Candidate {
	const LightNode* light;
	Vec3             at;
	double           range, power, worth;
	bool             indoors;
};

}  // namespace

bool Lamps::choose(const Scene& scene, const Eye& eye, int most, int casting, FrameNumbers& out) {
	_jobs.clear();
	_balls.clear();
	out.burning = 0;
	// Lamps that are far away fade out. In daylight, where they matter less, they do so nearer to the camera.
	const double day = clamp(glm::dot(out.sun, glm::vec3{0.21f, 0.72f, 0.07f}) * out.sun_way.y, 0, 1), seen = LAMP_CELL * LAMP_CELLS / 2 * blend(1, 0.6, day);
	std::vector<Candidate> found;
	for (Node* node : scene.group(LightNode::GROUP)) {
		auto* light = static_cast<LightNode*>(node);
		if (light->shape != LightNode::Point || light->energy <= 0 || light->range <= 0 || !(light->burns_alone ? light->visible : light->shown())) continue;
		Vec3         at     = light->world_at();
		const double inside = light->number("inside"), range = inside > 0 ? inside : light->range;  // by day, m
		if (!eye.frustum.meets(at, Vec3{range})) continue;
		double far = std::max(glm::length(at - eye.at) - range * 0.5, 1.0);
		if (far >= seen) continue;
		double power = light->energy * clamp(5 - 5 * far / seen, 0, 1);
		found.push_back({light, at, range, power, power * light->colour.luminance() * range / far, inside > 0});
	}
	// Lamps that matter equally stay in the order in which they were made, so that they don't flicker by taking turns.
	std::stable_sort(found.begin(), found.end(), [](auto& a, auto& b) { return a.worth > b.worth; });
	if (found.size() > static_cast<size_t>(most)) found.resize(static_cast<size_t>(most));
	if (found.empty()) return false;
	out.burning = static_cast<float>(found.size());
	auto plain = std::stable_partition(found.begin(), found.end(), [](const Candidate& c) { return c.light->shadow; });
	for (auto c = found.begin(); c != plain && c - found.begin() < casting; ++c) {
		double far = std::max(c->range, 1.0);
		Mat4   down{0};  // x, -z and the depth below the lamp; the same numbers stand in the shader
		down[0][0] = WIDE;
		down[2][1] = -WIDE;
		down[1][2] = -(far + NEAR) / (far - NEAR);
		down[3][2] = -2 * far * NEAR / (far - NEAR);
		down[1][3] = -1;
		_jobs.push_back({frustum_of(down * glm::translate(Mat4{1}, -c->at), false), glm::mat4{down * glm::translate(Mat4{1}, eye.origin - c->at)}});
	}

	const Vec2 corner{snap(eye.at.x, LAMP_CELL) - LAMP_CELL * LAMP_CELLS / 2, snap(eye.at.z, LAMP_CELL) - LAMP_CELL * LAMP_CELLS / 2};
	_cells.assign(LAMP_CELLS * LAMP_CELLS * 4, 0);
	_power.assign(_cells.size(), 0.f);
	for (size_t i = 0; i < found.size(); i++) {
		const LightNode& light = *found[i].light;
		Vec3             at    = found[i].at;
		const double     range = found[i].range;
		out.lamp_at[i]    = {glm::vec3{at - eye.origin}, static_cast<float>(1 / range)};
		out.lamp_light[i] = {to_linear(light.colour) * static_cast<float>(found[i].power), static_cast<float>(light.attenuation)};
		_balls.push_back({at, range, found[i].indoors});
		light_cells(uint8_t(i + 1), at - Vec3{corner.x, 0, corner.y}, range, found[i].power);
	}
	// The shader stops at the first empty place.
	for (size_t c = 0; c < _cells.size(); c += 4) std::sort(_cells.begin() + static_cast<long>(c), _cells.begin() + static_cast<long>(c) + 4, std::greater<>());
	out.lamp_grid = {static_cast<float>(corner.x - eye.origin.x), static_cast<float>(corner.y - eye.origin.z), static_cast<float>(1 / LAMP_CELL), static_cast<float>(_jobs.size())};

	bind();
	if (_cells != _uploaded) {
		glActiveTexture(GL_TEXTURE0 + LampUnit);
		glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, LAMP_CELLS, LAMP_CELLS, GL_RGBA_INTEGER, GL_UNSIGNED_BYTE, _cells.data());
		_uploaded = _cells;
	}
	return true;
}

// Writes lamp number `lamp`, which stands at `at` seen from the map's corner, into each cell that it reaches, unless four
// stronger ones are there already.
void Lamps::light_cells(uint8_t lamp, const Vec3& at, double range, double power) {
	auto cell = [](double v) { return std::clamp(static_cast<int>(v / LAMP_CELL), 1, LAMP_CELLS - 2); };
	for (int z = cell(at.z - range); z <= cell(at.z + range); z++)
		for (int x = cell(at.x - range); x <= cell(at.x + range); x++) {
			const double dx  = std::max(std::abs((x + 0.5) * LAMP_CELL - at.x) - LAMP_CELL / 2, 0.0), dz = std::max(std::abs((z + 0.5) * LAMP_CELL - at.z) - LAMP_CELL / 2, 0.0);
			const double far = std::hypot(dx, dz) / range;
			if (far >= 1) continue;
			const auto   its     = static_cast<float>(power * (1 - far) * (1 - far) + 1e-6);
			const auto   first   = _power.begin() + (z * LAMP_CELLS + x) * 4;
			const auto   weakest = std::min_element(first, first + 4);
			if (its <= *weakest) continue;
			*weakest = its;
			_cells[size_t(weakest - _power.begin())] = lamp;
		}
}

void Lamps::bind() {
	glActiveTexture(GL_TEXTURE0 + LampUnit);
	bool made = static_cast<bool>(_texture);
	glBindTexture(GL_TEXTURE_2D, _texture.get());
	if (!made) {
		glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8UI, LAMP_CELLS, LAMP_CELLS);
		for (GLenum what : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, what, GL_NEAREST);
	}
	glActiveTexture(GL_TEXTURE0 + LampShadowUnit);
	if (!_maps) gl_make_shadow_maps(_maps, SIDE, MOST_CASTING);
	glBindTexture(GL_TEXTURE_2D_ARRAY, _maps.get());
}

void Lamps::begin(size_t job) {
	bind();
	glBindFramebuffer(GL_FRAMEBUFFER, _target.get());
	glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, _maps.get(), 0, static_cast<GLint>(job));
	GLenum none = GL_NONE;
	glDrawBuffers(1, &none);
	glReadBuffer(GL_NONE);
	glDisable(GL_SCISSOR_TEST);
	glViewport(0, 0, SIDE, SIDE);
	glDepthMask(GL_TRUE);
	glClearDepthf(1);
	glClear(GL_DEPTH_BUFFER_BIT);
}
