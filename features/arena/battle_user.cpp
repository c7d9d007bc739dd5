#include <algorithm>

#include "data/text_marks.h"
#include "engine/literal.h"
#include "engine/random.h"
#include "features/arena/arena_data_manager.h"
#include "features/arena/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/cards.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

namespace {
constexpr auto className = "CGUIArenaUI_Ready_BattleUser";

// Offers three opponents at a time.
class CGUIArenaUI_Ready_BattleUser : public INGUIWin {
    struct Opponent : Piece {
        ItemCard leader = at("Char_Icon");
        Ref<Label> level = at("Level");
        Ref<Label> name = at("Name");
        Ref<Label> rank = at("Rank/Value");
        Ref<Object> attack = at("Button");
        ArenaData MemSelData;

        void set(const ArenaData& player) {
            MemSelData = player;
            leader.set(Reward::soldier(player.LeaderSoldier_Code));
            level->text("Lv.", player.Lv);
            name->text(literal(player.Name.value_or("")));
            rank->text(player.Rank, GetString(3242));
        }
    };

    Ref<Label> MemAttacks = at("Body/Attacks/Value");
    Ref<Label> MemOwnRank = at("Body/Rank/Value");
    Ref<Grid> MemGrid = at("Body/Grid");
    Pieces<Opponent, 3> MemOpponents = at("Body/Grid/User{}");
    Ref<Object> MemEmpty = at("Body/Empty");

    std::vector<ArenaData> MemMatchUserDataList;  // opponents not offered yet, by rank

    void Init() override {
        closeOn(at("Body/Btn_X"));
        at("Body/Btn_Refresh")->onClick([this] { ReBtnDelegate(); });
        for (auto& one : MemOpponents) one.attack->onClick([&one] { BtnDelegate(one.MemSelData); });
    }

    void Open() override {
        MemMatchUserDataList = MemParamData.get(std::vector<ArenaData>{});
        std::ranges::stable_sort(MemMatchUserDataList, {}, &ArenaData::Rank);
        ViewUpdate();
    }

    void ReBtnDelegate() { MemMatchUserDataList.empty() ? SendArenaFind() : ViewUpdate(); }

    // Draws one opponent from each third of the list; the last of a third is only drawn if it is alone there. If fewer
    // than three opponents are left, all are shown.
    void ViewUpdate() {
        const auto& own = arena().MemArenaData;
        MemAttacks->text(int{own.AtkCount}, GetString(3243));
        MemOwnRank->text(own.Rank ? std::to_string(own.Rank) : "--", GetString(3242));

        auto& candidates = MemMatchUserDataList;
        const int count = std::ssize(candidates), third = std::max(count / 3, 1);
        for (int slot = 0; slot < MemOpponents.size(); ++slot) {
            MemOpponents[slot].show(slot < count);
            if (slot >= count) continue;
            // The opponents in the slots before are no longer in the list.
            const int drawn = Random::integer(slot * third, (slot + 1) * third - 1) - slot;
            MemOpponents[slot].set(candidates[drawn]);
            candidates.erase(candidates.begin() + drawn);
        }
        MemGrid->arrange();
        MemEmpty->show(count == 0);
    }

    static void BtnDelegate(const ArenaData& opponent) {
        roster().SaveFormationData();
        if (roster().GetFormationCount2(Common::eFormationSlot::ArenaAtt) == 0)
            return void(notice(838, 840));  // the formation is empty
        if (arena().ChackAreanInitTime()) {
            leave();
            return void(notice(982, 983));  // the arena is closed for its daily break
        }

        arena().MemArenaEnemyData = opponent;
        if (arena().MemArenaData.AtkCount < 1)
            return void(question(906, filled(GetString(3296), "<v>", price()), 836, SpendCaratDelegate));
        attack(false);
    }

    static void SpendCaratDelegate() {
        if (arena().MemArenaData.AtkCount > 0) return attack(false);  // a new day has restored the attacks
        if (CPlayerManager::GetInst().MemPlayerData.Cash() < price())
            return navi().PopupOpen(Common::eNaviPopUpType::Cash);
        attack(true);
    }

    // The price of one more attack, in crystals.
    static std::int64_t price() { return static_cast<std::int64_t>(NumberText(3462)()); }

    static void attack(bool paid) {
        leave();
        SendArenaBattleStart(arena().MemArenaEnemyData.UserPK, paid);
    }

    static void leave() { windows().ClouseWindow(className); }
};

const WindowClass<CGUIArenaUI_Ready_BattleUser> known{className};
}
