"""Instruments, a room to play them in, and a score that says who plays what."""

import subprocess

import numpy as np

RATE = 44100
NOTES = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}


def pitch(name):
    """The frequency of a note such as "F#4"."""
    semitone = NOTES[name[0]] + name.count("#") - name.count("b") + 12 * int(name[-1])
    return 440 * 2 ** ((semitone - 57) / 12)


def seconds(length):
    return np.arange(int(length * RATE)) / RATE


def swell(time, attack, length, release):
    """Rises, stays and goes out after `length`."""
    rise = 0.5 - 0.5 * np.cos(np.pi * np.clip(time / attack, 0, 1))
    fall = 0.5 + 0.5 * np.cos(np.pi * np.clip((time - length) / release, 0, 1))
    return rise * fall


def tones(time, frequency, partials, vibrato=0.0, phase=0.0):
    """Overtones with the given strengths. The frequency may change; a vibrato sets in late."""
    sway = vibrato * np.clip(time - 0.3, 0, 1) * np.sin(2 * np.pi * 5.2 * time + phase)
    angle = 2 * np.pi * np.cumsum(frequency * (1 + sway)) / RATE + phase
    return sum(strength * np.sin((number + 1) * angle)
               for number, strength in enumerate(partials)
               if (number + 1) * np.max(frequency) < 12000)


def breath(length, low, high, seed):
    """Noise between two frequencies."""
    noise = np.fft.rfft(np.random.default_rng(seed).normal(size=int(length * RATE)))
    frequencies = np.fft.rfftfreq(int(length * RATE), 1 / RATE)
    noise[(frequencies < low) | (frequencies > high)] = 0
    sound = np.fft.irfft(noise, int(length * RATE))
    return sound / np.max(np.abs(sound))


def harp(frequency, length):
    time = seconds(length + 2.5)
    fades = [(1 / n ** 1.25, 1.4 + 0.7 * n) for n in range(1, 9)]
    sound = sum(strength * np.exp(-time * fade) * np.sin(2 * np.pi * n * frequency * time)
                for n, (strength, fade) in enumerate(fades, 1))
    return sound * np.clip(time / 0.004, 0, 1) * np.clip((time[-1] - time) / 0.1, 0, 1)


def strings(frequency, length):
    """Five players, none of them quite in tune."""
    time = seconds(length + 0.9)
    partials = [1 / n ** 1.2 for n in range(1, 13)]
    players = sum(tones(time, frequency * 2 ** (cents / 1200), partials, 0.002, cents)
                  for cents in (-8, -3, 0, 4, 9))
    return players / 5 * swell(time, 0.6, length, 0.9)


def horn(frequency, length):
    time = seconds(length + 0.25)
    dark = tones(time, frequency, [1, 0.55, 0.25, 0.1], 0.003)
    bright = tones(time, frequency, [0, 0.2, 0.35, 0.3, 0.2, 0.12, 0.07], 0.003)
    force = swell(time, 0.14, length, 0.25)
    return (dark + bright * force ** 2 * 0.7) * force


def flute(frequency, length):
    time = seconds(length + 0.15)
    breath = np.random.default_rng(int(frequency)).normal(size=time.size) * 0.01
    return (tones(time, frequency, [1, 0.3, 0.14, 0.06, 0.03], 0.005) + breath) * swell(
        time, 0.08, length, 0.15)


def drum(frequency, length):
    time = seconds(length + 1.5)
    falling = 2 * np.pi * np.cumsum(frequency * (1 + 0.5 * np.exp(-time * 30))) / RATE
    return np.sin(falling) * np.exp(-time * 3.2) + 0.4 * np.sin(1.5 * falling) * np.exp(-time * 6)


def bell(frequency, length):
    time = seconds(length + 2)
    partials = [(0.5, 0.5, 1.2), (1, 1, 1.8), (1.19, 0.5, 2.4), (2, 0.5, 3), (2.74, 0.35, 4.5),
                (4.07, 0.2, 7)]
    sound = sum(strength * np.exp(-time * fade) * np.sin(2 * np.pi * part * frequency * time)
                for part, strength, fade in partials)
    return sound * np.clip((time[-1] - time) / 0.3, 0, 1)


class Score:
    """Left and right, and what has been played so far. Times are in beats."""

    def __init__(self, beats, beats_per_minute, tail=4.0):
        self.beat = 60 / beats_per_minute
        self.sound = np.zeros((int((beats * self.beat + tail) * RATE), 2))

    def play(self, instrument, note, start, beats, loud, side=0.0):
        """`side` is -1 on the left and 1 on the right."""
        sound = instrument(pitch(note), beats * self.beat) * loud
        first = int(start * self.beat * RATE)
        sound = sound[:len(self.sound) - first]
        angle = (side + 1) * np.pi / 4
        self.sound[first:first + len(sound)] += np.outer(sound, [np.cos(angle), np.sin(angle)])

    def melody(self, instrument, start, notes, loud, side=0.0):
        """Notes with their beats: "D4:1 A4:2.5"; "-" is a rest."""
        for part in notes.split():
            note, beats = part.split(":")
            if note != "-":
                self.play(instrument, note, start, float(beats), loud, side)
            start += float(beats)


def hall(sound, length=2.6, wet=0.3):
    """The same in a large room."""
    time = seconds(length)
    size = 1 << (len(sound) + len(time)).bit_length()
    random = np.random.default_rng(7)
    heard = np.empty_like(sound)
    for side in (0, 1):
        echo = random.normal(size=len(time)) * np.exp(-time * 6.9 / length)
        echo = np.convolve(echo, np.ones(5) / 5, "same")  # walls swallow what is high
        echo /= np.sqrt(np.sum(echo ** 2))
        far = np.fft.irfft(np.fft.rfft(sound[:, side], size) * np.fft.rfft(echo, size), size)
        heard[:, side] = (1 - wet) * sound[:, side] + wet * far[:len(sound)]
    return heard


def save(path, sound, peak=0.8):
    """As OGG, ending in silence."""
    sound = sound / np.max(np.abs(sound)) * peak
    sound = (sound.T * np.clip((len(sound) - np.arange(len(sound))) / (0.02 * RATE), 0, 1)).T
    path.parent.mkdir(parents=True, exist_ok=True)
    subprocess.run(["oggenc", "--quiet", "--quality=1", "--raw", f"--raw-rate={RATE}",
                    f"--raw-chan={sound.ndim}", "--serial=1", f"--output={path}", "-"],
                   input=(sound * 32767).astype("<i2").tobytes(), check=True)
