#!/usr/bin/env bash
# shell_includes.sh SOURCE: the shell names no feature. Where it has news, it tells them through app/news.h.
set -eu
cd "$1"
knowEverybody=(
    'app/start_main\.'            # the start-up with its main loop
    'app/frame_load'              # the loading frames
    'ui/navi_(targets|steps)\.'   # the jump targets
    'ui/exit_manager\.cpp'        # the back key
    'player/user_data\.cpp'       # the spreading of the player's data
    'net/reconnect\.cpp'
    'net/(requests|answers)/'
)
all=$(grep -rnE '#include *["<](\.\./)*(features|battle|title|tutorial|cheat)/' app ui net player)
if grep -vE "^($(IFS='|' && echo "${knowEverybody[*]}"))" <<<"$all"; then
    echo "These files of the shell include a feature: tell it through app/news.h, or move the code there."
    exit 1
fi
if grep -rnE '#include *["<](\.\./)*(features|title|tutorial|cheat)/' battle; then
    echo "A battle knows its mode, not its feature: make it a value or a hook of IFrameBattle, or tell it through battle/news.h."
    exit 1
fi
