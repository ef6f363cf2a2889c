"""Writes PNG files, with nothing but Python."""

import struct
import zlib


def save(path, width, rows):
    path.write_bytes(encode(width, rows))


def encode(width, rows):
    """Rows of bytes from the top, three or four for each pixel."""
    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))

    kind = 6 if len(rows[0]) == 4 * width else 2
    head = struct.pack(">IIBBBBB", width, len(rows), 8, kind, 0, 0, 0)
    # Each row as what differs from the one above.
    data = zlib.compress(b"".join(b"\2" + bytes((a - b) & 255 for a, b in zip(row, above))
                                  for row, above in zip(rows, [bytes(len(rows[0]))] + rows)), 9)
    return b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", head) + chunk(b"IDAT", data) + chunk(b"IEND", b"")
