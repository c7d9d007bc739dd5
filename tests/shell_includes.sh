#!/usr/bin/env bash
# shell_includes.sh SOURCE: each folder of the game includes only those that stand before it.
set -eu
cd "$1"
before=()
wrong=0
for folder in engine protocol data app player ui net battle features tutorial title cheat start; do
    before+=("$folder/")
    others=$(printf '%s\n' */ | grep -vxF "$(printf '%s\n' "${before[@]}")" | paste -sd '|')
    if grep -rnE "#include *[\"<](\.\./)*($others)" "$folder"; then wrong=1; fi
done
if ((wrong)); then
    echo "These files include what stands after them in docs/design.md: tell it through app/news.h, take a value, or move the code there."
    exit 1
fi
