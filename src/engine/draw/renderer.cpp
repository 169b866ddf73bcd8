#include "engine/draw/renderer.h"

#include "core/warn.h"
#include "engine/draw/air.h"
#include "engine/draw/brush.h"
#include "engine/draw/labels.h"
#include "engine/draw/lamps.h"
#include "engine/draw/particles.h"
#include "engine/draw/post_process.h"
#include "engine/draw/shader_texts.h"
#include "engine/draw/shadows.h"

#include <glm/gtc/matrix_transform.hpp>
#include <glm/matrix.hpp>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <functional>
#include <utility>

namespace {

// The ranges of the depth buffer, see NEAR_END. Behind the world come the sky's pieces, and last the bare sky.
constexpr float NEAR_DEPTH = 0.08f, FAR_DEPTH = 0.995f, SKY_DEPTH = 0.9999f;

constexpr double CLEAREST = 0.5;  // share of the player's body that is transparent where it hides whom they fight

bool is_software(const std::string& adapter) {
	for (const char* name : {"llvmpipe", "softpipe", "SwiftShader", "Software"})
		if (adapter.find(name) != std::string::npos) return true;
	return false;
}

std::string adapter_name() {
	auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
	return name ? name : "";
}

// The world's directions as the eye has them.
Mat4 turned_to(const Eye& eye) {
	Mat4 out{1};
	out[0] = {eye.right.x, eye.up.x, -eye.forward.x, 0};
	out[1] = {eye.right.y, eye.up.y, -eye.forward.y, 0};
	out[2] = {eye.right.z, eye.up.z, -eye.forward.z, 0};
	return out;
}

template <class Numbers>
void hand_over(GLuint slot, GlBuffer& block, const Numbers& numbers) {
	glBindBuffer(GL_UNIFORM_BUFFER, block.get());
	glBufferData(GL_UNIFORM_BUFFER, sizeof numbers, &numbers, GL_STREAM_DRAW);
	glBindBufferBase(GL_UNIFORM_BUFFER, slot, block.get());
}

}  // namespace

struct Renderer::Inside {
	explicit Inside(Font* font) : font(font) {
		if (software) gather.meshes.lod_from = 100;  // each triangle costs the processor
	}

	Counters counters{0, 0, adapter_name()};
	bool     software = is_software(counters.adapter);
	// Vertices hand the frame's numbers on to pixels when Mesa's software rasteriser draws: "llvmpipe (LLVM …". Browsers allow
	// fewer numbers between vertex and pixel. They write that name differently ("ANGLE (Mesa, llvmpipe …", "llvmpipe, or
	// similar"), so there it stays off.
	Programs programs{counters.adapter.starts_with("llvmpipe (")};
	Textures textures{software};
	Gather   gather{textures};
	Brush    brush{gather, programs, textures, software};
	Shadows  shadows{software};
	Air      air;
	Lamps    lamps;
	PostProcess  window_post{programs}, icon_post{programs};
	PostProcess* post = &window_post;
	float    backdrop = -1;                    // grey behind everything instead of the sky
	Particles particles;
	Labels   labels{programs};
	Font*    font;
	std::function<void()> free_window;         // see draw()

	GlBuffer     frame_block, pass_block;
	FrameNumbers numbers{};
	unsigned     frame    = 0;
	int          prepared = 0;            // how many nodes the scene had when all of its programs were made
	uint32_t     ready_for = 0;           // the frame's switches for which they were made; 0: some are still missing
	bool         began_unseen = false;    // there was a loading screen: programs for which it had no time are made during play
	Quality      settled;                 // the last quality for which all programs were there
	uint32_t     settled_for = 0;         // the frame's switches at that time
	glm::vec4    depth_of{0}, view{0};    // see PassNumbers

	// How many samples a pixel gets. When the processor draws, nothing costs it more: so it does without them if the edges are
	// smoothed afterwards anyway.
	int      samples(const Quality& quality) const { return quality.msaa && !(software && quality.screen_aa) ? 2 : 0; }
	Eye      eye_of(const Scene& scene, const Quality& quality, double fov, int height);
	uint32_t switches(const Environment& air, const Quality& quality, bool lamps, bool shadows) const;
	void     share_numbers();
	void     pass(const glm::mat4& to_clip);
	void     draw_shadows();
	void     draw_player(double foe_shows, std::initializer_list<std::function<void()>> ranges);
	void     draw_sky(const Eye& eye, double aspect, double fov, uint32_t tone);
	void     prepare(Scene& scene, const Quality& quality, int width, int height);
	const Quality& usable(const Environment& air, const Quality& wanted);
	void     picture(Scene& scene, const Quality& quality, int width, int height, const std::vector<Rect>& covered = {});
};

