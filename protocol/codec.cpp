#include "packet.h"
#include "record.h"
#include "records.h"

#define MESSAGE(name, id)                     \
    template std::string encode(const name&); \
    template name decode(std::string_view);
#define ID(name, id)
#include "packets.inc"
