#pragma once
#include <string>

// What the game asks of the device that it runs on.
namespace Device {
std::string model();
std::string system();   // "Linux 6.1.0"
std::string country();  // "JP"
std::string language();
int memory();  // in MiB
std::string clipboard();
void clipboard(const std::string& text);
void frameRate(int perSecond);
int frameRate();
void vibrate();

std::string setting(const std::string& name);  // of whoever set the game up here: HEARTHMARCH_<name>; empty when unset
// Starts the service that tells which advertisement led to the install; its answers go to the object of that name.
void attribution(const std::string& key, const std::string& application, const std::string& receiver);
}