Renderer::Renderer(Font* font) : _in(std::make_unique<Inside>(font)) {
	if (!_in->window_post.full()) warn("%s draws no floating-point pictures: no glow, no ambient occlusion", _in->counters.adapter);
}
Renderer::~Renderer() = default;
const Counters& Renderer::last() const { return _in->counters; }

// A screen held upright sees more above and below: else whoever stands near would fill it. Degrees from bottom to top.
static double fov_of(const CameraNode& camera, double aspect) {
	constexpr double MOST = 1.4;
	return degrees(2 * std::atan(std::tan(radians(camera.fov) / 2) * clamp(1 / aspect, 1, MOST)));
}

Eye Renderer::Inside::eye_of(const Scene& scene, const Quality& quality, double fov, int h) {
	const CameraNode& camera = *scene.camera;
	const Mat4&       world  = camera.world();
	Eye               eye;
	eye.at         = Vec3{world[3]};
	eye.right      = glm::normalize(Vec3{world[0]});
	eye.forward    = -glm::normalize(Vec3{world[2]});
	eye.up         = glm::cross(eye.right, eye.forward);
	eye.near       = std::max(camera.near, 0.01);
	eye.far        = std::max(camera.far, NEAR_END * 2);
	eye.pixels     = camera.tall > 0 ? 1e5 : h / 2.0 / std::tan(radians(fov) / 2);
	eye.height     = h;
	eye.decoration = quality.decoration;
	if (quality.lightest) eye.least_shadow = std::max(eye.least_shadow, 0.011 * h);
	// The origin follows the camera in steps of half a kilometre. So it is near enough for floats to be exact to a tenth of a
	// millimetre, and batches that were placed from it seldom have to be placed anew.
	eye.origin = {snap(eye.at.x, 512), 0, snap(eye.at.z, 512)};
	// What hides the player becomes transparent, but not in first person, where that would be the player's own body, nor when
	// the camera is so far away that nobody looks for the player.
	constexpr double CLEARED = 1.6;  // m from the line between eye and player, as in the shader
	eye.to_player = {scene.character_pos - eye.at, CLEARED, scene.character_pos.y - 0.4};
	if (!scene.opens_view) eye.widest = 0.9;
	if (glm::dot(eye.to_player.to, eye.forward) <= 0 || flat_distance(scene.character_pos, eye.at) < 0.3 || glm::length(eye.to_player.to) > 14 || camera.tall > 0) eye.to_player = {};
	if (scene.foe_reach > 0) eye.to_foe = {scene.foe_at - eye.at, scene.foe_reach, scene.foe_at.y - 0.8 * scene.foe_reach};
	eye.foe_shows = scene.foe_shows > 0;
	return eye;
}

void Renderer::Inside::share_numbers() { hand_over(0, frame_block, numbers); }
void Renderer::Inside::pass(const glm::mat4& to_clip) { hand_over(1, pass_block, PassNumbers{to_clip, depth_of, view}); }

void Renderer::Inside::draw_shadows() {
	glEnable(GL_POLYGON_OFFSET_FILL);
	glPolygonOffset(1.5f, 2);
	size_t suns = shadows.jobs().size();
	view.z      = 1;
	for (size_t j = 0; j < suns; j++) {
		shadows.begin(shadows.jobs()[j]);
		pass(shadows.jobs()[j].to_clip);
		brush.draw_depth(FIRST_CASCADE + static_cast<int>(j));
	}
	view.z = 0;
	for (size_t j = 0; j < lamps.jobs().size(); j++) {
		lamps.begin(j);
		pass(lamps.jobs()[j].to_clip);
		brush.draw_depth(FIRST_CASCADE + static_cast<int>(suns + j));
	}
	glDisable(GL_SCISSOR_TEST);
	glDisable(GL_POLYGON_OFFSET_FILL);
}

