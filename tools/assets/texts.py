"""The text tables, assets/texts/*.tsv, and the language files that the game reads."""

from collections import namedtuple

from markup import Mistake, property_list

Text = namedtuple("Text", "zh en place for_activity")


def read_tables(tables, mistakes):
    """The texts by key, from {file: bytes}. A faulty row is left out and joins the mistakes."""
    texts = {}
    for file, data in tables.items():
        for_activity = file.rpartition("/")[2].startswith("activity")
        for number, line in enumerate(data.decode(errors="replace").split("\n"), 1):
            if not line.strip() or line.startswith("#"):
                continue
            place = f"{file}:{number}"
            key, *words = line.rstrip("\r").split("\t")
            if len(words) != 2 or not key or not all(words):
                mistakes.append(Mistake(place, "a row needs key, Chinese and English, with tabs between them"))
            elif key in texts:
                mistakes.append(Mistake(place, f"the key {key} is taken in {texts[key].place}"))
            else:
                texts[key] = Text(*(word.replace("\\n", "\n") for word in words), place, for_activity)
    return texts


def language_files(texts):
    """The English edition has no file of its own for activities."""
    return {
        "config/zh.xml": property_list({key: t.zh for key, t in texts.items() if not t.for_activity}),
        "activity/config/zh.xml": property_list({key: t.zh for key, t in texts.items() if t.for_activity}),
        "config/en.xml": property_list({key: t.en for key, t in texts.items()}),
    }
