#include "app/scene_loading_manager.h"
#include "data/tables.h"
#include "engine/touch.h"
#include "player/item.h"
#include "tests/game/scene.h"

using enum Common::ePopupOpenType;
using enum Common::ePopupBtnType;

namespace {
struct Popups : Scene {
    CPopupManager& popups = CPopupManager::GetInst();
    Popups() { CStringManager::GetInst().SelectLanguage(Common::eStringType::ja); }

    void open(const CPopupData& popup) {
        popups.OpenPopup(popup);
        windows.INGUIWinMgrUpdate();
        World::step(1);
    }
    Ref<Object> at(const std::string& path) { return windows.find("CPopup")->at("PopupBg/" + path); }
    std::string text(const std::string& path) { return Ref<Label>(at(path))->text(); }
};
}

// Four letters say what a tap does on OK, on Cancel, on the button to another window, and on X:
//   O, C  calls the handler of OK or of Cancel
//   x     closes the popup
//   0     does nothing
//   >     leads to the inventory, which isn't tested here
//   -     there is no such button
TEST_F(Popups, EachLayoutHasItsButtons) {
    const struct {
        Common::ePopupOpenType type;
        Common::ePopupBtnType buttons;
        const char *withHandlers, *withoutHandlers;
    } cases[] = {
        {OpenText, Type_Ok, "O---", "x---"},
        {OpenText, Type_OkCancle, "OC-x", "xx-x"},
        {OpenText, Type_OKGoInvenSoldier, "O->C", "x->x"},
        {OpenText, Type_OKGoMail, "O-Cx", "x-xx"},
        {OpenText, Type_TopBottom, "OC-x", "x0-x"},
        {OpenQuest, Type_OkCancle, "O--x", "x--x"},
        {OpenQuestFlare, Type_OKGoInvenItem, "O-Cx", "x-xx"},
        {OpenImg, Type_Ok, "O--x", "x--x"},
        {OpenImgCost, Type_OKGoMail, "OC-x", "xx-x"},
        {OpenUpgradeError, Type_OkCancle, "x--x", "x--x"},
        {OpenRandomLevelup, Type_Ok, "Ox-x", "xx-x"},
        {OpenAllReciveResult, Type_OkCancle, "O--x", "x--x"},
        {OpenItemGet, Type_OkCancle, "Ox-x", "xx-x"},
        {OpenItemGet, Type_OKGoInvenItem, "O->x", "x->x"},
        {OpenColorBtn, Type_Ok, "OC-x", "xx-x"},
    };
    for (auto& one : cases)
        for (const bool hasHandlers : {true, false}) {
            const std::string_view expected = hasHandlers ? one.withHandlers : one.withoutHandlers;
            std::string done;
            CPopupData popup{
                .MemOpenType = one.type, .MemBtnType = one.buttons, .MemItemData = std::make_shared<CItem>()};
            if (hasHandlers) {
                popup.MemOkdelegate = [&] { done.back() = 'O'; };
                popup.MemCancledelegate = [&] { done.back() = 'C'; };
            }
            const std::string folder = one.type == OpenColorBtn ? "Type_8/" : "";
            for (const std::string& path :
                 {folder + "OkBtn", folder + "CancelBtn", std::string("GoInvenBtn"), std::string("Button_X")}) {
                open(popup);
                done += !at(path)->visible() ? '-' : expected[done.size()] == '>' ? '>' : '0';
                if (done.back() == '0' && Touch::tap(*at(path))) World::step(0);
                if (!windows.isOpen("CPopup")) done.back() = 'x';
            }
            EXPECT_EQ(done, expected) << "wrong effects of the buttons in case " << &one - cases;
        }
}

TEST_F(Popups, DoubleTapAnswersOnlyOneQuestion) {
    int answers = 0;
    const CPopupData next{.MemBtnType = Type_OkCancle, .MemOkdelegate = [&] { ++answers; }};
    open({.MemBtnType = Type_OkCancle, .MemOkdelegate = [&] {
              ++answers;
              popups.ClosePopup();
              popups.OpenPopup(next);
          }});
    const auto place = Touch::reach(*at("OkBtn"));
    ASSERT_TRUE(place);
    for (int tap = 0; tap < 2; ++tap) {
        Touch::down(0, *place);
        Touch::up(0, *place);
        World::step(0.1f);
        windows.INGUIWinMgrUpdate();
    }
    EXPECT_EQ(answers, 1);
}

TEST_F(Popups, NewPopupKeepsNothingOfThePreviousOne) {
    bool ran = false;
    open({.MemOpenType = OpenQuestFlare, .MemBtnType = Type_Ok, .MemOktext = "Hooray", .MemClosedelegate = [&] {
              ran = true;
          }});
    EXPECT_EQ(at("OkBtn")->place().x, 0);
    open({});
    EXPECT_EQ(at("OkBtn")->place().x, -95);
    EXPECT_EQ(text("OkBtn/Label"), GetString(836));
    EXPECT_FALSE(windows.find("CPopup")->at("QuestFlare")->shown());
    ASSERT_TRUE(Touch::tap(*at("Button_X")));
    frame();
    EXPECT_FALSE(ran || windows.isOpen("CPopup"));
}

