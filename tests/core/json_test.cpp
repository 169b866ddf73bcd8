#include <gtest/gtest.h>
#include <cmath>
#include <limits>
#include "core/fields.h"

TEST(Json, comes_back_as_it_was) {
	for (const char* text : {R"({"b":1,"a":[true,null,2.5,"가\\\n\"x\""],"c":{}})", "[]", "-3", R"("\u0001")", "1.0", "1e+300", "9223372036854775807"}) {
		const std::optional<Json> json = Json::parse(text);
		ASSERT_TRUE(json) << text;
		EXPECT_EQ(json->text(), text);
		EXPECT_EQ(*Json::parse(json->tabbed()), *json);
	}
	EXPECT_EQ((Json::parse(R"({"a":[1,{}]})")->tabbed()), "{\n\t\"a\": [\n\t\t1,\n\t\t{}\n\t]\n}");
}

TEST(Json, refuses_what_is_broken_and_tells_where) {
	const std::string deep(100000, '[');
	struct { std::string text; int line; } cases[] = {{"", 1}, {"{\n\"a\": 1,\n}", 3}, {"[1, 2", 1}, {"\"\xC3\"", 1}, {"{\"a\":1} x", 1}, {"nan", 1}, {"\n\n\x01", 3},
		{"\n[\"[\\\"\",\n" + deep, 3}};
	for (const auto& c : cases) {
		int line = 0;
		EXPECT_FALSE(Json::parse(c.text, &line)) << c.text;
		EXPECT_EQ(line, c.line) << c.text;
	}
}

TEST(Json, saturates_and_cuts) {
	struct { const char* text; int64_t whole; } cases[] = {{"2.0", 2}, {"-2.9", -2}, {"1e300", INT64_MAX}, {"-1e300", INT64_MIN}, {"18446744073709551615", INT64_MAX}};
	for (const auto& c : cases) EXPECT_EQ(Json::parse(c.text)->whole(), c.whole) << c.text;
}

TEST(Json, a_whole_number_is_the_same_however_it_was_written) {
	Json two = *Json::parse("2.0");
	EXPECT_EQ(two.str(), "2");
	EXPECT_EQ(Json::List{two}, Json(Json::List{2}));
	EXPECT_EQ(Json(2.5).str(), "2.5");
}

TEST(Json, writes_whatever_it_holds) {
	EXPECT_EQ(Json(std::nan("")).text(), "null");
	EXPECT_EQ(Json(std::numeric_limits<double>::infinity()).text(), "null");
	EXPECT_TRUE(Json::parse(Json("a\xFFz").text()));
}

TEST(Json, last_twin_wins_at_the_first_place) {
	EXPECT_EQ(Json::parse(R"({"a":1,"b":2,"a":3})")->text(), R"({"a":3,"b":2})");
}

namespace {

struct Ticket {
	std::string pier = "north";
	int price = 5;
	std::vector<int> seats;
	OrderedMap<int64_t> luggage;
	std::optional<double> paid;
	std::string unknown;
};

void fields(Fields& f, Ticket& t) {
	f("pier", t.pier);
	f("price", t.price);
	f("seats", t.seats);
	f.added("luggage", t.luggage);
	f("paid", t.paid);
	f.rest(t.unknown);
}

}  // namespace

TEST(Fields, unknown_keys_survive) {
	const std::string text = R"({"pier":"south","price":7,"seats":[1,2],"luggage":{"b":1,"a":2},"paid":1.5,"mast":{"oak":[1]}})";
	EXPECT_EQ(to_json(from_json<Ticket>(*Json::parse(text))).text(), text);
	EXPECT_EQ(to_json(Ticket{}).text(), R"({"pier":"north","price":5,"seats":[]})");
}

TEST(Fields, wrong_types_fall_back_and_are_noted) {
	Fields::Damage damage;
	const Ticket t = from_json<Ticket>(*Json::parse(R"({"pier":[],"price":"12","seats":[1,"x",3.9,1e99],"luggage":5,"paid":null})"), &damage);
	EXPECT_EQ(t.pier, "north");
	EXPECT_EQ(t.price, 12);
	EXPECT_EQ(t.seats, (std::vector<int>{1, 3, 2040109420}));
	EXPECT_TRUE(t.luggage.empty());
	EXPECT_EQ(damage, (Fields::Damage{"pier", "\"12\"", "[]", "luggage", "paid"}));
	from_json<Ticket>(Json(5), &damage);
	EXPECT_EQ(damage.size(), 6u);
}

TEST(OrderedMap, keeps_the_order_through_changes) {
	OrderedMap<int> map;
	for (int i = 0; i < 500; ++i) map["k" + std::to_string(i * 7 % 500)] = i;
	for (int i = 0; i < 500; i += 2) EXPECT_TRUE(map.erase("k" + std::to_string(i)));
	EXPECT_FALSE(map.erase("k2"));
	EXPECT_EQ(map.size(), 250u);
	int last = -1;
	for (const auto& [key, value] : map) {
		EXPECT_GT(value, last);
		last = value;
		EXPECT_EQ(map.get(key), value);
	}
	map["k2"] = 1;
	EXPECT_EQ(std::prev(map.end())->first, "k2");
}
