#pragma once
#include <filesystem>

// Waits until a file's bytes are on the disk. Else a power cut within the next half minute could leave it empty, also
// under the name that it is given meanwhile.
bool reachesDisk(const std::filesystem::path& file);
