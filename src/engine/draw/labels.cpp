#include "engine/draw/labels.h"

#include "core/text.h"
#include "engine/window/browser.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

const char VERTEX[] = R"(
in vec2 a_point;  // pixels of the window
in vec3 a_uv;     // texels, and the depth
in vec4 a_tint;
// f_params: 2 / the window's size, 1 / the sheet's
out vec2 v_uv;
out vec4 v_colour;
out float v_depth;
void main() {
	gl_Position = vec4(a_point.x * f_params.x - 1.0, 1.0 - a_point.y * f_params.y, 0.0, 1.0);
	v_uv = a_uv.xy * f_params.zw;
	v_colour = a_tint;
	v_depth = a_uv.z;
	hand_on();
}
)";

const char PIXEL[] = R"(
in vec2 v_uv;
in vec4 v_colour;
in float v_depth;
out vec4 f_out;
uniform sampler2D picture0;
uniform sampler2D picture1;
uniform vec4 f_fades;  // 1 / the window's size
void main() {
	float cover = v_uv.x < 0.0 ? 1.0 : texture(picture0, v_uv).r;  // plates have no picture
	if (v_depth > 0.0 && v_depth > depth_at(texture(picture1, gl_FragCoord.xy * f_fades.xy).r) + 0.05) cover = 0.0;
	f_out = vec4(v_colour.rgb, v_colour.a * cover);
}
)";

// Letters are drawn in these sizes, whole multiples of the pixel font's own, and shrunk to what is needed.
constexpr int SIZES[] = {11, 22, 33, 44, 66, 88};

constexpr double ASIDE    = 3;    // × its size: a name may be moved so far aside to make room for the UI; if that isn't enough, it isn't shown
constexpr double NEAREST  = 1;    // m: a name that is nearer to the camera isn't shown, since it would be beside the picture
constexpr double READABLE = 11;   // points: what shows is at least as tall

// A text is drawn larger than its true size to be readable, but at most by this factor; a text that would need more isn't
// shown. On a phone everything is smaller, so the factor is larger: names can be read from as far away as on a large
// screen.
double grows(double points_high) { return 1.4 * clamp(720 / points_high, 1, 2); }

// A text right before the camera would fill the screen, so letters are never larger than this.
double largest(const LabelNode& label, int window_height) {
	const bool words = label.gives_way || label.plate.a > 0;
	return words ? std::max(22.0, window_height / 32.0) : std::max(33.0, window_height / 26.0);
}

int crisp(double tall, double dots) {
	const int* least = std::find_if(std::begin(SIZES), std::end(SIZES) - 1, [&](int size) { return size >= 0.9 * READABLE * dots; });
	return *std::min_element(least, std::end(SIZES), [&](int a, int b) { return std::abs(a - tall) < std::abs(b - tall); });
}

bool any_in(const std::vector<Rect>& boxes, Vec2 middle, Vec2 half) {
	return std::any_of(boxes.begin(), boxes.end(), [&](auto& box) { return !Rect(middle - half, half * 2.0).common(box).empty(); });
}

}  // namespace

void Labels::glyphs(Font& font, std::string_view line, int size, int outline, Vec2 pen, double zoom, const Colour& colour, float depth) {
	const uint8_t tint[4] = {colour_byte(colour.r), colour_byte(colour.g), colour_byte(colour.b), colour_byte(colour.a)};
	for (size_t at = 0; at < line.size();) {
		char32_t     letter = next_character(line, at);
		const Glyph& g      = font.glyph(letter, size, outline);
		if (g.width > 0) {
			auto corner = [&](int right, int low) {
				return Corner{static_cast<float>(pen.x + (g.left + right * g.width) * zoom), static_cast<float>(pen.y + (g.top + low * g.height) * zoom),
				              static_cast<float>(g.x + right * g.width), static_cast<float>(g.y + low * g.height), depth, {tint[0], tint[1], tint[2], tint[3]}};
			};
			for (auto [right, low] : {std::pair{0, 0}, {1, 0}, {0, 1}, {1, 0}, {1, 1}, {0, 1}}) _corners.push_back(corner(right, low));
		}
		pen.x += font.advance(letter, size) * zoom;
	}
}

