#pragma once
#include <memory>
#include <utility>

// A manager that exists once, from its first use on. It outlives the program's static objects.
template <class T>
class CSingleton {
public:
    static T& GetInst() {
        if (!now()) now() = std::make_unique<T>();
        return *now();
    }

    // Starts afresh. The replaced manager stays alive until the next replacement, since the call often comes from it.
    virtual void DestroyInst() {
        auto fresh = std::make_unique<T>();
        before() = std::exchange(now(), std::move(fresh));
    }

protected:
    CSingleton() = default;
    virtual ~CSingleton() = default;

private:
    static std::unique_ptr<T>& now() {
        static auto& held = *new std::unique_ptr<T>;
        return held;
    }
    static std::unique_ptr<T>& before() {
        static auto& held = *new std::unique_ptr<T>;
        return held;
    }
};
