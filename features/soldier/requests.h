#pragma once
#include <cstdint>
#include <vector>

// Requests that upgrade soldiers.
void SendSoldierEnchant(std::int64_t soldier, const std::vector<std::int64_t>& materials);
void SendSoldierEvolution(std::int64_t soldier);
void SendSoldierWakeup(std::int64_t soldier, std::int64_t material);
void SendSoldierTranscend(std::int64_t soldier, std::int64_t other);
void SendSoldierCompose(std::int64_t soldier, std::int64_t other);
