#include "app/asset_bundle.h"
#include "data/tables.h"
#include "ui/window.h"

namespace {
// Explains a feature. It is opened with the topic: `OpenWindow("CGUIHelp", Common::eHelpTextType::ePanther)`.
class CGUIHelp : public INGUIWin {
    Ref<Label> MemTitleText = at("Body/Title/Name_Text");
    Ref<ScrollView> MemScroll = at("Body/InfoList/ScrollView");
    Ref<Label> MemText = at("Body/InfoList/ScrollView/InfoSet/Label");

    void Init() override { closeOn(at("Body/Btn_Close")); }

    void Open(const Value& topic) override {
        const auto* help = tables().GetHelpData(topic.get(Common::eHelpTextType::eMax));
        const auto text = help ? CStringManager::GetInst().withTimeZone(help->Text.now()) : "";
        MemText->text(text);
        if (text.empty()) return;
        MemTitleText->text(help->Title.now());
        MemTitleText->letters(help->TitleSize.now());

        // From the top of the view; what is longer than the view can be scrolled.
        const float width = MemText->size().x;
        MemText->size(width, 0);
        const float height = std::ceil(MemText->printed().y);
        MemText->size(width, height);
        MemText->object().place(0, (MemScroll->size().y - height) / 2);
        MemScroll->extent(height);
        MemScroll->toStart();
    }

    // It is seldom needed, so nothing of it is kept: the next opening builds it again.
    void Close() override {
        MemWin->destroy();
        CLoadAssetBundle::GetInstance().DestroyAsset(MemPrefabName);
    }
};
const WindowClass<CGUIHelp> known{"CGUIHelp"};
}
