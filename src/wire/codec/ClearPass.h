// Between two passes over the message files: every macro of theirs means nothing again, but for what the pass gives it.
#undef ENUM
#undef VALUE
#undef END_ENUM
#undef MEMBERS
#undef MEMBER
#undef END_MEMBERS
#undef MESSAGE
#undef FIELD
#undef UNION
#undef END
#define ENUM(name_)
#define VALUE(name_, number_)
#define END_ENUM()
#define MEMBERS(name_, selector_)
#define MEMBER(value_, message_)
#define END_MEMBERS()
#define MESSAGE(name_)
#define FIELD(number_, name_, ...)
#define UNION(number_, name_, selector_, members_)
#define END()

// The headers of calls to the game server.
#undef REQUEST
#undef RESPONSE
#define REQUEST()              \
    FIELD(1, blockseq, uint32) \
    FIELD(2, ackMask, sfixed32)
#define RESPONSE()                   \
    FIELD(1, error, Error)           \
    FIELD(2, common, CommonResponse) \
    FIELD(3, serverTime, int64)
