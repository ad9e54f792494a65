#pragma once

#include <utility>

namespace RedoDoror {

// An operation of what is installed behind a facade, as the facade's own.
template <auto Operation, auto Installed>
struct Forwarded;

template <class Interface, class R, class... A, R (Interface::*Operation)(A...), auto Installed>
struct Forwarded<Operation, Installed> {
    R operator()(A... arguments) const { return (Installed().*Operation)(std::forward<A>(arguments)...); }
};

}
