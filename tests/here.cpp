// Tests run in the folder of their program: SOURCE and BUILD count from there, and so are the same in every checkout.
#include <filesystem>

[[gnu::constructor(101)]] static void goThere() {
    std::filesystem::current_path(std::filesystem::read_symlink("/proc/self/exe").parent_path());
}
