"""Reads the *.sounds files. Their format is described in assets/Audio/README.md."""

import re
from dataclasses import dataclass, field

# A sound may leave the loudness of its family by this much.
LOUDNESS_LEEWAY = 3


class Fault(Exception):
    """A mistake in the sources. Its message is shown to their author."""


@dataclass
class Layer:
    kind: str  # notes, synth, sample, voice, part or mix
    start_ms: int = 0
    level_db: float = 0
    name: str = ""
    text: str = ""
    effects: str = ""
    source: tuple = ()  # what the name stands for: an instrument, a Csound program, a score or a part's layers


@dataclass
class Recipe:
    """One rendering. Its repr() covers every source that it depends on, so it serves as the cache key."""

    path: str
    family: str
    options: dict
    layers: list
    place: str = field(repr=False)

    def number(self, option):
        return float(self.options[option])

    def paths(self):
        if "bars" not in self.options:
            return [self.path]
        return [f"{self.path}_{bar + 1}" for bar in range(int(self.options["bars"]))] + [self.options["ending"]]


def read_options(words):
    return dict((word + "=").split("=")[:2] for word in words)


class Sources:
    def __init__(self, folder):
        self.folder = folder
        self.families, self.instruments, self.parts, self.sounds = {}, {}, {}, []
        self.orchestra, *voices = re.split(r"\n(?=;.*\ninstr )", (folder / "voices.orc").read_text())
        self.voices = {re.search(r"(?m)^instr (\w+)", text)[1]: text for text in voices}
        for file in sorted(folder.glob("*.sounds")):
            self.read(file)

    def read(self, file):
        lines = None
        for number, line in enumerate(file.read_text().splitlines(), 1):
            head, _, effects = line.partition(" > ")
            keyword, *words = head.split() or ["#"]
            if keyword.startswith("#"):
                continue
            if line.startswith(" ") and lines is not None:
                lines.append(line.strip())
            elif keyword == "family" and words:
                self.families[words[0]] = read_options(words[1:])
            elif keyword == "instrument" and len(words) == 4:
                self.instruments[words[0]] = (*words[1:], effects)
            elif keyword == "part" and words:
                lines = self.parts[words[0]] = []
            elif keyword == "sound" and len(words) >= 2:
                lines = []
                self.sounds.append((f"{file}:{number}", words, lines))
            else:
                raise Fault(f"{file}:{number}: this line can't be read")

    def program(self, voice):
        """The Csound code of one voice and of those that it schedules; editing another voice leaves it unchanged."""
        scheduled = re.findall(r'schedule "(\w+)"', self.voices[voice])
        return "\n".join([self.orchestra, *(self.voices[name] for name in [*scheduled, voice])])

    def layer(self, line):
        head, _, effects = line.partition(" > ")
        if head.strip() == "mix":
            return Layer("mix", effects=effects)
        kind, start, level, name, *words = head.split()
        layer = Layer(kind, int(start), float(level), name, " ".join(words), effects)
        if kind == "notes":
            *layer.source, own_effects = self.instruments[name]
            layer.effects = f"{own_effects} {effects}".strip()
        elif kind == "synth":
            layer.source = (self.program(name),)
        elif kind == "voice":
            head, *voices = re.split(r"(?m)^V:", (self.folder / "Scores" / name).read_text())
            layer.source = (head + dict(voice.split("\n", 1) for voice in voices)[layer.text],)
        elif kind == "part":
            fill = lambda match: words[int(match[1]) - 1]
            layer.source = tuple(self.layer(re.sub(r"\$(\d)", fill, line)) for line in self.parts[name])
        elif kind != "sample":
            raise KeyError(kind)
        return layer

    def takes(self, place, words, lines):
        path, family, *own = words
        options = self.families[family] | read_options(own)
        if abs(float(options["lufs"]) - float(self.families[family]["lufs"])) > LOUDNESS_LEEWAY:
            raise Fault(f"{place}: more than {LOUDNESS_LEEWAY} dB from the loudness of its family")
        for take in range(int(options.get("takes", 1))):
            pick = lambda match: (choices := match[1].split(";"))[take % len(choices)]
            layers = [self.layer(re.sub(r"\{(.*?)\}", pick, line)) for line in lines]
            yield Recipe(f"{path}_{take + 1}" if "takes" in options else path, family, options, layers, place)


def read_recipes(folder):
    sources, recipes = Sources(folder), {}
    for place, words, lines in sources.sounds:
        try:
            takes = list(sources.takes(place, words, lines))
        except KeyError as name:
            raise Fault(f"{place}: {name} is unknown") from None
        except (ValueError, IndexError, OSError) as error:
            raise Fault(f"{place}: a layer can't be read: {error}") from None
        for recipe in takes:
            if recipes.setdefault(recipe.path, recipe) is not recipe:
                raise Fault(f"{place}: {recipe.path} is also made at {recipes[recipe.path].place}")
    return list(recipes.values())