// The player's body, which is solid except where it hides whom they fight. The stencil marks the pixels of the one who shows.
// There the body must look like one even layer, so only its nearest surface is drawn. That is why its depth is drawn first.
void Renderer::Inside::draw_player(double foe_shows, std::initializer_list<std::function<void()>> ranges) {
	const auto draw_depth = [&](Pass what, float back) {  // moved a little, or surfaces would hide themselves
		glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
		glEnable(GL_POLYGON_OFFSET_FILL);
		glPolygonOffset(back, 2 * back);
		for (auto& range : ranges) range(), brush.draw_depth(what);
		glDisable(GL_POLYGON_OFFSET_FILL);
		glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
	};
	glEnable(GL_STENCIL_TEST);
	glStencilFunc(GL_ALWAYS, 1, 1);
	glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
	glDepthMask(GL_FALSE);
	draw_depth(FoeDepth, -1);
	glDepthMask(GL_TRUE);
	glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);

	glStencilFunc(GL_NOTEQUAL, 1, 1);
	for (auto& range : ranges) range(), brush.draw_opaque(PlayerPass);

	glStencilFunc(GL_EQUAL, 1, 1);
	draw_depth(PlayerDepth, 1);
	glEnable(GL_BLEND);
	glBlendColor(0, 0, 0, static_cast<float>(1 - CLEAREST * foe_shows));
	glBlendFunc(GL_CONSTANT_ALPHA, GL_ONE_MINUS_CONSTANT_ALPHA);
	for (auto& range : ranges) range(), brush.draw_opaque(PlayerPass);
	glDisable(GL_BLEND);
	glDisable(GL_STENCIL_TEST);
}

void Renderer::Inside::draw_sky(const Eye& eye, double aspect, double fov, uint32_t tone) {
	pass(glm::mat4{glm::inverse(glm::perspective(radians(fov), aspect, 0.1, 10.0) * turned_to(eye))});
	glDisable(GL_CULL_FACE);
	glDepthFunc(GL_LEQUAL);
	glDepthMask(GL_FALSE);
	glDepthRangef(1, 1);
	brush.draw_fullscreen(programs.plain("sky", ShaderTexts::SKY_VERTEX, ShaderTexts::SKY, tone));
	glDepthMask(GL_TRUE);
}

uint32_t Renderer::Inside::switches(const Environment& air, const Quality& quality, bool lamps, bool shadows) const {
	uint32_t out = PostProcess::tone(air);
	if (!window_post.wants_hdr(air, quality)) out |= NO_POST;
	if (!quality.lightest) out |= RICH;
	if (window_post.wants_hdr(air, quality)) out |= air.mirrors ? MIRRORS : air.far_mirrors ? FAR_MIRRORS : Switch{};
	if (lamps) out |= LAMPS;
	if (lamps && quality.lamp_shadows) out |= LAMP_SHADOWS;
	if (!shadows) return out;
	out |= SHADOWS;
	if (quality.shadow_splits >= 4) out |= CASCADES_4;
	int soft = quality.soft_shadows - software;  // one step harder when the processor has to look up every pixel
	if (soft >= 3) out |= SOFT_2;
	else if (soft > 0) out |= SOFT_1;
	return out;
}

