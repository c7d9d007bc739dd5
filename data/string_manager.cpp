#include "data/string_manager.h"

#include "data/bytes.h"
#include "data/store.h"
#include "data/text_tables.h"
#include "engine/inspection.h"
#include "engine/log.h"
#include "engine/number.h"

template class CSingleton<CStringManager>;

// Reports a text that nobody has written yet: it is missing, or consists of its id.
static void reportIfMissing(const std::unordered_map<std::int32_t, _stStringValue>& texts, std::int32_t id) {
    if (!Inspection::enabled() || id <= 0 || texts.empty()) return;
    if (const auto text = texts.find(id); text == texts.end() || text->second.String == fmt::format("#{}", id))
        Inspection::report(fmt::format("there is no text {}", id));
}

void CStringManager::SelectLanguage(eStringType language) {
    currentLanguage = language;
    Init(language);
}

void CStringManager::Init(eStringType language) {
    if (auto texts = textsOf(language))
        for (auto& [id, text] : *texts) MemStrings[id] = {text.String == "null" ? "" : text.String, text.FontSize};
    for (std::size_t i = 0; i < onLanguage.size(); ++i) onLanguage[i](language);
}

const CStringManager::Texts* CStringManager::textsOf(eStringType language) const {
    const auto slot = static_cast<std::size_t>(language);
    return slot < MemStringSave.size() ? &MemStringSave[slot] : nullptr;
}

std::string CStringManager::displayText(const Texts* texts, std::int32_t id) const {
    if (currentLanguage == eStringType::Max) return "번호 = " + std::to_string(id);
    if (texts) reportIfMissing(*texts, id);
    if (!texts || !texts->contains(id)) return {};
    return withTimeZone(texts->at(id).String);
}

std::string CStringManager::withTimeZone(std::string_view source) const {
    std::string text(source);
    constexpr std::string_view placeholder = "<gmt>";
    for (std::size_t at = 0; (at = text.find(placeholder, at)) != text.npos; at += MemSerTime.size())
        text.replace(at, placeholder.size(), MemSerTime);
    return text;
}

std::string CStringManager::GetLsmString(std::int32_t id) const {
    reportIfMissing(MemStrings, id);
    const auto text = MemStrings.find(id);
    return text == MemStrings.end() ? "" : withTimeZone(text->second.String);
}

std::string CStringManager::GetString(std::int32_t id) const { return displayText(&MemStrings, id); }
std::string CStringManager::GetString(std::int32_t id, eStringType language) const {
    return displayText(textsOf(language), id);
}

std::int32_t CStringManager::GetStringSize(std::int32_t id) const {
    reportIfMissing(MemStrings, id);
    const auto text = MemStrings.find(id);
    return text == MemStrings.end() ? 0 : text->second.FontSize;
}

std::string CStringManager::GetHollinString(std::int32_t uid) const {
    const auto row = MgrTable::GetValueByUID<stringTable>(uid);
    return row ? std::string(currentLanguage == eStringType::ja ? row->jp : row->ko) : "";
}

void CStringManager::LoadStringManagerData(std::string bytes, eStringType language) {
    const auto buffer = std::make_shared<const std::string>(std::move(bytes));
    keepForever(buffer);
    ByteReader reader(*buffer);
    const int version = reader.int32();
    const int rows = reader.int32();
    const auto readText = [&](std::size_t slot, std::int32_t id) {
        const auto text = reader.text();
        const auto size = reader.int32();
        if (!reader.fault() && slot < MemStringSave.size()) MemStringSave[slot][id] = {text, size};
    };
    int row = 1;
    for (; row <= rows && !reader.fault(); ++row) {
        const auto id = reader.int32();
        if (version >= 4) {
            readText(static_cast<std::size_t>(language), id);
            continue;
        }
        const int count = version == 3 ? reader.int32() : 11;
        if (count < 1 || count > 11) reader.fail("the number of languages must be between 1 and 11");
        for (int slot = 0; slot < count && !reader.fault(); ++slot) readText(slot, id);
        for (int slot = count; slot < 11 && !reader.fault(); ++slot)
            MemStringSave[slot][id] = MemStringSave[count - 1][id];
    }
    if (reader.fault())
        Log::error("texts of language {}, row {}: {}", static_cast<int>(language), row - 1, reader.fault());
}

double NumberText::operator()() const {
    if (number_ >= 0) return number_;
    auto text = CStringManager::GetInst().GetLsmString(id_);
    std::erase(text, ' ');
    number_ = parseNumber<double>(text).value_or(0);
    if (!(number_ > 0 && number_ < 1e9)) {
        Log::error("text {} should be a number above 0, but is \"{}\"", id_, text);
        number_ = 0;
    }
    return number_;
}

// Not called by the game

std::int32_t CStringManager::GetStringSize(std::int32_t id, eStringType language) const {
    const auto texts = textsOf(language);
    return texts && texts->contains(id) ? texts->at(id).FontSize : 0;
}
