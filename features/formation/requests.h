#pragma once

// Requests about formation boards.
void SendFomationUpgrade(int board);
