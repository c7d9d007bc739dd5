#include "engine/letters.h"
#include "features/guild/requests.h"
#include "features/item/growth/growth_effect.h"
#include "features/item/growth/item_upgrade_slot.h"
#include "features/item/inventory/sort_orders.h"
#include "features/item/inventory_mngr.h"
#include "features/soldier/look_at.h"
#include "features/soldier/upgrade_panel.h"
#include "features/town/buildings.h"
#include "net/notice.h"
#include "player/in_formation.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"

namespace {
// The keys of the chosen soldiers, or of the items; 0: an empty place.
using Keys = std::array<std::int64_t, GuildRules::maxRefined>;
enum class Material { soldiers, items };
struct Choice {
    Material material = Material::soldiers;
    Keys keys{};
};

bool contains(const Keys& keys, std::int64_t key) { return std::ranges::count(keys, key) > 0; }
bool empty(const Keys& keys) {
    return std::ranges::all_of(keys, [](auto key) { return key == 0; });
}

// The refinery, which turns soldiers and items into gallons, the currency of the guild's town.
class CNGUITownGuildMakeGallon : public GuildWindow {
public:
    // Takes over the choice from the popup, without gaps.
    void SetPk(const Choice& chosen) {
        auto& keys = chosen.material == Material::soldiers ? MemSelectSoldierPk : MemSelectItmePk;
        keys = {};
        std::ranges::copy_if(chosen.keys, keys.begin(), [](auto key) { return key != 0; });
        UpdateInfo();
    }

private:
    struct Step : Piece {
        Ref<Label> now = at("Label_People"), next = at("Label_NextPeople");
        void set(const std::string& value, const std::string& following) {
            now->text(value);
            next->text(following.empty() ? "Max" : GetString(2025) + following);
        }
    };

    BuildingHead MemHead{at("Body"), Common::eBuildingType::Lab};
    Pieces<SoldierCard, 5> MemSoldiers{at("Body/TryworksList/Char_List/Grid/0{}_Char_Icon"), 1};
    Pieces<ItemCard, 5> MemItems{at("Body/TryworksList/Item_List/Grid/0{}_Item_Icon"), 1};
    Ref<Picture> MemExpBar = at("Body/TryworksList/EXP_BG01/Bar");
    Ref<Label> MemExpText = at("Body/TryworksList/EXP_BG01/Text_Value");
    Ref<Object> MemBarEffect = at("Body/TryworksList/Glow");
    Ref<Label> MemResult = at("Body/TryworksList/Gallon/Label");
    Pieces<Step, 2> MemSteps{at("Body/Info_{}"), 2};  // the size of the bar; the bonus when it is full
    Ref<Object> MemMakeBtn = at("Body/Btn_Donation");
    Ref<Object> MemBlock = at("Body/Block");

    Keys MemSelectSoldierPk{}, MemSelectItmePk{};
    GrowthEffect effect;

    static GuildRules::Refinery refinery() { return {guild().MemGuildGallonFactory.level, guild().MemGuildInfo.level}; }

    void Init() override {
        MemHead.Init();
        closeOn(at("Body/Btn_X"));
        for (auto& card : MemSoldiers) card.onClick([this] { choose({Material::soldiers, MemSelectSoldierPk}); });
        for (auto& card : MemItems) card.onClick([this] { choose({Material::items, MemSelectItmePk}); });
        MemMakeBtn->onClick(unlessAnimating([this] { make(); }));
    }

    void Open() override {
        MemHead.show();
        const int level = refinery().level;
        const auto stepOf = [&](auto value) {
            return std::pair(value(level), level < GuildRules::maxLevel ? value(level + 1) : "");
        };
        const auto [bar, nextBar] = stepOf([](int at) { return grouped(GuildRules::refineryBarSize(at)); });
        const auto [bonus, nextBonus] = stepOf([](int at) { return fmt::format("{}%", GuildRules::bonusPercent(at)); });
        MemSteps[0].set(bar, nextBar);
        MemSteps[1].set(bonus, nextBonus);
        UpdateInfo();
    }

    void Update() override { MemBlock->show(GrowthEffect::isRunning()); }
    void Close() override {
        stop();
        MemSelectSoldierPk = MemSelectItmePk = {};
    }

    void changed(PACKET packet) override {
        if (packet == PACKET::C2G_GUILD_COIN_MAKE_ACK) effect.play(*MemWin, StartEffect());
        if (packet == PACKET::C2G_GUILD_INFO_ACK) UpdateInfo();
    }

