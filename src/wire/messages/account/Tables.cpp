// Defines the table of each message in the account family.
#define TABLES_OF "wire/messages/account/All.def"
#include "wire/codec/Tables.h"
