#!/usr/bin/env bash
# changed_sounds.sh ORCHESTRA: after changes, only the sounds that they affect are rendered again, and the files are the
# same as if all had been rendered. Without scores, no file is deleted.
set -eu
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
mkdir "$work/scores"
recordings=/usr/share/sonic-pi/samples
cp $recordings/perc_snap.flac "$work/snap.flac"
printf '%s\n' 'wind noise decay 0.1s' 'hum noise decay 0.1s' "snap $work/snap.flac" >"$work/scores/instruments.txt"
for sound in same changed damaged removed; do printf '%s\n  wind C4\n' $sound; done >"$work/scores/some.txt"
printf 'other takes 2\n  hum C4\nrecorded\n  snap C4\n' >>"$work/scores/some.txt"
"$1" "$work/scores" "$work/kept"
touch -d yesterday "$work"/kept/effects/*  # so that the dates show which files are rendered again

# Change one sound, remove one, change the instrument of "other", damage an output file, and replace a recording.
sed -i '/^changed/ s/$/ loudness 0.5/; /^removed/,+1 d' "$work/scores/some.txt"
sed -i '/^hum/ s/0.1s/0.2s/' "$work/scores/instruments.txt"
truncate -s 2000 "$work/kept/effects/damaged.ogg"
cp $recordings/perc_snap2.flac "$work/snap.flac"
"$1" "$work/scores" "$work/kept"
"$1" "$work/scores" "$work/new"
diff -r -x .hashes "$work/new" "$work/kept"
rendered=$(cd "$work/kept/effects" && find . -name '*.ogg' -newermt '1 hour ago' | sort | xargs)
expected='./changed.ogg ./damaged.ogg ./other 2.ogg ./other.ogg ./recorded.ogg'
[ "$rendered" = "$expected" ] || { printf 'rendered again: %s\nexpected:       %s\n' "$rendered" "$expected"; exit 1; }

if "$1" "$work/missing" "$work/kept" 2>/dev/null; then
    echo "a missing folder of scores was accepted"
    exit 1
fi
diff -r -x .hashes "$work/new" "$work/kept" || { echo "without scores, files were deleted or changed"; exit 1; }
