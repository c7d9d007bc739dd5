#include "app/asset_bundle.h"
#include "net/notice.h"
#include "ui/window_manager.h"

using Common::eStringType;

namespace {
// Lets the player choose the language of the texts. The choice lasts until the game is closed.
class NGUILanguageSelect : public INGUIWin {
    static constexpr eStringType offered[] = {eStringType::ko, eStringType::ja};  // the ko texts are in English

    eStringType m_SelectedLangauge = eStringType::ja;
    bool MemUpdateLangauge = false;  // the choice is confirmed; the next Update() loads the texts

    Ref<Object> toggle(eStringType language, const char* part = "") const {
        return at(fmt::format("Body/Grid/{}_Language/Toggle{}", static_cast<int>(language), part));
    }

    void Init() override {
        for (auto language : offered) toggle(language)->onClick([this, language] { LanguageSelect(language); });
        at("Body/Button_ok")->onClick([this] { MemUpdateLangauge = true; });
        at("Body/Btn_X")->onClick([this] {
            if (!MemUpdateLangauge) windows().ClouseWindow(MemClassName);
        });
    }

    // All other languages show the English texts too.
    void Open() override {
        MemUpdateLangauge = false;
        const bool japanese = CStringManager::GetInst().GetLanguageSet() == eStringType::ja;
        LanguageSelect(japanese ? eStringType::ja : eStringType::ko);
    }

    void LanguageSelect(eStringType marked) {
        if (MemUpdateLangauge) return;
        m_SelectedLangauge = marked;
        for (auto language : offered) {
            toggle(language, "/Check")->show(language == marked);
            Ref<Picture>(toggle(language))->name(language == marked ? "choice_chosen" : "choice");
            Ref<Label>(toggle(language, "/Label"))->tint(Colour::hex(language == marked ? 0xB5FF61 : 0xA19B97));
        }
    }

    void Update() override {
        if (!MemUpdateLangauge) return;
        if (!CLoadAssetbundle_Global::Select(m_SelectedLangauge)) {
            notice(1843, 96502, 1844);  // loading has failed, and the language stays as it was
            return Open();
        }
        MemUpdateLangauge = false;
        windows().ClouseWindow(MemClassName);
    }
};
const WindowClass<NGUILanguageSelect> known{"NGUILanguageSelect"};
}
