#pragma once
#include <functional>
#include <optional>

#include "data/collection_tables.h"
#include "data/dungeon_tables.h"
#include "data/event_tables.h"
#include "data/guild_tables.h"
#include "data/help_tables.h"
#include "data/item_tables.h"
#include "data/mode_tables.h"
#include "data/player_tables.h"
#include "data/quest_tables.h"
#include "data/shop_tables.h"
#include "data/siege_tables.h"
#include "data/string_manager.h"
#include "data/window_tables.h"
#include "engine/singleton.h"

// All static data of the game. Each family of tables is a struct of its own, with its look-ups.
// A table is a record with its columns and a store, both in the family's files, a line in tables(), and its rows in
// content/tables/.
struct COtherXMLParser : CSingleton<COtherXMLParser>,
                         SkillTables,
                         SoldierTables,
                         GrowthTables,
                         ItemTables,
                         HelpTables,
                         CollectionTables,
                         DungeonTables,
                         GuildTables,
                         SiegeTables,
                         QuestTables,
                         ShopTables,
                         PlayerTables,
                         ModeTables,
                         EventTables,
                         WindowTables {
    // Not inline: every file that asks for a table would compile all the stores.
    COtherXMLParser();
    ~COtherXMLParser() override;

    std::int32_t MemXMLVer = 0;  // the data version: that of the table "PasSkillData"

    // A siege unit of the town at an enchant level; all 0 for a unit that the tables lack.
    Common::sTownUnitStatus GetTownUnitState(std::int64_t code, std::int32_t enchant) const;

    void AllDataClear();
    void DestroyInst() override;

    // One table: where it lies, what keeps it, and what is special about it.
    struct Special {
        std::int32_t since = 0;           // older data lacks the table, and leaves the rows as they are
        bool onTop = false;               // a new load adds to the rows held
        bool goesOn = false;              // lies in the file of the table before it, after that one's rows
        std::function<void()> then = {};  // follows once it has been read
    };
    struct Table {
        std::string bundle, name;
        Store& store;
        Special special = {};
    };
    // In the order of loading.
    std::vector<Table> tables();

    // Reads one table; what is wrong with it is logged. False when the data is too old for it.
    bool load(const Table& table, std::string bytes);
};
inline COtherXMLParser& tables() { return COtherXMLParser::GetInst(); }

// Reads the tables from the game's bundles.
class CLoadAssetbundle_XLS {
public:
    // The bytes of an asset, or nothing. Whoever owns the bundles sets it.
    static std::function<std::optional<std::string>(const std::string& bundle, const std::string& asset)> bytes;

    // 0.8 when the tables have been read, 1 for the two others; -1 when the bundle can't be opened.
    static float Load();
    static float LoadUI();
    static float ServerErr_Load();

    // What to fetch ahead for each figure, from a loose file; in battle/preload_lists.cpp.
    static void LoadEfcSndInfo();
};
