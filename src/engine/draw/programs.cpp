#include "engine/draw/programs.h"

#include "core/warn.h"
#include "engine/draw/instance.h"
#include "engine/draw/shader_texts.h"
#include "engine/draw/surface_texts.h"

#include <algorithm>
#include <sstream>
#include <utility>

bool gl_has(std::string_view extension) {
	GLint count = 0;
	glGetIntegerv(GL_NUM_EXTENSIONS, &count);
	for (GLint i = 0; i < count; i++)
		if (extension == reinterpret_cast<const char*>(glGetStringi(GL_EXTENSIONS, static_cast<GLuint>(i)))) return true;
	return false;
}

void gl_make_shadow_maps(GlTexture& maps, int side, int layers, bool floats) {
	maps.drop();
	glBindTexture(GL_TEXTURE_2D_ARRAY, maps.get());
	glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, floats ? GL_DEPTH_COMPONENT32F : GL_DEPTH_COMPONENT24, side, side, layers);
	for (GLenum what : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D_ARRAY, what, GL_LINEAR);
	for (GLenum what : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D_ARRAY, what, GL_CLAMP_TO_EDGE);
	glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
	glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
}

namespace {

constexpr struct {
	uint32_t    on;
	const char* word;
} WORDS[] = {
	{PICTURE, "PICTURE"}, {VERTEX_LIT, "VERTEX_LIT"}, {BUMPY, "BUMPY"}, {FINE, "FINE"}, {STRETCHED, "STRETCHED"}, {MIRRORS, "MIRRORS"}, {FAR_MIRRORS, "FAR_MIRRORS"},
	{GLOSSY, "GLOSSY"}, {UNSHADED, "UNSHADED"}, {BLENDS, "BLENDS"}, {NO_FOG, "NO_FOG"},
	{NO_SHADOW, "NO_SHADOW"}, {TWO_SIDED, "TWO_SIDED"}, {DITHERS, "DITHERS"}, {FADES, "FADES"}, {NO_POST, "NO_POST"}, {AGX, "AGX"},
	{LAMPS, "LAMPS"}, {SHADOWS, "SHADOWS"}, {SOFT_1, "SOFT_1"}, {SOFT_2, "SOFT_2"}, {RICH, "RICH"}, {DEPTH, "DEPTH"}, {ADDS, "ADDS"}, {CASCADES_4, "CASCADES_4"}, {PLAIN, "PLAIN"}, {LAMP_SHADOWS, "LAMP_SHADOWS"},
};

constexpr struct {
	GLuint      slot;
	const char* name;
} ATTRIBUTES[] = {
	{PointSlot, "a_point"}, {MoreSlot, "a_more"}, {NormalSlot, "a_normal"}, {UvSlot, "a_uv"}, {TintSlot, "a_tint"},
	{RowSlot, "a_row0"}, {RowSlot + 1, "a_row1"}, {RowSlot + 2, "a_row2"}, {ShapeSlot, "a_shape"},
	{NumberSlot, "a_number0"}, {NumberSlot + 1, "a_number1"}, {NumberSlot + 2, "a_number2"}, {NumberSlot + 3, "a_number3"}, {ColourSlot, "a_colour"}, {WearsSlot, "a_wears"},
};

std::string head(uint32_t switches) {
	std::string out = "#version 300 es\n";
	for (auto& [on, word] : WORDS)
		if (switches & on) out += std::string("#define ") + word + "\n";
	return out;
}

// Numbers of the frame that pixels read. Mesa's software rasteriser fetches each of them anew for every pixel, which takes
// longer than all that is done with them. So there the vertices hand them on. A number that is missing in this list works,
// too, but makes every pixel that reads it slower.
constexpr struct {
	const char *type, *names;
} HANDED_ON[] = {
	{"vec4", "season_tint snow f_sun_glow f_cascade_end f_cascade_layer f_cascade_texel f_cascade0 f_cascade1 f_cascade2 f_cascade3 f_depth_of f_view f_params f_ambient0 f_ambient1 f_ambient2"},
	{"vec3", "f_origin f_eye f_forward f_sun_way f_sun f_fill_way f_fill f_sky_top f_sky_horizon f_ground_horizon f_ground_bottom f_fog"},
	{"float", "time f_exposure f_white f_brightness f_contrast f_saturation f_sun_gloss f_shadow_strength f_shadow_end f_sky_thin f_ground_thin f_fog_density f_fog_aerial f_fog_scatter"},
};

// What both sides of a program begin with. Numbers that its pixels don't read cost nothing: the driver leaves them out.
std::string numbers(GLenum stage, bool handed_on) {
	std::string out = ShaderTexts::NUMBERS, hand_on;
	for (auto& [type, names] : HANDED_ON) {
		std::istringstream each(handed_on ? names : "");
		for (std::string name; each >> name;) {
			out += std::string("flat ") + (stage == GL_VERTEX_SHADER ? "out " : "in ") + type + " on_" + name + ";\n";
			if (stage == GL_VERTEX_SHADER) hand_on += "on_" + name + " = " + name + "; ";
			else out += "#define " + name + " on_" + name + "\n";
		}
	}
	if (stage == GL_VERTEX_SHADER) out += "void hand_on() { " + hand_on + "}\n";
	return out + ShaderTexts::COMMON;
}

GLuint compile(GLenum stage, const std::string& text) {
	GLuint      shader = glCreateShader(stage);
	const char* start  = text.c_str();
	glShaderSource(shader, 1, &start, nullptr);
	glCompileShader(shader);
	return shader;
}

// Hands the texts to the driver. Nobody asks how it went yet: many drivers work at several at once until then.
Program begin(const std::string& vertex, const std::string& pixel) {
	Program out;
	out.vertex = compile(GL_VERTEX_SHADER, vertex);
	out.pixel  = compile(GL_FRAGMENT_SHADER, pixel);
	out.name   = glCreateProgram();
	glAttachShader(out.name, out.vertex);
	glAttachShader(out.name, out.pixel);
	for (auto& [slot, attribute] : ATTRIBUTES) glBindAttribLocation(out.name, slot, attribute);
	glLinkProgram(out.name);
	return out;
}

bool is_sound(const Program& program, std::string_view name) {
	GLint fine = 0;
	glGetProgramiv(program.name, GL_LINK_STATUS, &fine);
	if (fine) return true;
	char log[2000] = "";
	for (GLuint shader : {program.vertex, program.pixel}) {
		glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
		if (fine) continue;
		glGetShaderInfoLog(shader, sizeof log, nullptr, log);
		return warn("shader %s does not compile:\n%s", name, log), false;
	}
	glGetProgramInfoLog(program.name, sizeof log, nullptr, log);
	return warn("shader %s does not link:\n%s", name, log), false;
}

// Waits for the driver, and notes where the program keeps its numbers and pictures.
void finish(Program& out, std::string_view name) {
	if (!out.vertex) return;
	const bool sound = is_sound(out, name);
	glDeleteShader(std::exchange(out.vertex, 0));
	glDeleteShader(std::exchange(out.pixel, 0));
	if (!sound) return glDeleteProgram(std::exchange(out.name, 0));

	// Browsers on Windows hand these names to Direct3D as they are. Some words mean something there, such as Pass.
	for (GLuint i = 0; const char* block : {"Frame", "View"}) {
		GLuint at = glGetUniformBlockIndex(out.name, block);
		if (at != GL_INVALID_INDEX) glUniformBlockBinding(out.name, at, i);
		i++;
	}
	glUseProgram(out.name);
	out.fades    = glGetUniformLocation(out.name, "f_fades");
	out.params     = glGetUniformLocation(out.name, "f_params");
	GLint count = 0, unit = FIRST_SURFACE_UNIT;
	glGetProgramiv(out.name, GL_ACTIVE_UNIFORMS, &count);
	for (GLint i = 0; i < count; i++) {
		char   text[100];
		GLint  size = 0;
		GLenum type = 0;
		glGetActiveUniform(out.name, static_cast<GLuint>(i), sizeof text, nullptr, &size, &type, text);
		GLint place = glGetUniformLocation(out.name, text);
		if (place < 0) continue;  // lives in a block
		std::string_view word = text;
		if (word == "f_shadow") glUniform1i(place, ShadowUnit);
		else if (word == "f_lamps") glUniform1i(place, LampUnit);
		else if (word == "f_lamp_shadow") glUniform1i(place, LampShadowUnit);
		else if (word == "f_scene_depth") glUniform1i(place, DepthUnit);
		else if (word == "f_scene") glUniform1i(place, SceneUnit);
		else if (word == "f_colours") glUniform1i(place, ColourUnit);
		else if (word == "f_reliefs") glUniform1i(place, ReliefUnit);
		if (word.substr(0, 2) == "f_") continue;
		bool texture = type == GL_SAMPLER_2D;
		if (word.substr(0, 7) == "picture") {  // passes over the whole picture number theirs
			glUniform1i(place, FIRST_SURFACE_UNIT + word[7] - '0');
			continue;
		}
		if (texture) glUniform1i(place, unit);
		out.slots.push_back({std::string(word), place, type, texture ? unit++ : -1});
	}
}

}  // namespace

