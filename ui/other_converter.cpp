#include "ui/other_converter.h"

#include <fmt/core.h>

#include "app/news.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "engine/log.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "ui/popup_manager.h"

namespace {
// A duration split into units. If it is negative, all parts are.
struct TimeParts {
    std::int64_t days, hours, minutes, seconds;

    explicit TimeParts(std::int64_t total)
        : days(total / 86400), hours(total / 3600 % 24), minutes(total / 60 % 60), seconds(total % 60) {}
    explicit TimeParts(DateTime::Ticks span)
        : TimeParts(std::chrono::duration_cast<std::chrono::seconds>(span).count()) {}
};

std::string unit(std::int64_t count, std::int32_t textId) { return std::to_string(count) + GetString(textId); }

std::string nameOf(Common::eEffectState state) {
    const auto number = static_cast<std::size_t>(state);
    const auto& names = enumNames<Common::eEffectState>;
    const auto name = number < names.size() ? names[number] : "";
    return name.empty() ? std::to_string(static_cast<int>(state)) : std::string(name);
}

std::string colourCode(const std::array<const char*, 7>& colours, std::int64_t rank) {
    return fmt::format("[{}]", rank >= 1 && rank <= 7 ? colours[rank - 1] : "ffffff");
}

// Returns the time until the next key, and updates `keys`. One key is restored per period, the last one at `fullAt`.
std::string keyTimerText(std::int32_t& keys, std::int32_t maxKeys, DateTime fullAt, const NumberText& period) {
    if (fullAt <= serverNow()) {
        keys = std::max(keys, maxKeys);
        return keys == maxKeys ? "MAX" : fmt::format("+{}", keys - maxKeys);
    }
    if (!period()) return "";
    const auto span = fullAt - serverNow();
    const double minutes = std::chrono::duration<double, std::ratio<60>>(span).count();
    keys = static_cast<std::int32_t>(std::max(0.0, maxKeys - std::ceil(minutes / period())));
    return fmt::format("{:02}:{:02}", static_cast<int>(std::fmod(minutes, period())), TimeParts(span).seconds);
}

// Asking for the timers' texts adds the keys that were restored.
const Listener onKeysCounted{News::keysCounted, [] {
                                 COtherConverter::GetInst().GetKeyTimeText();
                                 COtherConverter::GetInst().GetSiegeKeyTimeText();
                             }};
}

std::string COtherConverter::WaitTimetoString(DateTime end) {
    const TimeParts left(end - serverNow());
    if (left.days >= 1)
        return unit(left.days, 172) + " " + (left.hours ? unit(left.hours, 174) : unit(left.minutes, 185));
    if (left.hours >= 1) return unit(left.hours, 174) + " " + unit(left.minutes, 185);
    if (left.minutes >= 1) return unit(left.minutes, 185) + " " + unit(left.seconds, 186);
    return unit(left.seconds, 186);
}

std::string COtherConverter::WaitTimetoString2(DateTime end) {
    const TimeParts left(end - serverNow());
    if (left.days >= 1) return unit(left.days, 172);
    if (left.hours >= 1) return unit(left.hours, 174);
    return left.minutes >= 1 ? unit(left.minutes, 185) : unit(left.seconds, 186);
}

std::string COtherConverter::WaitTimetoString3(DateTime end) {
    const TimeParts left(end - serverNow());
    return unit(left.days, 172) + " " + unit(left.hours, 174) + " " + unit(left.minutes, 185);
}

std::string COtherConverter::PackTimetoString(DateTime end) {
    const TimeParts left(std::max(end, serverNow()) - serverNow());
    return fmt::format("{:02}:{:02}:{:02}", left.days, left.hours, !left.minutes && left.seconds ? 1 : left.minutes);
}

std::string COtherConverter::ProtectTimetoString(DateTime end) {
    const TimeParts left(std::max(end, serverNow()) - serverNow());
    return fmt::format("{:02}:{:02}:{:02}", left.days * 24 + left.hours, left.minutes, left.seconds);
}

