// Reading and writing two answers of the server, against the code that the protobuf library generates for them, and
// copying them into blackboards.
#include <google/protobuf/arena.h>

#include <nlohmann/json.hpp>

#include <random>

#include "Figures.h"
#include "blackboard/BlackboardTree.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "engine/object/World.h"
#include "wire.pb.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"
#include "wire/messages/Session.h"
#include "wire/messages/Social.h"

using namespace Korvane::ClientModels;

namespace {

// Fills answers as a player of some years gets them.
class Answers {
public:
    // Every random value comes from one generator in the order of these statements, so adding or
    // moving a draw changes all that follow it, the spin made afterwards included.
    LobbyResponseV8 MakeLobby() {
        LobbyResponseV8 lobby;
        SetHeader(lobby);
        lobby.slotListId = MakeId();
        AddSlots(lobby.slotList, 260);
        AddSlots(lobby.vipSlotList, 30);
        AddProfiles(lobby.celebrityList, 12);
        for (int i = 0; i < 60; ++i) lobby.friendList.push_back(MakeFriend());
        for (int i = 0; i < 12; ++i) lobby.onlineFriendUserIdList.push_back(MakeId());
        lobby.lastCollectTimestamp = MakeTime();
        lobby.timeBonusCooltime = 3600000;
        AddProfiles(lobby.friendRecommendationList, 20);
        for (int i = 0; i < 260; ++i) lobby.gameInfoList.push_back(MakeGame(1000 + i));
        // The games have the ids 1000 to 1259, the same as the slots above; jackpots are made for
        // the first 80 of them, 1000 to 1079.
        for (int i = 0; i < 80; ++i) lobby.jackpotInfoForLobbyList.push_back(MakeJackpots(1000 + i));
        for (int i = 0; i < 20; ++i) lobby.favoriteSlotIdList.push_back(Number(1000, 1260));
        lobby.favoriteSlotUiIndex = 3;
        lobby.userSyncInfo = MakeSync();
        lobby.clubId = Number(1, 100000);
        AddProfiles(lobby.clubOnlineList, 20);
        for (int i = 0; i < 4; ++i) lobby.slotBannerGroupList.push_back(MakeBanners());
        // The keys are 100, 200 and so on up to 3000, so the map has 30 entries.
        for (int i = 1; i <= 30; ++i) lobby.winxNumeratorDict[i * 100] = Number(1, 1000000);
        return lobby;
    }

    SlotSpinResponseV3 MakeSpin() {
        SlotSpinResponseV3 spin;
        SetHeader(spin);
        // The pieces join into one string without line breaks. To both readers it is a single text
        // field that they don't parse, so a spin is mostly one long string, where the lobby is
        // many small messages.
        spin.contents =
            R"({"earn_credit":2250000,"result":{"reel_output_list":[12,44,3,71,29],"mystery_symbols":{"2":7,"9":7}},)"
            R"("base_output_list":[{"value":[4,1,4,7,3]},{"value":[4,8,10,4,1]},{"value":[9,4,2,4,6]},{"value":)"
            R"([7,7,4,5,2]}],"base_final_output_list":[{"value":[4,1,4,7,3]},{"value":[4,8,7,4,1]},{"value":[9,4,7,4,)"
            R"(6]},{"value":[7,7,4,5,2]}],"replace_column_list":[false,true,false],"scatter_level_list":[0,0,1,0,0],)"
            R"("bonus_result":[{"bonus_id":23103,"uid":"5f1c0c2e9d3b4a7f8e6d1b20","spin_count":10,"multiplier":2,)"
            R"("earn_credit":1250000},{"bonus_id":23104,"uid":"5f1c0c2e9d3b4a7f8e6d1b21","grade":1,"earn_credit":)"
            R"(500000}],"custom_data":{"symbol_merge_count":[0,2,5,1],"collected_credit":375000,"level":3}})";
        spin.userSyncInfo = MakeSync();
        spin.nextMysteryGiftLevel = 900;
        spin.earnFinder = 2;
        return spin;
    }

private:
    // Both ends are included, and least must not be above most. Each call makes a new
    // distribution, but the generator carries on.
    int64_t Number(int64_t least, int64_t most) { return std::uniform_int_distribution(least, most)(random); }
    bool OneIn(int count) { return Number(1, count) == 1; }
    // The last index is the length of letters minus one, so 16 hex digits give 0 to 15; letters
    // must not be empty. A length of zero gives an empty text.
    std::string MakeText(const char* letters, int64_t length) {
        const int64_t last = static_cast<int64_t>(std::string_view(letters).size()) - 1;
        std::string text;
        while (length-- > 0) text += letters[Number(0, last)];
        return text;
    }
    std::string MakeId() { return MakeText("0123456789abcdef", 24); }
    std::string MakeName() { return MakeText("aeioulnrst ", Number(4, 18)); }
    std::string MakeUrl() { return "https://images.example.com/" + MakeId() + ".png"; }
    // The values span a narrow range just above 1.7 * 10^12, so each needs 41 bits and, written as
    // a varint, takes six bytes.
    int64_t MakeTime() { return 1700000000000 + Number(0, 1000000000); }

