#pragma once
#include "ui/price.h"
#include "ui/window.h"

// Asks the player to confirm a sale, and shows what it brings.
//   CGUIInvensoldiersell_each_popup::ask(CGUIInvensoldiersell_each_popup::Items, 0, gold, [this] { sell(); });
class CGUIInvensoldiersell_each_popup : public INGUIWin {
public:
    enum Kind { Soldiers, Items };

    static void ask(Kind kind, std::int32_t aurel, std::int32_t gold, OnClick ok);  // `ok` must sell, then `dismiss`
    static void dismiss();

    // Sets what the popup shows when it is next opened.
    void SetData(Kind kind, std::int32_t aurel, std::int32_t gold, OnClick ok);

private:
    Ref<Label> question = at("Body/Question");
    Ref<Grid> MemGrid = at("Body/grid");
    Price aurelLine = at("Body/grid/Aurel");
    Price goldLine = at("Body/grid/Gold");

    Kind MemType = Soldiers;
    std::int32_t MemAurel = 0, MemGold = 0;
    OnClick MemBtnDelegate;

    void Init() override;
    void Open() override;
};
