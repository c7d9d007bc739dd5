#!/usr/bin/env bash
# one_course.sh GAME SEED: the monkey finds no fault, and does the same things at the same times when it plays again.
set -euo pipefail
course() {
    said=$("$1" --monkey "$2" 2>&1) || { tail -n 40 <<<"$said" >&2; return 1; }
    grep '^monkey: ' <<<"$said"
}
first=$(course "$@")
second=$(course "$@")
diff <(echo "$first") <(echo "$second")
