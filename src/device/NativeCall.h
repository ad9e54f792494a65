#pragma once

#include "core/Namespaces.h"
#include "engine/describe/Value.h"
#include "engine/object/Callback.h"

namespace Korvane {

// A class of the app's native side, called by the names of its methods. Where there is no such side, the desktop
// answers in its place.
struct NativeClass {
    std::string_view name;

    Value operator()(std::string_view method, std::initializer_list<Value> arguments = {}) const;
};
inline constexpr NativeClass AppActivity{"com.korvane.v3.AppActivity"};
inline constexpr NativeClass FacebookManager{"com.korvane.v3.FacebookManager"};
inline constexpr NativeClass NativeVideoAds{"com.korvane.v3.VideoAdsController"};

// Calls who waits for an answer, once. He may ask again meanwhile.
template <class... A>
void AnswerOnce(Callback<void(A...)>& waiting, const std::type_identity_t<A>&... answer) {
    std::exchange(waiting, nullptr)(answer...);
}

using TextCallback = Callback<void(const std::string&)>;

}
