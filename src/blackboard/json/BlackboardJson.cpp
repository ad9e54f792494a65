/*
 * Keeps two stores of named schemas and applies them to JSON to fill blackboards. A document is
 * parsed and turned into schemas first, then merged into one store; deserializing looks a schema
 * up by name, volatile store first, and runs it twice. The current naming strategy, also shared
 * state, applies where a caller passes none.
 */
#include "blackboard/json/BlackboardJson.h"

namespace RedoDoror {

namespace {

BlackboardJson::Schemas commonSchema, volatilitySchema;
std::shared_ptr<const INamingStrategy> currentNamingStrategy;

Json Parse(std::string_view text) {
    try {
        return Json::Parse(text);
    } catch (const Json::ParseError& error) {
        throw std::runtime_error(std::string("Invalid JSON string: ") + error.what());
    }
}

}

void BlackboardJson::LoadSchema(std::string_view document, bool volatility) {
    const Json root = Parse(document);
    // Schemas are built here first, so a malformed entry throws before either store changes. Of
    // two entries with one name in a document, the first counts.
    Schemas loaded;
    const auto load = [&](const Json& entry) {
        const auto* const name = entry["name"].As<std::string>();
        if (name && !loaded.Contains(*name)) loaded[*name] = CreateSchemaProperty(entry["schema"]);
    };
    if (root.Is<Json::Object>()) load(root);
    for (const Json& entry : root.Items()) load(entry);

    Schemas& schemas = volatility ? volatilitySchema : commonSchema;
    for (auto& [name, schema] : loaded)
        if (!schemas.Contains(name)) schemas[name] = std::move(schema);
}

const BlackboardJson::Schemas& BlackboardJson::GetSchema(bool volatility) {
    return volatility ? volatilitySchema : commonSchema;
}

const SchemaProperty* BlackboardJson::Get(std::string_view schemaName) {
    const auto* found = volatilitySchema.Find(schemaName);
    if (!found) found = commonSchema.Find(schemaName);
    return found ? found->get() : nullptr;
}

// Destroys the volatile schemas, so pointers that Get returned for them must no longer be used.
// Common schemas that they hid are found again.
void BlackboardJson::UnloadVolatilitySchema() { volatilitySchema.clear(); }

void BlackboardJson::DeserializeObject(Blackboard* bb, std::string_view json, std::string_view schemaName,
                                       const INamingStrategy* namingStrategy) {
    // Parsing comes before the lookup, so invalid JSON throws even when no schema has that name.
    DeserializeObject(bb, Parse(json), schemaName, namingStrategy);
}

void BlackboardJson::DeserializeObject(Blackboard* bb, const Json& json, std::string_view schemaName,
                                       const INamingStrategy* namingStrategy) {
    const SchemaProperty* const schema = Get(schemaName);
    if (!schema || !bb) return;
    const INamingStrategy& naming = namingStrategy ? *namingStrategy : GetCurrentNamingStrategy();
    schema->DeserializeObject(nullptr, json, naming);  // throws before anything is written
    schema->DeserializeObject(bb, json, naming);
}

// The reference to a set strategy may dangle once another replaces it; don't keep it.
const INamingStrategy& BlackboardJson::GetCurrentNamingStrategy() {
    static const DefaultNamingStrategy unchanged;
    return currentNamingStrategy ? *currentNamingStrategy : unchanged;
}

void BlackboardJson::SetCurrentNamingStrategy(std::shared_ptr<const INamingStrategy> strategy) {
    currentNamingStrategy = std::move(strategy);
}

}
