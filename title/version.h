#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/singleton.h"
#include "engine/web.h"

// The patch version of this device, and the archives on the content server that are newer.
class CVersion : public CSingleton<CVersion> {
public:
    using Numbers = std::array<int, 3>;  // major, minor, patch
    struct PathFileData {
        Numbers Ver{};
        std::string fName;
        std::int64_t LByte = 0;
    };

    Numbers MemVer{};                       // what is installed; after Load() the newest there is
    std::vector<PathFileData> MemPathFile;  // still to be fetched, in this order

    // Reads the server's list, over several frames: 1 when it has been read, -1 when it can't be had.
    float Load();
    void GetVersion();
    void ParsingFileVerList(std::string text);

    void SaveVersion(const Numbers& installed);
    void InitVersion();  // everything is fetched anew

private:
    Web::Reply MemWWW;
};
