#include "features/item/inventory/sell_each_popup.h"

#include "ui/window_manager.h"

namespace {
const std::string className = "CGUIInvensoldiersell_each_popup";
const WindowClass<CGUIInvensoldiersell_each_popup> known{className};
}

void CGUIInvensoldiersell_each_popup::ask(Kind kind, std::int32_t aurel, std::int32_t gold, OnClick ok) {
    if (auto* popup = windows().find<CGUIInvensoldiersell_each_popup>(className))
        popup->SetData(kind, aurel, gold, std::move(ok));
    windows().OpenWindow(className);
}

void CGUIInvensoldiersell_each_popup::dismiss() { windows().ClouseWindow(className); }

void CGUIInvensoldiersell_each_popup::SetData(Kind kind, std::int32_t aurel, std::int32_t gold, OnClick ok) {
    MemType = kind;
    MemAurel = aurel;
    MemGold = gold;
    MemBtnDelegate = std::move(ok);
}

void CGUIInvensoldiersell_each_popup::Init() {
    closeOn(at("Body/Btn_X"));
    closeOn(at("Body/Btn_Cancel"));
}

void CGUIInvensoldiersell_each_popup::Open() {
    question->showText(MemType == Items ? 3918 : 3899);
    aurelLine.show(MemType == Soldiers);
    aurelLine.set(Price::aurelLight, MemAurel);
    goldLine.set(Price::gold, MemGold);
    at("Body/Btn_Ok")->onClick(MemBtnDelegate);
    MemGrid->arrange();
}
