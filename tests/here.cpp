// Tests run in the folder of their program. SOURCE and BUILD are relative to it, hence the same in every checkout.
#include <filesystem>

[[gnu::constructor(101)]] static void goThere() {
    std::filesystem::current_path(std::filesystem::read_symlink("/proc/self/exe").parent_path());
}
