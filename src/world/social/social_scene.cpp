/*
 * Turns signals from the body, the menu and the network into gestures of the player's own avatar
 * and pillars of light in the world. The player's own ping is sent to everybody and then drawn by
 * show(), the same function that draws the pings heard from others. Gestures and pillars are
 * countdowns that tick() lowers, so they end or fade only while it is called.
 */
#include "world/social/social_scene.h"

#include "actors/player/player_body.h"
#include "core/text.h"
#include "net/net.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/movement/anim_pose.h"
#include "rules/player/player.h"
#include "rules/social/jail.h"
#include "rules/social/social.h"
#include "screens/menu/wishes.h"
#include "sound/sfx.h"
#include "world/stage.h"
#include "world/village/signs.h"

namespace {

constexpr double WALKS_ON = 1.2;         // m/s that end a gesture
constexpr double AIM_RANGE = 28;         // m to a monster that one points at
constexpr double TALL = 14, WIDE = 0.9;  // m
constexpr double SIGN_HIGH = 4.5;        // m above the ground: the name of the player who has made the sign, high enough to be read from far away
constexpr double OPACITY = 0.42;
constexpr size_t MOST_PILLARS = 24;

// Makes a new material for each call, because tick() fades a pillar through its material's alpha,
// and a shared one would fade all pillars at once.
MaterialRef light(const Colour& colour) {
	auto made             = std::make_shared<Material>();
	made->albedo          = colour.with_alpha(OPACITY);
	made->emission        = colour;
	made->emission_energy = 1.6;
	made->blend           = Material::Blend::Alpha;
	made->cull            = Material::Cull::None;
	made->unshaded        = true;
	return made;
}

}  // namespace

SocialScene::SocialScene(Stage& stage) : _stage(stage) {
	for (Key key : {Key::Num4, Key::Num5}) _stage.input.answers(*this, key);
	_stage.body.emote_sent.connect(*this, [this] {
		// Starting from -1, the first press gives gesture 0, and the last gesture is followed by 0
		// again.
		_picked = (_picked + 1) % Social::EMOTE_COUNT;
		emote(_picked);
	});
	_stage.body.ping_sent.connect(*this, [this] { ping(); });
	_stage.wishes.emote_requested.connect(*this, [this](int number) { emote(number); });
	_stage.wishes.ping_requested.connect(*this, [this] { ping(); });
	_stage.net.calls.ping.heard.connect(*this, [this](PeerId from, double x, double z, int kind) { show(x, z, kind, _stage.net.name_of(from)); });
}

void SocialScene::emote(int number) {
	if (_stage.game.player.hp <= 0 || _stage.game.jail.locked()) return;
	_emote      = std::clamp(number, 0, Social::EMOTE_COUNT - 1);
	_emote_left = AnimPose::EMOTE_SEC;
	_stage.net.tell(_stage.net.calls.emote, EVERYBODY, _emote);
	_stage.toast(fill("%s!", Social::EMOTES[_emote]));
}

void SocialScene::ping() {
	if (_since_ping < Social::PING_COOL) return _stage.toast("신호는 1초에 한 번만!");
	_since_ping      = 0;
	const Node* aimed = _stage.body.attacks.aimed_monster(AIM_RANGE);
	const Vec3  at    = aimed ? aimed->world_at() : _stage.body.world_at();
	const int   kind  = aimed ? Social::Danger : Social::Go;
	// Only x and z are sent; show() takes the height from the terrain.
	_stage.net.tell(_stage.net.calls.ping, EVERYBODY, at.x, at.z, kind);
	show(at.x, at.z, kind, _stage.my_name());
}

void SocialScene::show(double x, double z, int kind, const std::string& who) {
	const Social::Ping& ping = Social::ping(kind);
	const Vec3 middle{x, _stage.terrain.height(x, z) + TALL / 2, z};
	auto& pillar = _stage.root().make<MeshNode>("Ping", Form::box({WIDE, TALL, WIDE}), light(ping.colour), middle);
	auto& core  = pillar.make<MeshNode>("Core", Form::box({WIDE / 3, TALL, WIDE / 3}), pillar.material);  // brighter within
	for (MeshNode* part : {&pillar, &core}) part->showing.casts_shadow = false;
	// The place counts from the pillar's middle, 7 m up, so 4.5 m above the ground becomes -2.5.
	LabelNode& sign    = add_sign(pillar, fill("%s: %s", who, ping.label), {0, SIGN_HIGH - TALL / 2, 0}, 0.0014);
	sign.constant_size = true;
	sign.colour        = ping.colour.mixed({1, 1, 1}, 0.5);
	// Runs the oldest pillar's time out instead of erasing its entry, since tick() still needs the
	// handle to remove the node.
	if (_pillars.size() >= MOST_PILLARS) _pillars.front().left = 0;
	_pillars.push_back({pillar, Social::PING_SEC});
	_stage.toast(fill("%s: %s", who, ping.label));
	_stage.sfx.play("click");
}

void SocialScene::tick(double dt) {
	_since_ping += dt;
	// The step that brings the time to 0 also lets go of the limbs, once; after that they are left
	// alone.
	if (_emote_left > 0) {
		_emote_left = _stage.body.ground_speed() > WALKS_ON || _stage.game.player.hp <= 0 ? 0 : std::max(0.0, _emote_left - dt);
		if (_emote_left > 0) _stage.body.limbs.set_emote(_emote, 1 - _emote_left / AnimPose::EMOTE_SEC);
		else _stage.body.limbs.set_emote(-1, 0);
	}
	for (Pillar& pillar : _pillars) {
		pillar.left -= dt;
		if (!pillar.body) continue;
		if (pillar.left <= 0) pillar.body->remove_later();
		else pillar.body->material->albedo.a = OPACITY * clamp(pillar.left / Social::PING_SEC, 0, 1);
	}
	// Erased after the loop, because erasing inside it would invalidate the iteration.
	std::erase_if(_pillars, [](const Pillar& pillar) { return pillar.left <= 0; });
}
