#pragma once
#include <string>

// What the game asks of the device that it runs on.
namespace Device {
std::string model();
std::string country();  // "JP"
std::string language();
int memory();  // in MiB
std::string clipboard();
void clipboard(const std::string& text);
void frameRate(int perSecond);
int frameRate();
void vibrate();
}
