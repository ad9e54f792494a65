#pragma once

#include <string>
#include <string_view>

namespace RedoDoror {

// How names in content JSON relate to those of blackboards and of the program's types. A name that it returns holds
// until the next call.
class INamingStrategy {
public:
    virtual ~INamingStrategy() = default;
    virtual std::string_view ToJsonPropertyName(std::string_view propertyName) const = 0;
    virtual std::string_view ToBlackboardPropertyName(std::string_view propertyName) const = 0;
};

class DefaultNamingStrategy : public INamingStrategy {
public:
    std::string_view ToJsonPropertyName(std::string_view propertyName) const override { return propertyName; }
    std::string_view ToBlackboardPropertyName(std::string_view propertyName) const override { return propertyName; }
};

// extraBetPerTicket stands in JSON as extra_bet_per_ticket, bonusID as bonus_id. Names that begin with a capital stay.
class SnakeToCamelCaseNamingStrategy : public INamingStrategy {
public:
    std::string_view ToJsonPropertyName(std::string_view propertyName) const override;
    std::string_view ToBlackboardPropertyName(std::string_view propertyName) const override { return propertyName; }

private:
    static constexpr char UNDER_SCORE = '_';
    mutable std::string cachedStringBuilder;
};

}
