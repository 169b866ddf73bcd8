#include <gtest/gtest.h>
#include "rules/life/pet.h"

TEST(Pet, the_first_one_follows) {
	CharacterState state;
	Pet pets;
	std::string heard;
	pets.hatched.connect([&](const PetSpecies* species) { heard += species->id; });
	pets.leveled.connect([&](const PetSpecies*, int level) { heard += std::to_string(level); });
	EXPECT_EQ(pets.hatch(state, "cat").reason, "이건 펫 알이 아닌 것 같아.");
	EXPECT_FALSE(pets.hatch(state, "bunny").again);
	pets.hatch(state, "wolfy");
	EXPECT_TRUE(pets.hatch(state, "bunny").again);
	EXPECT_EQ(heard, "bunnywolfy2");
	EXPECT_EQ(Pet::active_id(state), "bunny");
	EXPECT_DOUBLE_EQ(Pet::bonus(state, "gold"), 0.03);
	EXPECT_EQ(Pet::bonus(state, "atk"), 0);
	EXPECT_EQ(pets.set_active(state, "bunny"), "");
	EXPECT_EQ(pets.set_active(state, "dragonet"), "");
}

TEST(Pet, a_species_that_nobody_knows_only_stays_in_the_save) {
	CharacterState state;
	state.pets.owned["unicorn"].exp = 3;
	state.pets.active = "unicorn";
	Pet pets;
	pets.leveled.connect([&](const PetSpecies* species, int) { EXPECT_TRUE(species); });
	EXPECT_EQ(pets.gain_exp(state, 1000).up, 0);
	EXPECT_EQ(Pet::active_id(state), "");
	pets.hatch(state, "bunny");
	EXPECT_EQ(Pet::active_id(state), "bunny");
	EXPECT_EQ(state.pets.owned["unicorn"].exp, 3);
}

TEST(Pet, grows_to_twenty) {
	CharacterState state;
	Pet pets;
	pets.hatch(state, "wolfy");
	EXPECT_EQ(pets.gain_exp(state, 39).up, 0);
	EXPECT_EQ(pets.gain_exp(state, 1).level, 2);
	EXPECT_EQ(pets.gain_exp(state, 40 * 189).level, 20);
	EXPECT_EQ(state.pets.owned["wolfy"].exp, 0);
	EXPECT_EQ(Pet::line_of(Pet::rows(state)[3]), "▶ 늑대 새끼  Lv.20  (공격력 +32%)  경험치 0/800");
	EXPECT_EQ(Pet::line_of(Pet::rows(state)[0]), "??? — 아기 토끼 알을 찾아보자");
}

TEST(Pet, nicknames_have_eight_characters) {
	CharacterState state;
	Pet pets;
	EXPECT_EQ(pets.rename(state, "bunny", "a").reason, "아직 없는 친구야.");
	pets.hatch(state, "bunny");
	EXPECT_TRUE(pets.rename(state, "bunny", " 가나다라마바사아 "));
	EXPECT_EQ(pets.rename(state, "bunny", "가나다라마바사아자").reason, "이름은 8글자까지야.");
	EXPECT_EQ(Pet::tag_of(state, "bunny"), "가나다라마바사아 (아기 토끼)");
	pets.rename(state, "bunny", "  ");
	EXPECT_EQ(Pet::tag_of(state, "bunny"), "아기 토끼");
}
