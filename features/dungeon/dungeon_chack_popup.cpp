#include "ui/popup_records.h"
#include "ui/window.h"

namespace {
// Asks a question that has three answers. It is opened with a Common::DungeonPopupData. At present, nothing opens it.
class DungeonChackPopup : public INGUIWin {
    Ref<Label> TitleTxt = at("PopupBg/Title/Title_text");
    Ref<Label> InfoTxt = at("PopupBg/Type_0/Boby_text");

    void Open(const Value& data) override { DungeonChackInfo(data.get<Common::DungeonPopupData>()); }

    void DungeonChackInfo(const Common::DungeonPopupData& question) {
        TitleTxt->text(question.TitleTxt);
        InfoTxt->text(question.InfoTxt);
        setButton("PopupBg/NoBtn", question.LeftBtTxt, question.LeftButton);
        setButton("PopupBg/CancelBtn", question.CenterTxt, question.CenterButton);
        setButton("PopupBg/OkBtn", question.RightBtTxt, question.RightButton);
    }

    void setButton(const std::string& button, const std::string& text, OnClick answer) {
        at(button)->onClick(std::move(answer));
        Ref<Label>(at(button + "/Label"))->text(text);
    }
};

const WindowClass<DungeonChackPopup> known{"DungeonChackPopup"};
}
