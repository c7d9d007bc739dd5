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

// All static data of the game. Each group of tables is a struct of its own, with its look-ups. A table consists of a
// record with its columns and a store, both in the group's files, a line in tables(), and its rows in content/tables/.
// The comments in the file with the rows explain the columns.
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
    // Not inline, since otherwise every file that uses a table would compile all the stores.
    COtherXMLParser();
    ~COtherXMLParser() override;

    std::int32_t MemXMLVer = 0;  // the version of all data, taken from the table "PasSkillData"

    // Returns the stats of a siege engine at an enchant level; all 0 for an unknown code.
    Common::sTownUnitStatus GetTownUnitState(std::int64_t code, std::int32_t enchant) const;

    void AllDataClear();  // empties some tables; the others keep their rows until they are loaded again
    void DestroyInst() override;

    // How the loading of a table differs from the usual.
    struct Options {
        std::int32_t since = 0;                // if MemXMLVer is lower, the table isn't loaded and keeps its rows
        bool append = false;                   // loading again adds rows instead of replacing them
        bool continuesFile = false;            // follows the rows of the previous table, in the same file
        std::function<void()> afterLoad = {};  // called after loading
    };
    struct Table {
        std::string bundle, name;  // the bundle, and the file in it
        Store& store;
        Options options = {};
    };
    // Returns the tables in the order of loading.
    std::vector<Table> tables();

    // Loads a table and logs its errors. Returns false if the data is too old to have it.
    bool load(const Table& table, std::string bytes);
};
inline COtherXMLParser& tables() { return COtherXMLParser::GetInst(); }

// Loads the tables from the game's bundles.
class CLoadAssetbundle_XLS {
public:
    // Returns the bytes of an asset, or nothing. Set by the owner of the bundles.
    static std::function<std::optional<std::string>(const std::string& bundle, const std::string& asset)> readAsset;

    // These return how far loading has come: Load 0.8, the others 1; -1 if the bundle can't be opened.
    static float Load();
    static float LoadUI();
    static float ServerErr_Load();

    // Not called by the game: loads the list of assets to preload for each figure from a loose file. Defined in
    // battle/preload_lists.cpp.
    static void LoadEfcSndInfo();
};
