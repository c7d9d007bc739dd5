#pragma once
#include <cstdint>

// What is asked of the server: the outside item market.
void SendVelmora_Reward();