std::string COtherConverter::H_M_TimetoString(DateTime end) {
    const TimeParts left(end - serverNow());
    return fmt::format("{:02}:{:02}", left.hours, left.minutes);
}

std::string COtherConverter::WarTimetoString(DateTime end) {
    const TimeParts left(end - serverNow());
    return fmt::format("{:02}:{:02}", left.minutes, left.seconds);
}

std::string COtherConverter::AttTimetoString(DateTime moment) {
    const TimeParts ago(serverNow() - moment);
    if (ago.days >= 1) return unit(ago.days, 172) + " " + unit(ago.hours, 173);
    if (ago.hours >= 1) return unit(ago.hours, 174) + " " + unit(ago.minutes, 175);
    return ago.minutes <= 1 ? GetString(176) : unit(ago.minutes, 175);
}

std::string COtherConverter::TimeSelectSecString(std::int32_t seconds) {
    const TimeParts span(seconds);
    return fmt::format("{:02}:{:02}:{:02}", span.hours, span.minutes, span.seconds);
}

std::string COtherConverter::GetPasSkillInfo(std::uint32_t code) {
    using std::to_string;
    const auto skill = tables().GetPasSkillData(code);
    if (!skill) return "";
    return filled(skill->SkillInfo.localized(), {
                                                    {"<t>", to_string(skill->BuffTime)},
                                                    {"<t2>", to_string(skill->BuffTime2)},
                                                    {"<p>", PercentToString(skill->InvokePercent)},
                                                    {"<p2>", PercentToString(skill->InvokePercent2)},
                                                    {"<a>", PercentToString(skill->ActivationNumber)},
                                                    {"<a2>", PercentToString(skill->ActivationNumber2)},
                                                    {"<v3>", to_string(skill->BuffValue)},
                                                    {"<v4>", to_string(skill->BuffValue2)},
                                                    {"<v1>", PercentToString(skill->BuffValue)},
                                                    {"<v2>", PercentToString(skill->BuffValue2)},
                                                });
}

std::string COtherConverter::GetActSkillInfo(std::uint32_t code, std::uint32_t rank) {
    using std::to_string;
    const auto skill = tables().GetActSkillData(code);
    const auto numbers = skill ? tables().GetAcRankData(skill->SkillIndex, rank) : nullptr;
    if (!numbers) return "";
    constexpr int readyEvery = 95754;
    const auto turns = skill->SkillCooldownTime;
    std::string info(skill->SkillInfo.localized());
    if (turns > 1) info += filled(GetString(readyEvery), "<v>", turns);
    return filled(info, {
                            {"<b>", to_string(numbers->BaseEffect)},
                            {"<s1>", nameOf(numbers->EffectState1)},
                            {"<m1>", CoefficientToString(numbers->Coefficient1)},
                            {"<s2>", nameOf(numbers->EffectState2)},
                            {"<m2>", CoefficientToString(numbers->Coefficient2)},
                            {"<t>", to_string(numbers->TotalBuffTime)},
                            {"<p>", PercentToString(numbers->BuffPercent1)},
                            {"<v1>", to_string(numbers->BuffValue1)},
                            {"<v1_2>", to_string(numbers->BuffValue1_2)},
                            {"<v2>", to_string(numbers->BuffValue2)},
                            {"<v2_2>", to_string(numbers->BuffValue2_2)},
                            {"<vd1>", PercentToString(numbers->BuffValue1)},
                            {"<vd1_2>", PercentToString(numbers->BuffValue1_2)},
                            {"<vd2>", PercentToString(numbers->BuffValue2)},
                            {"<vd2_2>", PercentToString(numbers->BuffValue2_2)},
                        });
}

std::string COtherConverter::GetFormationName(eMercenaryType type) {
    const bool named = type >= eMercenaryType::Dealer && type <= eMercenaryType::Balance;
    return named ? GetString(338 + static_cast<int>(type)) : "";
}

