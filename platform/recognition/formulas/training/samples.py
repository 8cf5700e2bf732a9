"""What draw-formulas.ts writes.

samples.py OUTPUT FILES...     joins the files of several runs, so that trainings needn't read them whole
"""
import sys
import numpy as np

side = 32
record = np.dtype([('patch', 'u1', side * side // 2), ('box', '<f4', 4), ('pieces', '<f4', 4), ('sign', '<f4'),
                   ('size', '<f4'), ('baseline', '<f4'), ('stroke', '<f4')])


def opened(name):
    """All candidates, and how many each formula has."""
    return np.memmap(name + '.candidates', record, 'r'), np.fromfile(name + '.sizes', '<u2').astype(np.int64)


def patches(packed):
    """Two points to the byte."""
    return np.stack([packed >> 4, packed & 15], 2).reshape(len(packed), 1, side, side)


def proportions(box):
    return np.arctan(np.log((box[:, 2] - box[:, 0]) / (box[:, 3] - box[:, 1])))


if __name__ == '__main__':
    output, files = sys.argv[1], sys.argv[2:]
    with open(output + '.candidates', 'wb') as candidates, open(output + '.sizes', 'wb') as sizes:
        for name in files:
            with open(name, 'rb') as file:
                while head := file.read(4):
                    count = int(np.frombuffer(head, '<u4')[0])
                    rows = file.read(count * record.itemsize)
                    if len(rows) < count * record.itemsize:
                        break
                    candidates.write(rows)
                    sizes.write(np.array([count], '<u2').tobytes())
