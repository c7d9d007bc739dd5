#pragma once
#include "ui/window.h"

std::string webText(int uid);  // a text from the table for the web service's screens

// A window of the publisher's web service, whose fixed texts are set with webText.
class WebWindow : public INGUIWin {
protected:
    void setTexts(std::initializer_list<std::pair<const char*, int>> pathsAndUids);
};
