#include "data/tables.h"
#include "devserver/secret.h"
#include "devserver/web_call.h"
#include "tests/server/world.h"

using nlohmann::json;

namespace {
struct WebGuild : ServerWorld {
    std::map<std::string, std::string> accounts;
    void addPlayer(const std::string& name) {
        session = {};
        play("returning", {"gold=0"}, name);
        accounts[name] = *account;
    }
    int post(const std::string& who, const std::string& path, json body = json::object()) {
        body["account"] = accounts.at(who);
        return answer(*world, "t", {"POST", "/api/" + path, "Bearer t", body.dump(), {}}).status;
    }
    json get(const std::string& who, const std::string& path, std::map<std::string, std::string> query = {}) {
        query["account"] = urlSafe(base64(accounts.at(who)));
        const auto reply = answer(*world, "t", {"GET", "/api/" + path, "Bearer t", "", query});
        return reply.status == 200 ? json::parse(reply.body) : json(reply.status);
    }
    std::string guildOf(const std::string& who) {
        return std::to_string(get(who, "guild").at("my_guild_id").get<int>());
    }
    json members(const std::string& who) { return get(who, "guild/member", {{"guild_id", guildOf(who)}}); }
    std::string membership(const std::string& master, const std::string& name) {
        const auto all = members(master);
        for (auto& one : all.at("pages").at("guild_members"))
            if (one.at("nickname") == name) return one.at("id").dump();
        return "0";
    }
    int gold(const std::string& who) {
        for (auto& [pk, one] : world->users())
            if (one.own().nickname == who) return one.own().gold;
        return -1;
    }
};
}

TEST_F(WebGuild, OnlyTheMasterAcceptsMembers) {
    for (auto* name : {"Ada", "Bea", "Cid", "Dot"}) addPlayer(name);
    EXPECT_EQ(get("Ada", "guild").at("my_guild_member_status_id"), 1);
    EXPECT_EQ(post("Ada", "guild", {{"name", "123456789"}}), 409);
    EXPECT_EQ(post("Ada", "guild", {{"name", ""}}), 409);
    EXPECT_EQ(post("Ada", "guild"), 400);
    EXPECT_EQ(post("Ada", "guild", {{"name", "Kettle"}}), 200);
    EXPECT_EQ(post("Bea", "guild", {{"name", "Kettle"}}), 409);
    const json kettle{{"guild_id", guildOf("Ada")}};
    for (auto* name : {"Bea", "Cid", "Dot"}) EXPECT_EQ(post(name, "guild/member/application", kettle), 200);
    EXPECT_EQ(post("Bea", "guild/member/application", kettle), 409);
    EXPECT_EQ(get("Bea", "guild").at("my_guild_member_status_id"), 2);
    EXPECT_EQ(members("Bea"), 403) << "an applicant must not see the members";

    const auto bea = membership("Ada", "Bea"), cid = membership("Ada", "Cid"), dot = membership("Ada", "Dot");
    EXPECT_EQ(post("Bea", "guild/master/member_application", {{"guild_member_id", bea}}), 403);
    EXPECT_EQ(post("Ada", "guild/master/status", {{"guild_member_id", bea}}), 404);
    EXPECT_EQ(post("Ada", "guild/master/member_application/status", {{"guild_member_id", dot}}), 200);
    EXPECT_EQ(post("Ada", "guild/master/member_application/all", {{"guild_member_id", bea + "|" + cid + "|77"}}), 200);
    EXPECT_EQ(get("Dot", "guild").at("pages").at("guilds").at(0).at("member_count"), 3);

    EXPECT_EQ(post("Ada", "guild/member/application/status"), 409) << "the master must not be able to leave the guild";
    EXPECT_EQ(post("Ada", "guild/master/status", {{"guild_member_id", cid}}), 200);
    EXPECT_EQ(get("Cid", "guild").at("guild_role_id"), 1);
    EXPECT_EQ(post("Ada", "guild/member/application/status"), 200);
    EXPECT_EQ(guildOf("Ada"), "0");
}

