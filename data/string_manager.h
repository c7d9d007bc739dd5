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

// All texts by id, in the player's language.
class CStringManager : public CSingleton<CStringManager> {
public:
    using eStringType = Common::eStringType;

    void SelectLanguage(eStringType language);

    // Activates the texts of a language and calls onLanguage, so that all screens update their labels.
    void Init(eStringType language);
    std::vector<std::function<void(eStringType)>> onLanguage;

    eStringType GetLanguageSet() const { return currentLanguage; }

    std::string GetString(std::int32_t id) const;
    std::string GetString(std::int32_t id, eStringType language) const;
    std::string GetLsmString(std::int32_t id) const;  // the text, even if the language is Max, which shows ids
    // Returns a formula or price that is stored as a text. Game and server get the same one: the server, which has no
    // language of its own, uses the Japanese text.
    std::string rule(std::int32_t id) const {
        const auto own = GetLsmString(id);
        return own.empty() ? GetString(id, eStringType::ja) : own;
    }
    std::string GetHollinString(std::int32_t uid) const;  // from the web screens' own table
    std::int32_t GetStringSize(std::int32_t id) const;

    // The server's offset from UTC, such as "+9". It replaces "<gmt>" in texts.
    std::string MemSerTime;
    std::string withTimeZone(std::string_view text) const;

    // Loads the texts of one language, or those of all languages from an old file that contains them all.
    void LoadStringManagerData(std::string bytes, eStringType language);

    // Not called by the game:
    std::int32_t GetStringSize(std::int32_t id, eStringType language) const;

private:
    using Texts = std::unordered_map<std::int32_t, _stStringValue>;
    const Texts* textsOf(eStringType language) const;
    std::string displayText(const Texts* texts, std::int32_t id) const;

    Texts MemStrings;
    std::array<Texts, 11> MemStringSave;
};
extern template class CSingleton<CStringManager>;

// Returns a text in the player's language.
inline std::string GetString(std::int32_t id) { return CStringManager::GetInst().GetString(id); }

// A positive number that is stored as a text and parsed when first needed. An invalid text is logged once and gives 0.
class NumberText {
public:
    explicit NumberText(std::int32_t id) : id_(id) {}
    double operator()() const;

private:
    std::int32_t id_;
    mutable double number_ = -1;
};
