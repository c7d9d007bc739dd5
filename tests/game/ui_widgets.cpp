#include "app/asset_bundle.h"
#include "data/tables.h"
#include "engine/layout.h"
#include "engine/touch.h"
#include "tests/game/scene.h"
#include "ui/evt_msg_manager.h"
#include "ui/images_icon.h"
#include "ui/position_follow.h"
#include "ui/tool_tip.h"
#include "ui/tween_popup.h"

using namespace Common;

namespace {
class Widgets : public Scene {
protected:
    Object& make(std::string_view layout) {
        const auto read = Layout::read("Test", layout);
        EXPECT_TRUE(read.faults.empty() && read.unknown.empty());
        return read.object->copy(*INGUIWinMgr::anchor(5));
    }
    void tap(Object& object) {
        EXPECT_TRUE(Touch::tap(object)) << object.path();
        World::step(0);
    }
};

TEST_F(Widgets, IconShowsThePictureOfItsNumber) {
    auto& window = make(
        "Switch button picture 50x50 +UIImagesIcon=a,b,c,cycles\n"
        "Tab    button picture 50x50 100,0 +UIImagesIcon=a,b");
    auto &cycling = *window.child("Switch"), &tab = *window.child("Tab");
    auto& icon = *cycling.get<UIImagesIcon>();
    std::string seen;
    const auto look = [&] { seen += cycling.get<Picture>()->name(); };
    for (int i = 0; i < 4; ++i) {
        tap(cycling);
        look();
    }
    EXPECT_EQ(std::exchange(seen, ""), "bcab");

    for (int number : {0, 5, -1}) {
        icon.sellectIconNum(number);
        look();
    }
    tap(cycling);
    look();  // continues from the last tap
    for (bool on : {true, false}) {
        icon.SetToggle(on);
        look();
    }
    EXPECT_EQ(seen, "aaacba");

    tap(tab);
    EXPECT_EQ(tab.get<Picture>()->name(), "a");
    icon.isEnabled(false);
    EXPECT_FALSE(Touch::tap(cycling));
}

TEST_F(Widgets, EffectTakesTheLayerOfItsPanel) {
    auto& window = make("Panel panel layer Front\n  Effect layer Back +UIEffectEmitterWidget\n    Spark");
    const int front = window.child("Panel")->layer();
    ASSERT_NE(window.child("Panel/Effect/Spark")->layer(), front);
    for (int i = 0; i < 3; ++i) World::step(0.01f);
    EXPECT_EQ(window.child("Panel/Effect/Spark")->layer(), front);
}

TEST_F(Widgets, PopupAnimationIsTheSameEachTime) {
    auto& body = *make("Body hidden +CTweenPopup").child("Body");
    auto& spring = *body.get<CTweenPopup>();
    spring.MemStartScale = vec3(0);
    spring.MemMaxScale = vec3(2);
    spring.MemStartToMaxTime = 1;
    spring.MemDelayTime = spring.MemMaxToEndTime = 0.25f;
    for (int opening = 0; opening < 3; ++opening) {
        body.show();
        std::vector<float> sizes;
        for (int i = 0; i < 10; ++i) {
            World::step(0.125f);
            sizes.push_back(body.scale().x);
        }
        EXPECT_EQ(sizes, (std::vector<float>{0, 0.5f, 1, 1.5f, 1.5f, 1.5f, 1.5f, 1.5f, 1, 1}));
        body.show(false);
    }
}

TEST_F(Widgets, PopupCreatedLateIsVisibleInTheSameFrame) {
    Object* body = nullptr;
    tween(make("Any")).move({}, 0).then([&] { body = make("Body +CTweenPopup").child("Body"); });
    World::step(1 / 30.f);
    ASSERT_TRUE(body);
    EXPECT_GT(body->scale().x, 0.5f);
}

TEST_F(Widgets, FollowerMovesOnlyWhenItsLeaderDoes) {
    auto& window = make("Leader\nFollower 7,7");
    auto &leader = *window.child("Leader"), &follower = *window.child("Follower");
    follower.add<CPositionFollow>().SetFollow(&leader);
    World::step(0);
    EXPECT_EQ(follower.place(), vec3(7, 7, 0));
    leader.place(-48, 30);
    World::step(0);
    EXPECT_EQ(follower.place(), vec3(500, 0, 0));  // 548 to the right of its leader
}

TEST_F(Widgets, TooltipPointsAtTheTouchedObject) {
    auto& window = make("Icon button 60x60 100,50");
    auto* icon = window.child("Icon");
    CGUIToolTip tip(&window);
    const auto arrows = [&] {
        std::string shown;
        for (char i = '0'; i < '8'; ++i)
            if (tip.at(fmt::format("ToolTipPos/Sprite/Arrow_{}", i))->shown()) shown += i;
        return shown;
    };
    const auto corner = [&] { return vec2(tip.at("ToolTipPos")->place()); };

    tip.OpenToolTip(eToolTipArrowType::eBottomLeft, nullptr, "Title", "Text");
    EXPECT_FALSE(tip.shown());
    tip.OpenToolTip(eToolTipArrowType::eBottomLeft, icon, "Title", "Text");
    EXPECT_LT(glm::distance(corner(), vec2(39.2857f, 254)), 0.01f);
    EXPECT_EQ(arrows(), "1");
    tip.OpenToolTip(eToolTipArrowType(8), icon, "Title", "Text");
    EXPECT_LT(glm::distance(corner(), vec2(100, 50)), 0.01f);
    EXPECT_EQ(arrows(), "");
    EXPECT_FALSE(Touch::tap(*icon)) << "the tap that closes the tooltip must do nothing else";
    tap(*tip.at("BackPanel"));
    EXPECT_FALSE(tip.shown());

    tip.OpenToolTip(icon, 60, "Title", "A text that is longer than the title");
    const vec2 left = tip.at("BackPanel")->size();
    EXPECT_NEAR(corner().x + left.x, 100 - 30 + 2, 0.01f);
    tip.OpenToolTip(icon, 60, "Title", "Text");
    EXPECT_FALSE(tip.shown()) << "a second tap must close the tooltip";
    tip.OpenToolTipRight(icon, 60, "Title", "A text that is longer than the title");
    EXPECT_NEAR(corner().x, 130, 0.01f);
    EXPECT_EQ(tip.at("BackPanel")->size(), left + vec2(0, 6));

    window.show(false);
    window.show(true);
    EXPECT_FALSE(tip.shown()) << "the tooltip must close with its window";
}

TEST_F(Widgets, BubbleClosesByATapOrByItsOwner) {
    auto& window = make("");
    CGUIToolTip_New("At once", window);
    tap(*window.child("tooltip_new/tooltip/box"));
    EXPECT_FALSE(window.child("tooltip_new"));

    CGUIToolTip_New later("Later", window, {-10, 140, 0});
    const Ref<Object> bubble = window.child("tooltip_new");
    EXPECT_FALSE(bubble->shown());
    later.Open();
    EXPECT_TRUE(bubble->shown());
    EXPECT_EQ(bubble->place(), vec3(-10 - bubble->child("tooltip/Label")->size().x, 140, 0));
    later.Close();
    later.Open();
    EXPECT_FALSE(bubble);
}

TEST_F(Widgets, TooltipWithoutItsLayoutShowsNothing) {
    auto& window = make("");
    const auto nowhere = std::filesystem::path(testing::TempDir()) / "no_tooltips";
    Assets::setFolders(nowhere, nowhere);
    for (auto* name : {"tooltip", "tooltip_new"}) CLoadAssetBundle::GetInstance().DestroyAsset(name);
    CGUIToolTip tip(&window);
    tip.OpenToolTip(eToolTipArrowType::eTopLeft, &window, "Title", "Text");
    tip.ToolTipClouse();
    tip.Destroy();
    CGUIToolTip_New bubble("Text", window, {});
    bubble.Open();
    bubble.Close();
    EXPECT_TRUE(window.children().empty());
    EXPECT_FALSE(std::exchange(warnings, {}).empty());
}

TEST_F(Widgets, HelpIsRebuiltForEachTopic) {
    auto& row = *tables().GetHelpData(eHelpTextType::eRsettime);
    const auto before = row.Text;
    CStringManager::GetInst().MemSerTime = "+9";
    const std::string longText = std::string(30, '\n') + "End";
    const struct {
        Value topic;
        std::string_view written, shown;
        bool scrolls;
    } cases[] = {{eHelpTextType::eRsettime, longText, longText, true},
                 {20, "GMT<gmt>, <gmt>", "GMT+9, +9", false},
                 {1000, "", "", false}};
    for (auto& [topic, written, shown, scrolls] : cases) {
        row.Text.fill(written);
        windows.OpenWindow("CGUIHelp", topic);
        frame();
        auto& help = *windows.find("CGUIHelp");
        ASSERT_TRUE(help.MemWin);
        EXPECT_EQ(help.MemWin->parent(), INGUIWinMgr::anchor(1));
        EXPECT_EQ(Ref<Label>(help.at("Body/InfoList/ScrollView/InfoSet/Label"))->text(), shown);
        const Ref<ScrollView> view = help.at("Body/InfoList/ScrollView");
        view->object().touch()->drag({0, 50});
        EXPECT_EQ(view->offset() > 0, scrolls);
        windows.CloseWindow();
        EXPECT_FALSE(help.MemWin);
    }
    row.Text = before;
}

TEST(EventMessages, ReachListenersInOrder) {
    using Hub = Starfall::CEvtMsgManager;
    static std::string received;
    const Hub::FucEventEffect a = [](auto, auto& value, auto&) { received += "a" + value.get(std::string()); };
    const Hub::FucEventEffect b = [](auto, auto&, auto& value) { received += "b" + value.get(std::string()); };
    const auto sendMessage = [] { Hub::EvtMessageRecive(Hub::eEVENT_MEAAGE_ID::Gold, "1", "2"); };
    Hub::SetFucEventEffect(a);
    Hub::DelFucEventEffect(b);
    Hub::SetFucEventEffect(b);
    sendMessage();
    Hub::DelFucEventEffect(a);
    sendMessage();
    Hub::DelFucEventEffect(b);
    sendMessage();
    EXPECT_EQ(received, "a1b2b2");
}
}