    // Works for any answer that has these three members. The common part is filled first and
    // assigned whole.
    template <class T>
    void SetHeader(T& answer) {
        answer.error = Error::OK;
        CommonResponse common;
        common.ongoingEventTimestamp = MakeTime();
        common.ongoingEventIdList = {12, 310, 311, 9000};
        common.blockseq = 120;
        answer.common = common;
        answer.serverTime = MakeTime();
    }

    UserSyncInfo MakeSync() {
        UserSyncInfo sync;
        sync.credit = Number(0, 1000000000000);
        sync.requiredExp = Number(0, 1000000000);
        sync.requiredExpMax = 1000000000;
        sync.level = static_cast<int>(Number(200, 3000));
        sync.rp = Number(0, 10000000);
        sync.accRp = Number(0, 100000000);
        sync.piggyCredit = Number(0, 10000000000);
        sync.totalSpinCount = static_cast<int>(Number(0, 1000000));
        sync.gem = Number(0, 10000);
        return sync;
    }

    // Ids start at 1000 on each call, so the 30 VIP slots repeat the first ids of the long list.
    // The end time is set for about one slot in ten and otherwise left unset, so the messages
    // differ in size as well as in values.
    void AddSlots(MessageList<Slot>& slots, int count) {
        for (int i = 0; i < count; ++i) {
            SlotFlags flags;
            flags.isLong = OneIn(6);
            flags.tag = OneIn(8) ? SlotFlagTagType::NEW : SlotFlagTagType::NONE;
            flags.status = SlotFlagStatusType::NONE;
            if (OneIn(10)) flags.endTimestamp = MakeTime();
            Slot slot;
            slot.flags = flags;
            slot.gameId = 1000 + i;
            slots.push_back(slot);
        }
    }

    void AddProfiles(MessageList<UserProfile>& profiles, int count) {
        for (int i = 0; i < count; ++i) {
            UserProfile profile;
            profile.userId = MakeId();
            profile.name = MakeName();
            profile.profileUrl = MakeUrl();
            profile.tier = static_cast<int>(Number(0, 8));
            // Set for about half the profiles, as is the country, so that readers meet both
            // present and absent fields.
            if (OneIn(2)) profile.clubId = Number(1, 100000);
            profile.lastOnlineTimestamp = MakeTime();
            profile.level = static_cast<int>(Number(1, 3000));
            if (OneIn(2)) profile.countrySelected = "US";
            profiles.push_back(profile);
        }
    }

    FriendInfo MakeFriend() {
        FriendInfo info;
        info.userId = MakeId();
        info.name = MakeName();
        info.profileUrl = MakeUrl();
        info.tier = static_cast<int>(Number(0, 8));
        info.lastLoginTimestamp = MakeTime();
        info.type = FriendType::FACEBOOK;
        info.receivedGiftCount = static_cast<int>(Number(0, 2));
        info.lastSendGiftTimestamp = MakeTime();
        info.accepted = true;
        info.level = static_cast<int>(Number(1, 3000));
        info.lastOnlineTimestamp = MakeTime();
        if (OneIn(2)) info.clubId = Number(1, 100000);
        return info;
    }

