#pragma once
#include <utility>

// A manager that exists once, from its first use on. It outlives the program's static objects.
// One that many files use is made in its own file alone, or each of them would compile the making of all its members:
//   extern template class CSingleton<CPlayerManager>;  // in the header; the same without "extern" in the .cpp
template <class T>
class CSingleton {
public:
    static T& GetInst() {
        if (!now) renew();
        return *now;
    }

    // Starts afresh. The replaced manager stays alive until the next replacement, since the call often comes from it.
    virtual void DestroyInst() { renew(); }

protected:
    CSingleton() = default;
    virtual ~CSingleton() = default;

private:
    static void renew();

    static inline T *now = nullptr, *before = nullptr;
};

template <class T>
void CSingleton<T>::renew() {
    auto* fresh = new T();
    delete std::exchange(before, std::exchange(now, fresh));
}