    static void choose(const Choice& before) { windows().OpenWindow("CNGUITownGuildMakeListPopup", before); }

    void UpdateInfo() {
        for (int i = 0; i < GuildRules::maxRefined; ++i) {
            const auto soldier = roster().FindSoldierPKData(MemSelectSoldierPk[i]);
            const auto item = ownItems().GetItem(MemSelectItmePk[i]);
            soldier ? MemSoldiers[i].set(*soldier) : MemSoldiers[i].setEmpty("place_soldier");
            item ? MemItems[i].set(*item) : MemItems[i].setEmpty("place_item");
            if (!soldier) MemSelectSoldierPk[i] = 0;
            if (!item) MemSelectItmePk[i] = 0;
        }
        const int exp = guild().MemGuildGallonFactory.exp, full = GuildRules::refineryBarSize(refinery().level);
        const bool paysBonus = exp >= full;
        MemExpBar->fill(paysBonus ? 1 : static_cast<float>(exp) / static_cast<float>(full));
        MemExpText->text(exp, "/", full);
        MemBarEffect->show(paysBonus);
        showReady(*MemMakeBtn, SendCheck());
        SetResultGallon(paysBonus);
    }

    void SetResultGallon(bool paysBonus) {
        int gallons = 0;
        for (const auto pk : MemSelectSoldierPk)
            if (const auto one = roster().FindSoldierPKData(pk))
                gallons += GuildRules::gallonsOf(growthOf(*one), refinery());
        for (const auto pk : MemSelectItmePk)
            if (const auto one = ownItems().GetItem(pk))
                gallons += GuildRules::gallonsOf(*one->BaseItem, one->Level, one->Expvalue, refinery());
        const auto bonus = fmt::format("(+{})", GuildRules::bonusGallons(gallons, refinery().level));
        MemResult->text(std::to_string(gallons), paysBonus && SendCheck() ? bonus : "");
    }

    bool SendCheck() const { return !empty(MemSelectSoldierPk) || !empty(MemSelectItmePk); }

    // True: the player must confirm, since a chosen item or soldier is precious, or a soldier stands in a formation or
    // wears precious equipment, which is used up, too.
    bool SendRareCheck() const {
        constexpr unsigned ordinary = 3;  // stars
        return std::ranges::any_of(MemSelectSoldierPk,
                                   [](auto pk) {
                                       const auto one = roster().FindSoldierPKData(pk);
                                       return one && (one->MemMercenaryBase->MemRank > ordinary ||
                                                      isInAnyFormation(pk) || roster().CheckSoldierEquipItem(pk));
                                   }) ||
               std::ranges::any_of(MemSelectItmePk, [](auto pk) {
                   const auto one = ownItems().GetItem(pk);
                   return one && one->BaseItem->Grade > ordinary;
               });
    }

    void make() {
        const auto send = [this] { SendMakeGallon(MemSelectSoldierPk, MemSelectItmePk); };
        if (!SendCheck())
            notice(1843, 2017);  // nothing is chosen yet
        else if (SendRareCheck())
            question(1843, GetString(2307), 836, send);
        else
            send();
    }

    // Removes what was chosen, with one flash after the other. The server has already taken it.
    Routine StartEffect() {
        bool first = true;
        for (int i = 0; i < 2 * GuildRules::maxRefined; ++i) {
            const bool soldier = i < GuildRules::maxRefined;
            const int place = i % GuildRules::maxRefined;
            if (!(soldier ? MemSelectSoldierPk : MemSelectItmePk)[place]) continue;
            if (!std::exchange(first, false)) co_await seconds(0.2f);
            soldier ? MemSoldiers[place].setEmpty("place_soldier") : MemItems[place].setEmpty("place_item");
            showFlash(soldier ? MemSoldiers[place].object() : MemItems[place].object(), true);
        }
        co_await seconds(1);
        stop();
        UpdateInfo();
    }

    static void showFlash(Object& card, bool on) {
        if (auto* flash = card.child("Effect")) flash->show(on);
    }