// Finds the free place nearest to `middle`, at most `reach` away: there if nothing is in the way, else along the edges of
// what is.
std::optional<Vec2> Labels::free_place(Vec2 middle, Vec2 half, double gap, double reach) const {
	const Vec2 margin = half + gap / 2;
	auto inside = [&](Vec2 place) { return glm::round(glm::max(glm::min(place, _window - margin), margin)); };
	middle = inside(middle);
	if (!any_in(_taken, middle, half)) return middle;
	std::vector<double> across{middle.x}, down{middle.y};
	for (const Rect& other : _taken) {
		across.insert(across.end(), {other.left() - half.x - gap, other.right() + half.x + gap});
		down.push_back(other.top() - half.y - gap);
	}
	std::optional<Vec2> best;
	for (double x : across)
		for (double y : down) {
			const Vec2 place = inside({x, y});
			if (double far = glm::distance(place, middle); far < reach && !any_in(_taken, place, half)) best = place, reach = far;
		}
	return best;
}

// Places a speech bubble: a rectangle without its corner pixels, with a tip that points down to the speaker. It stays on
// the screen, and when two people talk, one bubble goes above the other. Without a free place the bubble isn't shown.
std::optional<Vec2> Labels::lay_plate(const LabelNode& label, Vec2 over, Vec2 text, double size) {
	const double step = std::max(2.0, std::round(size / 7));
	const Vec2   half = glm::round(text / 2.0 + Vec2{0.7, 0.35} * size);
	const auto   middle = free_place(over - Vec2{0, half.y + 3 * step}, half, 4 * step, _window.x / 3);
	if (!middle) return {};
	_taken.emplace_back(*middle - half, half * 2.0);

	const uint8_t tint[4] = {colour_byte(label.plate.r), colour_byte(label.plate.g), colour_byte(label.plate.b), colour_byte(label.plate.a * label.colour.a)};
	auto          strip   = [&](double left, double top, double right, double bottom) {
        for (auto [x, y] : {std::pair{left, top}, {right, top}, {left, bottom}, {right, top}, {right, bottom}, {left, bottom}})
            _corners.push_back({static_cast<float>(x), static_cast<float>(y), -1e4f, 0, 0, {tint[0], tint[1], tint[2], tint[3]}});
	};
	const Vec2 low = *middle - half, high = *middle + half;
	strip(low.x + step, low.y, high.x - step, low.y + step);
	strip(low.x, low.y + step, high.x, high.y - step);
	strip(low.x + step, high.y - step, high.x - step, high.y);
	const double tip = std::round(clamp(over.x, low.x + 5 * step, high.x - 5 * step));
	for (int i = 0; i < 3; i++) strip(tip - (3 - i) * step, high.y + i * step, tip + (3 - i) * step, high.y + (i + 1) * step);
	return middle;
}

