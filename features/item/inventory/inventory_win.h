#pragma once
#include "features/soldier/soldier_pieces.h"
#include "player/soldier_data_base.h"
#include "ui/window.h"

// The inventory: the selected soldier's figure and stats, and the buttons for what can be done with it. The list of
// soldiers and the equipment panel open together with this window. Opened with a value, such as "Friend", it shows
// another player's soldiers.
class CGUIInventoryWin : public INGUIWin {
public:
    void SettingInfo();
    void TitleUpdate();
    void showButtons();                 // greys out the buttons that can't be used for the selected soldier
    void DeleteChr(std::int64_t next);  // removes the figure, and unloads that of the soldier who is selected next
    // Slides the figure aside, or back if it is aside already; `open` isn't used. Returns false while it still slides.
    bool MoveModelPos(bool open);

    // Called when the player has bought places, for items or for soldiers.
    void InvenUpgrade();
    void SoldierInvenUpgrade();

private:
    struct Stat : Piece {
        Stat(Ref<Object> line) { put(std::move(line)); }
        void set(float own, float ofItems);
        Ref<Label> value = at("Value"), bonus = at("PlusValue");
    };
    enum class Slide { idle, moving, arrived };

    Ref<Label> MemTitleName = at("TopBar/NameTex/Text");
    Ref<Object> info = at("InvenBG/Info");
    Ref<Label> MemChrName = at("InvenBG/Info/CharName/Name");
    StarRow MemStar = at("InvenBG/Info/CharName/Star");
    Stat attack = at("InvenBG/Info/Data/Info_Atk_Text"), defence = at("InvenBG/Info/Data/Info_Def_Text");
    Stat hp = at("InvenBG/Info/Data/Info_Hp_Text"), speed = at("InvenBG/Info/Data/Info_AtkSpeed_Text");
    Ref<Label> MemInfoLvText = at("InvenBG/Info/Data/Level");
    Ref<Picture> MemInfoExpBar = at("InvenBG/Info/Data/EXP_BG01/Bar");
    Ref<Label> MemInfoExpText = at("InvenBG/Info/Data/EXP_BG01/Text_Percent");
    Ref<Object> MemModelPos = at("InvenBG/Char_Pos"), MemModelEnd = at("InvenBG/Model_Pos_End");
    Ref<Object> MemModelStart = at("InvenBG/Char_Pos/Model_Pos");
    Ref<Object> MemBlob = at("InvenBG/Char_Pos/Ground/Blob");
    Ref<Picture> MemChrTex = at("InvenBG/Portrait/Char_Texture");
    Ref<Object> MemBtLeader = at("InvenBG/BtnInfo/01_Btn_Leader");
    Ref<Object> MemBtnSlotPlusBtn = at("InvenBG/BtnInfo/02_Btn_SlotPlus");
    Ref<Object> MemBtnSell = at("InvenBG/BtnInfo/03_Btn_Sell"), MemBtnSellPlus = at("InvenBG/BtnInfo/04_Btn_SellPlus");
    Ref<Object> MemGold = at("TopBar/Gold"), MemCash = at("TopBar/Cash"), MemAurelMoney = at("TopBar/AurelMoney");

    Ref<Object> MemChrObj;  // the soldier's figure
    float rotation = 0;     // how far the player has turned the figure about its vertical axis, in degrees
    Slide MemStMoveModel = Slide::idle;
    float MemDeltaTime = 0, MemStartX = 0, MemEndX = 0;  // progress of the slide, 0 to 1; its start and end

    void Init() override;
    void Open() override { begin(false); }
    void Open(const Value&) override { begin(true); }
    void Update() override;
    void HideWindow(bool hide) override;
    void LanguageSetting() override;
    void Close() override;

    void begin(bool visit);
    void showStats(const CSoldierDataBase& soldier);
    void showFigure(const MercenaryBase& kind);
    void moveFigure(float x);
    void faceFront();

    static void LeaderBtn();
    static void SellBtn();
    static void NewIconOff();
};
