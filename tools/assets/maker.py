"""One run of the asset build after something has changed.

The state holds `made`, the hash of what each generated file was made from, and for each drawing without a
mistake its own hash, its files and the state of all it took from elsewhere, so that it need not be read again.
"""

import io
import os
import subprocess
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

import fonts
import sheets
import texts
from drawing import Library, digest
from lettering import Lettering
from markup import Mistake


def draw(svg, path, place):
    drawn = subprocess.run(["rsvg-convert"], input=svg.encode(), capture_output=True)
    if drawn.returncode:
        raise Mistake(place, drawn.stderr.decode().strip())
    if not path.endswith(".jpg"):
        return drawn.stdout
    from PIL import Image

    photo = io.BytesIO()
    Image.open(io.BytesIO(drawn.stdout)).convert("RGB").save(photo, "JPEG", quality=90, subsampling=0)
    return photo.getvalue()


class Maker:
    def __init__(self, assets, state):
        self.assets = assets
        self.made = state.get("made", {})
        self.drawings_before = state.get("drawings", {})
        self.drawings = {}
        self.owners = {}  # path: the place that makes it in this run
        self.mistakes = []
        self.jobs = []

    def run(self, sources, tools, listed):
        named = {os.path.relpath(path, self.assets.parent): Path(path) for path in sources}

        def contents(folder, ending):
            return {name: path.read_bytes() for name, path in named.items()
                    if name.startswith(folder) and name.endswith(ending) and path.exists()}

        with ThreadPoolExecutor(os.cpu_count()) as self.workers:
            for path, make in fonts.FILES.items():
                self._want(path, digest(Path(fonts.__file__).read_bytes()), "tools/assets/fonts.py", make)
            self._finish_jobs()
            wording = texts.read_tables(contents("assets/texts/", ".tsv"), self.mistakes)
            for path, text in texts.language_files(wording).items():
                self._want_content(path, text, "assets/texts")
            for path, files in listed.items():
                self._want_content(path, "".join(f"{file.name}\n" for file in files), "tools/assets/build.py")

            shared = contents("assets/art/shared/", ".svg")
            lettering = Lettering([self.assets / "fonts/default.ttf", self.assets / "fonts/chinese.otf"])
            library = Library(shared, wording, lettering, self.mistakes)
            version = digest(b"".join(tool.read_bytes() for tool in tools))
            for file, data in contents("assets/art/", ".svg").items():
                if file not in shared:
                    self._make_drawing(file, data, digest(data) + version, library)
            self._finish_jobs()
        self._remove_orphans()
        return {"made": self.made, "drawings": self.drawings, "mistakes": list(dict.fromkeys(map(str, self.mistakes)))}

    def _is_made(self, path, key):
        return self.made.get(path) == key and (self.assets / path).exists()

    def _make_drawing(self, file, data, key, library):
        before = self.drawings_before.get(file, {"key": None, "files": {}})
        if (before["key"] == key
                and all(library.state_of(need) == state for need, state in before["needs"].items())
                and all(self._is_made(*made) and made[0] not in self.owners for made in before["files"].items())):
            self.drawings[file] = before
            self.owners.update(dict.fromkeys(before["files"], file))
            return
        known_mistakes = len(self.mistakes)
        files, needs = {}, ()
        try:
            files, needs = sheets.files_of(file, data, library, self.mistakes)
        except Mistake as mistake:
            self.mistakes.append(mistake)
        except Exception as error:  # nonsense that no check foresaw must not stop the other drawings either
            self.mistakes.append(Mistake(file, repr(error)))
        keys = {path: self._want_content(path, content, place) for path, (content, place) in files.items()}
        if len(self.mistakes) == known_mistakes:
            self.drawings[file] = {"key": key, "files": keys, "needs": {need: library.state_of(need) for need in needs}}
        else:  # what it made before stays until it is mended
            self.drawings[file] = {"key": None, "files": {**before["files"], **keys}}

    def _want_content(self, path, content, place):
        if isinstance(content, sheets.Picture):
            return self._want(path, digest(content.svg), place, lambda: draw(content.svg, path, place))
        return self._want(path, digest(content), place, content.encode)

    def _want(self, path, key, place, make):
        if path in self.owners:
            self.mistakes.append(Mistake(place, f"{path} is also made in {self.owners[path]}"))
            return key
        self.owners[path] = place
        if not self._is_made(path, key):
            self.jobs.append((path, key, self.workers.submit(make)))
        return key

    def _finish_jobs(self):
        for path, key, job in self.jobs:
            try:
                self._write(path, job.result())
                self.made[path] = key
            except Mistake as mistake:
                self.mistakes.append(mistake)
        self.jobs = []

    def _write(self, path, data):
        """In one step, and only a change: a test of another build folder may be reading."""
        target, scratch = self.assets / path, self.assets / ".made/scratch"
        if not (target.exists() and target.read_bytes() == data):
            target.parent.mkdir(parents=True, exist_ok=True)
            scratch.write_bytes(data)
            scratch.replace(target)

    def _remove_orphans(self):
        wanted = self.owners.keys() | {path for drawing in self.drawings.values() for path in drawing["files"]}
        for path in self.made.keys() - wanted:
            (self.assets / path).unlink(missing_ok=True)
            del self.made[path]
        ignored = [".gitignore", ".made/", *sorted(self.made)]
        self._write(".gitignore", ("# Written by the asset build\n" + "".join(f"/{path}\n" for path in ignored)).encode())
