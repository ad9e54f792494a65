/*
 * Keeps keys and values in two parallel vectors, where a key and its value share one position, and
 * lets the engine read and write the pair as JSON. The Kind specializations at the end give both
 * class templates the same StoredKind, so they differ only in the text for unequal lengths.
 */
#pragma once

#include "core/Namespaces.h"
#include "engine/describe/Describe.h"
#include "engine/text/Format.h"

namespace RedoDoror {

// A dictionary that content gives to a component or asset, as two lists of the same length:
//
//     {"keys": ["Spin", "Stop"], "values": [0, 1]}
//
// Lists of different length and keys that come twice are refused, and leave it empty.
template <class K, class V>
class SerializedDictionary {
public:
    size_t size() const { return keys.size(); }
    // A linear search, null for a missing key. The pointer leads into the vector, so adding a key
    // or clearing can leave it dangling.
    V* Find(const K& key) {
        const auto found = std::find(keys.begin(), keys.end(), key);
        return found == keys.end() ? nullptr : &values[found - keys.begin()];
    }
    // The value of the key, added with its default when the key is new.
    V& operator[](const K& key) {
        if (V* const found = Find(key)) return *found;
        keys.push_back(key);
        return values.emplace_back();
    }
    void Clear() {
        keys.clear();
        values.clear();
    }

    static constexpr std::string_view UNEQUAL =
        "there are {0} keys and {1} values after deserialization. "
        "Make sure that both key and value types are serializable.";

    std::vector<K> keys;
    std::vector<V> values;
};

template <class K, class V>
class SerializableDictionary : public SerializedDictionary<K, V> {
public:
    // Hides the text of the base. StoredKind asks for Stored::UNEQUAL and so finds the one of the
    // exact type.
    static constexpr std::string_view UNEQUAL =
        "there are {0} keys and {1} after deserialization. Make sure that both key and value types are serializable.";
};

namespace Detail {

template <class Stored>
struct StoredKind {
    static std::string Name() { return std::string(FullName<Stored>()); }
    // Both checks look at the JSON before either list is read, so a refused input can't fill one
    // list without the other.
    static void Read(Stored& to, const Json& json, Content& content) {
        to.Clear();
        const Json &keys = json["keys"], &values = json["values"];
        const auto& all = keys.Items();
        if (all.size() != values.Items().size()) {
            const Value counts[] = {static_cast<int>(all.size()), static_cast<int>(values.Items().size())};
            return Engine::Detail::Fault(content, FormatText(Stored::UNEQUAL, counts));
        }
        // Searches from the front up to the key itself: in ["a", "b", "a"] the third key is found
        // at position 0 and refused.
        for (auto key = all.begin(); key != all.end(); ++key)
            if (std::find(all.begin(), key, *key) != key)
                return Engine::Detail::Fault(content, "the key " + key->Write() + " is there twice");
        TypeOf<decltype(to.keys)>().Read(&to.keys, keys, content);
        TypeOf<decltype(to.values)>().Read(&to.values, values, content);
    }
    static Json Write(const Stored& value) {
        return Json::Object{{"keys", TypeOf<decltype(value.keys)>().Write(&value.keys)},
                            {"values", TypeOf<decltype(value.values)>().Write(&value.values)}};
    }
    static void Detach(Stored& value, const CloneMap& clones) {
        TypeOf<decltype(value.keys)>().Detach(&value.keys, clones);
        TypeOf<decltype(value.values)>().Detach(&value.values, clones);
    }
};

}

}

template <class K, class V>
struct Engine::Kind<RedoDoror::SerializedDictionary<K, V>>
    : RedoDoror::Detail::StoredKind<RedoDoror::SerializedDictionary<K, V>> {};
// Needed beside the one above, since a specialization for the base does not match the derived
// class.
template <class K, class V>
struct Engine::Kind<RedoDoror::SerializableDictionary<K, V>>
    : RedoDoror::Detail::StoredKind<RedoDoror::SerializableDictionary<K, V>> {};
