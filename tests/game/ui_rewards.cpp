#include "data/tables.h"
#include "engine/touch.h"
#include "tests/game/in_scene.h"
#include "tests/game/player.h"
#include "ui/get_item_popup.h"
#include "ui/navi_popup_manager.h"
#include "ui/reward.h"
#include "ui/typed_popups.h"

using namespace Common;
using Popup = CNGUIGetItemPopup;

namespace {
class SharedPopups : public InScene {
protected:
    SharedPopups() {
        goTo(eSceneID::Frame_Battle);
        logIn();
    }
    ~SharedPopups() override { navi().DestroyInst(); }

    std::string window = "CNGUIGetItemPopup";
    Ref<Object> at(const std::string& path) { return windows.find(window)->at("PopupBg/" + path); }
    std::string text(const std::string& path) { return Ref<Label>(at(path))->text(); }
    void tap(const std::string& path) {
        ASSERT_TRUE(at(path)->visible()) << path << " must be visible";
        OnClick(at(path)->click())(*at(path));
    }

    std::string picture() { return Ref<Picture>(at("Type_6/Card/Icon"))->name(); }
};

TEST_F(SharedPopups, ShowEachKindOfReward) {
    const auto soldier = "[FF7D42]" + std::string(tables().GetMercenaryData(1015)->MemName.localized());
    const auto sword = "[FF7D42]" + std::string(tables().GetItemData(10001)->Name.localized());
    const auto iron = "[FF7D42]" + std::string(tables().GetItemData(50001)->Name.localized());
    const auto star = "[FF7D42]" + std::string(tables().GetStarData(101)->Text.localized());
    const std::string armour(tables().MemDungeonItemRewardInfo.find(3)->Text.localized());
    const std::string gold(tables().GetMailRewardData(2010)->Text.localized());
    const struct {
        Popup::Kind kind;
        std::uint32_t code;
        std::string picture, name;
        int title, info;    // text numbers; 0: no text
        std::string leads;  // to the mailbox or to a target (eNaviPosType); empty: there is no such button
    } cases[] = {
        {Popup::Soldier, 1015, "10105", soldier, 538, 0, "7"},
        {Popup::Item, 10001, "13201", sword, 537, 0, "8"},
        {Popup::Star, 101, "5", star, 1594, 1595, "mail"},
        {Popup::EarnedSoldier, 1015, "10105", soldier, 538, 536, "7"},
        {Popup::Material, 50001, "14001", iron, 1065, 891, ""},
        {Popup::EarnedItem, 10001, "13201", sword, 537, 536, "8"},
        {Popup::DungeonFind, 3, "13005", armour, 1594, 0, ""},
        {Popup::SkillBook, 10001, "13201", sword, 1062, 891, "8"},
        {Popup::HellFind, 3, "13005", armour, 1594, 2118, ""},
        {Popup::Mail, 2010, "4", gold, 1449, 1595, "mail"},
        {Popup::Mail, 999999, "", "", 1449, 1595, "mail"},  // nothing remains of the previous reward
    };
    for (auto& one : cases) {
        SCOPED_TRACE(one.kind);
        Popup::show(one.kind, one.code);
        windows.INGUIWinMgrUpdate();
        EXPECT_EQ(picture(), one.picture);
        EXPECT_EQ(text("Type_6/Name_text"), one.name);
        EXPECT_EQ(text("Title/Title_text"), GetString(one.title));
        EXPECT_EQ(text("Type_6/Boby_text"), one.info ? GetString(one.info) : "");
        const bool canStillBeFound = one.kind == Popup::DungeonFind || one.kind == Popup::HellFind;
        EXPECT_EQ(windows.find(window)->at("hui-flare01")->shown(), !canStillBeFound);
        EXPECT_EQ(at("OkBtn")->shown(), !one.leads.empty());
        EXPECT_EQ(at("CenterBtn")->shown(), one.leads.empty());
        if (!one.leads.empty()) {
            constexpr int toMailbox = 383, showMe = 1034;
            EXPECT_EQ(text("MoveBtn/Label"), GetString(one.leads == "mail" ? toMailbox : showMe));
        }

        tap(one.leads.empty() ? "CenterBtn" : "MoveBtn");
        const int target = int(std::exchange(navi().SaveType, {}));
        EXPECT_EQ(windows.waiting("CNGUIMailBoxWin") ? "mail" : target ? std::to_string(target) : "", one.leads);
        EXPECT_FALSE(windows.isOpen(window));
        windows.INGUIWinMgrUpdate();
    }
}

TEST_F(SharedPopups, GiftLeadsToTheMailBoxAndClosesOtherPopups) {
    open("Floating");
    Popup::show(Popup::DungeonFind, 3);
    windows.INGUIWinMgrUpdate();
    Popup::showGift(Reward::mail(4100));
    windows.INGUIWinMgrUpdate();
    EXPECT_EQ(picture(), "5");
    EXPECT_EQ(text("Type_6/Name_text"), GetString(1379) + Reward::mail(4100).name);
    tap("MoveBtn");
    EXPECT_TRUE(windows.MemOpenList.empty());
    EXPECT_TRUE(windows.waiting("CNGUIMailBoxWin"));
}

TEST_F(SharedPopups, RewardIsShownAboveTheMailBox) {
    windows.Create("CNGUIMailBoxWin", "cnguimailboxwin", 2, eSide::Center, eWinType::Popup, false);
    open("CNGUIMailBoxWin");
    Popup::show(Popup::Soldier, 1015);
    windows.INGUIWinMgrUpdate();
    EXPECT_EQ(windows.find(window)->MemWin->parent(), INGUIWinMgr::anchor(0));
    tap("OkBtn");
    EXPECT_EQ(windows.find(window)->MemWin->parent(), INGUIWinMgr::anchor(1));
}

TEST_F(SharedPopups, BlockTouchesOnTheWindowBelow) {
    auto& below = INGUIWinMgr::anchor(5)->create("Button");
    below.size(80, 80);
    below.place(-580, -300);
    below.onClick([] {});
    for (auto* name : {"CNGUIGetItemPopup", "CGUINaviPopupWin", "CGUIHelp", "BaseTypePopup"}) {
        open(name);
        EXPECT_FALSE(Touch::tap(below)) << name << " must block the button below";
        windows.CloseWindow();
        EXPECT_TRUE(Touch::tap(below)) << name << " must not block the button once it is closed";
    }
}

TEST_F(SharedPopups, SlotShowsTheAmount) {
    auto& slot = World::create("Slot");
    const Ref<Picture> icon = &slot.add<Picture>();
    const Ref<Label> amount = &slot.add<Label>();
    const std::pair<Reward, const char*> cases[] = {{Reward::mail(2100), "x100,000"}, {Reward::mail(7001), "x10"},
                                                    {Reward::mail(5004), "x1"},       {Reward::star(101), "x30"},
                                                    {Reward::item(50001, 3), "x3"},   {Reward::item(1, 3), ""}};
    for (auto& [reward, expected] : cases) {
        reward.showIn(icon, {}, amount);
        EXPECT_EQ(amount->text(), expected);
        EXPECT_EQ(icon->name().empty(), !*expected);
    }
}

TEST_F(SharedPopups, ButtonsOfSkillPopupsCallTheirHandlers) {
    std::string ran;
    const auto run = [&](char letter) { return [&ran, letter] { ran += letter; }; };
    window = "BaseTypePopup";
    windows.OpenWindow(window, SkillPopupType0{"Title", "Text", "No", "Yes", run('l'), run('r')});
    windows.INGUIWinMgrUpdate();
    EXPECT_EQ(text("CancelBtn/Label") + text("OkBtn/Label") + text("Type_0/Boby_text"), "NoYesText");
    for (auto* button : {"CancelBtn", "OkBtn", "Button_X"}) tap(button);
    EXPECT_EQ(ran, "lrl");
    EXPECT_TRUE(windows.isOpen(window));

    windows.find<BaseTypePopup>(window)->SetType2(
        {"Title", 11001, "Lv.2", true, 3, 1, 12500, "Text", "No", "Yes", {}, {}});
    EXPECT_FALSE(at("Type_0")->shown());
    EXPECT_EQ(text("Type_2/Money_text"), "12,500");
    EXPECT_EQ(Ref<Picture>(at("Type_2/Skill_icon/Book"))->name(), "book3");
    tap("OkBtn");
    EXPECT_FALSE(windows.isOpen(window)) << "a button without a handler must close the popup, or the player is trapped";

    window = "BaseTypePopup3";
    windows.OpenWindow(window, SkillPopupType0Bt1{"First", "Text", "OK", run('o')});
    windows.INGUIWinMgrUpdate();
    windows.OpenWindow(window, SkillPopupType1Bt1{"Second", 11001, "", false, 0, "", "", run('x')});
    windows.INGUIWinMgrUpdate();
    EXPECT_EQ(text("Title/Title_text"), "First");
    for (auto* button : {"OkBtn", "Button_X"}) tap(button);
    EXPECT_EQ(ran, "lrloo");
}
}