std::vector<PieceNumber> piece_numbers(const ShaderCode& code) {
	std::vector<PieceNumber> out;
	int                      used[4] = {0, 0, 0, 0};
	for (int parts : {4, 3, 2, 1})  // the widest first, so that none has to straddle two vectors
		for (const std::string& text : code.per_piece) {
			size_t blank = text.find(' ');
			if (blank == std::string::npos) continue;
			std::string type  = text.substr(0, blank);
			int         wants = type == "float" ? 1 : type == "vec2" ? 2 : type == "vec3" ? 3 : type == "vec4" ? 4 : 0;
			if (wants != parts) continue;
			int* room = std::find_if(used, used + 4, [&](int u) { return u + parts <= 4; });
			if (room == used + 4) {
				warn("shader %s: no room for %s", code.name, text);
				continue;
			}
			out.push_back({text.substr(blank + 1), static_cast<int>(room - used) * 4 + *room, parts});
			*room += parts;
		}
	return out;
}

Programs::~Programs() {
	for (auto& [code, family] : _families)
		for (auto& [switches, program] : family.made) glDeleteProgram(program.name);
	for (auto& [name, program] : _plain) glDeleteProgram(program.name);
}

// Which program that is: switches that change nothing about the surface are taken away, or the same program would be made again
// for each hour, season and graphics level.
static uint32_t needed(uint32_t switches, const std::shared_ptr<const ShaderCode>& code) {
	constexpr uint32_t LIGHT = LAMPS | LAMP_SHADOWS | SHADOWS | SOFT_1 | SOFT_2 | CASCADES_4 | NO_SHADOW;
	constexpr uint32_t BY_PIXEL = LAMPS | CASCADES_4 | BLENDS | GLOSSY | UNSHADED | DEPTH | SNOWED;  // corners are too far apart for lamps and for the edge of snow
	if (code && code->small_triangles && !(switches & BY_PIXEL)) switches |= VERTEX_LIT;
	switches &= ~uint32_t{SNOWED};
	return switches & UNSHADED ? switches & ~LIGHT : switches;
}