// Makes the programs that the scene will need, by day and by night and also for what is hidden, so that the game never
// waits for them. This happens behind the loading screen. If that ends too early, or the player changes the graphics, the
// missing programs are made during play, a few in each frame.
void Renderer::Inside::prepare(Scene& scene, const Quality& quality, int width, int height) {
	const uint32_t wanted_for = switches(scene.environment, quality, false, true);
	const bool     same       = wanted_for == ready_for;
	began_unseen |= !scene.view_on;
	if (scene.view_on ? same || !began_unseen : same && scene.node_count() == prepared) return;
	ready_for    = 0;  // until the last program is made, even if the loading screen ends before that
	GLint window = 0;
	glGetIntegerv(GL_FRAMEBUFFER_BINDING, &window);
	gather.looks.begin(!quality.lightest);
	std::vector<uint16_t> wanted;
	scene.root().each([&](Node& node) {
		const MaterialRef* material = nullptr;
		if (node.kind() == Node::Kind::Mesh) material = &static_cast<MeshNode&>(node).material;
		if (node.kind() == Node::Kind::Batch) material = &static_cast<BatchNode&>(node).material;
		if (node.kind() == Node::Kind::Emitter) material = &static_cast<EmitterNode&>(node).material;
		if (!material) return;
		const Looks::Worn& worn = gather.looks.of(*material);
		for (uint16_t look : {worn.look, worn.far_look, worn.cutaway, worn.cutaway_player})
			if (std::find(wanted.begin(), wanted.end(), look) == wanted.end()) wanted.push_back(look);
	});

	constexpr int AT_ONCE = 16;  // programs that the driver may work at
	const auto later = [window] { glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(window)); };  // the rest in the next frames
	auto began   = std::chrono::steady_clock::now();
	bool news    = false;
	int  waiting = 0;
	for (uint16_t id : wanted)
		for (uint32_t on : {wanted_for, wanted_for | SNOWED, switches(scene.environment, quality, true, true)}) {  // also in winter and at night
			const SurfaceLook& look = gather.looks[id];
			if (programs.has(look.switches | on, look.code)) continue;
			if (waiting == AT_ONCE || std::chrono::steady_clock::now() - began > std::chrono::milliseconds(scene.view_on ? 10 : 80)) return later();
			if (!programs.ask_for(look.switches | on, look.code)) {
				waiting++;
				continue;
			}
			if (!news) {
				window_post.begin(std::max(width, 1), std::max(height, 1), window_post.wants_hdr(scene.environment, quality), samples(quality));
				shadows.bind();
				lamps.bind();
				share_numbers();
				pass(glm::mat4{1});
				glEnable(GL_DEPTH_TEST);
				glDepthFunc(GL_LEQUAL);
			}
			news = true;
			brush.warm_up(look, on);
		}
	later();
	if (waiting) return;
	if (news && scene.camera && !scene.view_on) {  // a picture that the loading screen covers, as in a fight: drivers also make programs anew for each way to blend
		const double shows = std::exchange(scene.foe_shows, 1);
		const auto   foe   = scene.foe;
		for (Node* player : scene.group("player")) scene.foe = player;
		picture(scene, quality, width, height);
		scene.foe_shows = shows;
		scene.foe       = foe;
	}
	prepared  = scene.node_count();
	ready_for = wanted_for;
}

// A quality that is new in the middle of a fight waits for its programs; until then the picture stays as it was.
const Quality& Renderer::Inside::usable(const Environment& air, const Quality& wanted) {
	const uint32_t wanted_for = switches(air, wanted, false, true);
	if (ready_for == wanted_for) settled = wanted, settled_for = wanted_for;
	return settled_for && switches(air, settled, false, true) == settled_for ? settled : wanted;
}

void Renderer::draw(Scene& scene, const Quality& quality, int width, int height, const std::vector<Rect>& covered, std::function<void()> free_window) {
	_in->free_window = std::move(free_window);
	_in->counters.draw_calls = _in->counters.triangles = 0;
	if (width <= 0 || height <= 0) return;
	_in->prepare(scene, quality, width, height);
	if (scene.view_on && scene.camera) _in->picture(scene, _in->usable(scene.environment, quality), width, height, covered);
}

