#pragma once
#include <optional>

#include "engine/object.h"
#include "engine/singleton.h"
#include "player/all_result_data.h"
#include "ui/reward.h"

struct CItem;

namespace Common {
enum class ePopupOpenType {
    OpenText,
    OpenImg,              // with a picture and a level
    OpenImgCost,          // with a fixed price panel
    OpenUpgradeError,     // a fixed text
    OpenRandomLevelup,    // a fixed question
    OpenAllReciveResult,  // everything that was received at once
    OpenItemGet,          // an item
    OpenColorBtn,         // a text and two buttons of different colours
    OpenQuest,            // a text without a cancel button
    OpenQuestFlare        // the same with a fanfare
};
enum class ePopupBtnType {
    Type_Ok,
    Type_OkCancle,
    Type_OKGoInvenSoldier,  // the second button leads to the soldiers
    Type_OKGoInvenItem,     // the second button leads to the items
    Type_OKGoMail,          // the second button is "Mail"; the cancel handler has to open the mail box
    Type_TopBottom          // like Type_OkCancle, but without a handler the second button does nothing
};
}

// A message to the player. The default button texts are "OK" and "Cancel". A button without a handler closes the popup;
// a handler has to do that itself.
struct CPopupData {
    // Determines what may replace the popup, and what the back key does.
    enum class Purpose {
        notice,
        error,
        reconnect,  // offers to connect again
        logout,     // leads back to the title; the back key means OK
        quit,       // asks whether to quit or to log out; the back key means no
        end         // the player can only go on through this popup
    };

    Purpose purpose = Purpose::notice;
    Common::ePopupOpenType MemOpenType = Common::ePopupOpenType::OpenText;
    Common::ePopupBtnType MemBtnType = Common::ePopupBtnType::Type_OkCancle;
    std::string MemTitle = {}, MemBody = {}, MemOktext = {}, MemCancletext = {};
    OnClick MemOkdelegate = {}, MemCancledelegate = {};
    // For the X. By default, the X closes the popup; in a text with a button to the inventory, it calls
    // MemCancledelegate.
    OnClick MemClosedelegate = {};
    bool MemCloseX = false;  // true: there is no X
    int MemImgnum = 0, MemLevel = 0;
    std::optional<CAllResultData> MemResultData = {};
    std::shared_ptr<const CItem> MemItemData = {};
    std::vector<Reward> rewards = {};  // cards above the text
};

// The popup for messages. It shows one at a time:
// - An error waits until no other popup is open. Only the newest error waits.
// - A popup for reconnect, logout, quit or end can only be replaced by a newer `end`.
// - A notice or an error can be replaced by anything else, except that a new notice is refused until the player has
// seen the current popup.
class CPopupManager : public CSingleton<CPopupManager> {
public:
    bool OpenPopup(CPopupData popup);  // returns false if the popup is refused
    void ClosePopup();

    // The popup that is open or about to open; null if there is none.
    const CPopupData* popup() const { return current ? &*current : nullptr; }

    // For the popup's window and the window manager
    void Update();
    const CPopupData* show();  // called when the popup becomes visible
    void closed();
    void sceneLeft();

private:
    std::optional<CPopupData> current, waiting;
    bool openRequested = false;
    bool seen = false;
};
extern template class CSingleton<CPopupManager>;
