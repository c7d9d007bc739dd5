#pragma once
#include "engine/widgets.h"

struct CAllResultData;

// The icon, name and amount of something that the player can gain, whichever table it comes from. An unknown code gives
// an empty reward, which clears its slot.
//   Reward::mail(day.MailRewardCode).showIn(row.icon, row.name);
struct Reward {
    int icon = -1;
    std::string name = {};  // in the player's language; for a mail reward, it includes the amount
    int amount = 0;
    unsigned grade = 0;  // stars of a soldier or an item

    static Reward soldier(std::uint32_t code);
    static Reward item(std::uint32_t code, int count = 1);
    static Reward mail(std::uint32_t code);     // the rewards of quests, events and attendance
    static Reward star(std::uint32_t goal);     // for a goal that is reached with a number of stars
    static Reward dungeon(std::int32_t index);  // what can be found in a stage
    static Reward bought(std::uint32_t storeIndex);
    static std::vector<Reward> all(const CAllResultData& result);

    explicit operator bool() const { return icon >= 0; }

    // Shows the reward in a slot's widgets. The amount reads "x1,200". Missing labels are skipped.
    void showIn(const Ref<Picture>& iconSlot, const Ref<Label>& nameSlot = {}, const Ref<Label>& amountSlot = {}) const;
};
