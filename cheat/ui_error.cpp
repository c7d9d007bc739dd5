#include <fmt/format.h>

#include <mutex>

#include "app/log_files.h"
#include "engine/device.h"
#include "engine/literal.h"
#include "engine/log.h"
#include "engine/widgets.h"

namespace {
// Returns the beginning of a text, at most 200 bytes, without cutting a letter in two.
std::string beginningOf(const std::string& text) {
    std::size_t end = std::min<std::size_t>(text.size(), 200);
    while (end < text.size() && (text[end] & 0xC0) == 0x80) --end;
    return literal(text.substr(0, end));
}

// Shows errors to a developer, on top of the game. Warnings appear only together with an error.
class CUI_Error : public Component {
    Ref<Label> info;
    std::mutex mutex;                        // for all members below, since any thread may write to the log
    int errorcount = 0, exceptionCount = 0;  // number of warnings; number of errors
    std::string LastError;                   // the newest warning
    std::string LastException;               // the first error; empty if a warning came before it
    bool MembLog = false;                    // there was a warning or an error
    bool changed = false;                    // the text on the screen is outdated
    std::optional<Log::Listener> listener;

    void start() override {
        info = object().find<Label>();
        object().keepAcrossScenes();
        listener.emplace([this](Log::Level level, const std::string& text) { onLog(level, text); });
    }

    void onLog(Log::Level level, const std::string& text) {
        if (level == Log::Level::note) return;
        const std::lock_guard lock(mutex);
        if (level == Log::Level::warning) {
            ++errorcount;
            LastError = beginningOf(text);
        } else {
            ++exceptionCount;
            if (!MembLog) LastException = beginningOf(text);
        }
        MembLog = changed = true;
    }

    void update() override {
        std::string text;
        {
            const std::lock_guard lock(mutex);
            if (!exceptionCount || !std::exchange(changed, false)) return;
            text = fmt::format("{} - Warnings:{} Errors:{}\n{} \nException:{}\n{}", Device::language(), errorcount,
                               exceptionCount, LastError, exceptionCount, LastException);
        }
        info->text(text);
        CLog::LogErrB(text);
    }
};
const ComponentClass<CUI_Error> known{"CUI_Error"};
}
