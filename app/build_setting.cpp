#include "app/build_setting.h"

#include <iomanip>

#include "app/log_files.h"
#include "engine/assets.h"
#include "engine/log.h"
#include "engine/world.h"

using namespace Common;

CBuildSettingManger::CBuildSettingManger() {
    auto& build = MemBuildSetting;
    const auto* text = Assets::builtin<std::string>("build_setting");
    std::istringstream lines(text ? *text : "");
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string name, value;
        if (!(words >> name) || name[0] == '#') continue;
        words >> std::quoted(value);
        if (name == "BuildType")
            build.BuildType = value == "Develop" ? eBuildType::Develop : eBuildType::Live;
        else if (name == "WebSer")
            build.WebSer = value == "IN" ? eWebServer::IN : eWebServer::Live;
        else if (name == "Log")
            build.Log = value == "on";
        else if (name == "DataLoad")
            build.DataLoad = value == "on";
        else if (name == "Initialization")
            build.Initialization = value == "on";
        else if (name == "LogOutID")
            build.LogOutID = value == "on";
        else if (name == "GameVer")
            build.GameVer = value.empty() ? "V 0.4.2" : value;
        else
            Log::error("build_setting.txt has the unknown setting {}", name);
    }
}

void CBuildSettingManger::Init() const {
    CLog::m_LogWrite = MemBuildSetting.Log;
    if (auto* errors = World::find("ErrorTest")) errors->show(GetBuildType() != eBuildType::Live);
}
