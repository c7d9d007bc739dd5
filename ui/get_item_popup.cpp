#include "ui/get_item_popup.h"

#include "app/sound_manager.h"
#include "data/string_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/reward.h"
#include "ui/window_manager.h"

using namespace Common;

namespace {
constexpr const char *className = "CNGUIGetItemPopup", *mailBox = "CNGUIMailBoxWin";
const WindowClass<CNGUIGetItemPopup> known{className};
constexpr int fanfare = 6012;

OnClick jump(eNaviPosType to) {
    return [to] { navi().NaviState(to); };
}

OnClick toMailBox(const char* closing) {
    return [closing] {
        windows().OpenWindow(mailBox);
        windows().ClouseWindow(closing);
    };
}

// The text of one id in the font size of another. 0 means no text, or an unchanged size.
struct Words {
    int text = 0, size = 0;
    void sayIn(Label& label) const {
        label.text(text ? GetString(text) : "");
        if (size) label.letters(CStringManager::GetInst().GetStringSize(size));
    }
};
}

void CNGUIGetItemPopup::show(Kind kind, std::uint32_t code) {
    if (auto* popup = windows().find<CNGUIGetItemPopup>(className)) popup->SetData(kind, code);
    windows().OpenWindow(className);
}

void CNGUIGetItemPopup::show(GoMailRewardData gift) { windows().OpenWindow(className, std::move(gift)); }

void CNGUIGetItemPopup::showGift(const Reward& gift) { show({GetString(1826), gift.icon, gift.name, GetString(1828)}); }

void CNGUIGetItemPopup::Init() {
    for (auto& button : {MemCloseBtn, MemOkBtn, MemOneOkBtn}) closeOn(button);
}

void CNGUIGetItemPopup::Open() {
    if (MemType >= Soldier && MemType <= Mail) layOut();
    if (MemType != DungeonFind && MemType != HellFind) FModManager::GetInst().PlaySoundUI(fanfare);
    if (windows().isOpen(mailBox)) hangBelow(0);
}

void CNGUIGetItemPopup::layOut() {
    const auto soldiers = jump(eNaviPosType::eInventory_Window), items = jump(eNaviPosType::eInventory_Window_EquipTap);
    const auto mail = toMailBox(className);
    const auto item = [](std::uint32_t code) { return Reward::item(code); };
    const auto find = [](std::uint32_t index) { return Reward::dungeon(static_cast<std::int32_t>(index)); };
    constexpr auto orange = "[FF7D42]";
    const struct {
        Reward (*reward)(std::uint32_t);
        const char* colour;
        Words title, info;
        int wayText = 0;
        OnClick way = {};
    } kinds[] = {
        {Reward::soldier, orange, {538, 538}, {}, 1034, soldiers},
        {item, orange, {537, 537}, {}, 1034, items},
        {Reward::soldier, orange, {538, 538}, {536, 536}, 1034, soldiers},
        {item, orange, {537, 537}, {536, 536}, 1034, items},
        {item, orange, {1062, 537}, {891, 536}, 1034, items},
        {item, orange, {1065, 537}, {891, 536}},
        {Reward::star, orange, {1594}, {1595}, 383, mail},
        {find, "", {1594}, {}},
        {find, "", {1594}, {2118, 2118}},
        {Reward::mail, "", {1449}, {1595}, 383, mail},
    };
    const auto& kind = kinds[MemType];
    setReward(kind.reward(MemValue), kind.colour);
    kind.title.sayIn(*MemTitleText);
    kind.info.sayIn(*MemGetInfoText);
    offer(kind.wayText, kind.way);
    MemEffectObj->show(MemType != DungeonFind && MemType != HellFind);
}

void CNGUIGetItemPopup::Open(const Value& data) {
    const auto* gift = data.as<GoMailRewardData>();
    if (!gift) return Open();
    FModManager::GetInst().PlaySoundUI(fanfare);
    setReward({gift->IconNumber, gift->ItemName}, GetString(1379));
    MemTitleText->text(gift->TitleTxt);
    MemGetInfoText->text(gift->InfoTxt);
    offer(383, toMailBox("PopupAllClose"));
    MemEffectObj->show();
}

void CNGUIGetItemPopup::setReward(Reward reward, const std::string& beforeName) {
    reward.amount = 0;  // the name already includes it
    MemCard.set(reward);
    MemItemNameText->text(reward.name.empty() ? "" : beforeName + reward.name);
}

// Without `way`, there is only an OK button.
void CNGUIGetItemPopup::offer(int text, OnClick way) {
    MemOneOkBtn->show(!way);
    MemOkBtn->show(bool(way));
    MemMoveBtn->show(bool(way));
    if (way) MemMoveBtnText->say(text);
    MemMoveBtn->onClick(std::move(way));
}

void CNGUIGetItemPopup::hangBelow(int camera) {
    if (auto* anchor = INGUIWinMgr::anchor(camera)) MemWin->moveTo(*anchor);
}

void CNGUIGetItemPopup::Close() { hangBelow(1); }
