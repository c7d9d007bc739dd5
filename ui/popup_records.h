#pragma once
#include <array>

#include "engine/object.h"

// What popups are opened with.
namespace Common {
// A reward that has gone to the mail box, for "CNGUIGetItemPopup".
struct GoMailRewardData {
    std::string TitleTxt;
    std::int32_t IconNumber = -1;
    std::string ItemName, InfoTxt;
};

// A question with three answers, for "DungeonChackPopup".
struct DungeonPopupData {
    std::string TitleTxt, InfoTxt, LeftBtTxt, CenterTxt, RightBtTxt;
    OnClick LeftButton, CenterButton, RightButton;
};

// For "BaseTypePopup", with two buttons: a text,
struct SkillPopupType0 {
    std::string TitleTxt, InfoTxt, LeftBtTxt, RightBtTxt;
    OnClick LeftButton, RightButton;
};
// a skill,
struct SkillPopupType1 {
    std::string TitleTxt;
    std::int32_t IconNumber = -1;
    std::string LevelText;
    bool SkillBook = false;
    std::int32_t SkillBookType = 0;  // from 1
    std::string InfoTxt, LeftBtTxt, RightBtTxt;
    OnClick LeftButton, RightButton;
};
// a skill and its price.
struct SkillPopupType2 {
    std::string TitleTxt;
    std::int32_t IconNumber = -1;
    std::string LevelText;
    bool SkillBook = false;
    std::int32_t SkillBookType = 0;
    std::int32_t MoneyIconNumber = 0, MoneyTxt = 0;
    std::string InfoTxt, LeftBtTxt, RightBtTxt;
    OnClick LeftButton, RightButton;
};

// For "BaseTypePopup2" and "BaseTypePopup3", with one button: a text,
struct SkillPopupType0Bt1 {
    std::string TitleTxt, InfoTxt, OKButtonBtTxt;
    OnClick OKButton;
};
// a skill.
struct SkillPopupType1Bt1 {
    std::string TitleTxt;
    std::int32_t IconNumber = -1;
    std::string LevelText;
    bool SkillBook = false;
    std::int32_t SkillBookType = 0;
    std::string InfoTxt, OKButtonBtTxt;
    OnClick OKButton;
};
}

// Up to four lines of a result, each with its picture.
struct CResultData {
    std::array<std::int32_t, 4> MemIconNum{-1, -1, -1, -1};
    std::array<std::string, 4> MemText;
};