Program& Programs::surface(uint32_t switches, const std::shared_ptr<const ShaderCode>& code) {
	Program& program = begun(switches, code);
	finish(program, code ? code->name : "standard");
	return program;
}

bool Programs::ask_for(uint32_t switches, const std::shared_ptr<const ShaderCode>& code) {
	constexpr GLenum READY = 0x91B1;  // GL_COMPLETION_STATUS_KHR
	if (!_tells) _tells = gl_has("GL_KHR_parallel_shader_compile");
	const Program& program = begun(switches, code);
	GLint          ready   = true;
	if (*_tells && program.vertex) glGetProgramiv(program.name, READY, &ready);
	return ready;
}

Program& Programs::begun(uint32_t switches, const std::shared_ptr<const ShaderCode>& code) {
	switches       = needed(switches, code);
	Family& family = _families[code.get()];
	if (auto found = family.made.find(switches); found != family.made.end()) return found->second;
	family.code = code;

	std::string first = head(switches), numbers, take;
	if (code) {
		first += "#define OWN\n";
		if (!code->vertex.empty()) first += "#define MOVES\n";
		if (code->reads_depth) first += "#define READS_DEPTH\n";
		// The numbers are plain variables for the surface, filled from the piece before it runs.
		for (auto& n : piece_numbers(*code)) {
			std::string type = n.parts == 1 ? "float" : "vec" + std::to_string(n.parts);
			numbers += type + " " + n.name + ";\n";
			take += n.name + " = NUMBER" + std::to_string(n.at / 4) + "." + std::string("xyzw").substr(static_cast<size_t>(n.at % 4), static_cast<size_t>(n.parts)) + "; ";
		}
		numbers += "void take_numbers() { " + take + "}\n";
	}
	// Vertices hand numbers on only where triangles are large, or that costs more than it saves: on the ground, on walls in the light of
	// lamps, and on the light levels.
	const bool large = switches & NO_POST || (switches & BUMPY && (code || switches & LAMPS));
	const bool on    = _hands_on && large && !(switches & DEPTH);
	auto of = [&](const char* from) {
		std::string out;
		for (int i = 0; i < 4; i++) out += "#define NUMBER" + std::to_string(i) + " " + from + std::to_string(i) + "\n";
		return out + numbers;
	};
	std::string vertex = first + ::numbers(GL_VERTEX_SHADER, on) + "in vec4 a_number0, a_number1, a_number2, a_number3;\nvec3 origin;\nvec4 colour;\nvec2 uv;\n";
	if (code) vertex += of("a_number") + code->vertex;
	if (switches & VERTEX_LIT) vertex += SurfaceTexts::LIGHT + code->fragment + SurfaceTexts::CORNER;
	vertex += SurfaceTexts::VERTEX;

	std::string pixel = first + ::numbers(GL_FRAGMENT_SHADER, on);
	if (switches & DEPTH) pixel += "void main() {}\n";
	else if (switches & VERTEX_LIT) pixel += std::string(SurfaceTexts::LEFT_OUT) + SurfaceTexts::LIT_CORNERS;
	else pixel += std::string(SurfaceTexts::LIGHT) + SurfaceTexts::LEFT_OUT + SurfaceTexts::TOOLS + (code ? of("v_number") + code->fragment : std::string(SurfaceTexts::STANDARD)) + SurfaceTexts::PIXEL;
	return family.made[switches] = begin(vertex, pixel);
}

