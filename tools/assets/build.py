#!/usr/bin/python3
"""Makes all that is generated below assets/: pictures, skeletons, fonts, language files and lists.

    build.py [--root FOLDER] [--pack ZPK_PROGRAM FOLDER]

What was made from what is noted in assets/.made/, which all build folders share; one run at a time works
there. A mistake in one drawing or table is reported, the rest is made, and the run fails at its end, unless
GAME_ASSETS_KEEP_GOING=1.
"""

import fcntl
import hashlib
import json
import os
import sys
from pathlib import Path

sys.dont_write_bytecode = True
TOOLS = Path(__file__).resolve().parent
# Folders of assets/ that the Chinese package leaves out: sources, the English package, and what lies beside them.
NOT_PACKED = ("art", "texts", "en", "loose")


def files_below(folder, leave_out=()):
    """The paths of all files, but for hidden ones."""
    found = []
    for parent, folders, files in os.walk(folder):
        folders[:] = [f for f in folders if not f.startswith(".") and not (parent == str(folder) and f in leave_out)]
        found += [f"{parent}/{file}" for file in files if not file.startswith(".")]
    return sorted(found)


def signature(paths):
    """Changes when one of the files is written, comes or goes."""
    marks = []
    for path in paths:
        try:
            status = os.stat(path)
            marks.append(f"{path} {status.st_mtime_ns} {status.st_size}")
        except FileNotFoundError:
            pass
    return hashlib.sha1("\n".join(marks).encode()).hexdigest()


def make(assets):
    """Brings the generated files up to date and gives the mistakes. Without a change it only looks at dates."""
    notes = assets / ".made/state.json"
    state = json.loads(notes.read_text()) if notes.exists() else {}
    tools = sorted(TOOLS.glob("*.py"))
    listed = {"TileMap/list.txt": sorted(assets.glob("TileMap/*.tmx")),
              "music/game/list.txt": sorted(assets.glob("music/game/*.ogg"))}
    sources = files_below(assets / "art") + files_below(assets / "texts")
    now = signature(tools + sources + sum(listed.values(), []))
    if state.get("signature") != now or not all(os.path.exists(f"{assets}/{path}") for path in state["made"]):
        from maker import Maker

        state = {**Maker(assets, state).run(sources, tools, listed), "signature": now}
        notes.with_suffix(".new").write_text(json.dumps(state))
        notes.with_suffix(".new").replace(notes)
    return state["mistakes"]


def pack(assets, program, folder):
    import subprocess

    folder.mkdir(parents=True, exist_ok=True)
    (assets / "en").mkdir(exist_ok=True)
    for name, source, leave_out in (("001_cn.zpk", assets, NOT_PACKED), ("001_en.zpk", assets / "en", ())):
        package, note = folder / name, folder.parent / f"{name}.packed"
        now = signature(files_below(source, leave_out) + [program])
        if not (package.exists() and note.exists() and note.read_text() == now):
            exceptions = [word for left_out in leave_out for word in ("--except", left_out)]
            subprocess.run([program, package, source, *exceptions], check=True)
            note.write_text(now)


def run(root=TOOLS.parent.parent, packing=None):
    """True when nothing is wrong."""
    assets = Path(root) / "assets"
    (assets / ".made").mkdir(exist_ok=True)
    with open(assets / ".made/lock", "w") as lock:
        fcntl.flock(lock, fcntl.LOCK_EX)
        mistakes = make(assets)
        if packing:
            fcntl.flock(lock, fcntl.LOCK_SH)
            pack(assets, packing[0], Path(packing[1]))
    for mistake in mistakes:
        print("error:", mistake, file=sys.stderr)
    return not mistakes


if __name__ == "__main__":
    import argparse

    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawTextHelpFormatter)
    parser.add_argument("--root", default=TOOLS.parent.parent)
    parser.add_argument("--pack", nargs=2)
    options = parser.parse_args()
    sys.exit(not (run(options.root, options.pack) or os.environ.get("GAME_ASSETS_KEEP_GOING") == "1"))
