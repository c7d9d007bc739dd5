#pragma once

// What is asked of the server: the outside item market.
void SendVelmora_Reward();
