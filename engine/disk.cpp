#include "disk.h"

#include <fcntl.h>
#include <unistd.h>

bool reachesDisk(const std::filesystem::path& file) {
    const int written = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    const bool done = fsync(written) == 0;
    close(written);
    return done;
}
