#pragma once

#include "blackboard/json/Schema.h"

namespace RedoDoror {

// The JSON of the machines' contents. Requests are written with names that a strategy gives; answers become blackboards
// by schemas that ship with the content.
namespace BlackboardJson {

// The schemas by their names: some for as long as the app runs, and volatile ones that come and go with a game and hide
// others of their name.
using Schemas = OrderedMap<std::string, std::unique_ptr<SchemaProperty>>;

// Adds the schemas of a document, one entry or a list of them: {"name": "SlotSpin", "schema": {...}}. A name that is
// taken stays. Throws std::runtime_error, and adds nothing, when anything in it is wrong.
void LoadSchema(std::string_view document, bool volatility);
const Schemas& GetSchema(bool volatility);
const SchemaProperty* Get(std::string_view schemaName);
void UnloadVolatilitySchema();

// Writes JSON into a blackboard by the schema of that name; nothing without one. Throws std::runtime_error, and writes
// nothing, when the JSON is invalid or doesn't fit.
void DeserializeObject(Blackboard* bb, std::string_view json, std::string_view schemaName,
                       const INamingStrategy* namingStrategy = nullptr);
void DeserializeObject(Blackboard* bb, const Json& json, std::string_view schemaName,
                       const INamingStrategy* namingStrategy = nullptr);

// Names stay as they are until the app sets a strategy.
const INamingStrategy& GetCurrentNamingStrategy();
void SetCurrentNamingStrategy(std::shared_ptr<const INamingStrategy> strategy);

}

}
