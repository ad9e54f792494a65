#pragma once

#include "core/Namespaces.h"
#include "state/inbox/InboxIconType.h"
#include "wire/enums/Reward.h"

namespace Engine {
class Blackboard;
}

namespace Korvane {

class InboxCellData;

// All that the client knows of one kind of reward: a row of the table in RewardKinds.cpp. The compiler asks for the row
// of a new kind, and for each part of it; what a kind doesn't have, its row says.
struct RewardKind {
    struct None {};

    // What a screen does when one has been granted.
    enum class Result { GoOn, Sound, Popup, EnterGame, VipLounge };
    // Where it shows: among rewards that were won, and on the packs of the shop that bring it.
    enum class Places { Nowhere, AmongRewards, OnPacks, Everywhere };

    // What a result changes of the state at once.
    struct Gain {
        using Function = void (*)(Blackboard* result);
        constexpr Gain(None) {}
        constexpr Gain(Function function) : function(function) {}
        Function function = nullptr;
    };
    // The variables that hold how much of it there is, in a promise and in a result; empty where it always counts 1.
    struct Amount {
        constexpr Amount(None) {}
        constexpr Amount(const char* promised, const char* granted) : promised(promised), granted(granted) {}
        constexpr Amount(const char* both) : Amount(both, both) {}
        const char *promised = nullptr, *granted = nullptr;
    };
    struct Look {
        constexpr Look(None) {}
        constexpr Look(Places places, const char* image, const char* icon = nullptr)
            : places(places), image(image), icon(icon) {}
        Places places = Places::Nowhere;
        const char* image = nullptr;  // behind "Image Common Reward "
        const char* icon = nullptr;   // the small one
    };
    // The keys of texts with nothing but the amount in them. Where one is missing, the screen puts its own together.
    struct Texts {
        constexpr Texts(None) {}
        constexpr Texts(const char* brief, const char* cell = nullptr, const char* mission = nullptr)
            : brief(brief), cell(cell), mission(mission) {}
        const char* brief = nullptr;    // where there is little room
        const char* cell = nullptr;     // below its image
        const char* mission = nullptr;  // as what a mission brings
    };
    // Who fills the places in the server's text, such as "{finder_count}".
    struct LetterText {
        using Function = void (*)(InboxCellData& cell);
        constexpr LetterText(None) {}  // it has none of its own
        constexpr LetterText(const char* place, const char* words = nullptr) : place(place), words(words) {}
        constexpr LetterText(Function function) : function(function) {}
        const char* place = nullptr;  // for the amount
        const char* words = nullptr;  // the key of a text around it
        Function function = nullptr;
    };
    // Its entry in the inbox.
    struct Letter {
        constexpr Letter(None) {}
        constexpr Letter(const char* button, InboxIconType icon, LetterText text)
            : isSent(true), button(button), icon(icon), text(text) {}
        bool isSent = false;
        const char* button = "OK";  // behind "INBOX_ITEM_BUTTON_"
        InboxIconType icon = InboxIconType::EMPTY;
        LetterText text = None();
    };
    // What the reports call it, and the event of one that was a gift.
    struct Report {
        constexpr Report(None) {}
        constexpr Report(const char* name, const char* gift = nullptr) : name(name), gift(gift) {}
        const char *name = nullptr, *gift = nullptr;
    };

    ClientModels::RewardType type;
    Result result;
    Gain gain;
    Amount amount;
    Look look;
    Texts texts;
    Letter letter;
    Report report;

    static const RewardKind& Of(ClientModels::RewardType type);

    bool IsAmongRewards() const { return look.places == Places::AmongRewards || look.places == Places::Everywhere; }
    // Whether it raises what every UserSyncInfo tells.
    bool IsBalance() const;
    bool IsOnPacks() const { return look.places == Places::OnPacks || look.places == Places::Everywhere; }
};

}
