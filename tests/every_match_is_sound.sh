#!/bin/bash
# every_match_is_sound.sh MATCHES: four whole matches of the average user, others than those that are remembered. Each is
# played to the claimed bonus without a fault, and never stands still.
set -u
export LC_ALL=C   # elsewhere awk may want a decimal comma
seeds=4 longest_dead_ball_s=10 longest_stuck_s=8

figure() { grep -oP "\"$1\":\"?\K[^,\"}]+" <<<"$played"; }   # a line a match
fail() { echo "$1 (matches --seeds N --log tells a match line by line)"; exit 1; }
at_most() { [ "$(figure "$1" | awk -v limit="$2" '$1 <= limit' | wc -l)" = "$seeds" ] || fail "$1 is over $2"; }

played=$("$1" --seeds 6-9 --jobs "$seeds")
ended=$?
echo "$played"
[ $ended = 0 ] || fail "A match crashed, logged a fault or did not come to its end"
at_most longest_dead_ball_s $longest_dead_ball_s
at_most longest_stuck_s $longest_stuck_s
at_most give_ups 0
[ "$(figure hash | sort -u | wc -l)" = "$seeds" ] || fail "Different seeds gave the same match"
