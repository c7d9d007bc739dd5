#include "disk.h"

#include <fcntl.h>
#include <unistd.h>

bool flushToDisk(const std::filesystem::path& file) {
    const int descriptor = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    const bool done = fsync(descriptor) == 0;
    close(descriptor);
    return done;
}
