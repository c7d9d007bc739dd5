#pragma once
#include <cstdint>
#include <cstring>
#include <string_view>

// Reads little-endian values from the bytes of a table. If the data ends too early or is invalid, fault() returns the
// reason, and everything read from then on is zero or empty.
class ByteReader {
public:
    explicit ByteReader(std::string_view bytes) : at_(bytes.data()), end_(at_ + bytes.size()) {}

    template <class T>
    T number() {
        T value{};
        copy(&value, sizeof value);
        return value;
    }
    std::int32_t int32() { return number<std::int32_t>(); }
    std::int32_t count() {  // number of elements that follow, each of at least one byte
        const auto count = int32();
        if (count < 0 || static_cast<std::size_t>(count) > left()) {
            fail("a count is negative or larger than the rest of the data");
            return 0;
        }
        return count;
    }
    std::string_view text();

    void copy(void* target, std::size_t size) {
        if (left() < size) return fail("the data ends too early");
        std::memcpy(target, at_, size);
        at_ += size;
    }

    std::size_t left() const { return static_cast<std::size_t>(end_ - at_); }
    const char* fault() const { return fault_; }
    void fail(const char* reason) {
        if (!fault_) fault_ = reason;
        at_ = end_;
    }

private:
    const char* at_;
    const char* end_;
    const char* fault_ = nullptr;
};

bool isUtf8(std::string_view text);