void Renderer::Inside::picture(Scene& scene, const Quality& quality, int width, int height, const std::vector<Rect>& covered) {
	frame++;
	GLint window = 0;
	glGetIntegerv(GL_FRAMEBUFFER_BINDING, &window);

	int    w = std::max(1, static_cast<int>(width * quality.render_scale + 0.5)), h = std::max(1, static_cast<int>(height * quality.render_scale + 0.5));
	double aspect = static_cast<double>(width) / height;
	double fov    = fov_of(*scene.camera, aspect), tall = scene.camera->tall / 2;
	Eye    eye    = eye_of(scene, quality, fov, h);
	if (tall <= 0) eye.view = Vec2{aspect, 1} * std::tan(radians(fov) / 2);
	if (tall <= 0) eye.near_reach = (NEAR_END + 0.02) * glm::length(Vec3{1, std::tan(radians(fov) / 2), aspect * std::tan(radians(fov) / 2)});

	Mat4 turn        = turned_to(eye);
	Mat4 from_world  = turn * glm::translate(Mat4{1}, -eye.at);
	Mat4 from_origin = turn * glm::translate(Mat4{1}, eye.origin - eye.at);
	auto through     = [&](double near, double far) { return scene.camera->tall > 0 ? glm::ortho(-tall * aspect, tall * aspect, -tall, tall, near, far) : glm::perspective(radians(fov), aspect, near, far); };
	eye.frustum      = frustum_of(through(eye.near, eye.far) * from_world, false);
	eye.frustum.planes[4] = eye.frustum.planes[5];  // without the far plane: the sky lies beyond it
	eye.frustum.count     = 5;

	// ---- what is there
	air.look(scene, eye, numbers);
	gather.looks.begin(!quality.lightest);
	gather.meshes.lod_error = quality.mesh_lod;
	shadows.plan(eye, air.sun, quality);
	bool lamps_on = lamps.choose(scene, eye, quality.lightest ? 12 : MOST_LAMPS, quality.lamp_shadows ? Lamps::MOST_CASTING : 0, numbers);
	std::vector<Frustum> frustums;
	for (auto& job : shadows.jobs()) frustums.push_back(job.frustum), frustums.back().least = job.texel;
	for (auto& job : lamps.jobs()) frustums.push_back(job.frustum);
	gather.collect(scene, eye, frustums.data(), static_cast<int>(frustums.size()), lamps.balls());
	particles.update(scene, gather);
	gather.sort();
	shadows.tell(numbers);
	share_numbers();
	uint32_t common = switches(scene.environment, quality, lamps_on, shadows.on()) | (scene.snow > 0 ? SNOWED : Switch{});
	brush.upload(common);

	// Converts values of the depth buffer to metres: x / (y - value) in the near range, z / (w - value) in the far one.
	auto to_metres = [](double near, double far, double from, double to) {
		double a = (far + near) / (far - near), b = 2 * far * near / (far - near);
		return glm::vec2{(to - from) * b / 2, from + (to - from) * (a + 1) / 2};
	};
	depth_of = {to_metres(eye.near, NEAR_END + 0.02, 0, NEAR_DEPTH), to_metres(NEAR_END, eye.far, NEAR_DEPTH, FAR_DEPTH)};
	view     = {aspect * std::tan(radians(fov) / 2), std::tan(radians(fov) / 2), 0, 0};

	// ---- shadows
	glVertexAttrib4f(TintSlot, 1, 1, 1, 1);
	glVertexAttrib4f(MoreSlot, 0, 0, 0, 0);
	glDisable(GL_BLEND);
	glDisable(GL_SCISSOR_TEST);
	glEnable(GL_DEPTH_TEST);
	glDepthFunc(GL_LEQUAL);
	glDepthRangef(0, 1);
	glFrontFace(GL_CW);
	draw_shadows();
	if (auto free = std::exchange(free_window, {})) free();  // the world will want the shadows: from here on, waiting is due anyway

	// ---- opaque things
	post->begin(w, h, post->wants_hdr(scene.environment, quality), samples(quality));
	glDepthMask(GL_TRUE);
	glClearDepthf(1);
	if (backdrop >= 0) glClearColor(backdrop, backdrop, backdrop, 1);
	glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT | (backdrop >= 0 ? GL_COLOR_BUFFER_BIT : 0));
	shadows.bind();
	lamps.bind();
	auto near_pass = [&] {
		pass(glm::mat4{through(eye.near, NEAR_END + 0.02) * from_origin});
		glDepthRangef(0, NEAR_DEPTH);
	};
	auto far_pass = [&] {
		pass(glm::mat4{through(NEAR_END, eye.far) * from_origin});
		glDepthRangef(NEAR_DEPTH, FAR_DEPTH);
	};
	auto sky_pass = [&] {
		pass(glm::mat4{through(5, 9000) * from_origin});
		glDepthRangef(FAR_DEPTH, SKY_DEPTH);
	};
	near_pass();
	brush.draw_opaque(NearPass);
	far_pass();
	brush.draw_opaque(FarPass);
	sky_pass();
	brush.draw_opaque(SkyPass);
	if (backdrop < 0) draw_sky(eye, aspect, fov, common & (NO_POST | AGX | PLAIN | RICH));
	if (eye.foe_shows && glm::distance(scene.character_pos, eye.at) < 2 * NEAR_END) draw_player(scene.foe_shows, {far_pass, near_pass});
	else if (eye.foe_shows) draw_player(scene.foe_shows, {far_pass});

	// ---- transparent things
	const bool anew = brush.water_shows() || backdrop >= 0;
	if (gather.reads_depth || samples(quality)) {
		const GLuint solid = post->copy_depth(anew || samples(quality));
		glActiveTexture(GL_TEXTURE0 + DepthUnit);
		glBindTexture(GL_TEXTURE_2D, solid);
	}
	if (gather.mirrors && common & (MIRRORS | FAR_MIRRORS)) {
		const GLuint scene_so_far = post->copy_colour(anew);
		glActiveTexture(GL_TEXTURE0 + SceneUnit);
		glBindTexture(GL_TEXTURE_2D, scene_so_far);
	}
	post->start_ao(scene.environment);
	sky_pass();
	brush.draw_transparent(SkyPass);
	far_pass();
	brush.draw_transparent(FarPass);
	near_pass();
	brush.draw_transparent(NearPass);

	// ---- post-processing, and to the window
	glDepthRangef(0, 1);
	int passes = post->finish(scene.environment, quality, static_cast<GLuint>(window), width, height);
	if (software) glFlush();  // it is drawn while labels and the UI are worked out
	if (font) {
		int smallest = std::exchange(font->smallest, 1);  // that is for the UI: labels count in the window's own pixels
		passes += labels.draw(*font, gather.labels, eye, width, height, post->depth(), covered);
		font->smallest = smallest;
	}
	glBindVertexArray(0);
	counters.draw_calls = brush.draw_calls + passes;
	counters.triangles  = brush.triangles;

	if (frame % 60 == 0) {
		textures.forget_dead();
		gather.meshes.forget_dead();
	}
}

