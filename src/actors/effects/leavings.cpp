#include "actors/effects/leavings.h"

#include "actors/effects/effect_looks.h"
#include "core/text.h"

static constexpr size_t ORBS = 24;   // at the same time; a new one replaces the oldest
static constexpr double ORB  = 0.36;  // m

static MaterialRef own_colours(MaterialRef material) {
	material->vertex_colour = true;
	return material;
}

Leavings::Leavings(Node& holder, Models& models)
	: _most_heaps(static_cast<size_t>(Remains::max_sites(models.light))), _pieces_each(Remains::piece_budget(models.light)),
	  _pieces(holder.make<BatchNode>("Remains", Form::box(Vec3{1}), own_colours(models.mat_fresh({1, 1, 1}, 0.95, 0, false)))),
	  _orbs(holder.make<BatchNode>("Motes", Form::square(ORB, ORB), EffectLooks::spark(EffectLooks::Orb))) {
	_pieces.showing.casts_shadow = _orbs.showing.casts_shadow = false;
}

void Leavings::scatter(const Vec3& ground, const Colour& tint, std::string_view kind, std::string_view monster_id) {
	if (_heaps.size() == _most_heaps) _heaps.erase(_heaps.begin());
	_heaps.push_back({ground, Remains::piece_color(tint), Remains::plan(monster_id, kind, ++_slain, _pieces_each)});
}

void Leavings::reward(const Vec3& from, Node& who, int count) {
	if (count <= 0) return;
	_flights.push_back({from, who.world_at(), who, Motes::plan(fill("mote_%d", ++_rewards), count)});

	size_t flying = 0;
	for (auto& flight : _flights) flying += flight.motes.size();
	for (auto& flight : _flights)
		while (flying > ORBS && !flight.motes.empty()) flight.motes.erase(flight.motes.begin()), flying--;
}

void Leavings::tick(double dt) {
	if (!_heaps.empty()) {
		for (Heap& heap : _heaps) heap.age += dt;
		std::erase_if(_heaps, [](auto& heap) { return heap.age >= Remains::LIFE_SEC; });
		show_pieces();
	}
	if (!_flights.empty()) {
		for (Flight& flight : _flights) {
			flight.age += dt;
			if (flight.who) flight.to = flight.who->world_at();
			std::erase_if(flight.motes, [&](auto& mote) { return Motes::done(mote, flight.age); });
		}
		std::erase_if(_flights, [](auto& flight) { return flight.motes.empty(); });
		show_orbs();
	}
}

void Leavings::show_pieces() {
	std::vector<BatchNode::Instance> shown;
	for (const Heap& heap : _heaps)
		for (const Remains::Piece& piece : heap.pieces) {
			Remains::State now = Remains::piece_state(piece, heap.age);
			if (now.scale <= 0) continue;
			// Turned first, then sized along the world's axes: tumbling pieces look crooked.
			glm::dmat3 turned = turn_matrix(now.rot);
			for (int axis = 0; axis < 3; axis++) turned[axis] *= piece.size * now.scale;
			Mat4 place{turned};
			place[3] = Vec4{heap.at + now.off, 1};
			shown.emplace_back(place, heap.colour);
		}
	_pieces.set(std::move(shown));
}

void Leavings::show_orbs() {
	std::vector<BatchNode::Instance> shown;
	for (const Flight& flight : _flights)
		for (const Motes::Mote& mote : flight.motes)
			if (double size = Motes::scale_at(mote, flight.age); size > 0)
				shown.emplace_back(placement(Motes::pos_at(flight.from, flight.to, mote, flight.age), Vec3{0}, Vec3{size}), Motes::color_of(mote));
	_orbs.set(std::move(shown));
}
