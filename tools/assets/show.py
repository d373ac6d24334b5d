"""Puts assets on one sheet for looking at, after bringing them up to date.

Each THING counts from assets/ and may hold wildcards:
  ui/shop/*.png          pictures
  art/shop/shop.svg      all that a drawing makes
  spine/box/box.json     a skeleton: a row of poses for each animation (box.json:SKIN wears a skin)
  ui/shop.csb            a screen file, in both editions
"""

import argparse
import json
import os
import subprocess
import sys
import tempfile
from pathlib import Path

from PIL import Image, ImageDraw, ImageFont

import build
import poses

ROOT = build.TOOLS.parent.parent
ASSETS = ROOT / "assets"
MARGIN, CAPTION = 8, 16


def screen_program():
    if "GAME_SCREEN_PICTURE" in os.environ:
        return os.environ["GAME_SCREEN_PICTURE"]
    for command in (["-S", ".", "-B", "build/play", "-G", "Ninja"], ["--build", "build/play", "--target", "screen_picture"]):
        subprocess.run(["cmake", *command], cwd=ROOT, check=True, stdout=subprocess.DEVNULL)
    return ROOT / "build/play/screen_picture"


def screen(path, edition, options):
    with tempfile.NamedTemporaryFile(suffix=".png") as file:
        wishes = options.set + ["-" + name for name in options.hide]
        drawn = subprocess.run([screen_program(), path, file.name, edition, "1386" if options.tall else "1136", *wishes],
                               cwd=ROOT, env={**os.environ, "SDL_VIDEODRIVER": "offscreen"}, stdout=subprocess.PIPE)
        if drawn.returncode:
            sys.exit(1)
        picture = Image.open(file.name).convert("RGBA")
    spare = max(picture.height - int(float(drawn.stdout)) - 40, 0) // 2
    return picture.crop((0, spare, picture.width, picture.height - spare))


def paths_of(thing):
    thing = thing.removeprefix(str(ROOT) + "/").removeprefix("assets/")
    paths = sorted(str(path.relative_to(ASSETS)) for path in ASSETS.glob(thing))
    if not paths:
        sys.exit(f"there is no assets/{thing}")
    drawings = json.loads((ASSETS / ".made/state.json").read_text())["drawings"]
    for path in paths:
        if path.endswith(".svg"):
            made = drawings.get("assets/" + path, {"files": {}})["files"]
            skeletons = [p.removesuffix(".atlas") for p in made if p.endswith(".atlas")]
            yield from (p for p in made if p.endswith((".png", ".jpg")) and p[:-4].removeprefix("en/") not in skeletons)
            yield from (p + ".json" for p in skeletons if (ASSETS / f"{p}.json").exists())
        else:
            yield path


def tiles(options):
    """(caption, picture) for all that was asked for."""
    for thing, _, skin in (thing.partition(":") for thing in options.things):
        for path in paths_of(thing):
            if path.endswith(".csb"):
                for edition in [options.lang] if options.lang else ["zh", "en"]:
                    yield f"{path} {edition}", screen(path, edition, options)
            elif path.endswith(".json"):
                for name, row in poses.rows(ASSETS, path, skin, options.lang == "en"):
                    yield f"{Path(path).stem}: {name}", row
            elif path.endswith((".png", ".jpg")):
                yield path.removeprefix("ui/").removesuffix(".png"), Image.open(ASSETS / path).convert("RGBA")


def sheet(captioned, options):
    font = ImageFont.truetype(str(ASSETS / "fonts/default.ttf"), 11)
    x = y = MARGIN
    right = bottom = 0
    placed = []
    for caption, picture in captioned:
        picture = picture.resize([max(round(side * options.zoom), 1) for side in picture.size], Image.LANCZOS)
        width = max(picture.width, int(font.getlength(caption)))
        if x > MARGIN and x + width > options.width:
            x, y = MARGIN, bottom
        placed.append((caption, picture, x, y))
        x += width + MARGIN
        right, bottom = max(right, x), max(bottom, y + CAPTION + picture.height + MARGIN)
    whole = Image.new("RGBA", (right or 1, bottom or 1), options.ground)
    for caption, picture, x, y in placed:
        ImageDraw.Draw(whole).text((x, y), caption, "#102020", font)
        whole.alpha_composite(picture, (x, y + CAPTION))
    return whole.convert("RGB")


def main():
    parser = argparse.ArgumentParser("scripts/show", description=__doc__, formatter_class=argparse.RawTextHelpFormatter)
    parser.add_argument("things", nargs="+", metavar="THING")
    parser.add_argument("-o", "--output", default=ROOT / "build/show.png")
    parser.add_argument("--lang", choices=["zh", "en"], help="only this edition")
    parser.add_argument("--tall", action="store_true", help="screens at 640 x 1386")
    parser.add_argument("--set", action="append", default=[], metavar="NAME[=TEXT]", help="show a node, with a text or picture")
    parser.add_argument("--hide", action="append", default=[], metavar="NAME")
    parser.add_argument("--zoom", type=float, default=1)
    parser.add_argument("--width", type=int, default=1310, help="of the sheet")
    parser.add_argument("--ground", default="#a9c4b8")
    options = parser.parse_intermixed_args()
    build.run()
    Path(options.output).parent.mkdir(parents=True, exist_ok=True)
    sheet(tiles(options), options).save(options.output, compress_level=1)
    print(options.output)


if __name__ == "__main__":
    main()
