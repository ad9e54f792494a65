/*
 * Stores entries in a vector in the order they came and finds them one by one up to 16, beyond
 * that through a table of hashed positions. OrderedMap makes the table when it outgrows that limit
 * and anew after a removal; an empty table means that the entries are searched directly.
 * Dictionary is a shared handle on such a map: its const methods change what all its copies see,
 * and the first write makes the map if there is none.
 */
#pragma once

#include <cstdint>
#include <cstring>
#include <functional>
#include <initializer_list>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

// The hash of a name or key. Takes the same time for any length: of a long text, only the ends count.
inline size_t HashText(std::string_view text) {
    const size_t size = text.size();
    uint64_t first = 0, last = 0;
    // The two reads may overlap, so up to 16 bytes each one counts: of 10 bytes they take 0 to 7
    // and 2 to 9. From 17 bytes on, texts that differ only in the middle collide, and the
    // comparison of keys tells them apart.
    if (size >= 8) {
        std::memcpy(&first, text.data(), 8);
        std::memcpy(&last, text.data() + size - 8, 8);
    } else if (size >= 4) {
        std::memcpy(&first, text.data(), 4);
        std::memcpy(&last, text.data() + size - 4, 4);
    } else if (size > 0) {
        // First, middle and last byte cover all of a text of one to three bytes.
        first = static_cast<uint8_t>(text[0]) | static_cast<uint8_t>(text[size / 2]) << 8;
        last = static_cast<uint8_t>(text[size - 1]);
    }
    // The size separates texts whose bytes read alike. Multiplying carries differences upwards, so
    // the upper half is folded down into the low bits, which pick the slot.
    const uint64_t mixed = (first ^ size) * 0x9e3779b97f4a7c15 ^ last * 0xc2b2ae3d27d4eb4f;
    return mixed ^ mixed >> 32;
}

template <class K>
struct KeyHash {
    size_t operator()(const K& key) const { return std::hash<K>()(key); }
};
template <>
struct KeyHash<std::string> {
    // Takes a view, so that looking up a literal builds no string.
    size_t operator()(std::string_view key) const { return HashText(key); }
};

// A map that keeps the order in which its keys came in. Small ones are searched in place; larger ones get an index.
// Pointers to values hold until the next insertion or removal.
template <class K, class V>
class OrderedMap {
public:
    using Entry = std::pair<K, V>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> items) {
        // When a key is listed twice, it keeps its first place and gets the last value.
        for (const auto& [key, value] : items) (*this)[key] = value;
    }

    size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

    template <class Q>
    const V* Find(const Q& key) const {
        const auto position = Position(key);
        return position < 0 ? nullptr : &entries[position].second;
    }
    template <class Q>
    V* Find(const Q& key) {
        return const_cast<V*>(std::as_const(*this).Find(key));
    }
    template <class Q>
    bool Contains(const Q& key) const {
        return Position(key) >= 0;
    }
    template <class Q>
    const V& at(const Q& key) const {
        if (const V* value = Find(key)) return *value;
        throw std::out_of_range("no such key in the dictionary");
    }

    // The value of the key, added with its default when the key is new.
    template <class Q>
    V& operator[](const Q& key) {
        if (V* value = Find(key)) return *value;
        if (entries.empty()) entries.reserve(8);
        entries.emplace_back(K(key), V());
        // The 17th entry is the first to need the table.
        if (entries.size() > SEARCHED_IN_PLACE) Index(entries.size() - 1);
        return entries.back().second;
    }

    template <class Q>
    bool Remove(const Q& key) {
        const auto position = Position(key);
        if (position < 0) return false;
        entries.erase(entries.begin() + position);
        // Erasing moves later entries forward, so the stored positions are wrong now. Going from
        // 17 to 16 leaves the table empty, which returns Position to searching directly.
        slots.clear();
        if (entries.size() > SEARCHED_IN_PLACE) Rebuild();
        return true;
    }
    void clear() {
        entries.clear();
        slots.clear();
    }

