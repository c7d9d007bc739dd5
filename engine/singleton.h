#pragma once
#include <utility>

// Base of a manager with a single instance, which is created on first use and outlives the program's static objects.
// If many files use a manager, instantiate it in its own .cpp alone; otherwise each of them compiles its constructor:
//   extern template class CSingleton<CPlayerManager>;  // in the header; the same without "extern" in the .cpp
template <class T>
class CSingleton {
public:
    static T& GetInst() {
        if (!instance) renew();
        return *instance;
    }

    // Replaces the instance by a new one. The old one lives until the next replacement, since it is often the caller.
    virtual void DestroyInst() { renew(); }

protected:
    CSingleton() = default;
    virtual ~CSingleton() = default;

private:
    static void renew();

    static inline T *instance = nullptr, *previous = nullptr;
};

template <class T>
void CSingleton<T>::renew() {
    auto* fresh = new T();
    delete std::exchange(previous, std::exchange(instance, fresh));
}
