#include "sound/sfx.h"

#include "core/text.h"
#include "engine/frame/frame.h"
#include "rules/feel/skill_impact.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr int     SFX_RATE           = 22050;
constexpr int     VOICES             = 6;
constexpr size_t  IMPACT_VOICES      = 4;
constexpr int64_t IMPACT_COOLDOWN_MS = 50;

struct Recipe {
	std::string_view name;
	double           from, to, seconds, noise, volume;  // Hz, Hz, s, 0..1, 0..1
};

constexpr Recipe RECIPES[] = {
	{"hit", 420, 180, 0.12, 0.55, 0.5},       {"hurt", 260, 90, 0.22, 0.35, 0.6},      {"kill", 520, 120, 0.3, 0.3, 0.55},
	{"levelup", 440, 880, 0.45, 0, 0.5},      {"coin", 900, 1300, 0.14, 0, 0.35},      {"potion", 320, 720, 0.25, 0, 0.4},
	{"eat", 210, 140, 0.3, 0.75, 0.35},       {"death", 300, 60, 0.7, 0.2, 0.6},       {"click", 700, 700, 0.05, 0, 0.25},
	{"step", 150, 92, 0.09, 0.9, 0.2},        {"step2", 128, 78, 0.09, 0.95, 0.18},    {"jump", 300, 430, 0.1, 0.15, 0.22},
	{"land", 120, 58, 0.17, 0.8, 0.32},       {"splash", 700, 260, 0.24, 0.85, 0.28},  {"unlock", 520, 1560, 0.55, 0, 0.45},
	{"swing", 1100, 320, 0.13, 0.95, 0.22},   {"swing_hv", 700, 150, 0.22, 0.95, 0.3}, {"swing_st", 1500, 900, 0.09, 0.8, 0.2},
	{"skill_cast", 180, 620, 0.16, 0.1, 0.38},{"ult_charge", 110, 540, 0.34, 0.18, 0.5},{"ult_shine", 700, 1900, 0.48, 0, 0.34},
};

enum LayerKind { Trans, Body, Sub, Tail };  // a click of noise, a swept square, a low sine, a bright end

struct Layer {
	LayerKind kind;
	double    at, seconds, from, to, volume, noise, decay;
};

struct Impact {
	std::string_view name;
	Layer            layers[4];
};

constexpr Impact IMPACTS[] = {
	//                    at    length  from  to   volume noise decay
	{"skill_hit", {{Trans, 0,     0.022, 0,    0,   0.42, 0,    3.0},
	               {Body,  0.004, 0.2,   560,  150, 0.5,  0.45, 1.6},
	               {Sub,   0.01,  0.26,  58,   40,  0.55, 0,    2.0},
	               {Tail,  0.04,  0.26,  1200, 420, 0.16, 0,    1.4}}},
	{"basic_hit", {{Trans, 0,     0.015, 0,    0,   0.3,  0,    3.4},
	               {Body,  0.003, 0.12,  480,  170, 0.38, 0.4,  1.9},
	               {Sub,   0.008, 0.14,  52,   42,  0.28, 0,    2.4},
	               {Tail,  0.03,  0.12,  1100, 460, 0.1,  0,    1.8}}},
	{"kill_hit",  {{Trans, 0,     0.02,  0,    0,   0.38, 0,    3.0},
	               {Body,  0.004, 0.26,  520,  110, 0.46, 0.48, 1.6},
	               {Sub,   0.01,  0.3,   62,   38,  0.42, 0,    2.0},
	               {Tail,  0.04,  0.35,  1400, 500, 0.18, 0,    1.3}}},
	{"ult_hit",   {{Trans, 0,     0.03,  0,    0,   0.5,  0,    2.6},
	               {Body,  0.006, 0.42,  300,  70,  0.6,  0.55, 1.5},
	               {Sub,   0.012, 0.46,  70,   38,  0.8,  0,    1.8},
	               {Tail,  0.05,  0.7,   900,  260, 0.22, 0,    1.2}}},
};

constexpr int64_t SEEDS[]  = {4242, 12345, 0, 777};        // of a layer's noise
constexpr double  ATTACK[] = {0.0015, 0.001, 0.004, 0.001};  // s

template <class Row, size_t N>
const Row* find(const Row (&table)[N], std::string_view name) {
	for (auto& row : table)
		if (row.name == name) return &row;
	return nullptr;
}

void add_layer(std::vector<double>& out, const Layer& layer, double volume, double noise) {
	if (volume <= 0.0001) return;
	auto start = static_cast<size_t>(SFX_RATE * layer.at), count = static_cast<size_t>(SFX_RATE * layer.seconds);
	Synth::Grain grain(SEEDS[layer.kind]);
	double       phase = 0, ramp = SFX_RATE * ATTACK[layer.kind];
	for (size_t i = 0; i < count && start + i < out.size(); i++) {
		double t = static_cast<double>(i) / static_cast<double>(count), value;
		phase += TAU * blend(layer.from, layer.to, t) / SFX_RATE;
		if (layer.kind == Trans) value = grain.hiss();
		else if (layer.kind == Sub) value = std::sin(phase);
		else value = blend(Synth::square(phase), grain.hiss(), clamp(noise, 0, 1));
		out[start + i] += value * std::min(1.0, static_cast<double>(i) / ramp) * std::pow(1 - t, layer.decay) * volume;
	}
}

}  // namespace

Sfx::Sfx(Audio& audio, Frame& frame) : _frame(frame), _duck(frame.clock) {
	for (int i = 0; i < VOICES; i++) _voices.push_back({&audio.add_voice()});
	for (size_t i = 0; i < IMPACT_VOICES; i++) _impacts.push_back(&audio.add_voice());
}

