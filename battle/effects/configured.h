#pragma once
#include "engine/number.h"
#include "engine/object.h"

// Base of components with parameters in the layout. Copies keep the parameters of their template.
template <class Self>
class Configured : public Component {
protected:
    std::unique_ptr<Component> clone() const override {
        return std::make_unique<Self>(static_cast<const Self&>(*this));
    }

    // Reads the layout's parameters in order; missing ones keep their value. False: one is invalid, or there are too
    // many.
    template <class... Values>
    static bool readParameters(const std::vector<std::string>& facts, Values&... values) {
        std::size_t at = 0;
        return facts.size() <= sizeof...(values) && ((at == facts.size() || read(facts[at++], values)) && ...);
    }

private:
    static bool read(const std::string& fact, std::string& value) {
        value = fact;
        return true;
    }
    static bool read(const std::string& fact, float& value) {
        const auto number = parseNumber<float>(fact);
        value = number.value_or(value);
        return number.has_value();
    }
};
