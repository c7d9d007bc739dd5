#!/usr/bin/env bash
# shell_includes.sh SOURCE [FOLDER...]: each folder of the shell includes only those that stand before it, and so no
# feature. Only the start-up with its main loop knows everybody. Without a FOLDER it looks at all of them.
set -eu
cd "$1"
shift
before=()
wrong=0
for folder in engine protocol data app player ui net battle; do
    before+=("$folder/")
    [[ $# = 0 || " $* " == *" $folder "* ]] || continue
    others=$(printf '%s\n' */ | grep -vxF "$(printf '%s\n' "${before[@]}")" | paste -sd '|')
    if grep -rnE "#include *[\"<](\.\./)*($others)" "$folder" | grep -v '^app/start_main\.'; then wrong=1; fi
done
if ((wrong)); then
    echo "These files include what stands above them: tell it through app/news.h, take a value, or move the code there."
    exit 1
fi
if grep -rnE '#include *["<](\.\./)*(features|title|tutorial|cheat)/' battle; then
    echo "A battle knows its mode, not its feature: make it a value or a hook of IFrameBattle, or tell it through battle/news.h."
    exit 1
fi
