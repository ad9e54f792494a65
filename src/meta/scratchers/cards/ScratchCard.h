#pragma once

#include "graph/Blackboard.h"
#include "meta/scratchers/cards/ScratcherCellAssets.h"
#include "state/Lists.h"
#include "wire/messages/Reward.h"

namespace Korvane {

using ScratcherRule = ClientModels::RewardScratcherRule;

// What the server has printed on a card, out of its RewardResultScratcher.
class ScratchCard {
public:
    struct Cell {
        ClientModels::ScratcherSymbolType type;
        int symbol;
        int64_t prize;
        int cover;
        bool isHighWin, isHit;
        const ScratcherSymbolAsset* sign;

        bool HasSymbol() const { return type != ClientModels::ScratcherSymbolType::PRIZE; }
        bool HasPrize() const { return type != ClientModels::ScratcherSymbolType::SYMBOL; }
    };

    // One that came as a reward has prizes that grow with the player.
    ScratchCard(Ref<Blackboard> result, const ScratcherCellAssets& assets, bool isReward);

    template <class T>
    T Read(std::string_view key) const {
        return BlackboardQueryUtils::ReadValue<T>(result, key);
    }
    int Count(std::string_view key) const { return Read<int>(key); }
    // A list in each element of a list.
    template <class T>
    std::vector<List<T>> ReadRows(std::string_view listKey, std::string_view key) const {
        std::vector<List<T>> rows;
        for (Blackboard* const row : Read<BlackboardList>(listKey))
            rows.push_back(BlackboardQueryUtils::ReadValue<List<T>>(row, key));
        return rows;
    }
    int64_t GetAmount(int64_t prize) const;
    std::vector<int64_t> ReadAmounts(std::string_view key) const;

    const ScratcherRule rule;
    const ClientModels::ScratcherName name;
    const int64_t credit;
    std::vector<Cell> cells;

private:
    const Ref<Blackboard> result;
    const bool isReward;
};

}
