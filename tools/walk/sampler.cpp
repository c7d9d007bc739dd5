#include "data/tables.h"
#include "features/lobby/main_buff.h"
#include "ui/cards.h"
#include "ui/get_item_popup.h"
#include "ui/navi_popup_manager.h"
#include "ui/other_converter.h"
#include "ui/price.h"
#include "ui/reward.h"
#include "ui/rows.h"
#include "ui/tab_row.h"
#include "ui/tool_tip.h"
#include "ui/window.h"

namespace {
// A window for walks, with the widgets that all windows share: tabs, a long list, cards, a price, tooltips, a hint, and
// the panel of bonuses.
class Sampler : public INGUIWin {
    struct Entry : Row {
        Ref<Picture> icon = at("Icon");
        Ref<Label> name = at("Name");
        Ref<Label> amount = at("Amount");
        Ref<Label> rank = at("Rank");
    };

    TabRow tabs = at("Body/Tabs");
    Price price = at("Body/Price");
    Pieces<Ref<Object>, 3> pages = at("Body/Page_{}");
    Rows<Entry> list = at("Body/Page_0/List");
    GridRows<SoldierCard> grid = at("Body/Page_1/List");
    GridRows<ItemCard> bag = at("Body/Page_2/List");
    Pieces<Ref<Object>, 4> skills = at("Body/Skill_{}");
    CGUIToolTip tip = at("");
    CMainBuff bonuses;

    std::vector<std::uint32_t> rewards, soldiers, items;

    void Init() override {
        using enum Common::eToolTipArrowType;
        closeOn(at("Body/Close"));
        bonuses.Start(at("BuffInfo"));
        tabs.Init({1594, 3140, 95401}, [this](int tab) { choose(tab); });
        tabs.mark(2, true);

        const auto* skill = &*tables().MemActSkillData.begin();
        const auto info = [skill] { return COtherConverter::GetActSkillInfo(skill->Code, 5); };
        skills[0]->onClick(
            [=, this](Object& icon) { tip.OpenToolTip(eRightTop, &icon, skill->SkillName.localized(), info()); });
        skills[1]->onClick(
            [=, this](Object& icon) { tip.OpenToolTip(&icon, 84, skill->SkillName.localized(), info()); });
        skills[2]->onClick([=](Object& icon) { CGUIToolTip_New(info(), *icon.child("info")); });
        skills[3]->onClick([](Object& icon) { navi().SetQuestNaviOn(icon); });

        for (auto& row : tables().MemMailRewared) rewards.push_back(row.Code);
        for (auto& row : tables().MemMerCenaryBaseData) soldiers.push_back(row.MemCode);
        list.Init(200, [this](Entry& row, int i) { fill(row, i); });
        grid.Init(50, [this](SoldierCard& card, int i) { fill(card, i); });
        for (auto& row : tables().MemItemDictionary) items.push_back(row.Code);
        bag.Init(28, [this](ItemCard& card, int i) { fill(card, i); });
    }

    void Open() override { choose(0); }

    void choose(int tab) {
        tabs.choose(tab);
        for (int i = 0; i < pages.size(); ++i) pages[i]->show(i == tab);
        price.set(Price::gold, 12500 * tab, tab < 2);
    }

    void fill(SoldierCard& card, int i) {
        card.set(*tables().GetMercenaryData(soldiers[i * soldiers.size() / 50]), i % 3 * 7, i + 1);
        card.leader->show(i == 0);
        card.entry->show(i == 7);
        if (i == 8) card.hitPoints(0.6f);
        if (i == 9) {
            card.note->show();
            card.note->text("EXP 1,200");
        }
        mark(card, i);
    }

    void fill(ItemCard& card, int i) {
        if (i < 21)
            card.set(*tables().GetItemData(items[i * items.size() / 21 + i % 7]), i % 3 * 7);
        else
            card.set(Reward::mail(rewards[i]));
        mark(card, i);
    }

    static void mark(Card& card, int i) {
        card.chosen->show(i == 1);
        card.check->show(i == 2);
        card.lock->show(i == 3);
        card.newMark->show(i == 4);
        card.dim(i == 5);
        if (i == 16) card.setEmpty();
        if (i == 17) card.setLocked();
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
