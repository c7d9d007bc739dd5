#include "data/window_tables.h"

WindowTables::WindowTables() = default;

void columns(Columns& c, const UIXLSList& r) {
    c("scene", r.Scene);
    c("class", r.ClassName);
    c("template", r.AssetName);
    c("camera", r.CamPos);
    c("side", r.GridSide);
    c("type", r.WinType);
    c("update", r.bUpdate);
}

void columns(Columns& c, const UIXLSLableString& r) {
    c("class", r.ClassName);
    c("path", r.UIPath);
    c("text", r.Index);
}

void columns(Columns& c, const CErrorCodeStringData& r) {
    c("code", r.Code);
    c("text", r.Text);
}
