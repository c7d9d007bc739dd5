#include "features/lobby/main_buff.h"

#include "data/string_manager.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "features/guild/guild_manager.h"
#include "player/player_manager.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

using std::chrono::days, std::chrono::duration_cast;

namespace {
constexpr int passIcon = 25, guildIcon = 175;
constexpr int passName = 1616, passInfo = 1614, guildName = 2777, timeLeft = 1629;

const COtherEventData* rowOf(const CEventData& event) {
    return tables().GetOtherEventData(static_cast<int>(event.Type));
}
auto passDays() { return duration_cast<days>(player().MonthPaymentDay - serverNow()).count(); }

// The time until `end`, in its two largest units. Seconds are only shown in the last hour.
std::string spanText(DateTime end) {
    if (end <= serverNow()) return "";
    const auto all = duration_cast<std::chrono::seconds>(end - serverNow()).count();
    const auto part = [](auto count, int unit) { return std::to_string(count) + GetString(unit); };
    const auto d = all / 86400, h = all / 3600 % 24, m = all / 60 % 60;
    const auto someMinutes = m ? part(m, 621) : "";
    if (d) return part(d, 619) + (h ? part(h, 620) : someMinutes);
    return h ? part(h, 620) + someMinutes : part(m, 621) + part(all % 60, 622);
}

std::string guildSkills() {
    std::string lines;
    const auto slots = CGuildManager::GetInst().GetGuildSkillIndexs();
    for (auto& index : slots) {
        const auto* skill = index ? tables().GetGuildSkillData(index) : nullptr;
        if (!skill || !tables().GetPasSkillData(skill->Code)) continue;
        lines += COtherConverter::GetPasSkillInfo(skill->Code) + (&index == &slots.back() ? "" : "\n");
    }
    return lines;
}
}

std::string eventInfo(const CEventData& event) {
    const auto* row = rowOf(event);
    const bool isDiscount =
        event.Type == EVENT_TYPE::ENCHANT_SOLDIER_GOLD || event.Type == EVENT_TYPE::ENCHANT_ITEM_GOLD;
    const float percent = isDiscount ? 100 - event.EventValue * 100 : event.EventValue * 100;
    return row ? filled(std::string(row->EventInfo.localized()), "<n>", fmt::format("{:.7g}", percent)) : "";
}

// Makes the bubble as high as its texts need. Its upper edge stays in place.
void CMainBuff::Set::write(std::string_view name, int nameSize, std::string_view info, int infoSize) {
    const auto& texts = CStringManager::GetInst();
    title->text(name);
    title->fontSize(texts.GetStringSize(nameSize));
    text->text(info);
    if (infoSize) text->fontSize(texts.GetStringSize(infoSize));

    const float upper = title->textSize().y, lower = text->textSize().y, height = upper + lower + 30;
    const float x = background->place().x;
    background->size(background->size().x, height);
    background->place(x, -height / 2);
    title->object().place(x, -13 - upper / 2);
    text->object().place(x, -17 - upper - lower / 2);
}

void CMainBuff::Start(Ref<Object> root) {
    put(std::move(root));
    MemVipSet.icon->cell(passIcon);
    MemGuildBuffSet.icon->cell(guildIcon);
    MemVipSet.onClick([this] { touchPass(); });
    MemGuildBuffSet.onClick([this] { touchGuild(); });
    for (int i = 0; i < MemEventSet.size(); ++i) MemEventSet[i].onClick([this, i] { EventTouch(i); });
    MemBlock->onClick([this] { closeAll(); });
    closeAll();
    Chack();
}

void CMainBuff::Chack() {
    MemVipSet.show(passDays() >= 1);
    MemGuildBuffSet.show(CGuildManager::GetInst().GetGuildSkillCnt() >= 1);

    MemNowEventList = events().GetNowEventList();
    std::erase_if(MemNowEventList, [](auto& event) { return !rowOf(event); });  // the tables lack its icon and text
    for (int i = 0; i < MemEventSet.size(); ++i) {
        auto& set = MemEventSet[i];
        const bool active = i < std::ssize(MemNowEventList);
        if (active) set.icon->cell(rowOf(MemNowEventList[i])->IconNum);
        if (!active && set.shown()) closeAll();  // the event has ended, and the events after it have moved up
        set.show(active);
    }
    MemBuffGrid->arrange();
    if (MemEventIndex >= 0) writeEvent();
}

void CMainBuff::touchPass() {
    for (auto& set : MemOwnSet)
        if (set.bubble->shown()) return set.bubble->show(false);
    closeEvent();
    MemVipSet.write(GetString(passName), passName, filled(GetString(passInfo), "<d>", std::to_string(passDays())),
                    passInfo);
    MemVipSet.bubble->show();
    block(true);
}

void CMainBuff::touchGuild() {
    if (MemGuildBuffSet.bubble->shown()) return MemGuildBuffSet.bubble->show(false);
    closeEvent();
    MemGuildBuffSet.write(GetString(guildName), guildName, guildSkills(), 0);
    MemGuildBuffSet.bubble->show();
    block(true);
}

void CMainBuff::EventTouch(int index) {
    const bool wasOpen = index == MemEventIndex;
    closeAll();
    if (wasOpen) return;
    MemEventIndex = index;
    writeEvent();
    MemEventSet[index].bubble->show();
    block(true);
}

void CMainBuff::writeEvent() {
    const auto& event = MemNowEventList[MemEventIndex];
    const auto left = filled(GetString(timeLeft), "<d>", spanText(event.EndTime));
    MemEventSet[MemEventIndex].write(rowOf(event)->EventName.localized(), passName, eventInfo(event) + "\n" + left,
                                     passInfo);
}

void CMainBuff::closeEvent() {
    if (MemEventIndex >= 0) MemEventSet[std::exchange(MemEventIndex, -1)].bubble->show(false);
}

void CMainBuff::closeAll() {
    closeEvent();
    for (auto& set : MemOwnSet) set.bubble->show(false);
    block(false);
}

// While a bubble is open, an entry in the list of open windows keeps the back key from closing the window below.
void CMainBuff::block(bool on) {
    if (on == MemBlock->shown()) return;
    MemBlock->show(on);
    auto& open = windows().MemOpenList;
    if (on)
        open.push_back("MainBuff");
    else
        std::erase(open, "MainBuff");
}
