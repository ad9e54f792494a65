// Defines the table of each message in the lobby family.
#define TABLES_OF "wire/messages/lobby/All.def"
#include "wire/codec/Tables.h"
