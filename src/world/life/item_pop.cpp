#include "world/life/item_pop.h"

#include "engine/frame/frame.h"
#include "models/items/item_prop.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/settings/platform.h"
#include "world/stage.h"

void pop_item(Stage& stage, const Vec3& at, const std::string& id) {
	const Item* item = stage.game.data.items.find(id);
	if (!item || (stage.light() && stage.game.platform.juice_level <= 0)) return;
	Node& prop = stage.root().add(item_prop(stage.models, id, *item, 1.1));
	prop.at(at + Vec3{0, 0.3, 0});
	stage.frame.tween(prop)
		.run(0.9, [&prop, at](double share) { prop.at(at + Vec3{0, blend(0.3, 1.5, share), 0}); })
		.run(0.9, [&prop](double share) { prop.turn_y(TAU * share); }, Ease::Linear)
		.run(0.3, [&prop](double share) { prop.scale(std::max(0.01, 1 - share)); }, Ease::Linear, 0.6)
		.then()
		.call([&prop] { prop.remove_later(); });
}
