#include "data/player_tables.h"

#include "engine/log.h"

PlayerTables::PlayerTables() = default;

void columns(Columns& c, const CPlayerExp& r) {
    c("level", r.Level);
    c("exp", r.Exp);
    c("totalExp", r.TotalExp);
    c("maxKeys", r.MaxKey);
}

void columns(Columns& c, const CContantsLevel& r) {
    c("content", r.Contants);
    c("level", r.UnlockLevel);
}

void columns(Columns& c, const CVipData& r) {
    c("type", r.Type);
    c("vip", r.VipLevel);
    c("value", r.Value);
}

void columns(Columns& c, const CVipExp& r) {
    c("vip", r.Level);
    c("points", r.Point);
}

void columns(Columns& c, const CMailRewardData& r) {
    c("code", r.Code);
    c("type", r.Type);
    c("value", r.TypeValue);
    c("count", r.ItemCount);
    c("purpose", r.PurposeCode);
    c("icon", r.IconNumber);
    c("text", r.Text);
}

void columns(Columns& c, const CMailTitleData& r) {
    c("purpose", r.Code);
    c("text", r.Text);
}

void columns(Columns& c, const LobbyBanner& r) {
    c("banner", r.Index);
    c("web", r.WebLink);
    c("link", r.ContentLink);
}

void columns(Columns& c, const UIXLSLobbyPopupMenu& r) {
    c("type", r.Type);
    c("unused", r.Unused);
    c("name1", r.Name[0]);
    c("icon1", r.Icon[0]);
    c("name2", r.Name[1]);
    c("icon2", r.Icon[1]);
    c("name3", r.Name[2]);
    c("icon3", r.Icon[2]);
}

const char* faultOf(const CVipData& r) {
    if (r.Type < 1 || r.Type > 24) return "the type of a privilege must be between 1 and 24";
    return r.VipLevel < 0 || r.VipLevel > 10 ? "the VIP level must be between 0 and 10" : nullptr;
}
bool finishRow(CVipData& r) { return !faultOf(r); }

std::int32_t PlayerTables::GetPlayerExpData(std::int32_t level) const {
    const auto row = MemPlayerExpData.find(level);
    return row ? row->Exp : 0;
}

std::int32_t PlayerTables::GetTotalLowPlayerExpData(std::int32_t level) const {
    const auto row = MemPlayerExpData.find(level);
    return row ? row->TotalExp : 0;
}

std::optional<CVipData> PlayerTables::GetVipOtherData(Common::eVipContents content, std::int32_t vipLevel) const {
    const auto row = MemVipData.last(
        [&](auto& row) { return row.Type == static_cast<int>(content) + 1 && row.VipLevel == vipLevel; });
    return row ? std::optional(*row) : std::nullopt;
}

CMailTitleData* PlayerTables::GetMailTitleData(std::uint32_t code) const {
    const auto row = MemMailTitle.find(code);
    if (!row) Log::note("the table mailtitledata has no title {}", code);
    return row;
}