// `pixel`: how many pixels of the window one pixel of the label's font takes.
void Labels::set(Font& font, const LabelNode& label, Vec2 middle, double depth, double pixel) {
	double tall = label.font_size * pixel;
	if (tall < 3) return;
	int size = SIZES[0];
	for (int s : SIZES)
		if (size < tall) size = s;
	const bool speech = label.plate.a > 0;
	if (label.gives_way || speech) {  // signs and bubbles use whole multiples of the font's pixels: they grow in steps, but every letter is crisp
		size = crisp(tall, _dots);
		pixel *= size / tall;
		tall = size;
	}
	double zoom    = tall / size;
	int    thinnest = label.gives_way ? 4 : 1;  // pale signs hang before pale walls
	int    outline = label.outline > 0 ? std::max(thinnest, static_cast<int>(std::lround(label.outline * pixel / zoom * 0.5))) : 0;
	auto   covered = static_cast<float>(label.over_everything ? 0 : depth);
	double line    = font.line_height(size) * zoom;

	std::vector<std::string_view> lines;
	font.wrap(label.text, size, label.wrap > 0 ? label.wrap * size : 1e9, lines);
	if (speech) {
		if (middle.x < 0 || middle.x > _window.x) return;  // what people say is only shown while they are in the picture
		double widest = 0;
		for (std::string_view text : lines) widest = std::max(widest, font.width(text, size) * zoom);
		const auto on_plate = lay_plate(label, middle, {widest, line * static_cast<double>(lines.size())}, size);
		if (!on_plate) return;
		middle = *on_plate;
	}
	auto every_line = [&](int thick, const Colour& colour) {
		double y = middle.y - line * static_cast<double>(lines.size()) / 2 + font.ascent(size) * zoom;
		for (std::string_view text : lines) {
			Vec2 pen{middle.x - font.width(text, size) * zoom / 2, y};
			glyphs(font, text, size, thick, label.gives_way || speech ? glm::round(pen) : pen, zoom, colour, covered);
			y += line;
		}
	};
	if (outline) every_line(outline, label.outline_colour.with_alpha(label.outline_colour.a * label.colour.a));
	every_line(0, label.colour);
}

// The nearest last, and speech after all others, so that it lies on top.
std::vector<Labels::Shown> Labels::in_sight(const std::vector<LabelNode*>& labels, const Eye& eye) const {
	const double       metre = eye.pixels * _window.y / std::max(eye.height, 1);  // the eye counts in the world's picture, which may be smaller
	std::vector<Shown> shown;
	for (const LabelNode* label : labels) {
		if (label->text.empty() || label->colour.a <= 0 || label->hidden) continue;
		const Vec3   way = label->world_at() - eye.at;
		const double far = glm::dot(way, eye.forward);
		if (far < NEAREST || (label->showing.visibility_end > 0 && glm::length(way) > label->showing.visibility_end)) continue;
		const Vec2 middle{_window.x / 2 + glm::dot(way, eye.right) * metre / far, _window.y / 2 - glm::dot(way, eye.up) * metre / far};
		double     pixel = label->pixel * glm::length(Vec3{label->world()[1]}) * metre;
		if (!label->constant_size) {
			const double seen = std::min(pixel / far, largest(*label, int(_window.y)) / label->font_size);
			pixel = std::clamp(READABLE * _dots / label->font_size, seen, seen * grows(_window.y / _dots));
		}
		shown.push_back({label, middle, far, pixel, label->room * metre / far});
	}
	std::stable_sort(shown.begin(), shown.end(), [](auto& a, auto& b) {
		const bool one = a.label->plate.a > 0, other = b.label->plate.a > 0;
		return one != other ? other : a.depth > b.depth;
	});
	return shown;
}

// Of the labels with `gives_way` only those stay that have free room and are large enough to be read. The nearest choose
// first. Shouts are always shown, but beside or above the names.
void Labels::make_room(Font& font, std::vector<Shown>& shown, const std::vector<Rect>& covered) {
	_taken = covered;
	for (auto s = shown.rbegin(); s != shown.rend(); ++s) {
		if (!s->label->gives_way) continue;
		const double tall = s->label->font_size * s->pixel;
		const int    size = crisp(tall, _dots);
		const Vec2   half{font.width(s->label->text, size) / 2 + 3, size * 0.65};
		const bool   fits = s->label->room <= 0 || 2 * half.x < s->room;
		if (any_in(covered, s->middle, half))
			if (auto beside = free_place(s->middle, half, 2, ASIDE * size)) s->middle = *beside;
		if (!fits || tall < READABLE * _dots * 0.99 || any_in(_taken, s->middle, half)) s->label = nullptr;
		else _taken.emplace_back(s->middle - half, half * 2.0);
	}
	const std::vector<Rect> names(_taken.begin() + std::ptrdiff_t(covered.size()), _taken.end());
	for (Shown& s : shown) {
		if (!s.label || s.label->gives_way || s.label->plate.a > 0 || s.label->constant_size) continue;
		const double tall = s.label->font_size * s.pixel;
		const Vec2   half{font.width(s.label->text, SIZES[0]) * tall / SIZES[0] / 2, tall * 0.6};
		if (!any_in(names, s.middle, half)) continue;
		if (auto beside = free_place(s.middle, half, 2, ASIDE * tall)) s.middle = *beside;
	}
	std::erase_if(shown, [](auto& s) { return !s.label; });
}

