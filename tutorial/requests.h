#pragma once

// What is asked of the server: the reward of a task.
void SendTutorialComplete(int index);
