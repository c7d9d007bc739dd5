#include "data/help_tables.h"

HelpTables::HelpTables() = default;

void columns(Columns& c, const CNaviData& r) {
    c("screen", r.Pos);
    c("level", r.Level);
}

bool finishRow(CNaviData& r) { return r.Pos != Common::eNaviPosType::eNone; }

void columns(Columns& c, const CNaviWinData& r) {
    c("window", r.WindowType);
    for (std::size_t i = 0; i < 4; ++i) {
        c("screen" + std::to_string(i + 1), r.PosType[i]);
        c("icon" + std::to_string(i + 1), r.BottonIcon[i]);
    }
    c("title", r.Title);
    for (std::size_t i = 0; i < 4; ++i) {
        c("name" + std::to_string(i + 1), r.BottonTitle, i);
        c("text" + std::to_string(i + 1), r.BottonText, i);
    }
}

bool finishRow(CNaviWinData& r) {
    for (std::size_t language = 0; language < r.Title.size(); ++language)
        for (std::size_t i = 0; i < 4; ++i)
            if (r.BottonTitle[language][i] == "None") r.BottonTitle[language][i] = r.BottonText[language][i] = "";
    return true;
}

void columns(Columns& c, const CNaviIndex& r) {
    c("index", r.Index);
    c("name", r.Name);
}

void columns(Columns& c, const CHelpTextData& r) {
    c("topic", r.Type);
    c("title", r.Title);
    c("titleSize", r.TitleSize);
    c("text", r.Text);
    c("textSize", r.TextSize);
}

void columns(Columns& c, const CBannedWord& r) {
    c("word", r.Word);
    c("instead", r.ChangeWord);
}

bool finishRow(CBannedWord& r) { return !r.Word.empty(); }  // an empty word would match every text

std::string_view HelpTables::GetHelpText(Common::eHelpTextType type) const {
    const auto row = GetHelpData(type);
    return row ? row->Text.localized() : "";
}
