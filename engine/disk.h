#pragma once
#include <filesystem>

// Waits until the contents of a file are physically on the disk. Otherwise a power cut within the next half minute
// could leave it empty, even if it is renamed meanwhile.
bool flushToDisk(const std::filesystem::path& file);
