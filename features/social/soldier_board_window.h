#pragma once
#include "features/social/soldier_board_manager.h"
#include "ui/rows.h"
#include "ui/tab_row.h"
#include "ui/window.h"

// A post in the list.
struct CGUICharacter_board_ui_bar : Row {
    Ref<Object> MemBest = at("Img_best");
    Ref<Object> MemUpBtn = at("btn_Thumb");
    Ref<Object> MemReportBtn = at("btn_Report");
    Ref<Object> MemDelBtn = at("btn_delete");
    Ref<Label> MemExplain = at("Label_Info");
    Ref<Label> MemUserName = at("Label_Name");
    Ref<Label> MemDay = at("Label_day");
    Ref<Label> MemUpTxt = at("btn_Thumb/Label");

    void SetData(const CSoldierBoardData& post);
};

// Shows a soldier's score and the players' posts. Each player may write one post, and like or report the others.
class CGUICharacter_board_ui : public INGUIWin {
public:
    static constexpr auto className = "CGUICharacter_board_ui";
    static CGUICharacter_board_ui* find();    // null in a scene without this window
    static CGUICharacter_board_ui* opened();  // null while it is closed

    void SetCode(std::int64_t code_) { MemCode = code_; }  // the soldier; call it before requesting the board
    void DataUpdate();                                     // shows the posts from the start
    void DataUpdateSavePos();
    void clearDraft();  // clears the post that is being written
    void UpdatePoint();

private:
    Ref<Picture> MemFace = at("Soldier/Face");
    Ref<Picture> MemIcon = at("Soldier/Icon/Texture");
    Ref<Label> MemType = at("Soldier/Type");
    Ref<Label> MemName = at("Soldier/Name");
    Ref<Picture> MemGauge = at("Score/Gauge");
    Ref<Label> MemPoint = at("Score/Value");
    TabRow MemOrders = at("Orders");
    Rows<CGUICharacter_board_ui_bar> MemScroll = at("List/Scrollview");
    Ref<TextInput> MemTextInput = at("btn_Input");

    std::int64_t MemCode = 0;
    std::int32_t MemBoardNum = 0;

    void Init() override;
    void Open() override;
    void LanguageSetting() override;

    void showHint();
    void fill(CGUICharacter_board_ui_bar& row, const CSoldierBoardData& post);
    void like(const std::string& writer) const;
    void report(const std::string& writer) const;
    void remove() const;
    void OnSendAddPost();
};