Texture Renderer::portrait(Scene& scene, int side, int finer) {
	Inside& in = *_in;
	Texture out(side, side);
	if (!scene.camera || side <= 0) return out;
	int    fine = side * std::max(finer, 1);
	GLint  window = 0;
	glGetIntegerv(GL_FRAMEBUFFER_BINDING, &window);
	GlTexture paper;
	GlFramebuffer easel;
	glActiveTexture(GL_TEXTURE0 + FIRST_SURFACE_UNIT);
	glBindTexture(GL_TEXTURE_2D, paper.get());
	glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, fine, fine);
	glBindFramebuffer(GL_FRAMEBUFFER, easel.get());
	glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, paper.get(), 0);

	Environment air = scene.environment;
	scene.environment.glow = scene.environment.ambient_occlusion = scene.environment.fog = false;
	Quality quality;
	quality.screen_aa = false;
	Counters counted = in.counters;
	in.post          = &in.icon_post;
	Texture before[2];  // drawn before black and before white: where the two differ, the icon is transparent
	for (int i = 0; i < 2; i++) {
		in.backdrop = static_cast<float>(i);
		glBindFramebuffer(GL_FRAMEBUFFER, easel.get());
		in.picture(scene, quality, fine, fine);
		before[i] = read_back(fine, fine);
	}
	in.backdrop       = -1;
	in.post          = &in.window_post;
	in.counters       = counted;
	scene.environment = air;
	glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(window));

	for (int y = 0; y < side; y++)
		for (int x = 0; x < side; x++) {
			double sum[3] = {0, 0, 0}, cover = 0;
			for (int v = 0; v < finer; v++)
				for (int u = 0; u < finer; u++) {
					size_t at = (static_cast<size_t>(y * finer + v) * static_cast<size_t>(fine) + static_cast<size_t>(x * finer + u)) * 4;
					for (size_t c = 0; c < 3; c++) sum[c] += before[0].rgba[at + c];
					cover += 255 - (before[1].rgba[at + 1] - before[0].rgba[at + 1]);
				}
			if (cover > 0) out.set(x, y, {sum[0] / cover, sum[1] / cover, sum[2] / cover, cover / (255.0 * finer * finer)});
		}
	return out;
}

Texture Renderer::read_back(int width, int height) {
	Texture              out(width, height);
	std::vector<uint8_t> rows(out.rgba.size());
	glPixelStorei(GL_PACK_ALIGNMENT, 4);
	glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rows.data());
	size_t line = static_cast<size_t>(width) * 4;
	for (size_t y = 0; y < static_cast<size_t>(height); y++)
		std::copy_n(&rows[(static_cast<size_t>(height) - 1 - y) * line], line, &out.rgba[y * line]);
	for (size_t i = 3; i < out.rgba.size(); i += 4) out.rgba[i] = 255;
	return out;
}
