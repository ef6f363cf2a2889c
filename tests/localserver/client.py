"""A small client of the local server, with wire code of its own: what one side gets wrong must not
be forgiven by the other."""

import base64
import collections
import hashlib
import json
import os
import re
import socket
import struct
import subprocess
import sys
import time
import urllib.error
import urllib.request

ROOT = os.path.dirname(os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
sys.path.insert(0, os.path.join(ROOT, "tools", "messages"))
from protocol import Protocol  # noqa: E402

PROTOCOL = Protocol(os.path.join(ROOT, "protocol", "messages.txt"))
BY_NAME = {message.name: message for message in PROTOCOL.messages.values()}
NUMBERS = {"byte": "B", "int16": "h", "uint16": "H", "int32": "i", "uint32": "I", "int64": "q"}

with open(os.path.join(ROOT, "sample", "build_settings.txt"), encoding="utf-8") as file:
    SETTINGS = dict(re.findall(r"^(\w+)=(.*)$", file.read(), re.M))


def crc16(data):
    crc = 0xFFFF
    for byte in data:
        crc ^= byte
        for _ in range(8):
            crc = crc >> 1 ^ (0xA001 if crc & 1 else 0)
    return crc


def with_check_value(frame):
    frame = frame[:2] + b"\0\0\0\0" + frame[6:]
    header, payload = crc16(frame[:14]), crc16(frame[14:])
    merged = bytes([payload >> 8, header >> 8, payload & 0xFF, header & 0xFF])
    mask = int(SETTINGS["check_value_mask"], 16).to_bytes(4, "little")
    return frame[:2] + masked(merged, mask) + frame[6:]


def session_key(number):
    """Deciphers one of the session keys (XXTEA)."""
    data = base64.b64decode(SETTINGS["session_keys"].split(";")[number - 1])
    key = struct.unpack("<4I", SETTINGS["session_keys_key"].encode())
    v = list(struct.unpack(f"<{len(data) // 4}I", data))
    total = (6 + 52 // len(v)) * 0x9E3779B9 & 0xFFFFFFFF
    while total:
        for p in reversed(range(len(v))):
            z, y = v[p - 1], v[(p + 1) % len(v)]
            mixed = (z >> 5 ^ y << 2) + (y >> 3 ^ z << 4)
            mixed ^= (total ^ y) + (key[p & 3 ^ total >> 2 & 3] ^ z)
            v[p] = v[p] - mixed & 0xFFFFFFFF
        total = total - 0x9E3779B9 & 0xFFFFFFFF
    return struct.pack(f"<{len(v)}I", *v)[: v[-1]]


def masked(payload, key):
    return bytes(byte ^ key[i % len(key)] for i, byte in enumerate(payload))


def encode(fields, values):
    out = b""
    for field in fields:
        value = values.get(field.name)
        if field.type.is_list:
            out += struct.pack("<h", len(value or ()))
        for one in (value or ()) if field.type.is_list else (value,):
            if field.type.name in NUMBERS:
                out += struct.pack("<" + NUMBERS[field.type.name], one or 0)
            elif field.type.name in ("string", "MsgBuffer"):
                text = (one or "").encode()
                out += struct.pack("<H", len(text)) + text
            else:
                out += encode(PROTOCOL.records[field.type.name].fields, one or {})
    return out


def decode(fields, data, at=0):
    values = {}

    def text():
        nonlocal at
        at += 2 + (size := struct.unpack_from("<H", data, at)[0])
        return data[at - size : at].decode()

    for field in fields:
        count = 1
        if field.type.is_list:
            (count,) = struct.unpack_from("<h", data, at)
            at += 2
        found = []
        for _ in range(count):
            if field.type.name in NUMBERS:
                found += struct.unpack_from("<" + NUMBERS[field.type.name], data, at)
                at += struct.calcsize(NUMBERS[field.type.name])
            elif field.type.name in ("string", "MsgBuffer"):
                found.append(text())
            else:
                record, at = decode(PROTOCOL.records[field.type.name].fields, data, at)
                found.append(record)
            if field.type.has_text:
                text()
        values[field.name] = found if field.type.is_list else found[0]
    return values, at


class Server:
    """The server's process. Starting it again with the same folder is the next day."""

    def __init__(self, folder, *options, environment=None):
        ready = os.path.join(folder, "ready")
        if os.path.exists(ready):
            os.remove(ready)
        self.log = open(os.path.join(folder, "log"), "a+", encoding="utf-8")
        self.process = subprocess.Popen(
            [os.environ["LOCALSERVER"], "--data", folder, "--ready", ready, *options],
            stdout=self.log, stderr=self.log, env={**os.environ, **(environment or {})})
        while not os.path.exists(ready):
            if self.process.poll() is not None:
                with self.log:
                    raise RuntimeError(self.output())
            time.sleep(0.002)
        with open(ready, encoding="utf-8") as lines:
            self.addresses = dict(line.strip().split("=", 1) for line in lines)
        self.control = connect(self.addresses["control"])
        self.control.sendall(self.addresses["word"].encode() + b"\n")
        self.answers = self.control.makefile("r", encoding="utf-8")

    def order(self, line):
        self.control.sendall(line.encode() + b"\n")
        return self.answers.readline().rstrip("\n")

    def post(self, path, body="{}", headers=()):
        request = urllib.request.Request(self.addresses["web"] + path, body.encode(), dict(headers))
        with urllib.request.urlopen(request, timeout=10) as answer:
            return answer.read().decode()

    def signed(self, path, **parameters):
        text = "".join(f"{key}{value}" for key, value in parameters.items())
        sign = hashlib.md5((text + SETTINGS["sign_salt"]).encode()).hexdigest()
        return json.loads(self.post(path, json.dumps({**parameters, "sign": sign})))

    def login(self, name, password="pass word"):
        return self.signed("/api/login/local", data=password, name=name, timestamp=1)

    def output(self):
        self.log.seek(0)
        return self.log.read()

    def stop(self):
        self.process.terminate()
        code = self.process.wait(10)
        self.answers.close()
        self.control.close()
        self.log.close()
        return code


def connect(address):
    host, port = address.split(":")
    return socket.create_connection((host, int(port)), timeout=10)


class Game:
    """One connection to the game server."""

    def __init__(self, address, is_greeted=True):
        self.socket = connect(address)
        self.port = self.socket.getsockname()[1]
        self.key = b""
        self.is_sealed = False
        self.sent = 0
        self.buffer = b""
        if is_greeted:
            self.greet()

    def greet(self):
        greeting = self.expect("MsgConfirmEncrypt")
        assert greeting["EncryptID"] == 2
        self.key = session_key(greeting["KeyID"])

    def frame(self, name, **fields):
        message = BY_NAME[name]
        payload = encode(message.fields, fields)
        kind = struct.pack("<Bh", message.category, message.id)
        if not self.is_sealed:
            return b"\x2f" + kind + struct.pack("<h", 6 + len(payload)) + payload
        length = struct.pack("<h", 14 + len(payload))
        header = b"\x1b\x14\0\0\0\0" + length + kind + length + b"\0"
        return with_check_value(header + masked(payload, self.key))

    def send(self, name, **fields):
        self.send_bytes(self.frame(name, **fields))

    def send_bytes(self, data):
        self.socket.sendall(data)
        self.sent += len(data)

    def receive_bytes(self, count):
        """None when the connection ends before."""
        while len(self.buffer) < count:
            try:
                data = self.socket.recv(65536)
            except ConnectionResetError:
                return None
            if not data:
                return None
            self.buffer += data
        data, self.buffer = self.buffer[:count], self.buffer[count:]
        return data

    def receive(self):
        """Name and fields of the next message; None when the connection ends."""
        head = self.receive_bytes(6)
        if head is None:
            return None
        if head[0] == 47:
            category, number, length = struct.unpack("<Bhh", head[1:])
            payload = self.receive_bytes(length - 6)
        else:
            assert head[:2] == b"\x1b\x14", head
            rest = self.receive_bytes(8)
            length, category, number, again, zero = struct.unpack("<hBhhB", rest)
            assert (length, 0) == (again, zero)
            payload = self.receive_bytes(length - 14)
            frame = head + rest + payload
            assert with_check_value(frame) == frame
            payload = masked(payload, self.key)
        message = PROTOCOL.messages[category, number]
        fields, end = decode(message.fields, payload)
        assert end == len(payload), message.name
        return message.name, fields

    def expect(self, name):
        """The fields of the next message, which must be that one."""
        received = self.receive()
        assert received is not None and received[0] == name, f"{received} in place of {name}"
        return received[1]

    def ask(self, name, answer, **fields):
        self.send(name, **fields)
        return self.expect(answer)

    def enter_server(self, login):
        self.is_sealed = True
        return self.ask("MsgEnterServerRequest", "MsgEnterServerResponse",
                        aid=login["aid"], token=login["token"])

    def enter_game(self, character):
        """Gives what the character meets in its scene."""
        self.send("MsgEnterGameRequest", pid=character)
        while (answer := self.receive())[0] == "MsgUpdPlayerPropsDataNotify":
            pass
        assert answer == ("MsgEnterGameResponse", {"errcode": 0})
        self.expect("MsgPlayerEnterGameNotify")
        return self.begin()

    def begin(self):
        """Gives the scene that is entered, and all else that the features send, by name."""
        self.expect("MsgUpdPlayerBaseNotify")
        met = self.company()
        assert "MsgSyncWorldTimeNotify" in met
        (entered,) = met.pop("MsgMapSelfEnterNotify")
        return entered, met

    def company(self):
        """All that comes before the answer to a ping, by name."""
        self.send("MsgPing")
        met = collections.defaultdict(list)
        while (received := self.receive())[0] != "MsgPong":
            met[received[0]].append(received[1])
        return met

    def close(self):
        self.socket.close()


def play(server, name, password="pass word"):
    """Logs in and enters with the account's first character, a new one when it has none."""
    game = Game(server.addresses["game"])
    login = server.login(name, password)
    characters = game.enter_server(login)["PlayerList"]
    if characters:
        character = characters[0]["pid"]
    else:
        character = game.ask("MsgCreatePlayerRequest", "MsgCreatePlayerResponse",
                             PlayerName=name, career=1, gender=1)["pid"]
    game.entered, game.met = game.enter_game(character)
    game.character = character
    return game
