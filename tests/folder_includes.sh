#!/usr/bin/env bash
# folder_includes.sh SOURCE: each folder of the game may include only itself and the folders above it in the list of
# docs/design.md.
set -eu
cd "$1"
allowed=()
failed=0
for folder in engine protocol data app player ui net battle features tutorial title cheat start; do
    allowed+=("$folder/")
    forbidden=$(printf '%s\n' */ | grep -vxF "$(printf '%s\n' "${allowed[@]}")" | paste -sd '|')
    if grep -rnE "#include *[\"<](\.\./)*($forbidden)" "$folder"; then failed=1; fi
done
if ((failed)); then
    echo "These lines include a folder that their own folder must not know: see \"The folders\" in docs/design.md."
    echo "Announce the event through app/news.h, pass the value as an argument, or move the code to the other folder."
    exit 1
fi