std::string COtherConverter::GetItemOptionName(Common::eItemStat stat) {
    static constexpr int names[] = {122, 123, 124, 125, 126, 127, 128, 129, 130, 131,  132,  133,  134,  135,
                                    136, 137, 138, 139, 141, 140, 93,  94,  95,  4071, 4072, 4073, 4074, 4075};
    const auto index = static_cast<std::size_t>(stat);
    return GetString(index < std::size(names) ? names[index] : 142);
}

std::string COtherConverter::GetNameColor(std::int64_t rank) {
    return colourCode({"cddbff", "7cfcfa", "67ff80", "917b00", "f56200", "e71600", "d64def"}, rank);
}

bool COtherConverter::CheckBannedWord(std::string_view text) {
    return !tables().MemBannedWord.first([&](auto& row) { return text.find(row.Word) != text.npos; });
}

std::int32_t COtherConverter::GetStringByteSize(std::string_view text) {
    std::int32_t size = 0;
    for (const unsigned char byte : text)  // the first byte of a character determines its length
        size += byte < 0x80 ? 1 : byte < 0xC0 ? 0 : byte < 0xF0 ? 2 : 4;
    return size;
}

std::string COtherConverter::GetKeyTimeText() {
    const auto maxKeys = tables().GetVipOtherData(Common::eVipContents::eKeyMax);
    return maxKeys ? keyTimerText(player().KeyValue, maxKeys->Value, player().KeyMaxTime, MemKeyTime) : "MAX";
}

std::string COtherConverter::GetSiegeKeyTimeText() {
    const auto maxKeys = SiegeKeyMaxValue();
    if (!maxKeys) return "";
    if (player().SiegeKeyMaxTime <= serverNow() && player().SiegeKeyValue < maxKeys)
        Log::note("the siege keys should be full by now, but the server hasn't sent them");
    return keyTimerText(player().SiegeKeyValue, maxKeys, player().SiegeKeyMaxTime, MemSiegeKeyTime);
}

// Not called by the game

std::int32_t COtherConverter::FindNeedCashMoney(DateTime end) {
    const double square = 2 * std::chrono::duration<double>(end - serverNow()).count() + 55671;
    return square < 0 ? 0 : static_cast<std::int32_t>(std::nearbyint(std::sqrt(square) - 235));
}

std::string COtherConverter::TimeSelectString(std::int32_t minutes) {
    if (minutes < 60) return minutes ? unit(minutes, 726) : GetString(725);
    return unit(minutes / 60, 727) + (minutes % 60 ? " " + unit(minutes % 60, 726) : "");
}

std::string COtherConverter::TimeSelectString(std::int64_t seconds) {
    const TimeParts span(seconds);
    return (span.days ? unit(span.days, 183) + " " : "") + (span.hours ? unit(span.hours, 184) + " " : "") +
           (span.minutes ? unit(span.minutes, 185) : "");
}

std::string COtherConverter::GetTitleColor(std::int64_t rank) {
    return colourCode({"7d859b", "33b8b6", "23b43a", "70a702", "c66407", "ae101c", "9f1fbc"}, rank);
}

static bool canPay(Common::eRareItemType kind) {
    const auto recipe = tables().GetItemMake(kind);
    return recipe && player().Gold >= recipe->MakeGold &&
           ownItems().GetStoneItemCount(recipe->MaterialGrade3) >= recipe->MaterialValue3;
}

bool COtherConverter::SkillBookMakeChack(Common::eRareItemType kind) {
    const auto grade = static_cast<std::uint32_t>(kind) - 1;
    for (int type = 0; type < static_cast<int>(Common::eSkillType::eMax); ++type)
        if (ownItems().GetRankItemTypePK(grade, Common::eSkillType(type)).size() > 1) return canPay(kind);
    return false;
}

bool COtherConverter::ItemMakeChack(Common::eRareItemType kind) {
    return ownItems().GetRankItemPK(6, Common::eItemType(kind)).size() > 1 && canPay(kind);
}

void COtherConverter::QuestNaviFailPopup() { CPopupManager::GetInst().ClosePopup(); }
