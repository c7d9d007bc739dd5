#include "features/quest/portrait.h"

#include "app/asset_bundle.h"
#include "data/tables.h"

void Portrait::set(std::string_view name, Side side) {
    clear();
    const auto* row = tables().MemNpcTalkData.find(name);
    const auto* figure = row ? CLoadAssetBundle::GetInstance().LoadEffect(std::string(name)) : nullptr;
    if (!figure) return;
    MemCreateAsset.emplace(name);

    const bool right = side == Side::right;
    auto& holder = fade()->object();
    auto& made = figure->copy(holder);
    MemNpcObj = &made;
    made.layer(holder.layer());
    made.place(row->PosR);
    made.scale(right ? row->SizeEnd : row->SizeStart);
    if (right) made.turn(glm::angleAxis(glm::radians(180.f), vec3(0, 1, 0)));
    slide()->from = row->PosL;
    if (right) slide()->from.x *= -1;
}

void Portrait::slideIn() {
    slide()->forward();
    fade()->forward();
}
void Portrait::slideOut() {
    slide()->back();
    fade()->back();
}

void Portrait::clear() {
    if (MemNpcObj) MemNpcObj->destroy();
    slide()->rewind();
    fade()->rewind();
}

void Portrait::release() {
    if (MemNpcObj) MemNpcObj->destroy();
    for (auto& name : std::exchange(MemCreateAsset, {})) CLoadAssetBundle::GetInstance().DestroyAsset(name);
}
