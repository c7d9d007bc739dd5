// Compares the columns of all tables with lists typed by hand, since two swapped columns would otherwise go unnoticed.
#include <gtest/gtest.h>

#include "data/effect_data_manager.h"
#include "data/tables.h"

namespace {
struct ExpectedColumn {
    Column column;
    ExpectedColumn times(int count) {
        column.count = count;
        return *this;
    }
    ExpectedColumn since(int version) {
        column.since = version;
        return *this;
    }
    ExpectedColumn until(int version) {
        column.until = version;
        return *this;
    }
    ExpectedColumn perLanguage() {
        column.nextLanguage = 1;
        return *this;
    }
};

ExpectedColumn field(const char* name, Column::Kind kind, const void* record, const void* field) {
    return {{name, kind, static_cast<std::size_t>(static_cast<const char*>(field) - static_cast<const char*>(record))}};
}

ExpectedColumn group(std::initializer_list<ExpectedColumn> lists) {
    Column column{"", Column::group, 0};
    for (auto& list : lists) {
        column.members.push_back(list.column.offset);
        column.memberNames.push_back(list.column.name);
    }
    return {column};
}

// Returns the columns in readable form: "code uint32, rank uint32, ... [title text, name text]".
std::string describe(const std::vector<Column>& columns) {
    static constexpr const char* kinds[] = {"int32", "uint32", "int64", "float", "bool",
                                            "text",  "texts",  "list",  "group"};
    std::string line;
    bool inBlock = false;
    for (auto& column : columns) {
        const bool localized = column.nextLanguage;
        line += line.empty() ? "" : inBlock && !localized ? "], " : ", ";
        if (localized && !inBlock) line += "[";
        inBlock = localized;
        line += column.name;
        if (column.kind == Column::group)
            line += fmt::format("({})", fmt::join(column.memberNames, " "));
        else
            line += fmt::format(" {}", kinds[column.kind]);
        if (column.count > 1) line += fmt::format(" x{}", column.count);
        if (column.since > 0) line += fmt::format(" since {}", column.since);
        if (column.until < INT_MAX) line += fmt::format(" until {}", column.until);
    }
    return inBlock ? line + "]" : line;
}

// Gives the reader's columns the names of the fields that they fill, and compares them with the expected list.
void expect(const std::string& table, std::map<std::string, std::vector<Column>>& unchecked,
            std::initializer_list<ExpectedColumn> list) {
    std::vector<Column> expected;
    std::map<std::size_t, std::string> names;
    for (auto& [column] : list) {
        expected.push_back(column);
        if (column.kind != Column::group) names[column.offset] = column.name;
        for (std::size_t i = 0; i < column.members.size(); ++i) names[column.members[i]] = column.memberNames[i];
    }
    auto read = unchecked[table];
    unchecked.erase(table);
    for (auto& column : read) {
        column.name = column.kind == Column::group ? "" : names[column.offset];
        for (std::size_t i = 0; i < column.members.size(); ++i) column.memberNames[i] = names[column.members[i]];
    }
    EXPECT_EQ(describe(read), describe(expected)) << table;
}
}

#define TABLE(name, Record, ...)                \
    [&] {                                       \
        const Record r{};                       \
        expect(name, unchecked, {__VA_ARGS__}); \
    }()
#define FIELD(kind, name) field(#name, Column::kind, &r, &r.name)
#define I(name) FIELD(int32, name)
#define U(name) FIELD(uint32, name)
#define I64(name) FIELD(int64, name)
#define F(name) FIELD(float32, name)
#define V(name) F(name).times(3)
#define T(name) FIELD(text, name)
#define LIST(name) FIELD(list, name)
#define LT(name) T(name).perLanguage()
#define LI(name) I(name).perLanguage()

#define TALK(k) T(MemTalk[k]).since(4), T(MemVoice[k]).since(4)
#define RANK(k) U(Ranks[k].MemLevel).since(4), U(Ranks[k].MemExp).since(4), U(Ranks[k].MemTotalExp).since(4)
#define RECIPE(k)                                                                              \
    U(Racipe[k].MaterialCode[0]), I(Racipe[k].MaterialValue[0]), U(Racipe[k].MaterialCode[1]), \
        I(Racipe[k].MaterialValue[1]), I(Racipe[k].GoldValue)

