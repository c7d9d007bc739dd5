#pragma once
#include "engine/widgets.h"

// Shows one of several pictures by its number: a tab, a switch, a mark. In a layout, its name is followed by the
// pictures:
//   Tab  button picture 120x44  +UIImagesIcon=tab_chosen,tab
// A final word "cycles" makes each tap show the next picture.
class UIImagesIcon : public Component {
public:
    Ref<Picture> target;  // default: the first picture on its object or below it
    std::vector<std::string> Sprites;
    bool m_DoClickSelf = true;  // each tap shows the next picture
    int MemSpriteNum = 0;       // number of pictures that taps cycle through

    int sellectIconNum() const { return MemSellectNum; }
    void sellectIconNum(int number);  // a number without a picture leaves the picture unchanged
    void UpdateImage();

    bool configure(const std::vector<std::string>& facts) override;

    // Not called by the game:
    void SetToggle(bool on);  // shows picture 1 or 0; taps continue from there
    bool isEnabled() const;   // whether it receives touches
    void isEnabled(bool on);

protected:
    void awake() override { answers("OnClick", &UIImagesIcon::next); }
    void wasShown() override { UpdateImage(); }
    std::unique_ptr<Component> clone() const override;

private:
    void next();

    int MemSellectNum = 0;
    int MemIndex = 0;  // the picture that taps have reached
};
