#include "engine/draw/shadows.h"

#include <glm/gtc/matrix_transform.hpp>
#include <glm/matrix.hpp>

#include <algorithm>
#include <iterator>

namespace {

// For each map: how far it reaches, as a share of the whole distance, and over how many frames its drawing is spread.
constexpr struct {
	double end;
	int    strips;
} TWO[] = {{0.17, 1}, {1, 6}}, FOUR[] = {{0.06, 1}, {0.16, 1}, {0.42, 4}, {1, 6}};

constexpr double DEEP = 90;  // m above and below the camera within which things cast and get shadows

}  // namespace

void Shadows::aim(Cascade& c, const Vec3& eye, const Vec3& sun) {
	Vec3 side = glm::normalize(glm::cross(std::abs(sun.y) > 0.99 ? Vec3{0, 0, 1} : Vec3{0, 1, 0}, sun)), up = glm::cross(sun, side);
	// The map moves by whole texels only, so that shadow edges don't crawl while the camera moves.
	double x = snap(glm::dot(eye, side), c.texel), y = snap(glm::dot(eye, up), c.texel), z = glm::dot(eye, sun);
	double deep = _end + DEEP;  // the same for all maps
	Mat4   m{1};
	for (int i = 0; i < 3; i++) {
		m[i][0] = side[i] / c.half;
		m[i][1] = up[i] / c.half;
		m[i][2] = -sun[i] / deep;
	}
	m[3]           = {-x / c.half, -y / c.half, z / deep, 1};
	c.next.to_clip = m;
	c.next.centre  = eye;
	c.next.sun     = sun;
	c.next.layer   = c.spare;
}

void Shadows::due(Cascade& c, int strip) {
	// The part of the map that is drawn now: what lies beside it is left out.
	double from = -1 + 2.0 * strip / c.strips, to = -1 + 2.0 * (strip + 1) / c.strips;
	Mat4   narrow{1};
	narrow[0][0] = 2 / (to - from);
	narrow[3][0] = -(to + from) / (to - from);
	Mat4 from_origin = c.next.to_clip * glm::translate(Mat4{1}, _origin);
	int  left = _size * strip / c.strips, right = _size * (strip + 1) / c.strips;
	_jobs.push_back({frustum_of(narrow * c.next.to_clip, true), glm::mat4{from_origin}, c.next.layer, c.texel, left, 0, right - left, _size});
}

// Leaves out what throws its shadow beside the picture. The part of the picture that this map shades is a pyramid: seen
// from the sun it is a shape with up to five corners, and only what lies over this shape can cast into it.
void Shadows::cull_casters(Job& job, const Cascade& c, const Eye& eye) const {
	if (eye.view == Vec2{0}) return;
	const double edge = 0.4 + 4 * c.texel;  // m to spare: leaves sway, and a surface looks for its shadow a little beside its own place
	const Vec3&  sun  = c.next.sun;
	Vec3         corners[5];
	std::fill(std::begin(corners), std::end(corners), eye.at);
	for (int i = 0; i < 4; i++) corners[i] += (eye.forward + eye.right * (i & 1 ? eye.view.x : -eye.view.x) + eye.up * (i & 2 ? eye.view.y : -eye.view.y)) * c.end;

	auto keep = [&](const Vec3& inward, const Vec3& at) {
		if (job.frustum.count < static_cast<int>(job.frustum.planes.size())) job.frustum.add({inward, edge - glm::dot(inward, at)});
	};
	for (const Vec3& a : corners)
		for (const Vec3& b : corners) {
			Vec3   inward = glm::cross(sun, b - a);
			double length = glm::length(inward);
			if (length < 1e-6) continue;
			inward /= length;
			if (std::all_of(std::begin(corners), std::end(corners), [&](const Vec3& p) { return glm::dot(inward, p - a) > -1e-6; })) keep(inward, a);
		}
	keep(sun, *std::min_element(std::begin(corners), std::end(corners), [&](const Vec3& a, const Vec3& b) { return glm::dot(sun, a) < glm::dot(sun, b); }));

	Vec2 low{1e9}, high{-1e9};  // in texels
	for (const Vec3& p : corners) {
		const Vec2 at = (Vec2{c.next.to_clip * Vec4{p, 1}} * 0.5 + 0.5) * double(_size);
		low = glm::min(low, at - edge / c.texel), high = glm::max(high, at + edge / c.texel);
	}
	auto texel = [&](double at) { return static_cast<int>(clamp(at, 0, _size)); };
	job.x = texel(low.x), job.y = texel(low.y);
	job.wide = texel(high.x) - job.x, job.high = texel(high.y) - job.y;
}

