#pragma once
#include "data/screens.h"
#include "data/store.h"

// A window that a scene creates.
struct UIXLSList {
    Common::eSceneID Scene{};
    std::string_view ClassName;
    std::string_view AssetName;  // the layout
    std::int32_t CamPos = 0;     // number of the UI camera that draws it
    Common::eSide GridSide{};
    Common::eWinType WinType{};
    bool bUpdate = false;
};
void columns(Columns& c, const UIXLSList& r);

// The text of a fixed label of a window.
struct UIXLSLableString {
    std::string_view ClassName;
    std::string_view UIPath;
    std::int32_t Index = 0;  // text id
};
void columns(Columns& c, const UIXLSLableString& r);

// The message that is shown when the server refuses a request.
struct CErrorCodeStringData {
    std::int32_t Code = 0;
    Localized<std::string_view> Text;
};
void columns(Columns& c, const CErrorCodeStringData& r);

struct WindowTables {
    WindowTables();
    Groups<&UIXLSList::Scene> MemUIXLSList;
    Groups<&UIXLSLableString::ClassName> MemUIXLSLableStr;
    FirstRow<&CErrorCodeStringData::Code> MemServerErrorData;
};
