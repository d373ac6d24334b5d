#!/usr/bin/python3
"""The asset build on a small project of its own."""

import json
import subprocess
import tempfile
import unittest
from pathlib import Path

from PIL import Image

PROJECT = Path(__file__).resolve().parents[2]
BUILD = PROJECT / "tools/assets/build.py"


def square(path, inside):
    return f'<picture path="{path}" size="40 20">{inside}</picture>'


class AssetBuild(unittest.TestCase):
    @classmethod
    def setUpClass(cls):  # one project for all, since its fonts take seconds
        folder = tempfile.TemporaryDirectory()
        cls.addClassCleanup(folder.cleanup)
        cls.assets = Path(folder.name) / "assets"

    def write(self, path, text):
        file = self.assets / path
        file.parent.mkdir(parents=True, exist_ok=True)
        file.write_text(text)
        self.addCleanup(file.unlink, missing_ok=True)

    def build(self, fails=False):
        run = subprocess.run([BUILD, "--root", self.assets.parent], capture_output=True, text=True, env={"PATH": "/usr/bin"})
        self.assertEqual(run.returncode != 0, fails, run.stderr)
        return run.stderr

    def colour(self, path):
        with Image.open(self.assets / path) as picture:
            return picture.convert("RGB").getpixel((20, 10))

    def test_a_change_of_a_shared_shape_redraws_only_its_users(self):
        shape = '<svg><defs><rect id="ground" width="40" height="20" fill="{}"/></defs></svg>'
        self.write("art/shared/shapes.svg", shape.format("#f00"))
        self.write("art/user.svg", "<svg>" + square("user.png", '<use href="#ground"/>') + "</svg>")
        self.write("art/other.svg", "<svg>" + square("other.png", '<circle r="9"/>') + "</svg>")
        self.build()
        self.assertEqual(self.colour("user.png"), (255, 0, 0))
        drawn = (self.assets / "other.png").stat().st_mtime_ns

        self.write("art/shared/shapes.svg", shape.format("#00f"))
        self.build()
        self.assertEqual(self.colour("user.png"), (0, 0, 255))
        self.assertEqual((self.assets / "other.png").stat().st_mtime_ns, drawn)

        (self.assets / "art/user.svg").unlink()
        self.build()
        self.assertFalse((self.assets / "user.png").exists())

    def test_words_are_written_and_drawn_for_each_edition(self):
        self.write("texts/shop.tsv", "# the shop\nbuy\t购买\tBuy & go\n")
        self.write("texts/activity.tsv", "rank\t排名\tRank\n")
        self.write("art/shared/palette.svg", (PROJECT / "assets/art/shared/palette.svg").read_text())
        self.write("art/sign.svg", "<svg>" + square("sign.png", '<words text="@buy" size="14"/>') + "</svg>")
        self.build()
        text = lambda path: (self.assets / path).read_text()
        self.assertIn("<key>buy</key><string>购买</string>", text("config/zh.xml"))
        self.assertNotIn("rank", text("config/zh.xml"))
        self.assertIn("排名", text("activity/config/zh.xml"))
        self.assertIn("<string>Buy &amp; go</string>", text("config/en.xml"))
        self.assertIn("<string>Rank</string>", text("config/en.xml"))
        self.assertNotEqual((self.assets / "sign.png").read_bytes(), (self.assets / "en/sign.png").read_bytes())

    def test_a_skeleton_gets_its_atlas_and_animations(self):
        self.write("art/box.svg", """<svg><skeleton path="spine/box">
            <part name="lid" size="20 20"><circle r="8"/></part>
            <anim name="open" time="1">lid y 0:0 1:30; event opened @.4</anim></skeleton></svg>""")
        self.build()
        self.assertIn("lid", (self.assets / "spine/box.atlas").read_text())
        self.assertTrue((self.assets / "spine/box.png").exists())
        self.assertIn("opened", json.dumps(json.loads((self.assets / "spine/box.json").read_text())["animations"]))

    def test_a_mistake_is_named_by_its_place_until_it_is_mended(self):
        self.write("art/good.svg", "<svg>" + square("good.png", '<circle r="9"/>') + "</svg>")
        for path, text, place in (
            ("texts/a.tsv", "one\t一\tOne\ntwo\t二\n", "assets/texts/a.tsv:2"),
            ("texts/a.tsv", "one\t一\tOne\none\t一\tOne\n", "assets/texts/a.tsv:2"),
            ("art/a.svg", "<svg>\n<picture></svg>", "assets/art/a.svg:2"),
            ("art/a.svg", "<svg>\n" + square("a.png", '<words text="@nothing"/>') + "</svg>", "assets/art/a.svg:2"),
            ("art/a.svg", "<svg>\n" + square("a.png", '<use href="#nothing"/>') + "</svg>", "assets/art/a.svg:2"),
            ("art/z.svg", "<svg>\n" + square("good.png", "") + "</svg>", "assets/art/z.svg:2"),
        ):
            with self.subTest(text):
                self.write(path, text)
                self.assertIn(place, self.build(fails=True))
                self.assertIn(place, self.build(fails=True))
                self.assertTrue((self.assets / "good.png").exists())
                (self.assets / path).unlink()
                self.build()


unittest.main()