TEST_F(WebGuild, EachMemberCanWinADungeonOnce) {
    for (auto* name : {"Ada", "Bea"}) addPlayer(name);
    post("Ada", "guild", {{"name", "Kettle"}});
    post("Bea", "guild/member/application", {{"guild_id", guildOf("Ada")}});
    post("Ada", "guild/master/member_application", {{"guild_member_id", membership("Ada", "Bea")}});
    EXPECT_FALSE(members("Ada").contains("dungeon_info"));
    const json posted{{"guild_id", guildOf("Ada")}, {"reward", "999999"}, {"dungeon_table_id", "1101001"}};
    EXPECT_EQ(post("Bea", "guild/dungeon", posted), 403);
    EXPECT_EQ(post("Ada", "guild/dungeon", posted), 200);
    EXPECT_EQ(post("Ada", "guild/dungeon", posted), 409) << "a second dungeon on the same day must be refused";

    const auto hunt = members("Bea").at("dungeon_info").at("dungeon");
    EXPECT_THAT(hunt.at("created_at").get<std::string>(), testing::MatchesRegex("2024-05-01T12:00:00[+-]..:.."));
    const int stage = hunt.at("dungeon_table_id");
    ASSERT_FALSE(tables().GetDungeonMonsterDB(stage).empty());
    const json report{{"dungeon_id", hunt.at("id").dump()}};
    world->setTime(noon + 11h);
    EXPECT_EQ(post("Bea", "guild/dungeon/status", report), 200);
    EXPECT_EQ(post("Bea", "guild/dungeon/status", report), 409);
    EXPECT_THAT(gold("Bea"), testing::AllOf(testing::Ge(3000), testing::Le(5000)));
    EXPECT_EQ(members("Bea").at("dungeon_info").at("dungeon_clear"), 1);
    EXPECT_EQ(members("Ada").at("dungeon_info").at("dungeon_clear"), 0);
    world->setTime(noon + 12h);
    EXPECT_EQ(post("Ada", "guild/dungeon/status", report), 404);
    EXPECT_EQ(gold("Ada"), 0);

    world->setTime(noon + 35h + 30min);
    EXPECT_EQ(post("Ada", "guild/dungeon", posted), 200);
    world->setTime(noon + 36h + 20min);
    const auto late = members("Ada").at("dungeon_info").at("dungeon").at("id").dump();
    EXPECT_EQ(post("Ada", "guild/dungeon", posted), 409);
    EXPECT_EQ(post("Ada", "guild/dungeon/status", {{"dungeon_id", late}}), 200)
        << "a dungeon must stay open for its hour, even after midnight";
    world->setTime(noon + 37h);
    EXPECT_FALSE(members("Ada").contains("dungeon_info"));
}

TEST_F(WebGuild, ThreeRaidsADayOpenAtTheirTime) {
    addPlayer("Ada");
    const auto raids = get("Ada", "raid/dungeon").at("raid_dungeon");
    ASSERT_EQ(raids.size(), 3u);
    const auto report = [&](int type, int raid) {
        return post("Ada", "raid/dungeon",
                    {{"type", std::to_string(type)}, {"dungeon_id", raids.at(raid).at("id").dump()}});
    };
    EXPECT_EQ(raids[0].at("type"), 1);
    EXPECT_EQ(report(0, 0), 200);
    EXPECT_EQ(report(0, 0), 409);
    EXPECT_EQ(report(1, 1), 409) << "a raid that begins at 16:00 must be refused before";
    EXPECT_EQ(report(0, 2), 404);
    EXPECT_EQ(report(3, 0), 404);
    EXPECT_EQ(gold("Ada"), raids[0].at("reward"));
    EXPECT_EQ(get("Ada", "raid/dungeon").at("raid_dungeon").at(0).at("clear"), 1);
    world->setTime(noon + 1 * 24h);
    EXPECT_EQ(get("Ada", "raid/dungeon").at("raid_dungeon").at(0).at("clear"), 0);
    EXPECT_EQ(report(0, 0), 404) << "a raid of yesterday must be refused";
}
