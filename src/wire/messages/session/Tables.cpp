// Defines the table of each message in the session family.
#define TABLES_OF "wire/messages/session/All.def"
#include "wire/codec/Tables.h"
