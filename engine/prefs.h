#pragma once
#include <string>

// Settings that are kept on this device, by key. Each change is written to a file in the save folder at once.
namespace Prefs {
int get(const std::string& key, int otherwise);
std::string get(const std::string& key, const std::string& otherwise);
inline std::string get(const std::string& key, const char* otherwise) { return get(key, std::string(otherwise)); }
void set(const std::string& key, int value);
void set(const std::string& key, const std::string& value);
inline void set(const std::string& key, const char* value) { set(key, std::string(value)); }
bool has(const std::string& key);
void remove(const std::string& key);

// Changes made while this object exists are not written, and undone when it is destroyed.
class TemporaryChanges {
public:
    TemporaryChanges();
    ~TemporaryChanges();
    TemporaryChanges(const TemporaryChanges&) = delete;
};

// Not called by the game:
float get(const std::string& key, float otherwise);
void set(const std::string& key, float value);
void clear();
}
