"""Has a network look at the groups of strokes that context-samples.ts writes: their pictures become its opinion, a thirtieth of the size.

context-samples.ts … | look.py WEIGHTS OUTPUT     writes OUTPUT.groups, and OUTPUT.sizes with how many each formula has
"""
import os, sys
import numpy as np, torch
from network import inputs, known

weights, output = sys.argv[1:]
torch.set_num_threads(int(os.environ.get('THREADS', 1)))
network = known(weights).eval()
record = np.dtype([('place', '<f4', 10), ('picture', 'u1', inputs)])
groups, sizes = open(output + '.groups', 'wb'), open(output + '.sizes', 'wb')


def write(formulas):
    rows = np.concatenate(formulas)
    with torch.no_grad(), torch.autocast('cpu', torch.bfloat16):
        opinion = network(torch.from_numpy(rows['picture'].copy()).bfloat16() / 255)
    # Chances from 1 in 10,000 to 1, as logarithms.
    known = (torch.log_softmax(opinion.float(), 1) / 9.21 + 1).clamp(0, 1) * 255
    groups.write(np.concatenate([known.round().byte().numpy(), rows['place'].copy().view(np.uint8).reshape(len(rows), -1)], 1).tobytes())
    sizes.write(np.array([len(formula) for formula in formulas], '<u2').tobytes())


waiting = []
while head := sys.stdin.buffer.read(4):
    count = int(np.frombuffer(head, '<f4')[0])
    waiting.append(np.frombuffer(sys.stdin.buffer.read(count * record.itemsize), record))
    if len(waiting) == 64:
        write(waiting)
        waiting = []
