#include "../prefs.h"
namespace Prefs {
int get(const std::string&, int otherwise) { return otherwise; }
void set(const std::string&, int) {}
}
