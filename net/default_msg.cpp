/*
 * Defines how DefaultMsg reads the fields that its class declares.
 */
#include "net/default_msg.h"

READS_ITS_FIELDS(DefaultMsg)
