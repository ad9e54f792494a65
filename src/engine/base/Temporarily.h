#pragma once

#include <type_traits>
#include <utility>

namespace Engine {

// Gives a variable another value for as long as it lives.
template <class T>
class Temporarily {
public:
    Temporarily(T& place, std::type_identity_t<T> value) : place(place), before(std::exchange(place, value)) {}
    ~Temporarily() { place = before; }
    Temporarily(const Temporarily&) = delete;
    Temporarily& operator=(const Temporarily&) = delete;

private:
    T& place;
    const T before;
};

}
