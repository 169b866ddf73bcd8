// All game content: the tables that come with the game, with the player's own changes on top.
//
//	if (const Item* item = data.items.find(id)) …   // null when there is no such item
//	int price = data.items[id].price;               // of an empty record when there is no such item
//	for (const Zone& zone : data.zones) …           // in the order of the table, on which behaviour depends
//
// A change replaces the whole table, but old records are kept until GameData ends: pointers to records stay valid.
#pragma once
#include <algorithm>
#include <memory>
#include <set>
#include "core/safe_file.h"
#include "core/signal.h"
#include "rules/content/records.h"

template <class T>
class Table {
	using Rows = OrderedMap<const T*>;

public:
	class Walk {
	public:
		explicit Walk(typename std::vector<typename Rows::Row>::const_iterator at) : _at(at) {}
		const T& operator*() const { return *_at->second; }
		Walk& operator++() { ++_at; return *this; }
		bool operator!=(const Walk& other) const { return _at != other._at; }

	private:
		typename std::vector<typename Rows::Row>::const_iterator _at;
	};

	const T* find(std::string_view id) const { return rows().get(id, nullptr); }
	bool has(std::string_view id) const { return rows().has(id); }
	const T& operator[](std::string_view id) const { const T* found = find(id); return found ? *found : NOTHING; }
	T or_placeholder(const std::string& id) const { const T* found = find(id); return found ? *found : placeholder<T>(id); }
	std::string name_of(const std::string& id) const { const T* found = find(id); return found ? found->name : id; }

	Walk begin() const { return Walk(rows().begin()); }
	Walk end() const { return Walk(rows().end()); }
	size_t size() const { return rows().size(); }
	bool empty() const { return rows().empty(); }

	std::vector<const T*> by_id() const {  // sorted by id: for choices that must stay the same when somebody reorders the table
		std::vector<const T*> sorted;
		for (const T& record : *this) sorted.push_back(&record);
		std::sort(sorted.begin(), sorted.end(), [](const T* a, const T* b) { return a->id < b->id; });
		return sorted;
	}

	// Replaces the whole table. Only GameData and tests call this.
	void replace(std::vector<T> records) {
		auto next = std::make_unique<Rows>();
		next->reserve(records.size());
		for (T& record : records) {
			_records.push_back(std::make_unique<const T>(std::move(record)));
			(*next)[_records.back()->id] = _records.back().get();
		}
		_rows.push_back(std::move(next));
	}

private:
	std::vector<std::unique_ptr<const T>> _records;  // all records that ever were in the table, since pointers to them may still be in use
	std::vector<std::unique_ptr<const Rows>> _rows;  // the last one is valid; the older ones stay, as somebody may still be reading them

	static inline const T NOTHING{};
	static inline const Rows NO_ROWS{};
	const Rows& rows() const { return _rows.empty() ? NO_ROWS : *_rows.back(); }
};

class GameData {
public:
	using Records = OrderedMap<Json>;  // by id

	Table<Item>         items;
	Table<Monster>      monsters;
	Table<Quest>        quests;
	Table<Skill>        skills;
	Table<Job>          jobs;
	Table<Recipe>       recipes;
	Table<Wanderer>     wanderers;
	Table<GuideChapter> guide;
	Table<Zone>         zones;
	Table<Npc>          npcs;
	Table<DungeonDef>   dungeons;
	Table<Achievement>  achievements;

	Signal<std::string> data_changed;  // a kind's key, or "all"

	explicit GameData(Folders folders);

	void load_all();   // packaged tables, schema, overlay
	void load_mods();  // the overlay anew

	// What the editor works on: records as JSON, every key in place. These references end with the next change.
	const Records& get_all(Kind kind) const { return table(kind).merged; }
	const Json& get_entry(Kind kind, std::string_view id) const;  // null when absent
	const Json& get_original(Kind kind, std::string_view id) const;  // as packaged
	const Json& schema() const { return _schema; }
	bool is_modified(Kind kind, std::string_view id) const;
	bool is_custom(Kind kind, std::string_view id) const;  // made in the editor
	bool is_taken(Kind kind, std::string_view id) const;   // also by a deleted record, or by one that another window has saved
	std::vector<std::string> deleted(Kind kind) const;     // packaged records that the player has deleted; reset_entry brings them back

	// Each of these builds the table anew and announces that. The changes end with the program unless save_mods stores
	// them.
	void set_entry(Kind kind, std::string_view id, Json record);
	void delete_entry(Kind kind, std::string_view id);
	void reset_entry(Kind kind, std::string_view id);
	void reset_kind(Kind kind);
	void reset_all();
	bool save_mods();  // false when any kind could not be written; a later call tries again
	SafeFile::Kept mods_kept(Kind kind) const { return SafeFile::kept(mods_path(kind)); }  // what save_mods has written of it

private:
	struct Layers {
		Records base, mods, merged;
		std::set<std::string> unsaved;  // ids whose records in `mods` differ from those in the file, or are gone

		void clear_mods() {
			for (const auto& [id, record] : mods) unsaved.insert(id);
			mods.clear();
		}
	};

	Folders _folders;
	std::array<Layers, KINDS> _layers;
	Json _schema;

	Layers& table(Kind kind) { return _layers[static_cast<size_t>(kind)]; }
	const Layers& table(Kind kind) const { return _layers[static_cast<size_t>(kind)]; }
	std::string mods_path(Kind kind) const;
	void load_base(Kind kind);
	void load_overlay(Kind kind);
	bool store_mods(Kind kind);
	void rebuild(Kind kind);
	void rebuild_and_tell(Kind kind);
};