    GameInfo MakeGame(int id) {
        GameInfo game;
        game.enumId = MakeName();
        game.gameTitle = MakeName();
        game.gameId = id;
        game.minBet = 1000;
        // Between 1,000,000 and 1,000,000,000, so it is always above minBet. The product is
        // computed in 64 bits, because Number returns int64_t.
        game.maxBet = Number(1, 1000) * 1000000;
        game.minLevel = static_cast<int>(Number(0, 100));
        game.gameType = GameType::SLOT_MACHINE;
        game.unlockStatus = OneIn(5) ? GameUnlockStatus::LOCKED : GameUnlockStatus::UNLOCKED;
        game.orientation = OneIn(3) ? Orientation::PORTRAIT : Orientation::LANDSCAPE;
        // One address is drawn and given to both fields; five games in six have neither.
        if (OneIn(6)) game.shortImageUrl = game.longImageUrl = MakeUrl();
        game.minClientVersion = static_cast<int>(Number(0, 300));
        return game;
    }

    JackpotInfoForLobbyV5 MakeJackpots(int gameId) {
        JackpotInfoForLobbyV5 jackpots;
        jackpots.gameId = gameId;
        // The draw happens once, when the loop starts, so a game gets one to four jackpots.
        for (int64_t i = Number(1, 4); i > 0; --i) {
            JackpotInfo jackpot;
            jackpot.prev = Number(1000000, 100000000000);
            jackpot.current = jackpot.prev + Number(0, 1000000);
            jackpot.min = 1000000;
            jackpot.max = 100000000000;
            jackpots.jackpots.push_back(jackpot);
        }
        return jackpots;
    }

    SlotBannerGroup MakeBanners() {
        SlotBannerNotice notice;
        notice.id = MakeId();
        notice.comment = MakeName();
        notice.startTimestamp = notice.endTimestamp = MakeTime();
        SlotBanner banner;
        banner.slotBannerType = SlotBannerType::LANDSCAPE;
        // The same notice goes in three times, so its id and text are equal in all of them.
        for (int i = 0; i < 3; ++i) banner.noticeList.push_back(notice);
        SlotBannerGroup group;
        group.id = static_cast<int>(Number(1, 1000));
        group.slotBannerGroupType = SlotBannerGroupType::PORTRAIT;
        group.slotBannerList.push_back(banner);
        return group;
    }

