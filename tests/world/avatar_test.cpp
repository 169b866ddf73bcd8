#include "whole_world.h"

#include <gtest/gtest.h>

TEST(Avatar, wears_in_the_same_moment_what_one_puts_on) {
	WholeWorld w;
	Player&    player = w.game.player;
	Node&      body   = *w.world->stage.body.limbs.rig.body;
	struct { const char *item, *joint, *holder; GearSlot slot; } cases[] = {
		{"wooden_club", "HandR", "Held", GearSlot::Hand}, {"night_torch", "HandL", "Held", GearSlot::Offhand}, {"cloth_shirt", "Torso", "Worn body", GearSlot::Body},
		{"cloth_shirt", "ArmL", "Worn body", GearSlot::Body}, {"cloth_hood", "Head", "Worn head", GearSlot::Head}, {"cloth_glove", "ArmR", "Worn hands", GearSlot::Hands},
		{"straw_shoes", "LegL", "Worn feet", GearSlot::Feet}};
	auto pieces = [&](const char* joint, const char* holder) {
		Node* on = body.find(joint);
		on       = on ? on->child(holder) : nullptr;
		return on ? on->children().size() : 0;
	};
	player.state.level = 50;
	for (auto& c : cases) {
		if (player.equipment[c.slot] != c.item) {
			player.inventory.add(c.item);
			player.equip_item(c.item);
		}
		EXPECT_GT(pieces(c.joint, c.holder), 2u) << c.item;
	}
	w.run(30);
	const int nodes = w.world->stage.scene.node_count();
	for (int i = 0; i < 5; i++) {
		player.unequip_slot(GearSlot::Body);
		player.equip_item("cloth_shirt");
	}
	EXPECT_LE(w.world->stage.scene.node_count(), nodes + 40);

	w.world->avatar.in_hand = "rod";
	w.world->avatar.dress();
	EXPECT_EQ(body.find("HandR")->child("Held")->text("shape"), "rod");
	w.world->avatar.in_hand = "";
	w.world->avatar.dress();
	EXPECT_EQ(body.find("HandR")->child("Held")->text("shape"), "mace") << "and gives the club back";

	for (GearSlot slot : ALL_SLOTS) player.unequip_slot(slot);
	for (auto& c : cases) EXPECT_EQ(pieces(c.joint, c.holder), 0u) << c.item;
}
