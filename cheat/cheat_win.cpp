#include "cheat/cheat_win.h"

#include "app/frame_manager.h"
#include "features/dungeon/loading.h"

void CCheatWin::Init(Object& panel) {
    put(&panel);
    MemButtons.clear();
    for (auto& button : at("TestButton")->children()) {
        const auto which = static_cast<eCheatType>(MemButtons.size());
        MemButtons.emplace_back(button.get());
        button->onClick([this, which] { CheatDelgte(which); });
    }
}

void CCheatWin::Open() {
    static constexpr std::pair<eCheatType, const char*> names[] = {
        {One, "첫번째"},
        {AddSoldier, "동료 추가(풋내기 아바)"},
        {AddSoldier_matrial_attack, "동료 추가(영혼 4단계 오딘)"},
        {AddSoldier_matrial_defense, "동료 추가(영혼 4단계 토르)"},
        {AddSoldier_matrial_balence, "동료 추가(영혼 4단계 티르)"},
        {AddSoldier_matrial_support, "동료 추가(영혼 4단계 로키)"},
        {AddSoldier_code, "동료 추가(코드 입력 필수)"},
        {AddSoldier_code2, "동료 추가(능력 마스터, 코드 입력 필수)"},
        {UpGold_100000, "돈 100,000 추가"},
        {UpCash_100, "캐시 100 추가"},
        {AddKey, "왼쪽인풋 값만큼 키추가"},
        {AddHonorMail, "명예10 메일추가"},
        {AddCashMail, "캐시메일추가"},
        {AddGoldMail, "골드메일추가"},
        {AddKeyMail, "열쇠메일추가"},
        {AddSkillBookMail, "스킬북메일추가"},
        {AddSoldierMail, "소환석메일추가"}};
    show();
    MemInputOne->value("input 1");
    MemInputTwo->value("input 2");
    for (auto& [index, text] : names) SetButtonText(index, text);
}

void CCheatWin::SetButtonText(eCheatType index, const std::string& text) {
    if (std::cmp_less(static_cast<int>(index), MemButtons.size())) MemButtons[index]->find<Label>()->text(text);
}

void CCheatWin::CheatDelgte(eCheatType which) {
    if (which == Two)
        frames().ChangeSceneClass<CFrameLoad_Battle>(Common::eSceneID::Frame_Load, false,
                                                     Common::eSceneEffectType::FideInOut, 0.1f, 0);
    MemInputOne->value({});
    MemInputTwo->value({});
}
