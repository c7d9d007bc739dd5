#pragma once
#include <string>

#include "engine/singleton.h"

namespace Common {
enum class eBuildType { Develop, Live };
enum class eWebServer { IN, Live };
}

// The settings of this build, from content/build_setting.txt.
struct CBuildSetting {
    Common::eBuildType BuildType = Common::eBuildType::Live;
    Common::eWebServer WebSer = Common::eWebServer::Live;  // which of the server's two web addresses to use
    bool Log = false;                                      // enables CLog::LogServerPacket
    // These make the game forget something at each start:
    bool DataLoad = false;        // the installed patches, and the chosen server
    bool Initialization = false;  // the chosen server, and the agreement to the terms
    bool LogOutID = false;        // the account, and the chosen server
    std::string GameVer = "V 0.3.7";
};

class CBuildSettingManger : public CSingleton<CBuildSettingManger> {
public:
    CBuildSettingManger();
    void Init() const;  // applies the settings

    Common::eBuildType GetBuildType() const { return MemBuildSetting.BuildType; }
    bool GetDataLoadState() const { return MemBuildSetting.DataLoad; }
    bool GetInitializationState() const { return MemBuildSetting.Initialization; }
    bool GetLogOutID() const { return MemBuildSetting.LogOutID; }
    std::string GetGameVer() const { return MemBuildSetting.GameVer; }

    CBuildSetting MemBuildSetting;
};
