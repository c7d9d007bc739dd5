#pragma once
#include "engine/widgets.h"

// Shows one of several pictures by its number: a tab, a switch, a mark. In a layout the pictures follow its name,
//   Tab  button picture 120x44  +UIImagesIcon=tab_chosen,tab
// and a last word "cycles" makes each tap show the next one.
class UIImagesIcon : public Component {
public:
    Ref<Picture> target;  // unless told: the first one on its object or below it
    std::vector<std::string> Sprites;
    bool m_DoClickSelf = true;
    int MemSpriteNum = 0;  // how many of them taps go through

    int sellectIconNum() const { return MemSellectNum; }
    void sellectIconNum(int number);  // one without a picture leaves the picture as it is
    void SetToggle(bool on);          // picture 1 or 0; taps go on from there
    void UpdateImage();

    bool isEnabled() const;  // takes touches
    void isEnabled(bool on);

    bool configure(const std::vector<std::string>& facts) override;

protected:
    void awake() override { answers("OnClick", &UIImagesIcon::next); }
    void wasShown() override { UpdateImage(); }
    std::unique_ptr<Component> clone() const override;

private:
    void next();

    int MemSellectNum = 0;
    int MemIndex = 0;  // where the taps have got to
};