void Shadows::plan(const Eye& eye, const LightNode* sun, const Quality& quality) {
	_jobs.clear();
	_origin = eye.origin;
	if (!sun || !sun->shadow || sun->energy <= 0 || quality.shadow_distance <= 0 || sun->shadow_opacity <= 0) {  // none shines under a roof
		_on = false;
		return;
	}
	_on = true;
	bool four = quality.shadow_splits >= 4;
	int  count = four ? 4 : 2, size = std::clamp(four ? quality.shadow_size / 2 : quality.shadow_size, 256, 4096);
	bool anew  = count != _count || size != _size || _end != quality.shadow_distance;
	_end       = quality.shadow_distance;
	_strength  = static_cast<float>(sun->shadow_opacity);
	_blur      = static_cast<float>(sun->shadow_blur) / static_cast<float>(size);
	_normal_bias = static_cast<float>(sun->shadow_normal_bias);

	if (anew) {
		_count  = count;
		_size   = size;
		_layers = 0;
		for (int i = 0; i < count; i++) {
			Cascade& c = _cascades[i];
			c          = {};
			c.end      = _end * (four ? FOUR : TWO)[i].end;
			c.strips   = (four ? FOUR : TWO)[i].strips;
			c.half     = c.end * (c.strips > 1 ? 1.06 : 1.02);  // a little larger than needed: the camera can move until it is drawn again
			c.texel    = 2 * c.half / size;
			c.spare    = _layers++;
			c.shown.layer = c.strips > 1 ? _layers++ : c.spare;
			c.strip    = -1;
		}
		glActiveTexture(GL_TEXTURE0 + ShadowUnit);
		gl_make_shadow_maps(_texture, size, _layers, _software);
	}

	Vec3 way = glm::normalize(Vec3{sun->world()[2]});  // a sun shines along its own -z
	int  slow = 0;
	for (int i = 0; i < count; i++) slow += _cascades[i].strips > 1;
	_turn++;
	for (int i = count - 1; i >= 0; i--) {
		Cascade& c = _cascades[i];
		if (c.strips == 1) {
			aim(c, eye.at, four ? way : _cascades[1].shown.sun);  // with only two maps the shader works out the second one's places from the first's, so both must look along the same direction
			due(c, 0);
			cull_casters(_jobs.back(), c, eye);
			c.shown = c.next;
			continue;
		}
		// A leap of the eye or the first frame: the whole map at once.
		if (c.strip < 0 || glm::length(c.shown.centre - eye.at) > c.half - c.end + 0.1 * c.end || glm::dot(c.shown.sun, way) < 0.998) {
			aim(c, eye.at, way);
			int strips = std::exchange(c.strips, 1);
			due(c, 0);
			c.strips = strips;
			std::swap(c.shown, c.next);
			c.spare = c.next.layer;
			c.strip = 0;
			continue;
		}
		if (slow > 1 && _turn % slow != i % slow) continue;
		if (c.strip == 0) aim(c, eye.at, way);
		due(c, c.strip);
		if (++c.strip == c.strips) {
			std::swap(c.shown, c.next);
			c.spare = c.next.layer;
			c.strip = 0;
		}
	}
}

void Shadows::bind() {
	glActiveTexture(GL_TEXTURE0 + ShadowUnit);
	if (!_texture) gl_make_shadow_maps(_texture, 1, 1);
	glBindTexture(GL_TEXTURE_2D_ARRAY, _texture.get());
}

void Shadows::begin(const Job& job) {
	glBindFramebuffer(GL_FRAMEBUFFER, _target.get());
	glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, _texture.get(), 0, job.layer);
	GLenum none = GL_NONE;
	glDrawBuffers(1, &none);
	glReadBuffer(GL_NONE);
	glViewport(0, 0, _size, _size);
	glEnable(GL_SCISSOR_TEST);
	glScissor(job.x, job.y, job.wide, job.high);
	glDepthMask(GL_TRUE);
	glClearDepthf(1);
	glClear(GL_DEPTH_BUFFER_BIT);
}

void Shadows::tell(FrameNumbers& out) const {
	out.shadow_strength = _on ? _strength : 0;
	out.shadow_end      = static_cast<float>(_end);
	out.sun_glow.w      = _blur;
	for (int i = 0; i < MOST_CASCADES; i++) {
		const Cascade& c    = _cascades[std::min(i, std::max(_count - 1, 0))];
		out.cascade_end[i]   = i < _count - 1 ? static_cast<float>(c.end) : 1e9f;
		out.cascade_layer[i] = static_cast<float>(c.shown.layer);
		out.cascade_texel[i] = static_cast<float>(c.texel) * _normal_bias * 0.5f;
		if (i >= _count) continue;
		Mat4 m = c.shown.to_clip * glm::translate(Mat4{1}, _origin);
		for (int r = 0; r < 3; r++) {
			glm::vec4& row = out.cascade[i * 3 + r];
			for (int k = 0; k < 4; k++) row[k] = static_cast<float>(m[k][r] * 0.5);
			row[3] += 0.5f;
		}
	}
	if (_count != 2) return;
	// The second map's places as those of the first × w + x, y; z is moved alone.
	const auto shrunk = static_cast<float>(_cascades[0].half / _cascades[1].half);
	auto       moved  = [&](int row, float by) { return out.cascade[3 + row].w - out.cascade[row].w * by; };
	out.cascade[3]    = {moved(0, shrunk), moved(1, shrunk), moved(2, 1), shrunk};
}
