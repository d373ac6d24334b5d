"""The game's two fonts, made from Debian's. Both are under the SIL Open Font License, which wants a
changed font to bear another name, and the licence to go with it."""

import io
import math
from pathlib import Path

LATIN = "/usr/share/fonts/truetype/quicksand/Quicksand-Bold.ttf"
CHINESE = "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc"
SIMPLIFIED_CHINESE = 2  # its number in the collection
LICENCES = ["/usr/share/doc/fonts-quicksand/copyright", "/usr/share/doc/fonts-noto-cjk/copyright"]
FATTER = 15  # on each side of a stroke, in thousandths of the font size


def _saved(font, name):
    for record in font["name"].names:
        if record.nameID in (1, 3, 4, 6, 16):
            record.string = name
    file = io.BytesIO()
    font.save(file)
    return file.getvalue()


def _fattened(points):
    """A clockwise contour, with each edge moved outwards."""

    def normal(index, step):
        x, y = points[index]
        for distance in range(1, len(points)):
            other_x, other_y = points[(index + step * distance) % len(points)]
            if length := math.hypot(other_x - x, other_y - y):
                return step * (y - other_y) / length, step * (other_x - x) / length
        return 0, 0

    for index, (x, y) in enumerate(points):
        (ax, ay), (bx, by) = normal(index, -1), normal(index, 1)
        reach = FATTER / max(1 + ax * bx + ay * by, 0.4)  # sharp corners grow no spikes
        yield round(x + (ax + bx) * reach + FATTER), round(y + (ay + by) * reach)


def latin():
    """The boldest round font there is, made bolder still."""
    from fontTools.ttLib import TTFont

    font = TTFont(LATIN, recalcTimestamp=False)
    glyphs = font["glyf"]
    for name in font.getGlyphOrder():
        glyph = glyphs[name]
        glyph.removeHinting()
        first = 0
        for last in glyph.endPtsOfContours if glyph.numberOfContours > 0 else []:
            for index, point in enumerate(_fattened(list(glyph.coordinates[first : last + 1])), first):
                glyph.coordinates[index] = point
            first = last + 1
        advance, bearing = font["hmtx"][name]
        font["hmtx"][name] = (advance + FATTER if advance else 0, bearing - FATTER // 2)
    for table in ("fpgm", "prep", "cvt "):
        if table in font:
            del font[table]
    return _saved(font, "OrchardRound")


def chinese():
    """The common characters (GB 2312), a twelfth of the whole font. Rare ones come from the system."""
    from fontTools import subset
    from fontTools.ttLib import TTFont

    pairs = (bytes([high, low]) for high in range(0xA1, 0xF8) for low in range(0xA1, 0xFF))
    cutter = subset.Subsetter(subset.Options(layout_features=[], hinting=False, notdef_outline=True))
    cutter.populate(text="".join(pair.decode("gb2312", "ignore") for pair in pairs) + "—·♥♪✓")
    font = TTFont(CHINESE, fontNumber=SIMPLIFIED_CHINESE, recalcTimestamp=False, recalcBBoxes=False)
    cutter.subset(font)
    return _saved(font, "OrchardChinese")


def licences():
    return b"\n".join(Path(file).read_bytes() for file in LICENCES if Path(file).exists())


FILES = {"fonts/default.ttf": latin, "fonts/chinese.otf": chinese, "fonts/licences.txt": licences}
