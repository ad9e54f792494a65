#include "blackboard/json/MapTypes.h"

#include "core/Namespaces.h"
#include "engine/base/Log.h"
#include "graph/Blackboard.h"

namespace RedoDoror {

namespace {

// Registered, so that graphs can name them too. Each costs a tenth of a second to compile, and all pairs of plain kinds
// would be 300: the usual keys get the usual values, the other keys only blackboards.
template <class K, class... V>
struct MapsByKey {
    TypeRegistration kinds[2 + 2 * sizeof...(V)]{
        TypeRegistration(TypeOf<Dictionary<K, Value>>()), TypeRegistration(TypeOf<Dictionary<K, Ref<Blackboard>>>()),
        TypeRegistration(TypeOf<Dictionary<K, V>>())..., TypeRegistration(TypeOf<Dictionary<K, List<V>>>())...};
};
template <class... K>
using UsualKeys = std::tuple<MapsByKey<K, bool, int, int64_t, float, double, std::string>...>;
template <class... K>
using OtherKeys = std::tuple<MapsByKey<K>...>;

const UsualKeys<int, int64_t, std::string> USUAL_MAPS;
const OtherKeys<bool, uint8_t, int8_t, int16_t, uint16_t, uint32_t, uint64_t, float, double> OTHER_MAPS;

}

const Type& GetMapType(const Type& key, const Type& value) {
    const auto find = [&](const Type& of) { return Type::Find("Dictionary<" + key.Name() + "," + of.Name() + ">"); };
    if (const Type* const exact = find(value)) return *exact;
    Fault("unusual map", "[Schema] There is no dictionary from {} to {}: its values are kept as any", key.Name(),
          value.Name());
    return *find(TypeOf<Value>());
}

}
