#pragma once
#include <cstdint>

// What is asked of the server: the boards.
void SendFomationUpgrade(int board);
