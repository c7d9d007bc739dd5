#!/usr/bin/env bash
# repeatable_monkey.sh GAME SEED: lets the monkey play twice with the same seed. It must find no fault, and must do the
# same things at the same times.
set -euo pipefail
actions() {
    output=$("$1" --monkey "$2" 2>&1) || { tail -n 40 <<<"$output" >&2; return 1; }
    grep '^monkey: ' <<<"$output"
}
first=$(actions "$@")
second=$(actions "$@")
diff <(echo "$first") <(echo "$second") || { echo "With the same seed, the monkey has played differently."; exit 1; }
