#pragma once

#include "core/Namespaces.h"
#include "engine/content/Content.h"
#include "engine/files/Files.h"

// Values of any kind that content can hold, in files of JSON.
namespace RedoDoror::FileSystem {

// The kind's default for an empty file.
template <class T>
T LoadJsonAsset(const std::filesystem::path& path) {
    T value{};
    const std::string text = Files::Read(path);
    if (text.empty()) return value;
    Content content(path.string());
    TypeOf<T>().Read(&value, Json::Parse(text), content);
    return value;
}

template <class T>
void SaveJsonAsset(const std::filesystem::path& path, const T& obj) {
    Files::Write(path, TypeOf<T>().Write(&obj).Write());
}

}
