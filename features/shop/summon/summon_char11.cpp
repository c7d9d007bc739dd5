#include <algorithm>

#include "data/tables.h"
#include "features/shop/summon/summon_char1.h"
#include "features/soldier/look_at.h"
#include "ui/cards.h"

namespace {
struct RankColours {
    const char *title, *name;
};
RankColours coloursOf(unsigned rank) {
    constexpr RankColours all[] = {{"[759149]", "[ccff7b]"}, {"[439772]", "[70fec0]"}, {"[478693]", "[6be7ff]"},
                                   {"[8f6c47]", "[ffbb72]"}, {"[9c5a4c]", "[ff917a]"}, {"[865997]", "[e090fe]"}};
    return rank >= 1 && rank <= std::size(all) ? all[rank - 1] : RankColours{"", ""};
}

// True while a card is being turned. Until then its clip is "rest".
bool turning(const Animator& animator) { return animator.clip() != "rest" && animator.progress() < 1; }

// One of the three designs of a card.
struct CardLook : Piece {
    Ref<Animator> turn = at(""), deal = at("card");
    Ref<Object> back = at("card"), face = at("Icon"), fx = at("fx"), flash = at("fx/flash");
    Ref<Picture> MemIconTex = at("Icon/Icon"), MemIconTexRef = at("Icon/Icon_rep");
    Ref<Label> MemIconFName = at("Icon/Name/Label_01"), MemIconLName = at("Icon/Name/Label_02");
    Ref<Label> stars = at("Icon/Stars");

    void layDown(const MercenaryBase& soldier) {
        show();
        back->show();
        flash->show();
        face->show(false);
        fx->show(false);
        MemIconTex->cell(soldier.MemTexture);
        MemIconTexRef->cell(soldier.MemTexture);
        MemIconFName->text(coloursOf(soldier.MemRank).title, soldier.MemTitle.localized());
        MemIconLName->text(coloursOf(soldier.MemRank).name, soldier.MemName.localized());
        stars->text(starsOf(soldier.MemRank));
    }
};

struct DealtCard : Piece {
    enum Kind { normal, rare, super };

    Ref<Animator> skip = at("");
    Ref<Object> MemBtnObj = at("btn"), skipFx = at("skip_fx");
    CardLook looks[3];
    Kind kind = normal;
    std::uint32_t MemCode = 0;  // 0: there is no card in this place

    DealtCard() {
        looks[normal].put(at("normal_card"));
        looks[rare].put(at("rare_card"));
        looks[super].put(at("super_card"));
    }

    CardLook& look() { return looks[kind]; }
    bool moving() { return MemCode && (turning(*skip) || turning(*look().turn)); }
    bool faceDown() { return MemCode && !look().face->shown() && !moving(); }

    void layDown(const MercenaryBase* soldier) {
        show(soldier);
        MemCode = soldier ? soldier->MemCode : 0;
        if (!soldier) return;
        kind = soldier->MemSoldierType == eMercenaryBattleType::eAdventurer ? super
               : soldier->MemRank >= 4                                      ? rare
                                                                            : normal;
        for (auto& one : looks) one.show(false);
        look().layDown(*soldier);
        skipFx->show(false);
    }
};

// Eleven summoned soldiers as cards, which the player turns one by one or all at once.
class CUISummonChar11UI : public SummonResult {
    Pieces<DealtCard, 11> cards{at("Icon_Char_{}"), 1};
    Ref<Object> MemSkip = at("Label_Skip");

    bool MemOpenComplete = false;  // the cards have been dealt
    DealtCard* opening = nullptr;  // the card that is being turned; its soldier is shown afterwards

    void Init() override {
        MemBackground->onClick([this] {
            if (allTurned()) closeWindow();
        });
        MemSkip->onClick([this] { SkipBtn(); });
        for (auto& card : cards) {
            card.MemBtnObj->onClick([this, &card] { OpenBtn(card); });
            for (auto& look : card.looks) look.face->onClick([&card] { LookAt::soldierKind(card.MemCode); });
        }
    }

    void Open(const Value& value) override {
        const auto soldiers = value.get<std::vector<SSoldierData>>();
        opening = nullptr;
        MemOpenComplete = false;
        playMovie("Summon.mp4");
        for (auto& soldier : soldiers) addToInventory(soldier);
        for (int i = 0; i < cards.size(); ++i)
            cards[i].layDown(i < std::ssize(soldiers) ? tables().GetMercenaryData(soldiers[i].soldier_code) : nullptr);
    }

    void updateVisible() override {
        if (opening && !opening->moving()) showSoldier(*std::exchange(opening, nullptr));
        for (auto& card : cards) {
            if (card.MemCode && ended(*card.look().deal)) MemOpenComplete = true;
            card.MemBtnObj->show(MemOpenComplete && (card.faceDown() || card.moving()));
        }
        MemSkip->show(MemOpenComplete && std::ranges::any_of(cards, &DealtCard::faceDown));
        MemInfo->show(allTurned());
    }

    bool mayTurn() const { return MemOpenComplete && !opening; }
    bool allTurned() {
        return !opening && std::ranges::none_of(cards, [](auto& card) { return card.faceDown() || card.moving(); });
    }

    void OpenBtn(DealtCard& card) {
        if (!mayTurn() || !card.faceDown()) return;
        opening = &card;
        card.look().turn->play(card.kind == DealtCard::super ? "open_s" : "open");
    }

    void SkipBtn() {
        if (!mayTurn()) return;
        for (float pace = 1.6f; auto& card : cards) {
            if (!card.faceDown()) continue;
            card.skip->speed(pace *= 0.92f);  // each card is a little slower than the last
            card.skip->play("skip");
        }
    }

    static void showSoldier(DealtCard& card) {
        const auto* name = card.kind == DealtCard::normal ? "CUISummonChar1UI_N" : "CUISummonChar1UI_R";
        if (auto* single = windows().find<CUISummonChar1UI>(name)) single->SetHideObj(card.look().flash);
        windows().OpenWindow(name, card.MemCode);
    }
};
const WindowClass<CUISummonChar11UI> known{"CUISummonChar11UI"};
}
