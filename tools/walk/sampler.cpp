#include "data/tables.h"
#include "ui/get_item_popup.h"
#include "ui/images_icon.h"
#include "ui/navi_popup_manager.h"
#include "ui/other_converter.h"
#include "ui/reward.h"
#include "ui/rows.h"
#include "ui/tool_tip.h"
#include "ui/window.h"

namespace {
// A window for walks, made of the pieces that all windows share: tabs, a long list, a grid, tooltips, a hint.
class Sampler : public INGUIWin {
    struct Entry : Row {
        Ref<Picture> icon = at("Icon");
        Ref<Label> name = at("Name");
        Ref<Label> amount = at("Amount");
        Ref<Label> rank = at("Rank");
    };
    struct Cell : Row {
        Ref<Picture> icon = at("Icon");
        Ref<Label> name = at("Name");
    };

    Pieces<Ref<UIImagesIcon>, 2> tabs = at("Body/Tab_{}");
    Pieces<Ref<Object>, 2> pages = at("Body/Page_{}");
    Rows<Entry> list = at("Body/Page_0/List");
    GridRows<Cell> grid = at("Body/Page_1/List");
    Pieces<Ref<Object>, 4> skills = at("Body/Skill_{}");
    CGUIToolTip tip = at("");

    std::vector<std::uint32_t> rewards, soldiers;

    void Init() override {
        using enum Common::eToolTipArrowType;
        closeOn(at("Body/Close"));
        for (int i = 0; i < tabs.size(); ++i) tabs[i]->onClick([this, i] { choose(i); });

        const auto* skill = &*COtherXMLParser::GetInst().MemActSkillData.begin();
        const auto info = [skill] { return COtherConverter::GetActSkillInfo(skill->Code, 5); };
        skills[0]->onClick(
            [=, this](Object& icon) { tip.OpenToolTip(eRightTop, &icon, skill->SkillName.now(), info()); });
        skills[1]->onClick([=, this](Object& icon) { tip.OpenToolTip(&icon, 84, skill->SkillName.now(), info()); });
        skills[2]->onClick([=](Object& icon) { CGUIToolTip_New(info(), *icon.child("info")); });
        skills[3]->onClick([](Object& icon) { CGUINaviPopupMgr::GetInst().SetQuestNaviOn(icon); });

        for (auto& row : COtherXMLParser::GetInst().MemMailRewared) rewards.push_back(row.Code);
        for (auto& row : COtherXMLParser::GetInst().MemMerCenaryBaseData) soldiers.push_back(row.MemCode);
        list.Init(200, [this](Entry& row, int i) { fill(row, i); });
        grid.Init(50, [this](Cell& cell, int i) {
            Reward::soldier(soldiers[i * soldiers.size() / 50]).showIn(cell.icon, cell.name);
        });
    }

    void Open() override { choose(0); }

    void choose(int tab) {
        for (int i = 0; i < tabs.size(); ++i) tabs[i]->sellectIconNum(i == tab), pages[i]->show(i == tab);
    }

    void fill(Entry& row, int i) {
        const auto code = rewards[i % rewards.size()];
        row.rank->text(i + 1);
        Reward::mail(code).showIn(row.icon, row.name, row.amount);
        row.onClick([code] { CNGUIGetItemPopup::show(CNGUIGetItemPopup::Mail, code); });
    }
};
const WindowClass<Sampler> known{"Sampler"};
}
