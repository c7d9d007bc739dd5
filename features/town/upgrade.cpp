#include "app/sound_manager.h"
#include "data/tables.h"
#include "engine/letters.h"
#include "features/guild/requests.h"
#include "features/town/buildings.h"
#include "net/notice.h"
#include "ui/cards.h"
#include "ui/price.h"
#include "ui/window_manager.h"

using Common::eBuildingType;
using GuildRules::Obstacle;

namespace {
std::string levelText(int level) { return fmt::format("Lv.{}", level); }

// A line of the popup: a value now and at the next level. If `now` is empty, the line has no arrow, only two texts.
struct Change {
    std::string name{}, now{}, next{};
};

// The changes that a building's next level brings. At the last level, they say "Max".
std::array<Change, 2> changesAt(eBuildingType type, int level) {
    const auto next = [=](auto text) { return level < GuildRules::maxLevel ? text(level + 1) : "Max"; };
    const auto change = [=](std::string name, auto text) { return Change{std::move(name), text(level), next(text)}; };
    switch (type) {
        case eBuildingType::Castle:
            return {change(GetString(1967), levelText), change(GetString(1968), [level](int at) {
                        const int limit =
                            at == level ? guild().MemGuildInfo.max_member_count : GuildRules::memberLimit(at);
                        return std::to_string(limit) + GetString(1963);
                    })};
        case eBuildingType::Temple: {
            const auto places = [](int at) {
                return fmt::format("{} {}", GetString(1948), CGuildManager::UesSkillSlotCnt(at));
            };
            return {Change{levelText(level), "", places(level)}, Change{next(levelText), "", next(places)}};
        }
        case eBuildingType::Market:
            return {Change{next([](int at) { return fmt::format("{} {}", GetString(1964), at); }), "",
                           next([](int at) { return tables().GetGuildMarketNextInfo(at); })}};
        case eBuildingType::Lab:
            return {change(GetString(1965), [](int at) { return grouped(GuildRules::refineryBarSize(at)); }),
                    change(GetString(1966), [](int at) { return fmt::format("+{}%", GuildRules::bonusPercent(at)); })};
        default: return {};
    }
}

// Shows what a building provides now and at its next level, and the price. A tap on the grey button tells what prevents
// the upgrade.
template <eBuildingType type>
class BuildingUpPopup : public GuildWindow {
    struct Terms : Piece {
        Ref<Label> MemName = at("Label_Name"), MemBefore = at("Label_Before"), MemAfter = at("Label_After");
        Ref<Object> MemArrow = at("Arrow");
    };

    const TownBuilding& building = townBuilding(type);
    Ref<Label> MemTitle = at("Body/Title/Label");
    Ref<Picture> MemPicture = at("Body/Texture_Building");
    Pieces<Terms, 2> MemTerms{at("Body/Label_Terms_0{}"), 1};
    Price MemCost = at("Body/Cost"), MemFund = at("Body/Fund");
    Ref<Object> MemUpgradeBtn = at("Body/Btn_In");

    Obstacle obstacle() const {
        const auto& own = guild().MemGuildInfo;
        return GuildRules::upgradeObstacle(building.level(), own.level, own.donategold);
    }

    void Init() override {
        closeOn(at("Body/Btn_X"));
        MemUpgradeBtn->onClick([this] { raise(); });
    }

    void Open() override {
        MemTitle->text(building.title());
        MemPicture->name(building.picture());
        const auto changes = changesAt(type, building.level());
        for (int i = 0; i < MemTerms.size(); ++i) {
            MemTerms[i].MemName->text(changes[i].name);
            MemTerms[i].MemBefore->text(changes[i].now);
            MemTerms[i].MemAfter->text(changes[i].next);
            const bool grows = !changes[i].now.empty();
            MemTerms[i].MemArrow->show(grows);
            MemTerms[i].MemAfter->size(grows ? 130 : 280, 80);
            MemTerms[i].MemAfter->object().place(grows ? 154 : 80, 0);
            MemTerms[i].show(!changes[i].name.empty());
        }
        const auto price = grouped(GuildRules::buildingPrice(building.level() + 1));
        MemCost.set(Price::gold, (obstacle() == Obstacle::fund ? "[FF0000]" : "[FFEB04]") + price);
        MemFund.set(Price::gold, guild().MemGuildInfo.donategold);
        showReady(*MemUpgradeBtn, obstacle() == Obstacle::none);
    }

    void raise() const {
        switch (obstacle()) {
            case Obstacle::none:
                return void(
                    question(1985, GetString(2006), 836, [] { SendGuildBuildingUpgrade(static_cast<int>(type)); }));
            case Obstacle::lastLevel: return void(notice(1843, 2097, 1844));
            case Obstacle::fund: return void(notice(1843, 2007));
            case Obstacle::guildLevel: return void(notice(1843, 2096, 1844));
        }
    }

    void changed(PACKET) override { Open(); }
};

// Shows the new look of a building that was raised. Opened with its type.
class CGUITownCompletePopup : public INGUIWin {
    Ref<Picture> MemIcon = at("IconSet/TownIcon/Icon");
    Ref<Label> MemName = at("IconSet/TownIcon/Label");

    void Init() override { closeOn(at("Back")); }

    void Open(const Value& value_) override {
        const auto type = value_.get(eBuildingType::Castle);
        if (type <= eBuildingType::None || type >= eBuildingType::Max) return windows().ClouseWindow(MemClassName);
        MemIcon->name(townBuilding(type).picture());
        MemName->text(townBuilding(type).title());
        FModManager::GetInst().PlaySoundUI(6036);
    }
};

const WindowClass<BuildingUpPopup<eBuildingType::Castle>> castleUp{"CNGUITownGuildCastleUpPopup"};
const WindowClass<BuildingUpPopup<eBuildingType::Temple>> altarUp{"CNGUITownGuildAltarUpPopup"};
const WindowClass<BuildingUpPopup<eBuildingType::Market>> marketUp{"CNGUITownGuildMarketUpPopup"};
const WindowClass<BuildingUpPopup<eBuildingType::Lab>> refineryUp{"CNGUITownGuildMakeGallonUpPopup"};
const WindowClass<CGUITownCompletePopup> complete{"CGUITownCompletePopup"};
}
