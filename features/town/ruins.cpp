#include "data/tables.h"
#include "features/guild/requests.h"
#include "features/item/growth/growth_effect.h"
#include "features/town/buildings.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/cards.h"
#include "ui/price.h"

namespace {
// The guild's ruins: a reward for all members, covered by sixteen pieces, which the members dig out one by one.
class CNGUITownGuildPuzzle : public GuildWindow {
    struct Cover : Piece {
        Ref<Object> stone = at("Stone");  // hidden when dug out, while the piece keeps its place
        Ref<Picture> icon = at("Stone/Icon");
    };

    BuildingHead MemHead{at("Body"), Common::eBuildingType::Remains};
    Pieces<Cover, 16> MemRemains{at("Body/Reward/Grid/{}_Remains"), 1};
    Ref<Picture> MemLastPiece = at("Body/Info_2/Remains");
    Ref<Object> MemRolling = at("Body/Info_2/jfx-guild@rolling_plane");
    Ref<Object> MemStopped = at("Body/Info_2/jfx-guild@rolling_plane_stop");
    Ref<Picture> MemReward = at("Body/Reward/Texture_Reward");
    Ref<Label> MemRewardName = at("Body/Reward/Texture_Reward/Label"), prize = at("Body/Reward/Texture_Reward/Prize");
    Ref<Object> MemComplete = at("Body/Reward/jfx-guild@puzzle_item");
    Ref<Object> MemFresh = at("Body/Reward/jfx-guild@crack"), MemFailed = at("Body/Reward/jfx-guild@remains_fail");
    Ref<Object> MemDrawBtn = at("Body/Btn_Donation");
    Price MemCost = at("Body/Btn_Donation/Gallon");
    Ref<Object> MemCover = at("Body/Cover");
    GrowthEffect effect;

    static std::string pictureOf(int piece) { return fmt::format("GuildTown_Remains_Puzzle_{}", piece); }
    static std::int32_t price() { return GuildRules::puzzlePrice(guild().MemMyInfo().draw_count); }
    static bool complete() { return !std::ranges::count(CGuildManager::pieces(guild().MemGuildPuzzle), 0); }

    void Init() override {
        MemHead.Init();
        closeOn(at("Body/Btn_X"));
        MemDrawBtn->onClick(unlessAnimating([] { dig(); }));
        for (int i = 0; i < MemRemains.size(); ++i) MemRemains[i].icon->name(pictureOf(i + 1));
        MemLastPiece->name(pictureOf(0));
    }

    void LanguageSetting() override { Ref<Label>(at("Body/Btn_Donation/Label"))->showText(2024); }

    void Open() override {
        MemHead.show();
        UpdateInfo();
    }

    void Update() override { MemCover->show(GrowthEffect::isRunning()); }
    void Close() override { stop(); }

    void changed(PACKET packet) override {
        const int piece = guild().lastDrawnPiece;
        if (packet == PACKET::C2G_GUILD_PUZZLE_DRAW_ACK && piece >= 1 && piece <= MemRemains.size())
            effect.play(*MemWin, EffectPlay(piece));
        else if (!GrowthEffect::isRunning())
            UpdateInfo();
    }

    void UpdateInfo() {
        const auto found = CGuildManager::pieces(guild().MemGuildPuzzle);
        for (int i = 0; i < MemRemains.size(); ++i) MemRemains[i].stone->show(!found[i]);
        if (const auto* reward = tables().MemGuildPuzzleData.find(guild().MemGuildPuzzle.reward_index)) {
            MemReward->name(reward->Texture);
            MemRewardName->text(reward->Name.localized());
            if (const auto* gift = tables().GetMailRewardData(reward->RewardCode)) prize->text(gift->Text.localized());
        }
        MemComplete->show(complete());
        MemReward->tint({255, 255, 255, static_cast<std::uint8_t>(complete() ? 255 : 204)});

        const bool affordable = player().Gallon >= price();
        if (price())
            MemCost.set(Price::gallons, price(), affordable);
        else
            MemCost.set(Price::gallons, GetString(2034));  // free
        showReady(*MemDrawBtn, !complete() && affordable);
    }

    static void dig() {
        if (complete())
            notice(1843, 2130, 1844);  // all pieces are found; there are new ruins at midnight
        else if (player().Gallon < price())
            notice(1843, 2018, 1844);  // too few gallons
        else
            SendGuildPuzzleSelect();
    }

    // The pieces rush by until one stops. That piece is removed from the picture, unless it was already found.
    Routine EffectPlay(int piece) {
        MemRolling->show();
        MemLastPiece->show(false);
        co_await seconds(2.3f);

        MemRolling->show(false);
        MemStopped->show();
        MemLastPiece->name(pictureOf(piece));
        MemLastPiece->show();
        auto& cover = MemRemains[piece - 1];
        auto& hit = cover.stone->shown() ? MemFresh : MemFailed;
        hit->place(cover.object().place());
        hit->show();
        co_await seconds(0.7f);
        cover.stone->show(false);
        co_await seconds(1.3f);
        stop();
        UpdateInfo();
    }

    void stop() {
        for (auto* shown : {&MemRolling, &MemStopped, &MemFresh, &MemFailed}) (*shown)->show(false);
        MemLastPiece->show();
        effect.end();
    }
};
const WindowClass<CNGUITownGuildPuzzle> ruins{"CNGUITownGuildPuzzle"};
}
