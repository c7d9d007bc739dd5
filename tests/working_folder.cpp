// Linked into every test program. Changes to the folder of the program before anything else runs, since the paths
// SOURCE and BUILD are relative to it. They are relative so that they are the same in every checkout.
#include <filesystem>

[[gnu::constructor(101)]] static void enterProgramFolder() {
    std::filesystem::current_path(std::filesystem::read_symlink("/proc/self/exe").parent_path());
}
