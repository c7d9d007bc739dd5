#pragma once
#include <string>

#include "engine/widgets.h"

// Not used by the game: the developers' old panel, with rows of named buttons. Only the button `Two` does something.
class CCheatWin : public Piece {
public:
    enum eCheatType {
        One,
        Two,  // starts a battle
        AddGoldMail = 3,
        AddCashMail,
        AddHonorMail,
        AddKeyMail,
        AddSkillBookMail,
        AddSoldierMail,
        AddKey = 30,
        AddSoldier = 45,
        AddSoldier_matrial_attack,
        UpGold_100000,
        AddSoldier_matrial_defense,
        AddSoldier_matrial_balence,
        AddSoldier_matrial_support,
        UpCash_100,
        AddSoldier_code,
        AddSoldier_code2,
        Last = 69
    };

    void Init(Object& panel);
    void Open();
    void Close() { show(false); }
    void SetButtonText(eCheatType index, const std::string& text);

private:
    void CheatDelgte(eCheatType which);

    std::vector<Ref<Object>> MemButtons;
    Ref<TextInput> MemInputOne = at("Input1"), MemInputTwo = at("Input2");
};
