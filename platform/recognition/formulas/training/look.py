"""Has the first network look at all candidates: their pictures become its opinion.

look.py WEIGHTS SAMPLES...     writes SAMPLES.looks; several at a time, one process each
"""
import os, sys
import numpy as np, torch
from samples import opened
from train import known, seen

torch.set_num_threads(int(os.environ.get('THREADS', 1)))
network = known(sys.argv[1]).eval()
for name in sys.argv[2:]:
    candidates, _ = opened(name)
    with open(name + '.looks', 'wb') as out, torch.no_grad(), torch.autocast('cpu', torch.bfloat16):
        for at in range(0, len(candidates), 2048):
            opinion = network(*seen(candidates[at:at + 2048]))
            # Chances from 1 in 10,000 to 1, as logarithms.
            out.write(((torch.log_softmax(opinion.float(), 1) / 9.21 + 1).clamp(0, 1) * 255).round().byte().numpy().tobytes())
