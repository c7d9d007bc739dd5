#pragma once
#include <string>

#include "engine/singleton.h"

namespace Common {
enum class eBuildType { Develop, Live };
enum class eWebServer { IN, Live };
}

// What this build of the game is: content/build_setting.txt.
struct CBuildSetting {
    Common::eBuildType BuildType = Common::eBuildType::Live;
    Common::eWebServer WebSer = Common::eWebServer::Live;
    bool Log = false;  // writes the traffic into the log files
    // What each start forgets
    bool DataLoad = false;        // the patches
    bool Initialization = false;  // the chosen server, and that the terms were agreed to
    bool LogOutID = false;        // the account
    std::string GameVer = "V 0.3.7";
};

class CBuildSettingManger : public CSingleton<CBuildSettingManger> {
public:
    CBuildSettingManger();
    void Init() const;  // puts the switches into effect

    Common::eBuildType GetBuildType() const { return MemBuildSetting.BuildType; }
    bool GetDataLoadState() const { return MemBuildSetting.DataLoad; }
    bool GetInitializationState() const { return MemBuildSetting.Initialization; }
    bool GetLogOutID() const { return MemBuildSetting.LogOutID; }
    std::string GetGameVer() const { return MemBuildSetting.GameVer; }

    CBuildSetting MemBuildSetting;
};
