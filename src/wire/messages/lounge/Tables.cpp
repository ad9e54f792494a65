// Defines the table of each message in the lounge family.
#define TABLES_OF "wire/messages/lounge/All.def"
#include "wire/codec/Tables.h"