private:
    static constexpr size_t SEARCHED_IN_PLACE = 16;

    template <class Q>
    std::ptrdiff_t Position(const Q& key) const {
        if (slots.empty()) {
            for (size_t i = 0; i < entries.size(); ++i)
                if (entries[i].first == key) return static_cast<std::ptrdiff_t>(i);
            return -1;
        }
        // Walks from the hash to the key or to a free slot. The mask wraps the walk round because
        // the table's size is a power of two, and it ends because at least half the slots are
        // free.
        for (size_t slot = KeyHash<K>()(key);; ++slot) {
            const auto position = slots[slot & (slots.size() - 1)];
            if (position < 0 || entries[position].first == key) return position;
        }
    }

    void Index(size_t position) {
        // Keeps the table at least twice as large as the entries. The 17th makes one of 128 slots,
        // which serves up to 64 entries; the 65th makes one of 512. Rebuild allots four times the
        // entries, so its own calls of Index pass this check.
        if (slots.size() < 2 * entries.size()) return Rebuild();
        size_t slot = KeyHash<K>()(entries[position].first);
        while (slots[slot & (slots.size() - 1)] >= 0) ++slot;
        slots[slot & (slots.size() - 1)] = static_cast<int32_t>(position);
    }

    void Rebuild() {
        size_t size = 32;
        while (size < 4 * entries.size()) size *= 2;
        slots.assign(size, -1);
        for (size_t i = 0; i < entries.size(); ++i) Index(i);
    }

    std::vector<Entry> entries;
    std::vector<int32_t> slots;  // positions in entries by hash, -1 where free; empty while searched in place
};

// A dictionary that travels through blackboards and content: copies share one, like a List.
template <class K, class V>
class Dictionary {
public:
    using Entry = std::pair<K, V>;

    Dictionary() = default;
    Dictionary(std::initializer_list<Entry> items) : map(std::make_shared<OrderedMap<K, V>>(items)) {}

    // Has a map without entries, so IsNone is false, unlike for a default Dictionary.
    static Dictionary Empty() { return Dictionary(std::initializer_list<Entry>()); }

    bool IsNone() const { return !map; }
    Dictionary Copy() const {
        Dictionary copy;
        // Copies the entries into a map of its own; values that are themselves shared handles stay
        // shared. A copy of none is none.
        if (map) copy.map = std::make_shared<OrderedMap<K, V>>(*map);
        return copy;
    }

    size_t size() const { return map ? map->size() : 0; }
    bool empty() const { return size() == 0; }
    // Without a map, begin and end both come from the one static empty map, as iterators of
    // different vectors may not be compared.
    auto begin() const { return map ? map->begin() : Nothing().begin(); }
    auto end() const { return map ? map->end() : Nothing().end(); }
    template <class Q>
    V* Find(const Q& key) const {
        return map ? map->Find(key) : nullptr;
    }
    template <class Q>
    bool Contains(const Q& key) const {
        return Find(key) != nullptr;
    }
    template <class Q>
    V& operator[](const Q& key) const {
        return Made()[key];
    }
    template <class Q>
    bool Remove(const Q& key) const {
        return map && map->Remove(key);
    }
    void clear() const {
        if (map) map->clear();
    }

    // Compares identity, not content: two maps with equal entries differ, while two that are none
    // are equal.
    friend bool operator==(const Dictionary& a, const Dictionary& b) { return a.map == b.map; }

private:
    static OrderedMap<K, V>& Nothing() {
        static OrderedMap<K, V> nothing;
        return nothing;
    }
    OrderedMap<K, V>& Made() const {
        // Only this handle gets the new map. Copies taken while it was none stay none.
        if (!map) map = std::make_shared<OrderedMap<K, V>>();
        return *map;
    }

    mutable std::shared_ptr<OrderedMap<K, V>> map;
};

}
