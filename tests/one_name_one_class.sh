#!/bin/bash
# Two classes of one name in different files link without a word and then destroy each other's memory.
# Lists such names outside unnamed namespaces; fails when there are any.
cd "$(dirname "$0")/.." || exit 1
clashes=$(find engine scenery core config backend content app match competitions modes commentary cosmetics monetisation community \
               sidegame legacy tools/admin -name '*.?pp' 2>/dev/null | sort | xargs awk '
    FNR == 1                         { hidden = 0; space = "" }
    /^namespace \{/                  { hidden = 1 }
    /^namespace [A-Za-z_:]+ \{/      { space = $2 "::" }
    /^\} *\/\/ namespace/            { if (hidden) hidden = 0; else space = "" }
    !hidden && /^(class|struct) [A-Za-z_0-9]+( final)?( :| \{)/ {
        name = space $2
        if (name in file && file[name] != FILENAME) print name ": " file[name] " and " FILENAME
        file[name] = FILENAME
    }')
[ -z "$clashes" ] || { echo "$clashes"; exit 1; }
