#pragma once

#include <string_view>

namespace Engine {

namespace Detail {

struct DottedName {
    char text[256] = {};
    size_t length = 0;

    // From the signature of NameOfType. The compiler runs this for every class, so it keeps to bare pointers.
    constexpr explicit DottedName(const char* at) {
        while (*at != '=') ++at;
        for (at += 2; at[1]; ++at) {
            // What only one file sees is named as if all did.
            constexpr char HIDDEN[] = "(anonymous namespace)::";
            if (*at == '(' && __builtin_strncmp(at, HIDDEN, sizeof HIDDEN - 1) == 0) at += sizeof HIDDEN - 1;
            text[length++] = *at == ':' ? '.' : *at;
            if (*at == ':') ++at;
        }
    }
};

template <class T>
constexpr DottedName NameOfType() {
    return DottedName(__PRETTY_FUNCTION__);
}
template <class T>
constexpr DottedName DOTTED = NameOfType<T>();

}

// The full name of a type as content and log lines write it: RedoDoror.RandomAction.
template <class T>
constexpr std::string_view FullName() {
    return {Detail::DOTTED<T>.text, Detail::DOTTED<T>.length};
}

}
