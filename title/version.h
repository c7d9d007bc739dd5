#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/singleton.h"
#include "engine/web.h"

// The version of the installed patches, and the newer archives on the content server.
class CVersion : public CSingleton<CVersion> {
public:
    using Numbers = std::array<int, 3>;  // major, minor, patch
    struct PathFileData {
        Numbers Ver{};
        std::string fName;
        std::int64_t LByte = 0;  // size in bytes
    };

    Numbers MemVer{};                       // the installed version; after Load() the newest one
    std::vector<PathFileData> MemPathFile;  // to be downloaded in this order

    // Fetches the list of archives. Call every frame until it returns 1 (done) or -1 (failed).
    float Load();
    void GetVersion();  // sets MemVer to the installed version
    void ParsingFileVerList(std::string text);

    void SaveVersion(const Numbers& installed);
    void InitVersion();  // forgets the chosen server and the installed patches, which are then downloaded again

private:
    Web::Reply MemWWW;
};
