#pragma once

// What is asked of the server: the boards.
void SendFomationUpgrade(int board);
