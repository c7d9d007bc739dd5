#pragma once

// Requests to the server about the outside item market.
void SendVelmora_Reward();  // hands in the player's VP
