#!/bin/bash
# every_match_is_sound.sh MATCHES: four whole matches of the average user. Each is played to the claimed bonus without a
# fault, never stands still, and goes the same way a second time.
set -u
matches=$1
seeds=4 longest_dead_ball_s=10 longest_stuck_s=8

play() { "$matches" --seeds "1-$seeds" --jobs "$seeds"; }
figure() { grep -oP "\"$1\":\"?\K[^,\"}]+" <<<"$2"; }   # a line a match
fail() { echo "$1 (matches --seeds N --log tells a match line by line)"; exit 1; }
at_most() { [ "$(figure "$1" "$first" | awk -v limit="$2" '$1 <= limit' | wc -l)" = "$seeds" ] || fail "$1 is over $2"; }

first=$(play)
ended=$?
echo "$first"
[ $ended = 0 ] || fail "A match crashed, logged a fault or did not come to its end"
at_most longest_dead_ball_s $longest_dead_ball_s
at_most longest_stuck_s $longest_stuck_s
[ "$(figure hash "$first" | sort -u | wc -l)" = "$seeds" ] || fail "Different seeds gave the same match"
diff <(figure hash "$first") <(figure hash "$(play)") || fail "The second run went differently"