TEST(Tables, ColumnsMatchTheExpectedLists) {
    std::map<std::string, std::vector<Column>> unchecked;
    for (auto& table : tables().tables()) unchecked[table.name] = table.store.layout();

    TABLE("PasSkillData", CPasSkillData, U(SkillCode), I(OverlapType), I(Target), I(Target2), I(ActivationCondition),
          I(ActivationCondition2), I(ActivationNumber), I(ActivationNumber2), I(InvokePercent), I(InvokePercent2),
          I(BuffCode), I(BuffCode2), U(BuffTime), U(BuffTime2), I(BuffValue), I(BuffValue2), I(SkillIcon), I(SkillType),
          I(ApplyCnt), I(ApplyCnt2), T(IconEffectName), T(HitEffectName), LT(SkillName), LT(SkillInfo));
    TABLE("ActSkillData", CActSkillData, U(Code), U(SkillIndex), I(Distance), I(SkillEmployCondition),
          I(TargetCondition), I(RangeType), I(SkillCooldownTime), I(AutoCondition), I(AutoCoefficient), I(SkillIcon),
          I(DashSkillFps), T(HitColor), T(Prefab_Name), V(Prefab_Pos), V(Prefab_Scale), LT(SkillName), LT(SkillInfo),
          LT(SkillTalk).since(3), I(Skill_Voidce), I(Talk_Voice));
    TABLE("AcRank", CAcRank, T(SkillName), U(SkillIndex), I(MercenaryRank), I(BaseEffect), I(EffectState1),
          I(Coefficient1), I(EffectState2), I(Coefficient2), U(TotalBuffTime), U(TotalBuffTime2), I(Target1),
          I(Target2), I(BuffValue1), I(BuffValue1_2), I(BuffPercent1), U(BuffBase1), I(BuffValue2), I(BuffValue2_2),
          I(BuffPercent2), U(BuffBase2));
    TABLE("BuffBase", CBuffBase, U(BuffCode), I(BuffType), I(BuffApplication), I(TurnTime), I(ReiterationCheck),
          T(HitColor), T(ContiueColor), T(EffectName), I(EffectType), T(CreatePostion), LT(BuffRealName));
    TABLE("globalskilldata", CGlobalSkillData, U(ID), T(Name), I(Pos), I(Type), U(Code), U(Achievemanet),
          I(UnlockGlod));
    TABLE("globalskilltree", CGlobalSkillTree, U(ID), I(Pos), I(Type), I(PassiveType), I(Tier), LIST(SkillCode),
          I(MaxLevel), LT(Name), LT(Text));
    TABLE("BossCamera", CBossCameraData, I(BossCode), T(Appearance), T(MyLose), T(MyWin), T(TextureName));
    TABLE("BossRage", CBossRageData, I(BossCode), I(Skill1), I(Skill2), I(Skill3), I(Skill4), I(DefenceDown),
          I(BuffCode), I(Turn), I(Value));
    TABLE("sounddata", CSoundData, U(SoundCode), LT(SoundName), F(SoundVolume), U(SoundType));
    TABLE("hitsounddata", CHitSoundData, T(ChrName), U(SkillCode), I(SoundCode));
    TABLE("MissileHitSound", CMissileHitSound, U(Code), U(SoundID), F(Vol));

    TABLE("FriendBase", MercenaryBase, U(MemCode), U(MemRank), U(MemMaxRank), U(MemNextCode), I(MemVariation),
          I(MemType), T(MemTextureName), I(MemTexture), T(MemEName), F(MemInvenScale), F(MemBattleReadyScale),
          F(MemCollectionScale), LIST(MemTarget), U(MemHp), U(MemAttack), U(MemDefence), U(MemQuick), U(MemEvasion),
          U(MemHit), U(MemCountAttack), U(MemCriticalPercent), U(MemCritical), I(MemWeakPercent), I(MemWeakDamage),
          U(MemAttackSpeed), F(MemProtect), I(MemAttackType), I(MemResistance), T(MemPortrait),
          U(MemActiveSkill).times(4), U(MemPassiveSkill), I(MemIsMatetial), T(MemCameraNormal), T(MemCameraCritical),
          I(MemCameraSkill0), I(MemCameraSkill1), I(MemCameraCombo), T(MemCameraName1), T(MemCameraName2),
          T(MemCameraName3), T(MemCameraName4), T(MemCameraName_Normal1), T(MemCameraName_Normal2), T(MemFaceImgName),
          I(MemSoldierType), I(MemEnchantMax), I(MemMaterialValue), I(MemCameraShake), I(MemCameraRotate), F(MemRotY),
          I(MemToolTipType), I(MemBackFrame), I(MemHitCounter).times(6), I(MemTurn_Action), I(MemAttack_Action),
          I(MemSkill0_Action), I(MemSkill1_Action), V(Gacha_Pos), V(Gacha_Rot), V(Gacha_Size), V(Gacha_3D_Pos),
          V(Gacha_3D_Rot), V(Gacha_3D_Size), V(Reward_3D_Pos), V(Reward_3D_Rot), V(Reward_3D_Size), LT(MemTitle),
          LT(MemName), LT(MemStory), I(MemBoardNum), U(MemAwakeMatCode), TALK(0), TALK(1), TALK(2), TALK(3), TALK(4),
          TALK(5), TALK(6), TALK(7), TALK(8), TALK(9), F(MemInvenHeight).since(4), I(MemAurelLight).since(5),
          I(Gacha_Voice), I(Character_Voice), F(Talk_Second).times(10));
    TABLE("friendgraphic", CFriendGraphic, I(Index), V(InvenPos), V(InvenRot), V(InvenSize), V(ShadowPos), V(ShadowRot),
          V(ShadowSize), V(TexPos), V(TexSize), T(LobbyTexName), V(LobbyTexPos), V(LobbyTexRot), V(LobbyTexSize),
          V(ColPos), V(ColRot), V(ColSize), V(ColShadowPos), V(ColShadowRot), V(ColShadowSize), V(ColTexPos),
          V(ColTexSize));
    TABLE("charrotate", CCharRotation, T(Name), F(RotateValue).times(12));

    TABLE("ItemData", CItemData, U(Code), T(TextureName), I(IconNumber), I(Type), U(Grade), U(StatValue1),
          U(StatValue2), U(StatValue3), U(LimitEnchant), I64(MaterialExp), I64(EnchantExp), I(EnchantGold),
          U(UpGradeID), I(UpGradeValue), I(UpGradeGold), I(FixUpGradeId).since(4), I(FixUpGradeGold).since(4),
          I(SellGold), I(TooltipType), LT(Name));
    TABLE("ItemOpData", CItemOpData, U(OptionID), I(Option), I(NinValue), I(MaxValue), I(EnchatPlusValue));
    TABLE("itemmakedata", CItemMakeData, I(MakeType), I(MaterialType1), U(MaterialGrade1), I(MaterialValue1),
          I(MaterialType2), U(MaterialGrade2), I(MaterialValue2), I(MaterialType3), U(MaterialGrade3),
          I(MaterialValue3), I(MakeGold), U(MaterialGrade4), I(MaterialValue4), I(MaterialType4));
    TABLE("itemequipundo", CItemEquipUndoData, I(Grade), I(Cost));

    TABLE("navidata", CNaviData, I(Pos), I(Level));
    TABLE("naviwindata", CNaviWinData, I(WindowType), I(PosType[0]), I(BottonIcon[0]), I(PosType[1]), I(BottonIcon[1]),
          I(PosType[2]), I(BottonIcon[2]), I(PosType[3]), I(BottonIcon[3]), LT(Title), LT(BottonTitle[0][0]),
          LT(BottonText[0][0]), LT(BottonTitle[0][1]), LT(BottonText[0][1]), LT(BottonTitle[0][2]),
          LT(BottonText[0][2]), LT(BottonTitle[0][3]), LT(BottonText[0][3]));
    TABLE("naviindex", CNaviIndex, I(Index), T(Name));
    TABLE("helptext", CHelpTextData, I(Type), LT(Title), LI(TitleSize), LT(Text), LI(TextSize));
    TABLE("bannedword", CBannedWord, T(Word), T(ChangeWord));

    TABLE("StatusGrow", MercenaryBonusStatus, U(MemRank), I(MemType), F(MemLevelHp), F(MemLevelAttack),
          F(MemLevelDefence), F(MemEnchantHp), F(MemEnchantAtatck), F(MemEnchantDefence), F(MemAdventurerLevelHp),
          F(MemAdventurerLevelAttack), F(MemAdventurerLevelDefence));
    TABLE("StatusGrow2", MercenaryBonusStatus2, U(MemRank), I(MemType), F(MemLevelHp), F(MemLevelAttack),
          F(MemLevelDefence), F(MemAdventurerLevelHp), F(MemAdventurerLevelAttack), F(MemAdventurerLevelDefence));
    TABLE("FriendEnchantCost", MercenaryEnchantCost, U(Rank), I(Enchant), I(Exp), I(ExpMax));
    TABLE("FriendPlusStarCost", MercenaryEvolutionCost, I(MemKind), U(MemRank), U(MemExpense));
    TABLE("FriendLv", MercenaryLv, U(MemLevel), U(MemExp), U(MemTotalExp));
    TABLE("FriendEXP", MercenaryExpRow, U(Ranks[0].MemLevel), U(Ranks[0].MemExp), U(Ranks[0].MemTotalExp), RANK(1),
          RANK(2), RANK(3), RANK(4), RANK(5));
    TABLE("FormationV", CFormationBonus, I(LineType), F(Basicbonus), F(Plusbonus), T(Bonustype));
    TABLE("FormationH", CFormationHiddenBonus, I(LineType), F(Plusbonus), I(Changebonuslevel), F(Changebonusvalue),
          T(Bonustype));
    TABLE("friendevolvdata", CFriendEvolvData, U(Grade), U(MaterialCode[0]), I(MaterialValue[0]),
          I(MatIconNum[0]).since(4), U(MaterialCode[1]).since(4), I(MaterialValue[1]).since(4),
          I(MatIconNum[1]).since(4), U(MaterialCode[2]).since(4), I(MaterialValue[2]).since(4),
          I(MatIconNum[2]).since(4), I(MerType).since(4), I(BattleType).since(4));
    TABLE("soldierselldata", CSoldierSellData, U(Grade), I(Level), I(SellGold));
    TABLE("soldiertransdata", SoldierTransData, I(MatGrade), I(Per), U(MatCode), I(MatValue), I(Gold));
    TABLE("weapondata", CWeaponData, I(Grade), I(Gold));

    TABLE("CollectionSoilderData", CollectionSoilderData, U(Type), U(Position), U(SoilderCode));
    TABLE("collectionitem", CItemCollectionData, I(TabType), I(Star), I(index), U(ItemCode));
    TABLE("CollectionSkillBookData", CollectionSkillBookData, I(Type), FIELD(texts, SkillbookInfo).perLanguage());
    TABLE("collectionsoldiertitle", CCollectionTitleData, I(TapIndex), I(NameString), I(MaxNum));
    TABLE("collectionitemtitle", CCollectionTitleData, I(TapIndex), I(NameString), I(MaxNum));

    TABLE("DungeonBase", DungeonBase, U(DungeonID), U(Type), LIST(StarID), T(ResourceName).times(3), T(MapEffect),
          LIST(CharAngle), V(StagePos), LIST(MemCharReward), LIST(MemItemReward), T(MemNpcTextures), LT(DungeonName),
          LT(Story), LT(Reward), I(Star_Trun));
    TABLE("WorldData", WorldData, U(WorldID), T(WorldName), I(WorldInPartMapCount));
    TABLE("PartMapData", PartMapData, U(PartMapID), LIST(PartMapInDungeonID), T(ResourceName), LT(PartMapName));
    TABLE("hellpartmapdata", PartMapData, U(PartMapID), LIST(PartMapInDungeonID), T(ResourceName), LT(PartMapName));
    TABLE("ServerDungeon", ServerDungeonData, U(MemMapId), I(MemWave), I(MemMonsterPosition), I(MemMonsterCode),
          I(MemMonsterLevel), I(MemDropMoney), U(MemEXP), I(MemMinGold), I(MemMaxGold), U(MemNextID), I(MemGachaCode),
          I(MemHell), I(MemBoss), F(BossSize), V(BossHeight), I(KeyValue));
    TABLE("dungeonjoindialogue", CDungeonDialogue, U(DungeonID), T(TexName), I(PositionType), I(Order), LT(NpcName),
          LT(TalkText));
    TABLE("dungeonbosswavedialogue", CDungeonDialogue, U(DungeonID), T(TexName), I(PositionType), I(Order), LT(NpcName),
          LT(TalkText));
    TABLE("dungeonitemrewardinfo", CDungeonItemRewardInfo, I(Index), I(Icon), LT(Text));
    TABLE("npctalkpos", CNpcTalkPosition, T(TexName), V(PosL), V(PosR), V(SizeStart), V(SizeEnd));
    TABLE("webtoontext", CWebToonTextData, I(Page), I(TextNum), LIST(Pos), I(LineUp));
    TABLE("stardata", CStarData, U(ID), U(NextID), I(Type), I(MaxValue), U(MailRewardCode), I(IconNumber), LT(Title),
          LT(Text));

    TABLE("GuildLevel", COther_GuildLevel, I(Level), I(Exp), I(Maxexp));
    TABLE("GuildAgitUpgrade", COther_GuildAgitUpgrade, I(Buildinglevel), I(Upcost));
    TABLE("GuildAddAttedanceReward", COther_GuildAddAttedanceReward, I(Cnt), I(RewardCode));
    TABLE("GuildAddGallon", COther_GuildAddGallon, I(Level), I(MaxExp), I(Addper));
    TABLE("GuildCastle", COther_GuildMaxMember, I(level), I(MaxMember));
    TABLE("GuildSkillLevel", COther_GuildSkillLevel, I(Index), I(Code), I(UnlockLevel), I(Type), I(Per), LIST(Pos),
          LT(Name));
    TABLE("GuildMarket", COther_GuildMarket, I(ShopIndex), I(CostType), I(CostValue), I(Type), I(Value), I(ItemValue),
          I(UnlockLevel), I(IconNum), LT(Name), LT(Text));
    TABLE("PuzzleReward", COther_PuzzleReward, I(Index), I(RewardCode), T(Texture), LT(Name));
    TABLE("GuildImage", COther_GuildImage, I(Index), I(Type), LIST(ImgName), LT(Text));
    TABLE("siegeinfo", CSiegeInfoData, I(UserLevel), I(GateHp), I(GateDef), I(AttackWeaponCnt), I(DefenceWeaponCnt),
          I(AttackWeaponLimit), I(DefenceWeaponLimit), I(ReSerchGold));
    TABLE("siegetime", CSiegeTimeData, I(Time), I(SiegeCnt));
    TABLE("RatingPoint", CSiegeRating_Point, I(MinValue), I(MaxValue), I(PlusScore), I(MinusScore));
    TABLE("contantslevel", CContantsLevel, I(Contants), I(UnlockLevel));
    TABLE("RankDegred", CSiegeRank_Degred, I(Index), I(RankName), I(IconNum), I64(MinPoint), I64(MaxPoint),
          I(RewardCash), I(RewardTrophy), I(MinRank), I(MaxRank), I(InitPoint), I(ResetPoint));
    TABLE("RankList", CRank_List, I(IconNum), LT(Text1), LT(Text2), LT(Name));
    TABLE("towerracipedata", CTowerRacipeData, I(Type), RECIPE(0), RECIPE(1), RECIPE(2), RECIPE(3));

    TABLE("dungeonquest", QuestData, U(m_ID), U(m_CompleteID), U(m_NextQuestID).times(4), I(m_SortType),
          I(m_QuestIconNumber), U(m_AcceptTextID), U(m_CompleteTextID), I(m_Navi), U(m_DungoenID), T(MemNpcTextures),
          LT(m_QuestTitle), LT(m_QuestPurpose), LT(m_QuestContentText), LT(MemNpcName).since(3), I(WaveStart[0]),
          I(WaveEnd[0]), I(WaveStart[1]), I(WaveEnd[1]), I(WaveStart[2]), I(WaveEnd[2]), I(WaveStart[3]),
          I(WaveEnd[3]));
    TABLE("townquest", TownQuestData, U(m_ID), U(m_CompleteID), U(m_NextQuestID).times(4), I(m_SortType),
          I(m_QuestIconNumber), U(m_AcceptTextID), U(m_CompleteTextID), I(m_Navi), U(m_DungoenID), LT(m_QuestTitle),
          LT(m_QuestPurpose), LT(m_QuestContentText));
    TABLE("dailyquest", DailyQuestData, U(m_ID), U(m_CompleteID), I(m_QuestIconNumber), I(m_Navi), LT(m_QuestTitle),
          LT(m_QuestPurpose), LT(m_QuestContentText));
    TABLE("specialquest", SpecialQuestData, U(m_ID), U(m_CompleteID), U(m_NextQuestID[0]), I(m_SortType),
          I(m_QuestIconNumber), I(m_Navi), U(m_DungoenID), LT(m_QuestTitle), LT(m_QuestPurpose),
          LT(m_QuestContentText));
    TABLE("specialquestgroup", CSpecialQuestGroup, U(QuestID), U(S_QuestID).times(4));
    TABLE("questcomplete", QuestCompleteData, U(m_ID), I(m_ConditionType), U(m_ConditionID), I(m_NumberCondition),
          I(m_Reward[0].m_Type), I(m_Reward[1].m_Type), U(m_Reward[0].m_RewardID), U(m_Reward[1].m_RewardID),
          I(m_Reward[0].m_Valume), I(m_Reward[1].m_Valume), I(m_Reward[0].m_IconNumber), I(m_Reward[1].m_IconNumber));
    TABLE("queststory", QuestTalkDirect, U(m_ID), T(m_PortraitResourceName), I(m_PortraitPos), U(m_NextID),
          LT(m_PortraitName), LT(m_ContentText));
    TABLE("tutorialdata", CTutorialData, U(ID), LT(Text));
    TABLE("tutorialdialogue", CTutorialDialogue, I(Index), T(TexName), I(Pos), I(Order), LT(NpcName), LT(Talk));
    TABLE("tutorialquestlist", CTutorialList, I(Index), T(UIName), I(Level), I(Title), I(Explain),
          group({I(SoldierID), I(SoldierLv)}), group({I(AddSoldierID), I(AddSoldierLv)}), group({I(DeleteSoldierID)}),
          group({I(ItemID), I(ItemEnchant), I(ItemOption), I(ItemValue)}),
          group({I(AddItemID), I(AddItemEnchant), I(AddItemOption), I(AddItemValue)}), group({I(DeleteItemID)}),
          group({I(MaterialID), I(MaterialCnt), I(ChangeMaterialCnt)}),
          group({I(MoneyType), I(MoneyValue), I(ChangeMoneyValue)}), group({I(WarfareID), I(WarfareEnchant)}),
          group({I(AddWarfareID), I(AddWarfareEnchant)}), group({I(TalkID)}), I(IconCode), I(RewardString));

    TABLE("MainShopItemData", CMainShopData, U(StoreIndex), I(CostType), I(ItemType), I(ItemValue), I(VipExp), I(Bonus),
          I(TabIndex), I(IconNumber), I(Order), I(BuyLimit), U(EventCode), T(GoogleStoreID), T(AppleStoreID),
          T(OneStoreID), T(OneStoreCostValue), I(LimitSchedule), I(Help_Text), F(CostValue).perLanguage(), LT(ItemName),
          LT(Iteminfo));
    TABLE("premium", CPremiumData, U(StoreIndex), I(CostType), I(ItemType), I(ItemValue), I(VipExp), I(Bonus),
          I(TabIndex), T(ImageName), I(Order), I(BuyLimit), U(NextIndex), LIST(DungeonID), I(UserLevel),
          T(GoogleStoreID), T(AppleStoreID), T(OneStoreID), T(OneStoreCostValue), I(LimitSchedule), I(Help_Text),
          F(CostValue).perLanguage(), LT(ItemName), LT(Iteminfo), LT(Text));
    TABLE("CaratAccrue", CCaratAccrue, I(Index), I(Cash), I(RewardType), I(RewardCode), LT(Title), LT(Text));
    TABLE("CaratPack", CCaratPack, I(Index), I(BuyType), I(Cost), I(RewardType), I(RewardCode), I(Level), LT(Title),
          LT(Text));
    TABLE("GrowPackage", CGrowPackageData, I(Index), I(Level), I(RewardCode));
    TABLE("ShopBanner", CShopBanner, I(Index), I(Link));
    TABLE("LobbyBanner", LobbyBanner, I(Index), T(WebLink), I(ContentLink));
    TABLE("LobbyPopupMenu", UIXLSLobbyPopupMenu, I(Type), I(Unused), I(Name[0]), I(Icon[0]), I(Name[1]), I(Icon[1]),
          I(Name[2]), I(Icon[2]));
    TABLE("vipdata", CVipData, I(Type), I(VipLevel), I(Value));
    TABLE("vipexpdata", CVipExp, I(Level), I(Point));
    TABLE("playerexp", CPlayerExp, I(Level), I(Exp), I(TotalExp), I(MaxKey));
    TABLE("mailrewarddata", CMailRewardData, U(Code), I(Type), I(TypeValue), I(ItemCount), I(PurposeCode),
          I(IconNumber), LT(Text));
    TABLE("mailtitledata", CMailTitleData, U(Code), LT(Text));

    TABLE("dailydungeondata", CDailyDungeon, I(Index), group({I(eDay), I(OpenTime), I(CloseTime)}), I(MapID), I(Icon),
          I(OpenCost), I(InjurtTime));
    TABLE("burningcrusade", CBurningCrusadeData, U(DunCode), U(DunNext), I(BoxReward), I(KeyValue), I(Day));
    TABLE("bchpaurelcount", CBCHPAurelCount, I(Count), I(Aurel));
    TABLE("Raid_RaidBase", CRaidBaseData, I(BossCode), I(BossLv), I(RewardIcon1), I(RewardIcon2), I(RewardIcon3),
          LT(RewardTitle1), LT(RewardTitle2), LT(RewardTitle3), LT(RewardInfo1), LT(RewardInfo2), LT(RewardInfo3),
          LT(BossInfo));
    TABLE("Raid_RaidReward", CRaidRewardData, I(BossCode), I(Reward_Damage1), I(Reward_Damage2), I(Reward_Damage3),
          I(Reward_Join), I(Reward_Find));
    TABLE("Raid_ChanceLimit", CRaidChanceLimitData, I(Index), I(KeyValue), I(ChallengeCount), T(SoundEffectName),
          T(MapName));
    TABLE("VevuveBase", VevuveBase, U(MaxKey), U(CostKey), U(MaxStage));
    TABLE("VevuveReward", VevuveReward, U(ID), U(RewardIndex), LT(Text));
    TABLE("arenadata", CArenaData, I(Rank), I(Cash).until(4), I(Gold).until(4), I(Honor).until(4), I(RankIcon).since(5),
          I(RankName).since(5), I(DailySeasonPoint).since(5), I(DailyArenaMedal).since(5), I(WeekCash).since(5),
          I(WeekArenaMedal).since(5), I(WinSeasonPoint).since(5), I(DefenceSeasonPoint).since(5),
          I(MyArenaAttack).since(5), I(MyArenaDefence).since(5), I(MyArenaHp).since(5), I(EnemyArenaAttack).since(5),
          I(EnemyArenaDefence).since(5), I(EnemyArenaHp).since(5), I(MaxSeasonPoint).since(5));

    TABLE("Achievement", AchievementData, U(MemCode), U(MemTabType), U(MemCriterionType), U(MemMaxValue),
          U(MemResultType), U(MemResultValue), U(MemNextCode), I(MemIconCode), U(MemDungeonID), U(MemStartTime),
          U(MemEndTime), LT(MemTitle), LT(MemText), I(MemRewardString).since(5));
    TABLE("StarAchievement", StarAchievementData, U(MemCode), U(MemTabType), U(MemCriterionType), U(MemMaxValue),
          U(MemResultType), U(MemResultValue), U(MemNextCode), I(MemIconCode), U(MemDungeonID), U(MemStartTime),
          U(MemEndTime));
    TABLE("attendance", CAttendanceData, I(Day), I(VipLevel), U(MailRewardCode));
    TABLE("7attendance", C7AttendanceData, U(MailRewardCode), I(Day));
    TABLE("attendanceinfo", CAttendanceVipInfo, I(Day), I(VipLevel));
    TABLE("GiftBoxEvent", CEventType1Data, I(Index), I(RewardCode), I(Price), T(PriceIcon), I(RewardIcon),
          LT(RewardText), LI(RewardTextSize));
    TABLE("LevelUpEvent", CEventType2Data, I(Index), I(Level), I(RewardCode), I(Icon), LT(RewardText),
          LI(RewardTextSize));
    TABLE("RouletteEvent", CRouletteRewardData, I(Index), I(RewardCode), I(Percent));
    TABLE("RouletteInfo", CRouletteInfo, I(IconNum), I(MaxValue), I(MinusCount));
    TABLE("PlayEventAttendance", CPlayEventAttendanceBase, I(Index), I(Type), I(Day), I(RewardCode), I(IconNumber),
          LT(RewardText), LI(RewardTextSize));
    TABLE("eventdata", COtherEventData, U(ID), I(EventType), I(IconNum), LT(EventName), LT(EventInfo));
    TABLE("accesstime", CAccessTimeReward, I(Index), I(Time), I(ItemType[0]), I(ItemValue[0]), I(IconNum[0]),
          I(ItemType[1]), I(ItemValue[1]), I(IconNum[1]));
    TABLE("keyreward", CKeyReward, I(Index), I(Key), I(Time), I(IconNum));

    TABLE("EffectData", CEffectDataManager::EffectData, U(ID), T(MemName), T(MemEnemyName), T(MemWarfare),
          T(MemWarfareEnemy), T(MemDummyName), I(MemAttach), I(MemEndTime));
    TABLE("MissileData", CEffectDataManager::MissileData, U(ID), T(MemName), I(MemType), T(MemDummyName), V(MemPos),
          T(MemEndDummyName), V(MemEndPos), F(MemTime), F(MemWarfareTime), U(MemHitEffect), F(MemScale));
    TABLE("CharEfc", CEffectDataManager::CCharEffectData, U(Code), FIELD(texts, EffectName));
    TABLE("EffectPos", CEffectDataManager::CEffectPosData, U(ID), F(Pos).times(6), F(Rot).times(6), F(Scale).times(6),
          F(WarfarePos).times(6), F(WarfareRot).times(6), F(WarfareScale).times(6));

    TABLE("UIManager", UIXLSList, I(Scene), T(ClassName), T(AssetName), I(CamPos), I(GridSide), I(WinType),
          FIELD(flag, bUpdate));
    TABLE("UILabelString", UIXLSLableString, T(ClassName), T(UIPath), I(Index));
    TABLE("server_err", CErrorCodeStringData, I(Code), LT(Text));

    for (auto& [table, columns] : unchecked)
        ADD_FAILURE() << table << " must be added to this test, with the columns " << describe(columns);
}