int Labels::draw(Font& font, std::vector<LabelNode*>& labels, const Eye& eye, int width, int height, GLuint depth, const std::vector<Rect>& covered) {
	_window = {width, height};
	_dots   = Browser::dots();
	std::vector<Shown> shown = in_sight(labels, eye);
	make_room(font, shown, covered);
	if (shown.empty()) return 0;

	for (int attempt = 0; attempt < 2; attempt++) {
		const int dropped = font.sheet().dropped;
		_corners.clear();
		_taken = covered;
		for (auto& s : shown) set(font, *s.label, s.middle, s.depth, s.pixel);
		if (font.sheet().dropped == dropped) break;  // else the sheet was full and began anew
	}
	if (_corners.empty()) return 0;
	upload(font.sheet());
	send(font.sheet(), depth);
	return 1;
}

void Labels::upload(const Font::Sheet& sheet) {
	glActiveTexture(GL_TEXTURE0 + FIRST_SURFACE_UNIT);
	glBindTexture(GL_TEXTURE_2D, _sheet.get());
	if (_version == sheet.version) return;
	glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
	if (_sheet_height != sheet.height) {
		glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, sheet.width, sheet.height, 0, GL_RED, GL_UNSIGNED_BYTE, sheet.cover.data());
		for (GLenum what : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, what, GL_LINEAR);
		for (GLenum what : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, what, GL_CLAMP_TO_EDGE);
	} else {
		glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, sheet.width, sheet.height, GL_RED, GL_UNSIGNED_BYTE, sheet.cover.data());
	}
	glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
	_sheet_height = sheet.height;
	_version      = sheet.version;
}

// All letters and plates in one draw.
void Labels::send(const Font::Sheet& sheet, GLuint depth) {
	const auto width = static_cast<float>(_window.x), height = static_cast<float>(_window.y);
	glActiveTexture(GL_TEXTURE0 + FIRST_SURFACE_UNIT + 1);
	glBindTexture(GL_TEXTURE_2D, depth);

	Program& program = _programs.plain("labels", VERTEX, PIXEL);
	glUseProgram(program.name);
	glUniform4f(program.params, 2.f / width, 2.f / height, 1.f / static_cast<float>(sheet.width), 1.f / static_cast<float>(sheet.height));
	glUniform4f(program.fades, 1.f / width, 1.f / height, 0, 0);

	bool made = static_cast<bool>(_array);
	glBindVertexArray(_array.get());
	glBindBuffer(GL_ARRAY_BUFFER, _buffer.get());
	glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(_corners.size() * sizeof(Corner)), _corners.data(), GL_STREAM_DRAW);
	if (!made) {
		auto field = [](GLuint slot, GLint parts, GLenum type, size_t at) {
			glEnableVertexAttribArray(slot);
			glVertexAttribPointer(slot, parts, type, type == GL_UNSIGNED_BYTE, sizeof(Corner), reinterpret_cast<const void*>(at));
		};
		field(PointSlot, 2, GL_FLOAT, offsetof(Corner, x));
		field(UvSlot, 3, GL_FLOAT, offsetof(Corner, u));
		field(TintSlot, 4, GL_UNSIGNED_BYTE, offsetof(Corner, colour));
	}
	glEnable(GL_BLEND);
	glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
	glDrawArrays(GL_TRIANGLES, 0, static_cast<GLsizei>(_corners.size()));
	glDisable(GL_BLEND);
}
