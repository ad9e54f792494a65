#pragma once

#include "core/text/StringTable.h"
#include "lobby/ingame/counters/RollUp.h"
#include "ui/context/ContextElement.h"

namespace Korvane {

// A text whose coins roll up to their target.
class CoinCounter : public Component {
    OBJECT(CoinCounter)

    StringTableType tableType = StringTableType::Global;
    float progress = 0;  // the share of the target that it shows

    // With force it is there at once.
    virtual void SetTarget(int64_t target, bool force);

    void OnUpdate() override;

protected:
    void Begin(ContextElement* text, int64_t current, const RollUp::Pace& newPace);
    void Show() const;
    virtual const std::string& GetKey() const = 0;
    virtual RollUp::Pace GetPace() const { return pace; }
    virtual void OnArrived() {}

    int64_t currentCoins = 0, targetCoins = 0;

private:
    Ref<ContextElement> textElement;
    RollUp::Pace pace;
    RollUp rollUp;
};

// Tells all graphs when it has arrived.
class UpdateCoins : public CoinCounter {
    OBJECT(UpdateCoins)

    void Init(ContextElement* text, int64_t unitCoins, int64_t current, int64_t target, float minTime, float maxTime,
              float limitX, float limitY, std::string newKey, StringTableType table, std::string eventName);

protected:
    const std::string& GetKey() const override { return key; }
    void OnArrived() override;

private:
    std::string key, completeEventName;
};

// The player's own, in the navigation bar. In an upright room there is only space for a large number's short form.
class UpdateNaviUserCoins : public CoinCounter {
    OBJECT(UpdateNaviUserCoins)

    void Init(ContextElement* text, int64_t unitCoins, int64_t current, int64_t target, float minTime, float maxTime,
              float limitX, float limitY, std::string defaultKey, std::string simpleKey);
    // Not while "/isPossibleUpdateNavi" is off.
    void SetTarget(int64_t target, bool force) override;
    bool UseSimpleFormat() const;

    void OnEnable() override;
    void OnDisable() override;

protected:
    const std::string& GetKey() const override { return UseSimpleFormat() ? simpleFormatKey : defaultFormatKey; }
    RollUp::Pace GetPace() const override;

private:
    void OnInGameChanged(Variable&) { Show(); }

    std::string defaultFormatKey, simpleFormatKey;
    int64_t simplePowCoin = 0;  // from which on the short form is used; 0 for never
    Ref<Variable> isInGame;
};

}
