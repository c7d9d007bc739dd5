#pragma once
#include <array>

#include "engine/object.h"

// The contents of popups that are opened with a record.
namespace Common {
// A reward that was sent to the mail box, for "CNGUIGetItemPopup".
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

// Not used by the game: the contents of the popups in typed_popups.h.

// A text with two buttons, for "BaseTypePopup".
struct SkillPopupType0 {
    std::string TitleTxt, InfoTxt, LeftBtTxt, RightBtTxt;
    OnClick LeftButton, RightButton;
};
// A skill with two buttons, for "BaseTypePopup".
struct SkillPopupType1 {
    std::string TitleTxt;
    std::int32_t IconNumber = -1;
    std::string LevelText;
    bool SkillBook = false;
    std::int32_t SkillBookType = 0;  // from 1
    std::string InfoTxt, LeftBtTxt, RightBtTxt;
    OnClick LeftButton, RightButton;
};
// A skill and its price with two buttons, for "BaseTypePopup".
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

// A text with one button, for "BaseTypePopup2" and "BaseTypePopup3".
struct SkillPopupType0Bt1 {
    std::string TitleTxt, InfoTxt, OKButtonBtTxt;
    OnClick OKButton;
};
// A skill with one button, for "BaseTypePopup2" and "BaseTypePopup3".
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

// Not used by the game: up to four lines of a result, each with a picture.
struct CResultData {
    std::array<std::int32_t, 4> MemIconNum{-1, -1, -1, -1};
    std::array<std::string, 4> MemText;
};
