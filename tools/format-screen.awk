# Writes a screen file with one element a line, indented by its depth. Attributes that don't fit go on below it.
function indent(levels) { return sprintf("%" (2 * levels + 1) "s", "") }
function margin(levels) { return substr(indent(levels), 2) }

function writeTag(tag,    line, part) {
    match(tag, /^<[^ \n\/>]+/)
    line = margin(depth) substr(tag, 1, RLENGTH)
    tag = substr(tag, RLENGTH + 1)
    while (match(tag, /[^ \n=]+=("[^"]*"|'[^']*')/)) {
        part = substr(tag, RSTART, RLENGTH)
        tag = substr(tag, RSTART + RLENGTH)
        if (line ~ /=/ && length(line " " part) > 118) {
            print line
            line = margin(depth + 2) part
        } else line = line " " part
    }
    print line (tag ~ /\/>$/ ? "/>" : ">")
    if (tag !~ /\/>$/) depth++
}

{ all = all $0 "\n" }

END {
    while ((start = index(all, "<"))) {
        between = substr(all, 1, start - 1)
        if (between ~ /[^ \t\n]/) fault = 1   # screens have their texts in attributes
        if (between ~ /\n *\n/) print ""
        all = substr(all, start)
        if (all ~ /^<!--/) size = index(all, "-->") + 2
        else size = match(all, /^<([^>"']|"[^"]*"|'[^']*')*>/) ? RLENGTH : 0
        if (size < 3 || fault) { print FILENAME " cannot be read as a screen" >"/dev/stderr"; exit 1 }
        piece = substr(all, 1, size)
        all = substr(all, size + 1)
        if (piece ~ /^<[!?]/) print margin(depth) piece
        else if (piece ~ /^<\//) print margin(--depth) piece
        else writeTag(piece)
    }
}
