#include "app/asset_bundle.h"
#include "data/tables.h"
#include "ui/window.h"

namespace {
// Explains a feature. The topic is passed on opening: `OpenWindow("CGUIHelp", Common::eHelpTextType::ePanther)`.
class CGUIHelp : public INGUIWin {
    Ref<Object> MemBody = at("Body"), MemTitle = at("Body/Title"), MemCloseBtn = at("Body/Btn_Close");
    Ref<Object> MemList = at("Body/InfoList");
    Ref<Label> MemTitleText = at("Body/Title/Name_Text");
    Ref<ScrollView> MemScroll = at("Body/InfoList/ScrollView");
    Ref<Label> MemText = at("Body/InfoList/ScrollView/InfoSet/Label");

    void Init() override { closeOn(MemCloseBtn); }

    void Open(const Value& topic) override {
        const auto kind = topic.get(Common::eHelpTextType::eMax);
        const auto text = CStringManager::GetInst().withTimeZone(tables().GetHelpText(kind));
        MemText->text(text);
        if (text.empty()) return;
        const auto& help = *tables().GetHelpData(kind);
        MemTitleText->text(help.Title.localized());
        MemTitleText->fontSize(help.TitleSize.localized());

        const float width = MemText->size().x;
        MemText->size(width, 0);
        const float height = std::ceil(MemText->textSize().y);
        MemText->size(width, height);
        resize(std::clamp(height + 40, 140.f, 450.f));
        MemText->object().place(0, std::min(0.f, (MemScroll->size().y - height) / 2));
        MemScroll->extent(height);
        MemScroll->toStart();
    }

    // The window is as high as its text. Longer texts can be scrolled.
    void resize(float viewHeight) {
        const float halfHeight = (viewHeight + 130) / 2;
        MemBody->size(MemBody->size().x, 2 * halfHeight);
        MemTitle->place(0, halfHeight);
        MemCloseBtn->place(MemCloseBtn->place().x, halfHeight - 44);
        MemList->size(MemList->size().x, viewHeight + 16);
        MemScroll->size(MemScroll->size().x, viewHeight);
    }

    // This window is rarely used, so it is destroyed on closing and rebuilt when it is opened again.
    void Close() override {
        MemWin->destroy();
        CLoadAssetBundle::GetInstance().DestroyAsset(MemPrefabName);
    }
};
const WindowClass<CGUIHelp> known{"CGUIHelp"};
}
