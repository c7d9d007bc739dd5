#include "data/tables.h"
#include "features/guild/requests.h"
#include "features/town/buildings.h"
#include "net/notice.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

using namespace Common;

namespace {
constexpr auto altarName = "CNGUITownGuildAltar";
constexpr auto infoName = "CNGUITownGuildAltarSkillInfoPopup";
constexpr int rowsOfSkills = 3, skillsInRow = 4;

const CPasSkillData* blessingOf(int index) {
    const auto* row = tables().GetGuildSkillData(index);
    return row ? tables().GetPasSkillData(row->Code) : nullptr;
}

// Chooses the blessings that the player takes into battle, as many as the altar's level allows. The choice counts once
// it is saved.
class CNGUITownGuildAltar : public GuildWindow {
    struct Place : Piece {
        Ref<Picture> MemIcon = at("Icon");
        Ref<Label> MemStars = at("Stars");
        Ref<Object> MemLock = at("Lock");
        Ref<Label> MemLockText = at("Lock/Label");
    };
    struct Skill : Place {
        Ref<Object> MemCheck = at("Check");
    };

    BuildingHead MemHead{at("Body"), eBuildingType::Temple};
    Pieces<Place, GuildRules::skillSlotLevels.size()> MemPlaces{at("Body/SkillList/Grid_Slot/0{}_SkillSlot"), 1};
    Pieces<Skill, rowsOfSkills* skillsInRow> MemSkills = at("Body/SkillList/Grid_Skill/{}_SkillSlot");
    Ref<Label> MemBuffText = at("Body/Info_2/Label_NextPeople");
    Ref<Object> MemSaveBtn = at("Body/Btn_Donation");
    std::array<std::int32_t, GuildRules::skillSlotLevels.size()> MemSlotSkillIndex{};  // 0: free

    void Init() override {
        closeOn(at("Body/Btn_X"));
        MemHead.Init();
        MemSaveBtn->onClick([this] { save(); });
    }

    void Open() override {
        MemHead.show();
        MemSlotSkillIndex = guild().GetGuildSkillIndexs();
        UpdateInfo();
    }

    void changed(PACKET packet) override {
        if (packet == PACKET::C2G_GUILD_SKILL_EQUIP_ACK) UpdateInfo();
    }

    bool isSaved() const { return MemSlotSkillIndex == guild().GetGuildSkillIndexs(); }

    void UpdateInfo() {
        for (auto& row : tables().MemGuildSkillData) {
            const int cell = row.Pos[0] * skillsInRow + row.Pos[1];
            if (cell < 0 || cell >= MemSkills.size()) continue;
            show(MemSkills[cell], row.Index, row.UnlockLevel);
            MemSkills[cell].MemCheck->show(CheckSelectSkill(row.Index));
        }
        std::string descriptions;
        for (int i = 0; i < MemPlaces.size(); ++i) {
            const auto index = MemSlotSkillIndex[i];
            show(MemPlaces[i], index, GuildRules::skillSlotLevels[i]);
            if (const auto* blessing = blessingOf(index))
                descriptions +=
                    COtherConverter::GetPasSkillInfo(blessing->SkillCode) + (i + 1 < MemPlaces.size() ? "\n" : "");
        }
        MemBuffText->text(descriptions.empty() ? GetString(96015) : descriptions);
        showReady(*MemSaveBtn, !isSaved());
    }

    void show(Place& place, int index, int level) {
        const auto* row = tables().GetGuildSkillData(index);
        const auto* blessing = blessingOf(index);
        place.MemIcon->cell(blessing ? blessing->SkillIcon : 0);
        place.MemStars->text(row ? starsOf(row->Pos[0] + 1) : "");  // lower rows have stronger blessings
        place.MemLock->show(MemHead.building.level() < level);
        place.MemLockText->text("Lv.", level);
        place.onClick(index ? OnClick([index] { windows().OpenWindow(infoName, index); }) : OnClick());
    }

    void save() {
        if (isSaved()) return;
        question(1843, GetString(2012), 836, [this] { SendGuildSkillChange(MemSlotSkillIndex); });
    }

    std::int32_t* freePlace() {
        const auto end = MemSlotSkillIndex.begin() + CGuildManager::UesSkillSlotCnt(MemHead.building.level());
        const auto found = std::find(MemSlotSkillIndex.begin(), end, 0);
        return found == end ? nullptr : &*found;
    }

public:
    bool CheckSelectSkill(int index) const { return std::ranges::count(MemSlotSkillIndex, index) > 0; }
    bool canChoose(const COther_GuildSkillLevel& skill) {
        return !CheckSelectSkill(skill.Index) && MemHead.building.level() >= skill.UnlockLevel && freePlace();
    }
    void SelectSkill(int index) {
        if (auto* place = freePlace()) *place = index;
        UpdateInfo();
    }
    void DeSelectSkill(int index) {
        const auto place = std::ranges::find(MemSlotSkillIndex, index);
        if (place != MemSlotSkillIndex.end()) *place = 0;
        UpdateInfo();
    }
};

// Describes a blessing, which can be chosen or put back. Opened with the blessing's number.
class CNGUITownGuildAltarSkillInfoPopup : public INGUIWin {
    Ref<Label> MemTitle = at("Body/Title/Label"), MemInfo = at("Body/Skill_Info/Label_Info");
    Ref<Picture> MemIcon = at("Body/Icon_Skill");
    Ref<Picture> MemSelect = at("Body/Btn_OK"), MemDeselect = at("Body/Btn_Cancel");

    void Init() override { closeOn(at("Body/Btn_X")); }

    void Open(const Value& value) override {
        const auto index = value.get(0);
        const auto* skill = tables().GetGuildSkillData(index);
        const auto* blessing = blessingOf(index);
        auto* altar = windows().find<CNGUITownGuildAltar>(altarName);
        if (!blessing || !altar) return windows().ClouseWindow(infoName);
        MemTitle->text(blessing->SkillName.localized());
        MemIcon->cell(blessing->SkillIcon);
        MemInfo->text(COtherConverter::GetPasSkillInfo(blessing->SkillCode));
        setButton(MemSelect, "button_gold", altar->canChoose(*skill), [=] { altar->SelectSkill(index); });
        setButton(MemDeselect, "button_blue", altar->CheckSelectSkill(index), [=] { altar->DeSelectSkill(index); });
    }

    // If `on` is false, the button is grey and does nothing.
    static void setButton(const Ref<Picture>& button, const char* face, bool on, std::function<void()> choose) {
        button->name(on ? face : "button_grey");
        button->touchable(on);
        button->onClick([choose = std::move(choose)] {
            choose();
            windows().ClouseWindow(infoName);
        });
    }
};

const WindowClass<CNGUITownGuildAltar> altar{altarName};
const WindowClass<CNGUITownGuildAltarSkillInfoPopup> info{infoName};
}