TEST_F(Popups, HandlerMayOpenTheNextPopupBeforeItCloses) {
    open({.MemOkdelegate = [&] {
        popups.OpenPopup({.MemTitle = "next"});
        popups.ClosePopup();
    }});
    Touch::tap(*at("OkBtn"));
    frame();
    frame();
    EXPECT_TRUE(windows.isOpen("CPopup"));
    EXPECT_EQ(text("Title/Title_text"), "next");
}

TEST_F(Popups, KeepTheScreenDarkUntilTheResponseArrives) {
    const auto darkness = [&] { return windows.find("CPopup")->at("Cover")->alpha(); };
    const auto advance = [] {
        for (int i = 0; i < 10; ++i) World::step(0.03f);
    };
    open({.MemOkdelegate = [&] {
        popups.ClosePopup();
        World::root().child("FadeInOut")->show();
        CSceneLoadingManager::GetInst().OpenServerLoding();
    }});
    ASSERT_TRUE(Touch::tap(*at("OkBtn")));
    advance();
    EXPECT_EQ(darkness(), 1);
    CSceneLoadingManager::GetInst().CloseRunLoading();
    advance();
    EXPECT_EQ(darkness(), 0);
}

TEST_F(Popups, DarkenTheScreenAtOnce) {
    World::post([&] {
        popups.OpenPopup({});
        windows.INGUIWinMgrUpdate();
    });
    World::step(0.01f);
    EXPECT_EQ(windows.find("CPopup")->at("Cover")->alpha(), 1);
}

// A battle's result closes all windows, even the message that the account has logged in on another device.
TEST_F(Popups, FinalMessageReopensUntilItIsAnswered) {
    open({.purpose = CPopupData::Purpose::end});
    windows.ALLCloseWindow();
    frame();
    frame();
    EXPECT_TRUE(windows.isOpen("CPopup"));
    Touch::tap(*at("OkBtn"));
    frame();
    frame();
    EXPECT_FALSE(windows.isOpen("CPopup"));
}

TEST_F(Popups, QuitQuestionEndsWithItsScene) {
    open({.purpose = CPopupData::Purpose::quit});
    popups.sceneLeft();
    EXPECT_FALSE(popups.popup());
}

TEST_F(Popups, ListAllRewards) {
    CAllResultData rewards;
    rewards.MemGoldvalue = 300;
    rewards.MemWeekTicket = 2;
    rewards.MemItemCnt = {{"Sword", 1}, {"Axe", 4}};
    open({.MemOpenType = OpenAllReciveResult, .MemResultData = rewards});
    EXPECT_EQ(text("Type_5/Scroll/text"),
              "[FFCE81]300[-]ゴールド\n試練チケット[FFCE81]2[-]枚\n[FFCE81]Sword 1[-]個\n[FFCE81]Axe 4[-]個");

    for (int i = 0; i < 30; ++i) rewards.MemItemCnt.emplace_back("Stone", i + 1);
    open({.MemOpenType = OpenAllReciveResult, .MemResultData = rewards});
    EXPECT_GT(Ref<ScrollView>(at("Type_5/Scroll"))->extent(), 34 * 24)
        << "a long list must scroll instead of shrinking";
    EXPECT_GT(Ref<Label>(at("Type_5/Scroll/text"))->size().y, 34 * 24) << "a long list must show its first line first";
}

TEST_F(Popups, AdaptTheirHeightToTheContent) {
    const auto height = [&](const CPopupData& popup) {
        open(popup);
        EXPECT_EQ(at("Title")->place().y, windows.find("CPopup")->at("PopupBg")->size().y / 2);
        return windows.find("CPopup")->at("PopupBg")->size().y;
    };
    const auto oneLine = height({.MemBody = "One line."});
    const auto cards = height({.MemBody = "One line.", .rewards = {Reward::item(50001, 3), Reward::item(50002)}});
    const auto sixLines = height({.MemBody = "1\n2\n3\n4\n5\n6"});
    EXPECT_LT(oneLine, sixLines);
    EXPECT_LT(oneLine, cards);
    EXPECT_EQ(height({.MemBody = "One line."}), oneLine)
        << "the cards of the previous popup must not affect the height";
}

TEST_F(Popups, ShowAnItem) {
    auto kind = *tables().MemItemDictionary.begin();
    kind.Type = Common::eItemType::eArmor;
    kind.Grade = 7;
    open({.MemOpenType = OpenItemGet, .MemItemData = std::make_shared<CItem>(CItem{.BaseItem = &kind, .Level = 3})});
    EXPECT_EQ(text("Type_6/Name_text"), "[4FB5E9]" + std::string(kind.Name.localized()));
    EXPECT_EQ(text("Type_6/LevelTxt"), "+3");
    EXPECT_EQ(Ref<Picture>(at("Type_6/Item_icon"))->cell(), kind.IconNumber);
}