    void stop() {
        for (auto& card : MemSoldiers) showFlash(card.object(), false);
        for (auto& card : MemItems) showFlash(card.object(), false);
        effect.end();
    }
};

// Chooses up to five soldiers, or up to five items, for the refinery. Opened with the current Choice.
class CNGUITownGuildMakeListPopup : public INGUIWin {
    GridRows<SoldierCard> MemSoldierScroll = at("Body/Scroll_Soldier");
    GridRows<NGUIItemUpgradeSlot> MemItemScroll = at("Body/Scroll_Item");
    Ref<Label> MemCount = at("Body/Label/Label_number");

    Choice chosen;
    std::vector<SoldierPtr> MemSoldierList;
    std::vector<ItemPtr> MemItemList;

    void Init() override {
        closeOn(at("Body/Btn_X"));
        closeOn(at("Body/Btn_Cancel"));
        at("Body/Btn_Ok")->onClick([this] {
            if (auto* refinery = windows().find<CNGUITownGuildMakeGallon>("CNGUITownGuildMakeGallon"))
                refinery->SetPk(chosen);
            windows().ClouseWindow(MemClassName);
        });
        MemSoldierScroll.Init(0, [this](SoldierCard& card, int i) {
            const auto& soldier = *MemSoldierList[i];
            card.set(soldier);
            card.entry->show(standsInFormation(soldier.MemServerId));
            card.lock->show(inventory().MemLockList.contains(soldier.MemServerId));
            card.object().onHold([pk = soldier.MemServerId] { LookAt::soldier(pk); });
            mark(card, soldier.MemServerId);
        });
        MemItemScroll.Init(0, [this](NGUIItemUpgradeSlot& card, int i) {
            card.showItem(MemItemList[i].get());
            showDetailsOnHold(card.object(), MemItemList[i]);
            mark(card, MemItemList[i]->ItemPk);
        });
    }

    void mark(Card& card, std::int64_t key) {
        const bool isChosen = contains(chosen.keys, key);
        card.check->show(isChosen);
        card.dim(!isChosen && !contains(chosen.keys, 0));
        card.onClick([this, key] { toggle(key); });
    }

    void Open() override {
        chosen = MemParamData.get(Choice{});
        const bool soldiers = chosen.material == Material::soldiers;
        Ref<Label>(at("Body/Title/Label"))->showText(soldiers ? 2043 : 2044);
        Ref<Label>(at("Body/Label/Label_Name"))->showText(soldiers ? 2047 : 2048);
        at("Body/Scroll_Soldier")->show(soldiers);
        at("Body/Scroll_Item")->show(!soldiers);
        ScrollSetting();
    }

    void ScrollSetting() {
        MemSoldierList.clear();
        for (auto& [pk, soldier] : roster().MemSoldierData) {
            const auto held = roster().CheckDefencePKCheck(pk);
            if (!roster().LeaderYtoN(pk) && GuildRules::canRefine(*soldier->MemMercenaryBase) &&
                !std::ranges::count(held, true))
                MemSoldierList.push_back(soldier);
        }
        std::ranges::sort(MemSoldierList, Common::SoldierRankDownSort2{});
        MemItemList.clear();
        for (auto& [pk, item] : ownItems().MemItemDataList)
            if (item->BaseItem) MemItemList.push_back(item);
        std::ranges::sort(MemItemList, Common::CItemSort2{});
        list(true);
    }

    void list(bool fromStart) {
        const bool soldiers = chosen.material == Material::soldiers;
        const int count = static_cast<int>(soldiers ? MemSoldierList.size() : MemItemList.size());
        RowsBase& rows = soldiers ? static_cast<RowsBase&>(MemSoldierScroll) : MemItemScroll;
        fromStart ? rows.ReSelectData(count) : rows.ReSelectDataSavePos(count);
        MemCount->text(std::ranges::count_if(chosen.keys, [](auto key) { return key != 0; }), "/", chosen.keys.size());
    }

    void toggle(std::int64_t key) {
        if (const auto place = std::ranges::find(chosen.keys, key); place != chosen.keys.end())
            *place = 0;
        else if (chosen.material == Material::soldiers && inventory().MemLockList.contains(key))
            return void(notice(1843, 5479));  // the soldier is locked
        else if (const auto free = std::ranges::find(chosen.keys, 0); free != chosen.keys.end())
            *free = key;
        list(false);
    }
};

const WindowClass<CNGUITownGuildMakeGallon> refineryWindow{"CNGUITownGuildMakeGallon"};
const WindowClass<CNGUITownGuildMakeListPopup> refineryList{"CNGUITownGuildMakeListPopup"};
}
