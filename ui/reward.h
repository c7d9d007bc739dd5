#pragma once
#include "engine/widgets.h"

struct CAllResultData;

// What the player sees of something that can be gained, whichever table it comes from. A code that no table knows gives
// an empty one, which clears its slot.
//   Reward::mail(day.MailRewardCode).showIn(row.icon, row.name);
struct Reward {
    int icon = -1;
    std::string name = {};  // in the player's language; that of a mail reward tells its amount too
    int amount = 0;
    unsigned grade = 0;  // the stars of a soldier or an item

    static Reward soldier(std::uint32_t code);
    static Reward item(std::uint32_t code, int count = 1);
    static Reward mail(std::uint32_t code);  // what quests, events and attendance pay
    static Reward star(std::uint32_t goal);
    static Reward dungeon(std::int32_t index);  // what may be found in a stage
    static Reward bought(std::uint32_t storeIndex);
    static std::vector<Reward> all(const CAllResultData& got);

    explicit operator bool() const { return icon >= 0; }

    // The amount reads "x1,200". Labels that a slot lacks are left out.
    void showIn(const Ref<Picture>& iconSlot, const Ref<Label>& nameSlot = {}, const Ref<Label>& amountSlot = {}) const;
};
