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
    OpenImgCost,          // with the fixed cost panel
    OpenUpgradeError,     // a fixed text
    OpenRandomLevelup,    // a fixed question
    OpenAllReciveResult,  // everything that was got at once
    OpenItemGet,          // one item
    OpenColorBtn,         // a text, with buttons of two colours
    OpenQuest,            // a text that can only be taken note of
    OpenQuestFlare        // the same with a fanfare
};
enum class ePopupBtnType {
    Type_Ok,
    Type_OkCancle,
    Type_OKGoInvenSoldier,  // the second button leads to the soldiers,
    Type_OKGoInvenItem,     // to the items,
    Type_OKGoMail,          // or to the mail box, by the cancel handler
    Type_TopBottom          // the second button runs its handler and nothing else
};
}

// A message to the player. Texts left empty are "OK" and "Cancel". A button without a handler closes the popup; one
// with a handler leaves that to the handler.
struct CPopupData {
    // What may take its place, and what the back key makes of it.
    enum class Purpose {
        notice,
        error,
        reconnect,
        logout,
        quit,  // a question: the back key says no
        end    // there is no way on but the popup's own
    };

    Purpose purpose = Purpose::notice;
    Common::ePopupOpenType MemOpenType = Common::ePopupOpenType::OpenText;
    Common::ePopupBtnType MemBtnType = Common::ePopupBtnType::Type_OkCancle;
    std::string MemTitle = {}, MemBody = {}, MemOktext = {}, MemCancletext = {};
    OnClick MemOkdelegate = {}, MemCancledelegate = {};
    OnClick MemClosedelegate = {};  // of the X, which else cancels
    bool MemCloseX = false;         // without the X
    int MemImgnum = 0, MemLevel = 0;
    std::optional<CAllResultData> MemResultData = {};
    std::shared_ptr<const CItem> MemItemData = {};
    std::vector<Reward> rewards = {};  // cards above the text
};

// The one popup for messages. One shows at a time:
// - an error waits until no other popup is about; only the newest waits
// - reconnect, logout, quit and an end give way to a newer end only
// - anything else takes the place of a notice or an error, but a notice waits for nobody: it is refused as long as the
//   popup before it has not been seen
class CPopupManager : public CSingleton<CPopupManager> {
public:
    bool OpenPopup(CPopupData popup);  // false: refused, and nothing has changed
    void ClosePopup();

    // The one that shows or is about to; null when there is none.
    const CPopupData* popup() const { return current ? &*current : nullptr; }

    // For the popup's window and its manager
    void Update();
    const CPopupData* show();  // the player sees it now
    void closed();
    void sceneLeft();

private:
    std::optional<CPopupData> current, waiting;
    bool asked = false;  // for its window
    bool seen = false;
};
extern template class CSingleton<CPopupManager>;
