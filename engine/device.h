#pragma once
#include <string>

// Properties and services of the device that the game runs on.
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

std::string setting(const std::string& name);  // the environment variable HEARTHMARCH_<name>; empty if unset
// Starts the service that reports which advertisement led to the installation. `receiver` names the object that gets
// its results.
void startAttribution(const std::string& key, const std::string& application, const std::string& receiver);
}
