// Defines the table of each message in the inbox family.
#define TABLES_OF "wire/messages/inbox/All.def"
#include "wire/codec/Tables.h"
