// Defines the table of each message in the game family.
#define TABLES_OF "wire/messages/game/All.def"
#include "wire/codec/Tables.h"