bool Programs::has(uint32_t switches, const std::shared_ptr<const ShaderCode>& code) const {
	auto family = _families.find(code.get());
	if (family == _families.end()) return false;
	auto program = family->second.made.find(needed(switches, code));
	return program != family->second.made.end() && !program->second.vertex;
}

Program& Programs::plain(std::string_view name, const char* vertex, const char* fragment, uint32_t switches) {
	std::string key = std::string(name) + std::to_string(switches);
	if (auto found = _plain.find(key); found != _plain.end()) return found->second;
	Program& program = _plain[key] = begin(head(switches) + numbers(GL_VERTEX_SHADER, _hands_on) + vertex, head(switches) + numbers(GL_FRAGMENT_SHADER, _hands_on) + fragment);
	finish(program, name);
	return program;
}

namespace {

GLuint one_pixel(GlTexture& texture, uint8_t value, uint8_t alpha = 255) {
	if (texture) return texture.get();
	const uint8_t pixel[4] = {value, value, value, alpha};
	glBindTexture(GL_TEXTURE_2D, texture.get());
	glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
	return texture.get();
}

}  // namespace

GLuint Programs::white() { return one_pixel(_white, 255); }
GLuint Programs::black() { return one_pixel(_black, 0); }
GLuint Programs::clear() { return one_pixel(_clear, 0, 0); }