void Sfx::play(std::string_view name, double volume_db, double pitch) {
	auto made = _made.find(name);
	if (made == _made.end()) {
		SoundBuffer recipe = make_recipe(name);
		if (recipe.samples.empty()) return;
		made = _made.emplace(name, std::make_shared<SoundBuffer>(std::move(recipe))).first;
	}
	Voice& slot    = _voices[_plays++ % VOICES];
	slot.volume_db = volume_db;
	slot.voice->set(made->second);
	slot.voice->volume_db(volume_db + _ducked);
	slot.voice->play(pitch);
}

void Sfx::play_delayed(std::string_view name, double delay, double volume_db, double pitch) {
	if (delay <= 0) return play(name, volume_db, pitch);
	_frame.after_real(*this, delay, [this, name = std::string(name), volume_db, pitch] { play(name, volume_db, pitch); });
}

void Sfx::play_layers(const std::vector<std::string>& names, double gap, double volume_db, double pitch) {
	for (size_t i = 0; i < names.size(); i++) play_delayed(names[i], std::max(gap, 0.0) * static_cast<double>(i), volume_db, pitch);
}

void Sfx::play_impact(std::string_view kind, std::string_view element, double volume_db, double pitch) {
	int64_t now  = _frame.clock.ticks_msec();
	auto    last = _last_impact.find(kind);
	if (last != _last_impact.end() && now - last->second < IMPACT_COOLDOWN_MS) return;
	_last_impact.insert_or_assign(std::string(kind), now);
	SoundRef sound = impact(kind, element);
	if (!sound) return;

	bool          ult     = kind == "ult_hit";
	const double* pool    = ult ? SkillImpact::PITCH_POOL_ULT : SkillImpact::PITCH_POOL;
	auto          size    = static_cast<int>(ult ? std::size(SkillImpact::PITCH_POOL_ULT) : std::size(SkillImpact::PITCH_POOL));
	int           variant = SkillImpact::pick_variant(_impact_plays++, _last, _second_last, size);
	_second_last          = _last;
	_last                 = variant;

	size_t slot = _next_impact % IMPACT_VOICES;
	for (size_t i = 0; i < IMPACT_VOICES; i++) {
		size_t candidate = (_next_impact + i) % IMPACT_VOICES;
		if (_impacts[candidate]->playing()) continue;
		slot = candidate;
		break;
	}
	_next_impact = slot + 1;
	_impacts[slot]->set(sound);
	_impacts[slot]->volume_db(volume_db);
	_impacts[slot]->play(pitch * SkillImpact::semitone_ratio(pool[variant]));
}

SoundRef Sfx::impact(std::string_view kind, std::string_view element) {
	std::string key  = impact_key(kind, element);
	auto        made = _made.find(key);
	if (made != _made.end()) return made->second;
	SoundBuffer sound = make_impact(kind, element);
	if (sound.samples.empty()) return nullptr;
	return _made[key] = std::make_shared<SoundBuffer>(std::move(sound));
}

void Sfx::tick() {
	double wanted = _duck.db();
	if (about_equal(wanted, _ducked)) return;
	_ducked = wanted;
	for (auto& slot : _voices) slot.voice->volume_db(slot.volume_db + wanted);
}

SoundBuffer Sfx::make_tone(double from, double to, double seconds, double noise, double volume) {
	auto         count = std::max<size_t>(1, static_cast<size_t>(SFX_RATE * seconds));
	SoundBuffer  out{SFX_RATE, false, std::vector<int16_t>(count)};
	Synth::Grain grain(12345);
	double       phase = 0;
	for (size_t i = 0; i < count; i++) {
		double t = static_cast<double>(i) / static_cast<double>(count);
		phase += TAU * blend(from, to, t) / SFX_RATE;
		double value   = blend(Synth::square(phase), grain.hiss(), clamp(noise, 0, 1));
		out.samples[i] = Synth::sample(value * std::pow(1 - t, 1.6) * volume * 32767);
	}
	return out;
}

SoundBuffer Sfx::make_recipe(std::string_view name) {
	auto* recipe = find(RECIPES, name);
	return recipe ? make_tone(recipe->from, recipe->to, recipe->seconds, recipe->noise, recipe->volume) : SoundBuffer{};
}

SoundBuffer Sfx::make_impact(std::string_view kind, std::string_view element) {
	auto* impact = find(IMPACTS, kind);
	if (!impact) return {};
	auto   gains = SkillImpact::audio_of(element);
	double span  = 0;
	for (auto& layer : impact->layers) span = std::max(span, layer.at + layer.seconds);
	std::vector<double> mix(std::max<size_t>(1, static_cast<size_t>(SFX_RATE * span)));
	const double volumes[] = {gains.trans, 1, gains.sub, 1};
	for (auto& layer : impact->layers) add_layer(mix, layer, layer.volume * volumes[layer.kind], layer.noise * gains.noise);

	SoundBuffer out{SFX_RATE, false, {}};
	out.samples.reserve(mix.size());
	for (double v : mix) out.samples.push_back(Synth::sample(std::tanh(v) * 31000));
	return out;
}

std::string Sfx::impact_key(std::string_view kind, std::string_view element) { return fill("impact|%s|%s", kind, element); }

std::vector<std::string> Sfx::names() {
	std::vector<std::string> out;
	for (auto& recipe : RECIPES) out.emplace_back(recipe.name);
	return out;
}

std::vector<std::pair<std::string, std::string>> Sfx::warm_plan(const std::vector<std::string>& elements) {
	std::vector<std::pair<std::string, std::string>> out;
	for (auto& element : elements) out.emplace_back("skill_hit", element);
	for (const char* kind : {"ult_hit", "basic_hit", "kill_hit"}) out.emplace_back(kind, "");
	return out;
}
