#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "data/localized.h"
#include "engine/letters.h"
#include "engine/singleton.h"

struct _stStringValue {
    std::string_view String;
    std::int32_t FontSize = 0;
};

// Every numbered text, in the language that the player reads.
class CStringManager : public CSingleton<CStringManager> {
public:
    using eStringType = Common::eStringType;

    void SelectLanguage(eStringType language);

    // Makes a language's texts the active ones, and has every screen write its labels anew.
    void Init(eStringType language);
    std::vector<std::function<void(eStringType)>> onLanguage;

    eStringType GetLanguageSet() const { return currentLanguage; }

    std::string GetString(std::int32_t id) const;
    std::string GetString(std::int32_t id, eStringType language) const;
    std::string GetLsmString(std::int32_t id) const;  // never its number
    // A formula or a price that is kept as a text, for game and server alike: the server has no language of its own.
    std::string rule(std::int32_t id) const {
        const auto own = GetLsmString(id);
        return own.empty() ? GetString(id, eStringType::ja) : own;
    }
    std::string GetHollinString(std::int32_t uid) const;  // of the web screens' own table
    std::int32_t GetStringSize(std::int32_t id) const;
    std::int32_t GetStringSize(std::int32_t id, eStringType language) const;

    // The server's hours from Greenwich, "+9": shown in place of each "<gmt>".
    std::string MemSerTime;
    std::string withTimeZone(std::string_view text) const;

    // Reads the texts of one language, or of all where an old file holds them all.
    void LoadStringManagerData(std::string bytes, eStringType language);

private:
    using Texts = std::unordered_map<std::int32_t, _stStringValue>;
    const Texts* of(eStringType language) const;
    std::string shown(const Texts* texts, std::int32_t id) const;

    Texts MemStrings;
    std::array<Texts, 11> MemStringSave;
};
extern template class CSingleton<CStringManager>;

// The text of a number in the player's language.
inline std::string GetString(std::int32_t id) { return CStringManager::GetInst().GetString(id); }

// A number above 0 that is kept as a text, and read when it is first needed. Anything else is logged once and gives 0.
class NumberText {
public:
    explicit NumberText(std::int32_t id) : id_(id) {}
    double operator()() const;

private:
    std::int32_t id_;
    mutable double number_ = -1;
};
