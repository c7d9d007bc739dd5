#!/usr/bin/env bash
# content_errors.sh PACK ORCHESTRA CONTENT: the packer prints nothing if the content is right. For each mistake, it
# prints file, line and reason, and then fails without writing any files. The orchestra does the same for sounds/.
set -eu
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
cp -r "$3" "$work/content"
# To save time, the packer gets no movies and no rendered sounds: $work/sounds doesn't exist.
rm -r "$work/content/movies"
# The packer must ignore the temporary files of editors.
for file in .common.txt.swp '#common.txt#' common.txt~; do echo odd >"$work/content/texts/$file"; done
output=$("$1" "$work/content" "$work/sounds" "$work/right" 2>&1)
[ -z "$output" ] || { printf 'messages about right content:\n%s\n' "$output"; exit 1; }

expected=()
spoil() {  # FILE LINE REASON: appends a wrong line to the file, and expects a message with this reason (a regex)
    echo "$2" >>"$work/content/$1"
    expected+=("$1:$(wc -l <"$work/content/$1"): .*$3")
}
spoil ui/cguipopup.txt 'Odd 10y10' 10y10
spoil ui/cguipopup.txt 'Odd lable' 'mean "label"'
spoil ui/cguipopup.txt 'Odd buton_gold' 'mean "button_gold"'
spoil ui/cguipopup.txt 'Odd label #0' 'text 0'
spoil ui/cguipopup.txt 'Odd icon 987654' 'icon 987654'
spoil ui/cguipopup.txt 'Odd +UIImagesIcon=tab,tab_chosn' 'mean "tab_chosen"'
spoil ui/cguipopup.txt 'Odd label #captoin' '#captoin'
spoil inks.txt 'odd FFE2' odd
spoil include/anchors.txt 'Figure clips nobody' nobody
spoil effects/blows.txt 'template odd1,odd2 nothing_known' nothing_known
spoil clips/journey.txt 'Odd 1s then Nowhere' Nowhere
spoil look.txt 'odd fill red' odd
spoil art.txt 'odd nothing_known' nothing_known
spoil figures/leaf.svg '<text>Odd</text>' "can't draw <text>"
spoil figures/ord.svg '<g from="8"></g>' 'rank from 1 to 7'
spoil figures/odd.svg '<svg viewBox="0 0 240 240"><g></svg>' 'empty or damaged'
spoil things/ring.svg '<svg viewBox="0 0 9 9"><path d="M0 0h9v9z"/></svg>' 'same name'
spoil backgrounds/dusk.txt 'disc GGGGGGGG 1,1 1' disc
spoil sounds/instruments.txt 'odd "Fluet"' 'the font has no "Fluet"'
spoil sounds/instruments.txt 'mute decay 1s' 'mute makes no sound'
spoil sounds/battle.txt '  odds C4' 'no instrument odds'
spoil sounds/battle.txt '  flute C4 H4' '"H4" is no note'
spoil sounds/voices.txt '  voice_odd "hax" 200' 'say "x"'
spoil texts/common.txt '836 "Twice" | "二度"' 836
spoil texts/common.txt '95999x "Odd"' "isn't a number"
spoil texts/common.txt '95998 "Odd" size=2o' "isn't a number"
spoil tables/keyreward.txt $'9 1 1 icon="\xff"' UTF-8
spoil tables/GuildCastle.txt '{a+b} 1' 'calculated'
spoil tables/GuildCastle.txt 'each a=1:x..3' "isn't a range"
spoil tables/AcRank.txt $'each a=1..3\n"The same"' 'the same in each repetition'
spoil tables/ActSkillData.txt '1 1 Long All Low_MaxHp_Ally' 'one of .*Low_Hp_Ally'
spoil tables/FriendBase.txt 'tusker=7999' 'two rows have the name "tusker"'
spoil tables/FriendBase.txt '7031=7999' 'no column "7031"'
spoil tables/vipdata.txt '25 0' privilege
spoil tables/UILabelString.txt 'Nowhere Nowhere Nowhere' Nowhere
spoil tables/UIManager.txt 'Lobby COdder odder Popup' 'ui/odder.txt'
spoil tables/CollectionSoilderData.txt '4 99 1999' 'FriendBase.txt has no row with the code 1999'
sed -i 's/\[50000\]/[59990]/' "$work/content/server/drops.json"
expected+=('server/drops.json:12: ItemData.txt has no row with the code 59991')
sed -i 's/"code": 1083, "level": 12/"code": 1089, "level": 12/' "$work/content/server/players.json"
line=$(grep -n '"code": 1089' "$work/content/server/players.json" | cut -d: -f1)
expected+=("server/players.json:$line: FriendBase.txt has no row with the code 1089")
spoil server/calendar.json ']' "unexpected ']'"
if output=$("$1" "$work/content" "$work/sounds" "$work/wrong" 2>&1) || [ -e "$work/wrong" ]; then
    echo "The packer has packed wrong content."
    exit 1
fi
if output+=$("$2" "$work/content/sounds" "$work/wrong" 2>&1) || [ -e "$work/wrong" ]; then
    echo "The orchestra has rendered wrong scores."
    exit 1
fi
for line in "${expected[@]}"; do
    grep -q "$line" <<<"$output" || { printf 'missing message: %s\nin this output:\n%s\n' "$line" "$output"; exit 1; }
done
