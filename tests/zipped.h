#pragma once
#include <zip.h>

#include <map>
#include <string>

// Returns the bytes of a zip archive with these files.
inline std::string zipped(const std::map<std::string, std::string>& files, int method = ZIP_CM_DEFLATE) {
    auto* source = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    zip_source_keep(source);
    auto* zip = zip_open_from_source(source, ZIP_TRUNCATE, nullptr);
    for (auto& [name, bytes] : files)
        zip_set_file_compression(
            zip, zip_file_add(zip, name.c_str(), zip_source_buffer(zip, bytes.data(), bytes.size(), 0), 0), method, 0);
    zip_close(zip);
    zip_source_open(source);
    zip_stat_t about;
    zip_source_stat(source, &about);
    std::string all(about.size, 0);
    zip_source_read(source, all.data(), all.size());
    zip_source_close(source);
    zip_source_free(source);
    return all;
}