    // The fixed seed gives the same answers in every run of a build, so sizes and times can be
    // compared between runs.
    std::mt19937_64 random{1};
};

// Declared ahead because the two overloads call each other: a field that holds a message goes back
// to the one for tables.
nlohmann::json MakeJson(const MessageTable& table, const void* message);

// Here value points at a single item, also when the field is repeated, and kind decides what type
// is read from there. Kinds not named are read as 32-bit integers; maps never get here, as the
// caller skips them.
nlohmann::json MakeJson(const FieldTable& field, const void* value) {
    switch (field.kind) {
    case FieldKind::Int64: return As<int64_t>(value);
    case FieldKind::UInt32: return As<uint32_t>(value);
    case FieldKind::Bool: return As<bool>(value);
    case FieldKind::String: return As<std::string>(value);
    case FieldKind::Message: return MakeJson(field.Of<MessageTable>(), As<AnyMessage>(value).Get());
    default: return As<int32_t>(value);
    }
}

// The tree that a message becomes in blackboards, in the JSON library.
nlohmann::json MakeJson(const MessageTable& table, const void* message) {
    auto object = nlohmann::json::object();
    for (const FieldTable& field : table.fields) {
        // Leaves out maps and single messages that aren't set. The test for repeated fields has to
        // come before the one for an unset message, since value then points at a list and not at a
        // message. Zeros and empty strings are kept.
        const void* const value = field.In(message);
        if (field.kind == FieldKind::Map ||
            (field.kind == FieldKind::Message && !field.isRepeated && !As<AnyMessage>(value)))
            continue;
        nlohmann::json& member = object[std::string(field.name)];
        if (!field.isRepeated) {
            member = MakeJson(field, value);
            continue;
        }
        const Items items = field.list->getItems(value);
        // Set before the loop so that an empty list becomes [] and not null.
        member = nlohmann::json::array();
        for (size_t i = 0; i < items.count; ++i)
            member.push_back(MakeJson(field, static_cast<const char*>(items.first) + i * field.list->itemSize));
    }
    return object;
}

void MeasureCopy(Figures& figures, const LobbyResponseV8& lobby) {
    Engine::World world;
    Engine::Blackboard* const bb = Korvane::BlackboardUtils::CreateBlackboard("Lobby");
    // Both sides also pay for clearing away the previous result: ours in the world's frame, the
    // other when the new tree is assigned over the old one, which the lambda keeps between runs
    // for that purpose.
    const auto [ours, theirs] = QuickestOfTwo(
        300,
        [&] {
            Korvane::ClientAPI2Blackboard::Serialize(bb, lobby);
            world.Frame(0.01);  // destroys what was there before
        },
        [&, tree = nlohmann::json()]() mutable { tree = MakeJson(LobbyResponseV8::TABLE, &lobby); });
    figures.AtMost("copying the lobby into blackboards, times building the same in JSON", ours / theirs, 1);
}

template <class Ours, class Theirs>
void Measure(Figures& figures, const std::string& name, const std::string& body, int times) {
    // Besides being the first reading, these two objects are what the writing runs serialize over
    // and over.
    const auto ours = Ours::Deserialize(body);
    Theirs theirs;
    // Stops the benchmark if the library can't parse the bytes or finds fields in the outer
    // message that its schema lacks, since the times would then compare different work.
    if (!theirs.ParseFromString(body) || theirs.GetReflection()->GetUnknownFields(theirs).field_count() > 0)
        throw std::logic_error("the two don't read the same");
    // Runs the work several times per measurement, as one pass over a small answer is short for a
    // clock. The work is copied into the returned lambda, but it refers to locals of Measure and
    // so must not outlive it.
    const auto repeat = [times](auto run) {
        return [times, run] {
            for (int i = 0; i < times; ++i) run();
        };
    };
    const auto read = repeat([&] { Ours::Deserialize(body); });
    const auto [ourRead, theirRead] = QuickestOfTwo(300, read, repeat([&] { Theirs().ParseFromString(body); }));
    // Our reading is timed again next to the arena, so that both sides of this ratio come from the
    // same spell. The arena is made and freed in every pass, and that counts too.
    const auto [ourReadAgain, theirReadInArena] =
        QuickestOfTwo(300, read, repeat([&] {
                          google::protobuf::Arena arena;
                          google::protobuf::Arena::CreateMessage<Theirs>(&arena)->ParseFromString(body);
                      }));
    const auto [ourWrite, theirWrite] =
        QuickestOfTwo(300, repeat([&] { ours.Serialize(); }), repeat([&] { theirs.SerializeAsString(); }));
    // Times are in seconds for all passes together: 0.004 s for 20 passes is 0.0002 s each,
    // printed as 200.00 us.
    std::printf("%s: %zu bytes, read in %.2f us, written in %.2f us\n", name.c_str(), body.size(),
                ourRead / times * 1e6, ourWrite / times * 1e6);
    // The library's time is divided by ours, so more is better: 34 us against 20 us gives just
    // 1.7.
    figures.AtLeast((name + ": times as fast to read as the protobuf library").c_str(), theirRead / ourRead, 1.7);
    // A ratio of times can't be below 0, so this figure is there to be seen and doesn't fail the
    // run.
    figures.AtLeast((name + ": the same, when that has an arena").c_str(), theirReadInArena / ourReadAgain, 0);
    figures.AtLeast((name + ": times as fast to write").c_str(), theirWrite / ourWrite, 1.7);
}

}

int main() {
    Figures figures;
    Answers answers;
    const LobbyResponseV8 lobby = answers.MakeLobby();
    // Our own writer makes the bytes that both sides read. The lobby itself is kept, as
    // MeasureCopy needs the message; of the spin only the bytes are used. It is far smaller, hence
    // 2,000 passes instead of 20.
    Measure<LobbyResponseV8, Peer::LobbyResponseV8>(figures, "the lobby", lobby.Serialize(), 20);
    Measure<SlotSpinResponseV3, Peer::SlotSpinResponseV3>(figures, "a spin", answers.MakeSpin().Serialize(), 2000);
    MeasureCopy(figures, lobby);
    return figures.GetExitCode();
}
