// Jump targets that open the inventory and the windows in which items are improved.
#include "features/item/item_inven_mgr.h"
#include "features/item/upgrade_tabs.h"
#include "player/item_inventory_data_mgr.h"
#include "ui/navi_steps.h"

namespace {
using namespace Navi;
using enum Common::eNaviPosType;
using enum Common::eReturnLobby;

Step inventory(std::uint8_t side) {
    return lobby({closePopup, [=] { CGUIItemInvenMgr::GetInst().InvenOpen(side); }});
}
Step growth(eItemUpgradeTab tab) { return open("NGUIItemUpgrade", tab); }

bool ownsSkillBook() {
    if (ownItems().MySkillBook()) return true;
    showNotice(1578, GetString(1608));
    return false;
}

const Ways known{
    {eInventory_Window, {closeAll, inventory(0), town({returnTo(GoSoldierInven)})}},
    {eInventory_Window_EquipTap, {closeAll, inventory(1), town({returnTo(GoItemInven)})}},
    {eItem_Growth,
     {closeAll, lobby({closePopup, growth(eItemUpgradeTab::Strengthen)}), town({returnTo(GoItemUpgrade)})}},
    {SkillBook_Equip,
     {onlyIf(ownsSkillBook), closeAll, QuestNaviSetting(eQuestNaviType::SkillBookEquip), inventory(2),
      town({returnTo(GoItemInven)}), lobbyOrTown}},
    {SkillBook_Make,
     {QuestNaviSetting(), closeAll, ifSceneHas("NGUIItemUpgrade", {growth(eItemUpgradeTab::CraftSkillBook)})}}};
}
